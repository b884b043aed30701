#pragma once
#include "base/fields.h"

// What a link inside a label carries: one explanation.
struct ShowTagExplain4Win : Record {
  ShowTagExplain4Win() = default;
  ShowTagExplain4Win(Text _name, Text _explain, Text _type, Text _add_v)
      : name(std::move(_name)), explain(std::move(_explain)), type(std::move(_type)),
        add_v(std::move(_add_v)) {}
  Text name, explain, type, add_v;
  FIELDS(ShowTagExplain4Win, name, explain, type, add_v)
};

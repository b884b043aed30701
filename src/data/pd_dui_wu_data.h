#pragma once
#include "base/fields.h"

class M_PData;

// One member of a party.
struct PDDuiWuData : Record {
  PDDuiWuData() = default;
  PDDuiWuData(int slot, int person, Text name) : n(std::move(name)), idx(slot), id(person) {}

  // The member's living record: by name, or by number when the name is empty; may be none.
  Ptr<M_PData> getPD() const;

  Text n;
  int idx = 0;  // slot number
  int id = 0;   // roster number; −1 when only the name is known
  FIELDS(PDDuiWuData, n, idx, id)
};

#pragma once
#include "base/fields.h"

// A named amount.
struct ZX_PD_GenBase : Record {
  Text n;
  double num = 0;
  FIELDS(ZX_PD_GenBase, n, num)
};

// One source of a value: an addition, or a rate in percent.
struct ShowTagExplainOne : ZX_PD_GenBase {
  bool isRate = false;
  FIELDS_OF(ShowTagExplainOne, ZX_PD_GenBase, isRate)
};

// A value with the sources that make it up.
struct ShowTagExplain : ZX_PD_GenBase {
  ShowTagExplain() = default;
  ShowTagExplain(Text name, double sum, List<Ptr<ShowTagExplainOne>> list)
      : list_exp(std::move(list)) {
    n = std::move(name);
    num = sum;
  }
  // Computes the value anew. A rate acts on what the sources before it have given.
  void Flush();
  // The total and its sources, a line each; with one decimal, or two.
  Text GetAddS() const;
  Text GetAddS2() const;
  // "（成功率:…）" behind an action's name, as a link that explains it; empty when it is certain.
  Text ToRateShowS(const Text& base_exp) const;

  List<Ptr<ShowTagExplainOne>> list_exp = New;
  FIELDS_OF(ShowTagExplain, ZX_PD_GenBase, list_exp)
};

// What a link inside a label carries: one explanation.
struct ShowTagExplain4Win : Record {
  ShowTagExplain4Win() = default;
  ShowTagExplain4Win(Text _name, Text _explain, Text _type, Text _add_v)
      : name(std::move(_name)),
        explain(std::move(_explain)),
        type(std::move(_type)),
        add_v(std::move(_add_v)) {}
  Text name, explain, type, add_v;
  FIELDS(ShowTagExplain4Win, name, explain, type, add_v)
};

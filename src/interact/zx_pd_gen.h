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

struct ZX_PD_CostOne : ZX_PD_GenBase {
  FIELDS_OF(ZX_PD_CostOne, ZX_PD_GenBase)
};

struct ZX_PD_RewardOne : ZX_PD_GenBase {
  int rate = 0;  // chance in percent
  int v = 0;
  FIELDS_OF(ZX_PD_RewardOne, ZX_PD_GenBase, rate, v)
};

// What befriending, winning over, threatening or killing one person costs and brings, and how
// likely it succeeds; each by the action's name.
struct ZX_PD_Gen : Record {
  // Adds a source to a value; nothing when it is 0.
  static void AddOneExplain(const Ptr<ShowTagExplain>& d, const Text& n, double num, bool isRate);

  Dic<Text, List<Ptr<ZX_PD_CostOne>>> dic_cost = New;
  Dic<Text, Ptr<ShowTagExplain>> dic_rate = New;
  Dic<Text, List<Ptr<ZX_PD_RewardOne>>> dic_reward = New;
  FIELDS(ZX_PD_Gen, dic_cost, dic_rate, dic_reward)
};

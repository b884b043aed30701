#pragma once
#include "data/show_tag_explain.h"

struct ZX_PD_CostOne : ZX_PD_GenBase {
  FIELDS_OF(ZX_PD_CostOne, ZX_PD_GenBase)
};

struct ZX_PD_RewardOne : ZX_PD_GenBase {
  int rate = 0;  // chance in percent
  int v = 0;
  FIELDS_OF(ZX_PD_RewardOne, ZX_PD_GenBase, rate, v)
};

class M_PData;
class SaveData;
struct ZX_ActionOne;

// What befriending, winning over, threatening or killing one person costs and brings, and how
// likely it succeeds; each by the action's name.
struct ZX_PD_Gen : Record {
  // Adds a source to a value; nothing when it is 0.
  static void AddOneExplain(const Ptr<ShowTagExplain>& d, const Text& n, double num, bool isRate);
  // How far charm, friendship and the two personalities help.
  static int getMeiLiFixRate(int ml);
  static int getFriendRate(int f);
  static int getXG_FixRate(const Ptr<M_PData>& from_pd, const Ptr<M_PData>& to_pd);
  static Ptr<ShowTagExplain> getRate4ShiHao(const Text& n, const Ptr<M_PData>& pd,
                                            const Ptr<SaveData>& sd);
  static Ptr<ShowTagExplain> getRate4YaoQing(const Text& n, const Ptr<M_PData>& pd,
                                             const Ptr<SaveData>& sd);
  // Some of a resource for the cave abode; its name has `kTerritory` in front.
  static Ptr<ZX_PD_GenBase> getLD_Reward(const M_PData& pd);
  static constexpr const char* kTerritory = "领地";
  // Works out one action; once for each.
  void AddOne(const ZX_ActionOne& e, const Ptr<M_PData>& pd, const Ptr<SaveData>& sd,
              const Ptr<ZX_PD_GenBase>& goods);
  // What an action takes and may bring, a line each.
  Text getCostRewardExplain(const Text& n) const;
  // Writes the terms of every action to the debug log.
  void Print() const;

  Dic<Text, List<Ptr<ZX_PD_CostOne>>> dic_cost = New;
  Dic<Text, Ptr<ShowTagExplain>> dic_rate = New;
  Dic<Text, List<Ptr<ZX_PD_RewardOne>>> dic_reward = New;
  FIELDS(ZX_PD_Gen, dic_cost, dic_rate, dic_reward)
};

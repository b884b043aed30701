#pragma once
#include "faction/shi_li_data.h"
#include "interact/mc_action.h"
#include "world/explore_pos.h"

// Factions: who belongs to them, and where they strike.
class ShiLiMa {
 public:
  // The members posted at each cell, in the order of the faction's list.
  static Dic<Text, List<Text>> getCityDic(const Ptr<ShiLiData>& _data);

  // What today's attacks add to the map of chapter 2, by id.
  static inline Dic<Text, Ptr<ExplorePosC_One_D>> dicShiLiAtkPos = New;
  static inline Dic<Text, Ptr<MC_ActionOne_D>> dicShiLiAtkAction = New;
};

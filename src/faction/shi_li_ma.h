#pragma once
#include "data/shi_li_data.h"
#include "engine/draw/colour.h"
#include "interact/mc_action.h"
#include "world/explore_pos.h"

// Factions: who belongs to them, and where they strike.
class ShiLiMa {
 public:
  // The members posted at each cell, in the order of the faction's list; the second one leaves out
  // those at the cell `s`.
  static Dic<Text, List<Text>> getCityDic(const Ptr<ShiLiData>& _data);
  static Dic<Text, List<Text>> getOtherCityDic(const Ptr<ShiLiData>& _data, const Text& s);
  // The colour of a camp of the online world.
  static Colour getShiLiColor(int zy);

  // Posts a member at his faction's base camp again.
  static void PD_BackBaseCamp(const Text& name);
  // Wins somebody for the player's faction, and tells him.
  static void LaLongPD(const Text& name);
  static void MeiMeiJoin();
  // 阿飞 guards the village north of the town.
  static void AFeiZhuShou();
  // 叶知秋 leaves the player's home city to him alone.
  static void YaZhiYeZhiQiu();
  // Whether the player can reach the city at a cell to attack it.
  static bool GetCanAtkCity(int x, int y);

  // The day's attacks are over.
  static void ClearShiLiData();
  // What today's attacks add to the map of chapter 2, by id.
  static inline Dic<Text, Ptr<ExplorePosC_One_D>> dicShiLiAtkPos = New;
  static inline Dic<Text, Ptr<MC_ActionOne_D>> dicShiLiAtkAction = New;
};

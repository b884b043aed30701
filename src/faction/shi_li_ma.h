#pragma once
#include "base/colour.h"
#include "data/shi_li_data.h"
#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"
#include "world/rules/map_additions.h"

// Factions: their members, and their attacks on cities.
class ShiLiMa : public FactionAttacks {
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

  // Clears the day's attack positions and actions.
  static void ClearShiLiData();
};

#pragma once
#include "battle/rules/battle_result.h"
#include "data/player_action.h"

// What a person has gained, lost and fought in each part of today, and its text.
class DayLog {
 public:
  // What the links of its battles begin with; the name of the record follows.
  static constexpr const char* kBattleLink = "战斗地点_";

  DayLog();
  // Adds a line to the part that its `condi` names. Energy spent is left out, and progress in an
  // art's slot is logged under the art.
  void add(const M_PData& person, const ActionData& line);
  void addBattle(const Text& title, const Ptr<BattleResultData>& battle);
  void clear();

  // The first so many parts of the day.
  Text textOfParts(const M_PData& person, int count) const;
  // The whole day, its sums, and the rumour of the day with that number.
  Text textOfDay(const M_PData& person, int day) const;

 private:
  using Lines = List<Ptr<ActionData>>;
  Text getBattleString(const Text& title) const;

  Dic<Text, Lines> m_dicDayA = New;                      // by the title of the part
  Dic<goodsEnum, Ptr<ActionData>> m_dicDayMergeA = New;  // the sums
  Dic<Text, List<Ptr<BattleResultData>>> m_dicDayBattleResult = New;
};

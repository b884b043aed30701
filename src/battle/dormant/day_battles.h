#pragma once
#include "battle/rules/mb_rec_data.h"
#include "engine/component.h"

class M_PData;
class PlayerAction;

// The battles that persons' day actions cause. `StartOneBattle` prepares one, `startDayBattle`
// fights them in turn, unseen, and `endDayBattle` follows the last. Their records, and those of a
// plot's battles, are kept for the links that replay them (`StartOneBattleRec`). The battle screen
// follows the clock and the plots of the day plan, which makes this.
class DayBattles : public Component {
 public:
  NEWEST(DayBattles, current_)
  void onCreate() override;
  COMPONENT(DayBattles)

  // Prepares the battle of an action when the player takes part, and takes the person's place for
  // that part of the day.
  void onStartOneBattle(M_PData& person, PlayerAction& action);
  void onStartDayBattle();
  // Frees the places, and drops all records but those of the day that has just ended.
  void onDayEnd();

  static Text getBattlePlacekey(int id, const Text& condi) { return toText(id) + "_" + condi; }
  static bool getIsHavePlayerBattle(const M_PData& person, const PlayerAction& action);
  // Whether the person or one of the targets fights already in that part of the day.
  bool getIsHaveBattlePlace(const M_PData& person, const PlayerAction& action) const;
  // The finished battle of a person's part of the day, or of a name; none when there is none.
  Ptr<MB_RecData> getRecDataByIDCondi(int id, const Text& condi) const;
  Ptr<MB_RecData> finished(const Text& name) const { return listRecDataRunEnd.get(name); }
  // Whether a prepared battle is still to be fought; whether there is a finished one.
  bool getIsHaveBattle4Thread() const { return !dicBattleOneDayRD.empty(); }
  bool getIsHaveBattle() const { return !listRecDataRunEnd.empty(); }

 private:
  void onBattleEnd(const Ptr<MB_RecData>& rec);
  void onStartOneBattleRec(const Text& name);
  // Leads back from the covered battle screen.
  void onClick_BattleSV();
  void fightAll();

  Dic<Text, Ptr<MB_RecData>> dicBattleOneDayRD = New;  // prepared, by name
  Dic<Text, Ptr<MB_RecData>> listRecDataRunEnd = New;  // finished, by name
  Dic<Text, Text> dicBattlePlace = New;                // place key → name
  int m_uTestNum = 0;
};

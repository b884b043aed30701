#pragma once
#include "base/vec2.h"
#include "battle/rules/mb_rec_data.h"

class BattleRoleC;
class Battles;
class MB_RoleDoAction;

// One running battle: its fighters and their places, and when it is over.
class MB_InitAction : public Counted {
 public:
  using Fighters = List<Ptr<BattleRoleC>>;

  std::vector<Vec2> m_ary_Left, m_ary_Right;  // places on the screen, slot 0 first
  Fighters m_ary_L_GO = New, m_ary_R_GO = New;
  Dic<Text, Ptr<BattleRoleC>> m_dic_go = New;  // all by their keys
  Battles* mb = nullptr;
  Ptr<MB_RecData> oRecData;
  Ref<MB_RoleDoAction> m_oRoleDo;
  Text sRecBattleName;
  bool bRecIsBattleEnd = false;  // taken down
  bool bRecIsForceEnd = false;
  bool bIsPause = false;       // nobody's gauge moves
  bool bIsPlayerTurn = false;  // waits for the player's choice
  bool bIsOver = false;        // the end was announced
  bool bIsAtOnce = false;      // is being decided without anybody watching
  Ref<BattleRoleC> chooser;    // whose choice it waits for, while `bIsPlayerTurn`

  void init(Battles& manager, MB_RoleDoAction& roleDo);
  // Sets the battle up from its record, and decides it at once when the record says so.
  void DestoryOver(const Ptr<MB_RecData>& record);
  void loadData(const Ptr<MB_RecData>& record) { DestoryOver(record); }
  void UpdateTeamBuffUI();
  // Gives the fighters the states that the record keeps for them.
  void RunBuff();

  // Announces the end.
  void battleEnd(bool left, bool isForceEnd);
  // Somebody died: nobody aims at him any more, and his side may have lost.
  void onBR_Dead(BattleRoleData& brd);

  // Ticks, as a watched battle would, until somebody has acted or has to choose. False when nobody
  // ever would.
  bool runToNextTurn();
  // Decides the battle at once.
  void batlleImmediatelyEnd() { batlleImmediatelyEndOne(); }
  void batlleImmediatelyEndOne();
  // Moves the gauges on for show until somebody's is full, in a battle that the server runs.
  void Run4NetShowV();
  bool Check(const Fighters& list) const;
  void FlushRoleV();

  Battles* getMB() const { return mb; }
  const Ptr<MB_RecData>& getRecData() const { return oRecData; }
  const Dic<Text, Ptr<BattleRoleC>>& getRoleDic() const { return m_dic_go; }
  const Dic<Text, Ptr<BattleRoleC>>& getDicC() const { return m_dic_go; }
  const Ptr<BattleRoleC>& getBR(const Text& key) const { return m_dic_go[key]; }
  // "l" or "r"; none for anything else.
  Fighters getList(const Text& type) const;
  int getNowStep() const { return oRecData->m_arySequenceAction.count(); }
  bool getIsPause() const { return bIsPause; }
  void setIsPause(bool b, const Text& = {}) { bIsPause = b; }
  bool getIsPlayerTurn() const { return bIsPlayerTurn; }
  void setIsPlayerTurn(bool b) { bIsPlayerTurn = b; }
  Text getHP_S() const;

 private:
  void initAry(bool isLeft, const Ptr<BattleRoleData>& brd);
  void setRoleIdx(BattleRoleC& c, const std::vector<Vec2>& places);
  void roleInitOver(const Fighters& list);
};

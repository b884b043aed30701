#pragma once
#include "battle/rules/battle_ai.h"
#include "battle/rules/battle_result.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/br_buff.h"

// A battle as it is set up, and all that happened in it. Every battle runs from such a record, and
// a finished one can be watched again.
struct MB_RecData : Record {
  List<Ptr<BattleRoleData>> m_aryRunRoleD = New;   // the fighters, each side in slot order
  List<Ptr<BattleRoleData>> m_aryInitRoleD = New;  // the same as they were at the start
  List<Ptr<BR_BaseAction>> m_arySequenceAction = New;
  Dic<Text, Text> dicStepBattleRoleData = New;
  Dic<int, Ptr<BattleResult>> dicBR = New;    // results by step
  Dic<bool, Ptr<BR_TeamBuff>> m_dicTeamBuff;  // by side, true for the left one
  Text sRecBattleName;                        // its name while it runs
  Text posName;
  Text sRecSelCondi, sLeftLeader, sRightLeader;
  Text sPAName;
  Text sFuBenToID, sFuBenID, sFuBenFromID;
  bool bIsGenPA = false;
  float uDayNum = 0;
  MB_RecTypeE m_oRecType = MB_RecTypeE::Default;
  bool isLeftWin = false;
  bool isOnlyShow = false;       // shown to the player: ends when the day goes on
  bool isImmediatelyEnd = true;  // decided at once when it has no view
  bool bIsBattleHaveView = false;
  bool bIsBattleLoadThread = false;
  bool bIsLoadRecData = false;  // a replay
  bool bIsSave = false;
  bool bIsPlotBattle = false;
  bool bIsFastBattle = false;
  bool bIsJT_Left = false, bisJT_Right = false;
  int ChaoShiStep = 0;  // a replay ends there by time-out; 0 for never
  int maxStep = 0;      // rounds on the counter; 0 for no counter
  Text r_UID, L_UID = "";
  Text m_sFengShui;  // the element that the day favours
  int x = 0, y = 0;
  int r_ID = 0, L_ID = 0;
  int l_s_e = 0;  // kind of the left side's save (SaveDataE)
  int startT = 0, dayNum = 0;
  bool bIsNetBattle = false;
  bool is_Replay = false;
  int BattleVersion = 0;
  Dic<Text, Dic<Text, Ptr<BR_Buff>>> buf_dic;
  Ptr<Battle_AI> m_oLeftAI, m_oRightAI;
  FIELDS(MB_RecData, m_aryRunRoleD, m_aryInitRoleD, m_arySequenceAction, dicStepBattleRoleData,
         dicBR, m_dicTeamBuff, sRecBattleName, posName, sRecSelCondi, sLeftLeader, sRightLeader,
         sPAName, sFuBenToID, sFuBenID, sFuBenFromID, bIsGenPA, uDayNum, m_oRecType, isLeftWin,
         isOnlyShow, isImmediatelyEnd, bIsBattleHaveView, bIsBattleLoadThread, bIsLoadRecData,
         bIsSave, bIsPlotBattle, bIsFastBattle, bIsJT_Left, bisJT_Right, ChaoShiStep, maxStep,
         r_UID, L_UID, m_sFengShui, x, y, r_ID, L_ID, l_s_e, startT, dayNum, bIsNetBattle,
         is_Replay, BattleVersion, buf_dic, m_oLeftAI, m_oRightAI)

  // Only in memory, set by the starter: health and qi are written back to the roster's persons.
  bool leavesWounds = false;

  // Records of the online world carry a version. Their fights also know combos, the five elements,
  // revival, freeing from control, and the talents of a fight's start.
  bool hasOnlineRules() const { return BattleVersion != 0; }
  // False when somebody joins a fight that runs already.
  bool isAtStart() const { return m_arySequenceAction.empty() || bIsLoadRecData; }
  // Makes it a record to watch again from its start.
  void rewind();

  // Writes down an action; answers its step. An action of the server that is known already stays.
  int addToSequenceAction(const BR_BaseAction& action, bool isNet, int net_Step);
  Ptr<BR_BaseAction> NewBR(const BR_BaseAction& action, const BR_BaseAction* net) const;
  // Keeps the result of a step; the first one stays.
  void addToBR(int step, const Ptr<BattleResult>& result) { dicBR.tryAdd(step, result); }
  // Strengthens the shield of a side.
  void addTeamBuff(const Text& name, bool isLeft, int qiangDu, bool isAddInit);
  const List<Ptr<BattleRoleData>>& getRunRoleD() const { return m_aryRunRoleD; }
  const Dic<int, Ptr<BattleResult>>& getDicBR() const { return dicBR; }

  // Why no battle can be set up from this record; empty when all is well.
  Text fault() const;
};

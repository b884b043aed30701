#pragma once
#include "battle/mode_change_click.h"
#include "battle/rules/mb_rec_data.h"
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"

class ActionBtn;
class BattleRoleC;
class BattleRoleV;
class MB_InitAction;

// The player's hand in a fight: a button for each thing his fighter can do, the choice of a target,
// the ring for critical strikes, automatic play, and the end panel.
class PlayerControl : public NC_Parent {
 public:
  static const Ref<PlayerControl>& GI() { return m_sPlayerControl; }

  // Set in the scene.
  Ptr<Template> m_oBtn;
  Ref<Object> m_oParent, m_oSelP, m_oBattleEndP, m_oHuiXinYiJiP;  // buttons, target, end, ring
  Ref<Label> m_oEndL, m_oSumL, m_oHuiHeL;
  Ref<Label> m_oStampL;  // 胜 or 败
  Ref<ModeChangeClick> m_oClickMode;

  Dic<Text, Ref<ActionBtn>> dicBtns = New;
  Ref<BattleRoleC> m_oRoleC;     // whose turn it is
  Ref<BattleRoleV> m_oRoleSelV;  // whom the player chose
  Text m_sBattleName, m_oFengShui, m_sLastActionName, sFuBenToID;
  Ptr<MB_RecData> m_oLoadD;
  bool isNetBattle = false, isLeftWin = false, isRecSaveData = false;
  bool isClickEnd = false, isShowEnd = false;
  bool isAtkMode = true, isAutoMode = false;
  int testRecID = -1;  // under `isAutoTest`: the record after which the next one was asked for

  // The battle window opens.
  void init();
  // A fighter was tapped.
  void SelRoleV(BattleRoleV& v);
  // The ring is over; `b` when the player hit it.
  void HXYJ_End(bool b);
  void ChangeAutoMode(bool b);
  void ChangeMode(bool isAtk) { isAtkMode = isAtk; }
  void SetHuiHe(int num, int max);
  // The first lines of the log.
  void PreLoadRecD(const MB_RecData& rec);
  // The server has sent an action, so no choice is open any more.
  void DoAction4Net();
  // Shows the end panel, once for each battle.
  void onBattleEnd(MB_InitAction& battle, bool isTimedOut = false);
  // Ends a battle that took too long.
  static void ShowChaoShiEnd(MB_InitAction& battle, bool isLeftWin, int now, int max);
  // Closes the end panel.
  void BattleEndClick();

  const Ref<BattleRoleC>& getC() const { return m_oRoleC; }
  bool getIsShowEnd() const { return isShowEnd; }
  const Text& GetLastActionName() const { return m_sLastActionName; }
  void SetLastActionName(const Text& s) { m_sLastActionName = s; }
  // The player chose what to do; now he chooses a target.
  void ShowSelRole();
  void BackSel();

  void onCreate() override;
  void onStart() override;
  COMPONENT_OF(PlayerControl, NC_Parent, m_oBtn, m_oParent, m_oSelP, m_oBattleEndP, m_oHuiXinYiJiP,
               m_oEndL, m_oSumL, m_oStampL, m_oHuiHeL, m_oClickMode)

 private:
  static Ref<PlayerControl> m_sPlayerControl;
  void onBattleShowPlayerAction(BattleRoleC& c);
  void onBattleReload(const Ptr<MB_RecData>& rec);
  void showButtons();
  void showEnd();
  // What the end panel says below the result.
  static Text summary(const MB_InitAction& ended, bool isTimedOut);
  void clearButtons();
  void clearRing();
  void ShowP(const Ref<Object>& panel);
  void DoAction(BattleRoleV& v);
  void NetSelectRole(BattleRoleV& v);
  void sendChoice(bool isBaoJi);
  // Warns when the lightning of a tribulation withstands the chosen art.
  void Check4LeiJie(BattleRoleData& target);
  void AutoAtk();
  // Whether the player has won a duel or contest; tells him so.
  bool announceDuelEnd(const MB_RecData& rec) const;
  void BattleEnd4FuBen(const MB_RecData& rec);
  void ShowJT_Info(const MB_RecData& rec, bool isLeft);
  Ptr<MB_InitAction> battle() const;
};

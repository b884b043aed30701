#pragma once
#include "battle/rules/battle_role_data.h"
#include "battle/rules/br_buff.h"
#include "battle/rules/fighter_view.h"
#include "battle/rules/mb_calculate.h"
#include "core/nc_msg.h"

class BattleRoleV;
class MB_InitAction;
struct TianFuDataOneD;

// Drives one fighter in one battle: fills his gauge, lets him act, keeps his states, and tells his
// panel, when there is one, what to show.
class BattleRoleC : public Counted {
 public:
  Ptr<BattleRoleData> m_oBRD;
  Ref<BattleRoleV> m_oBRV;          // none in a battle without view
  Ptr<BattleRoleData> m_oInitData;  // as he was when the battle began
  Ref<MB_InitAction> m_oInitMB;
  Dic<Text, Ptr<BR_Buff>> m_dicBuff = New;
  List<BRC_Protect> m_oListProtectC = New;  // who protected him in this hit
  Text m_sRecName;
  bool isBattleEnd = false;
  bool isBattleEndCB = false;     // the end was handed over
  bool isActionStop = false;      // the gauge stands
  bool m_bRoleC_IsAtked = false;  // is being hit
  bool hasRisen = false;          // a talent has revived him; it does so once in a fight

  Ref<Counted> viewOwner;
  FighterView* view() const { return viewOwner ? view_ : nullptr; }

  void init(FighterView* v, const Ptr<BattleRoleData>& brd, MB_InitAction& battle);
  // Makes him known by name.
  void initOver();
  // Talents that work when the battle begins.
  void init4BattleStart();
  void initEnd4Action();
  // Leaves the battle; a second call does nothing.
  void Destroy();
  void setIsBattleEnd(bool b) { isBattleEnd = b; }
  bool getIsBattleEnd() const { return isBattleEnd; }
  void Show();
  void Hide();

  // One tick. `idx` is his place in the order, for debug lines.
  void logicUpdate(int idx);
  // The gauge is full.
  void actionEnd();
  // Does what he is about to do.
  void DoAction();
  void ChangeNowAction(const Text& s);
  // How far the gauge moves in one tick.
  float getSpeed(bool isInit) const;
  float getActionV() const { return m_oBRD->fActionV; }
  void updateActionV();
  Ptr<BR_BaseAction> getNowAction() const;
  bool getIsMoFaAtk() const;
  void subNG_LV(int v);

  // He protects `r` and takes this damage.
  void protectAction(BattleRoleC& r, int b, int m, int mp);
  // Shows a hit that was computed already, in a battle with view.
  void atkedAction(BattleRoleC& attacker, const HitShown& hit);

  void addBuff(const Text& name, float time);
  void removeBuff(const Text& name);
  // Works out anew what his states do to him.
  void updateBuff();
  bool isInStateBuff(const Text& s) const;
  // Why he can't aim at somebody; none when he can.
  Text isCanDoToBRC(const BattleRoleC& c) const;
  const Dic<Text, Ptr<BR_Buff>>& getBuff() const { return m_dicBuff; }
  const Dic<Text, Ptr<BR_Buff>>& getBuffDic() const { return m_dicBuff; }
  void SetBuffDic(const Dic<Text, Ptr<BR_Buff>>& dic) { m_dicBuff = dic; }

  void updateHP();
  void updateMP();
  void updateNewAction();

  // Shows whose turn it is in a battle that the server runs.
  void ShowByNet(int time);
  // One step of the gauge for show: he never acts by it.
  void updateActionV4Net();

  const Ptr<BattleRoleData>& getD() const { return m_oBRD; }
  const Ref<BattleRoleV>& getV() const { return m_oBRV; }
  const Ref<MB_InitAction>& getInitA() const { return m_oInitMB; }
  const Ptr<BattleRoleData>& getInitData() const { return m_oInitData; }
  void SetInitData(const Ptr<BattleRoleData>& d) { m_oInitData = d; }
  const List<BRC_Protect>& getListProtectC() const { return m_oListProtectC; }
  bool getIsLeft() const { return m_oBRD->m_bIsLeft; }
  bool isPlayerC() const { return m_oBRD->m_bIsPlayerC; }
  void reLoadData(const BattleRoleData& d) { m_oInitData = d.DeepClone(); }
  void onBR_Dead(BattleRoleData& e);

 private:
  void announce(NC_Msg message);
  void tickBuffs();
  void EffectBRD(const Text& k, float v, const TianFuDataOneD& tf_d, int lv);
  FighterView* view_ = nullptr;
  bool destroyed_ = false;
};

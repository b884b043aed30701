#pragma once
#include "battle/rules/battle_ai.h"
#include "battle/rules/battle_role_data.h"

// What a fighter can do in a battle, what he will do next, and how he chooses it.
class BattleRoleData_A : public Counted {
 public:
  static constexpr int kBasicAttack = 1, kIdle = 199;  // ids of "普攻" and "待机"

  BattleRoleData_A() = default;
  explicit BattleRoleData_A(const Ref<BattleRoleData>& d) : m_oData(d) {}

  Dic<Text, Ptr<BR_BaseAction>> m_dicAction = New;  // all, by name
  Ptr<BR_BaseAction> m_oNowAction;                  // what comes next
  Ref<BattleRoleData> m_oData;
  Dic<int, Ptr<BR_BaseAction>> m_DicWG = New;  // arts by slot
  Dic<int, Ptr<BR_BaseAction>> m_DicNG = New;  // inner powers by slot

  // Fills the set: his arts, the basic attack in slot 4, idling, his inner powers.
  void init();
  // Adds one action. A slot keeps its first art, a name its first action.
  void addActionByID(float id, int idx, int lv, const Dic<Text, int>& wh_dic);
  static int SortWG(const PDWuGongData& a, const PDWuGongData& b) { return b.idx - a.idx; }

  // The arts that can be used now.
  List<Ptr<BR_BaseAction>> getCanDoActions() const;
  // Chooses the next action: by the rules of his side, else by chance. Idling and the basic
  // attack are chosen only when nothing else can be done.
  Battle_CS_AI_Result genNowAction(bool isInit);
  // Makes the usable action of that name the next one.
  void ChangeNowAction(const Text& s);
  // Rolls whether the next action will be a critical hit.
  void updataBaoJi();
  // What he regains with each own action; `isOnlyFlushSpeed` only takes over the speed.
  void flushNG(bool isOnlyFlushSpeed, const BattleRoleData* addData);
  void subNG_LV(int v);
  List<Ptr<BattleRoleData>> getNG_BRD() const;
  // Somebody died: he is no target any more.
  void updataTargetD(const BattleRoleData& dead);

  Ptr<BR_BaseAction> getWGByIdx(int slot) const { return m_DicWG.get(slot); }
  Ptr<BR_BaseAction> getNGByIdx(int slot) const { return m_DicNG.get(slot); }
  Ptr<BR_BaseAction> getNGByName(const Text& name) const;
  List<Ptr<BR_BaseAction>> getAllActions() const { return m_DicWG.values(); }
  const Dic<Text, Ptr<BR_BaseAction>>& getActions() const { return m_dicAction; }
  const Dic<int, Ptr<BR_BaseAction>>& getAllNG() const { return m_DicNG; }
  const Dic<int, Ptr<BR_BaseAction>>& getNG_Dic() const { return m_DicNG; }
  const Ptr<BR_BaseAction>& getNowAction() const { return m_oNowAction; }
  void setNowAcitonByData(const Ptr<BR_BaseAction>& action) { m_oNowAction = action; }
  const Ref<BattleRoleData>& getD() const { return m_oData; }
  void setD(const Ref<BattleRoleData>& d) { m_oData = d; }
  void save();
};

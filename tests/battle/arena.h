#pragma once
#include "battle/manager_battle.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/random.h"
#include "data/world.h"
#include "engine/scene.h"

// A place to fight in: a new story game, and a battle manager.
class Arena : public World {
 protected:
  void SetUp() override {
    World::SetUp();
    Scene::GI().clear();
    mb_ = Object::create("fights")->add<ManagerBattle>();
    chance::seed(7);
  }
  void TearDown() override {
    for (const Ptr<MB_RecData>& rec : mb_->dicBattleRecData.values()) {
      mb_->onBattleEnd(rec->sRecBattleName);
    }
    Scene::GI().clear();
    World::TearDown();
  }

  static Ptr<M_PData> person(const Text& name) { return ManagePerson::GI()->getPDByName(name); }

  // A fighter with plain numbers and nothing but the basic attack.
  static Ptr<BattleRoleData> fighter(const Text& name, int hp = 100, int atk = 20, int def = 0,
                                     float speed = 0.05f) {
    Ptr<BattleRoleData> d = New;
    d->name = name;
    d->hp = d->max_hp = hp;
    d->mp = d->max_mp = 100;
    d->body_atk = atk;
    d->body_def = def;
    d->m_fSpeed = speed;
    return d;
  }
  // Teaches a fighter an action that is in no table, in a slot of his.
  template <class Action>
  static Ptr<Action> teach(BattleRoleData& d, const Text& name, int slot, int cost = 0) {
    Ptr<Action> a = New;
    a->m_sName = name;
    a->fA_ID = ++lastTaught_;
    a->uTargetNum = 1;
    a->m_uSubMp = cost;
    a->m_sType = a->IsNG() ? BR_BAType::内功 : BR_BAType::外功;
    ManagerBattle::getMBR()->m_dicA.set(a->fA_ID, a);
    (a->IsNG() ? d.m_dicPD_NG : d.m_dicPD_WG)
        .set(name, make<PDWuGongData>(name, 1, a->fA_ID, slot));
    return a;
  }
  static void giveTalent(BattleRoleData& d, const Text& name) {
    Ptr<LearnSkillOneD> learned = New;
    learned->name = name;
    learned->lv = 1;
    d.m_oTF_Dic.set(name, learned);
  }
  static Ptr<BattleRoleData> fighterOf(const Text& name) {
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person(name), true);
    d->m_bIsPlayerC = false;
    return d;
  }
  // A record with both sides in their slots. Nobody watches, and nothing happens by itself.
  static Ptr<MB_RecData> record(std::vector<Ptr<BattleRoleData>> left,
                                std::vector<Ptr<BattleRoleData>> right) {
    Ptr<MB_RecData> rec = New;
    rec->sRecBattleName = "arena";
    rec->isImmediatelyEnd = false;
    for (auto* side : {&left, &right}) {
      int slot = 0;
      for (Ptr<BattleRoleData>& d : *side) {
        d->m_bIsLeft = side == &left;
        d->m_uIdx = slot++;
        rec->m_aryRunRoleD.add(d);
      }
    }
    return rec;
  }
  // Sets the battle up.
  MB_InitAction& begin(const Ptr<MB_RecData>& rec) {
    NC::DC().Post(NC_Msg::BattleReload, {}, rec);
    return *mb_->getFirstIA();
  }
  // The fighter of that name does this to these, whatever his gauge says.
  void act(MB_InitAction& battle, const Text& who, const Text& what,
           std::vector<BattleRoleData*> targets, bool critical = false) {
    for (const auto& e : battle.m_dic_go) {
      if (e.value->m_oBRD->name != who) continue;
      BattleRoleData_A& can = *e.value->m_oBRD->m_oBRDA;
      can.m_oNowAction = can.m_dicAction[what];
      can.m_oNowAction->isBR_BaoJi = critical;
      can.m_oNowAction->m_aryTargetD = New;
      for (BattleRoleData* t : targets) can.m_oNowAction->m_aryTargetD.add(t);
      e.value->DoAction();
      return;
    }
  }
  // Fights it out at once.
  const MB_RecData& fight(const Ptr<MB_RecData>& rec) {
    rec->isImmediatelyEnd = true;
    begin(rec);
    return *rec;
  }

  ManagerBattle* mb_ = nullptr;

 private:
  static inline float lastTaught_ = 9000;
};

// Whose turn it is, when a battle ends, and how it is watched again.
#include "base/type_of.h"
#include "battle/arena.h"
#include "battle/dormant/day_battles.h"
#include "battle/dormant/manager_battle_external.h"
#include "battle/rules/manager_object.h"
#include "battle/rules/mb_rec.h"
#include "core/json.h"
#include "core/kv.h"

namespace {

// So many frames at 60 a second.
void frames(int count) {
  for (; count > 0; --count) Scene::GI().step(1.f / 60);
}

}  // namespace

TEST_F(Arena, FasterOnesComeFirstThenTheLeftAndTheHigherSlot) {
  Ptr<MB_RecData> rec =
      record({fighter("甲"), fighter("乙")}, {fighter("丙"), fighter("丁", 9, 9, 0, 0.06f)});
  MB_InitAction& battle = begin(rec);
  List<Ptr<BattleRoleC>> order = battle.m_dic_go.values();
  order.sort(&ManagerBattle::SortSpeed);
  Text names;
  for (const Ptr<BattleRoleC>& c : order) names += c->m_oBRD->name;
  EXPECT_EQ(names, "丁乙甲丙");
}

TEST_F(Arena, AnActionStopsEverybodyUntilItWasSeen) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 20, 0, 0.02f), b = fighter("乙", 100, 20, 0, 0.01f);
  MB_InitAction& battle = begin(record({a}, {b}));
  frames(34);  // 1 / (0.02 × 1.5), begun
  EXPECT_EQ(b->hp, 80);
  EXPECT_TRUE(battle.bIsPause);
  float gauge = b->fActionV;
  frames(75);
  EXPECT_EQ(b->fActionV, gauge);
  frames(10);
  EXPECT_FALSE(battle.bIsPause);
  EXPECT_GT(b->fActionV, gauge);
}

TEST_F(Arena, ANewBattleIsNotWokenByTheOldOne) {
  begin(record({fighter("甲", 100, 20, 0, 1)}, {fighter("乙")}));
  frames(1);  // he acts, and the battle would go on 1.35 s later
  Ptr<BattleRoleData> me = fighter("甲", 100, 20, 0, 1);
  me->m_bIsPlayerC = true;
  MB_InitAction& battle = begin(record({me}, {fighter("乙")}));
  EXPECT_EQ(mb_->dicInitAction.count(), 1);
  frames(200);
  EXPECT_TRUE(battle.bIsPause && battle.bIsPlayerTurn);
}

TEST_F(Arena, ARematchFindsTheNewFighters) {
  Ptr<BattleRoleC> old = begin(record({fighter("甲")}, {fighter("乙")})).getBR("甲_l_0");
  Ptr<BattleRoleC> now = begin(record({fighter("甲")}, {fighter("乙")})).getBR("甲_l_0");
  old->Destroy();
  EXPECT_EQ(ManagerObject::MO().getRoleGo("甲_l_0", "arena").get(), now.get());
  int listeners = NC::DC().count(NC_Msg::roleActionStart);
  for (int i = 0; i < 3; ++i) begin(record({fighter("甲")}, {fighter("乙")}));
  EXPECT_EQ(NC::DC().count(NC_Msg::roleActionStart), listeners);
}

TEST_F(Arena, ABattleThatNobodyWatchesEndsWhateverThePlayerWouldChoose) {
  ManagerBattle_External().StartPlotBattle({"PD_NAME_黄鼠狼", "PD_NAME_小石头"});
  EXPECT_TRUE(mb_->getFirstIA()->bIsOver);
  EXPECT_EQ(mb_->getFirstIA()->oRecData->m_aryRunRoleD.count(), 3);
  // Nobody can win this one.
  expectErrors(1);
  const MB_RecData& rec =
      fight(record({fighter("甲", 100, 0, 9, 0)}, {fighter("乙", 100, 0, 9, 0)}));
  EXPECT_TRUE(mb_->getFirstIA()->bIsOver);
  EXPECT_FALSE(rec.isLeftWin);
}

TEST_F(Arena, OnlyShownBattlesEndWithTheDay) {
  Object::create("day plan")->add<DayBattles>();
  Ptr<MB_RecData> rec = record({fighter("甲")}, {fighter("乙")});
  MB_InitAction& battle = begin(rec);
  NC::DC().Post(NC_Msg::BattleForcedEnd);
  NC::DC().Post(NC_Msg::BattleEnd4TimeOver, {}, "another");
  EXPECT_FALSE(battle.bIsOver);
  rec->isOnlyShow = true;
  NC::DC().Post(NC_Msg::BattleForcedEnd);
  EXPECT_TRUE(battle.bIsOver && battle.bRecIsForceEnd);
}

TEST_F(Arena, RecordsThatCannotBeFoughtAreRefused) {
  using Spoil = void (*)(MB_RecData&);
  for (Spoil spoil :
       std::initializer_list<Spoil>{[](MB_RecData& r) { r.m_aryRunRoleD = New; },
                                    [](MB_RecData& r) { r.m_aryRunRoleD.removeAt(2); },
                                    [](MB_RecData& r) { r.m_aryRunRoleD[1]->m_uIdx = -1; },
                                    [](MB_RecData& r) { r.m_aryRunRoleD[1]->m_uIdx = 7; },
                                    [](MB_RecData& r) { r.m_aryRunRoleD[1] = r.m_aryRunRoleD[0]; },
                                    [](MB_RecData& r) { r.m_aryRunRoleD[0]->max_hp = 0; },
                                    [](MB_RecData& r) { r.m_arySequenceAction.add(New); }}) {
    Ptr<MB_RecData> rec = record({fighter("甲"), fighter("乙")}, {fighter("丙")});
    spoil(*rec);
    expectErrors(1);
    NC::DC().Post(NC_Msg::BattleReload, {}, rec);
    EXPECT_FALSE(mb_->getFirstIA());
  }
}

class Replay : public Arena {
 protected:
  // A fight as it is kept: written down and read again.
  Ptr<MB_RecData> kept() {
    Ptr<BattleRoleData> a = fighterOf("阿飞");
    a->m_uBaoJiRate = 50;
    const MB_RecData& rec =
        fight(record({a, fighterOf("秦天")}, {fighterOf("癞皮狗"), fighterOf("黄鼠狼")}));
    auto read = G_Fun::getObFromJosn<MB_RecData>(G_Fun::getObToJosn(rec));
    for (const Ptr<BattleRoleData>& d : rec.m_aryRunRoleD) end_ += toText(d->hp) + " ";
    return read;
  }
  // Watches it to the end; how all were in the end.
  Text watch(const Ptr<MB_RecData>& rec) {
    NC::DC().Post(NC_Msg::StartOneBattleRec4Save, {}, rec);
    MB_InitAction& battle = *mb_->getFirstIA();
    for (int i = 0; i < 20000 && !battle.bIsOver; ++i) frames(1);
    EXPECT_TRUE(battle.bIsOver);
    Text out;
    for (const Ptr<BattleRoleData>& d : rec->m_aryRunRoleD) out += toText(d->hp) + " ";
    return out;
  }
  Text end_;
};

TEST_F(Replay, GoesAsTheFightWent) {
  Ptr<MB_RecData> rec = kept();
  int before = person("阿飞")->m_uPD_NowHP;
  chance::seed(99);
  EXPECT_EQ(watch(rec), end_);
  EXPECT_EQ(person("阿飞")->m_uPD_NowHP, before) << "only a real fight hurts";
}

TEST_F(Replay, EndsAsItOnceDidWhenTheRulesHaveChanged) {
  Ptr<MB_RecData> rec = kept();
  rec->m_arySequenceAction[2]->m_fDebugRoleDHP += 1;
  bool leftWon = rec->isLeftWin;
  expectErrors(1);
  watch(rec);
  EXPECT_EQ(rec->isLeftWin, leftWon);
}

TEST_F(Replay, TellsWhereItLeavesWhatATestExpects) {
  Ptr<MB_RecData> rec = kept();
  Ptr<BattleRoleData> expected = New;
  expected->name = rec->m_aryRunRoleD[0]->name;
  expected->m_bIsLeft = true;
  expected->hp = 1, expected->mp = -5;
  rec->dicStepBattleRoleData.set("0", G_Fun::getObToJosn(List<Ptr<BattleRoleData>>{expected}));
  KV::GI().isTmpTest = KV::GI().isAutoTest = true;
  expectErrors(1);
  EXPECT_EQ(watch(rec), end_);
  KV::GI().isTmpTest = KV::GI().isAutoTest = false;
}

TEST_F(Arena, AFighterFollowsHisRules) {
  Ptr<BattleRoleData> a = fighter("甲"), b = fighter("乙", 100), c = fighter("丙", 60);
  for (const char* name : {"一", "二"}) {
    teach<BR_BaseAction>(*a, name, Text(name) == "一" ? 0 : 1)->m_fBodyAtk_BodyRate = 1;
  }
  Ptr<MB_RecData> rec = record({a}, {b, c});
  Ptr<Battle_PD_AI> rules = New;
  rules->idx_gf_AI = {"一", "二"};
  auto rule =
      make<Battle_OneAI>(Battle_OneType_E::进攻技能, Battle_OneAI_E::优先选择气血最少的目标, 0);
  rules->dicOneAI.set("进攻技能", rule);
  rec->m_oLeftAI = New;
  rec->m_oLeftAI->dicAI.set("甲", rules);
  MB_InitAction& battle = begin(rec);
  BattleRoleData_A& can = *a->m_oBRDA;
  Text order;
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(can.m_oNowAction->m_aryTargetD[0].get(), c.get());
    order += can.m_oNowAction->m_sName;
    c->hp = 60;
    battle.getBR("甲_l_0")->DoAction();
  }
  EXPECT_EQ(order, "一二一二");
  rule->minHP_Rate_V = 30;
  EXPECT_FALSE(can.genNowAction(false).br) << "nobody is weak enough";
}

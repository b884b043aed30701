// What an action does to a fighter.
#include "battle/arena.h"

TEST_F(Arena, AFighterIsAsStrongAsHisPerson) {
  struct Case {
    double exp;
    int hp, atk, def, speed;
  };
  for (const Case& c : {Case{100, 50, 15, 2, 251}, Case{10000, 5000, 1005, 101, 350}}) {
    Ptr<M_PData> person = New;
    person->setName("某人");
    person->m_uBodyExp = person->m_uXiuZhenExp = c.exp;
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
    EXPECT_EQ(d->max_hp, c.hp);
    EXPECT_EQ(d->body_atk, c.atk);
    EXPECT_EQ(d->body_def, c.def);
    EXPECT_EQ(d->getSpeed4Show(), c.speed);
    person->m_uPD_NowHP = 0;
    EXPECT_EQ(Calculate::getBRD_ByPData(person, true)->hp, 1);
    person->m_uPD_NowHP = 1 << 20;
    EXPECT_EQ(Calculate::getBRD_ByPData(person, true)->hp, c.hp);
  }
}

TEST_F(Arena, StrengthGrowsWithoutAStepOverTheFirstCap) {
  Ptr<M_PData> person = New;
  double last = 0;
  for (double exp : {11000., 11999., 12000., 12001., 20000., 1e7, 1e12}) {
    person->m_uBodyExp = exp;
    double v = Calculate::JJ_Fix(*person, true, 500, 2);
    EXPECT_GE(v, last) << exp;
    if (exp > 11999 && exp < 12002) {
      EXPECT_NEAR(v, last, 1.) << exp;
    }
    last = v;
  }
}

TEST_F(Arena, ANewPlayerHasTheBasicAttackOnce) {
  Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person("秦天"), true);
  int count = 0;
  for (const auto& e : d->m_oBRDA->m_DicWG) count += e.value->m_sName == "普攻";
  EXPECT_EQ(count, 1);
}

TEST_F(Arena, HitsAreDamageAboveDefence) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 30), b = fighter("乙", 100, 20, 10);
  MB_InitAction& battle = begin(record({a}, {b}));
  act(battle, "甲", "普攻", {b.get()});
  EXPECT_EQ(b->hp, 80);
  a->m_uBaoJiAddRate = 30;
  act(battle, "甲", "普攻", {b.get()}, true);
  EXPECT_EQ(b->hp, 50) << "a critical hit counts 1.2 and the bonus";
  b->body_def = 1000;
  act(battle, "甲", "普攻", {b.get()});
  EXPECT_EQ(b->hp, 49) << "at least one point";
}

TEST_F(Arena, AnAllyWhoProtectsTakesTheLargerShare) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 50), b = fighter("乙"), c = fighter("丙");
  c->m_uProtectRate = 100;
  MB_InitAction& battle = begin(record({a}, {b, c}));
  act(battle, "甲", "普攻", {b.get()});
  EXPECT_EQ(b->hp, 80);
  EXPECT_EQ(c->hp, 70);
  battle.getBR(c->getD_Name())->addBuff("晕眩", 0);
  act(battle, "甲", "普攻", {b.get()});
  EXPECT_EQ(b->hp, 30) << "who is stunned protects nobody";
}

TEST_F(Arena, AGroupAttackHitsAllEvenWhenTheFirstOnesFall) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 50), b = fighter("乙", 10), c = fighter("丙", 10),
                      d = fighter("丁", 100);
  Ptr<BR_BaseAction> sweep = teach<BR_BaseAction>(*a, "横扫", 0, 5);
  sweep->uTargetNum = 3;
  sweep->m_fBodyAtk_BodyRate = 1;
  MB_InitAction& battle = begin(record({a}, {b, c, d}));
  act(battle, "甲", "横扫", {b.get(), c.get(), d.get()});
  EXPECT_TRUE(b->getIsDead() && c->getIsDead());
  EXPECT_EQ(d->hp, 50);
  EXPECT_EQ(a->mp, 95);
  EXPECT_FALSE(battle.bIsOver);
  act(battle, "甲", "横扫", {d.get()});
  EXPECT_TRUE(battle.bIsOver && battle.oRecData->isLeftWin);
}

TEST_F(Arena, AHealCountsInsteadOfTheBlowAndStopsAtTheMaximum) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 30), b = fighter("乙", 100);
  b->hp = 50;
  Ptr<BR_BaseAction> heal = teach<BR_BaseAction>(*a, "回春", 0);
  heal->isTargetSameTeam = true;
  heal->m_fBodyAtk_BodyRate = heal->m_fAddHp_BodyRate = 1;
  MB_InitAction& battle = begin(record({a, b}, {fighter("丙")}));
  act(battle, "甲", "回春", {b.get()});
  EXPECT_EQ(b->hp, 80);
  act(battle, "甲", "回春", {b.get()});
  EXPECT_EQ(b->hp, 100);
}

TEST_F(Arena, WhatIsDrainedHasRoomInTheAttacker) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 40), b = fighter("乙", 200);
  a->hp = 95;
  Ptr<BR_BaseAction> drain = teach<BR_BaseAction>(*a, "饮血", 0);
  drain->m_fBodyAtk_BodyRate = drain->m_fAbsorbHPBodyRate = 1;
  MB_InitAction& battle = begin(record({a}, {b}));
  act(battle, "甲", "饮血", {b.get()});
  EXPECT_EQ(b->hp, 160);
  EXPECT_EQ(a->hp, 100);
}

TEST_F(Arena, InnerPowersAbsorbForQi) {
  struct Case {
    float rate;
    int hit, qi, left, cost;
  };
  for (const Case& c : {Case{2, 100, 1000, 50, 25},
                        {2, 100, 250, 100, 0},
                        {10, 1, 1000, 1, 0},
                        {10, 3, 1000, 2, 1}}) {
    Ptr<BattleRoleData> a = fighter("甲", 100, c.hit), b = fighter("乙", 500);
    b->max_mp = 1000;
    b->mp = c.qi;
    teach<BR_NG>(*b, "铁布衫", 0)->m_fBodyFixAtkRate = c.rate;
    MB_InitAction& battle = begin(record({a}, {b}));
    act(battle, "甲", "普攻", {b.get()});
    EXPECT_EQ(500 - b->hp, c.left) << c.hit;
    EXPECT_EQ(c.qi - b->mp, c.cost) << c.hit;
  }
}

TEST_F(Arena, TheShieldOfASideTakesHalfUntilItIsUsedUp) {
  for (auto [strength, hit, left] :
       {std::array{30, 100, 70}, {30, 40, 20}, {30, 3, 2}, {30, 1, 1}}) {
    Ptr<BattleRoleData> a = fighter("甲", 100, hit), b = fighter("乙", 500);
    Ptr<MB_RecData> rec = record({a}, {b});
    rec->addTeamBuff("聚灵阵法", false, strength, true);
    MB_InitAction& battle = begin(rec);
    act(battle, "甲", "普攻", {b.get()});
    EXPECT_EQ(500 - b->hp, left) << hit;
    EXPECT_EQ(rec->m_dicTeamBuff[false]->m_uZhenQi, strength - (hit - left));
  }
}

TEST_F(Arena, ElementsCountOnlyOnline) {
  Ptr<BattleRoleData> a = fighter("甲", 100), b = fighter("乙");
  Ptr<BR_NG> metal = teach<BR_NG>(*b, "金钟", 0), fire = teach<BR_NG>(*b, "火云", 1);
  metal->eWX_Type = {int(BR_WXType::金)};
  fire->eWX_Type = {int(BR_WXType::火)};
  begin(record({a}, {b}));
  List<Ptr<BR_NG_WH_FixOne>> changes = New;
  EXPECT_EQ(BR_NG::fixWuHang(100, *a, *b, *fire, *metal, changes), 100);
  EXPECT_TRUE(changes.empty());
  Manage::m_uNowChapter = 100;
  EXPECT_EQ(BR_NG::fixWuHang(100, *a, *b, *fire, *metal, changes), 150);
  EXPECT_EQ(BR_NG::fixWuHang(100, *a, *b, *metal, *fire, changes), 67);
  ASSERT_EQ(changes.count(), 2);
  EXPECT_EQ(changes[0]->rate, 50);
  EXPECT_EQ(changes[1]->rate, -50);
}

TEST_F(Arena, StatesSlowAndPassWithTime) {
  Ptr<BattleRoleData> a = fighter("甲"), b = fighter("乙");
  MB_InitAction& battle = begin(record({a}, {b}));
  BattleRoleC& c = *battle.getBR("乙_r_0");
  c.addBuff("减速", 0);
  EXPECT_FLOAT_EQ(b->m_fSpeed, 0.025f);
  c.addBuff("晕眩", 0);
  EXPECT_EQ(b->m_fSpeed, 0);
  int ticks = 0;
  for (; c.m_dicBuff.count() > 0 && ticks < 1000; ++ticks) c.logicUpdate(0);
  EXPECT_FLOAT_EQ(b->m_fSpeed, 0.05f);
  // Two gauges at the speed he began with.
  EXPECT_EQ(ticks, 27);
}

TEST_F(Arena, WhoIsHiddenIsSeenByPerceptionOnly) {
  Ptr<BattleRoleData> a = fighter("甲"), b = fighter("乙");
  a->mp = 3;
  Ptr<BR_BaseAction> dear = teach<BR_BaseAction>(*a, "贵招", 0, 4);
  MB_InitAction& battle = begin(record({a}, {b}));
  const BR_BaseAction& own = *a->m_oBRDA->m_dicAction["贵招"];
  BR_CanDoActionD why;
  EXPECT_FALSE(own.BR_CanDoAction(&why));
  EXPECT_EQ(why.tag, "该人物真气值不足！");
  a->mp = 4;
  EXPECT_TRUE(own.BR_CanDoAction(nullptr));
  battle.getBR("乙_r_0")->addBuff("隐身", 0);
  EXPECT_FALSE(own.BR_CanDoAction(&why));
  EXPECT_EQ(why.tag, "该人物没有拥有感知天赋");
  EXPECT_TRUE(a->m_oBRDA->m_dicAction["待机"]->BR_CanDoAction(nullptr));
  battle.getBR("甲_l_0")->addBuff("感知", 0);
  EXPECT_TRUE(own.BR_CanDoAction(nullptr));
}

TEST_F(Arena, CombatPowerCountsTheBestActionAndWhatKeepsHimAlive) {
  Ptr<BattleRoleData> d = fighter("甲", 100, 20, 4, 0.5f);
  d->max_mp = 50;
  d->mofa_def = 5;
  d->per_hp_add = 2;
  d->per_mp_add = 3;
  d->m_uProtectRate = 50;
  // 0.5 × 8 × (100 + 3×2 + 2×(50 + 3×3) + 1.25 × 2×(4 + 5))
  EXPECT_EQ(d->getFT(), 986);
  EXPECT_EQ(Calculate::getBattleFT(*d, 0), 0);

  d->m_uBaoJiRate = 50;
  d->m_uBaoJiAddRate = 30;
  d->m_oBRDA = New;
  auto add = [&](const char* name, float damage) {
    Ptr<BR_BaseAction> a = New;
    a->m_fBodyAtk_BodyRate = damage;
    a->uTargetNum = 1;
    d->m_oBRDA->m_dicAction.add(name, a);
    return a;
  };
  add("普攻", 1);
  EXPECT_EQ(Calculate::getBattleFT(*d, -1), 986 + 4 * 35) << "20, and every other hit 1.5 more";
  add("群攻", 1)->uTargetNum = 3;
  EXPECT_EQ(Calculate::getBattleFT(*d, -1), 986 + 4 * 70);
  add("晕", 0.1f)->m_fBuff_YunXuanRate = 0.495f;
  EXPECT_EQ(Calculate::getBattleFT(*d, -1), roundToInt(0.555f * (986 + 4 * 70)));
}

TEST_F(Arena, AStrongerSoulStunsMoreOften) {
  struct Case {
    int lead, chance;
  };
  for (const Case& c : {Case{95, 39}, Case{0, 30}, Case{-1000, 0}, Case{10000, 80}}) {
    Ptr<BattleRoleData> a = fighter("甲"), b = fighter("乙");
    Ptr<BR_BaseAction> stun = teach<BR_BaseAction>(*a, "定", 0);
    stun->m_fBuff_YunXuanRate = 0.995f;
    a->ShenShiQD = 2000 + c.lead;
    b->ShenShiQD_FY = 2000;
    begin(record({a}, {b}));
    int hits = 0;
    for (int i = 0; i < 2000; ++i) {
      hits += a->m_oBRDA->m_dicAction["定"]->getEffectOneRole(*b, false)->sum(RE_Type::buff_晕眩);
    }
    EXPECT_NEAR(hits, 20 * c.chance, 60) << c.lead;
  }
}

TEST_F(Arena, TalentsAnswerAKillingBlow) {
  Ptr<BattleRoleData> a = fighter("甲", 100, 500), b = fighter("乙"), c = fighter("丙");
  auto learn = [](BattleRoleData& d, const Text& talent) {
    Ptr<LearnSkillOneD> one = New;
    one->name = talent;
    one->lv = 1;
    d.m_oTF_Dic.set(talent, one);
  };
  learn(*a, "连斩");
  learn(*c, "不死草根");
  MB_InitAction& battle = begin(record({a}, {b, c}));
  act(battle, "甲", "普攻", {b.get()});
  EXPECT_EQ(b->hp, 0);
  EXPECT_FLOAT_EQ(a->fActionV, 0.25f) << "the next blow comes sooner";

  // Who comes back to life was drawn before, by the server.
  Ptr<BattleOneResult> blow = New;
  MB_Calculate::addToOneResult(*blow, RE_Type::hp_sub_body, 500);
  Ptr<BattleOneRandState> state = New;
  state->name = "不死草根";
  state->type = "天赋";
  blow->m_dic_Rand_state.need("丙_r_1").set("a", state);
  mb_->m_oMBC->genCalAtk(*a, *c, blow);
  EXPECT_EQ(c->hp, 12);
  EXPECT_FALSE(battle.bIsOver);
}

#include "battle/rules/fight.h"

#include "battle/arena.h"
#include "core/json.h"

TEST_F(Arena, TheStrongerOneWins) {
  const MB_RecData& rec = fight(record({fighter("甲", 100, 30)}, {fighter("乙", 100, 20)}));
  EXPECT_TRUE(rec.isLeftWin);
  EXPECT_EQ(rec.m_aryRunRoleD[1]->hp, 0);
  EXPECT_EQ(rec.m_arySequenceAction.count(), rec.dicBR.count());
}

// Fights of persons of the tables, one to five a side, at their full strength.
class RandomFights : public Arena {
 protected:
  Ptr<MB_RecData> randomRecord() {
    std::vector<Ptr<BattleRoleData>> sides[2];
    for (auto& side : sides) {
      for (int n = chance::next(1, 6); n > 0; --n) {
        Ptr<M_PData> person = ManagePerson::GI()->getRandomPersonD();
        person->m_uPD_NowHP = person->m_uPD_NowMP = -1;
        Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
        d->m_bIsPlayerC = false;
        d->m_uProtectRate = d->m_uBaoJiRate = d->m_uMoFaBaoJiRate = 30;
        side.push_back(d);
      }
    }
    return record(sides[0], sides[1]);
  }
  // The same as a record of the online world, with everything that only its rules know.
  Ptr<MB_RecData> onlineRecord(int seed) {
    chance::seed(uint64_t(seed));
    Ptr<MB_RecData> rec = randomRecord();
    rec->BattleVersion = Battles::BattleVersion;
    rec->maxStep = 40;
    for (const Ptr<BattleRoleData>& d : rec->m_aryRunRoleD) {
      d->m_uBodyLianJiRate = d->m_oMoFaLianJiRate = 30;
      if (chance::next(0, 3) == 0) giveTalent(*d, "不死草根");
      if (chance::next(0, 3) == 0) giveTalent(*d, "连斩");
    }
    return rec;
  }
  static std::string health(const MB_RecData& rec) {
    std::string out = rec.isLeftWin ? "left:" : "right:";
    for (const auto& d : rec.m_aryRunRoleD) out += " " + std::to_string(d->hp);
    return out;
  }
  // Winner and number of turns of each fight.
  std::vector<std::pair<bool, int>> run(int count) {
    std::vector<std::pair<bool, int>> out;
    for (int i = 0; i < count; ++i) {
      chance::seed(uint64_t(i) + 1);
      const MB_RecData& rec = fight(randomRecord());
      EXPECT_TRUE(mb_->getFirstIA()->bIsOver);
      EXPECT_TRUE(mb_->getRoles(!rec.isLeftWin, rec.sRecBattleName, true).empty()) << "fight " << i;
      EXPECT_FALSE(mb_->getRoles(rec.isLeftWin, rec.sRecBattleName, true).empty());
      out.push_back({rec.isLeftWin, rec.m_arySequenceAction.count()});
    }
    return out;
  }
};

TEST_F(RandomFights, EndWithTheSameWinnerForTheSameSeed) {
  int count = std::getenv("LONG_TESTS") ? 10000 : 100;
  auto first = run(count);
  EXPECT_EQ(first, run(count));
}

TEST_F(RandomFights, TwoSteppedInTurnEndAsEachDoesAlone) {
  for (int seed = 1; seed < 20; seed += 2) {
    Fight first(onlineRecord(seed), 5), second(onlineRecord(seed + 1), 6);
    while (!first.isOver() || !second.isOver()) {
      first.advance();
      chance::part();
      second.advance();
    }
    Fight firstAlone(onlineRecord(seed), 5), secondAlone(onlineRecord(seed + 1), 6);
    firstAlone.finish();
    secondAlone.finish();
    EXPECT_EQ(G_Fun::getObToJosn(first.record()), G_Fun::getObToJosn(firstAlone.record()));
    EXPECT_EQ(G_Fun::getObToJosn(second.record()), G_Fun::getObToJosn(secondAlone.record()));
  }
}

TEST_F(RandomFights, OfTheOnlineWorldReplayToTheSameEnd) {
  for (int seed = 1; seed <= 300; ++seed) {
    Ptr<MB_RecData> rec = onlineRecord(seed);
    rec->m_aryRunRoleD[0]->m_bIsPlayerC = seed % 2;
    Fight live(rec, uint64_t(seed));
    live.finish();
    Fight again(live.recording(), 0);
    again.finish();
    ASSERT_EQ(again.steps(), live.steps()) << "fight " << seed;
    ASSERT_EQ(health(again.record()), health(live.record())) << "fight " << seed;
  }
}

TEST_F(RandomFights, DecidedAtOnceReplayOnTheScreensClock) {
  for (int seed = 1; seed <= 20; ++seed) {
    const Ptr<MB_RecData> rec = onlineRecord(seed);
    const std::string end = health(fight(rec));
    const auto kept = G_Fun::getObFromJosn<MB_RecData>(G_Fun::getObToJosn(*rec));
    NC::DC().Post(NC_Msg::StartOneBattleRec4Save, {}, kept);
    for (int i = 0; i < 100000 && !mb_->getFirstIA()->bIsOver; ++i) Scene::GI().step(1);
    ASSERT_EQ(health(*kept), end) << "fight " << seed;
  }
}

TEST_F(Arena, AFightWoundsTheRosterOnlyWhenItsStarterSaysSo) {
  for (const bool leavesWounds : {false, true}) {
    Ptr<MB_RecData> rec = record({fighter("甲", 99999, 9999)}, {fighterOf("癞皮狗")});
    rec->leavesWounds = leavesWounds;
    Fight(rec, 1).finish();
    EXPECT_EQ(person("癞皮狗")->m_uPD_NowHP, leavesWounds ? 0 : -1);
  }
}

// What only the fights of the online world know.
class OnlineFight : public Arena {
 protected:
  // The first fighter on the left waits for choices.
  static Ptr<MB_RecData> online(std::vector<Ptr<BattleRoleData>> left,
                                std::vector<Ptr<BattleRoleData>> right) {
    left[0]->m_bIsPlayerC = true;
    Ptr<MB_RecData> rec = record(left, right);
    rec->BattleVersion = Battles::BattleVersion;
    return rec;
  }
  static FightChoice choice(const Text& action, const Text& target) {
    FightChoice c;
    c.action = action;
    c.target = target;
    return c;
  }
  static void turn(Fight& fight, const Text& action, const Text& target) {
    while (!fight.chooser() && !fight.isOver()) fight.advance();
    fight.choose(choice(action, target));
  }
  static Ptr<BattleRoleData> post(const Text& name) { return fighter(name, 100, 0, 0, 0); }
};

TEST_F(OnlineFight, WaitsForAChoiceThatCanBeMade) {
  Ptr<BattleRoleData> me = fighter("甲"), foe = post("乙"), fallen = post("丙");
  fallen->hp = 0;
  teach<BR_BaseAction>(*me, "贵", 0, 999);
  teach<BR_NG>(*me, "功", 0);
  Fight fight(online({me}, {foe, fallen}), 1);
  EXPECT_NE(fight.refusalOf(choice("普攻", "乙_r_0")), "") << "not his turn yet";
  fight.advance();
  fight.advance();
  ASSERT_EQ(fight.chooser(), me.get());
  for (const FightChoice& bad :
       {choice("贵", "乙_r_0"), choice("功", "乙_r_0"), choice("无", "乙_r_0"),
        choice("普攻", "甲_l_0"), choice("普攻", "丙_r_1"), choice("普攻", {})}) {
    EXPECT_THROW(fight.choose(bad), GameError) << bad.action << bad.target;
  }
  EXPECT_EQ(fight.steps(), 0);
  fight.choose(choice("普攻", "乙_r_0"));
  EXPECT_EQ(foe->hp, 80);
  turn(fight, "待机", "甲_l_0");
  EXPECT_EQ(foe->hp, 80);
}

TEST_F(OnlineFight, AComboHitsTwiceAndATalentRevivesOnce) {
  Ptr<BattleRoleData> me = fighter("甲", 100, 60), foe = post("乙");
  me->m_uBodyLianJiRate = 100;
  giveTalent(*foe, "不死草根");
  Ptr<MB_RecData> rec = online({me}, {foe});
  rec->addTeamBuff("聚灵阵法", false, 10, true);
  Fight fight(rec, 1);
  turn(fight, "普攻", "乙_r_0");
  const BattleOneResult& hit = *fight.record().dicBR[0]->aryBOR[0];
  EXPECT_EQ(hit.a_times, 2);
  EXPECT_EQ(hit.sum(RE_Type::hp_sub_body), 110) << "the shield is used up only once";
  EXPECT_EQ(foe->hp, 12);
  turn(fight, "普攻", "乙_r_0");
  EXPECT_TRUE(fight.isOver() && fight.record().isLeftWin);
}

TEST_F(OnlineFight, AnArtRevivesAndCleansingLeavesGoodStates) {
  Ptr<BattleRoleData> me = fighter("甲"), fallen = fighter("乙");
  fallen->hp = 0;
  const auto art = teach<BR_BaseAction>(*me, "还魂", 0);
  art->isTargetSameTeam = art->is_revive = art->is_un_controll = true;
  art->m_fAddHp_BodyRate = 1;
  Fight fight(online({me, fallen}, {post("丙")}), 1);
  for (const char* state : {"晕眩", "减速", "感知"}) fallen->m_oBRC->addBuff(state, 0);
  turn(fight, "还魂", "乙_l_1");
  EXPECT_EQ(fallen->hp, 21);
  ASSERT_EQ(fallen->m_oBRC->m_dicBuff.count(), 1);
  EXPECT_TRUE(fallen->m_oBRC->isInStateBuff("感知"));
  turn(fight, "待机", {});
  turn(fight, "待机", {});
  EXPECT_LT(fight.record().m_aryRunRoleD[2]->hp, 100) << "he fights again";
}

TEST_F(OnlineFight, AnElementOvercomesAnInnerPower) {
  auto damageAgainst = [](BR_WXType element) {
    Ptr<BattleRoleData> me = fighter("甲"), foe = post("乙");
    const auto art = teach<BR_BaseAction>(*me, "焰", 0);
    art->m_fBodyAtk_BodyRate = 1;
    art->eWX_Type = {int(BR_WXType::火)};
    const auto power = teach<BR_NG>(*foe, "罩", 0);
    power->m_fBodyFixAtkRate = 1;
    power->eWX_Type = {int(element)};
    foe->mp = 0;
    Fight fight(online({me}, {foe}), 1);
    turn(fight, "焰", "乙_r_0");
    return 100 - foe->hp;
  };
  EXPECT_EQ(damageAgainst(BR_WXType::土), 20);
  EXPECT_EQ(damageAgainst(BR_WXType::金), 30);
  EXPECT_EQ(damageAgainst(BR_WXType::水), 13);
}

TEST_F(OnlineFight, TheStepLimitFavoursTheRightSideExceptInADuel) {
  for (const MB_RecTypeE type : {MB_RecTypeE::Fuben, MB_RecTypeE::YueZhanPK}) {
    Ptr<MB_RecData> rec = online({fighter("甲", 100, 5)}, {fighter("乙", 100, 2)});
    rec->m_oRecType = type;
    rec->maxStep = 6;
    Fight fight(rec, 1);
    fight.finish();
    EXPECT_TRUE(fight.isTimedOut());
    EXPECT_EQ(fight.steps(), 6);
    EXPECT_EQ(rec->isLeftWin, type == MB_RecTypeE::YueZhanPK);
  }
}

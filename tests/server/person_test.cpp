// Points, arts, elements, talents and battle rules.
#include "battle/rules/battle_ai.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "battle/rules/fight.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/wu_xing_data.h"
#include "server/accounts/rename.h"
#include "server/battle/fights.h"
#include "server/server_test.h"

namespace server {
namespace {

// 甲 has four free points and 裁纸刀; 乙 is in his party with two, 丙 is his but stays at home.
class PersonTest : public ServerTest {
 protected:
  // The numbers set here are the base of the sums below: 1000 body experience for 甲, and 500 each
  // in body and cultivation for 乙 and 丙. A change to them shifts many expectations.
  void SetUp() override {
    ServerTest::SetUp();
    he = &play("甲");
    seated(*he, [](Seat& seat) {
      M_PData& pd = seat.player();
      pd.m_uJJ_Idx = 2;
      pd.m_uBodyExp = 1000;
      pd.m_oJD->m_uPJ_Num = 4;
      pd.learnNewWG(true, "裁纸刀", {.idx = 0, .isAddBag = true});
      for (const char* name : {"乙", "丙"}) {
        const Ptr<PD_SD> saved = New;
        saved->n = name;
        saved->m_body = saved->m_uXiuZhen = 500;
        saved->x_zz = 50;
        // A slot holds an art and its level in one string, here level 3. 界碑撞 is known at level 10
        // but sits in no slot.
        saved->wg1 = "铁线缠-3";
        saved->m_dicNameWG.set("界碑撞", make<PDWuGongData>("界碑撞", 10, -1, -1));
        saved->m_oJD->m_uPJ_Num = 2;
        seat.save().m_dicPD_SD.set(name, saved);
      }
      // 乙 is added once his saved form is in place; 丙 has a form but isn't added.
      pd.AddDW("1", -1, "乙");
    });
  }
  void give(const Text& name, double count) {
    seated(*he, [&](Seat& seat) { seat.give(name, count); });
  }
  // The player has no entry among the saved companions, so his name falls through to a clone.
  // Changes to that clone don't reach the save.
  Ptr<M_PData> person(const Text& name) {
    Ptr<M_PData> pd;
    seated(*he, [&](Seat& seat) {
      const Ptr<PD_SD> saved = seat.save().m_dicPD_SD.get(name);
      pd = saved ? saved->toPD() : seat.player().DeepClone();
    });
    return pd;
  }
  // Places count from 0, so `place` 1 is the second outer art.
  void takeUp(const Text& art, int place) {
    WS_FreeWuGongLearnC ask;
    ask.n = art;
    ask.m_sPD_Name = "乙";
    ask._type = SWBPOneClickType::切换;
    ask.idx = place;
    EXPECT_TRUE(he->ask(kFreeWuGongLearn, ask)->isSuc) << art;
  }

  TestClient* he = nullptr;
};

TEST_F(PersonTest, AllotsOnlyFreePointsAndResetsThemOnce) {
  refusal(*he, kMI_ChongZhiJiaDian);
  // 甲 has four points. The list tries a sum of 5 in one and in two attributes, a negative share
  // that makes the sum 4 again, and a share so large that adding 1 overflows 32 bits. Then come an
  // unknown attribute, no shares at all, a person outside the party, and 13 points under another
  // state type.
  for (const char* ask :
       {R"({"tag":"甲","dicAdd":{"力量":5}})", R"({"tag":"甲","dicAdd":{"力量":3,"体质":2}})",
        R"({"tag":"甲","dicAdd":{"体质":-1,"力量":5}})",
        R"({"tag":"甲","dicAdd":{"力量":1,"体质":2147483647}})",
        R"({"tag":"甲","dicAdd":{"运气":1}})", R"({"tag":"甲"})",
        R"({"tag":"丙","dicAdd":{"力量":1}})",
        R"({"tag":"甲","dicAdd":{"力量":13},"state_type":"论道"})"}) {
    SCOPED_TRACE(ask);
    refusal(*he, kFreeJiaDian, ask);
  }
  // Uses all four points of 甲; 乙 spends his own two and not the player's.
  EXPECT_TRUE(he->ask(kFreeJiaDian, R"({"tag":"甲","dicAdd":{"力量":3,"体质":1}})")->isSuc);
  EXPECT_TRUE(he->ask(kFreeJiaDian, R"({"tag":"乙","dicAdd":{"敏捷":2}})")->isSuc);
  EXPECT_EQ(person("甲")->JD_get("力量"), 3);
  EXPECT_EQ(person("乙")->JD_get("敏捷"), 2);

  EXPECT_TRUE(he->ask(kMI_ChongZhiJiaDian)->isSuc);
  // One reset clears the points of both, and they can be allotted anew. The restart below shows
  // that its use is remembered.
  EXPECT_EQ(person("甲")->JD_getAdd() + person("乙")->JD_getAdd(), 0);
  EXPECT_TRUE(he->ask(kFreeJiaDian, R"({"tag":"甲","dicAdd":{"灵力":4}})")->isSuc);
  restart();
  EXPECT_EQ(refusal(*he, kMI_ChongZhiJiaDian), "加点只可重置一次。");
}

TEST_F(PersonTest, TrainsAnArtToTenAndBreaksThroughToThirteen) {
  const char* learn = R"({"n":"裁纸刀","m_sPD_Name":"甲","_type":9})";
  const char* raise = R"({"n":"裁纸刀","pd_n":"甲"})";
  refusal(*he, kFreeWuGongLearn, learn);
  give("裁纸刀碎片", 2);
  // Two fragments give 28 practice, so one is worth 14.
  EXPECT_EQ(he->ask(kFreeWuGongLearn, learn)->sp_n, 28);
  give("裁纸刀碎片", 200);
  give("天谕之书3", 4);
  // Fragments and books are at hand, so the refusal is due to the level: breaking through starts
  // at 10.
  refusal(*he, kTD_TuPo, raise);
  // Of the 200 fragments the lesson takes just the 93 that level 10 still needs, and leaves the
  // rest.
  EXPECT_EQ(he->ask(kFreeWuGongLearn, learn)->sp_n, 93 * 14);
  EXPECT_EQ(person("甲")->getWGData("裁纸刀")->lsLV, 10);
  refusal(*he, kFreeWuGongLearn, learn);
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(he->ask(kTD_TuPo, raise)->isSuc);
  // Three steps lead from 10 to 13. The fourth is refused although 47 fragments and a book remain.
  refusal(*he, kTD_TuPo, raise);
  EXPECT_EQ(person("甲")->getWGData("裁纸刀")->lsLV, 13);
  // The three steps take 60 fragments and three books: 200 - 93 - 60 = 47.
  EXPECT_EQ(countOf(*he, "裁纸刀碎片"), 200 - 93 - 60);
  EXPECT_EQ(countOf(*he, "天谕之书3"), 4 - 3);
}

TEST_F(PersonTest, ACompanionKeepsTheArtThatHeDoesNotUse) {
  give("界碑撞碎片", 20);
  give("天谕之书3", 1);
  // Raises an art that he knows but doesn't use, and must not put it into a slot by doing so.
  EXPECT_TRUE(he->ask(kTD_TuPo, R"({"n":"界碑撞","pd_n":"乙"})")->isSuc);
  EXPECT_EQ(person("乙")->m_sWaiGong1, "铁线缠");
  takeUp("界碑撞", 0);
  EXPECT_EQ(he->pushes(kFreePD_SD_Flush)[0]->l_sd[0]->wg1, "界碑撞-11");
  // The art that was pushed out of the slot keeps its level 3.
  EXPECT_EQ(person("乙")->getWGData("铁线缠")->lsLV, 3);
}

TEST_F(PersonTest, ACompanionsArtGoesIntoTheChosenPlaceAndKeepsIt) {
  // Shows both places as one string. An empty place leaves its side of the space blank, and level
  // 1 has no number.
  const auto places = [&] {
    const Ptr<M_PData> pd = person("乙");
    return pd->getWG_LV(pd->m_sWaiGong1) + " " + pd->getWG_LV(pd->m_sWaiGong2);
  };
  const auto present = [&](const Text& name, int count = 1) {
    give(name, count);
    WS_FreeBuyGoods4GameC ask;
    ask.name = name;
    ask.num = count;
    ask.e = SWBPOneClickType::赠送;
    ask.tagN = "乙";
    EXPECT_TRUE(he->ask(kFreeBuyGoods4Game, ask)->isSuc) << name;
  };
  takeUp("界碑撞", 1);
  EXPECT_EQ(places(), "铁线缠-3 界碑撞-10");
  // Moving an art doesn't swap: 铁线缠 pushes 界碑撞 out of the second place and leaves the first one
  // empty.
  takeUp("铁线缠", 1);
  EXPECT_EQ(places(), " 铁线缠-3");
  present("指尖火");  // its own place is taken
  EXPECT_EQ(places(), "指尖火 铁线缠-3");
  // Fragments given as a present train the art in its place, from level 3 to 4, and don't move it.
  present("铁线缠碎片", 7);
  EXPECT_EQ(places(), "指尖火 铁线缠-4");
  present("回马枪");
  EXPECT_EQ(places(), "指尖火 回马枪") << "it replaces the art of its kind";
  // An art replaced by a present of its kind is lost, whereas one that is switched out, like 指尖火
  // below, stays known.
  EXPECT_FALSE(person("乙")->getWGData("铁线缠"));
  takeUp("界碑撞", 0);
  present("回春针");
  EXPECT_EQ(places(), "界碑撞-10 回马枪") << "it has no place, and waits";
  EXPECT_TRUE(person("乙")->getWGData("回春针") && person("乙")->getWGData("指尖火"));
}

TEST_F(PersonTest, ACompanionWhoComesBackHasHisPractice) {
  seated(*he, [](Seat& seat) {
    const auto art = make<PDWuGongData>("指尖火", 1, -1, -1);
    // Practice short of the next level. A slot's name and level have no room for it, so it must
    // survive leaving and coming back by another way.
    art->exp = 14;
    personGrowth::takeUpArt(*seat.save().m_dicPD_SD["乙"], *art, 1);
    seat.player().SubDW(-1, "乙");
    seat.player().AddDW("1", -1, "乙");
  });
  EXPECT_EQ(person("乙")->getWGData("指尖火")->exp, 14);
}

TEST_F(PersonTest, SetsOnlyAnOwnedArtIntoASlotOfItsKind) {
  // An art that 甲 doesn't own, then his own with a place too high or negative, then 基础内功 with a
  // place and without one.
  for (const char* ask :
       {R"({"n":"铁线缠"})", R"({"n":"裁纸刀","idx":10})", R"({"n":"裁纸刀","idx":-1})",
        R"({"n":"基础内功","idx":11})", R"({"n":"基础内功"})"}) {
    SCOPED_TRACE(ask);
    refusal(*he, kFreeSetWG, ask);
  }
  EXPECT_TRUE(he->ask(kFreeSetWG, R"({"n":"裁纸刀","idx":1})")->isSuc);
  EXPECT_EQ(person("甲")->m_sWaiGong2, "裁纸刀");
}

TEST_F(PersonTest, ComprehendsFromAnArtOnce) {
  // Refused for want of stones, and that must not use up his one chance.
  refusal(*he, kMI_CanWuGF, R"({"n":"裁纸刀"})");
  give("灵石", 5000);
  EXPECT_TRUE(he->ask(kMI_CanWuGF, R"({"n":"裁纸刀"})")->isSuc);
  // Costs 1300 stones and brings two fragments of another art. After the restart the refusal can't
  // be about money, since 3700 are left.
  EXPECT_EQ(countOf(*he, "灵石"), 3700);
  EXPECT_EQ(countOf(*he, "天元剑法碎片"), 2);
  restart();
  refusal(*he, kMI_CanWuGF, R"({"n":"裁纸刀","pd_n":"甲"})");
}

TEST_F(PersonTest, RaisesAnElementByOneStageAtTheQuotedPrice) {
  // One more than 甲 has in body experience, a negative number, and one more than 乙 has in
  // cultivation. The pool is still empty, so raising an element is refused as well.
  refusal(*he, kWH_ZhuanHua, R"({"isB":true,"num":1001})");
  refusal(*he, kWH_ZhuanHua, R"({"isB":true,"num":-5})");
  refusal(*he, kWH_ZhuanHua, R"({"num":501,"pd_n":"乙"})");
  refusal(*he, kWH_UpWuHang, R"({"n":"火"})");
  int pool = he->ask(kWH_ZhuanHua, R"({"isB":true,"num":900})")->exp;
  // Body experience turns into the pool one for one.
  ASSERT_EQ(pool, 900);
  refusal(*he, kWH_UpWuHang, R"({"n":"光"})");
  give("一阶火灵石", 2);  // enough for the first stage, and one short for the second
  for (const int stage : {1, 2}) {
    // `isPre` asks for the price without paying. The pool is compared after both requests, so a
    // quote that charged him would show.
    const auto quote = he->ask(kWH_UpWuHang, R"({"n":"火","isPre":true})");
    const Ptr<PD_WH_D> after = he->ask(kWH_UpWuHang, R"({"n":"火"})")->m_oWH;
    // The first stage has its stone and costs `need_exp`. For the second the stones don't suffice,
    // so `full_need_exp` is due and the one left stays in the bag.
    pool -= stage == 1 ? quote->need_exp : quote->full_need_exp;
    EXPECT_EQ(after->m_oExp, pool);
    EXPECT_EQ(WuXingData::GI()->getWH_FixC(after->m_oDic, "火")->add_rate, stage);
  }
  EXPECT_EQ(countOf(*he, "一阶火灵石"), 1);

  EXPECT_EQ(he->ask(kWH_ZhuanHua, R"({"num":400,"pd_n":"乙"})")->pd_sd->m_uXiuZhen, 100);
  EXPECT_TRUE(he->ask(kWH_UpWuHang, R"({"n":"木","pd_n":"乙"})")->isSuc);
  EXPECT_GT(person("乙")->GetWH("木"), 0);
}

TEST_F(PersonTest, RefusesTalentsAndRulesThatAreNotOffered) {
  // The talent hasn't been learned yet. Afterwards the same talent is refused for slot 4.
  refusal(*he, kFreeChangeTF, R"({"tf_name":"铜头","to_idx":"1"})");
  seated(*he, [](Seat& seat) { seat.player().m_oTF_D->learn_d->LearnOne4LV("1", "铜头", 1); });
  refusal(*he, kFreeChangeTF, R"({"tf_name":"铜头","to_idx":"4"})");
  // An art that 甲 doesn't own, a target rule that attacks don't accept, a threshold over 100
  // percent, and an unknown key.
  for (const char* ask : {R"({"key":"优先技能1","value":"铁线缠"})",
                          R"({"key":"进攻技能","value":"优先选择处于异常状态的目标"})",
                          R"({"key":"恢复技能","value":"优先选择气血最少的目标","minHP":101})",
                          R"({"key":"别的","value":"默认选择目标"})"}) {
    SCOPED_TRACE(ask);
    refusal(*he, kMI_SetB_AI, ask);
  }
}

TEST_F(PersonTest, TheDefaultTargetIsNoRule) {
  const auto rules = [&] {
    int count = 0;
    seated(*he, [&](Seat& seat) { count = seat.save().m_oB_AI->dicAI["甲"]->dicOneAI.count(); });
    return count;
  };
  he->ask(kMI_SetB_AI, R"({"key":"进攻技能","value":"优先选择气血最少的目标"})");
  EXPECT_EQ(rules(), 1);
  ASSERT_TRUE(he->ask(kMI_SetB_AI, R"({"key":"进攻技能","value":"默认选择目标"})")->isSuc);
  EXPECT_EQ(rules(), 0) << "it would keep him from his priority arts";
  // Writes the entry past the request's own check. It is gone when the player is seated the next
  // time, which is why setting and counting take two separate calls.
  seated(*he, [](Seat& seat) {
    seat.save().m_oB_AI->dicAI["甲"]->dicOneAI.set("进攻技能", make<Battle_OneAI>());
  });
  EXPECT_EQ(rules(), 0) << "an older save still holds one";
}

TEST_F(PersonTest, BattleRulesFollowANewName) {
  ASSERT_TRUE(
      he->ask(kMI_SetB_AI, R"({"key":"恢复技能","value":"优先选择气血最少的目标"})")->isSuc);
  seated(*he, [](Seat& seat) { renamePlayer(seat, "丁"); });
  // The rules are filed under the player's name. The joined keys must be the new name alone, so
  // the old entry may not stay behind.
  seated(*he, [](Seat& seat) { EXPECT_EQ(join(seat.save().m_oB_AI->dicAI.keys(), " "), "丁"); });
}

TEST_F(PersonTest, TheNextLineUpHasTheNewPointsArtAndTalent) {
  const auto lineUp = [&] {
    List<Ptr<BattleRoleData>> all;
    seated(*he, [&](Seat& seat) { all = fights::partyOf(seat).fighters; });
    return all;
  };
  // Learned but not yet in a numbered slot. The first line-up is taken in this state, so the rise
  // in health comes from putting the talent into slot 3.
  seated(*he, [](Seat& seat) { seat.player().m_oTF_D->learn_d->LearnOne4LV("-1", "铜头", 1); });
  give("界碑撞碎片", 20);
  give("天谕之书3", 1);
  const List<Ptr<BattleRoleData>> before = lineUp();
  he->ask(kFreeChangeTF, R"({"tf_name":"铜头","to_idx":"3"})");
  he->ask(kFreeJiaDian, R"({"tag":"乙","dicAdd":{"力量":2}})");
  he->ask(kFreeWuGongLearn, R"({"n":"界碑撞","m_sPD_Name":"乙","_type":12})");
  he->ask(kTD_TuPo, R"({"n":"界碑撞","pd_n":"乙"})");
  const List<Ptr<BattleRoleData>> after = lineUp();
  EXPECT_GT(after[0]->max_hp, before[0]->max_hp);
  // Two points of 力量 add 40 attack, 20 each. Index 1 is 乙, who stands after the player.
  EXPECT_EQ(after[1]->body_atk, before[1]->body_atk + 40);
  // The switch and the breakthrough to level 11 both have to show in the fighter and not just in
  // the saved form.
  EXPECT_EQ(after[1]->getAction()->getWGByIdx(0)->m_sName, "界碑撞");
  EXPECT_EQ(after[1]->getAction()->getWGByIdx(0)->getLV(), 11);
}

TEST_F(PersonTest, AHealerWithAThresholdWaitsForIt) {
  ASSERT_TRUE(
      he->ask(kMI_SetB_AI, R"({"key":"恢复技能","value":"优先选择气血最少的目标","minHP":50})")
          ->isSuc);
  const Ptr<Battle_AI> rules = he->pushes(kFreeFlushB_AI)[0]->ai;
  seated(*he, [&](Seat& seat) {
    seat.player().m_uXiuZhenExp = 1000;
    seat.player().learnNewWG(true, "回春针", {.idx = 1, .isAddBag = true});
    const Ptr<MB_RecData> rec = New;
    rec->sRecBattleName = "healer";
    rec->m_oLeftAI = rules;
    // 甲 stands on the left, where the rules apply, and 丙 faces him. Neither is marked as
    // player-controlled.
    for (const Ptr<M_PData>& pd : {seat.save().m_oPlayer, seat.save().m_dicPD_SD["丙"]->toPD()}) {
      const Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(pd, true);
      d->m_bIsPlayerC = false;
      d->m_bIsLeft = pd->m_bIsPlayer;
      rec->m_aryRunRoleD.add(d);
    }
    // The fight is built before the healer's actions are asked for, and has to outlive them.
    const Fight fight(rec, 1);
    BattleRoleData& healer = *rec->m_aryRunRoleD[0];
    const auto healsAt = [&](int percent) {
      healer.hp = healer.max_hp * percent / 100;
      int heals = 0;
      // The choice of an action can vary, so it is made 40 times and the heals are counted. With a
      // threshold of 50, health at 60 percent must give none at all, and at 40 percent at least
      // one.
      for (int i = 0; i < 40; ++i) {
        healer.m_oBRDA->genNowAction(false);
        heals += healer.m_oBRDA->m_oNowAction->m_sName == "回春针";
      }
      return heals;
    };
    EXPECT_EQ(healsAt(60), 0);
    EXPECT_GT(healsAt(40), 0);
  });
}

}  // namespace
}  // namespace server

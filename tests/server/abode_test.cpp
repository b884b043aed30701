#include "battle/rules/fight.h"
#include "faction/rules/abode_tables.h"
#include "faction/rules/slm_cs.h"
#include "interact/rules/zx_action.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "server/abode/abode_state.h"
#include "server/sects/sects.h"
#include "tests/server/other_world_test.h"

namespace server {
namespace {

class CaveAbode : public OtherWorldTest {
 protected:
  // With a newcomer's aptitudes.
  TestClient& play(const Text& nick) {
    TestClient& he = ServerTest::play(nick);
    seated(he, [](Seat& seat) { seat.player().m_uB_ZhiZi = seat.player().m_uX_ZhiZi = 40; });
    return he;
  }
  static Ptr<WS_SLM_GetDF_InfoRC> look(TestClient& he) {
    return he.ask(kSLM_GetDF_Info, R"({"is_need_jlz":true,"is_need_jt":true})");
  }
  static double stock(TestClient& he, const Text& key) {
    return look(he)->m_oRes->dic_res.get(key);
  }
  static void change(const TestClient& he, const std::function<void(abode::Abode&)>& work) {
    seated(he, [&](Seat& seat) { work(abode::abodeOf(seat)); });
  }
  static void assign(TestClient& he, const Text& workers) {
    const auto reply = he.ask(kSLM_FeiPei_Pop, R"({"dic":)" + workers + "}");
    ASSERT_TRUE(reply->isSuc) << reply->tips;
  }
  // A subordinate with 30 in every ability.
  static void moveIn(Seat& seat, const Text& name, int hoursToLive = 10000) {
    const Ptr<PD_SD> person = New;
    person->n = name;
    PD_SL_D& values = *person->m_o_SL_D;
    values.za_wu = values.ls = values.zongmen = values.research = 30;
    values.shou_ming = now() + hoursToLive * kHour;
    abode::addPerson(seat, person);
  }
  static Text post(const Text& name, const Text& building) {
    return R"({"pd_n":")" + name + R"(","to_build":")" + building + "\"}";
  }
  static Text invitation(const Text& type, const Text& node) {
    return R"({"type":")" + type + R"(","mca_id":")" + node + "\"}";
  }
};

TEST_F(CaveAbode, ANewOneSharesNothingWithTheNext) {
  ASSERT_TRUE(play("甲").ask(kSLM_Up_Buiding, R"({"n":"民居"})")->isSuc);
  EXPECT_FALSE(look(play("乙"))->m_oRes->getUpIngBuiding("民居"));
}

TEST_F(CaveAbode, ReportsNothingUntilItIsEnteredAndNeverStarvesAlone) {
  TestClient& he = play("甲");
  pass(kDay);
  EXPECT_TRUE(he.ask(kSLM_GetDF_Res)->dic_add.empty());
  const auto entry = he.ask(kFreeFB_Enter, R"({"fb_id":"1002"})");
  EXPECT_TRUE(entry->gen_dic_map["1002"]->exp_d->data.empty());
  pass(30 * kDay);
  const auto report = he.ask(kSLM_GetDF_Res);
  EXPECT_TRUE(report->list_zero.empty());
  EXPECT_TRUE(report->list_full.has("粮食"));
  ASSERT_EQ(report->dic_add["粮食"].count(), 1);
  EXPECT_EQ(report->dic_add["粮食"][0]->v, 20 * 24 * 30);
  EXPECT_EQ(stock(he, "人口"), 300);
  EXPECT_EQ(stock(he, "粮食"), 1000);
  EXPECT_TRUE(he.ask(kSLM_GetDF_Res)->dic_add.empty());
}

TEST_F(CaveAbode, SeventyTwoHoursAtOnceEqualSingleOnes) {
  TestClient &he = play("甲"), &she = play("乙");
  for (TestClient* one : {&he, &she}) {
    give(*one, "灵石", 100);
    seated(*one, [](Seat& seat) {
      seat.giveExperience(JJEnum::修真, 2000);
      moveIn(seat, "短命", 20);
    });
    assign(*one, R"({"农田":30,"伐木场":100,"灵石工坊":70,"天衍台":20})");
    ASSERT_TRUE(one->ask(kSLM_FeiPeiPD, post("短命", "伐木场"))->isSuc);
    ASSERT_TRUE(one->ask(kSLM_JT_ZhaoShou, R"({"num":30})")->isSuc);
    ASSERT_TRUE(one->ask(kSLM_JLZ_AddLs, R"({"ls":90})")->isSuc);
  }
  pass(kHour / 2);
  for (TestClient* one : {&he, &she})
    ASSERT_TRUE(one->ask(kSLM_Up_Buiding, R"({"n":"民居"})")->isSuc);
  for (int hour = 0; hour < 72; ++hour) {
    pass(kHour);
    look(he);
  }
  const auto single = look(he), atOnce = look(she);
  // A number that is stored and read again may change in its last digit.
  for (const auto& [key, amount] : atOnce->m_oRes->dic_res) {
    EXPECT_NEAR(single->m_oRes->dic_res[key], amount, 1e-6) << key;
  }
  EXPECT_GT(atOnce->m_oJT_D->getSumAvg(), 0);
  EXPECT_NEAR(single->m_oJT_D->getSumAvg(), atOnce->m_oJT_D->getSumAvg(), 1e-6);
  EXPECT_NEAR(single->m_oJLZ_D->now_ls, atOnce->m_oJLZ_D->now_ls, 1e-6);
  EXPECT_EQ(single->m_oRes->getSumPop(), atOnce->m_oRes->getSumPop());
  EXPECT_EQ(atOnce->m_oRes->getBuildingSumLV("民居"), 2);
  EXPECT_GT(countOf(he, "灵石"), 10);
  EXPECT_EQ(countOf(he, "灵石"), countOf(she, "灵石"));
  EXPECT_TRUE(single->m_oRes->dic_pd.empty());
  EXPECT_TRUE(she.ask(kSLM_GetDF_Res)->list_dead_pd.has("短命"));
}

TEST_F(CaveAbode, StarvesWithoutFarmersAndRecovers) {
  TestClient& he = play("甲");
  assign(he, R"({"农田":1,"伐木场":100,"采矿场":100})");
  pass(4 * kDay);
  const auto report = he.ask(kSLM_GetDF_Res);
  EXPECT_TRUE(report->list_zero.has("粮食"));
  EXPECT_EQ(report->dic_sub["人口"][0]->from, "粮食不足");
  const auto starved = look(he)->m_oRes;
  EXPECT_LT(starved->dic_res["人口"], 60);
  EXPECT_GE(starved->getKongXian(), 0);
  EXPECT_EQ(starved->getPopNum("农田"), 1);
  assign(he, R"({"农田":50})");
  pass(kDay);
  EXPECT_TRUE(he.ask(kSLM_GetDF_Res)->list_zero.empty());
  EXPECT_GT(stock(he, "人口"), 150);
}

TEST_F(CaveAbode, RefusesWhatItsWindowsWouldNotSend) {
  TestClient& he = play("甲");
  give(he, "灵石", 5);
  look(he);
  for (const char* workers : {R"({"农田":201})", R"({"农田":-1})", R"({"民居":10})",
                              R"({"农田":200,"伐木场":51})", R"({"赌场":0})"}) {
    refusal(he, kSLM_FeiPei_Pop, Text(R"({"dic":)") + workers + "}");
  }
  for (const char* stones : {R"({"ls":0})", R"({"ls":-5})", R"({"ls":6})"}) {
    refusal(he, kSLM_JLZ_AddLs, stones);
  }
  for (const char* count : {R"({"num":0})", R"({"num":-1})", R"({"num":100})"}) {
    refusal(he, kSLM_JT_ZhaoShou, count);
  }
  ASSERT_TRUE(he.ask(kSLM_JT_ZhaoShou, R"({"num":99})")->isSuc);
  refusal(he, kSLM_JT_ZhaoShou, R"({"num":2})");
  refusal(he, kSLM_JT_QianShan, R"({"jj_idx":2,"num":1})");
  EXPECT_EQ(he.ask(kSLM_JT_QianShan, R"({"jj_idx":1,"num":9})")->jt_d->getSumNum(), 90);
  EXPECT_EQ(stock(he, "人口"), 151);
  EXPECT_EQ(refusal(he, kSLM_Up_Buiding, R"({"n":"聚灵阵"})"), "灵石不足。");
  EXPECT_EQ(refusal(he, kSLM_Research, R"({"n":"深耕"})"), "天衍值不足。");
  change(he, [](abode::Abode& abode) {
    abode.res->dic_res.set("天衍值", 9999);
    abode.res->dic_research.set("深耕", 5);
    abode.res->getMinBuiding("民居")->lv = 10;
  });
  refusal(he, kSLM_Research, R"({"n":"深耕"})");
  EXPECT_EQ(refusal(he, kSLM_Up_Buiding, R"({"n":"民居"})"), "该建筑已经满级");
}

TEST_F(CaveAbode, SpeedingUpTakesNoMoreThanTheHoursLeft) {
  TestClient& he = play("甲");
  give(he, "仙玉", 50);
  const double jade = countOf(he, "仙玉");
  change(he, [](abode::Abode& abode) { abode.res->getMinBuiding("天衍台")->lv = 2; });
  const char* tower = R"({"n":"天衍台"})";
  EXPECT_EQ(he.ask(kSLM_Up_Buiding, tower)->m_oRes->dic_res["木材"], 100);
  EXPECT_EQ(refusal(he, kSLM_Up_Buiding, tower), "该建筑正在升级。");
  refusal(he, kSLM_Up_Quick, R"({"n":"天衍台","type":"仙玉","num":-1})");
  refusal(he, kSLM_Up_Quick, R"({"n":"天衍台","type":"铜钱","num":1})");
  pass(10 * kMinute);
  const char* hurry = R"({"n":"天衍台","type":"仙玉","num":40})";
  for (int again = 0; again < 2; ++again) {
    const auto reply = he.ask(kSLM_Up_Quick, hurry);
    EXPECT_EQ(reply->xy_num, jade - 2);
    EXPECT_EQ(reply->m_oRes->getBuildingSumLV("天衍台"), 3);
  }
}

TEST_F(CaveAbode, TheArrayAddsAFifthAndBurnsNothingAtTheCap) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) {
    seat.give("灵石", 100);
    seat.give("灵石", 60, {.bound = true});
  });
  he.ask(kFreeGetPD_Base);
  ASSERT_TRUE(he.ask(kSLM_JLZ_AddLs, R"({"ls":60})")->isSuc);
  seated(he, [](Seat& seat) { EXPECT_EQ(seat.player().m_dicGoodsNum["灵石"]->bd_num, 0); });
  pass(kDay);
  const auto growth = he.ask(kFreeGetPD_Base);
  EXPECT_TRUE(he.pushes(kFreeFlushJJ).empty());
  const auto array = he.ask(kSLM_JLZ_Get);
  EXPECT_EQ(array->ls_d->now_ls, 60 - array->max_dayls);
  EXPECT_EQ(growth->add4JLZ, array->max_dayls * array->oneExp_ls);
  EXPECT_NEAR(growth->add4JLZ / growth->add, 0.2, 0.05);
  EXPECT_EQ(std::min(growth->b, growth->x), growth->add4JLZ);

  seated(he, [](Seat& seat) {
    for (const JJEnum track : {JJEnum::炼体, JJEnum::修真}) seat.giveExperience(track, 1e9);
  });
  pass(kDay);
  EXPECT_EQ(he.ask(kFreeGetPD_Base)->add4JLZ, 0);
  EXPECT_EQ(look(he)->m_oJLZ_D->now_ls, array->ls_d->now_ls);
}

TEST_F(CaveAbode, TheArrayAndItsUpgradeSpendBoundStonesFirst) {
  TestClient& he = play("甲");
  give(he, "绑定灵石", 50);
  give(he, "灵石", 20);
  ASSERT_TRUE(he.ask(kSLM_Up_Buiding, R"({"n":"聚灵阵"})")->isSuc);
  EXPECT_EQ(countOf(he, "绑定灵石"), 10);
  refusal(he, kSLM_JLZ_AddLs, R"({"ls":31})");
  ASSERT_TRUE(he.ask(kSLM_JLZ_AddLs, R"({"ls":25})")->isSuc);
  EXPECT_EQ(countOf(he, "绑定灵石"), 0);
  EXPECT_EQ(countOf(he, "灵石"), 5);
}

TEST_F(CaveAbode, TrainingPausesWhenTheStonesRunOut) {
  TestClient& he = play("甲");
  give(he, "灵石", 4);
  he.ask(kSLM_JT_ZhaoShou, R"({"num":60})");
  he.ask(kSLM_JLZ_AddLs, R"({"ls":4})");
  pass(2 * kHour);
  const double afterTwo = look(he)->m_oJT_D->getSumAvg();
  EXPECT_GT(afterTwo, 0);
  pass(kDay);
  const auto legion = look(he)->m_oJT_D;
  EXPECT_TRUE(legion->isUnAutoFlush);
  EXPECT_NEAR(legion->getSumAvg(), afterTwo / 2, 1e-6);
}

TEST_F(CaveAbode, OnePersonToABuildingAndOnePostToAPerson) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) {
    moveIn(seat, "张三");
    moveIn(seat, "李四");
  });
  refusal(he, kSLM_FeiPeiPD, post("王五", "农田"));
  refusal(he, kSLM_FeiPeiPD, post("张三", "仓库"));
  he.ask(kSLM_FeiPeiPD, post("张三", "农田"));
  he.ask(kSLM_FeiPeiPD, post("张三", "伐木场"));
  const auto res = he.ask(kSLM_FeiPeiPD, post("李四", "伐木场"))->res;
  const auto pushed = he.pushes(kFreePD_SD_Flush);
  ASSERT_EQ(pushed.count(), 2);
  EXPECT_FALSE(pushed[0]->l_sd[0]->sl_building);
  EXPECT_EQ(pushed[1]->l_sd[0]->sl_building, "伐木场");
  ASSERT_EQ(res->dic_pd.count(), 1);
  EXPECT_EQ(res->getAddResFix().dic["木材"].add_rate, 10);

  refusal(he, kSLM_PD_Join, R"({"n":"李四"})");
  ASSERT_TRUE(he.ask(kSLM_PD_Left, R"({"n":"李四"})")->isSuc);
  EXPECT_TRUE(he.pushes(kFreePD_SD_Flush)[0]->remove_sd.has("李四"));
  EXPECT_TRUE(look(he)->m_oRes->dic_pd.empty());

  seated(he, [](Seat& seat) {
    for (int i = 1; i < 20; ++i) moveIn(seat, Text("路人") + i);
  });
  EXPECT_TRUE(refusal(he, kF_Rand_ZX_Action, invitation("邀请", "42700")).has("20"));
}

TEST_F(CaveAbode, ADescendantHasHisOwnAndCallsASubordinateToHisFactionOnce) {
  TestClient& son = descend("甲");
  ASSERT_TRUE(son.ask(kFreeFB_Enter, R"({"fb_id":"1002"})")->isSuc);
  seated(son, [](Seat& seat) { moveIn(seat, "张三"); });
  ASSERT_TRUE(son.ask(kSLM_FeiPeiPD, post("张三", "农田"))->isSuc);
  const auto joined = son.ask(kSLM_PD_Join, R"({"n":"张三"})");
  ASSERT_TRUE(joined->isSuc) << joined->tips;
  EXPECT_FALSE(son.pushes(kFreePD_SD_Flush)[0]->l_sd[0]->sl_building);
  EXPECT_TRUE(son.pushes(kFreeFlushAddToSL).empty());
  EXPECT_TRUE(look(son)->m_oRes->dic_pd.empty());
  refusal(son, kSLM_PD_Join, R"({"n":"张三"})");
  assign(son, R"({"农田":200})");
  EXPECT_EQ(look(goHome(son))->m_oRes->getPopNum("农田"), 100);
}

TEST_F(CaveAbode, ASubordinateInThePartyCanBeDismissedAndDiesOfAge) {
  TestClient& he = descend("甲");
  seated(he, [](Seat& seat) {
    moveIn(seat, "老仆", 5);
    moveIn(seat, "小厮");
  });
  for (const char* name : {R"({"n":"老仆"})", R"({"n":"小厮"})"}) {
    ASSERT_TRUE(he.ask(kSLM_PD_Join, name)->isSuc);
    ASSERT_TRUE(he.ask(kFreeJoinDW, name)->isSuc);
  }
  EXPECT_TRUE(he.ask(kSLM_PD_Left, R"({"n":"小厮"})")->isSuc);
  pass(5 * kHour);
  EXPECT_TRUE(he.ask(kFreeGetPD_Base)->list_dw_sd.empty());
  EXPECT_TRUE(he.pushes(kFreePD_SD_Flush).last()->remove_sd.has("老仆"));
  seated(he, [](Seat& seat) { EXPECT_TRUE(seat.player().getAryDW().empty()); });
}

TEST_F(CaveAbode, ADescendantsStopsWhenHisRoomEnds) {
  TestClient& he = descend("甲");
  assign(he, R"({"农田":100,"灵石工坊":100})");
  pass(30 * kDay);
  look(he);
  EXPECT_NEAR(countOf(he, "灵石"), 0.5 * 24 * 7, 1);
}

TEST_F(CaveAbode, ADescendantsDisciplesTrainAtHisRoomsRateWithoutPrivileges) {
  const auto trained = [](TestClient& he, int jade) {
    seated(he, [jade](Seat& seat) {
      seat.giveJade(jade);
      seat.player().m_uB_ZhiZi = 40;
      abode::abodeOf(seat).array->now_ls = 100;
    });
    he.ask(kSLM_JT_ZhaoShou, R"({"num":1})");
    pass(kHour);
    return look(he)->m_oJT_D->dicJunTuan.values().first()->avg;
  };
  const double plain = trained(descend("甲"), 0);
  EXPECT_EQ(trained(descend("乙"), 9000), plain);
  EXPECT_GT(trained(descend("丙", rooms::kRighteous, 3), 0), 2 * plain);
}

TEST_F(CaveAbode, AWalkerIsInvitedWithTheAbilitiesOnHisSheetAndNotMetAgain) {
  TestClient& he = play("甲");
  give(he, "行动力", 3);
  Ptr<PD_SD> invited;
  for (int day = 0; day < 100 && !invited; ++day, pass(kDay)) {
    const auto map = he.ask(kFreeFB_Enter, R"({"fb_id":"70"})")->gen_dic_map["70"];
    for (const auto& [id, one] : map->cod->data) {
      if (!one->isZX_A || !he.ask(kF_Rand_ZX_Action, invitation("邀请", id))->run_mca_id) continue;
      invited = he.pushes(kFreePD_SD_Flush)[0]->l_sd[0];
      const auto shown = map->pd_list->data.values().find(
          [&](const Ptr<M_PData>& pd) { return pd->getName() == invited->n; });
      EXPECT_EQ(G_Fun::getObToJosn(invited->m_o_SL_D), G_Fun::getObToJosn(shown->m_o_SL_D));
      EXPECT_GE(invited->m_o_SL_D->getShouMing(now()), 30);
      break;
    }
    he.ask(kFreeFB_Left);
  }
  ASSERT_TRUE(invited);
  for (int day = 0; day < 10; ++day, pass(kDay)) {
    EXPECT_FALSE(
        he.askRaw(kFreeFB_Enter.id, R"({"fb_id":"70"})").has('"' + invited->n.str() + '"'));
    he.ask(kFreeFB_Left);
  }
}

TEST_F(CaveAbode, WinningAStrangerOverFillsAStock) {
  TestClient& he = play("甲");
  Ptr<ZX_PD_RewardOne> promised;
  seated(he, [&](Seat& seat) {
    seat.player().setLiChang(50);
    const auto terms =
        ZX_CS::getTerms(ManagePerson::GI()->getPDByName("钱串子"), ManageSave::GI()->SD);
    promised = terms->dic_reward["拉拢"].find([](const auto& one) { return one->rate == 100; });
  });
  bool isFounded = false;
  for (int day = 0; day < 100 && !isFounded; ++day) {
    pass(kDay);
    he.ask(kF_Rand_ZX_Action, invitation("拉拢", "42700"));
    seated(he, [&](Seat& seat) { isFounded = abode::existingAbodeOf(seat); });
  }
  const Text key = promised->n.replace("领地", "");
  EXPECT_GT(promised->num, 0);
  EXPECT_EQ(stock(he, key), abode::abodeNumbers().start->dic_res.get(key) + promised->num);
}

TEST_F(CaveAbode, ErrandRunnersNeedASect) {
  TestClient& he = play("甲");
  assign(he, R"({"农田":100,"问仙楼":100})");
  pass(2 * kDay);
  EXPECT_EQ(he.ask(kSLM_GetDF_Res)->zm_num, -1);
  EXPECT_EQ(stock(he, "宗门任务"), 0);
  ASSERT_TRUE(he.ask(kZM_Join, R"({"zm_id":1})")->isSuc);
  pass(50 * kHour);
  EXPECT_EQ(he.ask(kSLM_GetDF_Res)->zm_num, 2);
  EXPECT_NEAR(stock(he, "宗门任务"), 0.5, 1e-6);
  seated(he, [](Seat& seat) { EXPECT_EQ(sects::needMember(seat).contribution, 20); });
}

TEST_F(CaveAbode, DisciplesShieldTheFirstFightForNothingAndDieInLaterOnes) {
  TestClient& he = play("甲");
  he.ask(kSLM_JT_ZhaoShou, R"({"num":99})");
  // Fights a trial fight against somebody who breaks any shield; checks its replay.
  const auto shieldInAFight = [&] {
    Ptr<MB_RecData> replay;
    he.received.clear();
    seated(he, [&](Seat& seat) {
      seat.player().setBodyExp(2000);
      replay = fights::decide({.left = fights::partyOf(seat),
                               .right = fights::personsOf(seat, {"无号客"}),
                               .type = MB_RecTypeE::Fuben});
    });
    const Ptr<BR_TeamBuff> shield = replay->m_dicTeamBuff.get(true);
    const int strength = shield ? shield->m_uZhenQi : 0;
    EXPECT_EQ(replay->bIsJT_Left, strength > 0);
    Fight again(replay, 0);
    again.finish();
    EXPECT_EQ(replay->m_aryRunRoleD[0]->hp, 0);
    return strength;
  };
  EXPECT_GE(shieldInAFight(), 5 * 99);
  EXPECT_EQ(he.pushes(kSLM_JT_ShowZS_Win)[0]->sz_rc->type, 1);
  EXPECT_EQ(shieldInAFight(), 0);
  EXPECT_TRUE(he.pushes(kSLM_JT_ShowZS_Win).empty());

  he.ask(kSLM_JT_SetJoinBattle, R"({"b":true})");
  EXPECT_GT(shieldInAFight(), 0);
  const int dead = he.pushes(kSLM_JT_ShowZS_Win)[0]->sz_rc->dic_sub.get("1");
  EXPECT_GT(dead, 0);
  EXPECT_EQ(look(he)->m_oJT_D->getSumNum(), 99 - dead);
}

}  // namespace
}  // namespace server

/*
 * Takes a family through its life by requests: the rescue that brings a wife, nights and births,
 * the paid chances and the name of a son, and the heir who takes over. Names of wives and sons are
 * not known beforehand, so marry and beget read them from the pushes and the tests pass them on.
 * Time moves only by pass and restart, and ages follow from the hours since a birth. Helpers that
 * look into the save do so while the player is seated.
 */
#include "server/persons/family.h"

#include "activities/rules/qi_yu_data.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "persons/rules/child_ma.h"
#include "server/other_world_test.h"
#include "server/trials/trial_progress.h"
#include "server/trials/trials.h"

namespace server {
namespace {

// A pregnancy is shorter than a game year, so a brother can be born while the elder son is still
// in his first year.
constexpr int kGameYear = 12 * kHour, kPregnancy = 10 * kHour;
constexpr const char* kRescue = "50";  // its row among the adventures

class FamilyTest : public OtherWorldTest {
 protected:
  // The name goes into the JSON unescaped, so it must hold no quotes or backslashes.
  static Text about(const Text& name) { return "{\"n\":\"" + name + "\"}"; }
  static Text renaming(const Text& name, const Text& to) {
    return "{\"n\":\"" + name + "\",\"newN\":\"" + to + "\"}";
  }
  static List<Ptr<PD_SD>> persons(const TestClient& he, PD_SD_E kind) {
    List<Ptr<PD_SD>> found;
    // ManageSave serves the player who is seated, so the search has to run inside seated; the list
    // is carried out by reference.
    seated(he, [&](Seat&) { found = ManageSave::GI()->getPDByE(kind, true); });
    return found;
  }
  static List<Ptr<PD_SD>> sons(const TestClient& he) { return persons(he, PD_SD_E::PD_Son); }
  static Text marry(TestClient& he) {
    // Without this, the first kQY_Event could belong to an earlier marriage and give the wrong
    // name.
    he.received.clear();
    seated(he, family::rescueWife);
    return he.pushes(kQY_Event)[0]->value1;
  }
  // Returns how many nights it took.
  static int conceive(TestClient& he, const Text& wife) {
    // Conception is a matter of chance, so nights are repeated until the reply has a time of
    // birth. Each night gets the one point it costs, which leaves his points as they were.
    for (int nights = 1; nights < 100; ++nights) {
      seated(he, [](Seat& seat) { seat.giveActionPoints(1); });
      if (he.ask(kFreeJZ_TongFang, about(wife))->hyT != 0) return nights;
    }
    // ASSERT macros return without a value and can't be used in a function that returns one.
    ADD_FAILURE() << "no conception";
    return 0;
  }
  // The clock stops exactly at the birth, so the son is the one whose BirthT is now. This tells
  // him from brothers who are pushed as well.
  static Text beget(TestClient& he, const Text& wife) {
    conceive(he, wife);
    pass(kPregnancy);
    return he.pushes(kFreePD_SD_Flush)
        .find([](const auto& push) {
          return push->l_sd[0]->e == PD_SD_E::PD_Son && push->l_sd[0]->BirthT == now();
        })
        ->l_sd[0]
        ->n;
  }
  static void clearWeddingTrial(TestClient& he) {
    ASSERT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"31"})")->isSuc);
    seated(he, trials::markCleared);
    he.ask(kFreeFB_Left);
  }
  static int familyLines(TestClient& he) {
    WS_FreeGetChatListC ask;
    ask.m_oE = ChatMode::JiaZu;
    return he.ask(kFreeGetChatList, ask)->list_h.count();
  }
  static bool isRescueOffered(TestClient& he) {
    return he.ask(kQY_GetChooseList)->dic.has(kRescue);
  }
};

TEST_F(FamilyTest, TheRescueIsOfferedToEveryBachelorAndBringsThreeWivesAtMost) {
  TestClient& he = play("甲");
  const Text choice = "{\"id\":\"" + Text(kRescue) + "\"}";
  seated(he, [](Seat& seat) { seat.giveActionPoints(6); });
  ASSERT_TRUE(isRescueOffered(he));
  he.ask(kQY_ChooseOne, choice);
  EXPECT_FALSE(isRescueOffered(he));
  he.ask(kQY_FangQi);
  ASSERT_TRUE(isRescueOffered(he));
  he.ask(kQY_ChooseOne, choice);
  pass(kHour);
  ASSERT_TRUE(he.ask(kQY_GetOne)->isSuc);
  // The tags in the order of arrival. The client has to get the new wife before the event that
  // names her.
  List<WS_Enum> order = New;
  for (const Ptr<WS_Msg>& message : he.received) order.add(message->eTag);
  ASSERT_TRUE(order.has(kFreePD_SD_Flush.id));
  EXPECT_LT(order.indexOf(kFreePD_SD_Flush.id), order.indexOf(kQY_Event.id));

  // With the wife from the adventure these two make three. They call the rescue directly, without
  // the offer.
  marry(he);
  marry(he);
  EXPECT_EQ(persons(he, PD_SD_E::PD_Wife).count(), 3);
  // Looks again after each of forty hours, so that an offer that returns with a later list is
  // caught too.
  for (int hour = 0; hour < 40; ++hour) {
    pass(kHour);
    ASSERT_FALSE(isRescueOffered(he));
  }
  // After this hook he counts as a bachelor again, though he has been married three times.
  seated(he, hooks::beforeSuccession);
  EXPECT_TRUE(isRescueOffered(he));
  EXPECT_FALSE(isRescueOffered(descend("乙")));
}

TEST_F(FamilyTest, NoWomanIsMarriedTwiceWhenTheTableRunsOut) {
  TestClient& he = play("甲");
  List<Text> names = New;
  for (int i = 0; i < 80; ++i) {
    const Text name = marry(he);
    // 林巧儿 is left out of the rescues: the last test has a descendant beget a son with her.
    ASSERT_FALSE(names.has(name) || name == "林巧儿") << name.str();
    names.add(name);
    // A wife can't be sent away, but after the hook she is one no longer. So each woman leaves the
    // family for good, and her name must still not come up again.
    seated(he, hooks::beforeSuccession);
    ASSERT_TRUE(he.ask(kFreePD_Son_YinJu, about(name))->b);
  }
}

TEST_F(FamilyTest, ANightCostsAPointAndTheUnbornCountTowardsFive) {
  TestClient& he = play("甲");
  const Text first = marry(he), second = marry(he);
  // Without points, the refusal that follows can only come from the empty purse.
  seated(he, [](Seat& seat) { seat.takeActionPoints(seat.count("行动力")); });
  refusal(he, kFreeJZ_TongFang, about(first));
  conceive(he, first);
  // Conceive gave one point for each night, so nothing left means that each night cost exactly
  // one.
  EXPECT_EQ(countOf(he, "行动力"), 0);
  EXPECT_EQ(he.ask(kFreeJZ_HuaiYunT, about(first))->t, now() + kPregnancy);
  // Now there are points enough, and the next refusals have to come from the person: a wife who is
  // already pregnant, the steward, and the player himself.
  seated(he, [](Seat& seat) { seat.giveActionPoints(5); });
  for (const Text& name : {first, Text("管家"), Text("甲")})
    refusal(he, kFreeJZ_TongFang, about(name));
  refusal(he, kFreeJZ_HuaiYunT, about(second));

  pass(kPregnancy);
  const Text son = sons(he)[0]->n;
  refusal(he, kFreeJZ_TongFang, about(son));
  // The first son and these three make four. The unborn child after them is the fifth, which is
  // enough to refuse the other wife.
  for (int i = 0; i < 3; ++i) beget(he, first);
  conceive(he, first);
  EXPECT_EQ(refusal(he, kFreeJZ_TongFang, about(second)), ChildMa::kTooManyChildren);
  // The fifth child is born by now and the eldest is grown up. Neither age nor birth changes the
  // count.
  pass(11 * kGameYear);
  EXPECT_EQ(refusal(he, kFreeJZ_TongFang, about(second)), ChildMa::kTooManyChildren);

  refusal(he, kFreePD_Son_YinJu, about(first));
  // Unlike a wife, a son can be sent away. That leaves four, so the last request succeeds.
  ASSERT_TRUE(he.ask(kFreePD_Son_YinJu, about(son))->b);
  EXPECT_EQ(he.pushes(kFreePD_SD_Flush)[0]->remove_sd[0], son);
  EXPECT_EQ(he.pushes(kFreePD_Son_Remove)[0]->n, son);
  EXPECT_TRUE(he.ask(kFreeJZ_TongFang, about(second))->isSuc);
}

TEST_F(FamilyTest, APregnancySurvivesARestartAndEndsOnceInThreeWeeksOffline) {
  TestClient& he = play("甲");
  const Text wife = marry(he);
  conceive(he, wife);
  const int due = now() + kPregnancy;
  restart(kHour);
  EXPECT_TRUE(sons(he).empty());
  // The son is born nine hours into this absence and is 351 hours old at its end, which is 29 game
  // years. One start has to work through both his birth and his coming of age.
  restart(15 * kDay);
  ASSERT_EQ(sons(he).count(), 1);
  const Ptr<PD_SD> son = sons(he)[0];
  // The birth is booked at the time it was due, not at the time of the restart.
  EXPECT_EQ(son->BirthT, due);
  EXPECT_TRUE(son->dad == "甲" && son->mom == wife && son->borthN == son->n);
  EXPECT_TRUE(son->isChengNian && son->e == PD_SD_E::PD_SL && son->a == 0);
  EXPECT_EQ(son->m_o_SL_D->birthT, due);
  EXPECT_EQ(son->m_oTF_D->learn_d->m_oIdxDic.count(), 1);
  EXPECT_TRUE(son->m_oTF_D->m_sTX && son->wg1 && son->ng1 && son->ng2);
  // The wife is free again and there is still just one birth in the chat, however often the server
  // starts.
  restart(6 * kDay);
  EXPECT_EQ(persons(he, PD_SD_E::PD_Wife)[0]->HuaiYunT, 0);
  EXPECT_EQ(familyLines(he), 3);

  // Counted from his birth, 855 hours have passed now, or 71 game years. His end adds one line to
  // the chat.
  restart(15 * kDay);  // he is older than anybody gets
  he.ask(kSLM_GetDF_Res);
  EXPECT_TRUE(sons(he).empty());
  EXPECT_EQ(familyLines(he), 4);
}

TEST_F(FamilyTest, TenPaidChancesMakeASonBetterThanHisFather) {
  TestClient& he = play("甲");
  // The father's values are fixed, because the son's are compared with them at the end and the
  // price below is worked out with them.
  seated(he, [](Seat& seat) {
    seat.player().setBodyZhiZi(60);
    seat.player().m_uX_ZhiZi = 60;
    seat.player().m_uMeiLi = 70;
  });
  const Text name = beget(he, marry(he));
  const Text before = storedState();
  // Without stones the request still succeeds, but b is false and nothing at all is stored.
  const Ptr<WS_FreePD_Son_GeiYuRC> unpaid = he.ask(kFreePD_Son_GeiYu, about(name));
  EXPECT_TRUE(unpaid->isSuc && !unpaid->b && storedState() == before);

  seated(he, [](Seat& seat) { seat.give("灵石", 500); });
  for (int age = 0; age < ChildMa::kAgeOfHeir; ++age) {
    // The last digit of this number picks the cost in the row for his age, so it has to be read
    // before paying changes it.
    const int a = sons(he)[0]->a;
    ASSERT_TRUE(ChildMa::GI().actionOfChance(a) == ChildMa::GI().getCA(age)) << age;
    const double stones = countOf(he, "灵石");
    ASSERT_TRUE(he.ask(kFreePD_Son_GeiYu, about(name))->b);
    // These parents pay 60/70 of the listed cost: 7 stones become 6. The tolerance leaves room for
    // a price rounded to one decimal, which is off by 0.05 at most.
    const double price = ChildMa::GI().getCA(age)->cost[a % 10] * 60.0 / 70;
    EXPECT_NEAR(stones - countOf(he, "灵石"), price, 0.051);
    // One chance a year: a second payment is refused until the next game year begins.
    EXPECT_EQ(refusal(he, kFreePD_Son_GeiYu, about(name)), ChildMa::kNoChance);
    pass(kGameYear);
  }
  const Ptr<PD_SD> son = sons(he)[0];
  EXPECT_TRUE(son->b_zz >= 70 && son->x_zz >= 70 && son->m > 70);
}

TEST_F(FamilyTest, ABirthWakesNoChanceOfAnElderBrother) {
  TestClient& he = play("甲");
  const Text wife = marry(he), elder = beget(he, wife);
  seated(he, [](Seat& seat) { seat.give("灵石", 50); });
  he.ask(kFreePD_Son_GeiYu, about(elder));
  he.ask(kFreePD_Son_Set_Name, renaming(elder, "大宝"));
  // The elder is ten hours old at this birth, still within his first year, so his used chance must
  // stay used. Two more hours make the twelve of a full year and bring the next one.
  beget(he, wife);
  refusal(he, kFreePD_Son_GeiYu, about("大宝"));
  pass(2 * kHour);
  EXPECT_TRUE(he.ask(kFreePD_Son_GeiYu, about("大宝"))->b);
}

TEST_F(FamilyTest, ASonIsRenamedOnceByTheRulesForNicknames) {
  // She is created only to have her nickname taken.
  play("乙");
  TestClient& he = play("甲");
  const Text wife = marry(he), son = beget(he, wife), brother = beget(he, wife);
  const auto isRenamed = [&](const Text& name, const Text& to) {
    return he.ask(kFreePD_Son_Set_Name, renaming(name, to))->isSuc;
  };
  // Empty, too long, with forbidden signs, reserved, held by a player, or borne in the family
  // already, his own name included.
  for (const Text& to : List<Text>{"", "一二三四五六", "a_b", "[b]", "系统", "管家", "甲", "乙",
                                   wife, son, brother}) {
    EXPECT_FALSE(isRenamed(son, to)) << to.str();
  }
  EXPECT_FALSE(isRenamed(wife, "大宝"));
  EXPECT_TRUE(isRenamed(son, "大宝"));
  EXPECT_FALSE(isRenamed("大宝", "二宝"));
  // The name given at birth stays in borthN, so the parents' records can still be matched with
  // him.
  EXPECT_TRUE(sons(he)[0]->n == "大宝" && sons(he)[0]->borthN == son);
}

TEST_F(FamilyTest, TheHeirTakesOverAndHisMothersPregnancyRunsOn) {
  TestClient& he = play("甲");
  const Text wife = marry(he), name = beget(he, wife);
  // One second short of his tenth year he can't take over yet.
  pass(10 * kGameYear - 1);
  refusal(he, kFreeFS_ChuanCheng, about(name));
  pass(1);
  refusal(he, kFreeFS_ChuanCheng, about(wife));
  // Nor can he while his father is inside a trial; after leaving, the same request goes through.
  he.ask(kFreeFB_Enter, R"({"fb_id":"31"})");
  refusal(he, kFreeFS_ChuanCheng, about(name));
  he.ask(kFreeFB_Left);
  conceive(he, wife);
  // Gives the father things whose fate differs: experience is passed on in part, stones in full,
  // and what he has learned not at all.
  seated(he, [](Seat& seat) {
    seat.player().m_uBodyExp = 1000;
    seat.player().m_uXiuZhenExp = 2000;
    seat.player().m_oTF_D->learn_d->LearnOne4LV("2", "连斩", 1);
    seat.give("灵石", 7);
    trials::dropFor(seat, "101", "连斩");
  });
  // Kept from before the request, since he is no longer among the sons afterwards.
  const Ptr<PD_SD> heir = sons(he)[0];

  const Ptr<SaveData> save =
      G_Fun::getObFromJosn<SaveData>(he.ask(kFreeFS_ChuanCheng, about(name))->sd);
  EXPECT_TRUE(he.pushes(kFreePD_SD_Flush).empty());
  M_PData& pd = *save->m_oPlayer;
  EXPECT_TRUE(pd.m_uB_ZhiZi == heir->b_zz && pd.m_uX_ZhiZi == heir->x_zz);
  EXPECT_TRUE(pd.m_oLS->ld_zz == heir->ld_zz && pd.m_oLS->lq_zz == heir->lq_zz);
  EXPECT_EQ(pd.m_uMeiLi, heir->m);
  // The heir brings his own talents. The art that the father learned above would make the two
  // texts differ.
  EXPECT_EQ(G_Fun::getObToJosn(pd.m_oTF_D), G_Fun::getObToJosn(heir->m_oTF_D));
  EXPECT_EQ(save->m_oBirthT, heir->BirthT + 10 * kGameYear) << "he is ten, and looks it";
  // Nine tenths of the father's experience remain, 900 of 1000 and 1800 of 2000, and the player
  // keeps his name.
  EXPECT_TRUE(pd.m_uBodyExp == 900 && pd.m_uXiuZhenExp == 1800 && pd.getName() == "甲");
  EXPECT_EQ(countOf(he, "灵石"), 7);
  // The father had this drop from the same trial, and the heir gets it nevertheless.
  seated(he, [](Seat& seat) { EXPECT_EQ(trials::dropFor(seat, "101", "连斩"), "连斩"); });
  EXPECT_FALSE(save->m_dicPD_SD.has(name));
  // The father's wife stays in the save as an ordinary member, no longer as a wife. Her child is
  // still born, but the heir can't spend a night with her.
  EXPECT_EQ(save->m_dicPD_SD[wife]->e, PD_SD_E::PD_SL);
  refusal(he, kFreeFS_ChuanCheng, about(name));

  pass(kPregnancy);
  EXPECT_EQ(sons(he).count(), 1);
  refusal(he, kFreeJZ_TongFang, about(wife));
}

TEST_F(FamilyTest, AnHeirMakesTheChoicesOfALifeAnew) {
  TestClient& he = play("甲");
  const Text name = beget(he, marry(he));
  pass(10 * kGameYear);
  // A mark of the father's life: his appraisal gives 200 or more for 木, while the heir's own value
  // stays below it.
  seated(he, [](Seat& seat) { seat.player().m_uX_ZhiZi = 1000; });
  // The father makes the choices first. The heir then repeats them, which works only if succession
  // has cleared them.
  for (const bool isHeir : {false, true}) {
    SCOPED_TRACE(isHeir);
    if (isHeir) {
      ASSERT_TRUE(he.ask(kFreeFS_ChuanCheng, about(name))->isSuc);
      for (const char* talent : {R"({"n":"铜头"})", R"({"n":"猴臂"})"}) {
        refusal(he, kTA_JianDingTF, talent);  // he was born with one, whichever it is
      }
    }
    seated(he, [](Seat& seat) {
      EXPECT_EQ(seat.player().m_uLiChang, 0);
      // Spends a point, so that the reset at the end of the round has something to give back.
      seat.player().JD_add("力量", 1);
    });
    for (const char* choice : {R"({"n":"性格"})", R"({"n":"善"})"}) {
      EXPECT_TRUE(he.ask(kTA_JianDingTF, choice)->isSuc) << choice;
    }
    const auto appraisal = he.ask(kWH_JianDing);
    const int wood = appraisal->m_oDicZZ["木"];
    EXPECT_TRUE(appraisal->avg_num > 0 && (isHeir ? wood < 200 : wood >= 200)) << wood;
    EXPECT_TRUE(he.ask(kMI_ChongZhiJiaDian)->isSuc);
  }
}

TEST_F(FamilyTest, ADescendantsSonJoinsHisFactionAndLeavesThePartyWhenHeRetires) {
  TestClient& he = descend("甲");
  clearWeddingTrial(he);
  // The trial is cleared and can't be entered again. It leaves him married to 林巧儿.
  EXPECT_FALSE(he.ask(kFreeFB_Enter, R"({"fb_id":"31"})")->isSuc);
  const Text son = beget(he, "林巧儿");
  pass(10 * kGameYear);
  EXPECT_EQ(he.pushes(kFreeFlushAddToSL)[0]->n, son);
  EXPECT_EQ(familyLines(he), 3);
  // Though the son is old enough, a descendant can't hand over to him.
  refusal(he, kFreeFS_ChuanCheng, about(son));
  ASSERT_TRUE(he.ask(kFreeJoinDW, about(son))->isSuc);
  ASSERT_TRUE(he.ask(kFreePD_Son_YinJu, about(son))->b);
  // Sending the son away also has to take him out of the party and the faction, or both would keep
  // a name without a person.
  seated(he, [&](Seat& seat) {
    EXPECT_TRUE(seat.player().getDW().empty());
    EXPECT_FALSE(seat.save().m_dicShiLiD["甲"]->dicPD_Name.has(son));
  });

  // The wife and the chat belong to the descendant's world, and none of it shows in the
  // ancestor's.
  TestClient& ancestor = goHome(he);
  EXPECT_TRUE(persons(ancestor, PD_SD_E::PD_Wife).empty());
  EXPECT_EQ(familyLines(ancestor), 0);
}

}  // namespace
}  // namespace server

/*
 * Plays trials from entry to exit over client requests and checks what they cost, what they pay
 * and when they refuse. A test puts points, goods or finished trials straight on the seat, sends
 * its requests and then counts what is left. Requests about nodes, chests and fights need an
 * entered trial, so they follow a kFreeFB_Enter. Limits by the day or the hour are crossed with
 * pass(), which moves the clock. Where a refusal could have several causes, the other causes are
 * mostly removed first, for example by handing out enough goods.
 */
#include <set>

#include "core/cell_key.h"
#include "interact/rules/character_registry.h"
#include "interact/rules/node_paths.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "persons/rules/manage_person.h"
#include "server/fighting.h"
#include "server/trials/trial_progress.h"
#include "world/rules/manage_explore_data.h"

namespace server {
namespace {

class TrialsTest : public FightingTest {
 protected:
  static constexpr const char* kElements = R"({"fb_id":"1101"})";
  // A trial with targets; a sweep costs two points and brings two stones.
  static constexpr const char* kOneSweep = R"({"id":21})";

  TestClient& playWithPoints(int points) {
    TestClient& he = play("甲");
    seated(he, [points](Seat& seat) { seat.player().setXingDongLi(points); });
    return he;
  }
  // Sets the finished mark in the progress without playing the trial. Sweeps and training of trial
  // 21 are requested only after this.
  static void clear(const TestClient& he, const Text& id) {
    seated(he, [&](Seat& seat) { trials::progressOf(seat).of(id).isEnd = true; });
  }
  // Enters the walk, day after day, until the tinker is in it, and goes to his map.
  static void walkToTinker(TestClient& he);
};

TEST_F(TrialsTest, ChargesAnEntryOnceAndBringsTheRunBack) {
  TestClient& he = playWithPoints(2);
  ASSERT_TRUE(he.ask(kFreeFB_Enter, kElements)->gen_dic_map.has("1101"));
  EXPECT_TRUE(he.ask(kFreeFB_Enter, kElements)->isSuc);
  // Two entries into the same open run took one point of the two: the second request only returns
  // to the run.
  EXPECT_EQ(countOf(he, "行动力"), 1);
  refusal(he, kFreeFB_Enter, R"({"fb_id":"1121"})");

  const Ptr<WS_SaveFB_C> scene = he.ask(kFreeFS_GetPD)->fb_c;
  ASSERT_TRUE(scene);
  EXPECT_EQ(scene->y, -6);
  EXPECT_TRUE(scene->gen_dic_map.has("1101"));
  EXPECT_TRUE(he.ask(kFreeFB_Left)->isSuc);
  EXPECT_FALSE(he.ask(kFreeFS_GetPD)->fb_c);
  // Leaving with no run open succeeds too; walkToTinker relies on that in its first round.
  EXPECT_TRUE(he.ask(kFreeFB_Left)->isSuc);
}

TEST_F(TrialsTest, AChestNeedsItsKeyAndOpensOnceInAVisit) {
  TestClient& he = playWithPoints(2);
  const char* open = R"({"id":"1201","f_id":"1200","x":1,"y":-4})";
  he.ask(kFreeFB_Enter, kElements);
  refusal(he, kFreeFB_RunOne, open);
  // The key's name is read from the generated map, which exists only once the trial has been
  // entered. Three are given so that the refused second opening can't be blamed on a missing key:
  // the later visit opens the chest again without a new gift.
  seated(he, [](Seat& seat) {
    seat.give(trials::runOf(seat)->maps["1101"]->mca_d->data["1201"]->costName[0], 3);
  });
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, open)->isSuc);
  refusal(he, kFreeFB_RunOne, open);
  // Leaving drops the run together with its opened chest, and the new entry takes the second
  // point.
  he.ask(kFreeFB_Left);
  he.ask(kFreeFB_Enter, kElements);
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, open)->isSuc);
}

TEST_F(TrialsTest, EveryThirtiethEntryAsksForACode) {
  TestClient& he = playWithPoints(1);
  // With 29 entries counted, the next one is the thirtieth.
  seated(he, [](Seat& seat) { seat.daily("trial entries").add(29); });
  const int code = he.ask(kFreeFB_Enter, kElements)->yzm;
  ASSERT_NE(code, 0);
  // The entry that was held up by the code took no point, so the one point is still there for the
  // entry at the end.
  EXPECT_EQ(countOf(he, "行动力"), 1);
  refusal(he, kFreeFB_YZM, R"({"yzm":1})");
  const Text right = "{\"yzm\":" + toText(code) + "}";
  EXPECT_TRUE(he.ask(kFreeFB_YZM, right)->isSuc);
  // A solved code is used up; sending it again is refused.
  refusal(he, kFreeFB_YZM, right);
  EXPECT_EQ(he.ask(kFreeFB_Enter, kElements)->fb_id, "1101");
}

TEST_F(TrialsTest, FreeEntriesEarnNoCheckCode) {
  TestClient& he = play("甲");
  reachCap(he, 0);
  seated(he, [](Seat& seat) {
    seat.player().AddDW(ManagePerson::GI()->getPDByName("陆迟")->id, true, "陆迟");
    // An entry that counted would be the thirtieth and would be answered with a code, so a filled
    // fb_id shows that these two don't count.
    seat.daily("trial entries").add(29);
  });
  for (const char* free : {R"({"fb_id":"4001"})", R"({"fb_id":"211"})"}) {
    EXPECT_FALSE(he.ask(kFreeFB_Enter, free)->fb_id.empty()) << free;
    he.ask(kFreeFB_Left);
  }
}

TEST_F(TrialsTest, APersonWhoStandsOnNoCellCannotBeFought) {
  TestClient& he = playWithPoints(2);
  he.ask(kFreeFB_Enter, R"({"fb_id":"23"})");
  // After this choice the table hides her by an entry without a cell.
  seated(he, [](Seat& seat) { seat.save().AddFuBenCondi("副本_陪了刀"); });
  refusal(he, kFreeFB_StartBattle, R"({"f_id":"1230601","to_id":"1230602"})");
}

TEST_F(TrialsTest, AGuardIsNotBribedWhileHeIsFought) {
  TestClient& he = playWithPoints(5);
  seated(he, [](Seat& seat) { seat.give("排队烧饼", 1); });
  he.ask(kFreeFB_Enter, R"({"fb_id":"101"})");
  ASSERT_TRUE(he.ask(kFreeFB_StartBattle, R"({"f_id":"2011001","to_id":"2011004"})")->isSuc);
  // The text is compared so that a refusal for another reason, such as a missing item, doesn't
  // pass.
  EXPECT_EQ(refusal(he, kFreeFB_RunOne, R"({"f_id":"2011001","id":"2011002"})"),
            "战斗还没有结束。");
}

TEST_F(TrialsTest, TheTrialOfAnAdventureCannotBeSwept) {
  TestClient& he = playWithPoints(9);
  // The trial is finished and there are points enough, so neither can be the reason for the
  // refusal.
  clear(he, "90");
  refusal(he, kFreeFB_SaoDang, R"({"id":90})");
}

TEST_F(TrialsTest, SweepsAreFreeThreeTimesAndThenPaidForAllOrNone) {
  TestClient& he = playWithPoints(3);
  refusal(he, kFreeFB_SaoDang, kOneSweep);
  clear(he, "21");
  refusal(he, kFreeFB_SaoDang, R"({"id":21,"sd_times":-1})");
  // Three of the five sweeps are free and two cost 2 * 2 = 4 points. He has 3, so the whole
  // request is refused rather than cut down to four.
  refusal(he, kFreeFB_SaoDang, R"({"id":21,"sd_times":5})");
  EXPECT_TRUE(he.ask(kFreeFB_SaoDang, R"({"id":21,"sd_times":4})")->isSuc);
  // Four sweeps are three free ones and a paid one: 3 - 2 = 1 point is left, and 4 * 2 = 8 stones
  // come in.
  EXPECT_EQ(countOf(he, "行动力"), 1);
  EXPECT_EQ(countOf(he, "灵石"), 8);
  EXPECT_EQ(he.ask(kFreeFB_FB_Info)->sdNum, 0);
}

TEST_F(TrialsTest, ASweepMaySpendEveryActionPoint) {
  TestClient& he = playWithPoints(330);
  clear(he, "21");
  refusal(he, kFreeFB_SaoDang, R"({"id":21,"sd_times":331})");
  // 168 sweeps less the three free ones leave 165 to pay, and 165 * 2 = 330 takes the last point.
  // The 331 above would need 656.
  EXPECT_TRUE(he.ask(kFreeFB_SaoDang, R"({"id":21,"sd_times":168})")->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), 0);
}

TEST_F(TrialsTest, TrainingPaysTheTargetForTwelveHoursAtMost) {
  TestClient& he = playWithPoints(0);
  const char* claim = R"({"id":21,"type":"任务挂机"})";
  clear(he, "21");
  // Only something the trial can yield is accepted as a target, and 仙玉 isn't among it.
  refusal(he, kTA_SetTarget, R"({"id":"21","gid_name":"仙玉"})");
  EXPECT_TRUE(he.ask(kTA_SetTarget, R"({"id":"21","gid_name":"猴臂精魄"})")->isSuc);
  EXPECT_TRUE(he.ask(kTA_AutoLiLian, R"({"id":"21"})")->isSuc);
  // Training has just begun, so there is nothing to claim yet.
  refusal(he, kFreeFB_SaoDang, claim);
  pass(13 * kHour);
  EXPECT_TRUE(he.ask(kFreeFB_SaoDang, claim)->isSuc);
  // Thirteen hours have passed but twelve are paid, at two stones each: 24 and not 26.
  EXPECT_EQ(countOf(he, "灵石"), 24);
  EXPECT_GT(countOf(he, "猴臂精魄"), 0);
  // The target takes the place of the other essences, so this one must not turn up at all.
  EXPECT_EQ(countOf(he, "铜头精魄"), 0);
  EXPECT_FALSE(he.ask(kFreeFB_SaoDang, claim)->isSuc);
}

// The cells that the ways of a map lead to from (0, 0).
std::set<Text> reachableCells(const ExplorePlacePos_D& places) {
  std::set<Text> reached;
  // A breadth-first walk: the head of the queue is visited and then removed by the loop step. The
  // ways of a cell are queued only on its first visit, so a maze with circles still comes to an
  // end. Each cell that a way leads to must have an entry in pos_data, since its links are
  // followed without a check.
  for (List<Text> open = {CellKey::getPosS(0, 0)}; !open.empty(); open.removeAt(0)) {
    if (reached.insert(open[0]).second) open.addAll(places.pos_data[open[0]]->m_oEOD_To->list);
  }
  return reached;
}

TEST_F(TrialsTest, EveryMazeLeadsToAllItsPlaces) {
  TestClient& he = playWithPoints(30);
  std::set<Text> layouts;
  for (int i = 0; i < 10; ++i) {
    const Ptr<GenMapSaveGo> map = he.ask(kFreeFB_Enter, R"({"fb_id":"61"})")->gen_dic_map["61"];
    // The layout is written out before initD works on it, so the texts compare what the server
    // sent.
    layouts.insert(G_Fun::getObToJosn(map->place_d));
    ManageExploreData::initD(map->place_d);
    // The set holds a cell once, so equal numbers mean that no place is cut off from (0, 0).
    EXPECT_EQ(int(reachableCells(*map->place_d).size()), map->place_d->pos_data.count());
    he.ask(kFreeFB_Left);
  }
  // One layout repeated ten times would fail here; two different ones are enough.
  EXPECT_GT(layouts.size(), 1u);
}

TEST_F(TrialsTest, TheWalkFollowsItsLinksOnceADay) {
  TestClient& he = playWithPoints(9);
  const char* walk = R"({"fb_id":"70"})";
  const char* signOff = R"({"id":"703201","f_id":"703200"})";
  refusal(he, kFreeFB_Enter, R"({"fb_id":"72"})");
  EXPECT_EQ(he.ask(kFreeFB_Enter, walk)->gen_dic_map.count(), 3);
  // He is still on the first of three maps. The sign-off is on the third, and link 702301 starts
  // from the second, so both are refused until he has gone there step by step.
  refusal(he, kFreeFB_RunOne, signOff);
  refusal(he, kF_Rand_Enter_Left, R"({"a_id":"702301"})");
  EXPECT_EQ(he.ask(kF_Rand_Enter_Left, R"({"a_id":"702001"})")->fb_c->nowFB, "71");
  EXPECT_EQ(he.ask(kF_Rand_Enter_Left, R"({"a_id":"702301"})")->fb_c->nowFB, "72");
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, signOff)->isSuc);
  refusal(he, kFreeFB_RunOne, signOff);
  EXPECT_EQ(countOf(he, "灵石"), 10);
  he.ask(kFreeFB_Left);
  // Points remain, so it is the day's walk that is used up; a day later the same request succeeds.
  refusal(he, kFreeFB_Enter, walk);
  pass(24 * kHour);
  EXPECT_TRUE(he.ask(kFreeFB_Enter, walk)->isSuc);
}

// The first button of the player's map whose node passes the test.
NodePath buttonWhere(const TestClient& he, const std::function<bool(const MC_ActionOne_D&)>& fits) {
  NodePath found;
  transact([&] {
    Seat seat(he.id());
    const ManageCharacterAction& nodes = *seat.map().m_oMCA;
    for (const NodePath& path : openPaths(nodes, *ExplorePosDataManage::GI()->m_oData)) {
      // A filled found.to keeps the first match and passes over later ones. With no match it stays
      // empty, so a caller must be sure that a fitting button exists before using the path.
      if (!found.to && fits(*path.to)) found = path;
    }
  });
  return found;
}

TEST_F(TrialsTest, ArtsDropOnceAndATargetReplacesAllButStones) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) {
    EXPECT_EQ(trials::dropFor(seat, "101", "回马枪"), "回马枪");
    // The art fell in trial 101 one line earlier, so another trial yields nothing in its place.
    EXPECT_FALSE(trials::dropFor(seat, "102", "回马枪"));
    trials::progressOf(seat).of("21").target = "铜头精魄";
    // With a target set, another essence turns into the target, while stones pass through
    // unchanged.
    EXPECT_EQ(trials::dropFor(seat, "21", "夜眼精魄"), "铜头精魄");
    EXPECT_EQ(trials::dropFor(seat, "21", "灵石"), "灵石");
    seat.player().setXingDongLi(2);
  });
  // The art fell in trial 101, yet entering trial 21 reports it: the mark belongs to the player
  // and not to one trial.
  EXPECT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"21"})")->oneTagDic.has("回马枪"));
}

TEST_F(TrialsTest, ARatedPastHasItsSmallMapItsTurnsAndItsShareOfStrength) {
  TestClient& he = play("甲");
  const char* rated = R"({"fb_id":"212"})";
  const char* smallMap = R"({"isEnter":true,"fb_id":"213"})";
  // No run is open, so turns, exercises and the small map all have nothing to work on.
  refusal(he, kF_PDFB_PassRound);
  refusal(he, kF_PDFB_XiuLian, R"({"type":"内功"})");
  refusal(he, kF_PDFB_Enter_Left, smallMap);
  clear(he, "211");
  refusal(he, kFreeFB_Enter, rated);
  seated(he, [](Seat& seat) {
    seat.player().AddDW(ManagePerson::GI()->getPDByName("陆迟")->id, true, "陆迟");
    seat.give("排队烧饼", 2);
  });
  const char* two = R"({"type":"物品","fb_id":"212","num":2})";
  EXPECT_EQ(he.ask(kF_PDFB_UP_FT, two)->fb_ws_d["212"]->ft_rate, 40);
  // He was given just two buns, so there is no second pair to use.
  refusal(he, kF_PDFB_UP_FT, two);

  ASSERT_TRUE(he.ask(kFreeFB_Enter, rated)->fb_sd);
  // The small map is a side door of trial 212 alone; another trial's id isn't let in through it.
  refusal(he, kF_PDFB_Enter_Left, R"({"isEnter":true,"fb_id":"101"})");
  EXPECT_EQ(he.ask(kF_PDFB_Enter_Left, smallMap)->fb_c->nowFB, "213");
  EXPECT_EQ(he.ask(kF_PDFB_Enter_Left)->fb_c->nowFB, "212");
  seated(he, [](Seat& seat) {
    fights::Setup setup{.left = fights::partyOf(seat)};
    // The strength is read before the hook changes the fighter in place. With a rate of 40, an
    // attack of 1001 becomes 1001 * 40 / 100 = 400, rounded down.
    const int full = setup.left.fighters[0]->body_atk;
    hooks::beforeFight(setup);
    EXPECT_EQ(setup.left.fighters[0]->body_atk, full * 40 / 100);
  });
  // The loop passes 29 turns, and the request after it, which would be the thirtieth, is refused.
  for (int turn = 1; turn < 30; ++turn) ASSERT_TRUE(he.ask(kF_PDFB_PassRound)->isSuc);
  refusal(he, kF_PDFB_PassRound);
  he.ask(kFreeFB_Left);
  // Letting the turns run out and leaving earns no reward to collect.
  refusal(he, kF_PDFB_GetReward, rated);
}

void TrialsTest::walkToTinker(TestClient& he) {
  // The tinker isn't in the walk on every day, and a walk can be entered once a day, so each round
  // leaves, waits a day and enters anew. A refused entry ends this function through ASSERT_TRUE
  // instead of looping forever, but the calling test goes on.
  for (bool isThere = false; !isThere;) {
    he.ask(kFreeFB_Left);
    pass(kDay);
    ASSERT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"70"})")->isSuc);
    seated(he, [&](Seat& seat) {
      for (const auto& [part, map] : trials::runOf(seat)->maps) {
        if (!map->mca_d->data.has("701000")) continue;
        // Puts him straight on the map that holds node 701000, without taking the links that lead
        // there.
        trials::moveToEntrance(seat, part);
        isThere = true;
      }
    });
  }
}

TEST_F(TrialsTest, ATravellerWhoPaysInStonesTakesTenGiftsADay) {
  TestClient& he = playWithPoints(3);
  walkToTinker(he);
  seated(he, [](Seat& seat) {
    // He holds plenty of both wares, so the eleventh gift is refused for the day's limit and not
    // for want of goods.
    for (const char* wanted : {"铜矿", "热茶"}) seat.give(wanted, 99);
  });
  const char* gift = R"({"id":"701012","f_id":"701000"})";
  for (int i = 0; i < 10; ++i) ASSERT_TRUE(he.ask(kFreeFB_RunOne, gift)->isSuc);
  refusal(he, kFreeFB_RunOne, gift);
}

TEST_F(TrialsTest, AnErrandStaysUntilItsGiftAndADuelTakesOnePermit) {
  TestClient& he = playWithPoints(3);
  walkToTinker(he);
  const char *look = R"({"id":"701013"})", *gift = R"({"id":"701012","f_id":"701000"})";
  const Ptr<FB_CostN> errand = he.ask(kFreeFB_GetCostN, look)->fb_n;
  for (int i = 0; i < 5; ++i) {
    // Looking again must not draw another errand, or a player could look until a cheap one came.
    EXPECT_EQ(he.ask(kFreeFB_GetCostN, look)->fb_n->costName[0], errand->costName[0]);
  }
  refusal(he, kFreeFB_RunOne, gift);
  seated(he, [&](Seat& seat) {
    // Exactly the price is given, so the zero below shows that the gift took all of it and no
    // more.
    seat.give(errand->costName, errand->costNum);
    // With a single permit, a second charge could not be told from a refusal. Running the node and
    // starting its fight are one duel, so one of the two must remain.
    seat.give("决斗许可", 2);
  });
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, gift)->isSuc);
  EXPECT_EQ(countOf(he, errand->costName[0]), 0);
  EXPECT_EQ(he.ask(kFreeFB_GetCostN, look)->fb_n->times, 1);

  EXPECT_TRUE(he.ask(kFreeFB_RunOne, R"({"id":"701014","f_id":"701000"})")->isSuc);
  EXPECT_TRUE(he.ask(kFreeFB_StartBattle, R"({"to_id":"701014","f_id":"701000"})")->isSuc);
  EXPECT_EQ(countOf(he, "决斗许可"), 1);
}

TEST_F(TrialsTest, DiggingWearsTheShovelOut) {
  TestClient& he = playWithPoints(9);
  seated(he, [](Seat& seat) { seat.give("洛阳铲", 1); });
  // A shovel alone isn't enough: he has entered no trial yet.
  refusal(he, kFreeFB_Grub, R"({"action_id":"40110"})");
  he.ask(kFreeFB_Enter, R"({"fb_id":"102"})");
  WS_FreeFB_GrubC dig;
  dig.action_id = "2020802";
  refusal(he, kFreeFB_Grub, dig);  // the pit isn't open yet
  seated(he, [](Seat& seat) { seat.save().AddFuBenCondi("副本_挖着了"); });
  // How long the shovel lasts isn't fixed here. The limit of 40 ends the loop if it never breaks,
  // and the refusal expected below then fails the test.
  for (int i = 0; i < 40 && countOf(he, "洛阳铲") > 0; ++i) {
    ASSERT_FALSE(he.ask(kFreeFB_Grub, dig)->e_id.empty());
  }
  EXPECT_EQ(refusal(he, kFreeFB_Grub, dig), "洛阳铲是挖掘的必需品。");
}

TEST_F(TrialsTest, JadeStandsInForAGift) {
  TestClient& he = playWithPoints(9);
  he.ask(kFreeFB_Enter, R"({"fb_id":"103"})");
  const NodePath path =
      buttonWhere(he, [](const auto& node) { return node.rewardName.has("好友给予"); });
  WS_FreeFB_RunOneC gift;
  gift.id = path.to->id;
  gift.f_id = path.from->id;
  // Without is_tb the request only returns an offer of how much jade would do instead of the gift;
  // setting is_tb accepts it.
  const Ptr<WS_TB_Info> offer = he.ask(kFreeFB_RunOne, gift)->tb;
  ASSERT_GT(offer->tb_num, 0);
  gift.is_tb = true;
  refusal(he, kFreeFB_RunOne, gift);
  // The offer names the grade by its index: 1 stands for the first grade, and otherwise the second
  // is paid.
  const Text jade = offer->tb_idx == 1 ? "一阶灵玉" : "二阶灵玉";
  seated(he, [&](Seat& seat) { seat.give(jade, offer->tb_num); });
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, gift)->isSuc);
  EXPECT_EQ(countOf(he, jade), 0);
}

}  // namespace
}  // namespace server

/*
 * Drives the server through a test client to check a player's life in a sect: joining, bowing,
 * gifts, lessons, daily limits and leaving. Requests go in as JSON with `ask` or `refusal`. State
 * that would take long to earn is written straight into the player with `seated`, and results are
 * read from answers, pushes and the save. Most tests start from `disciple`, since the other sect
 * requests need a membership first. Later numbers in a test build on earlier steps, so the order
 * of its requests matters.
 */
#include <set>

#include "base/type_of.h"
#include "community/rules/zm_cs.h"
#include "interact/rules/node_paths.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "net/protocol/world_sect_messages.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_npc_ma.h"
#include "server/sects/sects.h"
#include "tests/server/other_world_test.h"
#include "trade/rules/ed_cs.h"

namespace server {
namespace {

class OldSects : public OtherWorldTest {
 protected:
  // The body of a join request. A new player meets this sect's terms without preparation, whereas
  // the metal sect below asks for aptitude or body experience.
  static constexpr const char* kEarthSect = R"({"zm_n":"原地门"})";

  TestClient& disciple() {
    TestClient& he = play("甲");
    EXPECT_TRUE(he.ask(kZM_NPC_Join, kEarthSect)->isSuc);
    return he;
  }
  // Copies the standing out while the seat is open, so that the caller compares a snapshot and not
  // the live object.
  static PD_ZM_NPC_D standingOf(const TestClient& he) {
    PD_ZM_NPC_D standing;
    seated(he, [&](Seat& seat) { standing = *seat.player().m_oZM_NPC_D; });
    return standing;
  }
  // Writes just the two totals and leaves the day's earnings alone, so a test can set up a balance
  // without using up a daily limit.
  static void setStanding(const TestClient& he, int contribution, int reputation) {
    seated(he, [&](Seat& seat) {
      seat.player().m_oZM_NPC_D->zm_gx = contribution;
      seat.player().m_oZM_NPC_D->zm_sw = reputation;
    });
  }
  static Text lesson(const Text& art, const Text& post = "供奉") {
    return R"({"n":")" + art + R"(","zw":")" + post + R"("})";
  }
  // `num` is written as a bare number, which lets a test send 0 or -1 as well.
  static Text gift(const Text& name, int count, const Text& post = "供奉") {
    return R"({"n":")" + name + R"(","zw":")" + post + R"(","num":)" + toText(count) + "}";
  }
  // Looks up the antique that the post is set to like and gives it at 10 friendship apiece: `tens`
  // of 6 must add 60. The goods are handed out here, so callers need no stock.
  static void befriend(TestClient& he, const Text& post, int tens) {
    const Text antique = ZM_CS::getZM_NPC_D4Name(post)->add_f_ed;
    give(he, antique, tens);
    EXPECT_EQ(he.ask(kZM_NPC_ZengSong, gift(antique, tens, post))->addF, 10 * tens);
  }
  static int stewardsFriendship(TestClient& he) {
    return he.ask(kZM_NPC_Friend, R"({"n":"供奉"})")->f;
  }
  static void enterWalk(TestClient& he) {
    give(he, "行动力", 3);
    ASSERT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"70"})")->isSuc);
  }
  // Brings a collector of the walk what he asks for; `person` is his node without its last digits.
  static void supply(TestClient& he, int person) {
    // A collector's nodes share a prefix: for 7050 the errand is read from 705013, then handed in
    // at 705012 with 705000 as `f_id`. The price comes from the answer, so the helper works for
    // whatever good is asked for.
    const Ptr<FB_CostN> errand =
        he.ask(kFreeFB_GetCostN, R"({"id":")" + toText(person) + R"(13"})")->fb_n;
    ASSERT_TRUE(errand);
    give(he, errand->costName[0], errand->costNum[0]);
    WS_FreeFB_RunOneC handIn;
    handIn.id = toText(person) + "12";
    handIn.f_id = toText(person) + "00";
    ASSERT_TRUE(he.ask(kFreeFB_RunOne, handIn)->isSuc);
  }
};

TEST_F(OldSects, EachTeachesAllKindsAndTheHighRealms) {
  // A set, so the last check proves that the five elements are covered and nothing else, but not
  // how many sects share one.
  std::set<Text> elements;
  for (const auto& [id, sect] : ZM_NPC_Ma::GI().getD()) {
    elements.insert(sect->wuhang);
    std::set<Text> kinds;
    Dic<int, int> ofRealm = New;
    for (const Ptr<explainsData>& art : ED_CS::getNPC_ZM_ED(sect->wuhang)) {
      kinds.insert(art->type);
      ++ofRealm.need(art->JJ_Idx);
    }
    // Four kinds of art in each sect, with at least three arts in realm 1, one in realm 4 and two
    // in realm 5.
    EXPECT_EQ(kinds.size(), 4u) << sect->name;
    EXPECT_GE(ofRealm.get(1), 3) << sect->name;
    EXPECT_GE(ofRealm.get(4), 1) << sect->name;
    EXPECT_GE(ofRealm.get(5), 2) << sect->name;
  }
  EXPECT_EQ(elements, (std::set<Text>{"金", "木", "水", "火", "土"}));
}

TEST_F(OldSects, EitherConditionAdmitsToOneSect) {
  const char* metal = R"({"zm_n":"一字阁"})";
  TestClient &gifted = play("甲"), &strong = play("乙");
  refusal(gifted, kZM_NPC_Join, R"({"zm_n":"占座门"})");
  refusal(gifted, kZM_NPC_KeTou);
  // 金 stands one below the 110 that admits him. The higher 火 shows that aptitude for another
  // element doesn't help here.
  seated(gifted, [](Seat& seat) { seat.player().m_oWH_D->m_oZZ_Dic = {{"金", 109}, {"火", 130}}; });
  // The other way in is body experience: 2699 is refused and 2701 admitted. Neither player meets
  // both conditions, so each way is proved by itself.
  seated(strong, [](Seat& seat) { seat.player().m_uBodyExp = 2699; });
  for (TestClient* he : {&gifted, &strong}) refusal(*he, kZM_NPC_Join, metal);
  seated(gifted, [](Seat& seat) { seat.player().m_oWH_D->m_oZZ_Dic.set("金", 110); });
  seated(strong, [](Seat& seat) { seat.player().m_uBodyExp = 2701; });
  for (TestClient* he : {&gifted, &strong}) EXPECT_TRUE(he->ask(kZM_NPC_Join, metal)->isSuc);
  // A member can't join a second sect while his own is still in the table.
  refusal(gifted, kZM_NPC_Join, kEarthSect);

  // A sect that the table no longer has doesn't hold him.
  seated(gifted, [](Seat& seat) { seat.player().m_oZM_NPC_D->zm_n = "散了的门派"; });
  EXPECT_TRUE(gifted.ask(kZM_NPC_Join, kEarthSect)->isSuc);
}

TEST_F(OldSects, LeavingKeepsArtsAndHalfTheReputationAndGivesNoSecondBow) {
  TestClient& he = disciple();
  EXPECT_TRUE(he.ask(kZM_NPC_KeTou)->isSuc);
  befriend(he, "供奉", 3);
  // An odd reputation shows the rounding: half of 25 is kept as 12.
  setStanding(he, 10, 25);
  give(he, "灵石", 10);
  EXPECT_TRUE(he.ask(kZM_NPC_XueXi, lesson("霸王拳"))->isSuc);

  EXPECT_TRUE(he.ask(kZM_NPC_Leave)->isSuc);
  EXPECT_EQ(he.pushes(kFreeFlushZM_NPC_D)[0]->now_sw, 12);
  // The checks after the restart read what was saved, so a loss that lived in memory alone would
  // be noticed.
  restart();
  EXPECT_TRUE(he.ask(kZM_NPC_Join, kEarthSect)->isSuc);
  // Contribution and the steward's friendship start again from zero, while the reputation of 12
  // and the art's level 1 stay.
  EXPECT_EQ(standingOf(he).zm_gx, 0);
  EXPECT_EQ(standingOf(he).zm_sw, 12);
  EXPECT_EQ(stewardsFriendship(he), 0);
  seated(he, [](Seat& seat) { EXPECT_EQ(sectLessons::levelOf(seat.player(), "霸王拳"), 1); });
  // Joining again doesn't renew the day's bow. The second leave is refused too, although the first
  // came on the day he joined, and both work once a day has passed.
  refusal(he, kZM_NPC_KeTou);
  refusal(he, kZM_NPC_Leave);
  pass(kDay);
  EXPECT_TRUE(he.ask(kZM_NPC_KeTou)->isSuc);
  EXPECT_TRUE(he.ask(kZM_NPC_Leave)->isSuc);
}

TEST_F(OldSects, TheMastersGiftGrowsWithHisFriendship) {
  TestClient& he = disciple();
  double last = 0;
  // The gifts add 10, 20, 30 and 40, for totals of 10, 30, 60 and 100. Each day's bow must bring
  // more bound stones than the day before, whatever the exact sums are.
  for (int tens : {1, 2, 3, 4}) {
    befriend(he, "宗主", tens);
    const double before = countOf(he, "绑定灵石");
    EXPECT_TRUE(he.ask(kZM_NPC_KeTou)->isSuc);
    EXPECT_GT(countOf(he, "绑定灵石") - before, last);
    last = countOf(he, "绑定灵石") - before;
    pass(kDay);
  }
  // Four bows at 10 contribution each; the gifts to the master add none.
  EXPECT_EQ(standingOf(he).zm_gx, 40);
  EXPECT_EQ(countOf(he, "二阶土灵石"), 1);
}

TEST_F(OldSects, GiftsStopWhereTheSliderDoes) {
  TestClient& he = disciple();
  for (const char* name : {"古董玩物1", "古董玩物2", "灵草"}) give(he, name, 20);
  // Every refused gift leaves the friendship at zero, or the sums below wouldn't come out. 古董玩物3
  // was not handed out in this test, and the last three are counts out of range: zero, negative
  // and one too many.
  for (const Text& refused :
       {gift("古董玩物1", 1, "长老"), gift("灵草", 1), gift("古董玩物1", 1, "管家"),
        gift("古董玩物3", 1), gift("古董玩物1", 0), gift("古董玩物1", -1), gift("古董玩物1", 11)}) {
    refusal(he, kZM_NPC_ZengSong, refused);
  }
  // Each 古董玩物2 is worth 15, so six make 90 of at most 100. One more fills the rest and is credited
  // with 10 instead of 15; two are refused because one is enough.
  EXPECT_EQ(he.ask(kZM_NPC_ZengSong, gift("古董玩物2", 6))->addF, 90);
  refusal(he, kZM_NPC_ZengSong, gift("古董玩物2", 2));
  EXPECT_EQ(he.ask(kZM_NPC_ZengSong, gift("古董玩物2", 1))->addF, 10);
  // At 100 even a single antique is refused. Of the 20, just the 6 + 1 accepted ones are gone.
  refusal(he, kZM_NPC_ZengSong, gift("古董玩物1", 1));
  EXPECT_EQ(countOf(he, "古董玩物2"), 13);
}

TEST_F(OldSects, ALessonChecksEachTermAndSpendsBoundStonesFirst) {
  TestClient& he = disciple();
  const Text mill = lesson("推山磨");  // realm 4: 40 stones a level, friendship 60, reputation 50
  // Each refusal has its own text, so the test removes one obstacle at a time and sees the next. A
  // check moved ahead of another would change the message.
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, lesson("回马枪")), "本门没有这门功法。");
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, lesson("方寸印")), "这门功法要向长老请教。");
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, mill), "修为到了元婴期才能学。");
  seated(he, [](Seat& seat) {
    seat.player().m_uJJ_Idx = 10;
    // One point past the start of realm 4, the least that this lesson needs.
    seat.player().m_uXiuZhenExp = XiuLianJingJie::GI()->getJJ4Idx(4)->from + 1;
  });
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, mill), "好友度不足。");
  // Six antiques give exactly the 60 that is asked for, and the reputation is first set one short
  // of its 50.
  befriend(he, "供奉", 6);
  setStanding(he, 3, 49);
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, mill), "门派声望不足。");
  setStanding(he, 3, 50);
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, mill), "门派贡献不足。");
  setStanding(he, 5, 50);
  // 30 bound stones alone don't cover the price of 40. The refusal must leave them in place,
  // because the lesson below counts on them.
  give(he, "绑定灵石", 30);
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, mill), "灵石不足。");
  give(he, "灵石", 100);

  // The lesson takes 15 of 60 friendship and 4 of 5 contribution. It uses up the 30 bound stones
  // before 10 of the 100 plain ones. Reputation is a condition and isn't spent.
  EXPECT_EQ(he.ask(kZM_NPC_XueXi, mill)->sub_f, 15);
  EXPECT_EQ(he.pushes(kFreeFlushZM_NPC_D)[0]->now_gx, 1);
  EXPECT_EQ(countOf(he, "绑定灵石"), 0);
  EXPECT_EQ(countOf(he, "灵石"), 90);
  EXPECT_EQ(standingOf(he).zm_sw, 50);
  EXPECT_EQ(stewardsFriendship(he), 45);
}

TEST_F(OldSects, TeachesUpToLevelTen) {
  TestClient& he = disciple();
  setStanding(he, 100, 0);
  give(he, "灵石", 1000);
  // Ten lessons take 550 stones and 55 contribution, which fits a price that grows with the level:
  // 10 × (1 + … + 10) and 1 + … + 10. No friendship or reputation is needed for this art.
  for (int i = 0; i < 10; ++i) EXPECT_TRUE(he.ask(kZM_NPC_XueXi, lesson("霸王拳"))->isSuc);
  EXPECT_EQ(refusal(he, kZM_NPC_XueXi, lesson("霸王拳")), "这门功法已经满级。");
  EXPECT_EQ(countOf(he, "灵石"), 450);
  EXPECT_EQ(standingOf(he).zm_gx, 45);
}

TEST_F(OldSects, TasksAndErrandsCountUpToTheDaysLimits) {
  TestClient& he = disciple();
  // Asks what can still be earned today: reputation with `is_sw`, otherwise contribution.
  const auto leftToday = [&](bool isReputation) {
    return he.ask(kZM_NPC_DayGetInfo, isReputation ? R"({"is_sw":true})" : "{}")->can_get_v;
  };
  ASSERT_TRUE(he.ask(kZM_Join, R"({"zm_id":1})")->isSuc);
  seated(he, [](Seat& seat) { sects::doErrandsWithoutGoods(seat, 2, now()); });
  enterWalk(he);
  supply(he, 7050);
  // One supply earns 5 contribution and 3 reputation, and the two errands add 2 reputation.
  // Against limits of 60 and 30 that leaves 55 and 25.
  EXPECT_EQ(leftToday(false), 55);
  EXPECT_EQ(leftToday(true), 25);
  // Twelve more would bring 60 and 36, more than is left, so both totals stop at the limits.
  for (int i = 0; i < 12; ++i) supply(he, 7050);
  EXPECT_EQ(standingOf(he).zm_gx, 60);
  EXPECT_EQ(standingOf(he).zm_sw, 30);
  EXPECT_EQ(leftToday(false), 0);
  pass(kDay);
  // A new day opens both limits again: 5 more contribution, and 30 - 3 = 27 reputation left.
  supply(he, 7050);
  EXPECT_EQ(standingOf(he).zm_gx, 65);
  EXPECT_EQ(leftToday(true), 27);
}

TEST_F(OldSects, TheWalksCollectorsPayFourAntiquesThatStayInTheBag) {
  TestClient& he = disciple();
  enterWalk(he);
  for (const auto& [collector, onward] :
       {std::pair{7050, "702001"}, {7051, "702301"}, {7052, "703001"}}) {
    const int before = standingOf(he).zm_gx;
    // The first two collectors bring 40 contribution, so the day's limit of 60 leaves 20 for the
    // third. His 40 rounds therefore pay no more than four would.
    for (int i = 0; i < (collector == 7052 ? 40 : 4); ++i) supply(he, collector);
    EXPECT_EQ(standingOf(he).zm_gx, before + 20);
    // Moves on to the next collector's place, where the following supplies are handed in.
    ASSERT_TRUE(he.ask(kF_Rand_Enter_Left, R"({"a_id":")" + Text(onward) + R"("})")->isSuc);
  }
  // Leaving the walk and restarting come before the count, so antiques kept just for the walk
  // would be missed here.
  ASSERT_TRUE(he.ask(kFreeFB_Left)->isSuc);
  restart();
  for (int i = 1; i <= 4; ++i) EXPECT_GT(countOf(he, "古董玩物" + toText(i)), 0) << i;
}

TEST_F(OldSects, ADescendantHasASectOfHisOwn) {
  TestClient& ancestor = disciple();
  EXPECT_TRUE(ancestor.ask(kZM_NPC_KeTou)->isSuc);
  befriend(ancestor, "供奉", 2);
  // The ancestor has to be in a room before he can change port as a descendant.
  transact([&] {
    Account account(ancestor.id());
    rooms::join(account, rooms::openRoom(2).id, rooms::kRighteous, *rooms::drawCandidate());
  });
  TestClient& son = goDown(ancestor);
  // The ancestor's membership doesn't carry over, and neither does his bow: the son can bow below
  // although the ancestor did so on the same day.
  refusal(son, kZM_NPC_KeTou);
  EXPECT_TRUE(son.ask(kZM_NPC_Join, kEarthSect)->isSuc);
  EXPECT_EQ(stewardsFriendship(son), 0);
  EXPECT_TRUE(son.ask(kZM_NPC_KeTou)->isSuc);
  EXPECT_TRUE(son.ask(kZM_NPC_Leave)->isSuc);
  TestClient& again = goHome(son);
  // The son's joining, bowing and leaving must not touch the ancestor, who still has 10
  // contribution from his one bow and 20 friendship from two antiques.
  EXPECT_EQ(standingOf(again).zm_gx, 10);
  EXPECT_EQ(stewardsFriendship(again), 20);
}

}  // namespace
}  // namespace server

/*
 * Tests the puzzle rules directly and the rewards around them through a player's requests. Sokoban
 * takes a level as text and judges moves, while the Heaven's Way and tower tests send requests and
 * use refusal for those that must not succeed. Between requests, seated reads or changes the
 * player's stored state, for instance his jade or his losses. Limits by the day are tested by
 * moving the clock with pass. The order of requests matters: a reward has to be chosen before a
 * puzzle can be started or won.
 */
#include "server/world/puzzles.h"

#include "minigames/rules/sokoban.h"
#include "net/protocol/puzzle_messages.h"
#include "net/protocol/tower_messages.h"
#include "server/frame/start_up.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

TEST(Sokoban, RefusesMalformedLevelsAndBlockedPushes) {
  // No player, two players, a carriage return, and a row of 65 cells.
  for (const std::string& level : {std::string("# .$#"), std::string("@@"), std::string("@\r\n#"),
                                   "@" + std::string(64, ' ')}) {
    EXPECT_FALSE(Sokoban::parse(level)) << level;
  }
  // The box stands before a wall, before another box and at the edge of the level; in the last one
  // the player himself faces the wall.
  for (const char* level : {"@$#", "@$$ ", "@$", "@#"}) {
    EXPECT_FALSE(Sokoban::parse(level)->move('r')) << level;
  }
  // The first step pushes the box onto the goal, the second pushes it off again. Having been
  // solved after the first is enough.
  EXPECT_TRUE(Sokoban::parse("@$. ")->isSolvedBy("rr")) << "solved on the way";
}

TEST_F(ServerTest, EveryPuzzleIsSolvedByItsSolution) {
  for (const auto& level : numbers<puzzles::LevelTable>("puzzles").levels) {
    std::vector<std::string> rows;
    for (const Text& row : level->rows) rows.push_back(row.str());
    std::string mirrored = level->solution.str();
    // Turns the moves with the level: l becomes u, u becomes r, r becomes d and d becomes l. The
    // solution may hold no other letter, as find would then give no valid index.
    for (char& letter : mirrored) letter = std::string("urdl")[std::string("lurd").find(letter)];
    // Form 6 is a quarter turn to the right.
    EXPECT_TRUE(Sokoban::parse(Sokoban::turned(rows, 6))->isSolvedBy(mirrored));
    const auto puzzle = Sokoban::parse(Sokoban::turned(rows, 0));
    // A level that starts solved would accept whatever moves follow, so the check of its solution
    // would prove nothing.
    EXPECT_FALSE(puzzle->isSolved());
    EXPECT_TRUE(puzzle->isSolvedBy(level->solution.str()));
  }
}

TEST_F(ServerTest, HeavensWayTeachesOnceThenPaysFragmentsFiveTimesADay) {
  TestClient& he = play("甲");
  refusal(he, kTD_Get, R"({"isStart":true})");
  refusal(he, kTD_SetJJ, R"({"jj":2})");
  EXPECT_GE(he.ask(kTD_GetListAll)->list_d.count(), 6);
  const Text art = he.ask(kTD_GetListReward)->list_name[0];
  const Text choice = R"({"name":")" + art + R"("})";
  refusal(he, kTD_SetReward, R"({"name":"天元剑法"})");
  ASSERT_TRUE(he.ask(kTD_SetReward, choice)->isSuc);
  refusal(he, kTD_SetReward, choice);
  refusal(he, kTD_Win);

  const Text level = he.ask(kTD_Get, R"({"isStart":true})")->content;
  // Asking again returns the level already begun, so a player can't reload until he gets an easy
  // one.
  EXPECT_EQ(he.ask(kTD_Get, R"({"isStart":true})")->content, level);
  refusal(he, kTD_Win, R"({"moves":"udlr"})");
  refusal(he, kTD_Win, R"({"isOneKey":true})");

  seated(he, [](Seat& seat) { seat.giveJade(160); });
  // The five wins must bring 160 jade down to 10. The next test wins once with just 10, so the
  // five can't all cost the same.
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(he.ask(kTD_Win, R"({"isOneKey":true})")->isSuc);
  EXPECT_EQ(countOf(he, "仙玉"), 10);
  EXPECT_GE(countOf(he, art + "碎片"), 12);
  seated(he, [&](Seat& seat) {
    const auto fragments = seat.player().m_dicGoodsNum[art + "碎片"];
    EXPECT_EQ(fragments->bd_num, fragments->num) << "jade has paid for them";
  });
  refusal(he, kTD_Get, R"({"isStart":true})");
  pass(24 * 3600);
  EXPECT_EQ(he.ask(kTD_Get, R"({"isStart":true})")->round, 1);
}

TEST_F(ServerTest, HeavensWayLeavesAPractisedArtInItsSlot) {
  TestClient& he = play("甲");
  // These four are put in use before the win, so the newly taught art has to stay outside with idx
  // -1 instead of pushing one of them out.
  const List<Text> used = {"扁担横扫", "冰针术", "龟息功", "清溪心法"};
  seated(he, [&](Seat& seat) {
    seat.giveJade(10);
    for (int i = 0; i < used.count(); ++i) {
      seat.player().learnNewWG(i < 2, used[i], {.lv = 5, .isAddBag = true});
    }
  });
  // An art that he already practises would prove nothing about where a new one goes.
  const Text art =
      he.ask(kTD_GetListReward)->list_name.find([&](const Text& name) { return !used.has(name); });
  ASSERT_TRUE(he.ask(kTD_SetReward, R"({"name":")" + art + R"("})")->isSuc);
  ASSERT_TRUE(he.ask(kTD_Win, R"({"isOneKey":true})")->isSuc);
  seated(he, [&](Seat& seat) {
    EXPECT_EQ(seat.player().getWGData(art)->idx, -1);
    for (const Text& name : used) {
      EXPECT_NE(seat.player().getWGData(name)->idx, -1) << name.str();
      EXPECT_EQ(seat.player().getWGData(name)->lsLV, 5) << name.str();
    }
  });
}

TEST_F(ServerTest, HeavensWayHasSixArtsInEveryRealmAndRedrawsForJade) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) { seat.player().m_uJJ_Idx = 63; });
  for (int realm = 1; realm <= 9; ++realm) {
    ASSERT_TRUE(he.ask(kTD_SetJJ, R"({"jj":)" + toText(realm) + "}")->isSuc);
    // The realm can be changed once a day, which is why the loop lets a day pass before its next
    // round.
    refusal(he, kTD_SetJJ, R"({"jj":1})");
    EXPECT_GE(he.ask(kTD_GetListAll)->list_d.count(), 6) << realm;
    pass(24 * 3600);
  }
  const char* redraw = R"({"isFlush":true})";
  // Enough for one redraw at 10, but the 4 left over don't pay for a second. The redraw also drops
  // the choice made just before it.
  seated(he, [](Seat& seat) { seat.giveJade(14); });
  he.ask(kTD_SetReward, R"({"name":")" + he.ask(kTD_GetListReward)->list_name[0] + R"("})");
  EXPECT_EQ(he.ask(kTD_GetListReward, redraw)->need_flush_xy, 10);
  EXPECT_TRUE(he.ask(kTD_Get)->choose_reward.empty());
  refusal(he, kTD_GetListReward, redraw);
}

TEST_F(ServerTest, TheTowerEndsAtItsTop) {
  TestClient& he = play("甲");
  runTestOrder("floor", he.id(), "162");
  EXPECT_TRUE(he.ask(kFree_SYT_GetT)->isSuc);
  runTestOrder("floor", he.id(), "163");
  refusal(he, kFree_SYT_GetT);
  refusal(he, kFree_SYT_Play);
}

TEST_F(ServerTest, TowerAllowsOneMoreAttemptForAnAdvert) {
  TestClient& he = play("甲");
  // Counts a loss without a fight, whose outcome the test could not rely on.
  const auto lose = [&] { seated(he, [](Seat& seat) { seat.dailyOfSave("tower losses").add(); }); };
  refusal(he, kFree_SYT_AddAds);
  lose();
  EXPECT_TRUE(he.ask(kFree_SYT_GetT)->need_ads);
  refusal(he, kFree_SYT_Play);
  EXPECT_TRUE(he.ask(kFree_SYT_AddAds)->isSuc);
  refusal(he, kFree_SYT_AddAds);
  lose();
  // The second loss uses up the attempt from the advert, and no further advert is accepted until
  // the next day.
  refusal(he, kFree_SYT_GetT);
  refusal(he, kFree_SYT_AddAds);
  pass(24 * 3600);
  EXPECT_TRUE(he.ask(kFree_SYT_Play)->isSuc);
  refusal(he, kFree_SYT_Play);
}

}  // namespace
}  // namespace server

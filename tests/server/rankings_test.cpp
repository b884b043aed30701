/*
 * Checks that ranking lists, player cards and weekly prizes agree with each other and with the
 * stored saves. Scores enter through seat.report and are read back by requests, with the clock
 * moved on where time matters. The residents fill the lists too, so places are compared with what
 * the server itself reports or with a margin over them, not with a fixed table. A prize falls due
 * only after the week has ended, and a player's next request for his base data brings it.
 */
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/rules/weekly_ranks.h"
#include "craft/rules/lian_qi_ma.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/ranking_messages.h"
#include "server/accounts/cards.h"
#include "server/accounts/entry.h"
#include "server/goods/bag.h"
#include "server/goods/shops.h"
#include "server/other_world/rooms.h"
#include "server/persons/residents.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

struct RankingsTest : ServerTest {
  static void mine(const TestClient& he, int ores) {
    // A second between reports gives each its own time, which decides between equal scores.
    pass(1);
    seated(he, [&](Seat& seat) { seat.report("挖矿", ores); });
  }
  static Ptr<WS_DR_GetListRC> mining(TestClient& he, int page = 1) {
    return he.ask(kDR_GetList, Text(R"({"type":"挖矿","needMy":true,"page":)") + page + "}");
  }
  static int points(const TestClient& he) {
    int balance = 0;
    seated(he, [&](Seat& seat) { balance = shops::points(seat); });
    return balance;
  }
};

TEST_F(RankingsTest, APlayerFindsHimselfWhereHisPlaceSays) {
  TestClient& he = play("甲");
  // A page far beyond the end is answered with the last one, and needMy adds his own rank to it.
  const auto last = he.ask(kFreeRK_FT_List, R"({"page":2000000000,"needMy":true})");
  // Ten rows make a page, so rank 80 gives 89 / 10 = 8 and rank 81 gives 90 / 10 = 9.
  const auto his = he.ask(kFreeRK_FT_List, Text("{\"page\":") + (last->rank + 9) / 10 + "}");
  const auto own = his->list.find([&](const auto& row) { return row->id == he.id(); });
  ASSERT_TRUE(own);
  EXPECT_EQ(own->rank, last->rank);
  EXPECT_EQ(last->page, (last->list.last()->rank + 9) / 10);
  const auto top = he.ask(kFreeRK_FT_List, R"({"page":-3})");
  EXPECT_EQ(top->list.count(), 10);
  EXPECT_GE(top->list.first()->ft, top->list.last()->ft);
  EXPECT_EQ(top->rank, 0);

  seated(he, [](Seat& seat) { seat.give("灵石", 9000000); });
  const auto rich = he.ask(kFree_GetLS_Rank, R"({"page":1,"needMy":true})");
  // One comparison for three values: his name, his rank 1 and the sum of 9000000.
  EXPECT_EQ(rich->listMsg.first()->nick + rich->rank + "/" + rich->sumLS, "甲1/9000000");
  EXPECT_EQ(he.ask(kFree_GetZM_Rank)->list_rc.count(), 3);
}

TEST_F(RankingsTest, ACardHasHisBattleValuesAndNotHisBag) {
  TestClient &he = play("甲"), &viewer = play("乙");
  seated(he, [](Seat& seat) {
    seat.give("灵石", 7);
    seat.give("铜矿", 3);
    const auto piece = bag::newPiece(seat, *LianQi_Ma::GI()->getDByName("铜尺"));
    seat.givePiece(piece);
    // Having the piece in the bag is not enough: it must be worn to count in the battle values
    // that are compared below.
    seat.player().m_dicPDED.set("武器", make<PDEquipData>(piece->gi_id));
  });
  std::vector<int> owners = {he.id()};
  transact([&] {
    for (const Account& resident : residents()) owners.push_back(resident.id());
  });
  // Takes the player at index 0 and then each sixteenth resident, a sample that keeps the number
  // of requests small.
  for (size_t i = 0; i < owners.size(); i += 16) {
    const auto card =
        viewer.ask(kFreeRK_One_PD_Info, Text(R"({"isYJ":true,"id":)") + owners[i] + "}");
    ASSERT_TRUE(card->isSuc) << card->tips;
    EXPECT_TRUE(card->isYJ);
    // He owns three of these, but the card must not show them, though it does show his 灵石.
    EXPECT_EQ(card->pd->getGoodsNum("铜矿"), 0);
    transact([&] {
      Seat seat(owners[i]);
      EXPECT_EQ(card->pd->getName(), seat.player().getName());
      EXPECT_EQ(card->pd->getLS_Num(), seat.count("灵石"));
      EXPECT_EQ(Calculate::getBRD_ByPData(card->pd, true)->getFT(),
                Calculate::getBRD_ByPData(seat.save().m_oPlayer, true)->getFT());
    });
  }
  refusal(viewer, kFreeRK_One_PD_Info, Text(R"({"sd_name":"赵快","id":)") + he.id() + "}");
  refusal(viewer, kFreeRK_One_PD_Info, R"({"id":99999})");
}

TEST_F(RankingsTest, OnlyARoomMateSeesADescendant) {
  TestClient &he = play("甲"), &mate = play("乙"), &stranger = play("丙");
  transact([&] {
    // The account now has two saves, 甲 and the descendant 小甲, so the name on a card tells which of
    // them was shown.
    Account(he.id()).createSave(rooms::kDescendant, *newAncestor("小甲"), rooms::kFamilySeat);
    for (const TestClient* each : {&he, &mate, &stranger}) {
      sql("INSERT INTO room_members (room, account, camp, seat) VALUES (?, ?, 1, '')",
          each == &stranger ? 902 : 901, each->id());
    }
  });
  const auto nameSeenBy = [&](TestClient& viewer, bool isYJ) {
    WS_FreeRK_One_PD_InfoC ask;
    ask.id = he.id();
    ask.isYJ = isYJ;
    return viewer.ask(kFreeRK_One_PD_Info, ask)->pd->getName();
  };
  EXPECT_EQ(nameSeenBy(mate, true), "小甲");
  EXPECT_EQ(nameSeenBy(mate, false), "甲");
  // A stranger who asks for the descendant isn't refused; he gets the ordinary card.
  EXPECT_EQ(nameSeenBy(stranger, true), "甲");
}

TEST_F(RankingsTest, WeeklyScoresRankByCardAndThenByTime) {
  TestClient &early = play("甲"), &late = play("乙"), &holder = play("丙");
  // A player without a score is given rank 1000.
  EXPECT_EQ(mining(early)->rank, 1000);
  const int residentsBest = mining(early)->list.first()->score;
  EXPECT_EQ(mining(early, 99)->page, 6);
  seated(holder, [](Seat& seat) { cards::extend(seat, cards::Card::Month, 30); });
  // Both early and late end with 2000 ores, but early has them first, so he stays ahead at equal
  // scores. An ore counts 7 points, hence 14000, and 10 for the holder of the month card, hence
  // 20000.
  for (TestClient* he : {&late, &early, &late, &holder}) mine(*he, he == &late ? 1000 : 2000);
  EXPECT_EQ(mining(holder)->score, 20000);
  EXPECT_EQ(mining(early)->score, 14000);
  EXPECT_EQ(mining(early)->rank, 2);
  EXPECT_EQ(mining(late)->rank, 3);
  pass(kDay);
  // Index 3 is the first row below the three players. The residents go on scoring, so a day later
  // it exceeds their earlier best.
  EXPECT_GT(mining(early)->list[3]->score, residentsBest);
  refusal(early, kDR_GetList, R"({"type":"睡觉"})");
}

TEST_F(RankingsTest, AWeeksPrizeIsPaidOnceAlsoThreeWeeksLater) {
  TestClient &he = play("甲"), &idler = play("乙");
  mine(he, 600);
  mine(idler, 1);
  // One hour before the week ends: his place is nearly final, yet nothing may be paid.
  pass(4 * kDay + 14 * kHour);  // Sunday, 23:00
  const int place = mining(he)->rank;
  ASSERT_GT(place, 1) << "the residents have caught up";
  he.ask(kFreeGetPD_Base);
  EXPECT_EQ(countOf(he, "灵石"), 0);

  restart(21 * kDay);
  // He asks twice to show that the prize comes once; the idler's single ore earns none.
  for (TestClient* each : {&he, &he, &idler}) each->ask(kFreeGetPD_Base);
  EXPECT_EQ(countOf(he, "灵石"), weeklyRanks::getLS(place));
  EXPECT_EQ(points(he), weeklyRanks::getScore(place));
  EXPECT_EQ(countOf(idler, "灵石"), 0);
  EXPECT_EQ(mining(he)->score, 0);
}

}  // namespace
}  // namespace server

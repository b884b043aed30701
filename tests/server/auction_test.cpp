// The auction: what lots and bids hold, how they end, and what is refused.
#include "server/goods/auction.h"

#include "craft/rules/crafting.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/chat_messages.h"
#include "server/goods/bag.h"
#include "server/goods/shops.h"
#include "server/goods/stone_store.h"
#include "server/sects/sect_errands.h"
#include "tests/server/server_test.h"
#include "trade/rules/auction_rules.h"
#include "trade/rules/item_use.h"
#include "trade/rules/prices.h"

namespace server {
namespace {

// Gives each test a seller with 10000 灵石 and 100 铜矿 and a buyer with 10000 灵石. Residents of the
// server bid and sell beside them, so the tests choose prices and times with that in mind.
class AuctionTest : public ServerTest {
 protected:
  void SetUp() override {
    // The base must set the server up before anyone can play on it.
    ServerTest::SetUp();
    seller = &play("甲");
    buyer = &play("乙");
    for (TestClient* one : {seller, buyer}) give(*one, "灵石", 10000);
    give(*seller, "铜矿", 100);
  }
  // Returns the lot's id.
  int list(const Text& key, int count, int price, auction::Mode mode = auction::Mode::Ordinary) {
    WS_FreePM_SellC ask;
    ask.n = key;
    ask.num = count;
    ask.ls = price;
    // An ordinary lot sets neither flag.
    ask.isYKJ = mode == auction::Mode::Fast;
    ask.is_js = mode == auction::Mode::Instant;
    const auto reply = seller->ask(kFreePM_Sell, ask);
    EXPECT_TRUE(reply->isSuc) << reply->tips;
    // The newest lot has the highest id, so this must be read right after the sale. After a
    // refused sale it would give an older lot.
    return sqlNumber("SELECT MAX(id) FROM auction_lots");
  }
  static Text bidOf(int lot, int stones) {
    return Text(R"({"pm_id":)") + lot + R"(,"m":)" + stones + "}";
  }
  // Tells only whether the bid was taken and reports no failure itself.
  static bool bids(TestClient& who, int lot, int stones) {
    return who.ask(kFreePM_JingPai, bidOf(lot, stones))->isSuc;
  }
  Ptr<PaiMaiC> listing(int lot) {
    // The lookup takes the same body as a bid, with 0 for the stones.
    return buyer->ask(kFreePM_GID_BuyOne, bidOf(lot, 0))->msgC->pm_c;
  }
  // What a sale brings goes to the auction's side of the stone store and not into the seller's
  // bag, so the two are checked separately.
  double stored() {
    double stones = 0;
    seated(*seller, [&](Seat& seat) { stones = stoneStore::auctionSide(seat); });
    return stones;
  }

  TestClient *seller = nullptr, *buyer = nullptr;
};

TEST_F(AuctionTest, OneSellersManyLotsHideNobodyElses) {
  // The first lot plus as many copies as one answer may hold make one lot too many from a single
  // seller.
  const int first = list("铜矿", 1, 1), most = auction::auctionTerms().mostLotsSent;
  transact([&] {
    // Opens the copies directly, past the checks a player's sale request goes through.
    for (int i = 0; i < most; ++i) auction::open(auction::Lot::find(first));
  });
  give(*buyer, "铜矿", 1);
  // Makes the buyer's lot the youngest, which a list filled by the seller's older lots would leave
  // out.
  pass(kMinute);
  ASSERT_TRUE(buyer->ask(kFreePM_Sell, R"({"n":"铜矿","num":1,"ls":1})")->isSuc);
  const auto tab = buyer->ask(kFreePM_GID_Type, R"({"type":"其他"})")->list;
  EXPECT_EQ(tab.count(), most);
  EXPECT_TRUE(tab.find([&](const auto& lot) { return lot->pm_c->owner_id == buyer->id(); }));
}

TEST_F(AuctionTest, ASetPieceGoesToTheHighestBidderAndStonesAddUp) {
  TestClient& rival = play("丙");
  // The rival has 10000 stones in all, of which 100 are bound.
  give(rival, "灵石", 9900);
  give(rival, "灵石", 100, {.bound = true});
  Text key;
  seated(*seller, [&](Seat& seat) {
    const auto piece = bag::newPiece(seat, *LianQi_Ma::GI()->getDByName("铜尺"));
    piece->LQ_N = "甲";
    piece->TZ_N = "插队";
    seat.givePiece(piece);
    // A piece is sold under its own id, not under the name of its kind.
    key = piece->gi_id;
  });
  const int lot = list(key, 1, 1);
  EXPECT_EQ(countOf(*seller, key), 0);
  pass(3 * kHour);
  EXPECT_GT(listing(lot)->max_m, 1) << "no resident has bid";

  ASSERT_TRUE(bids(rival, lot, 1001));
  // The next bid must be 5% higher, rounded up: 1001 * 1.05 is 1051.05, so 1052 is the least.
  EXPECT_EQ(refusal(*buyer, kFreePM_JingPai, bidOf(lot, 1051)), "出价至少要1052灵石。");
  ASSERT_TRUE(bids(*buyer, lot, 1052));
  EXPECT_TRUE(buyer->pushes(kFreePM_FlushJP).empty());
  EXPECT_EQ(rival.pushes(kFreePM_FlushJP).last()->ls, 1052);
  // The outbid 1001 come back, but the fee of 5%, 50.05 rounded up to 51, does not.
  EXPECT_EQ(countOf(rival, "灵石"), 10000 - 51);
  seated(rival, [](Seat& seat) {
    EXPECT_EQ(bag::held(seat, "灵石").item->bd_num, 100 - 51) << "none was bid, and came back free";
  });
  // Three of the 24 hours are gone, and the bidding has added three minutes.
  EXPECT_EQ(listing(lot)->lave_t, 21 * kHour + 3 * kMinute);

  restart(7 * kDay);
  // A second start must not settle the ended lot again; the sums below would show a double
  // payment.
  restart();
  EXPECT_EQ(refusal(rival, kFreePM_JingPai, bidOf(lot, 2000)), "这场竞拍已经结束。");
  // The winner pays 1052 and a fee of 53, which is 5% of it rounded up.
  EXPECT_EQ(countOf(*buyer, "灵石"), 10000 - 1052 - 53);
  // The fee on an asking price of 1 is rounded up to a whole stone.
  EXPECT_EQ(countOf(*seller, "灵石"), 10000 - 1);
  EXPECT_EQ(stored(), 1052);
  seated(*buyer, [&](Seat& seat) {
    const auto piece = bag::held(seat, key).item;
    EXPECT_EQ(piece->LQ_N + piece->TZ_N + piece->num, "甲插队1");
  });
  const auto firstNotice = [](TestClient& client) {
    return client.ask(kFreeGetChatList, R"({"m_oE":5})")->list_h.first()->e;
  };
  EXPECT_EQ(firstNotice(*buyer), ChatRC_OneEnum::PaiMaiEnd);
  EXPECT_EQ(firstNotice(rival), ChatRC_OneEnum::PaiMai);
}

TEST_F(AuctionTest, UnsoldGoodsComeBackWithTheirLevel) {
  give(*seller, "疗伤丹+2", 5, {.level = 3});
  list("疗伤丹+2", 5, 900);
  // One second before the day is over the pills are still with the auction.
  pass(kDay - 1);
  EXPECT_EQ(countOf(*seller, "疗伤丹+2"), 0);
  pass(kDay);
  seated(*seller, [](Seat& seat) {
    const auto pills = bag::held(seat, "疗伤丹+2").item;
    EXPECT_EQ(pills->num, 5);
    EXPECT_EQ(pills->lv, 3);
  });
  // No stones means that nobody bought the pills, so they came back unsold.
  EXPECT_EQ(stored(), 0);
}

TEST_F(AuctionTest, AnInstantTradeSellsAtOnceOnlyAfterItsFirstDay) {
  const int early = list("铜矿", 1, 100, auction::Mode::Instant);
  const int late = list("铜矿", 2, 100, auction::Mode::Instant);
  // An instant trade costs 12% of the price as a fee. The price is for the whole lot, so two
  // pieces at 100 pay the same 12 as one.
  EXPECT_EQ(countOf(*seller, "灵石"), 10000 - 2 * 12);
  ASSERT_TRUE(bids(*buyer, early, 100));
  // On the first day even a bid at the full price only leads; the goods are handed over when the
  // day ends.
  EXPECT_EQ(countOf(*buyer, "铜矿"), 0);
  pass(kDay + kMinute);
  EXPECT_EQ(countOf(*buyer, "铜矿"), 1);
  EXPECT_TRUE(auctionRules::getJP_S(*listing(late)).isBuying);
  // After the first day the same bid buys at once, and the two pieces join the one already
  // delivered.
  ASSERT_TRUE(bids(*buyer, late, 100));
  EXPECT_EQ(countOf(*buyer, "铜矿"), 3);
  pass(4 * kDay);
  // Four more days must neither return nor deliver anything twice: all 100 pieces are still there,
  // and both prices are stored once.
  EXPECT_EQ(countOf(*buyer, "铜矿") + countOf(*seller, "铜矿"), 100);
  EXPECT_EQ(stored(), 200);
}

TEST_F(AuctionTest, RefusalsCostNothing) {
  give(*seller, "白晶石", 3, {.bound = true});
  give(*seller, "不熄炭", 1);
  give(*seller, "加急文书", 1);
  const char* fast = R"({"n":"不熄炭","num":1,"ls":100,"isYKJ":true})";
  // Pairs a sale request with the answer it must get. The fee in the fifth row is 5% of 1000000,
  // and the message in the sixth has 21 characters, one more than allowed.
  const std::pair<const char*, const char*> sales[] = {
      {R"({"n":"铜矿","ls":5})", "数量不对。"},
      {R"({"n":"铜矿","num":-1,"ls":5})", "数量不对。"},
      {R"({"n":"铜矿","num":101,"ls":5})", "铜矿不足。"},
      {R"({"n":"铜矿","num":1,"ls":-5})", "价格不对。"},
      {R"({"n":"铜矿","num":1,"ls":1000000})", "灵石不足，手续费要50000。"},
      {R"({"n":"铜矿","num":1,"ls":5,"own_msg":"123456789012345678901"})", "留言最多20个字。"},
      {R"({"n":"白晶石","num":1,"ls":5})", "绑定的物品无法出售。"},
      {R"({"n":"灵石","num":1,"ls":5})", "该物品无法拍卖。"},
      {R"({"n":"花岗石","num":1,"ls":5})", "你没有该物品。"},
      {fast, "快速交易只在周末10点~22点开放。"}};
  for (const auto& [ask, tip] : sales) EXPECT_EQ(refusal(*seller, kFreePM_Sell, Text(ask)), tip);

  pass(3 * kDay + kHour);  // Saturday, 10:00
  EXPECT_EQ(refusal(*seller, kFreePM_Sell, Text(fast).replace("不熄炭", "加急文书")),
            "快速交易只收宗门任务所需的物品。");
  const int lot = list("不熄炭", 1, 100, auction::Mode::Fast);
  EXPECT_EQ(listing(lot)->lave_t, 30 * kMinute);
  EXPECT_EQ(refusal(*seller, kFreePM_JingPai, bidOf(lot, 100)), "不能竞拍自己的物品。");
  // The first bid may equal the asking price, so 99 fails by one.
  EXPECT_EQ(refusal(*buyer, kFreePM_JingPai, bidOf(lot, 99)), "出价至少要100灵石。");
  // A fast trade takes 12% from the bidder as well: 10000 and 1200 make 11200, more than he has.
  EXPECT_EQ(refusal(*buyer, kFreePM_JingPai, bidOf(lot, 10000)), "灵石不足，连手续费共需11200。");
}

TEST_F(AuctionTest, AFullWatchListMakesRoomOnlyForAnEndedLot) {
  list("铜矿", 1, 50);
  // Makes the first lot an hour older than the other 19, so that later it ends alone.
  pass(kHour);
  for (int i = 1; i < 20; ++i) list("铜矿", 1, 50 + i);
  const Text oneMore = R"({"n":"铜矿","num":1,"ls":50})";
  EXPECT_EQ(refusal(*seller, kFreePM_Sell, oneMore), "最多同时关注20个竞拍，自己卖的也算。");

  const auto page = buyer->ask(kFreePM_GID_Name, Text(R"({"n":"铜矿","page":9,"min":52})"));
  // Prices run from 50 to 69, so 18 lots cost at least 52. At 8 to a page they fill three pages
  // with 2 on the last, and page 9 falls back to that one.
  EXPECT_EQ(page->page, 3);
  EXPECT_EQ(page->list.count(), 2);

  pass(23 * kHour);
  // The first lot has just ended and gives up its place, which keeps the list at 20.
  list("铜矿", 1, 50);
  EXPECT_EQ(seller->ask(kFreePM_GuanZhuList)->list.count(), 20);
  pass(kHour);
  // By now the other 19 have ended too, and clearing leaves only the lot opened an hour ago.
  EXPECT_EQ(seller->ask(kFreePM_OneKeyQuXiao)->list.count(), 1);
}

TEST_F(AuctionTest, ResidentsFillEveryTabBetweenThePawnPriceAndTheShops) {
  int lots = 0;
  for (const char* tab : auctionRules::kTabs) {
    WS_FreePM_GID_TypeC ask;
    ask.type = tab;
    const int counted = buyer->ask(kFreePM_BaseType)->dic[tab]->n;
    const auto listed = buyer->ask(kFreePM_GID_Type, ask)->list;
    EXPECT_EQ(listed.count(), counted);
    lots += counted;
    for (const Ptr<PaiMaiMsgC>& lot : listed) {
      const PaiMaiC& one = *lot->pm_c;
      const Ptr<explainsData> e = auctionRules::describe(lot);
      // The buyer is a newcomer, so the residents show him nothing above realm 1.
      EXPECT_LE(e->JJ_Idx, 1);
      EXPECT_GE(one.max_m, one.num * prices::pawned(*one.gid, one.name)) << one.name;
      // Pieces with an id of their own and goods the shops do not sell for stones have no shop
      // price to compare with.
      if (!one.gid->gi_id && e->buyLS > 0) {
        EXPECT_LE(one.max_m, one.num * e->buyLS) << one.name;
      }
    }
  }
  EXPECT_EQ(lots, 40);
  EXPECT_TRUE(buyer->ask(kFreePM_BaseType, Text(R"({"findD":{"jj_idx":2}})"))->dic.empty());
}

TEST_F(AuctionTest, ResidentsAskForAPillWhatItsEffectIsWorth) {
  int pills = 0;
  for (int day = 0; day < 12; ++day) {
    pass(kDay);
    // Asking for the tabs is what makes the residents put out their lots, so it comes before the
    // list.
    buyer->ask(kFreePM_BaseType);
    const auto listed = buyer->ask(kFreePM_GID_Type, R"({"type":"修炼"})")->list;
    for (const Ptr<PaiMaiMsgC>& lot : listed) {
      const Ptr<explainsData> e = auctionRules::describe(lot);
      if (e->type != "丹药") continue;
      ++pills;
      // Goods sold only for jade are converted to stones, and the sum covers the whole lot.
      const double shop =
          (e->buyLS > 0 ? e->buyLS : shops::stonesPerJade() * e->buyXY) * lot->pm_c->num;
      EXPECT_GE(lot->pm_c->max_m, shop / 2) << e->name;
      EXPECT_LE(lot->pm_c->max_m, shop) << e->name;
    }
  }
  // Without enough pills the bounds above would hold without having been tested.
  EXPECT_GE(pills, 12);
}

TEST_F(AuctionTest, ResidentsPayNoMoreThanTheJadeThatBuysItBrings) {
  const double jade = shops::jadePrice(*ME::ManageExplains::GI()->getExplainByName("七阶补天石"));
  give(*seller, "七阶补天石", 1);
  const int lot = list("七阶补天石", 1, 1);
  pass(kDay);
  const int paid = sqlNumber("SELECT price FROM auction_lots WHERE id = ?", lot);
  // Shows that a resident did bid; at the asking price of 1 the upper bound would prove nothing.
  EXPECT_GT(paid, 1);
  EXPECT_LE(paid, jade * shops::stonesPerJade());
}

TEST_F(AuctionTest, ResidentsKeepTheirPillsForPlayersOfTheirRealm) {
  // Residents stock for the visitor's realm, so the seller must be strong before higher pills
  // appear.
  seated(*seller, [](Seat& seat) { seat.player().m_uBodyExp = 1e6; });
  const auto highPills = [](TestClient& visitor) {
    visitor.ask(kFreePM_BaseType);
    auto lots = visitor.ask(kFreePM_GID_Type, R"({"type":"修炼"})")->list;
    // Leaves only pills above realm 1, which a newcomer should not be sold by residents.
    lots.removeIf([](const Ptr<PaiMaiMsgC>& lot) {
      const Ptr<explainsData> e = auctionRules::describe(lot);
      return e->type != "丹药" || e->JJ_Idx <= 1;
    });
    return lots;
  };
  while (highPills(*seller).empty()) pass(kDay);
  const int theirs = highPills(*seller).first()->pm_id;
  give(*seller, "忘年丹", 1);
  const int his = list("忘年丹", 1, 1);
  ASSERT_EQ(highPills(*buyer).count(), 1);
  EXPECT_EQ(highPills(*buyer).first()->pm_id, his) << "a player sells to everybody";
  // Hiding the lot is not enough: a bid that names its id must be refused as well.
  EXPECT_EQ(refusal(*buyer, kFreePM_JingPai, bidOf(theirs, 9000)),
            "这丹药要等你境界到了，他才肯卖。");
  EXPECT_TRUE(bids(*buyer, his, 1000));
}

TEST_F(AuctionTest, WhatResidentsSellIsOfUseToSomebody) {
  // A very strong visitor brings out goods of the higher realms too.
  seated(*buyer, [](Seat& seat) { seat.player().m_uBodyExp = 1e9; });
  for (int day = 0; day < 30; ++day) {
    buyer->ask(kFreePM_BaseType);
    pass(kDay);
  }
  const auto isOfUse = [](const explainsData& e) {
    return e.type == "图纸" || e.type == "维修" || e.AddKey ||
           !itemUse::actionsFor(e, {}).empty() || crafting::isMaterial(e.name) ||
           sects::isAskedFor(e.name);
  };
  for (const Row& row : sql("SELECT DISTINCT name FROM auction_lots")) {
    const auto e = ME::ManageExplains::GI()->getExplainByName(row.text(0));
    // A name without an entry passes. The message reads e only when the check fails, and then e is
    // not null.
    EXPECT_TRUE(!e || isOfUse(*e)) << row.text(0) << " " << e->type;
  }
}

TEST_F(AuctionTest, AStrongVisitorTakesNoLotsFromNewcomers) {
  seated(*seller, [](Seat& seat) { seat.player().m_uBodyExp = 1e6; });
  const auto lotsForNewcomers = [](TestClient& visitor) {
    // The visit comes first because it brings the lots that are counted next.
    visitor.ask(kFreePM_BaseType);
    return sqlNumber("SELECT count(*) FROM auction_lots WHERE realm <= 1");
  };
  const int before = lotsForNewcomers(*seller);
  EXPECT_LT(before, 20);
  // The lots put out for the strong visitor do not use up the newcomer's share: he still gets 40
  // of his own.
  EXPECT_EQ(lotsForNewcomers(*buyer), before + 40);
}

}  // namespace
}  // namespace server

// The life of a lot: opening, bids, and its end.
#include "server/goods/auction.h"

#include <algorithm>
#include <string>

#include "core/json.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/auction_messages.h"
#include "server/community/chat.h"
#include "server/goods/stone_store.h"
#include "trade/rules/auction_rules.h"

namespace server::auction {
namespace {

constexpr const char* kEndJob = "auction end";

// The key is the lot's id as text. The job's handler turns it back into a number, and `bid` builds
// the same job again to cancel it.
Job endJob(const Lot& lot) { return {.kind = kEndJob, .key = toText(lot.id)}; }

Text goodsName(const Lot& lot) {
  const Ptr<explainsData> e = lot.goods->toED(lot.goods->Name, false);
  return e ? e->getNameLV(lot.goods->lv) : lot.goods->Name;
}

// The grade of an art or its fragment; 0 for other goods.
int gradeOf(const explainsData& e) {
  if (!explainsData::isArt(e.type, true)) return 0;
  const auto art = ManageWuGong::GI()->getBRByName(e.getPM_Name());
  return art ? art->br_lv : 0;
}

template <class Body>
void tellByChat(int account, ChatRC_OneEnum kind, const Body& body) {
  if (account != 0)
    chat::postTo(Account(account), {.kind = kind, .text = G_Fun::getObToJosn(body)});
}

// What residents get leaves the game.
void handOver(const Lot& lot, int account) {
  if (Account(account).isResident()) return;
  Seat seat(account);
  // A single piece with its own `gi_id` is handed over as a copy with all it carries. Other goods
  // are given by name, count and a level of at least 1.
  if (lot.goods->gi_id) seat.givePiece(lot.goods->Clone());
  else seat.give(lot.goods->Name, lot.goods->num, {.level = std::max(lot.goods->lv, 1)});
}

void finish(Lot& lot) {
  // A lot that is over is left alone, so a second call neither hands out the goods nor pays the
  // seller again.
  if (lot.isOver) return;
  lot.isOver = true;
  // The real end replaces the planned one, as an instant trade can end early and `forgetOldLots`
  // counts the kept days from here.
  lot.ends = now();
  sql("UPDATE auction_lots SET is_over = 1, ends = ? WHERE id = ?", lot.ends, lot.id);
  // Without a bid the goods go back to the seller.
  handOver(lot, lot.bidder != 0 ? lot.bidder : lot.seller);

  ChatRC_One4PaiMaiEnd notice;
  notice.pm_id = lot.id;
  notice.t = now();
  notice.gid_n = goodsName(lot);
  if (lot.bidder != 0) {
    Seat seller(lot.seller);
    // The price doesn't contain the bidder's fee, which `bid` took on top of it.
    stoneStore::paySale(seller, lot.price);
    notice.ls = lot.price;
    notice.pm_count = sqlNumber("SELECT COUNT(*) FROM auction_bids WHERE lot = ?", lot.id);
    notice.p_id = lot.bidder;
    notice.nick = Account(lot.bidder).nick();
    tellByChat(lot.bidder, ChatRC_OneEnum::PaiMaiEnd, notice);
    // Set after the buyer's notice has been turned into JSON, so that only the seller's carries
    // it.
    notice.isAddSave = true;
  }
  tellByChat(lot.seller, ChatRC_OneEnum::PaiMaiEnd, notice);
}

// Gives back the price that the last bidder paid, but not his fee. Residents get nothing back,
// since `bid` takes nothing from their bags.
void returnHighestBid(const Lot& lot, const Account& outbidBy, int newPrice) {
  if (lot.bidder == 0 || Account(lot.bidder).isResident()) return;
  Seat loser(lot.bidder);
  loser.give("灵石", lot.price);
  // Who raises his own bid gets the refund without a notice that he was outbid.
  if (loser.id() == outbidBy.id()) return;
  ChatRC_One4PaiMaiJP notice;
  notice.ls = newPrice;
  notice.pm_id = lot.id;
  notice.t = now();
  notice.p_id = outbidBy.id();
  notice.nick = outbidBy.nick();
  notice.gid_n = goodsName(lot);
  // Counted after the refund, so the notice shows the stones that he has now.
  notice.nowLS = loser.count("灵石");
  tellByChat(loser.id(), ChatRC_OneEnum::PaiMai, notice);
}

void tellWatchers(const Lot& lot) {
  WS_FreePM_FlushJP_RC push;
  push.isSuc = true;
  push.pd_n = Account(lot.bidder).nick();
  push.gid_n = goodsName(lot);
  push.pm_id = lot.id;
  push.ls = lot.price;
  // Works on the lot as the new bid left it, so the one passed over is the new highest bidder. The
  // one he outbid is told here, too, if he watches.
  for (const Row& row : sql("SELECT account FROM auction_watches WHERE lot = ? AND account != ?",
                            lot.id, lot.bidder)) {
    Account(row.integer(0)).pushToAccount(kFreePM_FlushJP, push);
  }
}

void forgetOldLots() {
  const int before = now() - auctionTerms().keptDays * kDay;
  // A watched lot stays however old it is, because the watch lists join this table. The returned
  // ids serve to delete the bids, which would otherwise stay behind without a lot.
  for (const Row& row : sql("DELETE FROM auction_lots WHERE is_over = 1 AND ends < ? AND id NOT IN "
                            "(SELECT lot FROM auction_watches) RETURNING id",
                            before)) {
    sql("DELETE FROM auction_bids WHERE lot = ?", row.integer(0));
  }
}

const Feature kAuction("auction", [] {
  // The columns from `name` on serve the search.
  schema("auction",
         {"CREATE TABLE auction_lots (id INTEGER PRIMARY KEY AUTOINCREMENT, seller INTEGER, "
          "goods TEXT, message TEXT, mode INTEGER, start_price INTEGER, price INTEGER, "
          "bidder INTEGER, opened INTEGER, bidding_ends INTEGER, ends INTEGER, is_over INTEGER, "
          "name TEXT, tab TEXT, type TEXT, realm INTEGER, grade INTEGER, is_set INTEGER)",
          "CREATE INDEX auction_lots_by_tab ON auction_lots (is_over, tab, ends)",
          "CREATE INDEX auction_lots_by_name ON auction_lots (is_over, name, price)",
          "CREATE TABLE auction_bids (lot INTEGER, bidder INTEGER, stones INTEGER, time INTEGER)",
          "CREATE INDEX auction_bids_by_lot ON auction_bids (lot)",
          "CREATE TABLE auction_watches (account INTEGER, lot INTEGER, UNIQUE (account, lot))",
          "CREATE INDEX auction_watches_by_lot ON auction_watches (lot)",
          "CREATE TABLE auction_notices (account INTEGER, kind INTEGER, time INTEGER, json TEXT)",
          "CREATE INDEX auction_notices_by_account ON auction_notices (account)",
          "DROP TABLE auction_notices"});
  onJob(kEndJob, [](const Job& job) {
    Lot lot = Lot::find(std::stoi(job.key.str()));
    finish(lot);
  });
  hooks::atMidnight.add(forgetOldLots);
});

}  // namespace

const AuctionTerms& auctionTerms() { return numbers<AuctionTerms>("auction"); }

bool isFastTradeOpen() {
  const int hour = hourOf(now());
  // The closing hour itself is excluded: from 10 to 12 means open at 11:59 and closed at 12:00.
  return weekdayOf(now()) >= 6 && hour >= auctionTerms().fastFromHour &&
         hour < auctionTerms().fastToHour;
}

// Adding 99 before the division rounds up: 5 percent of 101 is (505 + 99) / 100 = 6. The product
// is formed in 64 bits because a high price times the percentage may not fit an `int`.
int percentOf(int stones, int percent) { return int((int64_t(stones) * percent + 99) / 100); }

// Reads the columns by position, so their order in the schema must stay as it is. The search
// columns come after `is_over` and aren't read.
Lot Lot::of(const Row& row) {
  const auto goods = G_Fun::getObFromJosn<GoodsInfoData>(row.text(2));
  goods->Name = goods->bagKey();
  return {.id = row.integer(0),
          .seller = row.integer(1),
          .goods = goods,
          .message = row.text(3),
          .mode = Mode(row.integer(4)),
          .startPrice = row.integer(5),
          .price = row.integer(6),
          .bidder = row.integer(7),
          .opened = row.integer(8),
          .biddingEnds = row.integer(9),
          .ends = row.integer(10),
          .isOver = row.integer(11) != 0};
}

Lot Lot::find(int id) {
  const std::optional<Row> row = sqlRow("SELECT * FROM auction_lots WHERE id = ?", id);
  if (!row) refuse("没有这场竞拍。");
  return of(*row);
}

int Lot::lowestBid() const {
  // The first bid may equal the start price. Later ones must add the raise, rounded up: with 5
  // percent, a price of 110 asks for 110 + 6 = 116.
  return bidder == 0 ? startPrice : price + percentOf(price, auctionTerms().raisePercent);
}

int Lot::bidderFee(int bid) const {
  const AuctionTerms& terms = auctionTerms();
  return percentOf(bid, mode == Mode::Fast ? terms.highFeePercent : terms.feePercent);
}

Lot open(Lot lot) {
  const AuctionTerms& terms = auctionTerms();
  const Ptr<explainsData> e = lot.goods->toED(lot.goods->bagKey(), false);
  lot.price = lot.startPrice;
  // Counted from `opened` and not from now, since the residents' lots are opened with a time in
  // the past. An instant trade of theirs may thus start with its bidding already over.
  lot.biddingEnds =
      lot.opened + kMinute * (lot.mode == Mode::Fast ? terms.fastMinutes : terms.biddingMinutes);
  // With 60 minutes of bidding and 30 of buying, an instant trade opened at 12:00 takes bids until
  // 13:00 and can be bought until 13:30. For the other modes both ends are the same.
  lot.ends = lot.biddingEnds + (lot.mode == Mode::Instant ? kMinute * terms.buyingMinutes : 0);
  // The two zeros are the bidder and `is_over`. The search columns are filled from the catalogue
  // here and aren't updated later.
  lot.id = sqlNumber(
      "INSERT INTO auction_lots VALUES (NULL, ?, ?, ?, ?, ?, ?, 0, ?, ?, ?, 0, ?, ?, ?, ?, ?, ?) "
      "RETURNING id",
      lot.seller, G_Fun::getObToJosn(lot.goods), lot.message, lot.mode, lot.startPrice, lot.price,
      lot.opened, lot.biddingEnds, lot.ends, e->name, auctionRules::tabOf(*e), e->type, e->JJ_Idx,
      gradeOf(*e), !lot.goods->TZ_N.empty());
  schedule(lot.ends, endJob(lot));
  return lot;
}

void bid(Lot& lot, Account bidder, int stones) {
  // First the refund, so that a player can raise his own bid with it.
  returnHighestBid(lot, bidder, stones);
  if (!bidder.isResident()) {
    Seat seat(bidder.id());
    const int fee = lot.bidderFee(stones);
    // Price and fee are checked together, so that the message can name the whole sum.
    if (seat.count("灵石") < stones + fee)
      refuse(format("灵石不足，连手续费共需{0}。", stones + fee));
    seat.take("灵石", fee);
    // Bound stones must not reach the seller, or come back unbound.
    seat.take("灵石", stones, {.unboundOnly = true});
  }
  // Must be read before the bidding is extended below. An open lot whose bidding has ended is an
  // instant trade without a bid, and this bid buys it.
  const bool takesItAtOnce = now() >= lot.biddingEnds;
  lot.bidder = bidder.id();
  lot.price = stones;
  // Both ends move to the same moment, so a bid takes the buying time from an instant trade: with
  // bidding until 13:00 and buying until 13:30, a bid at 12:50 ends it at 13:01.
  if (!takesItAtOnce) lot.ends = lot.biddingEnds += kMinute;
  sql("UPDATE auction_lots SET bidder = ?, price = ?, bidding_ends = ?, ends = ? WHERE id = ?",
      lot.bidder, lot.price, lot.biddingEnds, lot.ends, lot.id);
  sql("INSERT INTO auction_bids VALUES (?, ?, ?, ?)", lot.id, lot.bidder, stones, now());
  tellWatchers(lot);
  if (takesItAtOnce) {
    // The lot ends here, so its job has nothing left to do.
    cancel(endJob(lot));
    finish(lot);
  } else {
    schedule(lot.ends, endJob(lot));
  }
}

bool isWatching(const Account& account, int lot) {
  return sqlRow("SELECT 1 FROM auction_watches WHERE account = ? AND lot = ?", account.id(), lot)
      .has_value();
}

void watch(const Account& account, int lot) {
  // The table allows each pair once, and a lot already watched must not push another out of a full
  // list.
  if (isWatching(account, lot)) return;
  const int watched =
      sqlNumber("SELECT COUNT(*) FROM auction_watches WHERE account = ?", account.id());
  if (watched >= auctionRules::kMostWatched) {
    // The lot that ended first makes room. Ids start at 1, so 0 says that none of the watched lots
    // has ended.
    const int ended = sqlNumber(
        "SELECT lot FROM auction_watches JOIN auction_lots ON id = lot "
        "WHERE account = ? AND is_over = 1 ORDER BY ends LIMIT 1",
        account.id());
    if (ended == 0) {
      refuse(format("最多同时关注{0}个竞拍，自己卖的也算。", auctionRules::kMostWatched));
    }
    sql("DELETE FROM auction_watches WHERE account = ? AND lot = ?", account.id(), ended);
  }
  sql("INSERT INTO auction_watches VALUES (?, ?)", account.id(), lot);
}

}  // namespace server::auction

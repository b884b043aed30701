// The requests of the auction's windows, 1700 to 1710.
#include <algorithm>

#include "base/page.h"
#include "base/type_of.h"
#include "net/protocol/auction_messages.h"
#include "server/goods/auction.h"
#include "server/goods/bag.h"
#include "server/sects/sect_errands.h"
#include "trade/rules/auction_rules.h"

namespace server::auction {
namespace {

// Kept for each account: `noteWantedGoods` writes it, and the request for the last wanted goods
// reads it.
struct WantedGoods : Record {
  Text name;
  FIELDS(WantedGoods, name)
};

void needAncestor(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS || c.port() != Port::Region) {
    refuse("只有身在上界的先祖才能参与拍卖。");
  }
}

// The remaining times are set for running lots only, and those of the bidding phase only for an
// instant trade.
Ptr<PaiMaiMsgC> listingOf(const Lot& lot) {
  Ptr<PaiMaiC> listing = New;
  listing->gid = lot.goods;
  listing->name = lot.goods->Name;
  listing->num = toInt(lot.goods->num);
  listing->owner_id = lot.seller;
  listing->owner_msg = lot.message;
  listing->start_m = lot.startPrice;
  listing->max_m = lot.price;
  listing->t = lot.opened;
  listing->isOver = lot.isOver;
  listing->isYKJ = lot.mode == Mode::Fast;
  if (lot.mode == Mode::Instant) listing->js_start_t = lot.biddingEnds;
  if (!lot.isOver) {
    listing->lave_t = lot.ends - now();
    // Stays at 0 once the bidding is over, while `lave_t` goes on counting the time left to buy.
    if (lot.mode == Mode::Instant) listing->lave_jp_t = std::max(lot.biddingEnds - now(), 0);
  }
  Ptr<PaiMaiMsgC> message = New;
  message->pm_id = lot.id;
  message->pm_c = listing;
  return message;
}

List<Ptr<PaiMaiMsgC>> listingsOf(const std::vector<Row>& rows) {
  List<Ptr<PaiMaiMsgC>> listings = New;
  for (const Row& row : rows) listings.add(listingOf(Lot::of(row)));
  return listings;
}

// Like the shops, residents keep their pills from who hasn't reached the pills' realm; ?1 is the
// visitor's.
#define IS_OFFERED \
  "(type != '丹药' OR realm <= ?1 OR NOT (SELECT is_resident FROM accounts WHERE id = seller))"

// Runs a statement that contains SEARCH_FILTER; `more` is bound from ?7 on.
#define SEARCH_FILTER                                                                              \
  "is_over = 0 AND " IS_OFFERED                                                                    \
  " AND (?2 = '' OR name = ?2) AND (?3 = '' OR type = ?3) AND (?4 = 0 OR realm = ?4) AND (?5 < 0 " \
  "OR grade = ?5) AND (?6 < 0 OR mode = ?6)"
// Binds ?1 to ?6 in the order of the filter. Without a `find` each value switches its condition
// off: an empty text, realm 0, and -1 for grade and mode, because 0 is a real grade and a real
// mode. If both flags are set, `is_js` wins.
template <class... More>
std::vector<Row> searchLots(Statement statement, Call& c, const Ptr<WS_FreePM_GID_Type4Find>& find,
                            const More&... more) {
  const int realm = bag::realmServed(c);
  if (!find) return sql(statement, realm, "", "", 0, -1, -1, more...);
  const int mode = find->is_js ? int(Mode::Instant) : find->is_kuaisu ? int(Mode::Fast) : -1;
  return sql(statement, realm, find->name.c_str(), find->o_type.c_str(), find->jj_idx, find->br_lv,
             mode, more...);
}

WS_FreePM_BaseTypeRC countLots(Call& c, const WS_FreePM_GID_TypeC& ask) {
  needAncestor(c);
  // Comes before the count, so that lots just put up are in it. The lists below don't restock.
  restockResidents(bag::realmServed(c));
  const std::vector<Row> counts = searchLots(
      "SELECT tab, COUNT(*) FROM auction_lots WHERE " SEARCH_FILTER " GROUP BY tab", c, ask.findD);
  WS_FreePM_BaseTypeRC reply;
  // The tabs are added in the order of `kTabs`, and one without lots is left out.
  for (const char* tab : auctionRules::kTabs) {
    for (const Row& row : counts) {
      if (row.text(0) != tab) continue;
      Ptr<PM_InfoNumC> count = New;
      count->n = row.integer(1);
      reply.dic.add(tab, count);
    }
  }
  return reply;
}

// With room for two lots, a seller whose lots end at 1, 2 and 3 and another whose lot ends at 9
// get one each: the first turn holds 1 and 9. The outer statement then sorts what was picked by
// its end alone.
WS_FreePM_GID_TypeRC listTab(Call& c, const WS_FreePM_GID_TypeC& ask) {
  needAncestor(c);
  WS_FreePM_GID_TypeRC reply;
  // The sellers take turns, so that one's many lots don't hide everybody else's. Only the ids are
  // ranked: whole rows take twice as long.
  reply.list = listingsOf(searchLots(
      "SELECT * FROM auction_lots WHERE id IN (SELECT id FROM (SELECT id, ends, row_number() OVER "
      "(PARTITION BY seller ORDER BY ends) AS turn FROM auction_lots WHERE " SEARCH_FILTER
      " AND tab = ?7) ORDER BY turn, ends LIMIT ?8) ORDER BY ends",
      c, ask.findD, ask.type, auctionTerms().mostLotsSent));
  return reply;
}
#undef SEARCH_FILTER

WS_FreePM_GID_NameRC listName(Call& c, const WS_FreePM_GID_NameC& ask) {
  needAncestor(c);
  // Only the ids of all matches are fetched, and the lots of the wanted page are then loaded
  // whole. A `max` of 0 or less means no upper limit, and the id settles equal prices, so that
  // pages don't overlap.
  const std::vector<Row> ids =
      sql("SELECT id FROM auction_lots WHERE is_over = 0 AND " IS_OFFERED
          " AND name = ?2 AND price >= ?3 AND (?4 <= 0 OR price <= ?4) AND (NOT ?5 OR is_set) "
          "AND (NOT ?6 OR mode = ?7) ORDER BY price DESC, id",
          bag::realmServed(c), ask.n, ask.min, ask.max, ask.isTZ, ask.is_js, Mode::Instant);
  const Page page(ask.page, int(ids.size()), auctionRules::kLotsPerPage);
  WS_FreePM_GID_NameRC reply;
  reply.page = page.number;
  reply.list = New;
  for (int i = page.first; i < page.end; ++i) {
    reply.list.add(listingOf(Lot::find(ids[size_t(i)].integer(0))));
  }
  return reply;
}

List<Ptr<PaiMaiOneC>> bidsOn(const Lot& lot) {
  List<Ptr<PaiMaiOneC>> bids = New;
  // The rowid grows with each insert, so the bids come oldest first, even those of the same
  // second.
  for (const Row& row :
       sql("SELECT bidder, stones, time FROM auction_bids WHERE lot = ? ORDER BY rowid", lot.id)) {
    Ptr<PaiMaiOneC> one = New;
    one->p_id = row.integer(0);
    one->nick = Account(one->p_id).nick();
    one->m = row.integer(1);
    one->t = row.integer(2);
    bids.add(one);
  }
  return bids;
}

// Answers for ended lots, too, as long as they are kept, since watchers may still open them.
WS_FreePM_GID_BuyOneRC describeLot(Call& c, const WS_FreePM_GID_BuyOneC& ask) {
  needAncestor(c);
  const Lot lot = Lot::find(ask.pm_id);
  WS_FreePM_GID_BuyOneRC reply;
  reply.msgC = listingOf(lot);
  reply.list_His = bidsOn(lot);
  reply.nick = Account(lot.seller).nick();
  reply.t = reply.msgC->pm_c->lave_t;
  reply.isGZ = isWatching(c, lot.id);
  return reply;
}

// Holds for start prices and bids alike; both limits are allowed.
void checkPrice(int stones) {
  if (stones < 1 || stones > auctionTerms().highestPrice) refuse("价格不对。");
}

WS_FreePM_JingPaiRC placeBid(Call& c, const WS_FreePM_JingPaiC& ask) {
  needAncestor(c);
  Lot lot = Lot::find(ask.pm_id);
  // The time is checked as well as the flag, because a lot can be past its end before its job has
  // run.
  if (lot.isOver || now() >= lot.ends) refuse("这场竞拍已经结束。");
  if (lot.seller == c.id()) refuse("不能竞拍自己的物品。");
  // Applies the search's condition to this one lot, so that a pill hidden from the lists can't be
  // bid on by its id.
  if (!sqlRow("SELECT 1 FROM auction_lots WHERE " IS_OFFERED " AND id = ?2", bag::realmServed(c),
              lot.id)) {
    refuse("这丹药要等你境界到了，他才肯卖。");
  }
  checkPrice(ask.m);
  if (ask.m < lot.lowestBid()) refuse(format("出价至少要{0}灵石。", lot.lowestBid()));
  // Comes before the bid, so a full list refuses before any stones move. The bidder then hears of
  // later bids through `tellWatchers`.
  watch(c, lot.id);
  bid(lot, Account(c.id()), ask.m);
  inviteResidents(lot);
  c.report("拍卖出价", 1, lot.goods->toED(lot.goods->Name, false)->name);

  // Built after the bid, which has changed the price and both ends in `lot`.
  const Ptr<PaiMaiC> listing = listingOf(lot)->pm_c;
  WS_FreePM_JingPaiRC reply;
  reply.pm_id = lot.id;
  reply.m_oSeverPM_ListRC = bidsOn(lot);
  reply.max_m = lot.price;
  reply.t = listing->lave_t;
  reply.js_start_t = listing->js_start_t;
  return reply;
}

#undef IS_OFFERED

// Neither flag means an ordinary lot. A fast one needs both the opening hours and goods that a
// sect asks for.
Mode checkedMode(const WS_FreePM_SellC& ask, const explainsData& e) {
  if (const Text why = ask.objectionToModes()) refuse(why);
  if (!ask.isYKJ) return ask.is_js ? Mode::Instant : Mode::Ordinary;
  const AuctionTerms& terms = auctionTerms();
  if (!isFastTradeOpen()) {
    refuse(format("快速交易只在周末{0}点~{1}点开放。", terms.fastFromHour, terms.fastToHour));
  }
  if (!sects::isAskedFor(e.name)) refuse("快速交易只收宗门任务所需的物品。");
  return Mode::Fast;
}

Text checkedMessage(const Text& typed) {
  // The byte is unsigned because those of Chinese characters in UTF-8 are above 127; as a signed
  // `char` they would be negative and count as control characters. Line breaks and tabs are
  // refused, too.
  const auto isControl = [](unsigned char byte) { return byte < ' '; };
  if (std::ranges::any_of(typed.str(), isControl)) refuse(kBadRequest);
  if (typed.length() > auctionRules::kLongestMessage) {
    refuse(format("留言最多{0}个字。", auctionRules::kLongestMessage));
  }
  return typed ? typed : Text("");
}

// Checks what is held, builds the lot from a copy, takes goods and fee from the bag, and only then
// opens the lot. `open` relies on this, as it takes nothing itself.
void sellLot(Call& c, const WS_FreePM_SellC& ask) {
  needAncestor(c);
  const AuctionTerms& terms = auctionTerms();
  const bag::Held held = bag::held(c, ask.n);
  bag::refuseIfWorn(c, held);
  if (!auctionRules::tabOf(*held.e) || held.e->isBD || held.e->type == "道具" ||
      held.e->type == "货币") {
    refuse("该物品无法拍卖。");
  }
  // A piece with its own `gi_id` is sold singly, other goods up to `mostPieces`.
  const int count = bag::checkedCount(ask.num, held.item->gi_id ? 1 : terms.mostPieces);
  if (held.item->num < count) refuse(held.e->name + "不足。");
  // Of 10 held with 7 bound, at most 3 can be sold.
  if (held.item->num - held.item->bd_num < count) refuse("绑定的物品无法出售。");
  checkPrice(ask.ls);

  Lot lot{.seller = c.id(),
          .goods = held.item->Clone(),
          .message = checkedMessage(ask.own_msg),
          .mode = checkedMode(ask, *held.e),
          .startPrice = ask.ls,
          .opened = now()};
  // The copy has the count of the whole stack, so it is cut to what is sold. Bound ones were
  // excluded above, so none are left in it.
  lot.goods->num = count;
  lot.goods->bd_num = 0;
  if (!lot.goods->gi_id) lot.goods->baseN = held.e->name;
  // An instant trade costs the seller the higher rate, too, though its bidder pays the lower one.
  // At 5 percent and 10 for a message, a start price of 1000 costs 50 + 10 = 60.
  const int percent = lot.mode == Mode::Ordinary ? terms.feePercent : terms.highFeePercent;
  const int fee = percentOf(ask.ls, percent) + (lot.message ? terms.messageFee : 0);
  c.take(held.key, count, {.unboundOnly = true, .tell = Tell::Quiet});
  if (c.count("灵石") < fee) refuse(format("灵石不足，手续费要{0}。", fee));
  c.take("灵石", fee);
  lot = open(lot);
  // Needs the id that `open` has filled in. The seller's own lot takes a place in his list and can
  // be refused when that is full.
  watch(c, lot.id);
  inviteResidents(lot);
  c.report("拍卖上架", 1, held.e->name);
}

WS_FreePM_GuanZhuRC setWatched(Call& c, const WS_FreePM_GuanZhuC& ask) {
  needAncestor(c);
  // The lot is looked up so that an unknown id is refused instead of stored. Removing needs no
  // such check, as deleting a missing row changes nothing.
  if (ask.isGZ) watch(c, Lot::find(ask.pm_id).id);
  else sql("DELETE FROM auction_watches WHERE account = ? AND lot = ?", c.id(), ask.pm_id);
  WS_FreePM_GuanZhuRC reply;
  reply.isGZ = ask.isGZ;
  return reply;
}

// Running lots first, and of those the next to end.
template <class Reply>
Reply listWatched(Call& c) {
  needAncestor(c);
  Reply reply;
  reply.list =
      listingsOf(sql("SELECT auction_lots.* FROM auction_watches JOIN auction_lots ON id = lot "
                     "WHERE account = ? ORDER BY is_over, ends, id",
                     c.id()));
  reply.listNick = New;
  // The names run parallel to `list`: the same index belongs to the same lot.
  for (const Ptr<PaiMaiMsgC>& lot : reply.list) {
    reply.listNick.add(Account(lot->pm_c->owner_id).nick());
  }
  return reply;
}

const Feature kAuctionRequests("auction requests", [] {
  on(kFreePM_BaseType, countLots);
  on(kFreePM_GID_Type, listTab);
  on(kFreePM_GID_Name, listName);
  on(kFreePM_GID_BuyOne, describeLot);
  on(kFreePM_JingPai, placeBid);
  on(kFreePM_Sell, sellLot);
  on(kFreePM_GuanZhu, setWatched);
  on(kFreePM_GuanZhuList, listWatched<WS_FreePM_GuanZhuListRC>);
  on(kFreePM_OneKeyQuXiao, [](Call& c) {
    // Drops the ended lots from the player's list and answers with what remains. Once nobody
    // watches such a lot, `forgetOldLots` can delete it.
    sql("DELETE FROM auction_watches WHERE account = ? AND "
        "(SELECT is_over FROM auction_lots WHERE id = lot)",
        c.id());
    return listWatched<WS_FreePM_OneKeyQuXiaoRC>(c);
  });
  on(kFreePM_GetLastFB_CostN, [](Call& c) {
    needAncestor(c);
    WS_FreePM_GetLastFB_CostN_RC reply;
    reply.n = c.accountRecord<WantedGoods>().name;
    // The name is empty until a task has noted one.
    if (!reply.n) refuse("你还没有接过需要物品的任务。");
    return reply;
  });
});

}  // namespace

void noteWantedGoods(Account& account, const Text& name) {
  // Replaces the former name, so the search offers the goods of one task at a time.
  account.accountRecord<WantedGoods>().name = name;
}

}  // namespace server::auction

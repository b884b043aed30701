// The stone store, and the pawnshop that pays into it.
#include "server/goods/stone_store.h"

#include "base/type_of.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "net/protocol/goods_messages.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "trade/rules/prices.h"

namespace server::stoneStore {
namespace {

struct StoneStoreNumbers : Record {
  int dailyPerRealm = 0;  // stones that may be taken from the auction side
  int indexDays = 0;
  int mostRecycled = 0;  // herbs or ore that one tap hands back
  FIELDS(StoneStoreNumbers, dailyPerRealm, indexDays, mostRecycled)
};

struct StoredStones : Record {
  double auction = 0, jade = 0;
  double bound = 0;  // of the auction side: what bound goods were pawned for
  FIELDS(StoredStones, auction, jade, bound)
};

const StoneStoreNumbers& terms() { return numbers<StoneStoreNumbers>("stone_store"); }
Limit takenToday(Seat& seat) { return seat.dailyOfSave("stone store"); }
int indexStart() { return now() - terms().indexDays * kDay; }

int claimableToday(Seat& seat) {
  const int most = terms().dailyPerRealm * std::max(G_Fun::getPD_JJ_Idx(seat.player()), 1);
  return std::min(toInt(auctionSide(seat)), takenToday(seat).left(most));
}

WS_EC_GetInfoRC describeStore(Call& c) {
  bag::needUpperWorld(c);
  const Row sales = *sqlRow(
      "SELECT AVG(price), COUNT(DISTINCT seller) FROM stone_sales WHERE time > ?", indexStart());
  WS_EC_GetInfoRC reply;
  reply.jj_zhishu = sales.real(0);
  reply.pm_pd_count = sales.integer(1);
  reply.pm_ls = claimableToday(c);
  reply.un_get_pm_ls = auctionSide(c);
  reply.un_get_xy_ls = c.record<StoredStones>().jade;
  reply.xy_ls = toInt(reply.un_get_xy_ls);
  return reply;
}

void claim(Call& c, const WS_EC_GetLS_C& ask) {
  bag::needUpperWorld(c);
  if (ask.type != "拍卖" && ask.type != "仙玉") refuse(kBadRequest);
  const bool isAuction = ask.type == "拍卖";
  auto& store = c.record<StoredStones>();
  double& side = isAuction ? store.auction : store.jade;
  if (side < 1) refuse("没有可以领取的灵石。");
  const int stones = isAuction ? claimableToday(c) : toInt(side);
  if (stones == 0) refuse("今日的额度已经领完，零点以后再来。");
  if (isAuction) takenToday(c).add(stones);
  side -= stones;
  // Bound ones come last.
  const int bound = isAuction ? std::clamp(toInt(store.bound - side), 0, stones) : 0;
  store.bound -= bound;
  c.give("绑定灵石", bound);
  c.give("灵石", stones - bound);
}

bool hasBoundGoodsToPawn(const M_PData& pd) {
  for (const auto& [key, item] : pd.m_dicGoodsNum) {
    if (item->bd_num > 0 && !pd.isUseEquip(key) && prices::pawned(*item, key) > 0) return true;
  }
  return false;
}

// Bound goods bring bound stones: the pawnshop pays more for some than the jade that buys them.
WS_Mi_Sell4BD_LS_RC pawn(Call& c, const WS_Mi_Sell4BD_LS_C& ask) {
  bag::needUpperWorld(c);
  WS_Mi_Sell4BD_LS_RC reply;
  reply.isPre = ask.isPre;
  if (ask.isPre) {
    if (hasBoundGoodsToPawn(c.player())) c.toast("绑定的东西，当来的也是绑定灵石。");
  } else {
    if (ask.dic.empty()) refuse("你还没有选择物品");
    for (const auto& [key, line] : ask.dic) {
      const bag::Held goods = bag::held(c, key);
      const double each = prices::pawned(*goods.item, key);
      if (each <= 0) refuse("当铺不收" + goods.e->name + "。");
      const auto pawned = bag::takeOut(c, key, line ? line->num : 0, {.tell = Tell::Quiet});
      c.record<StoredStones>().bound += each * pawned->bd_num;
      c.report("典当", pawned->num, goods.e->name);
      reply.add_ls += each * pawned->num;
    }
    payIn(c, reply.add_ls);
  }
  reply.now_pm_ls = auctionSide(c);
  return reply;
}

void recycle(Call& c, const WS_FreeHuiShouC& ask) {
  if (ask.n != "灵草" && ask.n != "陨铁") refuse(kBadRequest);
  const double each = ME::ManageExplains::GI()->getExplainByName(ask.n)->Sell_BD_LS;
  int count = std::min(toInt(c.count(ask.n)), terms().mostRecycled);
  while (each * count != toInt(each * count)) --count;  // pays whole stones only
  if (count < 1) refuse(ask.n + "太少，换不来一块整的灵石。");
  c.take(ask.n, count);
  c.give("绑定灵石", each * count);
}

const Feature kStoneStore("stone store", [] {
  schema("stone store", {"CREATE TABLE stone_sales (time INTEGER, seller INTEGER, price REAL)"});
  hooks::atMidnight.add([] { sql("DELETE FROM stone_sales WHERE time <= ?", indexStart()); });
  on(kEC_GetInfo, describeStore);
  on(kEC_GetLS, claim);
  on(kMi_Sell4BD_LS, pawn);
  on(kFreeHuiShou, recycle);
});

}  // namespace

void payIn(Seat& seat, double stones) { seat.record<StoredStones>().auction += stones; }

void paySale(Seat& seller, double price) {
  payIn(seller, price);
  sql("INSERT INTO stone_sales VALUES (?, ?, ?)", now(), seller.id(), price);
}

void payInForJade(Seat& seat, double stones) { seat.record<StoredStones>().jade += stones; }

double auctionSide(Seat& seat) { return seat.record<StoredStones>().auction; }

}  // namespace server::stoneStore

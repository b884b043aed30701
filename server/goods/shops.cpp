// Buying and selling: the merchants, the daily stocks, the pavilion and the points shop.
#include "server/goods/shops.h"

#include <algorithm>

#include "base/type_of.h"
#include "core/random.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "interact/rules/character_registry.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/state_messages.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "server/persons/companion_goods.h"
#include "trade/rules/item_use.h"
#include "trade/rules/prices.h"

namespace server::shops {
namespace {

using Entry = Ptr<explainsData>;

// How a daily stock is drawn from the goods of one type.
struct StockLine : Record {
  Text type;
  int picks = 0, stock = 0;
  int realmsBelow = 0;             // how far below the player's realm its goods may lie
  int jade = 0, jadePerRealm = 0;  // the price of goods that the catalogue doesn't price
  FIELDS(StockLine, type, picks, stock, realmsBelow, jade, jadePerRealm)
};

struct PavilionPoints : Record {
  int first = 0, weekly = 0, most = 0;
  FIELDS(PavilionPoints, first, weekly, most)
};

struct ShopNumbers : Record {
  double xy_rate = 0;
  Ptr<PavilionPoints> pavilion;
  Ptr<StockLine> fragments;
  double fragmentMarkUp = 0;  // times the pawn price
  Text weekendBook;
  List<Ptr<StockLine>> rareGoods;
  FIELDS(ShopNumbers, xy_rate, pavilion, fragments, fragmentMarkUp, weekendBook, rareGoods)
};

// What is left today, by seller and by name.
struct DailyStocks : Record {
  int day = 0;
  Dic<Text, Dic<Text, int>> left = New;
  FIELDS(DailyStocks, day, left)
};

struct PavilionAccount : Record {
  int points = 0;
  int week = 0;  // up to which the points have grown; 0 before his first visit
  FIELDS(PavilionAccount, points, week)
};

struct RankPoints : Record {
  int points = 0;
  FIELDS(RankPoints, points)
};

constexpr const char *kFragmentSeller = "三界商人-碎片", *kRareSeller = "三界商人-限量",
                     *kVoucherSeller = "装备商城", *kMarketSeller = "神秘商人",
                     *kPointsSeller = "积分商城", *kStorySeller = "剧情-商城";
constexpr const char *kNoSuchShop = "这里没有这家店。", *kNotOnSale = "这里不卖该物品。";

struct Seller {
  const char* name;
  MarketTypeE currency;
  bool isInUpperWorld = true;
  bool hasDailyStock = false;
};
constexpr Seller kSellers[] = {
    {"三界商人", MarketTypeE::LingShi},
    {"三界商人2", MarketTypeE::LingShi},
    {"三界商人3", MarketTypeE::LingShi},
    {"炼丹童子", MarketTypeE::LingShi},
    {kMarketSeller, MarketTypeE::XianYu},
    {"神秘商人2", MarketTypeE::XianYu},
    {kPointsSeller, MarketTypeE::Rank},
    {.name = kFragmentSeller, .currency = MarketTypeE::LingShi, .hasDailyStock = true},
    {.name = kRareSeller, .currency = MarketTypeE::XianYu, .hasDailyStock = true},
    {.name = kVoucherSeller, .currency = MarketTypeE::XianYu, .hasDailyStock = true},
    {.name = "青龙-丹药 Lv.1", .currency = MarketTypeE::Normal, .isInUpperWorld = false},
    {.name = "青龙-装备 Lv.1", .currency = MarketTypeE::Normal, .isInUpperWorld = false},
    {.name = "青龙-功法 Lv.1", .currency = MarketTypeE::Normal, .isInUpperWorld = false},
    {.name = "青龙-材料 Lv.1", .currency = MarketTypeE::LingShi, .isInUpperWorld = false},
};

const ShopNumbers& shopNumbers() { return numbers<ShopNumbers>("shops"); }
ME::ManageExplains& wares() { return *ME::ManageExplains::GI(); }

// Of the fragments only those of arts that can be learned, and none of the highest grade; of the
// ingredients not those of the story, which cost copper.
bool isStockable(const explainsData& e) {
  if (e.type != "碎片") return e.buyMoney == 0;
  const Entry book = wares().getExplainByName(e.name.replace("碎片", ""));
  const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(book->name);
  return art && art->br_lv < 2 && !book->un_learn && art->getWXType(0) != BR_WXType::无 &&
         book->name != "五行诀";
}

// An entry as a daily stock offers it: with its price, and with what is left.
Entry offered(const Text& name, int left) {
  const Entry known = wares().getExplainByName(name);
  if (!known) return nullptr;
  const Entry e = known->Clone();
  e->r_num = {left};
  if (e->type == "碎片") e->buyLS = shopNumbers().fragmentMarkUp * e->Sell_BD_LS;
  e->buyXY = jadePrice(*e);
  return e;
}

List<Text> candidates(const StockLine& line, int realm) {
  List<Text> names = New;
  for (const auto& [name, e] : wares().getDicExplains()) {
    const bool fits = e->JJ_Idx <= realm && e->JJ_Idx >= realm - line.realmsBelow;
    if (fits && e->type == line.type && isStockable(*e)) names.add(name);
  }
  return names;
}

void draw(const StockLine& line, int realm, Dic<Text, int>& stock) {
  List<Text> names = candidates(line, realm);
  for (int i = 0; i < line.picks && !names.empty(); ++i) {
    const int pick = chance::next(0, names.count());
    stock.set(names[pick], line.stock);
    names.removeAt(pick);
  }
}

List<Entry> vouchersUpTo(int realm) {
  List<Entry> vouchers = New;
  for (const Entry& e : wares().getExplainBySellerName(kVoucherSeller)) {
    if (e->JJ_Idx <= realm) vouchers.add(e);
  }
  return vouchers;
}

Dic<Text, int> stockOfToday(Seat& seat, const Text& seller) {
  auto& stocks = seat.record<DailyStocks>();
  if (isPastDay(stocks.day)) {
    const int realm = bag::realmServed(seat);
    Dic<Text, int> fragments = New, rare = New, vouchers = New;
    draw(*shopNumbers().fragments, realm, fragments);
    rare.set(shopNumbers().weekendBook, weekdayOf(now()) >= 6 ? 1 : 0);
    for (const Ptr<StockLine>& line : shopNumbers().rareGoods) draw(*line, realm, rare);
    for (const Entry& e : vouchersUpTo(realm)) vouchers.set(e->name, e->r_num[0]);
    stocks.day = today();
    stocks.left = {{kFragmentSeller, fragments}, {kRareSeller, rare}, {kVoucherSeller, vouchers}};
  }
  return stocks.left.need(seller);
}

Dic<Text, Entry> listStock(Call& c, const Text& seller) {
  bag::needUpperWorld(c);
  Dic<Text, Entry> goods = New;
  for (const auto& [name, left] : stockOfToday(c, seller)) {
    if (const Entry e = offered(name, left)) goods.add(name, e);
  }
  return goods;
}

Entry takeFromStock(Call& c, const Text& seller, const Text& name, int count) {
  Dic<Text, int> stock = stockOfToday(c, seller);
  int* left = stock.find(name);
  if (!left) refuse(kNotOnSale);
  if (*left < count) refuse(*left == 0 ? "今日已经没有货了。" : "库存不足。");
  *left -= count;
  WS_FreeFlushRandShopRC push;
  push.n = name;
  push.e_d = offered(name, *left);
  c.push(kFreeFlushRandShop, push);
  return push.e_d;
}

Entry onListOf(Call& c, const Text& seller, const Text& name) {
  const Entry e =
      wares().getExplainBySellerName(seller).find([&](const Entry& e) { return e->name == name; });
  if (!e || !prices::isOfferedTo(*e, c.player())) refuse(kNotOnSale);
  return e;
}

// Refuses unless the seller stands in the player's world and trades in that currency. Besides the
// fixed shops, a person of the map sells for copper what the catalogue lists under his name.
Seller sellerOf(Call& c, const Text& name, MarketTypeE currency) {
  for (const Seller& seller : kSellers) {
    if (name != seller.name) continue;
    const bool isHere = seller.isInUpperWorld == (c.kind() == SaveDataE::YueKa_FS);
    if (!isHere || seller.currency != currency) refuse(kNoSuchShop);
    return seller;
  }
  const bool keepsShop = name && wares().getExplainBySellerName(name) &&
                         c.map().m_oMCA->getNowD()->name_data.has(name);
  if (!keepsShop || currency != MarketTypeE::Normal) refuse(kNoSuchShop);
  return {"", currency};
}

void charge(Call& c, MarketTypeE currency, double price) {
  if (price <= 0) refuse(kNotOnSale);
  if (currency == MarketTypeE::Rank) {
    if (points(c) < price) refuse("积分不足~");
    c.accountRecord<RankPoints>().points -= toInt(price);
  } else if (currency == MarketTypeE::XianYu) {
    c.takeJade(toInt(price));
  } else {
    c.take(currency == MarketTypeE::LingShi ? "灵石" : "铜钱", price);
  }
}

void deliver(Call& c, const explainsData& e, int count, MarketTypeE currency) {
  // The points shop tells of a purchase by itself.
  c.give(e.name, count,
         {.bound = isBoundWhenBought(e, currency),
          .tell = currency == MarketTypeE::Rank ? Tell::Quiet : Tell::Shown});
  c.report("购买", count, e.name);
}

int buy(Call& c, const WS_FreeBuyGoods4GameC& ask) {
  const Text name = ask.m_oType == MarketTypeE::Rank ? Text(kPointsSeller) : ask.tagN;
  const Seller seller = sellerOf(c, name, ask.m_oType);
  const int count = bag::checkedCount(ask.num);
  if (!ask.name) refuse(kNotOnSale);
  const Entry e =
      seller.hasDailyStock ? takeFromStock(c, name, ask.name, count) : onListOf(c, name, ask.name);
  const double rate = name == kMarketSeller ? shopNumbers().xy_rate : 1;
  charge(c, seller.currency, count * prices::asked(*e, seller.currency, rate));
  deliver(c, *e, count, seller.currency);
  return count;
}

int sell(Call& c, const WS_FreeBuyGoods4GameC& ask) {
  const MarketTypeE currency = sellerOf(c, ask.tagN, ask.m_oType).currency;
  const bag::Held goods = bag::held(c, ask.name, ask.lv);
  const bool buysBack = currency == MarketTypeE::Normal || currency == MarketTypeE::LingShi;
  const double each = prices::paid(goods.e, goods.item->lv, currency, c.kind());
  if (!buysBack || goods.e->type == "道具" || each <= 0) {
    const bool isPawnable =
        c.kind() == SaveDataE::YueKa_FS && prices::pawned(*goods.item, goods.key) > 0;
    refuse(isPawnable ? "这里不收，拿去典当。" : "这里不收该物品。");
  }
  const bool sellsAll = ask.e == SWBPOneClickType::出售所有;
  const double count = sellsAll ? goods.item->num : bag::checkedCount(ask.num);
  const auto sold = bag::takeOut(c, goods.key, count);
  c.give(currency == MarketTypeE::LingShi ? "灵石" : "铜钱", sold->num * each);
  return toInt(sold->num);
}

WS_FreeBuyGoods4GameRC trade(Call& c, const WS_FreeBuyGoods4GameC& ask) {
  WS_FreeBuyGoods4GameRC reply;
  reply.e = ask.e;
  reply.m_oType = ask.m_oType;
  reply.name = ask.name;
  reply.tagN = ask.tagN;
  switch (ask.e) {
    case SWBPOneClickType::购买: reply.num = buy(c, ask); break;
    case SWBPOneClickType::出售:
    case SWBPOneClickType::出售所有: reply.num = sell(c, ask); break;
    case SWBPOneClickType::赠送:
      reply.num = companionGoods::give(c, ask.tagN, bag::held(c, ask.name, ask.lv), ask.num);
      break;
    default: refuse(kBadRequest);
  }
  return reply;
}

int& pavilionPoints(Seat& seat) {
  const PavilionPoints& pace = *shopNumbers().pavilion;
  auto& account = seat.record<PavilionAccount>();
  const int grown =
      account.week == 0 ? pace.first : account.points + pace.weekly * (thisWeek() - account.week);
  account.points = std::min(grown, pace.most);
  account.week = thisWeek();
  return account.points;
}

WS_Mi_Buy4SXG_RC visitPavilion(Call& c, const WS_Mi_Buy4SXG_C& ask) {
  bag::needUpperWorld(c);
  int& left = pavilionPoints(c);
  if (!ask.isPre) {
    const Entry e = ask.n ? wares().getExplainByName(ask.n) : nullptr;
    if (!e || !prices::isInPavilion(*e) || (ask.isSP && !explainsData::isArt(e->type))) {
      refuse(kNotOnSale);
    }
    const int count = bag::checkedCount(ask.num, ask.isSP ? prices::kMostFragmentsAtOnce : 1);
    const prices::PavilionPrice price = prices::inPavilion(*e, ask.isSP);
    if (left < count * price.points) refuse("积分不足，下周一会再发。");
    left -= count * price.points;
    c.takeJade(count * price.jade);
    deliver(c, ask.isSP ? *wares().getExplainByName(e->name + "碎片") : *e, count,
            MarketTypeE::XianYu);
    c.report("升仙阁", 1, e->name);
  }
  WS_Mi_Buy4SXG_RC reply;
  reply.isPre = ask.isPre;
  reply.sxg_d = New;
  reply.sxg_d->xc_score = left;
  reply.sxg_d->flushT = now();
  return reply;
}

WS_Buy4AppStoreRC buyFromStoryShop(Call& c, const WS_Buy4AppStoreC& ask) {
  const Entry e = onListOf(c, kStorySeller, ask.n);
  charge(c, MarketTypeE::XianYu, e->buyXY);
  deliver(c, *e, 1, MarketTypeE::XianYu);
  WS_Buy4AppStoreRC reply;
  reply.xy = c.jade();
  return reply;
}

const Feature kShops("shops", [] {
  on(kFreeBuyGoods4Game, {.tipIn = "tag"}, trade);
  on(kMi_Buy4SXG, visitPavilion);
  on(kBuy4AppStore, buyFromStoryShop);
  on(kBuyOne, [](Call&) { refuse(kNotOnSale); });
  on(kFreeFS_GetRandShop, [](Call& c, const WS_FreeFS_GetRandShopC& ask) {
    WS_FreeFS_GetRandShopRC reply;
    reply.type = ask.type;
    reply.dic = listStock(c, ask.type == "灵玉" ? kRareSeller : kFragmentSeller);
    return reply;
  });
  on(kFreeFS_GetEquipShop, [](Call& c) {
    WS_FreeFS_GetEquipShopRC reply;
    reply.dic = listStock(c, kVoucherSeller);
    return reply;
  });
  on(kEC_GetXY_Rate, [](Call&) {
    WS_EC_GetXY_RateRC reply;
    reply.xy_rate = shopNumbers().xy_rate;
    return reply;
  });
  on(kDR_GetShopScore, [](Call& c) {
    WS_DR_GetShopScoreRC reply;
    reply.score = points(c);
    return reply;
  });
  onTestOrder("shop-points", [](Account& account, const Text& count) {
    givePoints(account, std::stoi(count.str()));
    return Text();
  });
});

}  // namespace

int points(Account& account) { return account.accountRecord<RankPoints>().points; }

void givePoints(Account& account, int count) {
  account.accountRecord<RankPoints>().points += count;
}

int jadePrice(const explainsData& e) {
  if (e.buyXY > 0) return e.buyXY;
  for (const Ptr<StockLine>& line : shopNumbers().rareGoods) {
    if (line->type == e.type && isStockable(e)) return line->jade + line->jadePerRealm * e.JJ_Idx;
  }
  return 0;
}

double stonesPerJade() {
  const Entry purse = wares().getExplainByName("灵石袋");
  return double(purse->AddValue) / purse->buyXY;
}

// Jade binds books, since an art pawns for more stones than its jade buys.
bool isBoundWhenBought(const explainsData& e, MarketTypeE currency) {
  const bool isBook = explainsData::isArt(e.type, true) || itemUse::isHeavenlyBook(e.name);
  return e.isBD || (isBook && currency == MarketTypeE::XianYu);
}

List<Entry> possibleStock(int realm) {
  List<Entry> goods = vouchersUpTo(realm);
  goods.add(offered(shopNumbers().weekendBook, 1));
  List<Ptr<StockLine>> lines = shopNumbers().rareGoods.copy();
  lines.add(shopNumbers().fragments);
  for (const Ptr<StockLine>& line : lines) {
    for (const Text& name : candidates(*line, realm)) goods.add(offered(name, line->stock));
  }
  return goods;
}

}  // namespace server::shops

// The residents at the auction. Their lots are made up when somebody looks, so that an idle server
// has nothing to do; their bids are stored jobs.
#include <algorithm>
#include <cmath>
#include <string>

#include "base/type_of.h"
#include "core/random.h"
#include "craft/rules/crafting.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "server/goods/auction.h"
#include "server/goods/bag.h"
#include "server/goods/shops.h"
#include "server/persons/residents.h"
#include "server/sects/sect_errands.h"
#include "trade/rules/auction_rules.h"
#include "trade/rules/prices.h"
#include "trade/rules/tao_zhuang_ma.h"

namespace server::auction {
namespace {

// So many lots are kept up with goods of these catalogue types, for each realm of visitors.
struct AuctionStall : Record {
  List<Text> types;
  int lots = 0, mostPieces = 0;
  bool isFast = false;
  int worthPerRealm = 0;  // stands in for the pawn price of goods that have none
  FIELDS(AuctionStall, types, lots, mostPieces, isFast, worthPerRealm)
};

struct ResidentHabits : Record {
  double askFrom = 0, askTo = 0, bidFrom = 0, bidTo = 0;  // times what the goods are worth
  // That is the pawn price, and at least this share of the shop's to whoever asks or bids.
  double shopShareAsked = 0, shopShareBid = 0;
  int soonestBidMinutes = 0, latestBidMinutes = 0;
  int pursePerRealm = 0;  // what one resident may bid in a day
  double instantShare = 0, setShare = 0;
  List<Ptr<AuctionStall>> stalls;
  FIELDS(ResidentHabits, askFrom, askTo, bidFrom, bidTo, shopShareAsked, shopShareBid,
         soonestBidMinutes, latestBidMinutes, pursePerRealm, instantShare, setShare, stalls)
};

struct ResidentLots : Record {
  // By the visitor's realm, for each place of each stall, when it is filled again. A lot that is
  // bought early isn't replaced early, which bounds the supply.
  Dic<Text, List<int>> refillsOfRealm = New;
  FIELDS(ResidentLots, refillsOfRealm)
};

constexpr const char* kResidentBidJob = "auction resident bid";

const ResidentHabits& habits() { return numbers<ResidentHabits>("auction_residents"); }
double drawBetween(double from, double to) { return from + (to - from) * chance::part(); }
int drawIndex(size_t count) { return chance::next(0, int(count)); }

double worthOf(const explainsData& e, const AuctionStall& stall) {
  return e.Sell_BD_LS > 0 ? e.Sell_BD_LS : stall.worthPerRealm * std::max(e.JJ_Idx, 1);
}

// What a shop asks for one, in spirit stones; 0 when none sells it.
double shopPrice(const explainsData& e) {
  return e.buyLS > 0 ? e.buyLS : shops::jadePrice(e) * shops::stonesPerJade();
}
double atMostInShop(const explainsData& e, double price) {
  const double most = shopPrice(e);
  return most > 0 ? std::min(price, most) : price;
}

// Whether somebody here needs it. The story, which deals in copper, has pills that nobody makes or
// sells here, and ingredients without a use.
bool isNeeded(const explainsData& e) {
  if (e.type == "丹药") return !e.MatK.empty() || shopPrice(e) > 0;
  if (e.type == "任务") return sects::isAskedFor(e.name);
  const bool isIngredient = e.type == "矿石" || e.type == "植物" || e.type == "食材";
  return !isIngredient || e.buyMoney == 0 || crafting::isMaterial(e.name) ||
         sects::isAskedFor(e.name);
}

// Equipment comes from recipes. Of fragments there are only those that a daily stock can have.
List<Ptr<explainsData>> goodsFor(const AuctionStall& stall, int highestRealm) {
  List<Ptr<explainsData>> all = New;
  if (stall.types.has("碎片")) {
    for (int realm = 1; realm <= highestRealm; ++realm) all.addAll(shops::possibleStock(realm));
  } else if (explainsData::isEquipment(stall.types.first())) {
    for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) all.add(recipe->toED(true));
  } else {
    all = ME::ManageExplains::GI()->getDicExplains().values();
  }
  List<Ptr<explainsData>> goods = New;
  for (const Ptr<explainsData>& e : all) {
    if (!stall.types.has(e->type) || e->JJ_Idx > highestRealm || e->isBD) continue;
    if (!isNeeded(*e) || (stall.isFast && !sects::isAskedFor(e->name))) continue;
    if (worthOf(*e, stall) > 0 && auctionRules::tabOf(*e)) goods.add(e);
  }
  return goods;
}

Ptr<GoodsInfoData> craftedBy(const Account& maker, const LianQiOne_D& recipe) {
  Seat seat(maker.id());
  const Ptr<GoodsInfoData> piece = bag::newPiece(seat, recipe);
  piece->isSystem = false;
  piece->LQ_N = maker.nick();
  for (int i = 0; i < recipe.AddMMD.count(); ++i) {
    piece->addValue[i] = chance::next(int(recipe.AddMMD[i]->min), int(recipe.AddMMD[i]->max) + 1);
  }
  if (chance::part() < habits().setShare) {
    const List<Ptr<TaoZhuangOne_D>> sets = TaoZhuang_Ma::GI()->getD().values();
    piece->TZ_N = sets[chance::next(0, sets.count())]->name;
  }
  return piece;
}

// Returns when the lot would end without a bid.
int putUp(const AuctionStall& stall, const explainsData& e) {
  std::vector<Account> sellers = residents(e.JJ_Idx, e.JJ_Idx + 1);
  if (sellers.empty()) sellers = residents();
  if (sellers.empty()) return 0;
  const Account seller = sellers[size_t(drawIndex(sellers.size()))];
  Lot lot;
  lot.seller = seller.id();
  if (explainsData::isEquipment(e.type)) {
    lot.goods = craftedBy(seller, *LianQi_Ma::GI()->getDByName(e.name));
  } else {
    lot.goods = GoodsInfoData::sample(e.name);
    lot.goods->num = chance::next((stall.mostPieces + 1) / 2, stall.mostPieces + 1);
  }
  const double worth = std::max(worthOf(e, stall), shopPrice(e) * habits().shopShareAsked);
  const double each = atMostInShop(e, worth * drawBetween(habits().askFrom, habits().askTo));
  lot.startPrice = toInt(std::ceil(each * lot.goods->num));
  // Lots get different ages, so that they don't all end together.
  int oldest = auctionTerms().biddingMinutes * 3 / 4;
  if (stall.isFast) {
    lot.mode = Mode::Fast;
    oldest = 0;
  } else if (chance::part() < habits().instantShare) {
    lot.mode = Mode::Instant;
    oldest = auctionTerms().biddingMinutes + auctionTerms().buyingMinutes * 3 / 4;
  }
  lot.opened = now() - chance::next(0, oldest * kMinute);
  return open(lot).ends;
}

// What a lot is worth to a resident, and the most that he pays.
struct Appraisal {
  double worth = 0;
  int most = 0;
};
Appraisal appraise(const GoodsInfoData& goods) {
  double worth = prices::pawned(goods, goods.Name), most = worth * habits().bidTo;
  const Ptr<explainsData> e = goods.toED(goods.Name, false);
  if (!goods.gi_id && e && worth > 0) {
    worth = std::max(worth, shopPrice(*e) * habits().shopShareBid);
    most = atMostInShop(*e, worth * habits().bidTo);
  }
  return {worth * goods.num, toInt(most * goods.num)};
}

void considerLot(const Job& job) {
  Lot lot = Lot::find(std::stoi(job.key.str()));
  if (lot.isOver || now() >= lot.ends) return;
  if (lot.bidder != 0 && Account(lot.bidder).isResident()) return;
  const Appraisal worth = appraise(*lot.goods);
  if (lot.lowestBid() > worth.most) return;
  const double offer = worth.worth * drawBetween(habits().bidFrom, habits().bidTo);
  const int stones = std::clamp(toInt(std::ceil(offer)), lot.lowestBid(), worth.most);
  const int cost = stones + lot.bidderFee(stones);

  const std::vector<Account> all = residents();
  const size_t first = size_t(drawIndex(all.size()));
  for (size_t i = 0; i < all.size(); ++i) {
    Account resident = all[(first + i) % all.size()];
    Limit purse = resident.daily("auction purse");
    if (purse.left(habits().pursePerRealm * residentRow(resident)->realm()) < cost) continue;
    purse.add(cost);
    return bid(lot, resident, stones);
  }
  // Nobody can afford it today.
  if (midnightAfter(now()) < lot.ends) schedule(midnightAfter(now()) + kMinute, job);
}

const Feature kAuctionResidents("auction residents", [] { onJob(kResidentBidJob, considerLot); });

}  // namespace

void restockResidents(int realm) {
  List<int>& refillAt = worldRecord<ResidentLots>().refillsOfRealm.need(toText(realm));
  int place = 0;
  for (const Ptr<AuctionStall>& stall : habits().stalls) {
    List<Ptr<explainsData>> goods;
    for (int i = 0; i < stall->lots; ++i, ++place) {
      if (place == refillAt.count()) refillAt.add(0);
      if (now() < refillAt[place] || (stall->isFast && !isFastTradeOpen())) continue;
      if (goods.empty()) goods = goodsFor(*stall, realm);
      if (goods.empty()) continue;
      const int pick = chance::next(0, goods.count());
      refillAt[place] = putUp(*stall, *goods[pick]);
      goods.removeAt(pick);
    }
  }
}

void inviteResidents(const Lot& lot) {
  if (lot.isOver || Account(lot.seller).isResident()) return;
  const int wait =
      chance::next(habits().soonestBidMinutes * kMinute, habits().latestBidMinutes * kMinute);
  schedule(now() + std::min(wait, (lot.ends - now()) / 2),
           {.kind = kResidentBidJob, .key = toText(lot.id)});
}

}  // namespace server::auction

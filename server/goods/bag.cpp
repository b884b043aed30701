/*
 * Moves goods and stones in and out of a player's bag for the features that deal in them. A caller
 * resolves a key or a shop's name to a Held entry, and an absent item ends in a refusal there, so
 * later steps can use the entry unchecked. takeOut hands back a separate entry, which putIn adds
 * to a bag with its bound share kept. newPiece builds crafted pieces, whose ids draw on one
 * counter in the world record.
 */
#include "server/goods/bag.h"

#include "activities/rules/trial_rules.h"
#include "base/type_of.h"
#include "core/json.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "server/call.h"
#include "trade/rules/item_use.h"
#include "trade/rules/prices.h"

namespace server::bag {
namespace {

struct PieceNumbers : Record {
  int last = 0;
  FIELDS(PieceNumbers, last)
};

constexpr const char* kNotInBag = "你没有该物品。";

}  // namespace

Held held(Seat& seat, const Text& key) {
  const Ptr<GoodsInfoData> item = key ? seat.player().m_dicGoodsNum.get(key) : nullptr;
  const Ptr<explainsData> e = item ? item->toED(key, true) : nullptr;
  if (!e) refuse(kNotInBag);
  return {key, item, e};
}

Held held(Seat& seat, const Text& name, int lv) {
  for (const auto& [key, item] : seat.player().m_dicGoodsNum) {
    // Levels 0 and 1 count as the same here, so a stack stored with lv 0 answers to a shop that
    // asks for level 1.
    const bool isStack = item->GetN(key) == name && std::max(item->lv, 1) == std::max(lv, 1);
    if (item->gi_id ? key == name : isStack) return held(seat, key);
  }
  refuse(kNotInBag);
}

void refuseIfWorn(Seat& seat, const Held& goods) {
  if (const Text why = itemUse::objectionToParting(seat.player(), goods.key)) refuse(why);
}

int checkedCount(int count, int most) {
  if (count < 1 || count > most) refuse("数量不对。");
  return count;
}

void takeStonesBoundFirst(Seat& seat, double price) {
  // With 30 bound stones, a price of 100 takes 30 bound and then 70 free ones.
  const double bound = std::min(price, seat.count("绑定灵石"));
  seat.take("绑定灵石", bound);
  seat.take("灵石", price - bound);
}

int realmServed(Seat& seat) {
  return std::clamp(G_Fun::getPD_JJ_Idx(seat.player()), 1, prices::kHighestRealmOnSale);
}

void needAncestor(Seat& seat) {
  if (seat.kind() != SaveDataE::YueKa_FS) refuse("请先回到上界。");
}

Dic<int, double> takeFromStacks(Seat& seat, const Text& item, double count) {
  Dic<int, double> levels = New;
  for (const Text& key : trialRules::stacksOf(seat.player(), item)) {
    const double taken = std::min(count, seat.player().getGoodsNum(key));
    if (taken <= 0) continue;
    // The level is noted before the take, while the entry is still certain to be in the bag.
    levels.need(seat.player().m_dicGoodsNum[key]->lv) += taken;
    seat.take(key, taken);
    count -= taken;
  }
  if (count > 0) refuse(item + "不足。");
  return levels;
}

Ptr<GoodsInfoData> takeOut(Seat& seat, const Text& key, double count, const Taking& how) {
  const Held goods = held(seat, key);
  refuseIfWorn(seat, goods);
  const double most = goods.item->num - (how.unboundOnly ? goods.item->bd_num : 0);
  // With 4.6 in the stack, a count of 5 becomes 4.6. An empty stack turns a count of 0.5 into 0,
  // which the next line refuses.
  if (count > most && count < most + 1) count = most;
  if (!(count > 0) || (goods.item->gi_id && count != goods.item->num)) refuse("数量不对。");
  // Cloned before the take, so that the returned entry keeps the level and id whatever the take
  // does to the stack.
  const Ptr<GoodsInfoData> taken = goods.item->Clone();
  taken->num = count;
  // Bound ones leave first: 5 taken from a stack with 3 bound carry 3 bound.
  taken->bd_num = how.unboundOnly ? 0 : std::min(taken->bd_num, count);
  seat.take(key, count, how);
  return taken;
}

void putIn(Seat& seat, const Ptr<GoodsInfoData>& goods, Tell tell) {
  if (goods->gi_id) {
    const Ptr<GoodsInfoData> piece = goods->Clone();
    piece->bd_num = 0;  // giving it binds it again
    return seat.givePiece(piece, {.bound = goods->bd_num > 0, .tell = tell});
  }
  const int level = std::max(goods->lv, 1);
  const double bound = std::min(goods->bd_num, goods->num);
  seat.give(goods->bagKey(), bound, {.level = level, .bound = true, .tell = tell});
  seat.give(goods->bagKey(), goods->num - bound, {.level = level, .tell = tell});
}

void needUpperWorld(Seat& seat) {
  if (seat.kind() != SaveDataE::YueKa_FS) refuse("这里没有这家店。");
}

int nextPieceNumber() { return ++worldRecord<PieceNumbers>().last; }

Ptr<GoodsInfoData> newPiece(Seat& seat, const LianQiOne_D& recipe) {
  Ptr<LianQiID> id = New;
  id->lq_id = std::stoi(recipe.id.str());
  id->pd_id = seat.id();
  id->num = nextPieceNumber();
  id->s_e = int(seat.kind());
  id->lq_type = "炼器";
  Ptr<GoodsInfoData> piece = New;
  piece->gi_id = G_Fun::getObToJosn(id);
  piece->gi_type = id->lq_type;
  piece->lv = 1;
  piece->num = 1;
  piece->NaiJiu = kFullDurability;
  piece->LQ_N = "系统";
  piece->isSystem = true;
  piece->addKey = recipe.AddK.copy();
  piece->addValue = New;
  for (const Ptr<MinMaxD>& range : recipe.AddMMD)
    piece->addValue.add((range->min + range->max) / 2);
  return piece;
}

}  // namespace server::bag

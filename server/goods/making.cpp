// Making pills, meals, equipment and talismans; strengthening equipment, and its wear in fights.
#include <algorithm>

#include "base/type_of.h"
#include "core/json.h"
#include "core/random.h"
#include "craft/rules/crafting.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "net/protocol/craft_messages.h"
#include "net/protocol/state_messages.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "trade/rules/item_use.h"
#include "trade/rules/tao_zhuang_ma.h"

namespace server {
namespace {

// The tuning values of the craft, read under the name "making". ratePerLine, levelsPerLine and
// levelsPerTalismanTier are used as integer divisors, so the data must set them above their
// default of 0.
struct MakingNumbers : Record {
  int speedPillsPerBatch = 0;
  // So much rate above 100, or so many levels of 炼丹, are an even chance of one more line on a
  // pill.
  int ratePerLine = 0, levelsPerLine = 0;
  int highestPillLevel = 0;
  double setChance = 0;
  int levelsPerTalismanTier = 0, highestTalismanTier = 0;
  int talismanQualitySpread = 0;  // to either side of the aptitude
  FIELDS(MakingNumbers, speedPillsPerBatch, ratePerLine, levelsPerLine, highestPillLevel, setChance,
         levelsPerTalismanTier, highestTalismanTier, talismanQualitySpread)
};

const MakingNumbers& makingNumbers() { return numbers<MakingNumbers>("making"); }

// The roll runs from 0 to 99: 0 percent or less fails for certain, and 100 or more succeeds for
// certain.
bool rollsBelow(int percent) { return chance::next(0, 100) < percent; }

void needRoomToMake(Call& c) {
  if (c.kind() == SaveDataE::Free_JuQing) refuse("这里没有炉火。");
  if (const Text why = itemUse::objectionToMoreGoods(c.player())) refuse(why);
}

void needAbilityFor(Call& c, const explainsData& e, bool isSkillWaived = false) {
  needRoomToMake(c);
  if (const Text why = crafting::objectionToMaking(c.player(), e, isSkillWaived)) refuse(why);
}

// `craft` picks the counter to raise, that of pills or that of equipment, while the push carries
// both. The makers call it before their roll, so a failed attempt counts as practice too.
void gainProficiency(Call& c, int LS_Data::*craft) {
  LS_Data& crafts = *c.player().m_oLS;
  ++(crafts.*craft);
  WS_FreeFlushLS_RC body;
  body.isSuc = true;
  body.ld_sld = crafts.ld_sld;
  body.lq_sld = crafts.lq_sld;
  c.push(kFreeFlushLS, body);
}

int drawPillLevel(int rate, int skill) {
  const MakingNumbers& n = makingNumbers();
  // Each part is rounded down by itself. With 20 rate per line and 10 levels per line, a rate of
  // 150 and a skill of 25 give 2 + 2 chances, so a level from 1 to 5 unless the highest level cuts
  // it short.
  const int chances = std::max(rate - 100, 0) / n.ratePerLine + skill / n.levelsPerLine;
  int level = 1;
  for (int left = chances; left > 0 && level < n.highestPillLevel; --left) {
    if (rollsBelow(50)) ++level;
  }
  return level;
}

void makePill(Call& c, const WS_FreeLS_LianDanC& ask) {
  const Ptr<explainsData> pill = ask.n ? crafting::recipeOf(ask.n) : nullptr;
  if (!pill || pill->type != "丹药" || pill->MatK.empty()) refuse("没有这种丹方。");
  needAbilityFor(c, *pill);
  // Materials and the action point go before the roll, so a failed batch costs as much as a good
  // one.
  c.take(pill->MatK, pill->MatV, {.tell = Tell::Quiet});
  c.takeActionPoints(1);
  // Taken before the proficiency rises, so that this attempt doesn't improve its own odds.
  const int rate = crafting::pillRate(c.player(), *pill);
  gainProficiency(c, &LS_Data::ld_sld);
  if (!rollsBelow(rate)) return c.toast("炼丹失败，只剩一炉黑灰。");
  const int level = drawPillLevel(rate, c.player().getZM_SK_LV("炼丹"));
  c.give(pill->getNameLV(level), pill->AddKey.has("速度") ? makingNumbers().speedPillsPerBatch : 1,
         {.level = level});
  c.report("炼丹", 1, pill->name);
}

// Meals need no roll and cost no action points; once the ingredients are paid the dish is certain.
void cookMeal(Call& c, const Text& name) {
  const Ptr<explainsData> meal = crafting::meals().find([&](auto& e) { return e->name == name; });
  if (!meal) refuse("没有这道菜。");
  needAbilityFor(c, *meal);
  c.take(meal->MatK, meal->MatV, {.tell = Tell::Quiet});
  c.give(name, 1);
  c.report("烹饪", 1, name);
}

// None in most cases.
Text drawEquipmentSet() {
  if (chance::part() >= makingNumbers().setChance) return {};
  double left = 0;
  for (const auto& [id, set] : TaoZhuang_Ma::GI()->getD()) left += set->weight;
  // Picks a point on the summed weights, and the loop finds the set it falls in. With weights 2, 3
  // and 5 and a draw of 0.4 the point is 4: the first set leaves 2, the second takes it below zero
  // and is chosen.
  left *= chance::part();
  for (const auto& [id, set] : TaoZhuang_Ma::GI()->getD()) {
    left -= set->weight;
    if (left < 0) return set->name;
  }
  return {};
}

// `quality` is the chance that a value is rolled twice.
Ptr<GoodsInfoData> forgePiece(Seat& c, const LianQiOne_D& recipe, int quality) {
  const Ptr<GoodsInfoData> piece = bag::newPiece(c, recipe);
  piece->LQ_N = c.player().getName();
  piece->isSystem = false;
  piece->TZ_N = drawEquipmentSet();
  // newPiece has already filled in the middle values, so the list is replaced; adding to it would
  // give the piece twice as many values.
  piece->addValue = New;
  for (const Ptr<MinMaxD>& range : recipe.AddMMD) {
    int value = chance::next(range->min, range->max + 1);
    // The better of two rolls counts: 12 and then 17 gives 17. The upper bound of next is
    // exclusive, hence the + 1.
    if (rollsBelow(quality)) value = std::max(value, chance::next(range->min, range->max + 1));
    piece->addValue.add(value);
  }
  return piece;
}

// Uses up the talisman with that bag key; none for no key.
Ptr<LianQiFuID> takeTalisman(Call& c, const Text& key) {
  if (!key) return nullptr;
  if (bag::held(c, key).item->gi_type != "炼器符") refuse("这不是炼器符。");
  c.take(key, 1, {.tell = Tell::Quiet});
  // The bag key of a talisman is the JSON that makeTalisman wrote as its id, so the quality can be
  // read from the key after the entry is gone.
  return G_Fun::getObFromJosn<LianQiFuID>(key);
}

void refine(Call& c, const WS_FreeLS_LianQiC& ask) {
  if (ask.type == "烹饪") return cookMeal(c, ask.n);
  const Ptr<LianQiOne_D> recipe = ask.n ? LianQi_Ma::GI()->getDByName(ask.n) : nullptr;
  if (!recipe) refuse("没有这种图纸。");
  const Ptr<explainsData> e = recipe->toED(false);
  const Ptr<LianQiFuID> talisman = takeTalisman(c, ask.lqf_n);
  needAbilityFor(c, *e, crafting::isSkillWaived(ask.lqf_n, recipe->name));
  c.take(recipe->name + "图纸", 1, {.tell = Tell::Quiet});
  c.take(recipe->MatK, recipe->MatV, {.tell = Tell::Quiet});
  c.takeActionPoints(1);
  const int rate = crafting::refiningRate(c.player(), *e);
  gainProficiency(c, &LS_Data::lq_sld);
  if (!rollsBelow(rate)) return c.toast("炼器失败，打成了一把漏勺。");
  // Without a talisman the quality is 0, and no value gets a second roll.
  c.givePiece(forgePiece(c, *recipe, talisman ? talisman->quality : 0));
  c.report("炼器", 1, recipe->name);
}

void makeTalisman(Call& c) {
  const MakingNumbers& n = makingNumbers();
  needRoomToMake(c);
  // With 10 levels per tier, a skill of 35 makes tier 3, unless the highest tier is lower. The
  // tier is also the price in action points.
  const int tier =
      std::min(c.player().getZM_SK_LV("炼器") / n.levelsPerTalismanTier, n.highestTalismanTier);
  if (tier < 1) refuse(format("炼器等级需达到{0}。", n.levelsPerTalismanTier));
  c.takeActionPoints(tier);

  Ptr<LianQiFuID> id = New;
  const int luck = chance::next(-n.talismanQualitySpread, n.talismanQualitySpread + 1);
  // A spread of 10 shifts the aptitude by -10 to 10, and the clamp keeps the result usable as a
  // percentage: 95 with a luck of 8 becomes 100.
  id->quality = std::clamp(c.player().m_oLS->lq_zz + luck, 1, 100);
  id->lv = tier;
  id->pd_id = c.id();
  // Shares its counter with the crafted pieces, which keeps two talismans of one maker with equal
  // tier and quality from having the same key.
  id->num = bag::nextPieceNumber();
  id->s_e = int(c.kind());

  Ptr<GoodsInfoData> talisman = New;
  talisman->gi_id = G_Fun::getObToJosn(id);
  talisman->gi_type = "炼器符";
  talisman->lv = 1;
  talisman->num = 1;
  talisman->LQ_N = c.player().getName();
  talisman->addKey = {"炼器品质"};
  talisman->addValue = New;
  talisman->addValue.add(id->quality);
  c.givePiece(talisman);
}

WS_FreeLS_LianQiRC strengthen(Call& c, const WS_FreeLS_QiangHuaC& ask) {
  const bag::Held piece = bag::held(c, ask.n);
  if (!piece.item->gi_id || !explainsData::isEquipment(piece.e->type)) refuse("该物品无法强化。");
  if (const Text why = crafting::objectionToStrengthening(*piece.item)) refuse(why);
  for (int i = 0; i < piece.e->QH_K.count(); ++i) {
    const Text& material = piece.e->QH_K[i];
    // The price depends on the level before the raise, so the increment has to stay below this
    // loop. There is no roll: once paid, the level is gained.
    c.take(material, crafting::getQH_Rate(material, piece.item->lv, piece.e->QH_V[i]),
           {.tell = Tell::Quiet});
  }
  ++piece.item->lv;  // the client does the same on the reply
  c.report("强化", 1, piece.e->name);
  WS_FreeLS_LianQiRC reply;
  reply.n = piece.key;
  return reply;
}

void wearOutEquipment(Seat& seat, const MB_RecData&, bool) {
  WS_FreeLS_FlushNJ_RC body;
  body.isSuc = true;
  for (const auto& [place, worn] : seat.player().getPDED()) {
    const Ptr<GoodsInfoData> piece = seat.player().m_dicGoodsNum.get(worn->lsName);
    // Stacks and pieces already worn down to 0 are passed over, so the message lists just what
    // changed.
    if (!piece || !piece->gi_id || piece->NaiJiu <= 0) continue;
    // Stops at 0, so a remainder of 0.5 doesn't turn negative.
    piece->NaiJiu = std::max(piece->NaiJiu - 1, 0.0);
    Ptr<WS_FreeLS_FlushNJ_One> change = New;
    change->n = worn->lsName;
    change->nj = piece->NaiJiu;
    body.list.add(change);
  }
  if (!body.list.empty()) seat.push(kFreeLS_FlushNJ, body);
}

const Feature kMaking("making", [] {
  on(kFreeLS_LianDan, makePill);
  on(kFreeLS_LianQi, refine);
  on(kFreeLS_LianQiFu, makeTalisman);
  on(kFreeLS_QiangHua, strengthen);
  hooks::afterFight.add(wearOutEquipment);

  // `server set-piece 青钢剑 久候` gives a piece of that set, as if the player had made it.
  onTestOrder("set-piece", [](Account& account, const Text& rest) {
    const List<Text> words = split(rest, " ");
    Seat seat(account.id());
    const Ptr<GoodsInfoData> piece = forgePiece(seat, *LianQi_Ma::GI()->getDByName(words[0]), 0);
    // Overrides whatever set forgePiece happened to draw.
    piece->TZ_N = words[1];
    seat.givePiece(piece);
    return Text();
  });
});

}  // namespace
}  // namespace server

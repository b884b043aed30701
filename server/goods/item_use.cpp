// Using, composing, splitting and exchanging the things of the bag. What the client books by itself
// on the reply is booked here with `Tell::Silent`.
#include "trade/rules/item_use.h"

#include <cmath>

#include "base/type_of.h"
#include "core/random.h"
#include "core/tools.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/state_messages.h"
#include "server/accounts/cards.h"
#include "server/accounts/rename.h"
#include "server/call.h"
#include "server/community/summit.h"
#include "server/goods/stone_store.h"
#include "server/persons/companion_goods.h"

namespace server {
namespace {

// The tuning values behind repairs and heavenly books, read under the name "item_use".
struct ItemUseNumbers : Record {
  int repairGain = 0;
  Dic<Text, List<int>> gradeOdds;  // of a heavenly book, in percent
  FIELDS(ItemUseNumbers, repairGain, gradeOdds)
};

constexpr Taking kClientTakes = {.tell = Tell::Silent};

const ItemUseNumbers& useNumbers() { return numbers<ItemUseNumbers>("item_use"); }

// An empty text from getUseString means that nothing stands in the way. With a companion given,
// the question is put for him as well as the player.
void needRealmFor(Call& c, const explainsData& e, const Ptr<PD_SD>& companion = nullptr) {
  if (const Text lacks = G_Fun::getUseString(e, &c.player(), companion)) refuse(lacks);
}

// Lets `change` work on the talents of the player or of one of his people, and pushes them.
void changeTalents(Call& c, const Text& tag, const std::function<void(LearnSkill&)>& change) {
  // The push follows the change, so the client gets the finished state, and a refusal inside
  // `change` skips the push. The player's talents and a companion's travel in different messages.
  if (namesPlayer(c, tag)) {
    change(*c.player().m_oTF_D->learn_d);
    WS_FreeFlushTF_RC push;
    push.tf_d = c.player().m_oTF_D;
    return c.push(kFreeFlushTF, push);
  }
  const Ptr<PD_SD> person = companionGoods::person(c, tag);
  change(*person->m_oTF_D->learn_d);
  companionGoods::pushPerson(c, person);
}

void learnTalentBook(Call& c, const bag::Held& book, const Text& tag) {
  c.take(book.key, 1);
  changeTalents(c, tag, [&](LearnSkill& talents) {
    if (!itemUse::learnTalent(talents, book.e->name)) refuse("已经学会了，不必再学。");
  });
  c.report("天赋", 1, book.e->name);
}

void raiseTalent(Call& c, const bag::Held& essences, const Text& tag, int count) {
  if (essences.item->num < count) refuse(essences.e->name + "不足。");
  // The essence's name is the talent's name plus "精魄", so cutting that off yields the key into the
  // learned talents.
  const Text name = essences.e->name.replace("精魄", "");
  changeTalents(c, tag, [&](LearnSkill& talents) {
    const Ptr<LearnSkillOneD> talent = talents.m_oHaveDic.get(name);
    if (!talent) refuse("还没有这样天赋，精魄没处喂。");
    // practise raises level and experience in place and returns how many essences it used. If 10
    // are offered and 4 fill the last level, 4 are taken, which is why the take has to wait until
    // here.
    const int spent = itemUse::practise(talent->lv, talent->exp, count);
    if (spent == 0) refuse("这样天赋已经满级，喂不动了。");
    c.take(essences.key, spent);
  });
  c.report("天赋", 1, name);
}

void learnArtBook(Call& c, const bag::Held& book) {
  summit::refuseChangeOfGear(c);
  if (const Text why = itemUse::objectionToLearning(c.player(), book.e->name)) refuse(why);
  if (book.e->un_learn) refuse("这门功法没有人学得会。");
  needRealmFor(c, *book.e);
  c.take(book.key, 1, kClientTakes);
  itemUse::learnArt(c.player(), *book.e);
  c.report("学功法", 1, book.e->name);
}

void comprehendBook(Call& c, const bag::Held& book, const Text& tag) {
  const Ptr<PD_SD> companion = namesPlayer(c, tag) ? nullptr : companionGoods::person(c, tag);
  needRealmFor(c, *book.e, companion);
  c.take(book.key, itemUse::piecesToComprehend(*book.e), kClientTakes);
  // For the player the pointer leads to his own data, so the point lands there directly. For a
  // companion toPD builds player data to work on, and the new count has to be copied back below.
  const Ptr<M_PData> pupil = companion ? companion->toPD(&c.player()) : Ptr<M_PData>(&c.player());
  if (!pupil->JD_addPJ_Num(1)) refuse("属性点已达当前境界的上限。");
  if (companion) {
    companion->m_oJD->m_uPJ_Num = pupil->JD_getPJ_Num();
    companionGoods::pushPerson(c, companion);
  }
  c.report("参悟", 1, book.e->name);
}

void repairPiece(Call& c, const bag::Held& piece) {
  GoodsInfoData& item = *piece.item;
  if (!item.gi_id || item.NaiJiu >= bag::kFullDurability) refuse("该装备不需要修复。");
  // The mending material follows the realm of the piece. That of the next realm stands in just
  // when he has less than one of the proper kind and at least one of the higher; if he has
  // neither, the proper one is asked for.
  const Text own = ME::ManageExplains::getBTS_Name(piece.e->JJ_Idx);
  const Text higher = ME::ManageExplains::getBTS_Name(piece.e->JJ_Idx + 1);
  c.take(c.count(own) < 1 && c.count(higher) >= 1 ? higher : own, 1);
  // Capped at full durability: a piece at 190 with a gain of 30 ends at 200. The piece is changed
  // in the bag itself, and the push tells the client the new value.
  item.NaiJiu = std::min<double>(item.NaiJiu + useNumbers().repairGain, bag::kFullDurability);
  Ptr<WS_FreeLS_FlushNJ_One> change = New;
  change->n = piece.key;
  change->nj = item.NaiJiu;
  WS_FreeLS_FlushNJ_RC push;
  push.isSuc = true;
  push.list.add(change);
  c.push(kFreeLS_FlushNJ, push);
}

// An art of these elements. Where the realm has none of the grade, a lower grade stands in, and
// then a lower realm.
Ptr<explainsData> drawArt(const List<Text>& elements, int realm, int grade) {
  // For realm 3 and grade 2 the order is 3/2, 3/1, 3/0, then 2/2 and so on. Each lower realm
  // starts again from the grade first asked for.
  for (; realm >= 1; --realm) {
    for (int g = grade; g >= 0; --g) {
      List<Ptr<explainsData>> arts = New;
      for (const Ptr<explainsData>& e : ME::ManageExplains::GI()->getGF(realm, {g})) {
        // Just the first element of an art decides whether it fits the group.
        const Text element = nameOf(ManageWuGong::GI()->getBRByName(e->name)->getWXType(0));
        if (elements.has(element) && e->name != "五行诀") arts.add(e);
      }
      if (!arts.empty()) return ME::ManageExplains::GI()->getRandJJ_Goods(arts);
    }
  }
  refuse("这几种五行还没有适合你的功法。");
}

void readHeavenlyBooks(Call& c, const bag::Held& books, const Text& tag, int count, int bound) {
  // The groups depend on the player and the book, and `tag` carries the index of the chosen one,
  // counted from 0. Text that is no number or lies outside the list is refused before it can be
  // used as an index.
  const List<List<Text>> groups = itemUse::elementGroups(c.player(), books.e->name);
  int index = 0;
  if (!tag || !G_Fun::readInt(tag, index) || index < 0 || index >= groups.count()) {
    refuse(kBadRequest);
  }
  const List<int>& odds = useNumbers().gradeOdds[books.e->name];
  for (int i = 0; i < count; ++i) {
    int grade = 0;
    // Walks down the percentages until the roll fits. With odds of 60, 30 and 10, a roll of 75
    // leaves 15 after the first step, and 15 is below 30, so the grade is 1. The odds of a book
    // must add up to at least 100, or a high roll would run past the end of the list.
    for (int roll = chance::next(0, 100); roll >= odds[grade]; ++grade) roll -= odds[grade];
    // The first arts drawn take over the binding: 5 books with 2 bound give 2 bound arts and 3
    // free ones.
    c.give(drawArt(groups[index], bag::realmServed(c), grade)->name, 1, {.bound = i < bound});
  }
}

// Things of the type "商城". The client takes them; what they give is pushed.
void openShopGoods(Call& c, const bag::Held& goods, const Text& tag, int count) {
  const explainsData& e = *goods.e;
  // Read before the take, which uses up bound pieces first and so changes this number.
  const int bound = toInt(goods.item->bd_num);
  c.take(goods.key, count, kClientTakes);
  const int amount = e.AddValue * count;
  if (itemUse::isHeavenlyBook(e.name)) {
    readHeavenlyBooks(c, goods, tag, count, bound);
  } else if (e.AddKey == "铜钱") {
    c.giveCopper(amount, Tell::Quiet);
  } else if (e.AddKey == "灵石") {
    if (c.kind() != SaveDataE::YueKa_FS) refuse("这里没有灵石仓库。");
    stoneStore::payInForJade(c, amount);
    c.toast(format("{0}灵石已存入商会会长的灵石仓库。", amount));
  } else if (e.AddKey == "月卡天数" || e.AddKey == "年卡天数") {
    cards::extend(c, e.AddKey == "月卡天数" ? cards::Card::Month : cards::Card::Year, amount);
    c.toast(format("{0}增加了{1}天。", e.name, amount));
  } else {
    refuse("这东西用不了。");
  }
}

// useHeld and eatMeal both ask this. That keeps a meal from being booked twice, since the first
// leaves alone exactly what the second accepts.
bool isMeal(const explainsData& e) {
  return (e.type == "食物" || e.type == "道具") && e.AddKey == "行动力";
}

void useHeld(Call& c, const bag::Held& goods, const Text& tag, int count) {
  const explainsData& e = *goods.e;
  if (isMeal(e)) return;  // booked by the 16 that follows
  if (e.name == "改名卡") {
    c.take(goods.key, 1);
    Text& atEntry = c.sessionRecord<NameAtEntry>().name;
    // Filled at the first renaming of the session and left alone afterwards, so a second card
    // doesn't overwrite the name he came in with.
    if (!atEntry) atEntry = c.nick();
    renamePlayer(c, tag);
  } else if (e.type == "商城") {
    openShopGoods(c, goods, tag, count);
  } else if (e.name == "疗伤丹") {
    c.take(goods.key, 1, kClientTakes);
    if (const Text why = itemUse::healAll(&c.player(), c.save())) refuse(why);
  } else {
    c.take(goods.key, 1, kClientTakes);
    if (itemUse::raiseAptitude(c.player(), e, goods.item->lv) == 0) {
      refuse("你的" + e.AddKey + "已经很高，它不再管用。");
    }
  }
  c.report("使用", 1, e.name);
}

// useGoods calls this for the refusal alone and drops the result; composeOrSplit uses the result
// to do the conversion.
itemUse::Conversion conversionOf(const explainsData& e, bool isComposing) {
  const auto conversion = isComposing ? itemUse::composing(e) : itemUse::splitting(e);
  if (!conversion) refuse(isComposing ? "这东西没法再合成。" : "这东西没法再分解。");
  return *conversion;
}

WS_FreeUseGoodsRC useGoods(Call& c, const WS_FreeUseGoodsC& ask) {
  using enum SWBPOneClickType;
  WS_FreeUseGoodsRC reply;
  reply.n = ask.n;
  reply.tag = ask.tag;
  reply.num = bag::checkedCount(ask.num);
  reply._type = ask._type;
  if (ask._type == 装备 || ask._type == 卸下) summit::refuseChangeOfGear(c);
  // Handled ahead of the bag lookup, because what a companion wears is found through him and not
  // by an entry in the player's bag.
  if (ask._type == 卸下 && !namesPlayer(c, ask.tag)) {
    companionGoods::takeOff(c, ask.tag, ask.n);
    reply.c_tag = ask.tag;
    return reply;
  }
  const bag::Held goods = bag::held(c, ask.n);
  const explainsData& e = *goods.e;
  // The handlers below lean on this check. Learning, for one, treats whatever isn't a "天赋" as a
  // book of arts.
  if (!itemUse::actionsFor(e, {.isWorn = c.player().isUseEquip(goods.key)}).has(ask._type)) {
    refuse("这东西不是这么用的。");
  }
  // Fractions are possible, so a stack of 0.4 exists in the bag but is too little to use.
  if (goods.item->num < 1) refuse(e.name + "不足。");
  switch (ask._type) {
    case 学习:
      if (e.type == "天赋") learnTalentBook(c, goods, ask.tag);
      else learnArtBook(c, goods);
      break;
    case 装备:
      needRealmFor(c, e);
      c.player().AddPD_ED(e.type, goods.key);
      c.report("装备", 1, e.name);
      break;
    case 卸下: c.player().SubEDByName(e.type); break;
    case 使用: useHeld(c, goods, ask.tag, reply.num); break;
    case 参悟: comprehendBook(c, goods, ask.tag); break;
    case 修复: repairPiece(c, goods); break;
    case 升级: raiseTalent(c, goods, ask.tag, reply.num); break;
    case 合成:
    case 分解: conversionOf(e, ask._type == 合成); break;  // booked by the 571 that follows
    default: refuse(kBadRequest);
  }
  return reply;
}

WS_BuyOne4UseRC eatMeal(Call& c, const WS_BuyOne4UseC& ask) {
  WS_BuyOne4UseRC reply;
  reply.name = ask.name;
  // The client also reports some books that it has learned. They are taken already.
  if (ask.name && c.player().getWGData(ask.name)) return reply;
  const bag::Held meal = bag::held(c, ask.name);
  if (!isMeal(*meal.e)) refuse("这东西用不了。");
  c.take(meal.key, 1, kClientTakes);
  c.giveActionPoints(meal.e->AddValue, Tell::Silent);
  c.report("使用", 1, meal.e->name);
  return reply;
}

// Converts `times` over. Bound pieces go first, and what they went into is bound.
void convertHeld(Call& c, const bag::Held& from, const itemUse::Conversion& how, int times) {
  // A conversion that swallows even one bound piece counts as bound. With 5 bound pieces, 3 taken
  // each time and 4 times, 5 / 3 rounds up to 2, so 2 results are bound and 2 free. It is worked
  // out before the take lowers bd_num.
  const int boundTimes = std::min(times, toInt(std::ceil(from.item->bd_num / how.takes)));
  c.take(from.key, times * how.takes);
  c.give(how.to, boundTimes * how.gives, {.bound = true});
  c.give(how.to, (times - boundTimes) * how.gives);
}

void composeOrSplit(Call& c, const WS_FreeHeChengC& ask) {
  const bag::Held from = bag::held(c, ask.n);
  convertHeld(c, from, conversionOf(*from.e, ask.isHC), bag::checkedCount(ask.num));
}

void exchangeGoods(Call& c, const WS_FreeDuiHuanED_C& ask) {
  const bag::Held from = bag::held(c, ask.f_n);
  const int times = bag::checkedCount(ask.num);
  const Ptr<ED_DH_C> chosen = from.e->getDuiHuanD(ask.to_n);
  if (!chosen) refuse("无法兑换该物品。");
  // An entry marked 所有 stands for the whole list: he pays once and receives every target on it.
  const List<Ptr<ED_DH_C>> targets =
      chosen->e == ED_DH_C_TypeE::所有 ? from.e->dui_huan_list : List<Ptr<ED_DH_C>>{chosen};
  // Rounded up, so that a partly bound piece makes its exchange bound: 1.5 bound pieces cover 2
  // exchanges.
  const int boundTimes = toInt(std::ceil(from.item->bd_num));
  c.take(from.key, times);
  for (const Ptr<ED_DH_C>& target : targets) {
    const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(target->to_n);
    const Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getDByName(target->to_n);
    if (target->checkJJ && e->JJ_Idx > G_Fun::getPD_JJ_Idx(c.player())) {
      refuse("你的境界还不够，无法兑换。");
    }
    if (recipe) {
      // Crafted pieces are made one at a time because each needs an id of its own. They come out
      // bound, whatever was paid.
      for (int i = 0; i < times * target->to_num; ++i) {
        c.givePiece(bag::newPiece(c, *recipe), {.bound = true});
      }
      continue;
    }
    // Goods marked isBD are bound throughout. Otherwise 5 exchanges with 2 bound, at 3 pieces
    // each, give 6 bound and 9 free.
    const int bound = e->isBD ? times : std::min(times, boundTimes);
    c.give(e->name, bound * target->to_num, {.bound = true});
    c.give(e->name, (times - bound) * target->to_num);
  }
}

const Feature kItemUse("item use", [] {
  on(kFreeUseGoods, {.tipIn = "tag"}, useGoods);
  on(kBuyOne4Use, eatMeal);
  on(kFreeHeCheng, composeOrSplit);
  on(kFreeDuiHuanED, exchangeGoods);
});

}  // namespace
}  // namespace server

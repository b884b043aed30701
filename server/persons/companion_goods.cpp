#include "server/persons/companion_goods.h"

#include "data/game_tools.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/person_growth.h"
#include "server/call.h"
#include "server/community/summit.h"
#include "trade/rules/item_use.h"

namespace server::companionGoods {
namespace {

// Each kind has a place of its own. An attack art may be in that of the other kind.
int ownPlaceOf(const Text& type) { return type == "武技" || type == "内功" ? 0 : 1; }

void dress(Seat& seat, PD_SD& person, const bag::Held& goods) {
  bag::refuseIfWorn(seat, goods);
  const Ptr<GoodsInfoData> piece = goods.item->Clone();
  piece->num = 1;
  piece->bd_num = goods.item->bd_num > 0 ? 1 : 0;
  if (!piece->gi_id) piece->baseN = goods.e->name;
  seat.take(goods.key, 1);
  if (const auto old = person.m_dicGoods.get(goods.e->type)) bag::putIn(seat, old);
  person.m_dicGoods.set(goods.e->type, piece);
}

// The art of this kind that he uses; of two, the one in the kind's own place.
Ptr<PDWuGongData> artInUse(const M_PData& pd, const Text& type) {
  const int own = ownPlaceOf(type);
  const auto usual =
      pd.GetWuGong4Bag(type).find([&](const Ptr<PDWuGongData>& art) { return art->idx == own; });
  return usual ? usual : pd.GetEquipWuGong4Bag(type);
}

// Where another art of this kind goes, as a wire index: into the place of the one that he uses,
// else into a free one. None when arts of the other kind have taken both.
std::optional<int> placeFor(const M_PData& pd, const Text& type) {
  if (type == "内功" || type == "心法") return personGrowth::innerSlotOf(type);
  if (const Ptr<PDWuGongData> used = artInUse(pd, type)) return used->idx;
  for (const int place : {ownPlaceOf(type), 1 - ownPlaceOf(type)}) {
    const auto there = pd.getWG(true, place);
    if (there.empty() || there[0]->lsName == "普攻") return place;
  }
  return std::nullopt;
}

// He forgets the art that it replaces.
void teach(Seat& seat, PD_SD& person, const bag::Held& book) {
  const Text& name = book.e->name;
  if (name == "五行诀" || book.e->un_learn) refuse("这门功法没有人学得会。");
  const Ptr<M_PData> pd = person.toPD();
  if (pd->getWGData(name)) refuse("已经学会了，不必再学。");
  seat.take(book.key, 1);
  const Ptr<PDWuGongData> former = artInUse(*pd, book.e->type);
  useArt(person, *book.e, 1);
  if (former) person.m_dicNameWG.remove(former->lsName);
}

int train(Seat& seat, PD_SD& person, const bag::Held& fragments, int count) {
  const Ptr<PDWuGongData> art = person.toPD()->getWGData(fragments.e->getPM_Name());
  if (!art) refuse("还没有学会这门功法。");
  if (fragments.item->num < count) refuse(fragments.e->name + "不足。");
  const int spent = itemUse::practise(art->lsLV, art->exp, count);
  if (spent == 0) refuse("这门功法已经满级。");
  seat.take(fragments.key, spent);
  personGrowth::storeArt(person, *art);
  return spent;
}

// `server follower 名字` gives a script somebody to hand things to.
const Feature kCompanionGoods("companion goods", [] {
  onTestOrder("follower", [](Account& account, const Text& name) {
    Seat seat(account.id());
    Ptr<PD_SD> follower = New;
    follower->n = name;
    follower->m_body = follower->m_uXiuZhen = 100;
    seat.save().m_dicPD_SD.set(name, follower);
    pushPerson(seat, follower);
    return Text();
  });
});

}  // namespace

Ptr<PD_SD> person(Seat& seat, const Text& name) {
  const Ptr<PD_SD> saved = name ? seat.save().m_dicPD_SD.get(name) : nullptr;
  if (!saved) refuse("他不是你的人。");
  return saved;
}

void pushPerson(Seat& seat, const Ptr<PD_SD>& person) {
  WS_FreePD_SD_FlushRC push;
  push.l_sd = {person};
  push.isUnFlushMap = true;
  seat.push(kFreePD_SD_Flush, push);
}

void useArt(PD_SD& person, const explainsData& art, int lv) {
  const Ptr<M_PData> pd = person.toPD();
  const Ptr<PDWuGongData> known = pd->getWGData(art.name);
  const auto learnt = make<PDWuGongData>(art.name, lv, -1, -1);
  if (known) learnt->exp = known->exp;
  const bool isUsed = known && known->idx != -1;
  if (const auto place = isUsed ? std::nullopt : placeFor(*pd, art.type)) {
    personGrowth::takeUpArt(person, *learnt, *place);
  } else {
    personGrowth::storeArt(person, *learnt);
  }
}

int give(Seat& seat, const Text& name, const bag::Held& goods, int count) {
  summit::refuseChangeOfGear(seat);
  const Ptr<PD_SD> receiver = person(seat, name);
  bag::checkedCount(count);
  if (const Text lacks = G_Fun::getUseString(*goods.e, nullptr, receiver)) refuse(lacks);
  int given = 1;
  if (explainsData::isEquipment(goods.e->type)) dress(seat, *receiver, goods);
  else if (explainsData::isArt(goods.e->type)) teach(seat, *receiver, goods);
  else if (goods.e->type == "碎片") given = train(seat, *receiver, goods, count);
  else refuse("这东西送不出手。");
  pushPerson(seat, receiver);
  seat.report("赠礼", 1, name);
  return given;
}

void takeOff(Seat& seat, const Text& name, const Text& key) {
  const Ptr<PD_SD> wearer = person(seat, name);
  for (const Text& place : wearer->m_dicGoods.keys()) {
    if (wearer->m_dicGoods[place]->bagKey() != key) continue;
    bag::putIn(seat, wearer->m_dicGoods[place]);
    wearer->m_dicGoods.remove(place);
    return pushPerson(seat, wearer);
  }
  refuse("这件装备没有穿在身上。");
}

}  // namespace server::companionGoods

#include "server/persons/companion_goods.h"

#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "net/protocol/state_messages.h"
#include "server/call.h"
#include "server/community/summit.h"
#include "trade/rules/item_use.h"

namespace server::companionGoods {
namespace {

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

// The art that a person uses of a kind, with its level and its practice; none without one.
Ptr<PDWuGongData> artInUse(PD_SD& person, const Text& type) {
  const Text& slot = type == "武技"   ? person.wg1
                     : type == "法术" ? person.wg2
                     : type == "内功" ? person.ng1
                                      : person.ng2;
  const Ptr<PDWuGongData> art = slot ? PD_SD::getWG_Name(slot) : nullptr;
  const Ptr<PDWuGongData> practised = person.m_dicWG.get(type);
  if (art && practised && practised->lsName == art->lsName) art->exp = practised->exp;
  return art;
}

// Writes down an art as the one in use of its kind.
void storeArt(PD_SD& person, const Text& type, const Text& name, int lv, int exp) {
  const auto record = [&] {
    const auto art = make<PDWuGongData>(name, lv, -1, -1);
    art->exp = exp;
    return art;
  };
  person.setWG(type, lv, name);
  person.m_dicWG.set(type, record());
  person.m_dicNameWG.set(name, record());
}

void teach(Seat& seat, PD_SD& person, const bag::Held& book) {
  const Text& name = book.e->name;
  if (name == "五行诀" || book.e->un_learn) refuse("这门功法没有人学得会。");
  const Ptr<PDWuGongData> old = artInUse(person, book.e->type);
  if ((old && old->lsName == name) || person.m_dicNameWG.has(name)) {
    refuse("已经学会了，不必再学。");
  }
  seat.take(book.key, 1);
  if (old) person.m_dicNameWG.remove(old->lsName);
  storeArt(person, book.e->type, name, 1, 0);
}

int train(Seat& seat, PD_SD& person, const bag::Held& fragments, int count) {
  const auto book = ME::ManageExplains::GI()->getExplainByName(fragments.e->getPM_Name());
  Ptr<PDWuGongData> art = artInUse(person, book->type);
  const bool isInUse = art && art->lsName == book->name;
  if (!isInUse) art = person.m_dicNameWG.get(book->name);
  if (!art) refuse("还没有学会这门功法。");
  if (fragments.item->num < count) refuse(fragments.e->name + "不足。");
  const int spent = itemUse::practise(art->lsLV, art->exp, count);
  if (spent == 0) refuse("这门功法已经满级。");
  seat.take(fragments.key, spent);
  if (isInUse) storeArt(person, book->type, book->name, art->lsLV, art->exp);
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
  const Ptr<PDWuGongData> old = artInUse(person, art.type);
  if (old) person.m_dicNameWG.set(old->lsName, old);
  const Ptr<PDWuGongData> known = person.m_dicNameWG.get(art.name);
  storeArt(person, art.type, art.name, lv, known ? known->exp : 0);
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

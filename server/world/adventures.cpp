// Adventures belong to a save: five slots with their end times, and an offer to choose from.
#include <algorithm>

#include "activities/rules/qi_yu_data.h"
#include "base/number.h"
#include "base/type_of.h"
#include "core/random.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "data/show_tag_explain.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/cards.h"
#include "server/accounts/rename.h"
#include "server/call.h"
#include "server/persons/companion_goods.h"
#include "server/persons/family.h"
#include "server/persons/party.h"
#include "server/trials/trial_progress.h"
#include "trade/rules/item_use.h"

namespace server {
namespace {

struct AdventureNumbers : Record {
  int offerSize = 0, offerSeconds = 0;
  int freeRenewalBelow = 0;  // in the other world
  int secondsPerPoint = 0, speedUpsADay = 0;
  int highestAptitude = 0;
  double failedInsightLoss = 0;  // share of both experiences
  FIELDS(AdventureNumbers, offerSize, offerSeconds, freeRenewalBelow, secondsPerPoint, speedUpsADay,
         highestAptitude, failedInsightLoss)
};

struct AdventureSlot : Record {
  Text id;
  int begin = 0, end = 0;
  FIELDS(AdventureSlot, id, begin, end)
};

struct Adventures : Record {
  Dic<Text, Ptr<AdventureSlot>> slots = New;  // by number
  List<Text> offer = New;
  int offerEnd = 0;
  FIELDS(Adventures, slots, offer, offerEnd)
};

const AdventureNumbers& adventureNumbers() { return numbers<AdventureNumbers>("adventures"); }

const QiYuDataOneD& adventureRow(const Text& id) { return *QiYuData::GI().getD(id); }

// The save's adventures, without those that have left the table.
Adventures& adventuresOf(Seat& seat) {
  auto& all = seat.record<Adventures>();
  all.offer.removeIf([](const Text& id) { return !QiYuData::GI().getD(id); });
  for (const Text& number : all.slots.keys()) {
    if (!QiYuData::GI().getD(all.slots[number]->id)) all.slots.remove(number);
  }
  return all;
}

// The aptitude that a 悟道 raises; null for an element that hasn't been appraised.
int* aptitudeNamed(M_PData& pd, const Text& kind) {
  if (kind == "炼体") return &pd.m_uB_ZhiZi;
  if (kind == "修真") return &pd.m_uX_ZhiZi;
  if (kind == "炼器") return &pd.m_oLS->lq_zz;
  if (kind == "炼丹") return &pd.m_oLS->ld_zz;
  return pd.m_oWH_D->m_oZZ_Dic.find(kind);
}

// Whether a slot holds this adventure, or another of its special kind.
bool holdsTheLike(Seat& seat, const QiYuDataOneD& row) {
  for (const auto& [number, slot] : adventuresOf(seat).slots) {
    if (slot->id == row.id) return true;
    if (row.specialKind() && row.specialKind() == adventureRow(slot->id).specialKind()) return true;
  }
  return false;
}

bool canBeOffered(Seat& seat, const QiYuDataOneD& row) {
  if (row.weight <= 0 || holdsTheLike(seat, row)) return false;
  if (row.isRescue()) return family::mayRescue(seat);
  if (!row.isAptitude()) return true;
  const int* aptitude = aptitudeNamed(seat.player(), row.AddKey[0]);
  return aptitude && *aptitude < adventureNumbers().highestAptitude;
}

// An ancestor without a wife always has the rescue on offer.
void offerRescueToBachelor(Seat& seat) {
  if (family::wifeCount(seat) > 0) return;
  List<Text>& offer = adventuresOf(seat).offer;
  for (const auto& [id, row] : QiYuData::GI().getAll()) {
    if (row->isRescue() && canBeOffered(seat, *row) && !offer.has(id)) offer.add(id);
  }
}

void drawAdventureOffer(Seat& seat) {
  Adventures& all = adventuresOf(seat);
  all.offer = New;
  all.offerEnd = now() + adventureNumbers().offerSeconds;
  offerRescueToBachelor(seat);
  const Text realm = XiuLianJingJie::GI()->realmWord(G_Fun::getPD_JJ_Idx(seat.player())).sub(0, 2);
  List<Ptr<QiYuDataOneD>> pool = New;
  int weights = 0;
  for (const Text& category : {Text("日常"), realm}) {
    for (const Ptr<QiYuDataOneD>& row : QiYuData::GI().getList4Type(category)) {
      if (pool.has(row) || all.offer.has(row->id) || !canBeOffered(seat, *row)) continue;
      pool.add(row);
      weights += row->weight;
    }
  }
  while (!pool.empty() && all.offer.count() < adventureNumbers().offerSize) {
    int i = 0;
    for (int roll = chance::next(0, weights); roll >= pool[i]->weight; ++i) roll -= pool[i]->weight;
    all.offer.add(pool[i]->id);
    weights -= pool[i]->weight;
    pool.removeAt(i);
  }
}

Ptr<WS_QY_ListRC_One> describeAdventure(const Text& id) {
  Ptr<WS_QY_ListRC_One> one = New;
  one->qy_id = id;
  one->name = adventureRow(id).name;
  return one;
}

WS_QY_ListRC listAdventures(Call& c) {
  WS_QY_ListRC reply;
  const Text training = trials::progressOf(c).training;
  reply.wh_fb_name = training.empty() ? Text("-1") : training;
  for (const auto& [number, slot] : adventuresOf(c).slots) {
    const Ptr<WS_QY_ListRC_One> one = describeAdventure(slot->id);
    one->time = slot->begin;
    one->need_t = std::max(0, slot->end - now());
    one->sum_t = slot->end - slot->begin;
    reply.sel_dic.add(number, one);
  }
  return reply;
}

WS_QY_GetChooseListRC offerAdventures(Call& c, const WS_QY_GetChooseListC& ask) {
  Adventures& all = adventuresOf(c);
  if (now() >= all.offerEnd) {
    drawAdventureOffer(c);
  } else if (ask.isFlush) {
    const int few = adventureNumbers().freeRenewalBelow;
    if (c.port() == Port::Region) c.take("奇缘石", 1);
    else if (all.offer.count() >= few) refuse(format("可选奇遇少于{0}个才能刷新。", few));
    drawAdventureOffer(c);
  }
  offerRescueToBachelor(c);
  WS_QY_GetChooseListRC reply;
  for (const Text& id : all.offer) reply.dic.add(id, describeAdventure(id));
  reply.NextFlushT = all.offerEnd - now();
  return reply;
}

WS_QY_ChooseOneRC beginAdventure(Call& c, const WS_QY_ChooseOneC& ask) {
  Adventures& all = adventuresOf(c);
  if (ask.idx < 0 || ask.idx >= QiYuData::kSlots) refuse(kBadRequest);
  if (all.slots.has(toText(ask.idx))) refuse("这个位置已经有奇遇了。");
  if (now() >= all.offerEnd || !all.offer.has(ask.id)) refuse("这个奇遇已经错过了。");
  const QiYuDataOneD& row = adventureRow(ask.id);
  if (holdsTheLike(c, row)) refuse("同样的奇遇一次只能有一个。");
  const int copper = row.a_to_id.empty() ? 0 : row.min_num;
  WS_QY_ChooseOneRC reply;
  if (ask.isPre) {
    reply.isPre = true;
    reply.ok_s = format("{0}\n\n你确定给他{1}铜钱吗？", row.story(), copper);
    return reply;
  }
  c.takeActionPoints(row.actionPoints());
  c.takeCopper(copper);
  Ptr<AdventureSlot> slot = New;
  slot->id = row.id;
  slot->begin = slot->end = now();
  if (!cards::hasAny(c)) slot->end += row.actionPoints() * adventureNumbers().secondsPerPoint;
  all.slots.add(toText(ask.idx), slot);
  all.offer.removeAt(all.offer.indexOf(row.id));
  return reply;
}

AdventureSlot& heldAdventureSlot(Seat& seat, const Text& number) {
  const Ptr<AdventureSlot> slot = adventuresOf(seat).slots.get(number);
  if (!slot) refuse("这个位置没有奇遇。");
  return *slot;
}

// Frees a slot and counts its adventure as done; refuses while it isn't due.
void finishAdventure(Seat& seat, const Text& number) {
  const AdventureSlot& slot = heldAdventureSlot(seat, number);
  if (now() < slot.end) refuse("这个奇遇还没有完成。");
  const QiYuDataOneD& row = adventureRow(slot.id);
  adventuresOf(seat).slots.remove(number);
  seat.report("奇遇", 1, row.specialKind());
}

void finishAdventureOfKind(Seat& seat, const Text& specialKind) {
  for (const Text& number : adventuresOf(seat).slots.keys()) {
    const Text kind = adventureRow(heldAdventureSlot(seat, number).id).specialKind();
    if (kind && kind == specialKind) return finishAdventure(seat, number);
  }
  refuse("你没有这样的奇遇。");
}

bool admitsToTrial(const QiYuDataOneD& row, const Text& trial) {
  return row.fb_id != 0 && toText(row.fb_id) == trial;
}

bool isTrialOfAdventure(const Text& trial) {
  for (const auto& [id, row] : QiYuData::GI().getAll()) {
    if (admitsToTrial(*row, trial)) return true;
  }
  return false;
}

void enterTrialOfAdventure(Call& c, trials::Run& run) {
  for (const Text& number : adventuresOf(c).slots.keys()) {
    const QiYuDataOneD& row = adventureRow(heldAdventureSlot(c, number).id);
    if (admitsToTrial(row, run.id)) return finishAdventure(c, number);
  }
  refuse("没有遇上奇遇，进不了这里。");
}

void raiseAptitudeByAdventure(Seat& seat, const QiYuDataOneD& row) {
  int* aptitude = aptitudeNamed(seat.player(), row.AddKey[0]);
  const int highest = adventureNumbers().highestAptitude;
  if (!aptitude || *aptitude >= highest) return seat.toast("这一门天赋已经到顶了。");
  WS_FreeFlushZZ_RC push;
  push.n = row.AddKey[0];
  push.add = std::min(row.AddV[0], highest - *aptitude);
  push.now = *aptitude + push.add;
  if (push.n == "炼体") seat.player().setBodyZhiZi(push.now);
  else *aptitude = push.now;
  seat.push(kFreeFlushZZ, push);
  if (push.n == "炼器" || push.n == "炼丹") return;
  // The client files every other aptitude among the elements', also that of a track.
  WS_WH_FlushRC elements;
  elements.m_oWH = seat.player().m_oWH_D;
  seat.push(kWH_Flush, elements);
}

WS_QY_GetOneRC claimOrSpeedUpAdventure(Call& c, const WS_QY_GetOneC& ask) {
  AdventureSlot& slot = heldAdventureSlot(c, toText(ask.idx));
  WS_QY_GetOneRC reply;
  reply.idx = ask.idx;
  reply.isJiaSu4Time = ask.isJiaSu4Time;
  if (ask.isJiaSu || ask.isAds || ask.isJiaSu4Time) {
    if (now() >= slot.end) refuse("这个奇遇已经完成了。");
    c.daily("adventure speed-up").use(adventureNumbers().speedUpsADay, "今日加速次数已用完。");
    slot.end = now();
    return reply;
  }
  const QiYuDataOneD& row = adventureRow(slot.id);
  if (row.specialKind() || row.fb_id != 0) refuse(kBadRequest);
  finishAdventure(c, toText(ask.idx));
  if (row.isAptitude()) {
    raiseAptitudeByAdventure(c, row);
  } else if (row.isRescue()) {
    if (family::mayRescue(c)) family::rescueWife(c);
    else c.toast("你家里已经住满了。她道了谢，投亲戚去了。");
  } else {
    for (int i = 0; i < row.AddKey.count(); ++i) trials::giveReward(c, row.AddKey[i], row.AddV[i]);
  }
  return reply;
}

void giveUpAdventure(Call& c, const WS_QY_FangQiC& ask) {
  heldAdventureSlot(c, toText(ask.idx));
  adventuresOf(c).slots.remove(toText(ask.idx));
}

Ptr<explainsData> entryAskedInAdventure(const Text& name) {
  return name ? ME::ManageExplains::GI()->getDicExplains().get(name) : nullptr;
}

void buyFromAdventureMerchant(Call& c, const WS_QY_BuyC& ask) {
  const Ptr<explainsData> e = entryAskedInAdventure(ask.n);
  const int price = e ? QiYuData::priceOf(ask.type, *e) : 0;
  if (price <= 0) refuse("他不卖这个。");
  finishAdventureOfKind(c, ask.type);
  if (ask.type == QiYuDataOneD::kPillMerchant) {
    c.takeCopper(price);
    c.give(e->name, QiYuData::kPillsSold);
  } else {
    bag::takeStonesBoundFirst(c, price);
    // Bound stones may have paid for it.
    c.givePiece(bag::newPiece(c, *LianQi_Ma::GI()->getDByName(e->name)), {.bound = true});
  }
}

// Books the outcome of the player's insight: the art at level `lv`, or a failure when that is 0.
void bookOwnInsight(Call& c, const explainsData& art, int lv) {
  M_PData& me = c.player();
  if (lv > 0) {
    const bool isBlow = art.type == "武技" || art.type == "法术";
    me.learnNewWG(isBlow, art.name, {.lv = lv, .isAddBag = true});
    me.m_o_QY_D->learn_gf_fail_dic.remove(art.name);
    WS_FreeFlushPlayerOneWG_RC learnt;
    learnt.wg_d = me.getWGData(art.name);
    c.push(kFreeFlushPlayerOneWG, learnt);
  } else {
    const double loss = adventureNumbers().failedInsightLoss;
    c.takeExperience(JJEnum::炼体, toInt(me.m_uBodyExp * loss));
    c.takeExperience(JJEnum::修真, toInt(me.m_uXiuZhenExp * loss));
    me.m_o_QY_D->addGF_Fail_T(art.name);
  }
  WS_FreeFlushPlayerInfoRC failures;
  failures.qy_d = me.m_o_QY_D;
  c.push(kFreeFlushPlayerInfo, failures);
}

// The same for a member of his party.
void bookCompanionInsight(Call& c, const Text& name, const explainsData& art, int lv) {
  const Ptr<PD_SD> person = companionGoods::person(c, name);
  if (lv > 0) {
    companionGoods::useArt(*person, art, lv);
    person->m_o_QY_D->learn_gf_fail_dic.remove(art.name);
  } else {
    const double loss = adventureNumbers().failedInsightLoss;
    person->m_body -= toInt(person->m_body * loss);
    person->m_uXiuZhen -= toInt(person->m_uXiuZhen * loss);
    person->m_o_QY_D->addGF_Fail_T(art.name);
  }
  companionGoods::pushPerson(c, person);
}

WS_QY_LearnGF_RC tryInsight(Call& c, const WS_QY_LearnGF_C& ask) {
  const Ptr<explainsData> art = entryAskedInAdventure(ask.n);
  if (!art || !art->m_oExt->m_oQY || !ask.pd_n) refuse(kBadRequest);
  const bool isOwn = namesPlayer(c, ask.pd_n);
  const Ptr<M_PData> learner =
      isOwn ? Ptr<M_PData>(&c.player()) : party::member(c, ask.pd_n)->toPD(&c.player());
  if (art->JJ_Idx > G_Fun::getPD_JJ_Idx(*learner)) refuse("境界不够，参悟不了这门功法。");
  const Ptr<PDWuGongData> known = learner->getWGData(art->name);
  const int lv = known ? known->lsLV : 0;
  if (lv >= itemUse::kHighestPractised) refuse("该功法已经满级。");
  finishAdventureOfKind(c, QiYuDataOneD::kInsight);
  const bool isWon = chance::next(0, 100) < art->m_oExt->m_oQY->getSumRateExp(*learner)->num;
  if (isOwn) bookOwnInsight(c, *art, isWon ? lv + 1 : 0);
  else bookCompanionInsight(c, ask.pd_n, *art, isWon ? lv + 1 : 0);
  WS_QY_LearnGF_RC reply;
  reply.end_s = isWon ? "成功" : "失败";
  return reply;
}

const Feature kAdventures("adventures", [] {
  on(kQY_List, listAdventures);
  on(kQY_GetChooseList, offerAdventures);
  on(kQY_ChooseOne, beginAdventure);
  on(kQY_GetOne, claimOrSpeedUpAdventure);
  on(kQY_FangQi, giveUpAdventure);
  on(kQY_Buy, buyFromAdventureMerchant);
  on(kQY_LearnGF, tryInsight);
  trials::addKind(
      {.name = "adventure", .owns = isTrialOfAdventure, .begin = enterTrialOfAdventure});
  // `server offer 1 2`: the adventures with these ids are the offer.
  onTestOrder("offer", [](Account& account, const Text& ids) {
    Seat seat(account.id());
    Adventures& all = adventuresOf(seat);
    all.offer = split(ids, " ");
    all.offerEnd = now() + adventureNumbers().offerSeconds;
    return Text();
  });
});

}  // namespace
}  // namespace server

// What happens in a cave abode as time passes. It is settled in whole hours, one by one, so the
// outcome doesn't depend on how often anybody looks.
#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "base/type_of.h"
#include "battle/rules/calculate.h"
#include "core/copy.h"
#include "faction/rules/abode_tables.h"
#include "faction/rules/slm_cs.h"
#include "progression/rules/cultivation.h"
#include "server/abode/abode_state.h"
#include "server/accounts/cards.h"
#include "server/persons/cultivation.h"
#include "server/sects/sects.h"

namespace server::abode {
namespace {

constexpr const char *kArrayBuilding = "聚灵阵", *kErrandPoints = "宗门任务";

void setClocks(Abode& abode, int time) {
  abode.res->SetOne4FlushT(SLM_CS::kProductionClock, time);
  abode.res->SetOne4FlushT(SLM_CS::kUpkeepClock, time);
  abode.array->flushT = time;
}

// The report has one entry for each resource and source.
void addToReport(SLM_CS::Changes& report, const MapAddRes& change) {
  for (const Ptr<MapAddRes>& sum : report.get(change.k)) {
    if (sum->from != change.from) continue;
    sum->v += change.v;
    return;
  }
  SLM_CS::AddResDic(change.k, change.v, report, change.from);
}

void noteOnce(List<Text>& keys, const Text& key) {
  if (!keys.has(key)) keys.add(key);
}

// What the disciples gain in an hour of training.
double disciplesPace(Seat& seat) {
  const M_PData& pd = seat.player();
  const cultivation::Effort anHour = {.turns = double(kHour) / cultivation::kSecondsOfATurn,
                                      .rate = idleRateOf(seat),
                                      .usesPills = false};
  return cultivation::yieldOf(pd, pd.m_sLastXiuLian, anHour).gain * MapSL_JunTuan::jj_add_exp_rate;
}

// The hours of one settlement. The player's card, sect and pace count as they are at its end.
class AbodeHours {
 public:
  AbodeHours(Seat& seat, Abode& abode)
      : seat_(seat),
        abode_(abode),
        res_(*abode.res),
        report_(*abode.report),
        card_(cards::kindOf(seat)),
        hasSect_(sects::actsInSect(seat)),
        pace_(disciplesPace(seat)) {}

  // Runs the hour that ends at `end`.
  void run(int end) {
    finishUpgrades(abode_, end);
    work();
    buryTheDead(seat_, abode_, end);
    train();
    burnStones();
    setClocks(abode_, end);
    // Errands count for their own day, and each call pushes: once a day is enough.
    if (end + kHour > now() || dayOf(end + kHour) != dayOf(end)) runErrands(end);
  }

 private:
  void work() {
    const MapAddResFix fix = res_.getAddResFix();
    SLM_CS::Changes produced = New, used = New;
    SLM_CS::AddRes(produced, kHour, res_, false, card_, fix);
    if (!hasSect_ && produced.remove(kErrandPoints)) report_.zm_num = -1;
    // The hour's harvest feeds those who were there at its start.
    for (const auto& [key, changes] : produced) {
      if (key != SLM_CS::kPeople) book(changes, report_.dic_add);
    }
    SLM_CS::SubRes(used, kHour, res_, false);
    for (const auto& [key, changes] : used) book(changes, report_.dic_sub);
    book(produced.get(SLM_CS::kPeople), report_.dic_add);

    const Dic<Text, int> caps = SLM_CS::getResMax(res_.dic_building, card_, fix);
    for (const auto& [key, changes] : produced) {
      if (res_.AddOne4ResD(key, 0, caps) > 0) noteOnce(report_.list_full, key);
    }
    releaseMissingWorkers(res_);
  }

  void book(const List<Ptr<MapAddRes>>& changes, SLM_CS::Changes& report) {
    for (const Ptr<MapAddRes>& change : changes) {
      addToReport(report, *change);
      if (change->k == SLM_CS::kStones) res_.dic_res.need(change->k) += change->v;
      else if (res_.AddOne4ResD(change->k, change->v) < 0) noteOnce(report_.list_zero, change->k);
    }
  }

  void runErrands(int time) {
    const int due = toInt(res_.GetOne4ResD(kErrandPoints));
    const int done = due > 0 ? sects::doErrandsWithoutGoods(seat_, due, time) : 0;
    if (done == 0) return;
    res_.AddOne4ResD(kErrandPoints, -done);
    report_.zm_num = std::max(report_.zm_num, 0) + done;
  }

  void train() {
    MapSL_JunTuan& legion = *abode_.legion;
    if (legion.isUnAutoFlush || legion.dicJunTuan.empty()) return;
    const double cost = legion.getSumCostLs4Hour();
    const bool isPaid = abode_.array->now_ls >= cost;
    if (isPaid) abode_.array->now_ls -= cost;
    else legion.isUnAutoFlush = true;
    const M_PData& pd = seat_.player();
    legion.AddExp(isPaid ? pace_ : -pace_, std::max(pd.m_uBodyExp, pd.m_uXiuZhenExp));
  }

  // The array burns no more than the track that is farther from the cap can use.
  void burnStones() {
    DB_JLZ_D& array = *abode_.array;
    if (array.now_ls <= 0) return;
    const AbodeNumbers& table = abodeNumbers();
    const M_PData& pd = seat_.player();
    const double room = cultivation::capOf(pd) - std::min(pd.m_uBodyExp, pd.m_uXiuZhenExp);
    const double stones = std::min({array.now_ls, double(array.jlz_lv) * table.stonesPerHour,
                                    room / table.experiencePerStone});
    if (stones <= 0) return;
    array.now_ls -= stones;
    const double gain = stones * table.experiencePerStone;
    seat_.giveExperience(JJEnum::炼体, gain, Tell::Silent);
    seat_.giveExperience(JJEnum::修真, gain, Tell::Silent);
    abode_.arrayGain += gain;
  }

  Seat& seat_;
  Abode& abode_;
  DB_Free4MapRes& res_;
  WS_SLM_GetDF_ResRC& report_;
  const Text card_;
  const bool hasSect_;
  const double pace_;
};

// Whole stones go to the bag; the fraction waits for the next hours.
void handOutStones(Seat& seat, DB_Free4MapRes& res) {
  const double stones = std::floor(res.dic_res.get(SLM_CS::kStones));
  if (stones <= 0) return;
  res.dic_res[SLM_CS::kStones] -= stones;
  seat.give(SLM_CS::kStones, stones, {.tell = Tell::Quiet});
}

void settleAbode(Seat& seat, Abode& abode) {
  const int settledAt = abode.res->GetOne4FlushT(SLM_CS::kProductionClock);
  const int due = (now() - settledAt) / kHour;
  // A descendant's abode stops with his game, or it would pay his ancestor for ever.
  if (due > 0 && worldRateOf(seat) > 0) {
    const Seat own(seat.id(), seat.kind());
    const Ptr<MapSL_JunTuan> before = G_Fun::Copy(abode.legion);
    AbodeHours hours(seat, abode);
    for (int i = 1; i <= due; ++i) hours.run(settledAt + i * kHour);
    abode.report->add_lq += auraOf(seat, *abode.legion) - auraOf(seat, *before);
    handOutStones(seat, *abode.res);
  }
  finishUpgrades(abode, now());
}

}  // namespace

const AbodeNumbers& abodeNumbers() { return numbers<AbodeNumbers>("abode"); }

Abode& abodeOf(Seat& seat) {
  if (seat.kind() == SaveDataE::Free_JuQing) refuse("这里没有你的洞府。");
  Abode& abode = seat.record<Abode>();
  if (!abode.res) {
    abode.res = G_Fun::DeepCopy(abodeNumbers().start);
    setClocks(abode, now());
  }
  settleAbode(seat, abode);
  return abode;
}

Abode* existingAbodeOf(Seat& seat) { return seat.record<Abode>().res ? &abodeOf(seat) : nullptr; }

void settle(Seat& seat) { existingAbodeOf(seat); }

void finishUpgrades(Abode& abode, int time) {
  for (const auto& [cell, building] : abode.res->dic_building) {
    const auto row = building->upT != 0 ? GenerateMap::GI().getD(building->name) : nullptr;
    if (!row || row->secondsLeft(*building, time) > 0) continue;
    ++building->lv;
    building->upT = 0;
  }
  abode.array->jlz_lv = abode.res->getBuildingSumLV(kArrayBuilding);
}

// The table begins with the farms, so they lose their workers last.
void releaseMissingWorkers(DB_Free4MapRes& res) {
  if (res.getKongXian() >= 0) return;
  List<Ptr<GenerateMapOne>> kinds = GenerateMap::GI().getFeiPeiList();
  kinds.reverse();
  for (const Ptr<GenerateMapOne>& kind : kinds) {
    const int leaving = std::min(res.getPopNum(kind->tag), -res.getKongXian());
    if (leaving > 0) res.dic_pop[kind->tag] -= leaving;
  }
}

Dic<Text, int> capsOf(Seat& seat, const DB_Free4MapRes& res) {
  return SLM_CS::getResMax(res.dic_building, cards::kindOf(seat), res.getAddResFix());
}

int auraOf(Seat& seat, const MapSL_JunTuan& legion) {
  if (legion.dicJunTuan.empty()) return 0;
  const Seat own(seat.id(), seat.kind());
  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(seat.save().m_oPlayer, true);
  return legion.getBattleLQ(MapSL_JunTuan::getBRD_HP(*fighter));
}

}  // namespace server::abode

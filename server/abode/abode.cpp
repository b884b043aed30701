// The cave abode: its map, workers, buildings, research and spirit array.
#include "server/abode/abode.h"

#include <algorithm>
#include <utility>

#include "base/type_of.h"
#include "core/copy.h"
#include "core/tools.h"
#include "data/mirror.h"
#include "faction/rules/abode_tables.h"
#include "faction/rules/slm_cs.h"
#include "server/abode/abode_state.h"
#include "server/goods/bag.h"
#include "server/persons/cultivation.h"
#include "server/trials/trials.h"

namespace server::abode {
namespace {

constexpr const char* kAbodeTrial = "1002";

// The map has no persons: the client adds the four entries that it handles itself.
void enterAbode(Call& c, trials::Run& run) {
  abodeOf(c);
  run.maps.set(run.id, G_Fun::deepCopyOf(numbers<GenMapSaveGo>("abode_map")).as<GenMapSaveGo>());
}

WS_SLM_GetDF_InfoRC describeAbode(Call& c, const WS_SLM_GetDF_InfoC& ask) {
  const Abode& abode = abodeOf(c);
  WS_SLM_GetDF_InfoRC reply;
  reply.m_oRes = abode.res;
  if (ask.is_need_jlz) reply.m_oJLZ_D = abode.array;
  if (ask.is_need_jt) reply.m_oJT_D = abode.legion;
  return reply;
}

// Every entry into the game asks for it, also that of somebody who has no abode yet.
Ptr<WS_SLM_GetDF_ResRC> handOverReport(Call& c) {
  Abode* abode = existingAbodeOf(c);
  if (!abode) return New;
  return std::exchange(abode->report, make<WS_SLM_GetDF_ResRC>());
}

void assignWorkers(Call& c, const WS_SLM_FeiPei_PopC& ask) {
  DB_Free4MapRes& res = *abodeOf(c).res;
  for (const auto& [tag, people] : ask.dic) {
    const Ptr<GenerateMapOne> kind = GenerateMap::GI().getD(tag);
    if (!kind || !kind->is_fei_pei) refuse(kBadRequest);
  }
  if (const Text why = SLM_CS::getFeiPeiResult(capsOf(c, res), res, ask.dic)) refuse(why);
  res.dic_pop = ask.dic ? ask.dic.copy() : Dic<Text, int>(New);
}

void takeStock(DB_Free4MapRes& res, const Text& key, double amount) {
  if (res.GetOne4ResD(key) < amount) refuse(key + "不足。");
  res.AddOne4ResD(key, -amount);
}

const GenerateMapOne& upgradableKind(const Text& tag) {
  const Ptr<GenerateMapOne> kind = tag ? GenerateMap::GI().getD(tag) : nullptr;
  if (!kind || !kind->is_up) refuse("没有这种建筑。");
  return *kind;
}

WS_SLM_Up_BuidingRC startUpgrade(Call& c, const WS_SLM_Up_BuidingC& ask) {
  const GenerateMapOne& kind = upgradableKind(ask.n);
  WS_SLM_Up_BuidingRC reply;
  reply.m_oRes = abodeOf(c).res;
  DB_Free4MapRes& res = *reply.m_oRes;
  if (res.getUpIngBuiding(kind.tag)) refuse("该建筑正在升级。");
  const Ptr<MapResBuilding> building = res.getMinBuiding(kind.tag);
  if (!building || kind.isMax(building->lv)) refuse("该建筑已经满级");
  for (const auto& [key, amount] : kind.upgradeCosts(building->lv)) {
    if (DB_Free4MapRes::isStock(key)) takeStock(res, key, amount);
    else if (key == SLM_CS::kStones) bag::takeStonesBoundFirst(c, amount);
    else c.take(key, amount);
  }
  building->upT = now();
  c.report("洞府升级", 1, kind.tag);
  return reply;
}

WS_SLM_Up_QuickRC speedUpUpgrade(Call& c, const WS_SLM_Up_QuickC& ask) {
  const GenerateMapOne& kind = upgradableKind(ask.n);
  const bool isPayable = ask.num >= 1 && (ask.type == "仙玉" || ask.type == "行动力");
  if (!ask.isPre && !isPayable) refuse(kBadRequest);
  Abode& abode = abodeOf(c);
  WS_SLM_Up_QuickRC reply;
  const Ptr<MapResBuilding> building = abode.res->getUpIngBuiding(kind.tag);
  if (building && !ask.isPre) {
    const int hours = std::min(ask.num, (kind.secondsLeft(*building, now()) + kHour - 1) / kHour);
    c.take(ask.type, hours);
    reply.subT = hours * kHour;
    building->upT -= reply.subT;
    finishUpgrades(abode, now());
  }
  reply.nowT = now();
  reply.xy_num = c.jade();
  reply.m_oRes = abode.res;
  return reply;
}

WS_SLM_ResearchRC learnResearch(Call& c, const WS_SLM_ResearchC& ask) {
  WS_SLM_ResearchRC reply;
  reply.res = abodeOf(c).res;
  const int price = ask.n ? SLM_CS::getResearchNeedV(ask.n, *reply.res) : 0;
  if (price == 0) refuse("没有这门学问。");
  if (price < 0) refuse("这门学问已经满级。");
  takeStock(*reply.res, SLM_CS::kInsight, price);
  ++reply.res->dic_research.need(ask.n);
  c.report("研究", 1, ask.n);
  return reply;
}

WS_SLM_JLZ_GetRC describeArray(Call& c) {
  WS_SLM_JLZ_GetRC reply;
  reply.ls_d = abodeOf(c).array;
  reply.oneExp_ls = abodeNumbers().experiencePerStone;
  reply.max_dayls = kDay / kHour * abodeNumbers().stonesPerHour * reply.ls_d->jlz_lv;
  return reply;
}

void feedArray(Call& c, const WS_SLM_JLZ_AddLsC& ask) {
  if (ask.ls < 1) refuse("至少要投入1个灵石。");
  DB_JLZ_D& array = *abodeOf(c).array;
  bag::takeStonesBoundFirst(c, ask.ls);
  array.now_ls += ask.ls;
}

void nameArrayGain(Call& c, WS_FreeGetPD_BaseRC& reply) {
  Abode* abode = existingAbodeOf(c);
  if (!abode) return;
  reply.add4JLZ = std::exchange(abode->arrayGain, 0);
  reply.b = c.player().m_uBodyExp;
  reply.x = c.player().m_uXiuZhenExp;
}

// The client learns of the array's gain only with the next 406.
void allowForArrayGain(Seat& seat, Mirror& mirror) {
  for (const char* track : {Mirror::kBodyExp, Mirror::kCultivationExp}) {
    mirror.slack.need(track) += seat.record<Abode>().arrayGain;
  }
}

const Feature kAbode("abode", [] {
  trials::addKind({.name = "abode",
                   .owns = [](const Text& id) { return id == kAbodeTrial; },
                   .begin = enterAbode,
                   .skipsCheckCode = true});
  on(kSLM_GetDF_Info, describeAbode);
  on(kSLM_GetDF_Res, handOverReport);
  on(kSLM_FeiPei_Pop, assignWorkers);
  on(kSLM_Up_Buiding, startUpgrade);
  on(kSLM_Up_Quick, speedUpUpgrade);
  on(kSLM_Research, learnResearch);
  on(kSLM_JLZ_Get, describeArray);
  on(kSLM_JLZ_AddLs, feedArray);
  hooks::describeGrowth.add(nameArrayGain);
  hooks::describeMirror.add(allowForArrayGain);

  // `server abode-stock 木材 4000` adds to a stock, also beyond its cap.
  onTestOrder("abode-stock", [](Account& account, const Text& rest) {
    const List<Text> words = split(rest, " ");
    Seat seat(account.id());
    abodeOf(seat).res->AddOne4ResD(words[0], G_Fun::String2Int(words[1]));
    return Text();
  });
});

}  // namespace

void addStock(Seat& seat, const Text& key, double amount) {
  DB_Free4MapRes& res = *abodeOf(seat).res;
  res.AddOne4ResD(key, amount, capsOf(seat, res));
}

}  // namespace server::abode

#include "faction/rules/slm_cs.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "base/number.h"
#include "core/tools.h"
#include "faction/rules/abode_tables.h"

namespace SLM_CS {
namespace {

// A resource that doesn't cover the upkeep.
struct MapUnHaveRes {
  Text sub_k;
  double sub_num = 0;  // hours that it leaves uncovered
};

constexpr double kStarvingInAnHour = 0.1f;

// A clock that has never been set starts now.
float hoursOnClock(DB_Free4MapRes& res, const char* clock, int target_t, bool isAdd) {
  if (res.GetOne4FlushT(clock) == 0) res.SetOne4FlushT(clock, G_Fun::getNowTimeInt());
  const float hours = getPassD(target_t, res.GetOne4FlushT(clock));
  if (isAdd) res.SetOne4FlushT(clock, G_Fun::getNowTimeInt());
  return hours;
}

}  // namespace

float getPassD(int target_t, int flushT) {
  const int64_t seconds = target_t != 0 ? target_t : int64_t(G_Fun::getNowTimeInt()) - flushT;
  return std::max(0.0f, float(seconds) / 3600);
}

void AddRes(Changes& dic_add, int target_t, DB_Free4MapRes& res_d, bool isAdd, const Text& ka_s,
            const MapAddResFix& fix) {
  const double hours = hoursOnClock(res_d, kProductionClock, target_t, isAdd);
  Dic<Text, int> unplaced = res_d.dic_pop.copy();
  for (const auto& [cell, building] : res_d.dic_building) {
    const Ptr<GenerateMapOne> row = GenerateMap::GI().getD(building->name);
    if (!row) continue;
    double lv = building->lv;
    if (row->is_fei_pei) {
      int& people = unplaced.need(building->name);
      const int workers = std::min(people, std::max(0, toInt(lv * getOneBuildingPop)));
      people -= workers;
      lv = double(workers) / getOneBuildingPop;
    }
    if (lv == 0) continue;
    for (int i = 0; i < row->add_k.count(); ++i) {
      const double amount = row->isCap(i) ? 0 : row->getAddV(lv, i, ka_s, fix) * hours;
      if (amount > 0) AddResDic(row->add_k[i], amount, dic_add, building->name);
    }
  }
}

void SubRes(Changes& dic_add, int target_t, DB_Free4MapRes& res_d, bool isAdd) {
  const Ptr<SLM_CostOne> row = SLM_Cost::GI().m_oData->name_data.get(kPeople);
  if (!row) return;
  const double hours = hoursOnClock(res_d, kUpkeepClock, target_t, isAdd);
  const double people = res_d.GetOne4ResD(kPeople);
  MapUnHaveRes worst;
  for (int i = 0; i < row->sub_k.count(); ++i) {
    const double rate = row->sub_v.get(i), use = people * -(rate * hours);
    AddResDic(row->sub_k[i], use, dic_add, kPeople);
    const double left = use + res_d.GetOne4ResD(row->sub_k[i]);
    const double uncovered = left < 0 ? std::abs(left / (people * -rate)) : 0;
    if (uncovered > worst.sub_num) worst = {row->sub_k[i], uncovered};
  }
  if (!worst.sub_k) return;
  AddResDic(kPeople, people * (std::min(worst.sub_num, 1.0) * -kStarvingInAnHour), dic_add,
            worst.sub_k + "不足");
}

void AddResDic(const Text& add_k, double add_n, Changes& dic_add, const Text& from) {
  const Ptr<MapAddRes>& change = dic_add.need(add_k).add(New);
  change->k = add_k;
  change->v = add_n;
  change->from = from;
}

void getResDicList2Dic(const Changes& dic_list, Merged& dic) {
  for (const auto& [key, changes] : dic_list) {
    for (const Ptr<MapAddRes>& change : changes) {
      if (!change) continue;
      Ptr<MapAddRes>& sum = dic.need(key);
      if (!sum) {
        sum = New;
        sum->k = change->k;
        sum->from = "";
      }
      sum->v += change->v;
    }
  }
}

Merged HeBingResDic(const Changes& dic1, const Changes& dic2) {
  Merged merged = New;
  getResDicList2Dic(dic1, merged);
  getResDicList2Dic(dic2, merged);
  return merged;
}

Changes HeBingResDicList(const Changes& dic1, const Changes& dic2) {
  Changes sums = New;
  for (const auto& [key, sum] : HeBingResDic(dic1, dic2)) sums.set(key, {sum});
  return sums;
}

void PrintAddDic(const Changes& dic_add, const Text& pre_s) {
  logInfo(pre_s);
  for (const auto& [key, changes] : dic_add) {
    for (const auto& one : changes) logInfo(format("{0} {1} from = {2}", key, one->v, one->from));
  }
}

Dic<Text, int> getResMax(const Dic<Text, Ptr<MapResBuilding>>& dic_building, const Text& ka_s,
                         const MapAddResFix& fix) {
  Dic<Text, int> caps = New;
  caps.set(kPeopleCap, 0);
  for (const auto& [cell, building] : dic_building) {
    const Ptr<GenerateMapOne> row = GenerateMap::GI().getD(building->name);
    for (int i = 0; row && i < row->add_k.count(); ++i) {
      const double more = row->isCap(i) ? std::trunc(row->getAddV(building->lv, i, ka_s, fix))
                                        : double(building->lv) * getOneBuildingPop;
      int& cap = caps.need(row->isCap(i) ? row->add_k[i] : building->name + kPeopleCap);
      cap = toInt(cap + more);
    }
  }
  return caps;
}

Text getFeiPeiResult(const Dic<Text, int>& max_dic, const DB_Free4MapRes& res,
                     const Dic<Text, int>& new_pop_dic) {
  int64_t sum = 0;
  for (const auto& [tag, people] : new_pop_dic) {
    if (max_dic.get(tag + kPeopleCap) < people) return "容纳人数不足，需升级建筑";
    if (people < 0) return "人口不能少于0";
    sum += people;
  }
  if (toInt(res.GetOne4ResD(kPeople)) < sum) return "不能超出总人口上限";
  return {};
}

int getResearchNeedV(const Text& s, const DB_Free4MapRes& res) {
  const Ptr<SLM_ResearchOne> row = SLM_Research::GI().getD(s);
  if (!row) return 0;
  const int need = row->need_v.get(res.dic_research.get(s));
  return need == 0 ? -1 : need;
}

}  // namespace SLM_CS

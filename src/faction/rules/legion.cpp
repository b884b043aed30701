// The operations of the abode's legion.
#include <algorithm>

#include "base/number.h"
#include "battle/rules/battle_ai.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/tools.h"
#include "data/m_pdata.h"
#include "faction/rules/abode_records.h"
#include "faction/rules/slm_cs.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

int majorRealmOfGroup(const MapSL_JunTuanOne& group) {
  return XiuLianJingJie::GI()->getSubJJ4Idx(group.idx)->JJ_Idx;
}

int healthOfDisciple(double progress) {
  const Ptr<M_PData> disciple = New;
  disciple->m_uBodyExp = disciple->m_uXiuZhenExp = progress;
  return Calculate::getHP(*disciple);
}

}  // namespace

void Sum_AVG_D::Add(double addedAvg, int addedNum) {
  const double sum = getSum() + addedAvg * addedNum;
  num += addedNum;
  avg = num == 0 ? 0 : sum / num;
}

bool Sum_AVG_D::Sub(int n) {
  num = std::max(0, num - n);
  return num == 0;
}

int MapSL_JunTuan::getSumNum() const {
  double sum = 0;
  for (const auto& [key, group] : dicJunTuan) sum += group->num;
  return toInt(sum);
}

double MapSL_JunTuan::getSum() const {
  double sum = 0;
  for (const auto& [key, group] : dicJunTuan) sum += group->getSum();
  return sum;
}

double MapSL_JunTuan::getSumAvg() const { return getSumNum() == 0 ? 0 : getSum() / getSumNum(); }

Dic<Text, int> MapSL_JunTuan::getBigJJ_Num() const {
  Dic<Text, int> counts = New;
  for (const auto& [key, group] : dicJunTuan) {
    int& count = counts.need(toText(majorRealmOfGroup(*group)));
    count = toInt(double(count) + group->num);
  }
  return counts;
}

List<Ptr<MapSL_JunTuanOne>> MapSL_JunTuan::getList4JJ(int jj_idx) const {
  List<Ptr<MapSL_JunTuanOne>> groups = dicJunTuan.values();
  groups.removeIf([&](const auto& group) { return majorRealmOfGroup(*group) != jj_idx; });
  return groups;
}

double MapSL_JunTuan::getSumCostLs4Hour() const {
  double aDay = 0;
  for (const auto& [key, group] : dicJunTuan) {
    aDay += per_idx_cost_ls_rate * float(int64_t(group->idx) * group->num);
  }
  return aDay / 24;
}

int MapSL_JunTuan::getBattleLQ(int sumHP) const {
  float share = 0;
  double base = 0;
  for (const auto& [key, group] : dicJunTuan) {
    share += per_idx_battle_lq_rate * float(group->idx) * float(group->num);
    base += double(std::max(5, healthOfDisciple(group->avg) / 20)) * group->num;
  }
  return toInt(float(base) + share * float(sumHP));
}

int MapSL_JunTuan::getBRD_HP(const BattleRoleData& v) {
  return toInt(float(v.max_hp) + Battle_CS::getBRD_AvgNG_Rate(v) * float(v.max_mp));
}

int MapSL_JunTuan::getCanZhaoShouNum(const DB_Free4MapRes& res, const Text& ka_s,
                                     const MapSL_JunTuan& jt) {
  const int cap = res.getMax4Buiding(SLM_CS::kPeopleCap, ka_s, res.getAddResFix());
  return std::min(toInt(double(cap / 3) - jt.getSumNum()), res.getKongXian());
}

void MapSL_JunTuan::AddGroup(double avg, int num) {
  const int idx = XiuLianJingJie::GI()->getSubJJ_D_4Exp(toInt(avg))->sub_jj;
  if (flushExpT == 0) flushExpT = G_Fun::getNowTimeInt();
  if (const Ptr<MapSL_JunTuanOne> group = dicJunTuan.get(toText(idx))) return group->Add(avg, num);
  List<Ptr<MapSL_JunTuanOne>> groups = dicJunTuan.values();
  const Ptr<MapSL_JunTuanOne> added = groups.add(New);
  added->idx = idx;
  added->avg = avg;
  added->num = num;
  groups.sort([](const auto& a, const auto& b) { return a->idx < b->idx; });
  dicJunTuan = New;
  for (const Ptr<MapSL_JunTuanOne>& group : groups) dicJunTuan.set(toText(group->idx), group);
}

void MapSL_JunTuan::SubGroup(int idx, int num) {
  const Ptr<MapSL_JunTuanOne> group = dicJunTuan.get(toText(idx));
  if (group && group->Sub(num)) dicJunTuan.remove(toText(idx));
}

void MapSL_JunTuan::AddExp(double exp, double most) {
  List<Ptr<MapSL_JunTuanOne>> moving = New;
  for (const auto& [key, group] : dicJunTuan) {
    group->avg = std::clamp(group->avg + exp, 0.0, std::max({most, group->avg, 0.0}));
    const Ptr<JingJieOneData> realm = XiuLianJingJie::GI()->getSubJJ4Idx(group->idx);
    if (group->avg < realm->from || group->avg >= realm->to) moving.add(group);
  }
  // All leave before any arrives, so that nobody merges into a group that is moving itself.
  for (const Ptr<MapSL_JunTuanOne>& group : moving) dicJunTuan.remove(toText(group->idx));
  for (const Ptr<MapSL_JunTuanOne>& group : moving) AddGroup(group->avg, group->num);
}

bool MapSL_JunTuan::isFlushFirstT() const {
  return !G_Fun::isSameDay4Int(flushFirstT, G_Fun::getNowTimeInt());
}

Ptr<Sub4ZhanShunRC> MapSL_JunTuan::Sub4ZhanShun(int zs) {
  const Ptr<Sub4ZhanShunRC> losses = New;
  if (isFlushFirstT()) {
    flushFirstT = G_Fun::getNowTimeInt();
    losses->type = 1;
    return losses;
  }
  if (zs < 1 || zs > 100) return losses;
  for (const Ptr<MapSL_JunTuanOne>& group : dicJunTuan.values()) {
    const int draws = toInt(float(zs) / 100 * float(group->num));
    const int risk = std::clamp(30 - 2 * group->idx, 2, 30);
    int dead = 0;
    for (int i = 0; i < draws; ++i) dead += chance::next(1, 101) <= risk;
    if (dead == 0) continue;
    losses->dic_sub.set(toText(group->idx), dead);
    SubGroup(group->idx, dead);
  }
  return losses;
}

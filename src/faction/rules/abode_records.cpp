#include "faction/rules/abode_records.h"

#include "base/number.h"
#include "data/manage_save.h"
#include "data/mirror.h"
#include "data/pd_sd.h"
#include "faction/rules/abode_tables.h"
#include "faction/rules/slm_cs.h"

namespace {

const bool mirrorsSubordinates = Mirror::extensions.add([](Mirror& mirror) {
  for (const Ptr<PD_SD>& person : ManageSave::GI()->getPDByE(PD_SD_E::PD_SL, true)) {
    mirror.texts.set("post of " + person->n, person->sl_building);
    mirror.numbers.set("end of life of " + person->n, person->m_o_SL_D->shou_ming);
  }
});

}  // namespace

void MapAddResFix::AddRateOrNum(const Text& key, int add_num, int add_rate) {
  MapAddResFixOne& one = dic.need(key);
  one.n = key;
  one.add_num = toInt(double(one.add_num) + add_num);
  one.add_rate = toInt(double(one.add_rate) + add_rate);
}

void MapAddResFix::AddOne(const Text& name, int lv) {
  const Ptr<SLM_ResearchOne> row = SLM_Research::GI().getD(name);
  if (!row) return;
  for (int i = 0; i < row->add_k_per_lv.count(); ++i) {
    const int gain = toInt(double(lv) * row->add_v_per_lv.get(i));
    const int kind = row->add_type_per_lv.get(i);
    AddRateOrNum(row->add_k_per_lv[i], kind == SLM_ResearchOne::kFlat ? gain : 0,
                 kind == SLM_ResearchOne::kPercent ? gain : 0);
  }
}

MapAddResFix DB_Free4MapRes::getAddResFix() const {
  MapAddResFix fix;
  for (const auto& [tag, postings] : dic_pd) {
    const Ptr<GenerateMapOne> row = GenerateMap::GI().getD(tag);
    if (!row) continue;
    for (const Text& key : row->add_k) {
      for (const auto& [name, posting] : postings) {
        const int rate = posting ? getAddResFix4PD_One(posting->add_v) : 0;
        if (rate != 0) fix.AddRateOrNum(key, 0, rate);
      }
    }
  }
  for (const auto& [name, lv] : dic_research) fix.AddOne(name, lv);
  return fix;
}

PD_EffectD DB_Free4MapRes::getPD_EffectV(const Text& build, const PD_SL_D& skills) {
  const Ptr<GenerateMapOne> row = GenerateMap::GI().getD(build);
  if (!row || row->effect_pd_skill.empty()) return {};
  return {row->effect_pd_skill, skills.getNum(row->effect_pd_skill)};
}

Ptr<MapResBuilding> DB_Free4MapRes::getMinBuiding(const Text& tag) const {
  constexpr int kLastLevel = 10;
  Ptr<MapResBuilding> lowest;
  for (const auto& [cell, one] : dic_building) {
    if (one->name == tag && one->lv < (lowest ? lowest->lv : kLastLevel)) lowest = one;
  }
  return lowest;
}

Ptr<MapResBuilding> DB_Free4MapRes::getUpIngBuiding(const Text& tag) const {
  for (const auto& [cell, one] : dic_building) {
    if (one->name == tag && one->upT != 0) return one;
  }
  return nullptr;
}

int DB_Free4MapRes::getBuildingSumLV(const Text& tag) const {
  double sum = 0;
  for (const auto& [cell, one] : dic_building) {
    if (one->name == tag) sum += one->lv;
  }
  return toInt(sum);
}

int DB_Free4MapRes::getMax4Buiding(const Text& key, const Text& ka_s,
                                   const MapAddResFix& fix) const {
  return SLM_CS::getResMax(dic_building, ka_s, fix).get(key);
}

int DB_Free4MapRes::getSumPop() const {
  double sum = 0;
  for (const auto& [tag, people] : dic_pop) sum += people;
  return toInt(sum);
}

int DB_Free4MapRes::getKongXian() const {
  return toInt(double(toInt(GetOne4ResD(SLM_CS::kPeople))) - getSumPop());
}

bool DB_Free4MapRes::isStock(const Text& k) {
  return k == "人口" || k == "粮食" || k == "矿物" || k == "木材" || k == "宗门任务" ||
         k == "天衍值";
}

int DB_Free4MapRes::AddOne4ResD(const Text& k, double d, const Dic<Text, int>& caps) {
  if (!isStock(k)) return 0;
  double& stock = dic_res.need(k);
  stock += d;
  if (stock < 0) {
    stock = 0;
    return -1;
  }
  const int* cap = caps.empty() ? nullptr : caps.find(k + SLM_CS::kCap);
  if (!cap || stock <= *cap) return 0;
  stock = *cap;
  return 1;
}

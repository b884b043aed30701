#include "faction/rules/abode_tables.h"

#include <algorithm>

#include "base/log.h"
#include "base/number.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "world/rules/explore_pos.h"

namespace {

template <class A, class B>
bool areParallel(const List<A>& a, const List<B>& b) {
  return a.isNone() == b.isNone() && a.count() == b.count();
}

void reportUneven(const char* lists) {
  logError(format("G_Fun.CompareListNum({0}) == false", lists));
}

// Reads a table and checks its rows.
template <class Table, class Row>
Ptr<Table> loadAbodeTable(const Text& file, Text Row::*key) {
  const Ptr<Table> table = G_Fun::loadTable<Table>(file, key);
  for (const auto& [id, row] : table->data) row->init();
  return table;
}

}  // namespace

void GenerateMapOne::init() const {
  if (!areParallel(add_k, add_v)) reportUneven("add_k, add_v");
  if (!areParallel(add_lv_v, add_v)) reportUneven("add_lv_v, add_v");
  const int up_num = int(!up_list_v1.isNone()) + int(!up_list_v2.isNone());
  if (up_k && up_k.count() != up_num) reportUneven("up_num, up_k");
  if (!areParallel(up_list_v1, up_list_v2)) reportUneven("up_list_v1, up_list_v2");
  if (!areParallel(up_list_v1, up_time)) reportUneven("up_list_v1, up_time");
}

double GenerateMapOne::withBonuses(double base, int idx, const Text& ka_s,
                                   const MapAddResFix& fix) const {
  if (const MapAddResFixOne* bonus = fix.dic.find(add_k[idx])) {
    base = (base + bonus->add_num) * (1 + float(bonus->add_rate) / 100);
  }
  const double card = ka_s == "月卡" ? yk_rate : ka_s == "年卡" ? nk_rate : 0;
  return card == 0 ? base : base * card;
}

double GenerateMapOne::getAddV(double lv, int idx, const Text& ka_s,
                               const MapAddResFix& fix) const {
  return withBonuses(add_v[idx] + (lv - 1) * add_lv_v[idx], idx, ka_s, fix);
}

double GenerateMapOne::getLV_AddV(int idx, const Text& ka_s, const MapAddResFix& fix) const {
  return withBonuses(add_lv_v[idx], idx, ka_s, fix);
}

Text GenerateMapOne::yieldLines(const Text& ka_s, const MapAddResFix& fix) const {
  Text lines = "";
  for (int i = 0; i < add_k.count(); ++i) {
    lines += format("{0}:{1}+({2:N1}/级)\n", add_k[i],
                    G_Fun::StringNumToLength2(getAddV(1, i, ka_s, fix)), getLV_AddV(i, ka_s, fix));
  }
  return lines;
}

Dic<Text, double> GenerateMapOne::upgradeCosts(int lv) const {
  Dic<Text, double> costs = New;
  for (int i = 0; i < up_k.count(); ++i) costs.need(up_k[i]) += getUpV(lv, i);
  return costs;
}

int GenerateMapOne::secondsLeft(const MapResBuilding& building, int time) const {
  return std::max(0, toInt(double(building.upT) + upgradeSeconds(building.lv) - time));
}

GenerateMap& GenerateMap::GI() {
  static GenerateMap one;
  return one;
}

void GenerateMap::Init() {
  if (!m_oData->data.empty()) return;
  m_oData = loadAbodeTable<GenerateMapD>("/General/config_generate_map.json", &GenerateMapOne::tag);
  if (const Ptr<GenerateMapOne> row = getD("问仙楼")) {
    row->explain += "月卡和年卡玩家加成分别为2、3倍。";
  }
}

List<Ptr<GenerateMapOne>> GenerateMap::getUpList() const {
  List<Ptr<GenerateMapOne>> rows = m_oData->name_data.values();
  rows.removeIf([](const auto& row) { return !row->is_up; });
  return rows;
}

List<Ptr<GenerateMapOne>> GenerateMap::getFeiPeiList() const {
  List<Ptr<GenerateMapOne>> rows = m_oData->name_data.values();
  rows.removeIf([](const auto& row) { return !row->is_fei_pei; });
  return rows;
}

double GenerateMap::getOneHourAdd(const Text& n) const {
  for (const auto& [tag, row] : m_oData->name_data) {
    if (const int idx = row->add_k.indexOf(n); idx >= 0) return row->add_v.get(idx);
  }
  return 0;
}

void GenerateMap::AddToExp_D(const Text& id, const Text& n, ExplorePosC_D& exp_d, int x, int y) {
  const Ptr<ExplorePosC_One_D> entry = New;
  entry->name = n;
  entry->id = id;
  entry->pos = {x, y};
  entry->isRemove = entry->isMultiple = true;
  exp_d.data.add(id, entry);
}

void SLM_CostOne::init() const {
  if (!areParallel(sub_k, sub_v)) reportUneven("sub_k, sub_v");
}

SLM_Cost& SLM_Cost::GI() {
  static SLM_Cost one;
  return one;
}

void SLM_Cost::Init() {
  if (!m_oData->data.empty()) return;
  m_oData = loadAbodeTable<SLM_CostD>("/General/config_map_cost.json", &SLM_CostOne::name);
}

void SLM_ResearchOne::init() {
  if (explain) explain = explain.replace("'", "\"");
  if (!areParallel(add_v_per_lv, add_k_per_lv) || !areParallel(add_v_per_lv, add_type_per_lv)) {
    logError("SLM_ResearchOne init");
  }
}

Text SLM_ResearchOne::getShowS() const {
  Text lines = "";
  for (int i = 0; i < add_k_per_lv.count(); ++i) {
    const int kind = add_type_per_lv.get(i);
    const char* gain = kind == kPercent ? "+{0}%" : kind == kFlat ? "+{0}" : "";
    if (i > 0) lines += "\n";
    lines += add_k_per_lv[i] + format(gain, add_v_per_lv.get(i)) + " / 级";
  }
  return lines;
}

SLM_Research& SLM_Research::GI() {
  static SLM_Research one;
  return one;
}

void SLM_Research::Init() {
  if (!m_oData->data.empty()) return;
  m_oData =
      loadAbodeTable<SLM_ResearchD>("/General/config_map_research.json", &SLM_ResearchOne::name);
  for (const auto& [name, row] : m_oData->name_data) {
    m_oData->type_list_data.need(row->type).add(row);
  }
}

#include "data/cheng_hao_data.h"

#include "community/rules/total_rank.h"
#include "data/game_data_load.h"

bool ChengHaoOne::isIn(const Text& k, const Text& v) const {
  for (int i = 0; i < get_k.count() && i < get_v.count(); ++i) {
    if (get_k[i] == k && get_v[i] == v) return true;
  }
  return false;
}

Ptr<ChengHaoData> ChengHaoData::GI() {
  static Ptr<ChengHaoData> one = New;
  return one;
}

void ChengHaoData::Init() {
  m_oData = G_Fun::loadTable<ChengHaoD>("/General/config_chenghao.json", &ChengHaoOne::name);
  for (const auto& [id, group] : TotalRank::GI().getD()) {
    addContest(group->name, group->idx, group->end_idx);
  }
}

void ChengHaoData::addContest(const Text& group, int idx, int end_idx) {
  for (int place = 2; place <= end_idx; ++place) {
    Ptr<ChengHaoOne> title = New;
    title->name = format("{0}No.{1}", group, place);
    title->explain =
        format("在虚空之巅【{0}】分组中获得第{1}名可获得【{0}No.{1}】 称号。", group, place);
    title->get_k = {"跨服战"};
    title->get_v = {toText(idx) + "-" + place};
    title->keep_day = 7;
    m_oData->name_data.add(title->name, title);
  }
}

Ptr<ChengHaoOne> ChengHaoData::getD4KV(const Text& k, const Text& v) const {
  for (const auto& [name, title] : m_oData->name_data) {
    if (title->isIn(k, v)) return title;
  }
  return {};
}

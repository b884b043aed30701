#include "promo/rules/lei_chong_data.h"

#include "core/tools.h"
#include "data/game_data_load.h"

double LeiChongDataOneD::getV(const Text& name) const {
  if (!dic.has(name)) return 1;
  const LeiChongDataShowOneD line = dic.get(name);
  return line.num != 0 ? line.num : line.default_num;
}

Text LeiChongDataOneD::getShowS() const {
  Text text = "不显示底部广告\n";
  for (const auto& [name, line] : dic) {
    if (line.num == 0) continue;
    text += format("{1}:{0}{2} \n", G_Fun::StringNumToLength1(line.num), name, line.time_s);
  }
  return text;
}

LeiChongData& LeiChongData::GI() {
  static auto* one = new LeiChongData;
  return *one;
}

void LeiChongData::Init() {
  if (m_oData) return;
  m_oData = G_Fun::loadTable<LeiChongDataD>("/General/config_leichong.json");
  for (const auto& [id, row] : m_oData->data) {
    if (!m_oMaxD || row->to > m_oMaxD->to) m_oMaxD = row;
    const LeiChongDataShowOneD lines[] = {
        {privilege::kCultivation, row->exp_rate, "倍", 1},
        {privilege::kPointGrowth, row->xdl_rate, "倍", 1},
        {privilege::kPointCap, row->xdl_max, "倍", 1},
        {privilege::kDailyStones, row->daily_qiyushi, "个", 0},
        {privilege::kDailyScore, row->dayli_yj_score, "个", 0},
        {privilege::kCardClaims, row->yk_times, "次", 1},
        {privilege::kContribution, row->gx_rate, "倍", 1},
    };
    for (const LeiChongDataShowOneD& line : lines) row->dic.add(line.n, line);
  }
}

Ptr<LeiChongDataOneD> LeiChongData::getD(int total) const {
  if (total >= m_oMaxD->to) return m_oMaxD;
  Ptr<LeiChongDataOneD> reached;
  for (const auto& [id, row] : m_oData->data) {
    if (row->to <= total) reached = row;
  }
  return reached;
}

Ptr<LeiChongDataOneD> LeiChongData::getNextD(int level) const {
  Ptr<LeiChongDataOneD> next = m_oMaxD;
  for (const auto& [id, row] : m_oData->data) {
    if (row->lv == level + 1) next = row;
  }
  return next;
}

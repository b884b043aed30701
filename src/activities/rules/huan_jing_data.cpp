#include "activities/rules/huan_jing_data.h"

#include "base/number.h"
#include "core/tools.h"
#include "data/game_data_load.h"

bool HuanJingOneData::isPass(const List<Text>& choices) const {
  if (needCondi.empty() || isRand()) return true;
  for (const Text& condition : needCondi) {
    bool isComplete = true;
    for (const Text& needed : split(condition, "_")) isComplete &= choices.has(needed);
    if (isComplete) return true;
  }
  return false;
}

bool HuanJingOneData::judge(const List<Text>& choices, const List<int>& factors) const {
  float product = 1;
  for (const int factor : factors) product *= float(factor) / 100;
  const bool isLucky = factors.empty() || G_Fun::getIsRandIn(toInt(product * 100));
  return isLucky && isPass(choices);
}

void HuanJingData::Init() {
  m_oData = G_Fun::loadTable<HuanJingDataList>("/2/config_huanjing.json");
  for (const auto& [id, trial] : m_oData->data) m_oData->p_data.set(trial->part, trial);
}

Ptr<HuanJingOneData> HuanJingData::drawTrial(const Dic<Text, bool>& passed) const {
  constexpr int kFirstPart = 41, kLastPart = 47;
  List<Ptr<HuanJingOneData>> open = New;
  for (int part = kFirstPart; part < kLastPart; ++part) {
    const Ptr<HuanJingOneData> trial = getD(part);
    if (trial && !passed.has(trial->name)) open.add(trial);
  }
  return open.empty() ? getD(kLastPart) : G_Fun::getListRand(open);
}

#include "trade/rules/dormant/manage_market.h"

#include "base/number.h"
#include "persons/rules/manage_person.h"

void WorthData::setRate(int rate) {
  const float part = float(rate) / 100;
  XiuZhenWorth = toInt(part * float(XiuZhenWorth));
  JingShiWorth = toInt(part * float(JingShiWorth));
}

Ptr<ManageMarket> ManageMarket::GI() {
  static Ptr<ManageMarket> one = New;
  return one;
}

void ManageMarket::dayEnd() {
  updateInfo4Spar();
  updateGoodsWorth();
}

void ManageMarket::updateInfo4Spar() {
  double sum = 0;
  for (const auto& [id, person] : ManagePerson::GI()->getRunningPD()) sum += person->m_uSpar;
  m_uAllSpar = toInt(sum);
}

int ManageMarket::getSellUnitPrice(const Text& name, int addNum) const {
  const Ptr<goodsMarketData> line = m_dicGMD.get(name);
  const int64_t pieces = line ? int64_t(line->num) + addNum : 0;
  return pieces > 0 ? toInt(float(line->sumPrice / pieces) * 0.9f) : 0;
}

WorthData ManageMarket::getWorth4AnyOneThing(goodsEnum key, int value) const {
  switch (key) {
    case goodsEnum::地区排名: return {.JingShiWorth = 1000};
    case goodsEnum::境界: return {.XiuZhenWorth = value};
    case goodsEnum::晶石: return {.JingShiWorth = value};
    default: return {};
  }
}

WorthData ManageMarket::getWorth4AnyThing(goodsEnum key, int value, int type, int success) const {
  if (type == 1 || type == 2) return {};
  WorthData worth = getWorth4AnyOneThing(key, value);
  worth.setRate(success);
  return worth;
}

Ptr<ActionData> ManageMarket::getRankReward4JiaZu(const M_PData& pd) const {
  const Ptr<ActionData> reward = New;
  reward->key = goodsEnum::晶石;
  reward->value = 5 * pd.getJiaZu();
  return reward;
}

#include "faction/city_ma.h"

#include "base/number.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

namespace {

List<Ptr<ExploreCityPosD_One>> cities() {
  Ref<ExploreManage> map = ExploreManage::GI();
  const Ptr<ExploreCityPosD> table = map ? map->getCityPosD() : nullptr;
  return table ? table->PosData.values() : nullptr;
}

void reportIncome(int total) {
  const bool isFirst = TimeManage::GI().getTimeD()->getNum() == 61;
  ChatWindow::addText(UI_Fun::yellow,
                      Text("管家：启禀帮主，") +
                          (isFirst ? "从本月开始金钱显示将兑换成银两，兑换比例为1：1000，" : "") +
                          format("通过势力经营在本月收获 {0} 两白银。", total));
}

}  // namespace

CityMa& CityMa::GI() {
  static CityMa m_sCityMa;  // the program's
  return m_sCityMa;
}

Dic<Text, int> CityMa::GetPlayerCityAdd() const {
  const Text player = ManageSave::playerFaction();
  Dic<Text, int> out = New;
  for (const Ptr<ExploreCityPosD_One>& city : cities()) {
    for (const Text& owner : city->getApperatain()) {
      if (cityOwnerName(owner) == player) out.set(city->getPosS(), city->getAddMoney());
    }
  }
  return out;
}

int CityMa::GetPlayerCityAddSum(float rate) const {
  int sum = 0;
  for (const auto& [cell, income] : GetPlayerCityAdd()) sum += income;
  return toInt(float(sum) * rate);
}

void CityMa::DayEnd() {
  Dic<Text, int> totals = New;
  for (const Ptr<ExploreCityPosD_One>& city : cities()) {
    for (const Text& owner : city->getApperatain()) totals.need(owner) += city->getAddMoney();
  }
  for (const auto& [owner, total] : totals) {
    if (owner == ManageSave::kPlayerFaction) reportIncome(total);
    if (const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(owner, true, false, true)) {
      pd->saveTongQian(pd->m_uTongQian + double(total) * 1000);
    }
  }
}

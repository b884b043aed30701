#include "faction/city_m_ui_ma.h"

#include <algorithm>

#include "base/number.h"
#include "core/session.h"
#include "engine/clock.h"
#include "engine/template.h"
#include "faction/city_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/main_screen/state_panel.h"
#include "world/explore_manage.h"

namespace {

constexpr int kIncomeHourSeconds = 5, kIncomeDayHours = 24;
constexpr float kIncomeShareOfAnHour = 1.f / 17280;

const bool incomePanelYields = [] {
  CStateManage::opened.add([] {
    if (const Ref<CityM_UIMa> panel = CityM_UIMa::GI()) panel->Remove();
  });
  return true;
}();

int yearlyIncomeOfPlayer() { return CityMa::GI().GetPlayerCityAddSum(0.5f); }

}  // namespace

CityM_UIMa* ShowJinQianWin() {
  const Ref<ExploreManage> map = ExploreManage::GI();
  if (!map) return nullptr;
  Object* screen = spawn("faction/income", map->m_oNPCWin->parent());
  screen->setY(map->getNPC_PosY());
  CityM_UIMa& panel = screen->need<CityM_UIMa>();
  panel.init();
  return &panel;
}

void CityM_UIMa::init() {
  m_sCityM_UIMa = this;
  part_ = Session::m_uChapterPart;
  FlushUI();
}

void CityM_UIMa::onStart() { XiuLianUI_Ma::Close(); }

void CityM_UIMa::SetTime(int start, int now) {
  const int64_t seconds = std::max<int64_t>(int64_t(now) - start, 0);
  m_fSum = float(seconds % kIncomeHourSeconds) / kIncomeHourSeconds;
  m_uHour = int(seconds / kIncomeHourSeconds % kIncomeDayHours);
  earned_ = 0;
  m_oProSP->setValue(m_fSum);
  FlushUI();
}

void CityM_UIMa::onUpdate() {
  if (!ManagePerson::GI()->m_oPlayerPD || Session::m_uChapterPart != part_) return Remove();
  m_fSum += gameClock::realDelta() / kIncomeHourSeconds;
  if (m_fSum > 1) {
    m_fSum = 0;
    m_uHour = (m_uHour + 1) % kIncomeDayHours;
    AddOne();
  }
  m_oProSP->setValue(m_fSum);
}

void CityM_UIMa::AddOne() {
  earned_ += toInt(float(yearlyIncomeOfPlayer()) * kIncomeShareOfAnHour * 1000);
  FlushUI();
}

void CityM_UIMa::FlushUI() {
  m_oAddL->setText(toText(yearlyIncomeOfPlayer()) + "两/年");
  m_oCityNumL->setText(toText(CityMa::GI().GetPlayerCityAdd().count()) + "个地域");
  m_oMoneyL->setText("铜钱：" + toText(toInt64(player().m_uTongQian + earned_)));
  m_oTimeL->setText(format("当前时间：{0}点", m_uHour));
}

void CityM_UIMa::Remove() {
  m_sCityM_UIMa = nullptr;
  object()->destroy();
}

void CityM_Close::onClick() { object()->above<CityM_UIMa>()->Remove(); }

/*
 * Shows what the player's cities earn in a year and lets an amount of coins grow on screen while
 * the panel is open. SetTime starts the clock and clears the amount; each time the clock completes
 * a round, AddOne adds a share of the yearly income. The panel removes itself when the state panel
 * opens, the chapter part changes or the player's data is gone.
 */
#include "faction/city_m_ui_ma.h"

#include "base/number.h"
#include "core/session.h"
#include "engine/clock.h"
#include "engine/template.h"
#include "faction/city_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/live_text.h"
#include "ui/main_screen/state_panel.h"
#include "world/explore_manage.h"

namespace {

constexpr float kIncomeShareOfAnHour = 1.f / 17280;

// The initialiser runs once at program start to register the listener, which looks up the panel
// open at that moment.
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
  // Without a map there is nothing to attach the panel to, so callers must be ready for null.
  if (!map) return nullptr;
  Object* screen = spawn("faction/income", map->m_oNPCWin->parent());
  screen->setY(map->getNPC_PosY());
  CityM_UIMa& panel = screen->need<CityM_UIMa>();
  panel.init();
  return &panel;
}

void CityM_UIMa::init() {
  part_ = Session::m_uChapterPart;
  FlushUI();
}

void CityM_UIMa::onStart() { XiuLianUI_Ma::Close(); }

void CityM_UIMa::SetTime(int start, int now) {
  clock_.set(start, now);
  earned_ = 0;
  m_oProSP->setValue(clock_.m_fSum);
  FlushUI();
}

void CityM_UIMa::onUpdate() {
  // Returns straight after Remove, so the update doesn't go on with a panel that is being
  // destroyed.
  if (!ManagePerson::GI()->m_oPlayerPD || Session::m_uChapterPart != part_) return Remove();
  if (clock_.advance(gameClock::realDelta())) AddOne();
  m_oProSP->setValue(clock_.m_fSum);
}

void CityM_UIMa::AddOne() {
  // A yearly income of 1728 adds about 1728 / 17280 * 1000 = 100 coins per round.
  earned_ += toInt(float(yearlyIncomeOfPlayer()) * kIncomeShareOfAnHour * 1000);
  FlushUI();
}

void CityM_UIMa::FlushUI() {
  m_oAddL->setText(toText(yearlyIncomeOfPlayer()) + "两/年");
  m_oCityNumL->setText(toText(CityMa::GI().GetPlayerCityAdd().count()) + "个地域");
  // The earned amount is added for display only; the player's own money isn't changed here.
  showLive(m_oMoneyL,
           [this] { return "铜钱：" + toText(toInt64(player().m_uTongQian + earned_)); });
  m_oTimeL->setText(clock_.caption());
}

void CityM_UIMa::Remove() {
  // Cleared first, so the static pointer doesn't keep naming a destroyed panel.
  m_sCityM_UIMa = nullptr;
  object()->destroy();
}

void CityM_Close::onClick() { object()->above<CityM_UIMa>()->Remove(); }

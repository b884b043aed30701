// The stack of popups.
#include "interact/character_manage.h"

#include "base/log.h"
#include "battle/rules/calculate.h"
#include "core/game_lock.h"
#include "core/lifetimes.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "editor/em_ui_ma.h"
#include "interact/character_win.h"
#include "interact/rules/node_costs.h"
#include "persons/rules/manage_person.h"
#include "promo/manage_ads.h"
#include "story/xxyd_ui_ma.h"
#include "ui/fight_gate.h"
#include "ui/scene_tools.h"

namespace {

// Set while a new popup pushes out the closing ones: what was fetched for it has to stay.
bool isOpeningPopup = false;  // the program's

const bool popupsEnd = whenEnds(Life::Save, [] {
  const Ref<CharacterManage> popups = CharacterManage::GI();
  if (popups && IsMainThread()) popups->RemoveAllCharacterWin();
});

}  // namespace

void CharacterManage::onCreate() { current = this; }

void CharacterManage::onDestroy() {
  if (current == this) current = nullptr;
}

void CharacterManage::UpdateAds() { lastLoadAdsT = G_Fun::getNowTimeInt(); }

Ref<CharacterWin> CharacterManage::ShowCharacterWin(const Ptr<CharacterOne_D>& _d,
                                                    const PopupOptions& options) {
  if (!_d) {
    logError("a popup about nobody" + (options.COD ? ": " + options.COD->name.str() : ""));
    return nullptr;
  }
  const auto show = [=, this] {
    PopupOptions later = options;
    later.isAdd = true;
    ShowCharacterWin(_d, later);
  };
  if (!options.isBattleShow && fightGate::holds(show)) return nullptr;
  isOpeningPopup = true;
  finishClosing();
  isOpeningPopup = false;
  if (!m_oListC_Win.empty() && !options.isAdd) return nullptr;
  if (m_oListC_Win.empty() && !XXYD_UI_Ma::GI(true) && Session::isShowBanner &&
      ManageAds::LoadBanner(true, -1)) {
    UpdateAds();
  }
  forgetYesterdaysMarks();
  // Over a popup that was lifted above the windows, it lies there too.
  const Ref<CharacterWin> below = getTopWin();
  Object* layer = below ? below->object()->parent() : m_oCharacterWinParent.get();
  Object* made = Object::copy(m_oCharacterWin, layer);
  Ref<CharacterWin> win = &made->need<CharacterWin>();
  try {
    win->setD(_d, options);
  } catch (...) {
    // Half filled, it would only be in the way.
    logCaught("the popup of " + _d->name.str());
    made->destroy();
    CheckNet();
    return nullptr;
  }
  win->startShow(layer, options.fixY, options.isAniShow);
  if (win->getMCA_OneD()) logInfo("ShowCharacterWin mca " + win->getMCA_OneD()->id.str());
  m_oListC_Win.add(win);
  win->FastBattle();
  if (!win) return nullptr;
  for (const Ref<CharacterWin>& one : m_oListC_Win) {
    if (one && !(one == win)) one->object()->setActive(false);
  }
  if (const Ref<EM_UIMa> editor = EM_UIMa::GI()) editor->ShowPersonAction(_d, win->getMCA_OneD());
  return win;
}

void CharacterManage::removeWin(CharacterWin& win) {
  const bool wasTop = getTopWin() == &win;
  m_oListC_Win.removeIf([&](const Ref<CharacterWin>& one) { return !one || one == &win; });
  win.object()->destroy();
  if (Ref<CharacterWin> below = getTopWin(); wasTop && below) {
    below->object()->setActive(true);
    below->showPrices();
  }
  CheckNet();
}

void CharacterManage::RemoveCharacterWin() {
  if (Ref<CharacterWin> top = getTopWin()) removeWin(*top);
}

void CharacterManage::StartRemoveCharacterWin() {
  Ref<CharacterWin> top = getTopWin();
  // Closed twice, it must not take the one below with it.
  if (!top || top->isClosing()) return;
  logInfo("StartRemoveCharacterWin " + top->getCharacterName().str());
  top->startRemove(false);
  if (Ref<CharacterWin> below = m_oListC_Win.get(m_oListC_Win.count() - 2)) {
    below->object()->setActive(true);
  }
}

void CharacterManage::RemoveAllCharacterWin() {
  List<Ref<CharacterWin>> all = getWinList();
  if (all.empty()) return;
  m_oListC_Win.clear();
  G_Fun::RemoveListGo(all);
  CheckNet();
}

void CharacterManage::finishClosing() {
  for (const Ref<CharacterWin>& one : getWinList()) {
    if (one && one->isClosing()) one->RemoveEnd();
  }
}

void CharacterManage::ShowAllWin(bool b) {
  finishClosing();  // hidden, it would never arrive
  const Ref<CharacterWin> top = getTopWin();
  for (const Ref<CharacterWin>& one : m_oListC_Win) {
    if (one) one->object()->setActive(b && one == top);
  }
}

Ptr<MC_ActionOne_D> CharacterManage::getNowOneD() const { return getTopWin()->getMCA_OneD(); }
Ptr<ExplorePosC_One_D> CharacterManage::getPosD() const { return getTopWin()->getPosD(); }
CW_TypeEnum CharacterManage::getE() const { return getTopWin()->getE(); }

Ptr<MC_ActionOne_D> CharacterManage::getOneD(int idx) const {
  const Ptr<MC_ActionOne_D> now = getNowOneD();
  const Text id = now ? now->resultTo.get(idx) : Text();
  return id ? m_oMCA->getActionByID(id, true) : nullptr;
}

bool CharacterManage::Click4COD(int idx) {
  Ref<CharacterWin> top = getTopWin();
  const Ptr<CharacterOne_D> about = top->getCOD();
  if (!about->m_oCB) return false;
  about->m_oCB(top->getMCA_OneD()->actionText[idx], top);
  return true;
}

void CharacterManage::ClickAction(int idx) {
  if (Ref<CharacterWin> top = getTopWin()) top->ClickAction(idx);
}

void CharacterManage::ClickAction4Text(int idx, const Text& text) {
  if (Ref<CharacterWin> top = getTopWin()) top->ClickAction(idx, true, text);
}

void CharacterManage::CheckNet() {
  if (!m_oListC_Win.empty() || isOpeningPopup) return;
  ManagePerson::GI()->ClearNetPD();
  Calculate::setBackBRD(nullptr);
}

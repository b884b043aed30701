#include "activities/trial_popup.h"

#include "data/game_tools.h"
#include "interact/character_win.h"
#include "ui/ui_manage.h"
#include "world/rules/fu_ben.h"

namespace {

Ref<TrialListWin> shownTrialList;

const bool trialListListens = [] {
  UIManage::allRemoved.add([] {
    if (shownTrialList) shownTrialList->object()->destroy();
  });
  return true;
}();

}  // namespace

void TrialListWin::onStart() {
  TopWinTitleWin::onStart();
  shownTrialList = this;
  object()->setParent(CharacterManage::GI()->m_oCharacterWinParent.get());
}

void ShowTrialPopup(const Ptr<FuBenOne_D>& trial, CW_TypeEnum mode) {
  constexpr int kOffset = 90;
  if (Ref<CharacterManage> popups = CharacterManage::GI()) {
    popups->ShowCharacterWin(G_Fun::getOneD(*trial), {.type = mode, .cbd = trial, .fixY = kOffset});
  }
}

#include "minigames/sokoban_ma4cb.h"

#include "activities/fb_ma.h"
#include "interact/character_manage.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

const bool eventPuzzleListens = [] {
  UIManage::allRemoved.add([] {
    if (const Ref<SokobanMa4CB> window = SokobanMa4CB::m_sSokobanMa4CB) window->Remove();
  });
  return true;
}();

}  // namespace

void ShowTianDao4CB(const WS_TD_GetRC& rc) {
  if (SokobanMa4CB::m_sSokobanMa4CB) return;
  openWindow<SokobanMa4CB>({.file = "minigames/event_puzzle"},
                           [&](SokobanMa4CB& window) { window.Init(rc); });
}

void SokobanMa4CB::Init(const WS_TD_GetRC& rc) {
  initControls();
  SetRound(rc.round);
  m_oContinueC->setCB([this, level = SokobanInfoOneD{rc.content, rc.moves}] { ShowGame(level); });
  m_oContinueC->object()->setActive(!rc.content.empty());
  m_oStart->object()->setActive(rc.content.empty());
}

void SokobanMa4CB::CW() { FB_Ma::TianDaoEnd(Text(addPosS)); }

void SokobanMa4CB::leave() {
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  Remove();
}

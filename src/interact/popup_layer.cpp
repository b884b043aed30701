#include "interact/popup_layer.h"

#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "ui/ui_manage.h"

namespace {

// Lifted popups are destroyed with the windows, and have to leave the stack as well. Those that a
// window had hidden come back.
const bool popupsListen = [] {
  UIManage::allRemoved.add([] {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    if (!popups) return;
    popups->m_oListC_Win.removeIf([](const Ref<CharacterWin>& one) { return !one; });
    popups->ShowAllWin(true);
    popups->CheckNet();
  });
  return true;
}();

}  // namespace

void liftOverWindows(const Ref<CharacterWin>& popup) {
  if (popup) popup->object()->setParent(UIManage::GI()->m_oParent.get());
}

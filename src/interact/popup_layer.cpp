#include "interact/popup_layer.h"

#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "ui/ui_manage.h"

namespace {

// Lifted popups are destroyed with the windows, and have to leave the stack as well.
const bool liftedPopupsLeave = [] {
  UIManage::allRemoved.add([] {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    if (!popups) return;
    const int before = popups->m_oListC_Win.count();
    popups->m_oListC_Win.removeIf([](const Ref<CharacterWin>& one) { return !one; });
    if (popups->m_oListC_Win.count() == before) return;
    popups->ShowAllWin(true);
    popups->CheckNet();
  });
  return true;
}();

}  // namespace

void liftOverWindows(const Ref<CharacterWin>& popup) {
  if (popup) popup->object()->setParent(UIManage::GI()->m_oParent.get());
}

#include "interact/popup_layer.h"

#include "interact/character_win.h"
#include "ui/ui_manage.h"

void liftOverWindows(const Ref<CharacterWin>& popup) {
  if (popup) popup->object()->setParent(UIManage::GI()->m_oParent.get());
}

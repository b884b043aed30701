#include "faction/abode/abode_win.h"

#include "core/root/manage.h"
#include "interact/character_manage.h"
#include "net/request.h"
#include "ui/ui_manage.h"

namespace {

List<Ref<AbodeWin>> openAbodeWindows;

const bool abodeWindowsListen = [] {
  UIManage::allRemoved.add([] { G_Fun::RemoveListGo(openAbodeWindows); });
  return true;
}();

}  // namespace

void AbodeWin::onStart() {
  TopWinBase::onStart();
  openAbodeWindows.removeIf([](const Ref<AbodeWin>& window) { return !window; });
  openAbodeWindows.add(this);
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) {
    object()->setParent(popups->m_oCharacterWinParent.get());
  }
}

void requestAbode(std::function<void(const Ptr<WS_SLM_GetDF_InfoRC>&)> done,
                  const WS_SLM_GetDF_InfoC& ask) {
  request(kSLM_GetDF_Info, ask, [done](Ptr<WS_SLM_GetDF_InfoRC> reply) {
    if (reply->m_oRes) done(reply);
  });
}

void explainBuilding(const BtnC& button, const Text& tag, const DB_Free4MapRes& res) {
  const Ptr<GenerateMapOne> kind = GenerateMap::GI().getD(tag);
  UIManage::GI()->ShowExplainAt(button.object()->needBelow<Label>(), kind->name, kind->explain,
                                {.effect = kind->yieldLines(Manage::getKaS(), res.getAddResFix())});
}

void nameButtonsAfter(const Text& tag, const List<Ref<BtnC>>& buttons) {
  for (const Ref<BtnC>& button : buttons) button->object()->name += " " + tag;
}

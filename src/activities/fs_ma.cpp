#include "activities/fs_ma.h"

#include "interact/character_manage.h"
#include "net/protocol/ancestor_messages.h"
#include "net/request.h"
#include "ui/ui_manage.h"

void FS_Ma::confirm(const Text& question, bool closesPopup, std::function<void()> send) {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return;
  ui->ShowConfirmWin(question, [closesPopup, send = std::move(send)] {
    Ref<CharacterManage> popups = CharacterManage::GI();
    if (closesPopup && popups) popups->StartRemoveCharacterWin();
    send();
  });
}

void FS_Ma::WS_FreeFS_JueDouXuKe(bool isCheck, bool isJD) {
  WS_FreeFS_JueDouXuKeC ask;
  ask.isCheck = isCheck;
  ask.isJD = isJD;
  request(kFreeFS_JueDouXuKe, ask, [](const auto& reply) {
    if (!reply.isCheck) return;
    const Text question = reply.isJD ? "目前购买一个决斗许可需花费 {0}个灵石，你确定购买么？"
                                     : "你确定给予他 {0}个灵石么？";
    confirm(format(question, reply.ls), true,
            [isJD = reply.isJD] { WS_FreeFS_JueDouXuKe(false, isJD); });
  });
}

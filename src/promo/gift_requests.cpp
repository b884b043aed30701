// The requests of FS_Ma that open windows of this room.
#include "activities/fs_ma.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/protocol/gift_messages.h"
#include "net/request.h"
#include "promo/lei_chong_ui.h"
#include "promo/payment_windows.h"

void FS_Ma::ShowLeiChong() {
  // The leading :: picks the free function that opens the window; the bare name would find this
  // method, which takes no total.
  request(kUI_GetLeiChong, [](const auto& reply) { ::ShowLeiChong(reply.m_oLC); });
}

void FS_Ma::WS_FreeBuy_JiaQun(int num) {
  WS_FreeBuy_JiaQunC ask;
  ask.jq_num = num;
  request(kFreeBuy_JiaQun, ask, [](const auto& reply) {
    const Ref<CharacterManage> popups = CharacterManage::GI();
    if (!popups) return;
    // Without isUnJQ the payment window opens and the popups go. With it, the popup "加群权限" is
    // shown, now with an input field.
    if (!reply.isUnJQ) {
      ShowChongZhiWin();
      return popups->RemoveAllCharacterWin();
    }
    const Ptr<CharacterOne_D> question = popups->getDByName("加群权限");
    if (question) question->isShowInput = true;
    popups->ShowCharacterWin(question, {.isAdd = true});
  });
}

#include "interact/words/card_words.h"

#include "community/rank_requests.h"
#include "core/toast.h"
#include "interact/character_manage.h"
#include "interact/words/words.h"
#include "net/manage_ws.h"
#include "net/protocol/ranking_messages.h"
#include "ui/ui_manage.h"

void cardWords::showReported(Press& press) {
  if (const auto card = press.attached<WS_FreeRK_One_PD_InfoRC>()) {
    F_Rank_Ma::WS_FreeRK_One_PD_Info(card->id);
  }
}

void cardWords::report(Press& press) {
  const auto card = press.attached<WS_FreeRK_One_PD_InfoRC>();
  if (!card) return;
  UIManage::GI()->ShowConfirmWin(
      "你确定要举报他么？多人举报到达一定次数后，将会举报成功，需注意的是举报成功他第一次将被禁言1天，"
      "第二次将会永久被禁言，但如果恶意举报他人，也有可能会被禁言。",
      [id = card->id] { ManageWS::WS_FreeJuBao(id); });
}

void cardWords::listCompanions(Press& press) {
  const auto card = press.attached<WS_FreeRK_One_PD_InfoRC>();
  if (!card) return;
  if (card->pd_sd_list.empty()) return showToast("他还没有队友。");
  CharacterManage::GI()->ShowCharacterWin(
      press.about, {.isAdd = true, .type = CW_TypeEnum::free_队友, .cbd = card});
}

void cardWords::showCompanion(Press& press) {
  const auto card = press.attached<WS_FreeRK_One_PD_InfoRC>();
  const Text name = card ? card->pd_sd_list.get(press.idx) : Text();
  if (name) F_Rank_Ma::WS_FreeRK_One_PD_Info(card->id, {.sd_name = name, .isYJ = card->isYJ});
}

#include "net/manage_ws4_dw.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "interact/character_manage.h"
#include "net/manage_ws.h"
#include "net/protocol/companion_messages.h"
#include "net/pushes/pushes.h"
#include "persons/rules/party_rules.h"
#include "ui/chat_window.h"
#include "world/rules/explore_pos.h"

namespace ManageWS4DW {
namespace {

void placeGuests(const WS_FreeGetDWListRC& reply) {
  const Ref<CharacterManage> persons = CharacterManage::GI();
  if (!onlinePlayer() || !persons || !ExplorePosDataManage::GI()) return;
  List<Text> names = New;
  for (const Ptr<DW_Friend_C>& guest : reply.n) {
    if (guest->name && persons->getDByName(guest->name)) names.add(guest->name);
  }
  ExplorePosDataManage::GI()->AddToMap4DW(names);
  persons->m_oMCA->AddToMap4DW(names);
  ManageWS::FlushNowMap();
}

// A reply without a name is a refusal, whose tip has come as a toast.
void bookGiftToGuest(const WS_FreeGetDW_ZengSongRC& reply) {
  const Ptr<M_PData> self = onlinePlayer();
  if (!self || !reply.name) return;
  if (reply.sub == -1) return showToast("所需铜钱不足。");
  if (reply.sub == 0) return ChatWindow::addText(ChatWindow::getEnterPlaceS("你已经赠送过了。"));
  const double gain =
      ManageSave::GI()->AddFriend(reply.name, partyRules::kFriendshipOfAGift, false);
  self->saveTongQian(reply.now);
  ChatWindow::addText(ChatWindow::getCostS(format("你失去了{0}铜钱。", reply.sub)));
  ChatWindow::addText(ChatWindow::getAddFriendS(toInt(gain), reply.name));
}

const PushHandler kOnGuestsChanged = onGamePush(kFreeGetDW_Flush, [](M_PData&, const NoBody&) {
  if (Manage::m_uZY != 0) WS_FreeGetDWList(true);
});

}  // namespace

void WS_FreeGetDWList(bool isSend) { request(kFreeGetDWList, placeGuests, {.batched = !isSend}); }

void WS_FreeGetDW_JieJiao(const Text& name) {
  WS_FreeGetDW_JieJiaoC ask;
  ask.name = name;
  request(kFreeGetDW_JieJiao, ask, [](const WS_FreeGetDW_JieJiaoRC& reply) {
    if (onlinePlayer() && reply.n) ShiLiMa::JieJiaoPD(reply);
  });
}

void WS_FreeGetDW_ZengSong(const Text& name) {
  WS_FreeGetDW_ZengSongC ask;
  ask.name = name;
  request(kFreeGetDW_ZengSong, ask, bookGiftToGuest);
}

void WS_FreeGetDW_YaoQing(const Text& name) {
  WS_FreeGetDW_YaoQingC ask;
  ask.name = name;
  request(kFreeGetDW_YaoQing, ask, [](const WS_FreeGetDW_YaoQingRC& reply) {
    if (!onlinePlayer() || !reply.name) return;
    if (reply.b) ShiLiMa::LaLongPD(reply.name);
    else showToast("邀请失败，还需要赠送他礼物。");
  });
}

}  // namespace ManageWS4DW

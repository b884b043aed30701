// The requests of `ManageWS` that fetch and send chat lines, and the push that announces new ones.
#include "activities/room_ma.h"
#include "base/log.h"
#include "community/chat_history.h"
#include "community/chat_win.h"
#include "core/session.h"
#include "net/manage_ws.h"
#include "net/pushes/pushes.h"
#include "net/request.h"

namespace {

Ref<ChatWinBase> windowOf(const ChatHistory& history) {
  return ChatWinBase::open(history.isUpperWorld());
}

const PushHandler kOnChatChange = onPush(kFreeFlushChatMode, [](const auto& push) {
  if (!onlinePlayer()) return;
  const ChatHistory history = ChatHistory::ofCurrentSave();
  if (!history.isUpperWorld() && Session::m_uZY == 0) return;
  try {
    const Ref<ChatWinBase> window = windowOf(history);
    if (window && window->getE() == push.m_oE) window->Show(push.m_oE, false);
    ManageWS::WS_FreeGetChatNum(true);
  } catch (...) {
    logCaught("refreshing the chat");
    RoomMa::RemoveSave();
  }
});

}  // namespace

void ManageWS::WS_FreeGetChatList(ChatMode e, int to_id) {
  const ChatHistory history = ChatHistory::ofCurrentSave();
  WS_FreeGetChatListC ask;
  ask.m_oE = e;
  ask.startNum = history.GetChatMaxID(e);
  if (e == ChatMode::ShiTu) ask.to_id = to_id;
  // Only the window that asked takes the lines: the next one may be with another partner.
  request(kFreeGetChatList, ask, [window = windowOf(history)](const auto& reply) {
    if (window) window->Add(reply);
  });
}

void ManageWS::WS_FreeSendChatMsg(const Text& s, ChatMode m, int to_id) {
  const ChatHistory history = ChatHistory::ofCurrentSave();
  WS_FreeSendChatMsgC ask;
  ask.c = s;
  ask.m_oE = m;
  ask.to_id = to_id;
  const auto done = [to_id, window = windowOf(history),
                     isRoom = !history.isUpperWorld()](const WS_FreeSendChatMsgRC& reply) {
    if (reply.m_oE != ChatMode::ShiTu && reply.m_oE != ChatMode::ZongMen && m_uChatTimes > 0) {
      --m_uChatTimes;
    }
    if (!window) return;
    window->FlushTimes();
    // His line is fetched with those before it: kept alone, it would hide what an unanswered fetch
    // has left out.
    if (isRoom) FlushChat(window->getE());
    else WS_FreeGetChatList(reply.m_oE, to_id);
  };
  const auto giveBack = [s, window = windowOf(history)] {
    if (window && window->m_oInput->value().empty()) window->m_oInput->setValue(s);
  };
  request(kFreeSendChatMsg, ask, done,
          {.refused = [giveBack](const auto&) { giveBack(); }, .unanswered = giveBack});
}

void ManageWS::FlushChat(ChatMode e) {
  WS_FreeGetChatList(e, 0);
  WS_FreeGetChatNum(true);
}

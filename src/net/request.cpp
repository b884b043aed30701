/*
 * Links the typed templates of the header with the socket layer. Replies and pushes both arrive as
 * text, are read into a record of the expected type and end in `receive`, which repairs the record
 * and contains failures. `isPushed` ties the two directions together: it is set around a push
 * handler and read by `send`.
 */
#include "net/request.h"

#include <memory>

#include "base/log.h"
#include "core/loom.h"
#include "core/repair.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/protocol/frames.h"
#include "net/socket/ws_run.h"
#include "ui/fight_gate.h"
#include "ui/waiting_ma.h"

namespace request_detail {
namespace {

// While a push is handled. The player doesn't wait for what it asks, so no ring may take his taps
// or close the list that he is choosing from.
bool isPushed = false;  // the program's

// A callback that fails doesn't take the rest of its frame with it.
void receive(WS_Enum id, const Receiver& receiver, Record& record, bool isAskedInFight = false) {
  // The gate is noted when the request is sent, because it may have changed by the time the reply
  // is here.
  const fightGate::Answering scope(isAskedInFight);
  try {
    repairRecord(record);
    receiver(record);
  } catch (...) {
    logCaught(nameOf(id));
  }
}

}  // namespace

void send(Request request) {
  const auto isAnswered = std::make_shared<bool>(false);
  if (Ref<Manage> root = Manage::GI(); root && request.unanswered) {
    root->delay(WaitingMa::kPatience, [isAnswered, giveUp = request.unanswered] {
      if (!*isAnswered) giveUp();
    });
  }
  const auto onReply = [isAnswered, isAskedInFight = fightGate::isClosed(), id = request.id,
                        type = request.replyType,
                        receiver = std::move(request.receiver)](const Text& data) {
    // If this throws, isAnswered stays false, so the timer above still calls giveUp.
    const Ptr<Record> reply = frames::readBody(data, *type);
    *isAnswered = true;
    receive(id, receiver, *reply, isAskedInFight);
  };
  const Ptr<Record> body = request.ask.as<NoBody>() ? nullptr : request.ask;
  Manage::PostWS_Data(body, request.id, onReply, request.showWait && !isPushed, !request.batched);
}

// Queued, not called, so that the caller's code after `request` runs first, as with a real reply.
// `reply` must not be null.
void answerLocally(const Ptr<Record>& reply, Receiver receiver) {
  Loom::QueueOnMainThread([reply, receiver = std::move(receiver)] { receiver(*reply); });
}

void addPushHandler(WS_Enum id, TypeGetter type, Receiver receiver) {
  WS_Run::GI().AddEnumCB(id, [id, type, receiver = std::move(receiver)](const Text& data) {
    // `type` is called for each push, not at registration, which may happen during static
    // initialisation.
    const Ptr<Record> body = frames::readBody(data, type());
    isPushed = true;
    receive(id, receiver, *body);
    // Reached also after a failed handler, because `receive` catches what it throws.
    isPushed = false;
  });
}

// Tips of "a\nb" give two toasts with Lines and one with Whole. Empty tips are taken for a network
// problem.
void showRefusal(const WS_NormalRC& reply, RefusalTips tips) {
  if (tips == RefusalTips::None) return;
  if (reply.tips.empty()) {
    showToast("操作失败，请检测网络是否连接。");
    if (tips == RefusalTips::Lines) showToast("若网络无问题，请尝试重进游戏。");
  } else if (tips == RefusalTips::Whole) {
    showToast(reply.tips);
  } else {
    for (const Text& line : split(reply.tips, "\n")) showToast(line);
  }
}

// Defined here so that the header gets by with a forward declaration of SaveDataE.
SaveDataE saveKind() { return ManageSave::getSDE(); }
bool isStory() { return Session::isStory(); }

}  // namespace request_detail

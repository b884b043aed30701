#pragma once
// How a feature talks to the server.
//
//   WS_FreeFB_GrubC ask;
//   ask.n = place;
//   request(kFreeFB_Grub, ask, [](const auto& reply) { show(reply.e_id); });
//
//   request(kTA_Get, [this](const auto& reply) { fill(reply); }, {.owner = this});
//
//   const PushHandler kOnJade = onPush(kFreeFlushXY, [](const auto& push) { … });
//
// A callback runs on the main thread, never inside the call. It takes the record as
// `const Reply&`, as `Ptr<Reply>` to keep it, or not at all; `nullptr` stands for no callback.
//
// A reply that derives from WS_NormalRC reaches the callback only when it succeeded; a refusal is
// shown to the player. Any other reply always reaches it, and the callback judges it.
// Null entries of its lists and maps are dropped first.
// `s_e` is filled in. Without a connection the player is asked to reconnect, and in the story he is
// told that this needs the online world; no reply follows.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

enum class SaveDataE : int;

// What is shown when a request is refused.
enum class RefusalTips {
  Lines,  // a toast for each line of the tips
  Whole,  // one toast
  None,
};

template <class Ask, class Reply>
struct RequestOptions {
  // No callback runs once this window is gone, so they may capture `this`.
  Ref<Counted> owner;
  bool showWait = true;
  bool batched = false;      // waits for `WS_Run::PostListMsg`
  bool check = true;         // false: a refusal isn't shown and reaches the callback, too
  bool ownSaveKind = false;  // `s_e` goes as it is
  RefusalTips tips = RefusalTips::Lines;
  // Runs in place of the callback when `isSuc` is false, after the refusal was shown.
  std::function<void(const Reply&)> refused;
  // Runs when the wait indicator would give up without a readable reply. A later reply still
  // counts.
  std::function<void()> unanswered;
  // In the story this answers in place of the server.
  std::function<Ptr<Reply>(const Ask&)> inStory;
};

// What `onPush` returns, to be kept in a constant.
struct PushHandler {
  WS_Enum id;
};

namespace request_detail {

using Receiver = std::function<void(Record&)>;

struct Request {
  WS_Enum id;
  Ptr<Record> ask;
  const RecordType* replyType;
  Receiver receiver;
  std::function<void()> unanswered;
  bool showWait, batched;
};
void send(Request request);
void answerLocally(const Ptr<Record>& reply, Receiver receiver);
void addPushHandler(WS_Enum id, TypeGetter type, Receiver receiver);
void showRefusal(const WS_NormalRC& reply, RefusalTips tips);
SaveDataE saveKind();
bool isStory();

template <class Callback, class Body>
void call(Callback& callback, Body& body) {
  if constexpr (std::is_null_pointer_v<Callback>) return;
  else if constexpr (std::is_invocable_v<Callback&, const Body&>) callback(std::as_const(body));
  else if constexpr (std::is_invocable_v<Callback&>) callback();
  else callback(Ptr<Body>(&body));
}

}  // namespace request_detail

// Sends a request; `done` gets its reply.
template <class Ask, class Reply, class Done>
void request(Message<Ask, Reply> message, const std::type_identity_t<Ask>& ask, Done done,
             const std::type_identity_t<RequestOptions<Ask, Reply>>& options = {}) {
  namespace detail = request_detail;
  const auto sent = make<Ask>(ask);
  if constexpr (requires { sent->s_e; }) {
    if (!options.ownSaveKind) sent->s_e = detail::saveKind();
  }
  const auto isWanted = [owner = options.owner, isOwned = bool(options.owner)] {
    return !isOwned || owner;
  };
  const auto receiver = [=](Record& record) mutable {
    auto& reply = static_cast<Reply&>(record);
    if constexpr (std::is_base_of_v<WS_NormalRC, Reply>) {
      if (options.check && !reply.isSuc) {
        detail::showRefusal(reply, options.tips);
        if (options.refused && isWanted()) options.refused(reply);
        return;
      }
    } else if constexpr (requires { reply.isSuc; }) {
      if (options.refused && !reply.isSuc) return isWanted() ? options.refused(reply) : void();
    }
    if (isWanted()) detail::call(done, reply);
  };
  if (options.inStory && detail::isStory()) {
    return detail::answerLocally(options.inStory(*sent), receiver);
  }
  std::function<void()> unanswered;
  if (options.unanswered) {
    unanswered = [isWanted, giveUp = options.unanswered] {
      if (isWanted()) giveUp();
    };
  }
  detail::send({message.id, sent, &Reply::typeInfo(), receiver, unanswered, options.showWait,
                options.batched});
}

// The same for a request without a body.
template <class Reply, class Done>
requires(!std::is_same_v<Done, NoBody>) void request(
    Message<NoBody, Reply> message, Done done,
    const std::type_identity_t<RequestOptions<NoBody, Reply>>& options = {}) {
  request(message, NoBody(), std::move(done), options);
}

// Sets the one handler of a push, for the whole run. It may come when no game is loaded.
template <class Body, class Handler>
PushHandler onPush(Push<Body> push, Handler handler) {
  request_detail::addPushHandler(push.id, &Body::typeInfo, [handler](Record& record) mutable {
    request_detail::call(handler, static_cast<Body&>(record));
  });
  return {push.id};
}

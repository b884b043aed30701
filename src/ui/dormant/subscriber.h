#pragma once
#include <functional>

#include "core/nc.h"

// Short forms of `NC::AddO`; the subscription ends with its owner.

inline void subscribe(Counted* owner, NC_Msg message, std::function<void()> handler) {
  NC::DC().AddO({message, [handler](const Notification&) { handler(); }, owner});
}

// Only for notifications whose payload is this text.
inline void subscribe(Counted* owner, NC_Msg message, const Text& text,
                      std::function<void()> handler) {
  const auto filter = [text, handler](const Notification& n) {
    if (n.data.is<Text>() && n.data.get<Text>() == text) handler();
  };
  NC::DC().AddO({message, filter, owner});
}

// Only for notifications whose payload is a `Payload`, which the handler gets.
template <class Payload, class Handler>
void subscribeTo(Counted* owner, NC_Msg message, Handler handler) {
  const auto filter = [handler](const Notification& n) {
    if (n.data.is<Payload>()) handler(n.data.get<Payload>());
  };
  NC::DC().AddO({message, filter, owner});
}

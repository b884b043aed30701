#pragma once
// How the online lists ask for a page.
#include "core/toast.h"
#include "net/request.h"

// Asks for the page `ask.page`; `show` gets the reply. For a page past the end the server sends
// the last one, which the player is told.
template <class Ask, class Reply, class Show>
void requestPage(Message<Ask, Reply> message, const Ask& ask, Show show, const Ref<Counted>& list) {
  const auto done = [show, asked = ask.page](const Reply& reply) {
    show(reply);
    if (reply.page < asked) showToast("这已经是最后一页。");
  };
  request(message, ask, done, {.owner = list});
}

#pragma once
// How the online lists ask for a page.
#include "core/toast.h"
#include "net/request.h"
#include "ui/top_win_base.h"

// Asks for the page `ask.page`; `show` gets the reply. For a page past the end the server sends
// the last one, which the player is told when he has turned the page of the open `list`.
template <class Ask, class Reply, class Show>
void requestPage(Message<Ask, Reply> message, const Ask& ask, Show show,
                 const Ref<TopWinTitleWin>& list) {
  const bool isNext = list && ask.page > list->m_uPageNow;
  const auto done = [show, isNext, asked = ask.page](const Reply& reply) {
    show(reply);
    if (isNext && reply.page < asked) showToast("这已经是最后一页。");
  };
  request(message, ask, done, {.owner = list});
}

/*
 * Grants titles with an end time, drops them once it has passed, and lets the player choose which
 * one to wear. Loading the ancestor's save settles what has lapsed, a request switches the worn
 * title, and other features grant through award. Whichever path changes the record then pushes it
 * whole to the client.
 */
#include "server/persons/titles.h"

#include "data/cheng_hao_data.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "server/community/chat.h"

namespace server::titles {
namespace {

void pushTitles(Seat& seat) {
  WS_FreeFlushCH_RC push;
  push.ch_d = seat.player().m_oCH_D;
  seat.push(kFreeFlushCH, push);
}

void grantTitle(Seat& seat, const ChengHaoOne& title) {
  // The name is the key, so winning a held title again restarts its days from now and adds nothing
  // for those left.
  seat.player().m_oCH_D->m_oDic.set(
      title.name, make<PD_ChengHao_OneD>(now(), now() + title.keep_day * kDay, title.name));
  pushTitles(seat);
}

// Drops the lapsed titles, and gives the one for the first entry.
void settleTitles(Seat& seat) {
  if (seat.kind() != SaveDataE::YueKa_FS || seat.isResident()) return;
  PD_ChengHao_D& held = *seat.player().m_oCH_D;
  for (const Text& name : held.m_oDic.keys()) {
    const Ptr<ChengHaoOne> title = ChengHaoData::GI()->getD(name);
    // A title marked un_have_time stays whatever its end time, while one without a row in the
    // table still lapses by it.
    if ((title && title->un_have_time) || held.m_oDic[name]->endT > now()) continue;
    held.m_oDic.remove(name);
    if (held.m_sNow == name) held.m_sNow = nullptr;
    pushTitles(seat);
  }
  const Ptr<ChengHaoOne> first = ChengHaoData::GI()->getD4KV("初入", "1");
  // Without the check for a held one, each load would restart its days.
  if (first && !held.m_oDic.has(first->name)) grantTitle(seat, *first);
}

void wearTitle(Call& c, const WS_FreeChangeCH_C& ask) {
  PD_ChengHao_D& held = *c.player().m_oCH_D;
  const bool wearsNone = ask.s == "不用称号";
  if (!wearsNone && (!ask.s || !held.m_oDic.has(ask.s))) refuse("你没有这个称号，或者它已经过期。");
  held.m_sNow = wearsNone ? Text() : ask.s;
  pushTitles(c);
}

const Feature kTitles("titles", [] {
  hooks::afterSaveLoaded.add(settleTitles);
  hooks::describeTitle.add([](Account& account, Text& title) {
    if (account.hasSave(SaveDataE::YueKa_FS)) title = Seat(account.id()).player().m_oCH_D->m_sNow;
  });
  on(kFreeChangeCH, wearTitle);
});

}  // namespace

void award(Seat& seat, const Text& kind, const Text& value) {
  const Ptr<ChengHaoOne> title = ChengHaoData::GI()->getD4KV(kind, value);
  if (!title) return;
  grantTitle(seat, *title);
  seat.log("你获得了称号【" + title->name + "】，可以在人物状态中切换。");
}

}  // namespace server::titles

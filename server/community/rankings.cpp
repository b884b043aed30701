// The rankings by combat power, by spirit stones and of the sects. They read the table `standings`
// (see server/battle/versus.h) and load no save.
#include "base/page.h"
#include "net/protocol/ranking_messages.h"
#include "server/battle/versus.h"
#include "server/sects/sects.h"

namespace server {
namespace {

// The count is read at each request, since the pages depend on how many accounts have a standing
// now.
Page standingsPage(int asked) { return Page(asked, sqlNumber("SELECT COUNT(*) FROM standings")); }

WS_FreeRK_FT_ListRC rankByPower(Call& c, const WS_FreeRK_FT_ListC& ask) {
  const Page page = standingsPage(ask.page);
  WS_FreeRK_FT_ListRC reply;
  reply.page = page.number;
  reply.list = New;
  // The account breaks ties, so equal powers keep a fixed order and nobody appears on two pages of
  // an unchanged table.
  for (const Row& row : sql("SELECT account, power, body_exp, exp FROM standings "
                            "ORDER BY power DESC, account LIMIT ? OFFSET ?",
                            Page::kRows, page.first)) {
    Ptr<WS_FreeRK_FT_OneC> one = New;
    one->id = row.integer(0);
    one->n = Account(one->id).nick();
    one->ft = row.integer(1);
    one->b = row.integer(2);
    one->x = row.integer(3);
    // Counted before the row is added: with `page.first` at 20, the third row gets 20 + 2 + 1 =
    // 23.
    one->rank = page.first + reply.list.count() + 1;
    reply.list.add(one);
  }
  if (ask.needMy) reply.rank = versus::powerRankOf(c.id());
  return reply;
}

WS_Free_GetLS_RankRC rankByStones(Call& c, const WS_Free_GetLS_RankC& ask) {
  const Page page = standingsPage(ask.page);
  WS_Free_GetLS_RankRC reply;
  reply.page = page.number;
  for (const Row& row : sql("SELECT account, power, stones FROM standings "
                            "ORDER BY stones DESC, account LIMIT ? OFFSET ?",
                            Page::kRows, page.first)) {
    Ptr<LS_RankMsg> one = New;
    one->id = row.integer(0);
    one->nick = Account(one->id).nick();
    one->ft = row.integer(1);
    one->sumLS = row.integer(2);
    one->rank = page.first + reply.listMsg.count() + 1;
    reply.listMsg.add(one);
  }
  if (!ask.needMy) return reply;
  reply.sumLS = versus::standingOf(c.id()).stones;
  // Counts those listed before the caller, by the same order as the query above. With 500 stones
  // and account 12, one with 900 and account 7 with 500 come before him, account 30 with 500
  // doesn't: rank 3. The condition `stones >= ?1` follows from the other two and merely narrows
  // the search. Change this together with the ORDER BY.
  reply.rank = 1 + sqlNumber(
                       "SELECT COUNT(*) FROM standings WHERE stones >= ?1 AND "
                       "(stones > ?1 OR account < ?2)",
                       reply.sumLS, c.id());
  return reply;
}

WS_Free_GetZM_RankRC rankSectsByPower(Call&, const WS_Free_GetZM_RankC& ask) {
  // The sects come as a whole list already in order, and the page is cut from it in memory. No
  // rank is sent with a row.
  const std::vector<sects::Ranked> all = sects::ranking();
  const Page page(ask.page, int(all.size()));
  WS_Free_GetZM_RankRC reply;
  reply.page = page.number;
  for (int i = page.first; i < page.end; ++i) {
    const sects::Ranked& sect = all[size_t(i)];
    Ptr<WS_Free_GetZM_RankOne> one = New;
    one->id = sect.id;
    one->name = sect.name;
    one->ft = sect.power;
    one->skill_num = sect.skills;
    reply.list_rc.add(one);
  }
  return reply;
}

const Feature kRankings("rankings", [] {
  // An account is enough here, as the handlers use the caller's id and never his save.
  constexpr Handling kWithoutSave{.needs = Needs::Account};
  on(kFreeRK_FT_List, kWithoutSave, rankByPower);
  on(kFree_GetLS_Rank, kWithoutSave, rankByStones);
  on(kFree_GetZM_Rank, kWithoutSave, rankSectsByPower);
});

}  // namespace
}  // namespace server

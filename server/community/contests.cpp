// The weekly contests as a player meets them: entering, the queue, the lists and the rewards.
#include <algorithm>

#include "base/page.h"
#include "base/type_of.h"
#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "net/protocol/contest_messages.h"
#include "server/battle/versus.h"
#include "server/community/chat.h"
#include "server/community/contest_lists.h"
#include "server/community/summit.h"
#include "server/goods/bag.h"
#include "server/persons/titles.h"
#include "server/sects/sects.h"

namespace server::contests {

// The list that a session has asked for last: 1803 names none.
struct LastContestList : Record {
  // Set by `showList` and read by `showFights`, whose request carries an account but no list.
  int idx = 0;
  FIELDS(LastContestList, idx)
};

namespace {

using contestRules::kDebate;
using contestRules::kSectWar;

// The `type` under which requests name the contest of a list; empty for the tiers.
Text typeOfList(int idx) {
  // Whatever is neither the debate, the sect war nor a tier counts as a summit list, so an index
  // from a client must pass `isList` before its type means anything.
  if (idx == kDebate) return contestRules::kDebateType;
  if (idx == kSectWar) return contestRules::kSectWarType;
  return contestRules::isTier(idx) ? "" : contestRules::kSummitType;
}

Text nameOfList(int idx) {
  if (idx == kDebate) return "论道";
  if (idx == kSectWar) return "宗门战";
  const Ptr<TotalRankOneD> group = TotalRank::GI().getIdxD(idx);
  // The tiers have no group in `TotalRank`; for them the pointer is null and the name comes from
  // the tier.
  return group ? group->name + "榜" : contestRules::tierName(idx) + "期比武";
}

// The week in which the world began is number 1: with a start in week 40, week 42 is the third.
int editionOf(int week) { return week - weekOf(worldStart()) + 1; }

std::optional<Entry> entryOfType(const Account& account, const Text& type) {
  for (const Entry& entry : entriesOf(account.id())) {
    // All tiers share the empty type and all summit lists share another, so this finds an entry in
    // any of them. `signUp` relies on that to hold an account to one tier and one summit list a
    // week.
    if (typeOfList(entry.idx).str() == type.str()) return entry;
  }
  return std::nullopt;
}

// The place, from 1, of the first row that is `isIt`; −1 without one.
template <class T, class Test>
int placeAmong(const std::vector<T>& rows, Test isIt) {
  const auto found = std::ranges::find_if(rows, isIt);
  return found == rows.end() ? -1 : int(found - rows.begin()) + 1;
}

void needContestGround(Call& c, const Text& type) {
  bag::needAncestor(c);
  // The two flags must agree: a summit contest is refused away from the summit, and the others are
  // refused on it.
  const bool belongsOnSummit = type == contestRules::kSummitType;
  if (belongsOnSummit != summit::isThere(c)) {
    refuse(belongsOnSummit ? "请先前往虚空之巅。" : "请先回到上界。");
  }
}

// Entering.

void needOwnList(Call& c, int idx) {
  // A tier must be the player's own, and a summit list must be that of his age group, which he may
  // lack. The debate passes both tests and is open to whoever gets this far.
  if (contestRules::isTier(idx)) {
    const int own = contestRules::tierOf(c.player());
    if (idx != own) refuse("你应当报名" + contestRules::tierName(own) + "期的比武。");
  } else if (idx != kDebate) {
    const Ptr<TotalRankOneD> own = summit::groupOf(c);
    if (!own) refuse("你还太年轻了，无法参与比试。");
    if (idx != own->idx) refuse("以你的道龄，应当在【" + own->name + "界石】处报名。");
  }
}

void signUp(Call& c, const WS_FreePK_BiWuBaoMingC& ask) {
  // The index and the type arrive separately and must name the same contest, since the ground is
  // checked by type and the entry is made by index. The sect war has its own request,
  // `signUpSect`.
  if (!isList(ask.idx) || ask.idx == kSectWar || typeOfList(ask.idx).str() != ask.type.str()) {
    refuse(kBadRequest);
  }
  needContestGround(c, ask.type);
  if (entryOfType(c, ask.type)) refuse("本周你已经报过名了。");
  needOwnList(c, ask.idx);
  c.take("灵石", contestRules::kEntryFee);
  // The checks stand before this call because a refusal after it would throw away the list just
  // made. The player enters afterwards, so he isn't part of the field that the residents fight
  // out.
  openList(ask.idx);
  enter(c, ask.idx);
}

void signUpSect(Call& c) {
  needContestGround(c, contestRules::kSectWarType);
  const sects::Member member = sects::needMember(c);
  if (!member.isInCharge()) refuse("只有宗主或副宗主可以报名。");
  // Must come before the test below: opening the list enters the sects that have a resident in
  // charge, and this one may be among them, for instance when a player is his deputy.
  openList(kSectWar);
  // The list may have been made a moment ago, so the failure is committed along with it.
  if (isSectEntered(member.sect)) return c.failAndCommit("本宗本周已经报过名了。");
  enterSect(member.sect);
}

// The queue.

// A member enters the sect war by asking for his first fight. None when his sect hasn't entered.
std::optional<Entry> entryToFightWith(Call& c, const Text& type) {
  const std::optional<Entry> entry = entryOfType(c, type);
  if (type != contestRules::kSectWarType) {
    if (!entry) refuse("本周你还没有报名。");
    return entry;
  }
  const int sect = sects::needMember(c).sect;
  // An entry is bound to the sect it was made for. Whoever changes sects during the week can't
  // fight for the new one until the next.
  if (entry && entry->sect != sect) refuse("本周你已经替别的宗门出战过了。");
  openList(kSectWar);
  // Returns empty instead of refusing, so that `joinQueue` can report the failure and still keep
  // the list opened above.
  if (!isSectEntered(sect)) return std::nullopt;
  return entry ? entry : enter(c, kSectWar);
}

// Who waits in this week's lists, the longest first.
std::vector<Entry> waitingContestants() {
  sql("DELETE FROM contest_queue WHERE polled_at <= ?", now() - contestNumbers().queueSeconds);
  std::vector<Entry> waiting;
  // Ids rise as rows are added, so this order is that of joining. Both the pairing and the number
  // shown to a waiting player depend on it.
  for (const Row& row : sql("SELECT entry FROM contest_queue ORDER BY id")) {
    const std::optional<Entry> entry = entryById(row.integer(0));
    // Skips rows whose entry is gone or belongs to an earlier week, such as those of players who
    // were waiting when the week changed.
    if (entry && entry->week == thisWeek()) waiting.push_back(*entry);
  }
  return waiting;
}

// Does nothing for an account that isn't waiting, so callers needn't check first.
void leaveQueue(int account) { sql("DELETE FROM contest_queue WHERE account = ?", account); }

bool mayMeet(const Entry& one, const Entry& other) {
  // An entry of an ordinary list passes against itself too, so callers have to keep the player's
  // own entry out.
  return one.idx == other.idx && (one.idx != kSectWar || one.sect != other.sect);
}

void joinQueue(Call& c, const WS_FreePK_BiWuPiPaiC& ask) {
  needContestGround(c, ask.type);
  if (const Text why = versus::whyBusy(c); !why.empty()) refuse(why);
  const std::optional<Entry> entry = entryToFightWith(c, ask.type);
  if (!entry) return c.failAndCommit("你的宗门本周还没有报名。");
  const Entry& own = *entry;
  // Refusing here loses no new list: an entry with fights behind it can exist only in one that was
  // already open.
  if (own.fights() >= contestNumbers().fights) {
    refuse(format("本周的{0}场你已经打完了，下周一起可以领奖。", contestNumbers().fights));
  }
  // Asking again moves him to the end of the queue. His old row must go first, or the loop could
  // pair him with himself, and the insert below would break the rule of one row per account.
  leaveQueue(c.id());
  for (const Entry& other : waitingContestants()) {
    // Somebody who is busy is passed over but keeps his place in the queue.
    if (!mayMeet(own, other) || !versus::whyBusy(Account(other.account)).empty()) continue;
    leaveQueue(other.account);
    // The one who waited stands on the left. Both are players, so the result counts for both.
    return startFight(other, own);
  }
  sql("INSERT INTO contest_queue (account, entry, polled_at) VALUES (?, ?, ?)", c.id(), own.id,
      now());
}

// The residents form a ladder, the last of the list first: each win leads a rung higher, and a
// loss to the next one on the same rung.
Entry residentOpponentOf(const Entry& own) {
  std::vector<Entry> ladder = ranked(own.week, own.idx);
  std::erase_if(ladder, [&](const Entry& other) {
    return !mayMeet(own, other) || !Account(other.account).isResident();
  });
  if (ladder.empty()) refuse("暂时没有对手，请稍候。");
  // Fewest wins first, and the lower power first among equals. Fights against players leave the
  // residents' wins and power as they are, so the ladder holds still while he climbs it.
  std::ranges::stable_sort(ladder, {}, [](const Entry& e) { return std::pair(e.wins, e.power); });
  const int count = int(ladder.size()), rungs = contestNumbers().fights;
  // With 40 residents and 10 rungs a rung has 4 places: 3 wins and 5 losses give 12 + 5 % 4 = 13.
  // With fewer residents than rungs a rung has one place, `max` avoids a remainder by 0, and a
  // loss moves him nowhere.
  const int step = own.wins * count / rungs + own.losses % std::max(1, count / rungs);
  return ladder[size_t(std::min(step, count - 1))];
}

WS_FreePK_BiWuPiPaiTimeRC pollQueue(Call& c, const WS_FreePK_BiWuPiPaiTimeC& ask) {
  WS_FreePK_BiWuPiPaiTimeRC reply;
  // Another player's `joinQueue` may have started his fight since the last query; this is how he
  // learns of it.
  reply.isOver = fights::isFighting(c);
  if (reply.isOver) return reply;
  const std::vector<Entry> waiting = waitingContestants();
  const auto own = std::ranges::find(waiting, c.id(), &Entry::account);
  if (own == waiting.end()) refuse("你已不在队列中，请重新匹配。");
  // Counts those ahead of him in his own list, as the queue mixes the lists. If the rows are for
  // lists 3, 5, 3 and then his in 3, the answer is 2.
  reply.idx = int(std::count_if(waiting.begin(), own,
                                [&](const Entry& other) { return other.idx == own->idx; }));
  reply.battleT = runningFights(own->week, own->idx);
  // The first query only opens the window: other players get their chance until the next.
  if (ask.isInit) return reply;
  leaveQueue(c.id());
  // `own` points into the local vector, so it outlives the row deleted above. He takes the left
  // side, the one that is booked against a resident.
  startFight(*own, residentOpponentOf(*own));
  reply.isOver = true;
  return reply;
}

// The lists.

Ptr<BiWuRankMsg> rowOfEntry(const Entry& entry) {
  // The rank and the nickname are missing here; `showList` fills them in for the rows of the
  // requested page.
  const Ptr<BiWuRankMsg> row = New;
  row->id = entry.account;
  row->winT = entry.wins;
  row->lostT = entry.losses;
  row->ft = entry.power;
  row->daoling = entry.daoAge;
  return row;
}

std::vector<Ptr<BiWuRankMsg>> rowsOfSects() {
  std::vector<Ptr<BiWuRankMsg>> rows;
  for (const WarringSect& sect : rankedSects(thisWeek())) {
    const Ptr<BiWuRankMsg> row = New;
    // `id` is left at 0, which tells `showList` to keep this name and not to look up an account's
    // nickname.
    row->zm_id = sect.id;
    row->nick = sect.name;
    row->winT = sect.wins;
    row->lostT = sect.losses;
    row->ft = sect.power;
    row->zm_pd_ls = sect.stones;
    rows.push_back(row);
  }
  return rows;
}

// Who has fought for the sect, and then its members who haven't fought for any.
std::vector<Ptr<BiWuRankMsg>> rowsOfMembers(const WarringSect& sect) {
  // Starts from the entries of all sects, so that a member who has fought for another one is
  // recognised and not added below. The loop further down then keeps this sect's rows. Somebody
  // who fought for it and left is still listed.
  std::vector<Entry> entries = ranked(thisWeek(), kSectWar);
  for (const sects::Member& member : sects::members(sect.id)) {
    if (std::ranges::count(entries, member.account, &Entry::account) > 0) continue;
    // Made up for display and not stored: no wins, his present power, and a place after those who
    // have entered. His share comes out as 0.
    entries.push_back({.account = member.account,
                       .power = versus::standingOf(member.account).power,
                       .sect = sect.id,
                       .post = member.post});
  }
  std::vector<Ptr<BiWuRankMsg>> rows;
  for (const Entry& entry : entries) {
    if (entry.sect != sect.id) continue;
    rows.push_back(rowOfEntry(entry));
    rows.back()->zm_zw = entry.post ? entry.post : Text("弟子");
    rows.back()->zm_pd_ls = sect.shareOf(entry);
  }
  return rows;
}

WS_FreePK_GetBiWuRankRC showList(Call& c, const WS_FreePK_GetBiWuRankC& ask) {
  if (!isList(ask.idx)) refuse(kBadRequest);
  openList(ask.idx);
  WS_FreePK_GetBiWuRankRC reply;
  std::vector<Ptr<BiWuRankMsg>> rows;
  if (ask.idx != kSectWar) {
    for (const Entry& entry : ranked(thisWeek(), ask.idx)) rows.push_back(rowOfEntry(entry));
  } else if (ask.zm_id == 0) {
    rows = rowsOfSects();
  } else {
    const std::vector<WarringSect> all = rankedSects(thisWeek());
    const auto sect = std::ranges::find(all, ask.zm_id, &WarringSect::id);
    if (sect == all.end()) {
      // Commits for the same reason as in `signUpSect`: the list may have been opened by this very
      // request.
      c.failAndCommit("该宗门本周没有报名。");
      return reply;
    }
    rows = rowsOfMembers(*sect);
    reply.zm_id = sect->id;
    reply.zm_name = sect->name;
  }
  reply.idx = c.sessionRecord<LastContestList>().idx = ask.idx;
  reply.needMy = ask.needMy;
  reply.isXK_Score = TotalRank::GI().isTotoalIdx(ask.idx);
  reply.BiWuNum = editionOf(thisWeek());
  reply.sum = int(rows.size());
  // Looks through the full list, not the page, so he sees his place wherever he is browsing. It is
  // −1 when he isn't in it, and for the rows of sects, which have no account id.
  reply.rank = placeAmong(rows, [&](const Ptr<BiWuRankMsg>& row) { return row->id == c.id(); });
  if (reply.rank > 0) reply.winT = rows[size_t(reply.rank - 1)]->winT;
  const Page page(ask.page, reply.sum);
  reply.page = page.number;
  for (int i = page.first; i < page.end; ++i) {
    const Ptr<BiWuRankMsg>& row = rows[size_t(i)];
    // Counted over the whole list: the row at index 10 shows rank 11 on whatever page it falls.
    row->rank = i + 1;
    if (row->id != 0) row->nick = Account(row->id).nick();
    reply.listMsg.add(row);
  }
  return reply;
}

Text warringNameOf(const Entry& entry) {
  const std::optional<Row> row =
      sqlRow("SELECT name FROM contest_sects WHERE week = ? AND sect = ?", entry.week, entry.sect);
  // An entry outside the sect war matches no row here, so its fights are shown with empty sect
  // names.
  return row ? row->text(0) : Text();
}

Ptr<BattleRecC> recordOfFight(const Row& fight) {
  // The indexes follow the column order of the query in `showFights`. Both entries exist for a
  // stored fight, as `forgetOldContests` deletes the fights of a week no later than its entries.
  const Entry left = entryById(fight.integer(0)).value();
  const Entry right = entryById(fight.integer(1)).value();
  const Ptr<BattleRecC> record = New;
  record->l_id = left.account;
  record->r_id = right.account;
  record->l_name = Account(left.account).nick();
  record->r_name = Account(right.account).nick();
  record->l_zm_name = warringNameOf(left);
  record->r_zm_name = warringNameOf(right);
  record->l_ft = fight.integer(2);
  record->r_ft = fight.integer(3);
  record->l_win = fight.integer(4);
  record->save_id = fight.integer(5);
  return record;
}

WS_FreePK_GetBiWuZJ_RC showFights(Call& c, const WS_FreePK_GetBiWuZJ_C& ask) {
  WS_FreePK_GetBiWuZJ_RC reply;
  reply.idx = c.sessionRecord<LastContestList>().idx;
  const std::vector<Entry> entries = entriesOf(ask.id);
  const auto entry = std::ranges::find(entries, reply.idx, &Entry::idx);
  if (entry == entries.end()) refuse("他目前没有参与战斗。");
  // AND binds more tightly than OR, so `counts_for_both` limits the right side alone: a resident's
  // list shows the fights of his own week but not those in which players met him later. Fights
  // still running have no replay and are left out.
  const std::vector<Row> fought =
      sql("SELECT left_entry, right_entry, left_power, right_power, is_left_win, replay "
          "FROM contest_fights WHERE week = ?1 AND list = ?2 AND replay IS NOT NULL "
          "AND (left_entry = ?3 OR right_entry = ?3 AND counts_for_both) ORDER BY id DESC",
          entry->week, entry->idx, entry->id);
  reply.id = ask.id;
  reply.nick = Account(ask.id).nick();
  const Page page(ask.page, int(fought.size()));
  reply.page = page.number;
  for (int i = page.first; i < page.end; ++i) reply.listMsg.add(recordOfFight(fought[size_t(i)]));
  return reply;
}

// The rewards.

void paySectWar(Seat& seat, const Entry& entry) {
  const std::vector<WarringSect> all = rankedSects(entry.week);
  const int place = placeAmong(all, [&](const WarringSect& one) { return one.id == entry.sect; });
  // Needs the sect to be in that week's list. Without it the place is −1, and `at` throws instead
  // of reading outside the vector.
  const WarringSect& sect = all.at(size_t(place - 1));
  seat.log(format("第{0}届宗门战，{1}名列第{2}，你胜了{3}场。", editionOf(entry.week), sect.name,
                  place, entry.wins));
  // Worked out afresh at each claim from that week's stored results, so members may come at
  // different times and still divide the same sum.
  seat.give("灵石", sect.shareOf(entry));
}

void payPlace(Seat& seat, const Entry& entry) {
  // The prize depends on the size of the field as well as on the place, and residents count in
  // both.
  const std::vector<Entry> all = ranked(entry.week, entry.idx);
  const int place = placeAmong(all, [&](const Entry& one) { return one.id == entry.id; });
  const contestRules::Prize prize =
      contestRules::prizeOf(entry.idx, int(all.size()), place, entry.wins);
  seat.log(format("第{0}届{1}，你胜了{2}场，名列第{3}。", editionOf(entry.week),
                  nameOfList(entry.idx), entry.wins, place));
  seat.give("灵石", prize.stones);
  seat.give(contestRules::kPrizeGoods, prize.goods);
  summit::givePoints(seat, entry.idx, prize.points);
  // The title's key joins list and place: third in list 12 gives "12-3".
  titles::award(seat, contestRules::kSummitType, format("{0}-{1}", entry.idx, place));
}

void claimRewards(Call& c) {
  bag::needAncestor(c);
  // Marks and collects the entries in one statement, so a second claim finds nothing. This week's
  // entries and those without a fight aren't touched.
  const std::vector<Row> unpaid =
      sql("UPDATE contest_entries SET is_paid = 1 "
          "WHERE account = ? AND week < ? AND NOT is_paid AND wins + losses > 0 RETURNING id",
          c.id(), thisWeek());
  if (unpaid.empty()) refuse("没有可领的奖励。上过场的，下周一起可以来领。");
  // The refusal inside the loop comes after the marking, and perhaps after a first payment. It
  // takes the whole claim back, so the player can repeat it later without losing or doubling a
  // reward.
  for (const Row& row : unpaid) {
    const Entry entry = entryById(row.integer(0)).value();
    // A fight that began before midnight may still change the places.
    if (runningFights(entry.week, entry.idx) > 0) refuse("上周还有一场没打完，请稍后再来。");
    if (entry.idx == kSectWar) paySectWar(c, entry);
    else payPlace(c, entry);
  }
  c.toast("领取成功");
}

void tellOfRewards() {
  constexpr int kMonday = 1;
  // The hook runs at each midnight, but a week's places are announced once, when Monday begins.
  if (weekdayOf(now()) != kMonday) return;
  // DISTINCT gives one message to somebody who fought in several lists. Residents were marked as
  // paid on entering and drop out.
  for (const Row& row : sql("SELECT DISTINCT account FROM contest_entries "
                            "WHERE week = ? AND NOT is_paid AND wins + losses > 0",
                            thisWeek() - 1)) {
    chat::postTo(Account(row.integer(0)),
                 {.text = "上周的比试排出了名次。去比武台找司锣“领奖”，不去他也给你留着。"});
  }
}

const Feature kContests("contests", [] {
  // One row per account: a player waits for one contest at a time.
  schema("contest queue", {"CREATE TABLE contest_queue (id INTEGER PRIMARY KEY, "
                           "account INTEGER UNIQUE, entry INTEGER, polled_at INTEGER)"});
  // Without this a player who has left could still be paired by the next one to join.
  hooks::afterLeave.add([](Account& account) { leaveQueue(account.id()); });
  hooks::atMidnight.add(tellOfRewards);
  on(kFreePK_BiWuBaoMing, signUp);
  on(kFreePK_BiWuBaoMing4ZM, signUpSect);
  on(kFreePK_BiWuPiPai, joinQueue);
  on(kFreePK_BiWuPiPaiTime, pollQueue);
  on(kFreePK_GetBiWuRank, showList);
  on(kFreePK_GetBiWuZJ, showFights);
  on(kFreePK_GetBiWuJiangLi, claimRewards);
});

}  // namespace
}  // namespace server::contests

/*
 * Links pupils to masters through guide codes and keeps those links in the database. A code leads
 * to a row in `friend_links`, which starts as an apprenticeship and becomes a friendship once the
 * pupil's save shows that he has finished; that is checked after each written save. Listing,
 * breaking off and giving arts work on the same row, in whichever role the account stands. The
 * other side learns of these changes by chat messages.
 */
#include "server/community/friends.h"

#include <algorithm>

#include "base/page.h"
#include "base/type_of.h"
#include "community/rules/apprenticeship.h"
#include "core/random.h"
#include "data/explains_data.h"
#include "net/protocol/friend_messages.h"
#include "server/community/chat.h"
#include "server/goods/bag.h"
#include "server/persons/residents.h"

namespace server {
namespace {

// assets/server/friends.json
struct FriendTerms : Record {
  int breakOffPrice = 0, giftsForAPair = 0;
  Dic<Text, Text> residentCodes;  // those that a text names, by the resident's name
  FIELDS(FriendTerms, breakOffPrice, giftsForAPair, residentCodes)
};

const FriendTerms& friendTerms() { return numbers<FriendTerms>("friends"); }

// Yields 0 for a code that nobody holds; `guideCodeOf` and `masterWithCode` both test for that.
// The column is NOCASE, so upper and lower case match alike.
int ownerOfGuideCode(const Text& code) {
  return sqlNumber("SELECT account FROM guide_codes WHERE code = ?", code);
}

// Without the letters and digits that look alike.
Text drawGuideCode() {
  constexpr std::string_view kSigns = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";
  std::string code(8, ' ');
  for (char& sign : code) sign = kSigns[size_t(chance::next(0, int(kSigns.size())))];
  return code;
}

// A code is drawn at the first request and then kept, so an account shows the same one from then
// on. The loop draws again while the code belongs to somebody, since the column is UNIQUE.
Text guideCodeOf(const Account& account) {
  if (const auto row = sqlRow("SELECT code FROM guide_codes WHERE account = ?", account.id())) {
    return row->text(0);
  }
  Text code = drawGuideCode();
  while (ownerOfGuideCode(code) != 0) code = drawGuideCode();
  sql("INSERT INTO guide_codes VALUES (?, ?)", account.id(), code);
  return code;
}

// Finds the master and refuses what may not become a link: an unknown code, one's own, a partner
// already linked in either role, or a second master while an apprenticeship still runs. A finished
// one doesn't stand in the way.
Account masterWithCode(Call& c, const Text& code) {
  const Account master(ownerOfGuideCode(code.trim()));
  if (master.id() == 0) refuse("没有这个接引码。");
  if (master.id() == c.id()) refuse("不能拜自己为师。");
  if (friends::areLinked(c, master)) refuse("你们已经是师徒或好友了。");
  if (sqlRow("SELECT 1 FROM friend_links WHERE pupil = ? AND NOT is_over", c.id())) {
    refuse("你已经有师父了。");
  }
  return master;
}

// One message serves three steps: `isGet` returns the player's own code, `isPre` only shows whose
// code was typed in, and with neither the link is made. The preview passes the same checks as the
// real step but writes nothing.
WS_FR_JieYinMaRC useGuideCode(Call& c, const WS_FR_JieYinMaC& ask) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse(kBadRequest);
  WS_FR_JieYinMaRC reply;
  reply.isGet = ask.isGet;
  reply.isPre = ask.isPre;
  if (ask.isGet) {
    reply.jym = guideCodeOf(c);
    return reply;
  }
  const Account master = masterWithCode(c, ask.jym);
  reply.nick = master.nick();
  if (ask.isPre) return reply;
  // A pupil who has already finished when he links gets `is_over` at once, so the two are friends
  // from the start.
  sql("INSERT INTO friend_links VALUES (?, ?, ?, ?)", c.id(), master.id(),
      apprenticeship::hasFinished(c.player()), now());
  chat::postTo(master, {.text = format("【{0}】凭你的接引码拜你为师了。", c.nick())});
  c.report("拜师", 1, master.nick());
  return reply;
}

// Runs after each written save, so the tests that need no query come first. The UPDATE returns
// just the links that it closes; a later save finds none open and sends no second message.
void finishApprenticeship(Seat& seat) {
  if (seat.kind() != SaveDataE::YueKa_FS || !apprenticeship::hasFinished(seat.player())) return;
  for (const Row& link : sql("UPDATE friend_links SET is_over = 1 "
                             "WHERE pupil = ? AND NOT is_over RETURNING master",
                             seat.id())) {
    const Account master(link.integer(0));
    chat::postTo(seat, {.text = format("你出师了。往后和【{0}】以朋友相称。", master.nick())});
    chat::postTo(master, {.text = format("你的徒弟【{0}】出师了，往后是朋友。", seat.nick())});
  }
}

WS_FR_GetListRC listFriends(Call& c, const WS_FR_GetListC& ask) {
  std::vector<Ptr<FriendMsgC>> all;
  for (const Row& link : sql("SELECT pupil, master, is_over, since FROM friend_links "
                             "WHERE pupil = ?1 OR master = ?1 ORDER BY rowid DESC",
                             c.id())) {
    Ptr<FriendMsgC> one = New;
    // If the caller is the pupil, the partner is his master, so the id comes from the other
    // column.
    one->isShiFu = link.integer(0) == c.id();
    one->id = link.integer(one->isShiFu ? 1 : 0);
    one->isChuShi = link.integer(2) != 0;
    // A pair that has never chatted is placed by the time of its link.
    one->lastT = std::max(link.integer(3), chat::lastTime(chat::between(c, Account(one->id))));
    all.push_back(one);
  }
  // Being stable, the sort leaves partners with equal times in the order of the query, newest link
  // first.
  std::stable_sort(all.begin(), all.end(),
                   [](const auto& a, const auto& b) { return a->lastT > b->lastT; });
  const Page page(ask.page, int(all.size()));
  WS_FR_GetListRC reply;
  reply.page = page.number;
  for (int i = page.first; i < page.end; ++i) {
    Ptr<WS_FR_GetListRC_One> row = New;
    row->msgC = all[size_t(i)];
    const Account partner(row->msgC->id);
    // Unread messages and nicks are looked up just for the rows of the page shown, after sorting
    // and cutting.
    row->msgC->unReadNum = chat::unreadFrom(c, partner);
    row->nick = partner.nick();
    reply.list.add(row);
  }
  return reply;
}

Account linkedPartner(Call& c, int id) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse(kBadRequest);
  if (!friends::areLinked(c, Account(id))) refuse("他不是你的师徒或好友。");
  return Account(id);
}

void breakOffLink(Call& c, const WS_FR_DuanJiaoC& ask) {
  const Account partner = linkedPartner(c, ask.id);
  c.take("灵石", friendTerms().breakOffPrice);
  // The row holds fixed roles, but either partner may break off, so both directions are tried. The
  // count in `friend_gifts` stays: linking again brings no new allowance.
  sql("DELETE FROM friend_links WHERE (pupil = ?1 AND master = ?2) OR (pupil = ?2 AND master = ?1)",
      c.id(), partner.id());
  chat::forget(chat::between(c, partner).scope);
  chat::postTo(partner, {.text = format("【{0}】与你断交了。", c.nick())});
}

void giveArtToFriend(Call& c, const WS_FR_GeiYuC& ask) {
  const Account partner = linkedPartner(c, ask.o_id);
  const bag::Held art = bag::held(c, ask.n);
  if (!apprenticeship::isGift(*art.e)) refuse("只能赠送元婴期以下的功法。");
  // The count outlasts the link.
  const int given = sqlNumber(
      "INSERT INTO friend_gifts VALUES (?, ?, 1) "
      "ON CONFLICT (low, high) DO UPDATE SET count = count + 1 RETURNING count",
      std::min(c.id(), partner.id()), std::max(c.id(), partner.id()));
  // `given` already includes this gift. With a limit of 5 the fifth gift returns 5 and passes, and
  // the sixth returns 6 and is refused. The smaller id is stored as `low`, so gifts between 3 and
  // 7 share one row whoever gives.
  if (given > friendTerms().giftsForAPair) {
    refuse(format("你们之间已经赠送过{0}个功法了。", friendTerms().giftsForAPair));
  }
  c.take(art.key, 1, {.unboundOnly = true});
  // The partner receives the art at the giver's level, or at level 1 if it stands lower.
  Seat(partner.id()).give(art.key, 1, {.level = std::max(art.item->lv, 1)});
  chat::postTo(partner,
               {.text = format("【{0}】赠给你一本【{1}】，已放进背包。", c.nick(), art.key)});
}

void publishResidentCodes() {
  for (const Account& resident : residents()) {
    if (const Text code = friendTerms().residentCodes.get(residentRow(resident)->name)) {
      // OR IGNORE lets this run again over codes already published; a resident who holds a code
      // keeps it.
      sql("INSERT OR IGNORE INTO guide_codes VALUES (?, ?)", resident.id(), code);
    }
  }
}

const Feature kFriends("friends", [] {
  // The upsert in `giveArtToFriend` relies on UNIQUE (low, high), and `useGuideCode` fills
  // `friend_links` by position, so the order of its columns matters.
  schema("friends",
         {"CREATE TABLE guide_codes (account INTEGER PRIMARY KEY, code TEXT COLLATE NOCASE UNIQUE)",
          "CREATE TABLE friend_links (pupil INTEGER, master INTEGER, is_over INTEGER, "
          "since INTEGER, UNIQUE (pupil, master))",
          "CREATE INDEX friend_links_by_master ON friend_links (master)",
          "CREATE TABLE friend_gifts (low INTEGER, high INTEGER, count INTEGER, "
          "UNIQUE (low, high))"});
  on(kFR_JieYinMa, useGuideCode);
  on(kFR_GetList, listFriends);
  on(kFR_DuanJiao, breakOffLink);
  on(kFR_GeiYu, giveArtToFriend);
  hooks::afterSaveWritten.add(finishApprenticeship);
  hooks::afterResidents.add(publishResidentCodes);
});

}  // namespace

bool friends::areLinked(const Account& one, const Account& other) {
  return sqlRow(
             "SELECT 1 FROM friend_links "
             "WHERE (pupil = ?1 AND master = ?2) OR (pupil = ?2 AND master = ?1)",
             one.id(), other.id())
      .has_value();
}

std::vector<Account> friends::partnersOf(const Account& account) {
  std::vector<Account> partners;
  // UNION drops duplicates, so a partner appears once even if rows link the two in both
  // directions.
  for (const Row& row : sql("SELECT master FROM friend_links WHERE pupil = ?1 "
                            "UNION SELECT pupil FROM friend_links WHERE master = ?1",
                            account.id())) {
    partners.emplace_back(row.integer(0));
  }
  return partners;
}

}  // namespace server

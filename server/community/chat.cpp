/*
 * Stores chat lines by channel, which is a mode plus a scope, and serves them to the readers whose
 * membership includes that channel. Writing goes through store, which also trims the channel;
 * readers are then told by a push that names only the mode, and the lines go out through
 * fetchLines. channelsOf decides what an account may read, and sendLine relies on it too before it
 * writes. Players' reports add up to mutes, which sendLine enforces through the ChatConduct kept
 * with the account.
 */
#include "server/community/chat.h"

#include <algorithm>

#include "base/type_of.h"
#include "base/utf8.h"
#include "data/game_tools.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/login_records.h"
#include "net/protocol/service_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/community/friends.h"
#include "server/sects/sects.h"

namespace server::chat {
namespace {

// assets/server/chat.json
struct ChatTerms : Record {
  int keptLines = 0;  // of each channel
  int worldLinesADay = 0, longestLine = 0;
  double secondsBetweenLines = 0;
  int reportsToMute = 0;
  int reporterRealm = 0;
  FIELDS(ChatTerms, keptLines, worldLinesADay, longestLine, secondsBetweenLines, reportsToMute,
         reporterRealm)
};

struct ChatConduct : Record {
  bool isMutedForGood() const { return mutes > 1; }
  bool isMuted() const { return isMutedForGood() || now() < mutedUntil; }

  double lastLineAt = 0;
  int mutes = 0, mutedUntil = 0;
  FIELDS(ChatConduct, lastLineAt, mutes, mutedUntil)
};

using ShownLine = Ptr<WS_FreeGetChatListRC_One>;

// Names the daily counter that sendLine uses up and worldLinesLeft reads; with two names the
// number left would not match the limit.
constexpr const char* kWorldLines = "world lines";

const ChatTerms& terms() { return numbers<ChatTerms>("chat"); }

// One scope serves several modes: the system lines and the JiaZu lines of account 42 share
// "account 42" and are told apart by the mode.
Text ownScope(const Account& account) { return "account " + toText(account.id()); }

Text homeRegion() {
  for (const auto& [id, region] : numbers<SeverInfoD>("regions").data) {
    if (!region->is_close && region->platform != "YJ_Sever") return id;
  }
  return {};
}

Membership membershipOf(Account& account) {
  using enum ChatMode;
  // Lists can be fetched before a save is entered; such a reader is treated as being in YueKa_FS.
  const SaveDataE kind = account.currentSave().value_or(SaveDataE::YueKa_FS);
  Membership his;
  if (kind == SaveDataE::YueKa_FS) {
    his.channels = {{World}, {YueZhan}, {SystemE, ownScope(account)}, {JiaZu, ownScope(account)}};
    if (const int sect = sects::sectOf(account)) his.channels.push_back(ofSect(sect));
  } else if (kind == SaveDataE::Free_JuQing) {
    his.channels = {{World}};  // a trial's own save opens the window that has no payload lines
  }
  hooks::describeChannels(account, kind, his);
  return his;
}

// His channels of one mode. `partner` counts for `ShiTu` only.
std::vector<Channel> channelsOf(Account& account, ChatMode mode, int partner = 0) {
  // A pair's channel is not part of the membership, as it depends on the partner. Without a link
  // between the two there is no channel, so nothing can be read or written.
  if (mode == ChatMode::ShiTu) {
    if (!friends::areLinked(account, Account(partner))) return {};
    return {between(account, Account(partner))};
  }
  std::vector<Channel> channels = membershipOf(account).channels;
  std::erase_if(channels, [mode](const Channel& one) { return one.mode != mode; });
  return channels;
}

int shownCount(ChatMode mode) { return mode == ChatMode::SystemE ? 30 : 20; }

// The newest lines with an id above `above`, oldest first.
List<ShownLine> newestLines(const std::vector<Channel>& channels, int above) {
  List<ShownLine> lines = New;
  for (const Channel& channel : channels) {
    const int most = shownCount(channel.mode);
    // Takes the newest lines and not the next ones: in a mode that shows 20, a reader who is 100
    // lines behind gets the last 20 and skips the rest.
    for (const Row& row : sql("SELECT id, sender, name, title, kind, camp, time, text "
                              "FROM chat_lines WHERE scope = ? AND mode = ? AND id > ? "
                              "ORDER BY id DESC LIMIT ?",
                              channel.scope, channel.mode, above, most)) {
      ShownLine line = New;
      line->c_id = row.integer(0);
      line->pd_id = row.integer(1);
      if (line->pd_id != 0) line->fs_dq = homeRegion();
      line->n = row.text(2);
      line->chenghao = row.text(3);
      line->e = ChatRC_OneEnum(row.integer(4));
      line->ZY = row.integer(5);
      line->t = row.integer(6);
      line->c = row.text(7);
      lines.add(line);
    }
    // Ids run across all channels, so sorting by them merges the channels in the order of writing.
    // Two channels with 20 lines each make 40, of which the oldest 20 are dropped.
    lines.sort([](const ShownLine& a, const ShownLine& b) { return a->c_id < b->c_id; });
    while (lines.count() > most) lines.removeAt(0);
  }
  return lines;
}

int store(const Channel& channel, const Line& line) {
  // The name is copied into the row, so old lines keep it after a change of nickname. Sender 0 is
  // the system; a name given in `line` beats both.
  Text name = "系统", title;
  if (line.sender != 0) {
    Account sender(line.sender);
    name = sender.nick();
    hooks::describeTitle(sender, title);
  }
  const int id = sqlNumber(
      "INSERT INTO chat_lines (scope, mode, sender, name, title, kind, camp, time, text) "
      "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?) RETURNING id",
      channel.scope, channel.mode, line.sender, line.name ? line.name : name, title, line.kind,
      line.camp, now(), line.text);
  // LIMIT -1 means no limit in SQLite, so this deletes whatever lies behind the newest `keptLines`
  // of the channel; with 100 kept, the 101st newest goes.
  sql("DELETE FROM chat_lines WHERE id IN (SELECT id FROM chat_lines WHERE scope = ? AND mode = ? "
      "ORDER BY id DESC LIMIT -1 OFFSET ?)",
      channel.scope, channel.mode, terms().keptLines);
  return id;
}

void tellOfChange(Account reader, ChatMode mode) {
  WS_FreeFlushChatModeRC push;
  push.m_oE = mode;
  reader.pushToAccount(kFreeFlushChatMode, push);
}

WS_FreeGetChatListRC fetchLines(Call& c, const WS_FreeGetChatListC& ask) {
  WS_FreeGetChatListRC reply;
  reply.m_oE = ask.m_oE;
  const std::vector<Channel> channels = channelsOf(c, ask.m_oE, ask.to_id);
  if (channels.empty()) return reply;
  hooks::beforeChatRead(c, ask.m_oE);
  reply.list_h = newestLines(channels, ask.startNum);
  if (ask.m_oE == ChatMode::YueZhan) {
    // Looks at the whole window and not just at the lines above `startNum`, since a duel may be
    // fought after its line was fetched.
    hooks::listFoughtDuels(shownLines(channels.front()), reply.listBattleEnd);
  } else if (ask.m_oE == ChatMode::ShiTu && !reply.list_h.empty()) {
    // The server remembers how far a pair was read, and unreadFrom counts from there. An empty
    // fetch leaves the mark alone.
    sql("INSERT OR REPLACE INTO chat_reads VALUES (?, ?, ?)", channels.front().scope, c.id(),
        reply.list_h.last()->c_id);
  }
  return reply;
}

WS_FreeGetChatNumRC countUnread(Call& c, const WS_FreeGetChatNumC& ask) {
  WS_FreeGetChatNumRC reply;
  // The client files its chat under this number, and asks again when it is new to him.
  reply.startNum = databaseNumber();
  // Counts through newestLines, so the number stops at what a window shows. His own lines don't
  // count, but still take up places in that window.
  const auto unread = [&](ChatMode mode, int lastRead) {
    int count = 0;
    for (const ShownLine& line : newestLines(channelsOf(c, mode), lastRead)) {
      count += line->pd_id != c.id();
    }
    return count;
  };
  reply.w = unread(ChatMode::World, ask.w);
  reply.s = unread(ChatMode::SystemE, ask.s);
  reply.JZ = unread(ChatMode::JiaZu, ask.JZ);
  reply.yz = unread(ChatMode::YueZhan, ask.yz);
  reply.zm = unread(ChatMode::ZongMen, ask.zm);
  for (const Account& partner : friends::partnersOf(c)) reply.st += unreadFrom(c, partner);
  return reply;
}

void checkTypedLine(const Text& text) {
  if (text.length() > terms().longestLine) {
    refuse(format("一条消息最多{0}个字。", terms().longestLine));
  }
  for (std::string_view rest = text; !rest.empty();) {
    const char32_t code = takeCharacter(rest);
    if (code < U' ' || code == 0x85 || code == 0x2028 || code == 0x2029) refuse("消息不能换行。");
  }
}

Channel channelToWrite(Call& c, const WS_FreeSendChatMsgC& ask) {
  const std::vector<Channel> channels = channelsOf(c, ask.m_oE, ask.to_id);
  const auto first = [&channels](const char* tip) {
    if (channels.empty()) refuse(tip);
    return channels.front();
  };
  // Players type into these three modes only; a request for another one is refused even where he
  // can read it.
  switch (ask.m_oE) {
    case ChatMode::World: return first("你还没有进入修真界。");
    case ChatMode::ShiTu: return first("他不是你的师徒或好友。");
    case ChatMode::ZongMen: return first("你还没有加入宗门。");
    default: refuse(kBadRequest);
  }
}

WS_FreeSendChatMsgRC sendLine(Call& c, const WS_FreeSendChatMsgC& ask) {
  if (const Text why = objectionToLine(ask.m_oE, ask.c)) refuse(why);
  const Channel channel = channelToWrite(c, ask);
  checkTypedLine(ask.c);
  auto& conduct = c.accountRecord<ChatConduct>();
  if (conduct.isMutedForGood()) refuse("你已被永久禁言。");
  if (conduct.isMuted()) {
    // Rounds up to whole hours: with 90 minutes left it says 2, and it never says 0 while the mute
    // lasts.
    refuse(format("你已被禁言，{0}小时后解除。", (conduct.mutedUntil - now() + kHour - 1) / kHour));
  }
  if (exactNow() - conduct.lastLineAt < terms().secondsBetweenLines) refuse("说得太快了，歇口气。");
  // A refusal further down rolls this back too, so a line that isn't sent doesn't start the pause.
  conduct.lastLineAt = exactNow();
  if (channel.mode == ChatMode::World) {
    c.daily(kWorldLines).use(terms().worldLinesADay, "发送次数已经用完。");
  }

  const Membership his = membershipOf(c);
  const int id =
      store(channel, {.text = ask.c, .sender = c.id(), .camp = his.camp, .name = his.name});
  // announce asks channelsOf without a partner and so can't find the readers of a pair; the
  // partner is told directly.
  if (channel.mode == ChatMode::ShiTu) tellOfChange(Account(ask.to_id), channel.mode);
  else announce(channel);
  c.report("聊天");

  WS_FreeSendChatMsgRC reply;
  reply.m_oE = channel.mode;
  // Reads back just the stored line, the one with an id above `id - 1`, in the form in which the
  // lists carry it.
  reply.one = newestLines({channel}, id - 1).last();
  return reply;
}

// A reporter counts once for a player, and all accounts that were made at one address as one: else
// somebody's throw-away accounts could silence him for good. They also need a realm behind the
// first tribulation, which nobody reaches by idling. None is taken while a mute lasts.
void reportPlayer(Call& c, const WS_FreeJuBaoC& ask) {
  std::optional<Account> accused = Account::find(ask.id);
  if (!accused) refuse("没有这个人。");
  if (accused->id() == c.id()) refuse("不能举报自己。");
  if (accused->isResident()) refuse("住户从不发言，不必举报。");
  if (G_Fun::getPD_JJ_Idx(Seat(c.id()).player()) < terms().reporterRealm) {
    refuse(format("修为到了{0}才能举报他人。",
                  XiuLianJingJie::GI()->realmWord(terms().reporterRealm)));
  }
  auto& conduct = accused->accountRecord<ChatConduct>();
  if (conduct.isMuted()) refuse("他已经被禁言了。");
  // RETURNING yields no row when the insert was ignored, which means that this pair is already in
  // the table.
  if (!sqlRow("INSERT OR IGNORE INTO chat_reports VALUES (?, ?) RETURNING 1", ask.id, c.id())) {
    refuse("你已经举报过他了。");
  }
  const int reports = sqlNumber(
      "SELECT COUNT(DISTINCT created_address) FROM chat_reports JOIN accounts ON id = reporter "
      "WHERE accused = ?",
      ask.id);
  // Earlier reports stay counted after a mute, so the bar rises: if `reportsToMute` is 5, the
  // first mute comes at 5 and the second at 10 in all. Below the bar the report just stays stored.
  if (reports < terms().reportsToMute * (conduct.mutes + 1)) return;
  ++conduct.mutes;
  conduct.mutedUntil = now() + kDay;
  postTo(*accused,
         {.text = conduct.isMutedForGood() ? "你再次被多人举报，已被永久禁言。"
                                           : "你被多人举报，禁言1天。再有一次将永久禁言。"});
  hooks::afterMuted(*accused);
}

const Feature kChat("chat", [] {
  // AUTOINCREMENT keeps the ids of deleted lines from being used again, so the last-read ids that
  // clients send and chat_reads holds stay valid.
  schema("chat",
         {"CREATE TABLE chat_lines (id INTEGER PRIMARY KEY AUTOINCREMENT, scope TEXT, "
          "mode INTEGER, sender INTEGER, name TEXT, title TEXT, kind INTEGER, camp INTEGER, "
          "time INTEGER, text TEXT)",
          "CREATE INDEX chat_lines_by_channel ON chat_lines (scope, mode, id)",
          // The newest line of a private channel that a reader has fetched.
          "CREATE TABLE chat_reads (scope TEXT, reader INTEGER, line INTEGER, "
          "UNIQUE (scope, reader))",
          "CREATE TABLE chat_reports (accused INTEGER, reporter INTEGER, "
          "UNIQUE (accused, reporter))"});
  on(kFreeGetChatList, {.needs = Needs::Account}, fetchLines);
  on(kFreeGetChatNum, {.needs = Needs::Account}, countUnread);
  on(kFreeSendChatMsg, sendLine);
  on(kFreeJuBao, reportPlayer);
});

}  // namespace

Channel ofSect(int sect) { return {ChatMode::ZongMen, "sect " + toText(sect)}; }

int post(const Channel& channel, const Line& line) {
  const int id = store(channel, line);
  announce(channel);
  return id;
}

void postTo(const Account& receiver, const Line& line, ChatMode mode) {
  if (receiver.isResident()) return;
  store({mode, ownScope(receiver)}, line);
  // The line is stored even when he is offline or in another save, but the push goes out only in
  // YueKa_FS.
  if (receiver.currentSave() == SaveDataE::YueKa_FS) tellOfChange(receiver, mode);
}

void tell(Account receiver, const Text& text) {
  if (receiver.currentSave()) receiver.log(text);
  else postTo(receiver, {.text = text});
}

void announce(const Channel& channel) {
  for (Account& reader : Account::online()) {
    // Without this check membershipOf would treat a reader who has no save as being in YueKa_FS.
    if (!reader.currentSave()) continue;
    for (const Channel& his : channelsOf(reader, channel.mode)) {
      if (his.scope == channel.scope) tellOfChange(reader, channel.mode);
    }
  }
}

std::vector<int> shownLines(const Channel& channel) {
  std::vector<int> ids;
  for (const ShownLine& line : newestLines({channel}, 0)) ids.push_back(line->c_id);
  return ids;
}

void forget(const Text& scope) {
  // Goes by scope alone, so the lines of every mode under it disappear.
  sql("DELETE FROM chat_lines WHERE scope = ?", scope);
  sql("DELETE FROM chat_reads WHERE scope = ?", scope);
}

Channel between(const Account& one, const Account& other) {
  // The smaller id comes first, so both sides get the same scope: accounts 12 and 7 share "pair 7
  // 12" whoever asks.
  return {ChatMode::ShiTu,
          format("pair {0} {1}", std::min(one.id(), other.id()), std::max(one.id(), other.id()))};
}

int unreadFrom(const Account& reader, const Account& partner) {
  const Channel channel = between(reader, partner);
  const int read = sqlNumber("SELECT line FROM chat_reads WHERE scope = ? AND reader = ?",
                             channel.scope, reader.id());
  const int unread = sqlNumber(
      "SELECT COUNT(*) FROM chat_lines WHERE scope = ? AND mode = ? AND id > ? AND sender = ?",
      channel.scope, channel.mode, read, partner.id());
  // Capped like the lists, so 35 unread lines count as 20.
  return std::min(unread, shownCount(channel.mode));
}

int lastTime(const Channel& channel) {
  return sqlNumber(
      "SELECT time FROM chat_lines WHERE scope = ? AND mode = ? ORDER BY id DESC LIMIT 1",
      channel.scope, channel.mode);
}

int worldLinesLeft(Account& account) {
  return account.daily(kWorldLines).left(terms().worldLinesADay);
}

}  // namespace server::chat

/*
 * Sets up bouts between two accounts, hands them to the fight code and books how they end. A live
 * bout goes through liveSetupOf, which packs a BoutNote into the setup as JSON; the handler
 * registered under kBoutOutcome unpacks it when the fight is over and calls bookBout. An instant
 * bout goes through decide, which calls bookBout itself. A named outcome must have been registered
 * with onEnd first, since noteOf throws on an unknown one. The standings table for rankings and
 * the packed replays are kept here too.
 */
#include "server/battle/versus.h"

#include <cstdlib>
#include <map>

#include "base/type_of.h"
#include "core/cipher.h"
#include "core/compress.h"
#include "core/json.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/contest_messages.h"
#include "server/battle/duels.h"
#include "server/persons/residents.h"
#include "server/trials/trials.h"

namespace server::versus {

// What the end of a bout has to know.
struct BoutNote : Record {
  int left = 0, right = 0, leftPower = 0, rightPower = 0;
  Text outcome, data;
  bool keepsReplay = false;
  FIELDS(BoutNote, left, right, leftPower, rightPower, outcome, data, keepsReplay)
};

namespace {

constexpr const char* kBoutOutcome = "bout";

std::map<Text, std::function<void(const Result&)>>& boutOutcomes() {
  static std::map<Text, std::function<void(const Result&)>> all;
  return all;
}

// A new save counts as written only once it has changed.
void noteMissingStandings() {
  for (const Row& row : sql("SELECT account FROM saves WHERE kind = ? AND account NOT IN "
                            "(SELECT account FROM standings)",
                            SaveDataE::YueKa_FS)) {
    Seat seat(row.integer(0));
    noteStanding(seat);
  }
}

fights::Side sideOf(const Bout& bout, int account, bool isLive) {
  Account owner(account);
  fights::Side side;
  if (bout.isDebate) hooks::lineUpDebaters(owner, side);
  else side = storedTeamOf(account);
  if (side.fighters.empty()) refuse(kBadRequest);
  // Runs before noteOf, so whatever it changes in the fighters counts in the power that is noted.
  if (bout.prepare) bout.prepare(owner, side);
  // Account 0 marks a side that no player steers; the BoutNote keeps the real id, which bookBout
  // needs later.
  side.account = isLive ? account : 0;
  return side;
}

BoutNote noteOf(const Bout& bout, const fights::Setup& setup) {
  // Checked before the fight, because bookBout looks the name up with `at` and would throw only
  // after the bout was fought.
  if (bout.outcome && !boutOutcomes().contains(bout.outcome)) {
    throw GameError("no feature books the bouts " + bout.outcome.str());
  }
  BoutNote note;
  note.left = bout.left;
  note.right = bout.right;
  note.leftPower = powerOf(setup.left);
  note.rightPower = powerOf(setup.right);
  note.outcome = bout.outcome;
  note.data = bout.data;
  note.keepsReplay = bout.keepsReplay;
  return note;
}

fights::Setup liveSetupOf(const Bout& bout) {
  if (const Text why = whyBusy(Account(bout.left)); !why.empty()) refuse(why);
  // The tips of whyBusy are worded for the busy player himself, so the challenger gets a neutral
  // one. A right side that isn't live is not checked, as only its stored team takes part.
  if (bout.isRightLive && !whyBusy(Account(bout.right)).empty()) refuse("对方暂时无法应战。");
  fights::Setup setup{.left = sideOf(bout, bout.left, true),
                      .right = sideOf(bout, bout.right, bout.isRightLive),
                      .type = bout.type,
                      .outcome = kBoutOutcome};
  setup.data = G_Fun::getObToJosn(noteOf(bout, setup));
  return setup;
}

Result bookBout(const BoutNote& note, MB_RecData& replay, bool isLeftWin) {
  Result result{.left = note.left,
                .right = note.right,
                .leftPower = note.leftPower,
                .rightPower = note.rightPower,
                .isLeftWin = isLeftWin,
                .data = note.data};
  if (note.keepsReplay) {
    // A fighter's card is asked for by these, also that of a stored team.
    replay.L_ID = note.left;
    replay.r_ID = note.right;
    replay.isLeftWin = isLeftWin;
    // Stored before the handler runs, so that it finds the id in its Result.
    result.replay = keepReplay(replay);
  }
  if (note.outcome) boutOutcomes().at(note.outcome)(result);
  return result;
}

// As 1804 sends it; none when it is gone.
Text packedReplay(int id) {
  const std::optional<Row> row = sqlRow("SELECT record FROM replays WHERE id = ?", id);
  return row ? row->text(0) : Text();
}

const Feature kVersus("versus", [] {
  schema("versus",
         {"CREATE TABLE standings (account INTEGER PRIMARY KEY, power INTEGER, stones INTEGER, "
          "body_exp INTEGER, exp INTEGER)",
          "CREATE INDEX standings_by_power ON standings (power DESC, account)",
          "CREATE INDEX standings_by_stones ON standings (stones DESC, account)",
          "CREATE TABLE replays (id INTEGER PRIMARY KEY AUTOINCREMENT, kept_at INTEGER, "
          "record TEXT)"});
  hooks::afterSaveWritten.add(noteStanding);
  hooks::afterResidents.add(noteMissingStandings);
  // Age is checked here and not on reading, so a record can still be fetched until the first
  // midnight after its two weeks.
  hooks::atMidnight.add(
      [] { sql("DELETE FROM replays WHERE kept_at < ?", now() - kReplaySeconds); });

  // Live bouts end here. The setup that decide makes names no outcome, and decide books its bout
  // itself.
  fights::onEnd(kBoutOutcome, [](const fights::Ending& end) {
    bookBout(*G_Fun::getObFromJosn<BoutNote>(end.data), *end.replay, end.record.isLeftWin);
  });

  on(kFreePK_GetBiWuZJ_Rec, [](Call&, const WS_FreePK_GetBiWuZJ_RecC& ask) {
    WS_FreePK_GetBiWuZJ_RecRC reply;
    reply.recD = packedReplay(ask.yz_id != 0 ? duels::replayOfLine(ask.yz_id) : ask.save_id);
    if (!reply.recD) refuse("这场战斗的记录已经过期。");
    reply.isAutoTest = ask.isAutoTest;
    reply.save_idx = ask.save_idx;
    return reply;
  });
  on(kFreeGetBattleRec, [](Call&, const WS_FreeGetBattleRecC& ask) {
    const Text packed = packedReplay(toInt(std::atof(ask.id.c_str())));
    if (!packed) refuse("这场战斗的记录已经过期。");
    WS_FreeGetBattleRecRC reply;
    // Unlike 1804, this message carries the JSON compressed with LZMA and written as base64, so
    // the stored LZ4 form is unpacked first.
    reply.d = cipher::base64(G_Fun::compressLZMA(G_Fun::DecompressBufferLZ4(packed).str()));
    return reply;
  });
});

}  // namespace

void noteStanding(Seat& seat) {
  // Other kinds of save belong to the same account and would overwrite its row.
  if (seat.kind() != SaveDataE::YueKa_FS) return;
  const M_PData& person = seat.player();
  sql("REPLACE INTO standings VALUES (?, ?, ?, ?, ?)", seat.id(), powerOf(fights::partyOf(seat)),
      toInt(seat.count("灵石")), toInt(person.m_uBodyExp), toInt(person.m_uXiuZhenExp));
}

Standing standingOf(int account) {
  const std::optional<Row> row =
      sqlRow("SELECT power, stones, body_exp, exp FROM standings WHERE account = ?", account);
  if (!row) return {};
  return {account, row->integer(0), row->integer(1), row->integer(2), row->integer(3)};
}

int powerRankOf(int account) {
  const Standing own = standingOf(account);
  if (own.account == 0) return 0;
  // Counts those ahead: a higher power, or the same power and a lower account. With power 900 for
  // account 7 and 500 for accounts 3 and 5, account 5 has two ahead and is third. The outer `power
  // >= ?1` repeats what the bracket implies, as a plain range that the index on power can serve.
  return 1 + sqlNumber(
                 "SELECT count(*) FROM standings WHERE power >= ?1 AND "
                 "(power > ?1 OR account < ?2)",
                 own.power, account);
}

fights::Side storedTeamOf(int account) {
  Seat seat(account);
  return fights::storedTeamOf(seat);
}

int powerOf(const fights::Side& side) {
  double sum = 0;
  for (const Ptr<BattleRoleData>& fighter : side.fighters) sum += fighter->getFT();
  return toInt(sum);
}

Text whyBusy(const Account& account) {
  if (fights::isFighting(account)) return "战斗还没有结束。";
  // A player without a current save fails this comparison too. The seat below is taken only once
  // the ancestor's save is known to be the current one.
  if (account.currentSave() != SaveDataE::YueKa_FS) return "请先回到上界。";
  Seat seat(account.id());
  return trials::runOf(seat) ? "请先离开历练。" : "";
}

void start(const Bout& bout) { fights::startByPush(liveSetupOf(bout)); }

Ptr<MB_RecData> startForReply(const Bout& bout) { return fights::start(liveSetupOf(bout)); }

Result decide(const Bout& bout) {
  // Neither side is live, so whyBusy isn't asked and a bout can be decided whatever the two
  // players are doing.
  const fights::Setup setup{.left = sideOf(bout, bout.left, false),
                            .right = sideOf(bout, bout.right, false),
                            .type = bout.type};
  const BoutNote note = noteOf(bout, setup);
  const Ptr<MB_RecData> replay = fights::decide(setup);
  return bookBout(note, *replay, replay->isLeftWin);
}

void onEnd(const char* outcome, std::function<void(const Result&)> book) {
  if (!boutOutcomes().try_emplace(outcome, std::move(book)).second) {
    throw GameError(std::string("two features book the bouts ") + outcome);
  }
}

int keepReplay(const MB_RecData& replay) {
  return sqlNumber("INSERT INTO replays (kept_at, record) VALUES (?, ?) RETURNING id", now(),
                   G_Fun::CompressBufferLZ4(G_Fun::getObToJosn(replay)));
}

Ptr<MB_RecData> keptReplay(int id) {
  const Text packed = packedReplay(id);
  return packed ? G_Fun::getObFromJosn<MB_RecData>(G_Fun::DecompressBufferLZ4(packed)) : nullptr;
}

}  // namespace server::versus

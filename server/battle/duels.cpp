#include "server/battle/duels.h"

#include <cstdint>
#include <cstdlib>

#include "core/json.h"
#include "core/random.h"
#include "net/protocol/duel_messages.h"
#include "server/battle/challenges.h"
#include "server/battle/versus.h"
#include "server/battle/versus_numbers.h"
#include "server/community/chat.h"

namespace server::duels {
namespace {

constexpr const char *kDuelOutcome = "duel", *kResidentAcceptsJob = "duel accepted";
constexpr int kResidentsToDrawFrom = 3;

const versus::DuelNumbers& duelNumbers() { return *versus::versusNumbers().duel; }

// A row of `duels`. It is open until `endsAt`, which accepting and withdrawing bring forward.
struct Appointment {
  int id = 0, host = 0, endsAt = 0;
  bool isDebate = false;
};

std::optional<Appointment> appointmentIn(const std::optional<Row>& row) {
  if (!row) return std::nullopt;
  return Appointment{row->integer(0), row->integer(1), row->integer(2), row->integer(3) != 0};
}

std::optional<Appointment> openAppointment(int id) {
  return appointmentIn(sqlRow(
      "SELECT id, host, ends_at, is_debate FROM duels WHERE id = ? AND ends_at > ?", id, now()));
}

std::optional<Appointment> openAppointmentOf(const Account& host) {
  return appointmentIn(
      sqlRow("SELECT id, host, ends_at, is_debate FROM duels WHERE host = ? AND ends_at > ?",
             host.id(), now()));
}

void closeAppointment(const Appointment& duel) {
  sql("UPDATE duels SET ends_at = ? WHERE id = ?", now(), duel.id);
  cancel({kResidentAcceptsJob, duel.host});
}

void postAppointment(const Account& host, bool isDebate, int seconds) {
  ChatRC_One4YueZhan line;
  line.id = sqlNumber("INSERT INTO duels (host, ends_at, is_debate) VALUES (?, ?, ?) RETURNING id",
                      host.id(), now() + seconds, isDebate);
  line.ls = duelNumbers().fee;
  line.ft = line.now_ft = versus::standingOf(host.id()).power;
  line.is_ld = isDebate;
  line.preS = isDebate ? Text("不比修为，只比章法，") : format("本人战力{0}，", line.ft);
  const int posted = chat::post(
      {ChatMode::YueZhan},
      {.kind = ChatRC_OneEnum::YueZhan, .text = G_Fun::getObToJosn(line), .sender = host.id()});
  sql("UPDATE duels SET line = ? WHERE id = ?", posted, line.id);
}

// One of about the player's power; 0 in a world without residents.
int drawResidentFor(const Account& player) {
  const std::vector<Row> rows =
      sql("SELECT account FROM standings JOIN accounts ON id = account WHERE is_resident "
          "ORDER BY abs(power - ?), account LIMIT ?",
          versus::standingOf(player.id()).power, kResidentsToDrawFrom);
  return rows.empty() ? 0 : rows[size_t(chance::next(0, int(rows.size())))].integer(0);
}

// The host stands on the left, unless he is a resident.
void startDuel(const Appointment& duel, int guest) {
  const bool isHostResident = Account(duel.host).isResident();
  const int right = isHostResident ? duel.host : guest;
  closeAppointment(duel);
  versus::start({.left = isHostResident ? guest : duel.host,
                 .right = right,
                 .isRightLive = !Account(right).isResident(),
                 .type = MB_RecTypeE::YueZhanPK,
                 .outcome = kDuelOutcome,
                 .data = toText(duel.id),
                 .keepsReplay = true,
                 .isDebate = duel.isDebate});
}

WS_FreeHD_YueZhanRC openOwnAppointment(Call& c, const WS_FreeHD_YueZhanC& ask) {
  if (openAppointmentOf(c)) refuse("你的约战还在等人应战。");
  if (const Text why = versus::whyBusy(c); !why.empty()) refuse(why);
  c.take("灵石", duelNumbers().fee);
  postAppointment(c, ask.is_ld, duelNumbers().openSeconds);
  schedule(exactNow() + duelNumbers().residentAcceptsAfter, {kResidentAcceptsJob, c.id()});
  WS_FreeHD_YueZhanRC reply;
  reply.wait_t = duelNumbers().openSeconds;
  return reply;
}

void acceptAppointment(Call& c, int id) {
  const std::optional<Appointment> duel = openAppointment(id);
  if (!duel) refuse("该约战已经结束。");
  if (duel->host == c.id()) refuse("你不能挑战自己。");
  if (const Text why = versus::whyBusy(c); !why.empty()) refuse(why);
  const Account host(duel->host);
  if (!host.isResident() && !versus::whyBusy(host).empty()) refuse("对方暂时无法应战。");
  c.take("灵石", duelNumbers().fee);
  startDuel(*duel, c.id());
}

WS_FreeHD_PK_RC askForFight(Call& c, const WS_FreeHD_PK_C& ask) {
  if (ask.pk_type == WS_PK_Type::QieCuo) challenges::spar(c);
  else if (ask.pk_type != WS_PK_Type::YueZhan) refuse(kBadRequest);
  else if (!ask.isCreate) acceptAppointment(c, ask.pk_id);
  else if (!openAppointmentOf(c)) refuse("该约战已经结束。");
  WS_FreeHD_PK_RC reply;
  reply.pk_type = ask.pk_type;
  return reply;
}

void letResidentAccept(const Job& job) {
  const Account host(job.account);
  const std::optional<Appointment> duel = openAppointmentOf(host);
  if (!duel) return;
  if (!versus::whyBusy(host).empty()) return schedule(exactNow() + duelNumbers().retrySeconds, job);
  if (const int resident = drawResidentFor(host)) startDuel(*duel, resident);
}

// Whoever reads the duel channel finds the open appointment of a resident among its lines.
void keepResidentsAppointmentOpen(const Account& reader) {
  const std::vector<int> shown = chat::shownLines({ChatMode::YueZhan});
  if (sqlRow("SELECT 1 FROM duels JOIN accounts ON accounts.id = host "
             "WHERE is_resident AND ends_at > ? AND line >= ?",
             now(), shown.empty() ? INT32_MAX : shown.front())) {
    return;
  }
  if (const int resident = drawResidentFor(reader)) postAppointment(Account(resident), false, kDay);
}

const Feature kDuels("duels", [] {
  schema("duels", {"CREATE TABLE duels (id INTEGER PRIMARY KEY AUTOINCREMENT, host INTEGER, "
                   "ends_at INTEGER, is_debate INTEGER, line INTEGER, replay INTEGER DEFAULT 0)",
                   "CREATE INDEX duels_by_end ON duels (ends_at)",
                   "CREATE INDEX duels_by_line ON duels (line)"});
  hooks::atMidnight.add(
      [] { sql("DELETE FROM duels WHERE ends_at < ?", now() - versus::kReplaySeconds); });
  onJob(kResidentAcceptsJob, letResidentAccept);
  versus::onEnd(kDuelOutcome, [](const versus::Result& result) {
    sql("UPDATE duels SET replay = ? WHERE id = ?", result.replay, std::atoi(result.data.c_str()));
    chat::announce({ChatMode::YueZhan});
  });
  hooks::beforeChatRead.add([](Account& reader, ChatMode mode) {
    if (mode == ChatMode::YueZhan) keepResidentsAppointmentOpen(reader);
  });
  hooks::listFoughtDuels.add([](const std::vector<int>& lines, List<int>& fought) {
    for (const int line : lines) {
      if (replayOfLine(line) != 0) fought.add(line);
    }
  });

  on(kFreeHD_PK, askForFight);
  on(kFreeHD_YueZhan, openOwnAppointment);
  on(kFreeHD_YueZhan_QX, [](Call& c) {
    const std::optional<Appointment> duel = openAppointmentOf(c);
    if (!duel) refuse("该约战已经结束。");
    closeAppointment(*duel);
  });
  on(kFreeHD_YueZhan_State, [](Call& c) {
    WS_FreeHD_YueZhan_StateRC reply;
    if (const auto duel = openAppointmentOf(c)) reply.wait_t = duel->endsAt - now();
    return reply;
  });
});

}  // namespace

int replayOfLine(int line) { return sqlNumber("SELECT replay FROM duels WHERE line = ?", line); }

}  // namespace server::duels

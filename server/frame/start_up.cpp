/*
 * Brings the server up in two stages: the game's rules and features, once in a process, and then a
 * world stored in a database. `startRules` must come first, because the set-ups declare the tables
 * that `openDatabase` creates and the handlers of the jobs that `openWorld` catches up on. Opening
 * makes the world's row if it is missing, mends impossible times, sets the clock to where the
 * world stopped and runs it forward. The start and number read there are kept in `world`.
 */
#include "server/frame/start_up.h"

#include <cmath>
#include <map>

#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"
#include "core/json.h"
#include "core/wall_clock.h"
#include "data/game_data_load.h"
#include "data/start_up.h"
#include "persons/rules/manage_person.h"
#include "server/call.h"
#include "server/frame/transaction.h"
#include "server/frame/world_time.h"

namespace server {
namespace {

struct OpenWorld {
  int start = 0, number = 0;
  bool isTest = false;
} world;

// Sorted by name, so the order of set-up doesn't depend on the order in which the `Feature`
// objects were constructed, except among equal names. As a function static it is ready even for a
// constructor that runs before main.
std::multimap<std::string, void (*)()>& features() {
  static std::multimap<std::string, void (*)()> all;
  return all;
}

std::map<Text, std::function<Text(Account&, const Text&)>>& testOrders() {
  static std::map<Text, std::function<Text(Account&, const Text&)>> all;
  return all;
}

void setUpFrame() {
  // AUTOINCREMENT begins at 1 and never gives an id twice, which leaves account 0 for the world's
  // own records. The last step adds `times` only where it is missing, as json_insert keeps a value
  // that is there. Without json_valid one damaged record would make the whole migration fail.
  schema("frame", {R"(
    CREATE TABLE world (start INTEGER NOT NULL, number INTEGER NOT NULL, clock REAL NOT NULL);
    CREATE TABLE accounts (
      id INTEGER PRIMARY KEY AUTOINCREMENT,
      user_name TEXT UNIQUE, password_hash TEXT, identity TEXT UNIQUE,
      ticket_hash TEXT UNIQUE, login_address TEXT,
      nick TEXT UNIQUE COLLATE NOCASE,
      is_resident INTEGER NOT NULL DEFAULT 0, created INTEGER NOT NULL,
      jade INTEGER NOT NULL DEFAULT 0, jade_paid INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE saves (
      account INTEGER NOT NULL, kind INTEGER NOT NULL,
      part INTEGER NOT NULL, x INTEGER NOT NULL DEFAULT 0, y INTEGER NOT NULL DEFAULT 0,
      json TEXT NOT NULL, PRIMARY KEY (account, kind));
    CREATE TABLE records (
      account INTEGER NOT NULL, slot INTEGER NOT NULL, name TEXT NOT NULL, json TEXT NOT NULL,
      PRIMARY KEY (account, slot, name));
    CREATE TABLE jobs (
      id INTEGER PRIMARY KEY, due REAL NOT NULL,
      kind TEXT NOT NULL, account INTEGER NOT NULL, key TEXT NOT NULL, data TEXT,
      UNIQUE (kind, account, key));
    CREATE INDEX jobs_by_time ON jobs (due))",
                   "ALTER TABLE accounts ADD COLUMN created_address TEXT;"
                   "UPDATE accounts SET created_address = login_address",
                   // 0 searches left used to be left out; now that means 1.
                   "UPDATE records SET json = json_insert(json, '$.times', 0)"
                   " WHERE name = 'DB_YJ_CreateRole' AND json_valid(json)"});
  onJob("midnight", [](const Job& job) {
    // The job renews itself: without this line there would be no midnight after this one.
    schedule(midnightAfter(now()), job);
    hooks::atMidnight();
  });
}

void createWorld() {
  // The remainder comes before abs, which fails on the smallest 64-bit integer. It lies between
  // -999999999 and 999999999, so the number is 1 to 1000000000: a random -1234567890123 leaves
  // -567890123 and gives 567890124.
  sql("INSERT INTO world VALUES (?, abs(random() % 1000000000) + 1, ?)", now(), exactNow());
  schedule(midnightAfter(now()), {"midnight"});
}

// A wrong date has carried the world to an impossible time. Whatever is stored from there counts as
// now: jobs come due, and of a player's other numbers hardly one is as large as a time.
void returnToNow() {
  logWarning("a wrong date has carried this world to an impossible time: it goes on today");
  sql("UPDATE world SET start = min(start, ?)", now());
  sql("UPDATE accounts SET created = min(created, ?)", now());
  sql("UPDATE jobs SET due = min(due, ?)", now());
  // Comes after the update, which pulls later jobs to now and would do the same to this one.
  schedule(midnightAfter(now()), {"midnight"});
  // The first statement yields a rowid and the JSON path of each integer that lies after now; the
  // second sets that path to now. With now at 1000, {"a":1500,"b":7} yields $.a and becomes
  // {"a":1000,"b":7}.
  const auto mend = [](Statement findLater, Statement setOne) {
    for (const Row& later : sql(findLater, now())) {
      sql(setOne, later.text(1), now(), later.integer(0));
    }
  };
  // A damaged save has no such numbers, and stays as it is.
  mend(
      "SELECT r.rowid, n.fullkey FROM records r, json_tree(iif(json_valid(r.json), r.json, NULL)) n"
      " WHERE n.type = 'integer' AND n.atom > ?",
      "UPDATE records SET json = json_set(json, ?, ?) WHERE rowid = ?");
  mend(
      "SELECT s.rowid, n.fullkey FROM saves s, json_tree(iif(json_valid(s.json), s.json, NULL)) n"
      " WHERE n.type = 'integer' AND n.atom > ?",
      "UPDATE saves SET json = json_set(json, ?, ?) WHERE rowid = ?");
}

}  // namespace

Feature::Feature(const char* name, void (*setUp)()) { features().emplace(name, setUp); }

void startRules() {
  static bool isStarted = false;
  // The flag is set before the work, so a start that has thrown isn't tried again by a second
  // call.
  if (std::exchange(isStarted, true)) return;
  setWallClock(&now);
  ManagePerson::isLazy = true;
  startStores();
  GameDataLoad::GI().Again();
  startManagers([] {});
  if (!damagedTables().empty()) throw GameError("can't read " + damagedTables().first().str());
  // The copy must hold the tables just read, and must exist before the first transaction, whose
  // end puts it back into the globals.
  Transaction::rememberIdleRules();
  setUpFrame();
  for (const auto& [name, setUp] : features()) setUp();
}

void openWorld(const WorldOptions& options) {
  openDatabase(options.database);
  if (options.whenLocked) options.whenLocked();
  // A provisional clock: the stored one hasn't been read yet, and `createWorld` needs the time.
  resetClock(timeAtStart(0, options.time));
  if (!sqlRow("SELECT 1 FROM world")) transact(createWorld);
  // A transaction that changes rows writes this clock when it commits, so it is the last moment at
  // which the world is known to have run.
  const double stored = sqlRow("SELECT clock FROM world")->real(0);
  const double time = timeAtStart(stored, options.time);
  if (std::abs(time - options.time) > kMinute) warnOfDate(options.time, time);
  // Goes back to the stored time so that `runJobsUntil` can pass through the time between and run
  // what came due in it. An impossible time is no place to continue from, so then the clock goes
  // straight to `time`.
  resetClock(isPossibleTime(stored) ? stored : time);
  if (!isPossibleTime(stored)) transact(returnToNow);
  // Read after `returnToNow`, which may have lowered the start.
  const Row row = *sqlRow("SELECT start, number FROM world");
  world = {row.integer(0), row.integer(1), options.isTest};
  runJobsUntil(time);
  beforeStart();
  transact([] { hooks::atStart(); });
}

void closeWorld() { closeDatabase(); }

int worldStart() { return world.start; }
int databaseNumber() { return world.number; }
bool isTest() { return world.isTest; }

// The empty owner means account 0 and slot -1. It throws outside a transaction, and the reference
// is good only until that transaction ends.
Record& worldRecord(const RecordType& type) { return Transaction::current().record({}, type); }

const Record& numbers(const char* name, const RecordType& type) {
  static std::map<std::pair<std::string, const RecordType*>, Ptr<Record>> tables;
  Ptr<Record>& table = tables[{name, &type}];
  // A file is read once for each name and type, then kept for the process. A read that throws
  // leaves the entry null, so the next call tries again.
  if (table) return *table;
  const Text path = platform::assetsFolder() + "/server/" + name + ".json";
  std::string json;
  if (!readWholeFile(path, json)) throw GameError("can't read " + path.str());
  table = G_Fun::readRecord(json, type, path);
  return *table;
}

void onTestOrder(const char* word, std::function<Text(Account&, const Text&)> order) {
  if (!testOrders().try_emplace(word, std::move(order)).second) {
    throw GameError(std::string("two test orders are named ") + word);
  }
}

Text runTestOrder(const Text& word, int id, const Text& rest) {
  const auto order = testOrders().find(word);
  if (order == testOrders().end()) throw GameError("the server has no order " + word.str());
  Account account(id);
  Text answer;
  // When the order throws, its changes to the database are rolled back and no answer is returned.
  transact([&] { answer = order->second(account, rest); });
  return answer;
}

}  // namespace server

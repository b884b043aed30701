/*
 * Runs the whole server inside the test process and gives each test a world of its own. The
 * environment prepares the time zone, data folder and rules once, and a populated database is
 * built once and then copied for each test. A client's request goes from `askRaw` into `handle`,
 * comes back through `send` into `received`, and is matched to its reply by tag. Helpers that read
 * or prepare a player work in transactions, so they need the world that `SetUp` opens and
 * `TearDown` closes.
 */
#include "server_test.h"

#include <unistd.h>

#include <filesystem>

#include "base/log.h"
#include "base/platform.h"
#include "core/cheat_fun.h"
#include "core/random.h"
#include "net/protocol/cipher_keys.h"
#include "server/battle/fights.h"
#include "server/battle/versus.h"
#include "server/frame/start_up.h"

namespace server {
namespace {

class ServerEnvironment : public testing::Environment {
  // POSIX counts offsets westward, so CST-8 means eight hours ahead of UTC. That makes `kStart`,
  // which is 01:00 UTC, read as 9:00 local time.
  void SetUp() override {
    ::setenv("TZ", "CST-8", 1);
    ::tzset();
    setLogLevel(LogLevel::Warning);
    // The process id keeps test processes that run side by side out of each other's databases.
    platform::setDataFolder(testing::TempDir() + "server_tests" + std::to_string(::getpid()));
    startRules();
  }
  void TearDown() override { std::filesystem::remove_all(platform::dataFolder().str()); }
};

// Registration has to happen before the tests run, hence a static initializer. The framework owns
// the environment and deletes it, so nothing here may.
const auto* const kEnvironment = testing::AddGlobalTestEnvironment(new ServerEnvironment);

Text unusedDatabase(const Text& name) {
  const Text file = platform::dataFolder() + "/" + name + ".sqlite";
  // SQLite keeps a write-ahead log and its index beside the database. Left behind, they would be
  // taken for part of the new file. Removing a file that doesn't exist is no error.
  for (const char* suffix : {"", "-wal", "-shm"}) std::filesystem::remove(file.str() + suffix);
  return file;
}

// Moving the residents in takes longer than most tests, so it is done once.
Text copyOfNewWorld(double time) {
  // Only the first call builds the world, so `time` has no effect on later calls.
  static const Text original = [&] {
    const Text file = unusedDatabase("new world");
    chance::seed(1);
    openWorld({.database = file, .time = time, .isTest = true});
    closeWorld();
    return file;
  }();
  const Text copy = unusedDatabase("world");
  // Only the main file is copied, without a log, which is why the world is closed before this.
  std::filesystem::copy_file(original.str(), copy.str());
  return copy;
}

void enterAsAncestor(TestClient& client, const Text& nick) {
  transact([&] {
    SaveData save;
    save.m_oPlayer = New;
    save.m_oPlayer->setName(nick);
    Account(client.id()).createSave(SaveDataE::YueKa_FS, save, 4);
    Seat seat(client.id());
    versus::noteStanding(seat);
  });
  client.state.save = SaveDataE::YueKa_FS;
}

}  // namespace

// Jobs already due run before the search, so a reply or push that they send is found too. Tags
// count up, so an earlier request's reply can't match.
Text TestClient::askRaw(WS_Enum id, const Text& json) {
  received.clear();
  WS_Msg request;
  request.eTag = id;
  request.tag = ++lastTag_;
  request.data = json;
  handle(request);
  runJobsUntil(exactNow());
  const Ptr<WS_Msg> reply =
      received.find([&](const Ptr<WS_Msg>& message) { return message->tag == request.tag; });
  return reply ? reply->data : Text();
}

void TestClient::send(const List<Text>& envelopes) {
  for (const Text& envelope : envelopes) received.add(G_Fun::getObFromJosn<WS_Msg>(envelope));
}

void ServerTest::SetUp() {
  errors_ = errorCount();
  database_ = copyOfNewWorld(kStart);
  // Seeded again because the first test of a process has also drawn numbers for building the
  // world, and later ones haven't. Each test thus starts from the same point.
  chance::seed(1);
  const Ptr<CipherKeys> keys = CipherKeys::random();
  keys->deploy();
  key_ = keys->cheat_key;
  // Work and continuation run at once on the caller's thread, so `get` has its answer when
  // `answer` returns.
  http_.emplace(HttpService::Options{key_, 8101, 8102, [](const auto& work, const auto& then) {
                                       work();
                                       then();
                                     }});
  openWorld({.database = database_, .time = kStart, .isTest = true});
}

void ServerTest::TearDown() {
  // The clients go first, while the world that their sessions belong to is still open.
  clients_.clear();
  reportEndedSessions();
  closeWorld();
  // Equality means that announced errors which don't occur fail the test as well.
  EXPECT_EQ(errorCount(), errors_) << "error lines were logged";
}

void ServerTest::restart(double seconds) {
  const double time = exactNow() + seconds;
  closeWorld();
  for (TestClient& client : clients_) client.records.clear();
  openWorld({.database = database_, .time = time, .isTest = true});
}

HttpAnswer ServerTest::get(const Text& target, const Text& address) {
  HttpAnswer result;
  http_->answer(target, address, [&](const HttpAnswer& answer) { result = answer; });
  return result;
}

Ptr<WS_Login4UserNameRC> ServerTest::logIn(const Text& name, const Text& password,
                                           const Text& address) {
  WS_Login4UserNameC ask;
  ask.UserName = name;
  ask.Pwd = password;
  const Text body = get("/login?v=" + CheatFun::AES_Encrypt(frames::body(ask), key_), address).body;
  return frames::readBody<WS_Login4UserNameRC>(CheatFun::AES_Decrypt(body, key_));
}

TestClient& ServerTest::connect(Port port, const Text& address) {
  // A deque doesn't move its elements when it grows at the end, so references to earlier clients
  // stay valid.
  return clients_.emplace_back(port, address);
}

// The order matters: the login yields the code that verifies the connection, and the ancestor is
// created for the account that this connection then has.
TestClient& ServerTest::play(const Text& nick) {
  TestClient& client = connect();
  client.ask(kLogin4Verify, *logIn("player" + nick)->m_oVC);
  WS_RegisterC registration;
  registration.nickName = nick;
  if (!client.ask(kRegister, registration)->isSuc) throw GameError("can't register " + nick.str());
  enterAsAncestor(client, nick);
  client.received.clear();
  return client;
}

void ServerTest::seated(const TestClient& client, const std::function<void(Seat&)>& work) {
  transact([&] {
    Seat seat(client.id(), client.state.save.value_or(SaveDataE::YueKa_FS));
    work(seat);
  });
}

void ServerTest::give(const TestClient& client, const Text& name, double count, const Giving& how) {
  seated(client, [&](Seat& seat) { seat.give(name, count, how); });
}

bool ServerTest::isFighting(const TestClient& client) {
  bool is = false;
  transact([&] { is = fights::isFighting(Account(client.id())); });
  return is;
}

double ServerTest::countOf(const TestClient& client, const Text& name) {
  double count = 0;
  seated(client, [&](Seat& seat) { count = seat.count(name); });
  return count;
}

// Residents' accounts are left out, but all saves, records and jobs count. The separator keeps
// columns apart: "1", "23" gives 1|23| and "12", "3" gives 12|3|. Rows come in no stated order, so
// compare states only within one test.
Text ServerTest::storedState() {
  std::string state;
  for (const Statement table :
       {Statement("SELECT * FROM accounts WHERE NOT is_resident"), Statement("SELECT * FROM jobs"),
        Statement("SELECT * FROM saves"), Statement("SELECT * FROM records")}) {
    for (const Row& row : sql(table)) {
      for (size_t i = 0; i < row.columns.size(); ++i) state += row.text(int(i)).str() + "|";
    }
  }
  return state;
}

}  // namespace server

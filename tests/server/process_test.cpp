// The real program, over its real ports.
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <chrono>
#include <csignal>
#include <deque>
#include <filesystem>
#include <thread>

#include "base/platform.h"
#include "core/json.h"
#include "core/random.h"
#include "data/m_pdata.h"
#include "data/save_data.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/login_messages.h"
#include "remote.h"
#include "server/frame/bounds.h"

namespace server {
namespace {

// Servers that one test starts in turn share folder_, so a later one finds what an earlier one has
// stored. TearDown runs after the test body has destroyed its local servers, so their SIGTERM has
// gone out before the folder is removed.
class ServerProgram : public testing::Test {
 protected:
  void TearDown() override { std::filesystem::remove_all(folder_.str()); }
  const Text folder_ = platform::dataFolder() + "/program";
};

}  // namespace

TEST_F(ServerProgram, KeepsKeysAndPlayersLocksItsDatabaseAndEndsOnSigterm) {
  ServerProcess first(folder_, ServerProcess::ByHand);
  RemoteClient client(first);
  client.enter("甲");
  // On a folder in use the second server must not print its "listening" line, which makes the
  // constructor throw. The ping after it shows that the first server hasn't suffered.
  EXPECT_THROW(ServerProcess(folder_, ServerProcess::ByHand), GameError);
  EXPECT_TRUE(client.ask(kPing)->isSuc);
  first.process.signal(SIGTERM);
  EXPECT_EQ(first.process.finish(60), 0);

  ServerProcess second(folder_, ServerProcess::ByHand);
  // ByHand reads the keys from players.json in the folder, so equal keys mean that the second
  // start has kept the file instead of making new ones.
  EXPECT_EQ(second.keys->cheat_key, first.keys->cheat_key);
  RemoteClient again(second);
  again.enter("甲");
  EXPECT_EQ(again.id(), client.id());
}

TEST_F(ServerProgram, ClosesASocketThatSendsNonsenseAndServesTheOthers) {
  ServerProcess server(folder_, ServerProcess::UnderTest);
  const Text& key = server.keys->cheat_key;
  RemoteClient honest(server);
  honest.enter("甲");
  const Text large(std::string(size_t(bounds().frameBytesBeforeTicket), 'x'));
  WS_MultipleMsgC batch;
  batch.list.resize(frames::kMaxClientBatch + 1,
                    frames::packClientFrame(frames::envelope(kPing.id, 1, "{}"), key));
  // In turn: no packed frame at all, broken JSON under the right key, a good request under a wrong
  // key, a body too large for a client without a ticket, and a batch one longer than allowed. A
  // fresh connection takes each, as the one before should be closed.
  for (const Text& frame : {
           Text("?"),
           frames::packClientFrame("{", key),
           frames::packClientFrame(frames::envelope(kPing.id, 1, "{}"), "another key"),
           frames::packClientFrame(frames::envelope(kPing.id, 1, large), key),
           frames::packClientFrame(
               frames::envelope(WS_Enum::WS_MultipleMsg4C, 1, frames::body(batch)), key),
       }) {
    RemoteClient hostile(server);
    // The server may close while a large frame is still being written.
    const auto sendAndAsk = [&] {
      hostile.sendFrame(frame);
      hostile.ask(kPing);
    };
    EXPECT_ANY_THROW(sendAndAsk()) << frame.sub(0, 40);
  }
  EXPECT_ANY_THROW(RemoteClient(server, "/Other"));
  // The same large body passes here, because this client has shown its ticket: the smaller bound
  // holds only before that.
  EXPECT_TRUE(honest.ask(kPing, large)->isSuc);
  EXPECT_EQ(server.process.finish(60), 0);
}

TEST_F(ServerProgram, SlowsAPlayerWhoSendsTooFastAlsoWhenHeConnectsAnew) {
  ServerProcess server(folder_, ServerProcess::ByHand);
  // A RemoteClient can be neither copied nor moved, so a vector could not grow with it; a deque
  // leaves its elements where they are.
  std::deque<RemoteClient> clients;
  const auto ticket = clients.emplace_back(server).logIn("甲")->m_oVC;
  const auto begin = std::chrono::steady_clock::now();
  // The burst may pass at once, but the remaining requestsPerSecond + 1 requests need about a
  // second, of which 900 ms are demanded. At 0, 100, 200 and so on a new connection shows the same
  // ticket, so an allowance counted by connection would start afresh and the loop would end too
  // soon.
  for (int i = 0; i < bounds().requestBurst + bounds().requestsPerSecond + 1; ++i) {
    if (i % 100 == 0) clients.emplace_back(server).show(*ticket);
    clients.back().ask(kPing);
  }
  EXPECT_GT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(900));
}

// Both frames have come before the server looks. The first one's last request wants the same name
// as the second one's first.
TEST_F(ServerProgram, AFullFrameLetsTheOtherPlayersHaveTheirTurns) {
  ServerProcess server(folder_, ServerProcess::UnderTest);
  RemoteClient greedy(server), modest(server);
  modest.show(*modest.logIn("乙")->m_oVC);
  greedy.show(*greedy.logIn("甲")->m_oVC);
  const auto pack = [&](WS_Enum id, const Text& body) {
    // Tag 0 is one that ask doesn't use, since it counts from 1. The answers to these frames are
    // therefore skipped when the test later waits for its own.
    return frames::packClientFrame(frames::envelope(id, 0, body), server.keys->cheat_key);
  };
  const auto sendFullFrame = [&](RemoteClient& client, int placeOfName) {
    WS_MultipleMsgC batch;
    batch.list.resize(frames::kMaxClientBatch, pack(kPing.id, "{}"));
    batch.list[placeOfName] = pack(kRegister.id, R"({"nickName":"甲"})");
    client.sendFrame(pack(WS_Enum::WS_MultipleMsg4C, frames::body(batch)));
  };
  server.process.signal(SIGSTOP);
  sendFullFrame(greedy, frames::kMaxClientBatch - 1);
  sendFullFrame(modest, 0);
  server.process.signal(SIGCONT);
  const Text other = R"({"nickName":"丙"})";
  // Whoever was served first has got 甲 and keeps it when he asks for 丙. Were the greedy frame
  // worked off in one go, its last request would win the name, and both expectations would fail.
  EXPECT_EQ(modest.ask(kRegister, other)->showS, "甲");
  EXPECT_EQ(greedy.ask(kRegister, other)->showS, "丙");
}

TEST_F(ServerProgram, DropsAClientThatDoesNotRead) {
  ServerProcess server(folder_, ServerProcess::UnderTest);
  RemoteClient client(server);
  client.enter("甲");
  std::string noise(100000, ' ');  // so that it can't be compressed
  for (char& c : noise) c = char('a' + chance::next(0, 26));
  const Text push = format("push {0} 563 ", client.id()) + "{\"text\":\"" + Text(noise) + "\"}";
  // Twice the bound, because the system's socket buffers take some of the bytes before the
  // server's own queue fills. For a bound of 1,000,000 that makes 20 pushes.
  for (int sent = 0; sent < 2 * bounds().sendQueueBytes; sent += int(noise.size())) {
    server.order(push);
  }
  EXPECT_ANY_THROW(client.ask(kPing));
}

// A limit on the size of its files stands in for the disk. The choice of a track has a job follow
// two seconds later.
TEST_F(ServerProgram, OnAFullDiskItRefusesAndGoesOnWhenThereIsRoom) {
  // An ignored signal stays ignored in a child process. Without this, the first write beyond the
  // limit would kill the server instead of failing with an error; the test restores its own
  // handling right after the start.
  std::signal(SIGXFSZ, SIG_IGN);
  ServerProcess server(folder_, ServerProcess::ByHand);
  std::signal(SIGXFSZ, SIG_DFL);
  RemoteClient client(server);
  client.enter("甲");
  const auto choose = [&](const char* track) {
    return client.ask(kFreeChangeLastXL, format("{\"s_e\":1,\"m_sLast\":\"{0}\"}", track))->isSuc;
  };
  EXPECT_TRUE(choose("心法"));
  // Only the soft limit drops to one byte. The hard limit stays unlimited, so the soft one can be
  // raised again without special rights.
  const rlimit full{1, RLIM_INFINITY}, free{RLIM_INFINITY, RLIM_INFINITY};
  ASSERT_EQ(::prlimit(server.process.id(), RLIMIT_FSIZE, &full, nullptr), 0);
  // Three seconds outlast the two of the job, so it falls due while nothing can be written, and
  // the server must survive that too.
  std::this_thread::sleep_for(std::chrono::seconds(3));
  EXPECT_FALSE(choose("内功"));
  EXPECT_TRUE(client.ask(kPing)->isSuc);
  ::prlimit(server.process.id(), RLIMIT_FSIZE, &free, nullptr);
  EXPECT_TRUE(choose("内功"));
}

// Each request spends one action point. The one that a kill interrupts may count or not.
TEST_F(ServerProgram, KilledAtRandomItLosesNothingConfirmedAndDoublesNothing) {
  const int kills = std::getenv("LONG_TESTS") ? 200 : 4;
  double points = 1000000;
  for (int kill = 0; kill <= kills; ++kill) {
    ServerProcess server(folder_, ServerProcess::UnderTest);
    RemoteClient client(server);
    const auto save = G_Fun::getObFromJosn<SaveData>(client.enter("甲"));
    if (kill == 0) {
      server.order(format("set {0} m_uXingDongLi {1}", client.id(), points));
      server.order(format("set {0} m_uJJ_Idx 60", client.id()));
    } else {
      const double stored = save->m_oPlayer->getXDL();
      // After 10 confirmed requests from 1000000, 999990 is right, and so is 999989 if the kill
      // came between saving and answering. More would mean a confirmed request lost, less one
      // counted twice.
      ASSERT_TRUE(stored == points || stored == points - 1) << stored << " after " << points;
      points = stored;
    }
    // The count goes down only after an answer. When ask throws, points still holds what was
    // confirmed.
    auto spendOne = [&] {
      const auto reply = client.ask(kFreeXL4XDL, R"({"num":1,"type":"内功"})");
      EXPECT_TRUE(reply->isSuc) << reply->tips;
      --points;
      return reply->isSuc;
    };
    ASSERT_TRUE(spendOne());
    // The thread is declared after the server and joins when it is destroyed, so the kill has been
    // sent before the server object goes. The delay, up to 50 ms, lets it strike at different
    // moments of a request.
    const std::jthread killer([id = server.process.id(), delay = chance::next(0, 50000)] {
      std::this_thread::sleep_for(std::chrono::microseconds(delay));
      ::kill(id, SIGKILL);
    });
    // A refused request would end the loop without an exception and so fail the test; only the
    // broken connection may end it.
    EXPECT_ANY_THROW(while (spendOne()){});
  }
}

}  // namespace server

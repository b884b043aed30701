/*
 * Tests what the server does around each handler and job: the order of pushes, the undoing of
 * failed requests, changes of seat, kept saves, daily limits and scheduled jobs. One unlisted
 * message and one job are registered once and call whatever function the running test has stored.
 * Most checks then compare three things: the reply, the pushes received, and the state read from a
 * new seat.
 */
#include <filesystem>

#include "base/platform.h"
#include "base/type_of.h"
#include "core/session.h"
#include "core/tools.h"
#include "net/protocol/state_messages.h"
#include "server/frame/start_up.h"
#include "server_test.h"

namespace server {
namespace {

struct FrameTestNote : Record {
  int count = 0;
  FIELDS(FrameTestNote, count)
};

// A request, and a job, that do what the running test says.
constexpr Message<NoBody, WS_NormalRC> kTrial{.id = WS_Enum(999999), .isListed = false};
// Replaced by each test before use. The functions may refer to local variables of the test, so
// they must not be called after it has ended.
std::function<void(Call&)> trialHandler;
std::function<void(const Job&)> trialJob;

const Feature kFrameTest("frame test", [] {
  // Looks the function up at each call; registering trialHandler itself would copy it while it is
  // still empty.
  on(kTrial, [](Call& c) { trialHandler(c); });
  onJob("trial", [](const Job& job) { trialJob(job); });
});

Ptr<WS_NormalRC> runAs(TestClient& client, std::function<void(Call&)> handler) {
  trialHandler = std::move(handler);
  return client.ask(kTrial);
}

}  // namespace

TEST_F(ServerTest, PushesLeaveBeforeTheReplyAndSilentChangesAreOnlyBooked) {
  TestClient& he = play("甲");
  const auto reply = runAs(he, [](Call& c) {
    // 5 and 2 make 7, and 6 are taken. The bound ones go first, so the one left is unbound and
    // bd_num is 0.
    c.give("灵石", 5, {.bound = true});
    c.give("灵石", 2, {.tell = Tell::Silent});
    c.take("灵石", 6);
    c.give("仙玉", 9, {.tell = Tell::Quiet});
    c.takeJade(4);
  });
  EXPECT_TRUE(reply->isSuc);
  EXPECT_EQ(he.received.last()->eTag, kTrial.id);
  // The gift and the taking are pushed, the silent gift is not, yet it counts in the sum.
  EXPECT_EQ(he.pushes(kFreeFlushGoods4Game).count(), 2);
  EXPECT_EQ(he.pushes(kFreeFlushXY).last()->xy_num, 5);
  seated(he, [](Seat& seat) {
    EXPECT_EQ(seat.count("灵石"), 1);
    EXPECT_EQ(seat.player().m_dicGoodsNum["灵石"]->bd_num, 0);
    // Spending four jade lowers what he holds, but not what he has paid for.
    EXPECT_EQ(seat.jadePaid(), 9);
  });
}

TEST_F(ServerTest, RefusesCountsThatAreNotHeldOrNoCounts) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) { seat.give("灵石", 5, {.bound = true}); });
  for (const char* name : {"灵石", "铜钱", "仙玉", "行动力"}) {
    // NaN is neither less nor more than any number, so a plain comparison with the count held
    // would let it through.
    for (const double count : {1e9, -1.0, double(NAN), double(INFINITY)}) {
      trialHandler = [=](Call& c) { c.take(name, count); };
      refusal(he, kTrial);
    }
    trialHandler = [=](Call& c) { c.give(name, -1); };
    refusal(he, kTrial);
  }
  // He holds five, but all are bound.
  trialHandler = [](Call& c) { c.take("灵石", 1, {.unboundOnly = true}); };
  refusal(he, kTrial);
}

TEST_F(ServerTest, ExperienceStopsAtTheCap) {
  TestClient& he = play("甲");
  runAs(he, [](Call& c) {
    // Returns what was really added, which is less than asked for at the cap, and nothing once it
    // is reached.
    EXPECT_LT(c.giveExperience(JJEnum::修真, 1e9), 1e9);
    EXPECT_EQ(c.giveExperience(JJEnum::修真, 1), 0);
  });
  EXPECT_TRUE(he.pushes(kFreeFlushJJ).first()->isFull);
}

TEST_F(ServerTest, ARefusalOrAnExceptionUndoesAllForBothPlayers) {
  TestClient &he = play("甲"), &she = play("乙");
  for (const bool isRefusal : {true, false}) {
    trialHandler = [&](Call& c) {
      // Touches each kind of state a request can change: goods, jade, a record, a daily count, a
      // job, another player and a further save. All of it has to be undone together.
      c.give("灵石", 1);
      c.giveJade(1);
      ++c.record<FrameTestNote>().count;
      c.daily("tries").add();
      schedule(now() + 5, {"trial"});
      Seat(she.id()).giveCopper(7);
      c.enter(SaveDataE::YueKa_FS);
      if (isRefusal) refuse("不行。");
      throw GameError("on purpose");
    };
    EXPECT_TRUE(refusal(he, kTrial));
    // Only the reply arrives; the pushes of the undone changes are dropped, for her as well.
    EXPECT_EQ(he.received.count(), 1);
    EXPECT_TRUE(she.received.empty());
  }
  // Only the exception is logged. A refusal is an ordinary answer.
  expectErrors(1);
}

TEST_F(ServerTest, AFailedTryCanBeCounted) {
  TestClient& he = play("甲");
  auto failedTry = [](Call& c) {
    c.daily("tries").use(1, "没有次数了。");
    // Answers with a failure but keeps the changes, so the second try meets the limit of one.
    c.failAndCommit("不对。");
  };
  EXPECT_EQ(runAs(he, failedTry)->tips, "不对。");
  EXPECT_EQ(runAs(he, failedTry)->tips, "没有次数了。");
}

TEST_F(ServerTest, TwoPlayersAreSeatedInTurn) {
  TestClient &he = play("甲"), &she = play("乙");
  const double his = countOf(he, "铜钱"), hers = countOf(she, "铜钱");
  runAs(he, [&](Call& c) {
    M_PData& caller = c.player();
    Session::m_uZY = 3;
    {
      Seat other(she.id());
      // Each seat has its own session values; his 3 must not show in hers, and is not lost.
      EXPECT_EQ(Session::m_uZY, 0);
      // The outer call still books for its own player while she is seated.
      c.giveCopper(3);
      EXPECT_EQ(player().getName(), "乙");
      EXPECT_EQ(Session::m_sNickName, "乙");
      other.giveCopper(5);
    }
    // When the inner seat is gone, the caller is back, as the same object and not as a copy loaded
    // anew.
    EXPECT_EQ(&player(), &caller);
    Seat(she.id()).giveCopper(5);
  });
  EXPECT_EQ(she.pushes(kFreeFlushPlayerTQ).last()->now, hers + 10);
  // She has left the game, and a seat still loads and stores her save.
  she.end();
  runAs(he, [&](Call&) { Seat(she.id()).giveCopper(1); });
  EXPECT_EQ(countOf(he, "铜钱"), his + 3);
  EXPECT_EQ(countOf(she, "铜钱"), hers + 11);
  // No save stays seated after a request, so the next one can't work on somebody else's.
  EXPECT_TRUE(ManageSave::GI()->SD.isNone());
}

TEST_F(ServerTest, GainsOfASaveThatIsKeptAsideArePushedAfterTheReturn) {
  TestClient& he = play("甲");
  runAs(he, [](Call& c) {
    SaveData trial;
    trial.m_oPlayer = New;
    trial.m_oPlayer->setName("替身");
    c.createSave(SaveDataE::Free_JuQing, trial, 4);
    c.enterTrialSave();
    ++c.record<FrameTestNote>().count;
  });
  runAs(he, [](Call& c) {
    EXPECT_EQ(c.player().getName(), "替身");
    // Seats the same account again and so reaches the real save, which is kept aside while the
    // trial save is played.
    Seat(c.id()).give("灵石", 1);
  });
  EXPECT_TRUE(he.pushes(kFreeFlushGoods4Game).empty());
  runAs(he, [](Call& c) {
    c.leaveTrialSave();
    c.deleteSave(SaveDataE::Free_JuQing);
    c.give("灵石", 2);
  });
  // Here the reply comes first, because the client has to change saves before the gains make sense
  // to it. The two pushes are the gain held back and the new one.
  EXPECT_EQ(he.received.first()->eTag, kTrial.id);
  EXPECT_EQ(he.pushes(kFreeFlushGoods4Game).count(), 2);
  // The record was made inside the trial save and goes with it.
  EXPECT_FALSE(storedState().has("FrameTestNote"));
}

TEST_F(ServerTest, ADamagedSaveIsRefusedAndKept) {
  TestClient& he = play("甲");
  // Cuts the JSON off in the middle, so that it can't be read.
  transact([&] { sql("UPDATE saves SET json = '{\"m_uYear' WHERE account = ?", he.id()); });
  trialHandler = [](Call&) {};
  refusal(he, kTrial);
  expectErrors(2);
}

TEST_F(ServerTest, LimitsBeginAnewAtMidnightAndWeeksOnMonday) {
  TestClient& he = play("甲");
  const int firstWeek = thisWeek();
  auto used = [&] {
    int count = 0;
    seated(he, [&](Seat& seat) { count = seat.daily("x").used(); });
    return count;
  };
  seated(he, [](Seat& seat) { seat.daily("x").add(); });
  // The test starts at 9 in the morning of the game's day: 15 hours less a second is the last
  // moment before midnight.
  pass(15 * kHour - 1);
  EXPECT_EQ(used(), 1);
  ::setenv("TZ", "EST5", 1);  // a start in another time zone, where it is the day before
  ::tzset();
  // The day must not follow the time zone of the process, or a server started elsewhere would give
  // back used tries.
  EXPECT_EQ(used(), 1);
  ::setenv("TZ", "CST-8", 1);
  ::tzset();
  EXPECT_EQ(used(), 1);
  pass(1);
  EXPECT_EQ(used(), 0);
  // Midnight was the start of a Thursday, so four days later it is Monday and the week changes.
  pass(4 * kDay - 1);
  EXPECT_EQ(thisWeek(), firstWeek);
  pass(1);
  EXPECT_EQ(thisWeek(), firstWeek + 1);
}

TEST_F(ServerTest, JobsRunInOrderAtTheirOwnTimesAfterARestart) {
  const Text file = platform::dataFolder() + "/jobs.sqlite";
  // Closes the world and opens it again from the same file, with the clock at the given time.
  auto restartAt = [&](double time) {
    closeWorld();
    openWorld({.database = file, .time = time, .isTest = true});
  };
  restartAt(kStart);
  Text ran = "";
  trialJob = [&](const Job& job) {
    ran += job.key + (G_Fun::getNowTimeInt() - int(kStart)) + " ";
    if (job.key == "a") schedule(now() + 1, {"trial", 0, "next"});
    if (job.key == "refusing") refuse("");
  };
  transact([] {
    schedule(now() + 30, {"trial", 0, "b"});
    schedule(now() + 99, {"trial", 0, "a"});
    // The same job again: the new time replaces the 99 seconds, so it runs once, at 10.
    schedule(now() + 10, {"trial", 0, "a"});
    schedule(now() + 20, {"trial", 0, "refusing"});
    schedule(now() + 5, {"trial", 0, "cancelled"});
    cancel({"trial", 0, "cancelled"});
  });
  restartAt(kStart + 2 * kDay);
  // Two days are caught up at once, yet each job sees the clock at its own time. "next" is
  // scheduled during the run for 11 and still comes before 20, and the job that refuses doesn't
  // hold up the last one.
  EXPECT_EQ(ran, "a10 next11 refusing20 b30 ");

  restartAt(kStart);
  EXPECT_GT(now(), kStart + kDay) << "the clock has run back";
}

TEST_F(ServerTest, AFailingJobIsTriedAgain) {
  int tries = 0;
  trialJob = [&](const Job&) {
    if (++tries == 1) throw GameError("on purpose");
  };
  transact([] { schedule(now() + 1, {"trial"}); });
  pass(3 * kHour);
  // The second try succeeds, and the hours left bring no third.
  EXPECT_EQ(tries, 2);
  expectErrors(1);
}

// A kill during the first start used to leave one.
TEST_F(ServerTest, AnEmptyDatabaseIsNoNewWorld) {
  closeWorld();
  const Text file = platform::dataFolder() + "/empty.sqlite";
  std::FILE* empty = std::fopen(file.c_str(), "w");
  std::fclose(empty);
  // A file without content is an error, not an invitation to begin anew, and it is left as it was.
  // Only a missing file starts a new world, as the end of the test shows.
  EXPECT_THROW(openWorld({.database = file, .time = kStart}), GameError);
  EXPECT_EQ(std::filesystem::file_size(file.str()), 0u);
  std::filesystem::remove(file.str());
  openWorld({.database = file, .time = kStart});
}

}  // namespace server

#include "server/frame/world_time.h"

#include "server/frame/start_up.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

constexpr double kYear = 365.25 * kDay;
constexpr double kIn1970 = 3600, kIn2027 = 1799197200, kIn2037 = kIn2027 + 10.5 * kYear,
                 kIn2040 = kIn2027 + 13.5 * kYear;

TEST(WorldTime, AStartNeverRunsBackAndFollowsNoDateThatIsYearsAhead) {
  const struct {
    double stored, date, expected;
  } cases[] = {
      {kIn2027, kIn2027 + 90 * kDay, kIn2027 + 90 * kDay},
      {kIn2027, kIn2027 - 3 * kDay, kIn2027},
      {kIn2027, kIn1970, kIn2027},
      {kIn2027, kIn2027 + 3 * kYear, kIn2027},
      {kIn2027, kIn2037, kIn2027},
      {kIn2027, kIn2040, kIn2027},
      // New worlds, and some that a wrong date has broken.
      {0, kIn2027, kIn2027},
      {kIn1970, kIn2027, kIn2027},
      {kIn2037, kIn2027, kIn2027},
      {kIn2040, kIn2027, kIn2027},
  };
  for (const auto& [stored, date, expected] : cases) {
    EXPECT_EQ(timeAtStart(stored, date), expected) << stored << " by " << date;
  }
  for (const double date : {kIn1970, kIn2037, kIn2040}) {
    EXPECT_TRUE(isPossibleTime(timeAtStart(0, date))) << date;
  }
}

TEST(WorldTime, ARunningWorldFollowsOnlyADateThatStaysAndIsNearOrNewsOfTheFirstHour) {
  const struct {
    double setAfter, ahead, stays;
    bool isFollowed;
  } cases[] = {
      // A machine that learns the date late, and one whose wrong date is soon corrected.
      {kMinute, 3 * kDay, 700, true},
      {kMinute, 3 * kDay, 500, false},
      {kMinute, 3 * kYear, kDay, false},
      {kMinute, -3 * kDay, kDay, false},
      {kMinute, kIn1970 - kIn2027, kDay, false},
      // Later the counter has proved how much time has passed.
      {2 * kHour, 2 * kHour, 700, true},
      {2 * kHour, 60 * kDay, 700, false},
      {2 * kHour, 60 * kDay, 10 * kDay, false},
      {2 * kHour, 4 * kYear, kDay, false},
      {2 * kHour, kIn2040 - kIn2027, kDay, false},
  };
  for (const auto& [setAfter, ahead, stays, isFollowed] : cases) {
    resetClock(kIn2027);
    MachineClocks machine{.date = kIn2027, .counter = 500};
    WorldTime world(machine);
    const auto pass = [&](double seconds) {
      machine.date += seconds;
      machine.counter += seconds;
      return world.at(machine) - kIn2027;
    };
    EXPECT_EQ(pass(setAfter), setAfter);
    machine.date += ahead;
    EXPECT_EQ(pass(0), setAfter);
    double expected = setAfter + stays + (isFollowed ? ahead : 0);
    EXPECT_EQ(pass(stays), expected) << ahead << " for " << stays;
    machine.date -= ahead;
    pass(0);
    EXPECT_EQ(pass(kHour), expected + kHour) << ahead << " for " << stays;
  }
}

// The machine starts in 1970, so the world begins at the earliest time.
TEST(WorldTime, ANewWorldThatHasBegunWithoutADateFollowsTheFirstThatStays) {
  const double begun = timeAtStart(0, kIn1970);
  EXPECT_EQ(timeAtStart(begun + kHour, kIn2027 + kYear), kIn2027 + kYear);
  resetClock(begun);
  MachineClocks machine{.date = kIn1970, .counter = 500};
  WorldTime world(machine);
  machine = {.date = kIn2027 + kYear, .counter = 500 + 2 * kHour};
  EXPECT_EQ(world.at(machine), begun + 2 * kHour);
  machine = {.date = machine.date + kHour, .counter = machine.counter + kHour};
  EXPECT_EQ(world.at(machine), machine.date);
}

TEST(WorldTime, AMidnightThatSummerTimeSkipsStillLiesAhead) {
  const std::string zone = std::getenv("TZ");
  ::setenv("TZ", "CST5CDT,M3.2.0/0,M11.1.0/1", 1);
  ::tzset();
  int time = int(kIn2027);
  for (int day = 0; day < 400; ++day) {
    const int next = midnightAfter(time);
    ASSERT_GT(next, time);
    ASSERT_EQ(dayOf(next), dayOf(time) + 1) << next;
    time = next;
  }
  ::setenv("TZ", zone.c_str(), 1);
  ::tzset();
}

}  // namespace

// What the date 2040 left: the clock, the jobs and the growth of somebody who is idle.
TEST_F(ServerTest, AWorldThatAWrongDateHasBrokenGoesOnToday) {
  TestClient &he = play("甲"), &damaged = play("乙");
  seated(he, [](Seat& seat) { seat.takeActionPoints(seat.count("行动力")); });
  const Text growth = R"({"settledAt":2147483647,"pointsAt":2147483647})";
  resetClock(kIn2040);
  transact([&] {
    sql("UPDATE records SET json = ? WHERE account = ? AND name = 'Growth'", growth, he.id());
    sql("UPDATE saves SET json = '{\"m_uYear' WHERE account = ?", damaged.id());
    sql("UPDATE jobs SET due = -2147483648 WHERE kind = 'midnight'");
    schedule(kIn2040, {"auction end", 0, "1"});
  });
  resetClock(kStart);
  restart(kHour);

  EXPECT_EQ(now(), int(kStart) + kHour);
  EXPECT_EQ(sqlNumber("SELECT due FROM jobs WHERE kind = 'midnight'"), midnightAfter(now()));
  EXPECT_EQ(sqlNumber("SELECT count(*) FROM jobs WHERE kind = 'auction end'"), 0);
  EXPECT_EQ(countOf(he, "行动力"), 0);
  pass(kDay);
  EXPECT_GT(countOf(he, "行动力"), 0);
}

}  // namespace server

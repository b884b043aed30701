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

TEST(WorldTime, ARunningWorldFollowsOnlyADateThatStays) {
  resetClock(kIn2027);
  MachineClocks machine{.date = kIn2027, .counter = 500};
  WorldTime world(machine);
  const auto pass = [&](double seconds) {
    machine.date += seconds;
    machine.counter += seconds;
    return world.at(machine) - kIn2027;
  };
  const auto setDate = [&](double date) { machine.date = date; };
  EXPECT_EQ(pass(60), 60);
  for (const double wrong : {kIn1970, kIn2027 - 3 * kDay, kIn2027 + kYear, kIn2037, kIn2040}) {
    setDate(wrong);
    const double before = pass(0);
    EXPECT_EQ(pass(2), before + 2) << wrong;
    setDate(kIn2027 + before + 2);
    EXPECT_EQ(pass(700), before + 702) << wrong;
  }
  // Hours in which the date is wrong, but impossible or in the past.
  for (const double wrong : {kIn1970, kIn2037, kIn2040}) {
    setDate(wrong);
    const double before = pass(0);
    pass(kHour);
    EXPECT_EQ(pass(kHour), before + 2 * kHour) << wrong;
  }
  // The network corrects the date of a machine that was three days behind.
  const double before = pass(0);
  setDate(kIn2027 + before + 3 * kDay);
  EXPECT_EQ(pass(0), before);
  EXPECT_EQ(pass(500), before + 500);
  EXPECT_EQ(pass(100), before + 600 + 3 * kDay);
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

/*
 * Compares the residents, persons without a client of their own, with the rows that describe them.
 * Each has an account and a save like a player's, and the tests read both inside a transaction.
 * Starting the server again, by restart or by its start hooks, must bring a missing step up to
 * date but change nothing that is already done.
 */
#include "server/persons/residents.h"

#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/battle/versus.h"
#include "server/server_test.h"

namespace server {
namespace {

TEST_F(ServerTest, ResidentsHaveSavesThatFitTheirRowsAlsoAfterWeeks) {
  // Time passes first, because the saves must still fit after the residents have lived for weeks.
  pass(20 * kDay);
  transact([] {
    EXPECT_GE(residents().size(), 80u);
    int weakerRealm = 0;
    for (int realm = 1; realm <= 7; ++realm) {
      const std::vector<Account> some = residents(realm, realm);
      ASSERT_GE(some.size(), 10u);
      int power = 0;
      for (const Account& account : some) {
        const Resident& row = *residentRow(account);
        SCOPED_TRACE(row.name.str());
        Seat seat(account.id());
        M_PData& person = seat.player();
        EXPECT_EQ(person.getName(), row.nick());
        EXPECT_EQ(XiuLianJingJie::GI()->realmOf(person, JJEnum::修真)->sub_jj, row.stage);
        EXPECT_EQ(XiuLianJingJie::GI()->realmOf(person, JJEnum::炼体)->sub_jj, row.bodyStage);
        // His experience stays below the next threshold, so he can't outgrow the realm in his row.
        EXPECT_GT(XiuLianJingJie::GI()->getCanToJJ(person.m_uJJ_Idx, false, false)->to,
                  person.m_uXiuZhenExp);
        for (const Text& art : row.arts) {
          EXPECT_NE(person.getWGData(art)->idx, -1) << art.str();
          EXPECT_EQ(person.getWGData(art)->lsLV, row.artLevel);
        }
        EXPECT_EQ(person.JD_getAdd(), person.JD_getMax() * 2 / 3);
        // Realm 1 gives 0, realms 2 and 3 give 1, 4 and 5 give 2, and 6 and 7 give 3.
        EXPECT_EQ(person.m_oTF_D->learn_d->m_oIdxDic.count(), std::min(realm / 2, 3));
        EXPECT_EQ(person.getDW().count(), std::min(realm - 1, 2));
        if (realm >= 3) {
          EXPECT_FALSE(person.m_oWH_D->m_oDic.empty());
          EXPECT_TRUE(seat.save().m_oB_AI->dicAI.has(person.getName()));
        }
        // Each one's share is divided before it is added, so power ends as the realm's average,
        // rounded down a little.
        power += person.getSumFT(true) / int(some.size());
      }
      // The exchange returns the average of the realm below and stores this one for the next
      // round; realm 1 is compared with 0.
      EXPECT_GT(power, std::exchange(weakerRealm, power));
    }
  });
}

TEST_F(ServerTest, ResidentsMoveInOnceAndCantBeImpersonated) {
  TestClient& he = play("甲");
  const Text before = storedState();
  transact([] { hooks::atStart(); });
  // Compared as a bool, so that a failure doesn't print the whole stored state twice.
  EXPECT_TRUE(storedState() == before) << "a second start has changed something";

  Text nick;
  transact([&] {
    EXPECT_FALSE(residentRow(Account(he.id())));
    nick = residents().front().nick();
    for (const char* name : {"新人·住户", "杜板凳", "逃婚的阿桐", "看门老獒"}) {
      EXPECT_THROW(checkNickname(name), Refusal) << name;
    }
  });
  EXPECT_TRUE(logIn(nick)->isCreate) << "that name opens a new account, not his";
}

TEST_F(ServerTest, ResidentsWhoHaveGrownInAnOlderWorldAreAsWeakAsTheirRowsAgain) {
  int id = 0, power = 0;
  transact([&] {
    id = residents().front().id();
    power = versus::standingOf(id).power;
    Seat(id).player().m_uBodyExp = 10000;
    // Without its entry the step counts as not yet done, as in an older world, and the restart
    // carries it out again.
    sql("DELETE FROM resident_steps WHERE step = 'experience'");
  });
  transact([&] { EXPECT_GT(versus::standingOf(id).power, power); });
  restart();
  transact([&] { EXPECT_EQ(versus::standingOf(id).power, power); });
}

TEST_F(ServerTest, ResidentsAreFurnishedOnceAlsoInAnOlderDatabase) {
  // A static can be used by the lambda without a capture. It is set to 0 separately, so that the
  // test can be repeated within one process.
  static size_t calls;
  calls = 0;
  furnishResidents("test", [](Seat&, const Resident&) { ++calls; });
  // The first start runs the new step for each resident; the second must skip it, or the count
  // would be double.
  for (int start = 0; start < 2; ++start) restart();
  transact([] { EXPECT_EQ(calls, residents().size()); });
}

}  // namespace
}  // namespace server

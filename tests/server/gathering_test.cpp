/*
 * Plays mining and planting through a test client and compares the goods held before and after
 * each request. Mining draws its load when a run starts and pays it when the run is reported over;
 * planting fills a cell that must be tended before it can be harvested. A card opens the automatic
 * form of both. The tests move the clock with pass, since the time waited decides what is refused.
 */
#include "net/protocol/gather_messages.h"
#include "server/accounts/cards.h"
#include "server/server_test.h"

namespace server {
namespace {

class Gathering : public ServerTest {
 protected:
  // The tests subtract from these amounts: 8 seeds less 2 planted leave 6, and 20 stones less 2
  // leave 18.
  TestClient& gatherer() {
    TestClient& he = play("甲");
    seated(he, [](Seat& seat) {
      seat.giveActionPoints(10);
      seat.give("灵草种子", 8);
      seat.give("灵石", 20);
    });
    return he;
  }
  static void giveCard(TestClient& he) {
    seated(he, [](Seat& seat) { cards::extend(seat, cards::Card::Month, 30); });
  }
  // The text before more ends in a comma, so more must hold at least one field, without braces.
  static Text onCell(const Text& more) { return R"({"x":-3,"y":2,)" + more + "}"; }
  static void tendRightly(TestClient& he) {
    const ZZ_E need = he.ask(kZZ_TuRang, onCell(R"("s_e":1)"))->zz_c->e;
    he.ask(kZZ_Action, onCell(R"("m_oE":)" + toText(int(need))));
  }
};

TEST_F(Gathering, ARunInTheMinePaysOnceAndOnlyWhatWasDrawn) {
  TestClient& he = gatherer();
  refusal(he, kWK_Over, R"({"dic":{"铜矿":1}})");
  const double points = countOf(he, "行动力");
  WS_WK_OverC all;
  all.dic = he.ask(kWK_Start)->dic;
  EXPECT_EQ(countOf(he, "行动力"), points - 1);
  EXPECT_EQ(refusal(he, kWK_Over, all), "这一趟还没有挖完。");
  pass(35);
  // Too much ore, a negative count and a good that is no ore. The honest claim afterwards shows
  // that these refusals leave the run open.
  for (const char* forged :
       {R"({"dic":{"铜矿":46}})", R"({"dic":{"铜矿":-1}})", R"({"dic":{"灵石":1}})"}) {
    refusal(he, kWK_Over, Text(forged));
  }
  EXPECT_TRUE(he.ask(kWK_Over, all)->isSuc);
  EXPECT_EQ(countOf(he, "铜矿"), all.dic.get("铜矿"));
  EXPECT_EQ(countOf(he, "石头"), 0);
  refusal(he, kWK_Over, all);
}

TEST_F(Gathering, AutomaticMiningNeedsACardAndCostsAStoneARun) {
  TestClient& he = gatherer();
  refusal(he, kWK_Auto, R"({"times":2})");
  giveCard(he);
  refusal(he, kWK_Auto, R"({"times":0})");
  refusal(he, kWK_Auto, R"({"times":11})");
  const double points = countOf(he, "行动力");
  EXPECT_TRUE(he.ask(kWK_Auto, R"({"times":2})")->isSuc);
  EXPECT_EQ(countOf(he, "灵石"), 18);
  EXPECT_EQ(countOf(he, "行动力"), points - 2);
  EXPECT_GT(countOf(he, "铜矿"), 10);
}

TEST_F(Gathering, ATendedHerbGivesThreeAndWaitsUnharmed) {
  TestClient& he = gatherer();
  refusal(he, kZZ_Plant, R"({"n":"灵草种子","zz_num":1})");
  refusal(he, kZZ_Plant, onCell(R"("n":"灵石","zz_num":1)"));
  refusal(he, kZZ_Plant, onCell(R"("n":"灵草种子","zz_num":7)"));
  const double points = countOf(he, "行动力");
  // A cell takes six seeds: 7 are refused, and 2 leave room for 4.
  EXPECT_EQ(he.ask(kZZ_Plant, onCell(R"("n":"灵草种子","zz_num":2)"))->canZZ_Num, 4);
  EXPECT_EQ(countOf(he, "行动力"), points - 1);
  EXPECT_EQ(countOf(he, "灵草种子"), 6);
  for (int part = 0; part < 3; ++part) {
    tendRightly(he);
    EXPECT_EQ(refusal(he, kZZ_Action, onCell(R"("m_oE":4)")), "它还没有成熟");
    pass(4 * kHour);
  }
  pass(7 * kDay);
  he.ask(kZZ_Action, onCell(R"("m_oE":2)"));
  EXPECT_TRUE(he.ask(kZZ_Action, onCell(R"("m_oE":4)"))->isSuc);
  // These three come from the tended herb alone; the second seed stays for the collection below.
  EXPECT_EQ(countOf(he, "灵草"), 3);
  refusal(he, kZZ_Action, onCell(R"("m_oE":4)"));
  giveCard(he);
  EXPECT_EQ(he.ask(kZZ_Auto, R"({"type":"收获"})")->num, 1) << "the neglected one";
}

TEST_F(Gathering, TheKeeperTendsUntilTheHerbsAreRipe) {
  TestClient& he = gatherer();
  he.ask(kZZ_Plant, onCell(R"("n":"灵草种子","zz_num":6)"));
  refusal(he, kZZ_Auto, R"({"type":"委托"})");
  giveCard(he);
  refusal(he, kZZ_Auto, R"({"type":"收获"})");
  EXPECT_EQ(he.ask(kZZ_Auto, R"({"type":"委托"})")->num, 6);
  refusal(he, kZZ_Auto, R"({"type":"委托"})");
  pass(2 * kDay);
  // Six herbs at three each. The 18 stones below are a different sum, 20 less 2.
  EXPECT_EQ(he.ask(kZZ_Auto, R"({"type":"收获"})")->num, 18);
  EXPECT_EQ(countOf(he, "灵石"), 18);
}

}  // namespace
}  // namespace server

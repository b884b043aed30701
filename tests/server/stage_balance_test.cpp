// The lightning and the tower's demons against ordinary players: those with a resident's arts, the
// plain equipment of their realm and two thirds of their points.
#include <cstdlib>

#include "battle/rules/fight.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/tower_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/fighting.h"
#include "server/frame/start_up.h"
#include "server/goods/bag.h"
#include "server/persons/residents.h"

namespace server {
namespace {

// Measures chances of winning as whole percentages. A player is built for a stage, the server
// draws up a fight, and `winsRunningFight` takes over its line-up and computes the outcome here,
// so the result never gets back to the server.
class StageBalance : public FightingTest {
 protected:
  static constexpr int kPlayers = 4;  // of each stage
  // With four players this makes 80 fights for a stage against the lightning. The tower uses a
  // quarter, 20 fights, so there each win counts for 5 percent.
  static constexpr int kFightsEach = 20;
  // The ordinary run keeps to the first two realms.
  static int highestRealm() { return std::getenv("LONG_TESTS") ? 9 : 2; }

  // Player `number` has the arts of another resident, and every second one strikes by the body.
  TestClient& ordinaryPlayer(int stage, int number, bool hasGear = true) {
    pass(600);  // an address makes only so many accounts at a time
    TestClient& he = play(format("试{0}人", ++made_));
    seated(he, [&](Seat& seat) {
      M_PData& pd = seat.player();
      const Ptr<JingJieOneData> row = XiuLianJingJie::GI()->getSubJJ4Idx(stage);
      pd.m_uBodyExp = pd.m_uXiuZhenExp = row->to;
      // Stages up to 18 give 0, and stage 23 gives 5.
      pd.m_uJJ_Idx = std::max(0, stage - 18);
      const int points = pd.JD_getMax() * 2 / 3;
      pd.JD_addPJ_Num(points);
      pd.JD_add(number % 2 ? "力量" : "灵力", points / 2);
      // The second share is the remainder, so an odd number loses nothing: 67 points become 33 and
      // 34.
      pd.JD_add("体质", points - points / 2);

      // The list is copied because the next step removes rows, which must stay in the shared
      // table.
      List<Ptr<Resident>> models = numbers<ResidentTable>("residents").rows.copy();
      models.removeIf([stage](const Ptr<Resident>& one) { return one->stage > stage; });
      // Counts back from the last suitable row: of ten, player 0 gets index 9 and player 3 gets
      // index 6. With fewer rows than players the first is reused, but there must be at least one.
      const Resident& model = *models[std::max(0, models.count() - 1 - number)];
      for (const Text& art : model.arts) {
        const bool isOuter = !ManageWuGong::GI()->getBRByName(art)->IsNG();
        pd.learnNewWG(isOuter, art, {.lv = model.artLevel, .isAddBag = true});
      }
      if (!hasGear) return;
      for (const auto& recipe : LianQi_Ma::GI()->getListD4Idx(std::min(row->JJ_Idx, 7))) {
        const Ptr<GoodsInfoData> piece = bag::newPiece(seat, *recipe);
        seat.givePiece(piece);
        // Even players put on every piece in turn, odd ones only where that type is still empty.
        // Where a type has several recipes, the odd ones therefore stay with the first.
        if (number % 2 == 0 || !pd.getPDEDByType(recipe->type)) {
          pd.AddPD_ED(recipe->type, piece->bagKey());
        }
      }
    });
    return he;
  }

  // Fights the line-up of the running fight out, and forgets that fight.
  bool winsRunningFight(const TestClient& he) {
    Ptr<MB_RecData> lineUp;
    seated(he, [&](Seat& seat) {
      const Text stored =
          sqlRow("SELECT line_up FROM fights WHERE left_id = ?", seat.id())->text(0);
      lineUp = G_Fun::getObFromJosn<MB_RecData>(stored);
      // Without its row and its job the fight can't be settled later, and the player can start the
      // next one. This clears all fights, so only one may be running.
      sql("DELETE FROM fights");
      sql("DELETE FROM jobs WHERE kind = 'fight'");
    });
    // The number differs for every fight of a test but is the same in each run.
    Fight fight(lineUp, uint64_t(++fought_));
    fight.finish();
    return fight.record().isLeftWin;
  }

  // The percentages won without pills, and with them.
  std::pair<int, int> winsAgainstLightning(const List<int>& stages) {
    // `fights` counts pairs, one without and one with pills, so it divides both sums. The list of
    // stages mustn't be empty. The name doesn't hide the namespace, since a variable is ignored
    // before `::`.
    int wins[2] = {}, fights = 0;
    for (const int stage : stages) {
      for (int number = 0; number < kPlayers; ++number) {
        TestClient& he = ordinaryPlayer(stage, number);
        // Stage 18 gives 4001 and stage 27 gives 4009.
        const Text id = toText(4000 + std::max(1, stage - 18));
        EXPECT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":")" + id + R"("})")->isSuc);
        for (int i = 0; i < kFightsEach; ++i, ++fights) {
          for (const bool usesPill : {false, true}) {
            seated(he, [&](Seat& seat) {
              const Ptr<JingJieOneData> cap = XiuLianJingJie::GI()->getSubJJ4Idx(stage);
              if (usesPill) seat.give(cap->yaoK, cap->yaoV);
              fights::start({.left = fights::partyOf(seat),
                             .right = fights::personsOf(seat, {"雷劫"}),
                             .toNode = "201",
                             .usesPill = usesPill});
            });
            wins[usesPill] += winsRunningFight(he);
          }
        }
      }
    }
    return {100 * wins[0] / fights, 100 * wins[1] / fights};
  }

  int winsOnFloor(int floor, int stage, bool hasGear) {
    int wins = 0;
    for (int number = 0; number < kPlayers; ++number) {
      TestClient& he = ordinaryPlayer(stage, number, hasGear);
      // Set once for each player, since his fights are dropped before their outcome could count.
      runTestOrder("floor", he.id(), toText(floor));
      for (int i = 0; i < kFightsEach / 4; ++i) {
        EXPECT_TRUE(he.ask(kFree_SYT_Play)->isSuc);
        wins += winsRunningFight(he);
      }
    }
    return 100 * wins / (kPlayers * (kFightsEach / 4));
  }

 private:
  int made_ = 0, fought_ = 0;
};

TEST_F(StageBalance, TheLightningWinsHalfOfItsFightsAndHardlyAnyAgainstPills) {
  for (int realm = 2; realm <= highestRealm(); ++realm) {
    const int last = 9 * realm;
    // Realm 2 is tried at stage 18 only, realm 3 at stages 20, 23 and 27.
    const auto [plain, withPills] =
        winsAgainstLightning(realm == 2 ? List<int>{last} : List<int>{last - 7, last - 4, last});
    EXPECT_NEAR(plain, 50, 20) << "realm " << realm;
    EXPECT_GE(withPills, 90) << "realm " << realm;
  }
}

TEST_F(StageBalance, TheTowerStopsAPlayerALittleAboveHisStage) {
  for (const int stage : {2, 6, 18, 23, 32, 41, 52, 61, 72}) {
    // Leaving the loop is enough because the stages ascend. The ordinary run ends after stage 18.
    if (stage > 9 * highestRealm()) break;
    const bool hasGear = stage > 9;
    // Stage 18 meets floor 35 here and floor 53 below, which is the floor of a stage nine higher.
    const int own = winsOnFloor(2 * stage - 1, stage, hasGear);
    const int above = winsOnFloor(2 * (stage + 9) - 1, stage, hasGear);
    EXPECT_GE(own, 70) << "stage " << stage;
    EXPECT_LE(above, 40) << "stage " << stage;
  }
}

}  // namespace
}  // namespace server

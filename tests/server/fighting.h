#pragma once
#include "net/protocol/battle_messages.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/battle/fights.h"
#include "server/server_test.h"

namespace server {

// For tests whose player fights for real, by his battle rules.
class FightingTest : public ServerTest {
 protected:
  // Shows the running fight, and lets every turn pass until it has ended.
  static void fightItOut(TestClient& he) {
    Text name;
    seated(he, [&](Seat& seat) { name = fights::runningRecord(seat)->sRecBattleName; });
    he.askRaw(WS_Enum::WS_GetBattleState, R"({"m_sRecName":")" + name + R"("})");
    pass(3600);
  }
  // Puts both tracks at the cap with this index.
  static void reachCap(const TestClient& he, int index) {
    seated(he, [index](Seat& seat) {
      M_PData& pd = seat.player();
      pd.m_uJJ_Idx = index;
      pd.m_uBodyExp = pd.m_uXiuZhenExp = XiuLianJingJie::GI()->getCanToJJ(index, false, true)->to;
    });
  }
};

}  // namespace server

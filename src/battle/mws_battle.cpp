#include "battle/mws_battle.h"

#include "battle/manage4battle.h"
#include "battle/manager_battle.h"
#include "battle/nested_record.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "community/contests/contest_windows.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/request.h"
#include "progression/rules/tribulation.h"
#include "progression/xiu_lian_manage.h"
#include "world/ask_from_cell.h"
#include "world/explore_manage.h"

namespace MWS_Battle {
namespace {

// Seconds from a push to its effect. A turn is shown later than an action that came with it.
constexpr float kActionDelay = 0.1f, kStateDelay = 0.2f;
// Longer than the server's pause between two actions, and than its grace after a turn.
constexpr float kSilenceSeconds = 6;

Ptr<MB_InitAction> battleNamed(const Text& name) {
  return ManagerBattle::GI() && name ? ManagerBattle::GI()->dicInitAction.get(name) : nullptr;
}

// The answer comes as a push.
void askBattleState(const Text& name) {
  WS_GetBattleStateC ask;
  ask.m_sRecName = name;
  request(kGetBattleState, ask, nullptr, {.showWait = false});
}

// Asks for the state when nothing has been heard of the fight for too long, since the push that
// ended it may have been lost. Each call replaces the one before it.
void expectNews(const Text& name, float within = 0) {
  static int lastWatch = 0;  // the program's
  postDelay(within + kSilenceSeconds, [name, watch = ++lastWatch] {
    const Ptr<MB_InitAction> battle = battleNamed(name);
    if (watch != lastWatch || !battle || battle->bIsOver) return;
    askBattleState(name);
    expectNews(name);
  });
}

void getBattleState(const WS_GetBattleStateRC& state) {
  const Ptr<MB_InitAction> battle = battleNamed(state.recName);
  if (!battle || battle->bIsOver) return;
  if (state.isError && state.m_oDebugRec) return Manage4Battle::endNetBattle(*state.m_oDebugRec);
  if (state.isError || !state.roleName) return;
  const Ptr<BattleRoleC> c = battle->m_dic_go.get(state.roleName);
  // An action may have overtaken the news of its turn.
  if (!c || state.nowStep < battle->getNowStep()) return;
  battle->Run4NetShowV();
  battle->UpdateTeamBuffUI();
  if (PlayerControl::GI()) PlayerControl::GI()->SetHuiHe(state.nowStep, state.maxStep);
  expectNews(state.recName, float(std::max(state.time, 0)));
  c->ShowByNet(state.time);
}

const PushHandler kOnBattleState = onPush(kBattleStateAnswer, [](Ptr<WS_GetBattleStateRC> state) {
  if (battleNamed(state->recName)) postDelay(kStateDelay, [state] { getBattleState(*state); });
});

const PushHandler kOnBattleAction = onPush(kBattleAction, [](Ptr<WS_BattleActionC> push) {
  if (battleNamed(push->recName)) expectNews(push->recName);
  postDelay(kActionDelay, [push] { Manage4Battle::WS_BattleActionFun(*push); });
});

const PushHandler kOnBattleHit = onPush(kBattleAtk, &Manage4Battle::WS_BattleAtkCB);

// The server has started a fight by itself.
const PushHandler kOnStartPK = onPush(kFreeHD_StartPK, [](const WS_FreeHD_StartPK_RC& push) {
  if (!Manage::GI() || !ManageSave::GI()->SD) return;
  if (push.s_e != ManageSave::getSDE()) return showToast("其他修真界已经发生战斗。");
  Manage::m_oRunRecData = readNestedRecord<MB_RecData>(push.rec_data);
  const Ptr<MB_RecData> rec = Manage::m_oRunRecData;
  Manage::GI()->StartRunBattle();
  if (rec && rec->m_oRecType == MB_RecTypeE::BiWuPK) showToast("比武开始。");
  if (const Ref<BW_PiPei_UI_Ma> queue = BW_PiPei_UI_Ma::GI()) queue->Remove();
});

}  // namespace

bool show(const Ptr<MB_RecData>& rec) {
  if (!Manage::GI() || !ManagerBattle::GI()) return false;
  if (!rec || rec->sRecBattleName.empty()) {
    showToast("战斗数据有误，无法开始");
    return false;
  }
  if (!Manage4Battle::joinNetBattle(rec)) return false;
  Manage::GI()->showBattleWin();
  askBattleState(rec->sRecBattleName);
  expectNews(rec->sRecBattleName);
  return true;
}

void WS_FreeFB_StartBattle(const Text& fromID, const Text& toID, bool isFastBattle) {
  auto ask = askFromCell<WS_FreeFB_StartBattleC>();
  ask.f_id = fromID;
  ask.to_id = toID;
  ask.p_id = toText(Manage::m_uChapterPart);
  ask.isUseDJD = XiuLianManage::isUseDuJieDan();
  ask.isFastBattle = isFastBattle;
  const auto started = [](const WS_FreeFB_StartBattleRC& reply) {
    if (tribulation::isPart(Manage::m_uChapterPart)) XiuLianManage::endPreparation();  // taken
    const Ptr<MB_RecData> rec = readNestedRecord<MB_RecData>(reply.recData);
    if (rec) rec->sFuBenToID = reply.to_id;
    show(rec);
  };
  // A refusal that names a node lets the player pass without a fight.
  const auto refused = [](const WS_FreeFB_StartBattleRC& reply) {
    XiuLianManage::forgetUsedPills();  // the next try goes without them
    if (Manage::GI()) Manage::GI()->NetBattleEnd(true, reply.to_id);
  };
  request(kFreeFB_StartBattle, ask, started, {.refused = refused});
}

void WS_BattleAtkCity(const Text& pos, const Text& type) {
  WS_BattleAtkCityC ask;
  ask.pos = pos;
  ask.type = type;
  request(kBattleAtkCity, ask, [](const WS_BattleAtkCityRC& reply) {
    show(readNestedRecord<MB_RecData>(reply.recData));
  });
}

void doWS_Battle(const WS_DayStartRankRC& granted) {
  request(kGetBattleDate, granted, [](Ptr<MB_RecData> rec) {
    if (!rec->m_aryRunRoleD.empty()) show(rec);  // a refusal comes as an empty record
  });
}

void sendChoice(const WS_BattleRoleChooseC& choice) {
  const auto answered = [name = choice.m_sRecName](const WS_BattleRoleChooseRC& reply) {
    // When the turn is still open he gets his buttons back; automatic play would only repeat
    // itself.
    if (!reply.isSuc && battleNamed(name) && !PlayerControl::GI()->isAutoMode) askBattleState(name);
  };
  expectNews(choice.m_sRecName);
  request(kBattleRoleChoose, choice, answered, {.showWait = false, .check = false});
}

}  // namespace MWS_Battle

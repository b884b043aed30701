#include "core/root/dormant/root_entries.h"

#include "battle/manage4battle.h"
#include "battle/mws_battle.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/frames.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/socket/ws_run.h"
#include "progression/battle_state_menu.h"

void rootEntries::Login(const Text& data) {
  const auto result = G_Fun::getObFromJosn<WS_SucResultC>(data);
  Manage::m_sNickName = result->showS == "没有用户名" ? Text() : result->showS;
  Manage::m_sID = result->tag1;
  Manage::m_bIsHaveFreeSD = result->tag2 == "T";
  Ref<Manage> root = Manage::GI();
  if (ManageSave::GI()->m_bIsLoadData) root->showExploreWin();
  else if (Manage::isStartBattle) root->WS_GetFreeSaveDataFun(WS_GetFreeSaveDataRC());
  else root->ShowStartWin(Manage::m_sNickName.empty(), Manage::m_bIsHaveFreeSD);
}

void rootEntries::startPing() {
  Manage::GI()->cancel("ping");
  Manage::GI()->repeat(2, 2, &ManageWS::WS_Ping, "ping");
}

void rootEntries::testWS() {
  for (int i = 0; i < 50; ++i) {
    WS_Run::GI().WS_Post(frames::body(NoBody()), WS_Enum::WS_GetSaveData, {}, true);
  }
}

void rootEntries::WS_LD_PD_OneRC(const Text& d) {
  const auto reply = G_Fun::getObFromJosn<::WS_LD_PD_OneRC>(d);
  if (ManageWS4Normal::ShowNormalRC(*reply)) ShowPD_FT_Win(nullptr, reply->m_oPD, "论道");
}

void rootEntries::testBattle(const List<Ptr<CharacterBattleData>>& list_d) {
  Manage4Battle::testBattle(list_d, Manage::m_sBattleType, Manage::m_sBattlePos);
}

void rootEntries::BattleEnd4RecSave() { Manage::GI()->showExploreWin(); }

void rootEntries::doDayNormalRank() { MWS_Battle::doWS_Battle(WS_DayStartRankRC()); }

bool rootEntries::isHaveFile(int idx, int part) {
  const Text key = GameDataLoad::root() + "/" + Manage::getActionFileName(idx, part);
  return GameDataLoad::GI().getFileDicS().has(key);
}

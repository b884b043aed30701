// From a save that the server has sent to a running game.
#include "activities/huan_jing_ma.h"
#include "activities/li_lian_ma.h"
#include "activities/room_ma.h"
#include "base/type_of.h"
#include "community/chat_history.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "editor/em_control.h"
#include "faction/shi_li_ma.h"
#include "net/login/start_menu.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_dw.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/sever_info.h"
#include "net/socket/ws_run.h"
#include "persons/rules/manage_person.h"
#include "progression/dormant/create_role_ma.h"
#include "ui/chat_window.h"
#include "ui/main_screen/top_bar.h"
#include "ui/main_screen/world_menu.h"
#include "world/rules/player_move.h"

namespace {

void loadOnlinePersons(const Text& save) {
  if (Ref<StateTime> clock = StateTime::GI()) clock->SetType(1);
  HuanJingMa::Init();
  ManagePerson::GI()->LoadDataByString(save, "", false);
}

void closeRoomWindow() {
  if (Ref<RoomMa> window = RoomMa::GI()) window->Remove();
}

// What a descendant's save says of the player and his world.
void noteDescendant(const WS_GetFreeSaveDataRC& reply) {
  if (reply.dicZY) Manage::dic_ZY = G_Fun::getObFromJosn<Dic<Text, int>>(reply.dicZY);
  const Ptr<SaveData> save = G_Fun::getObFromJosn<SaveData>(reply.sd);
  Manage::m_sNickName = save->m_oPlayer->getName();
  Manage::m_oFreeResD = reply.resD;
  Manage::m_uZY = Manage::dic_ZY.get(toText(save->db_id));
  Manage::m_oRunRecData = reply.rec_data;
  Manage::m_sCityFreeS = reply.CityD;

  auto& settings = MS::ManageSetting::GI();
  const Text lastRoom = "LastRoom_" + Manage::m_sID;
  if (!(settings.GetString(lastRoom) == toText(reply.r_id))) RoomMa::RemoveSave();
  settings.SetInt(lastRoom, reply.r_id);
}

}  // namespace

bool Manage::WS_GetFreeSaveDataFun(const WS_GetFreeSaveDataRC& reply) {
  if (!ManageWS4Normal::ShowNormalRC(reply)) {
    if (Ref<CreateRoleMa> creation = CreateRoleMa::GI()) creation->ShowZY_Num(reply.zy, reply.xe);
    return false;
  }
  noteDescendant(reply);
  isGameOver = reply.isGameOver;
  if (!ManageSave::GI()->m_bIsLoadData) {
    const KV& kv = KV::GI();
    if (!kv.isChangetChapter) m_uNowChapter = kOnlineChapter;
    m_uChapterPart = kv.isChangetChapter ? kv.m_uKVChapterPart : onlinePart::kFamilySeat;
    loadOnlinePersons(reply.sd);
    UpdateChapter(false);
    loadEnd();
    if (isGameOver) ShiLiMa::tellLastFight();
    awaitBaseData();
  }
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->Updata4Free();
  TimeManage::GI().SetTime4Free(reply.startTime, reply.now);
  ManageWS::WS_InitFlushSeverInfo();
  ManageWS4DW::WS_FreeGetDWList(false);
  WS_Run::GI().PostListMsg();
  if (reply.fb_c) AutoEnterFB(reply.fb_c, true, true);
  if (m_uChapterPart == onlinePart::kFamilySeat) LiLianMa::WS_SLM_GetDF_Info();
  return true;
}

void Manage::WS_GetFreeSaveDataFun2(const WS_GetFreeSaveDataRC& reply) {
  WS_GetFreeSaveDataFun(reply);
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->Remove();
  closeRoomWindow();
}

void Manage::WS_GetFreeSaveDataFun4_FS(const Text& d, const Ptr<WS_SaveFB_C>& fb_c,
                                       bool isUpdateWorld, bool isInitSD) {
  if (ManageSave::GI()->m_bIsLoadData) return;
  const KV& kv = KV::GI();
  if (!kv.isChangetChapter) {
    m_uNowChapter = kOnlineChapter;
    m_uChapterPart = onlinePart::kUpperWorld;
  }
  if (fb_c) FuBenD_Ma::GI()->setOneTagDic(fb_c->OneTagDic);
  loadOnlinePersons(d);
  const bool isRanking = SeverInfo::GI().isRank_YJ();
  // `loadEnd` puts the player on the map. Doing so here too would greet him twice.
  if (isRanking) m_uChapterPart = onlinePart::kRanking;
  ChatWindow::addText(ChatWindow::getEnterPlaceS("新手提示：点击右下角地图即可移动角色。"));
  closeRoomWindow();
  loadEnd();
  awaitBaseData();

  ManageWS::WS_FlushSeverInfo();
  ManageWS::WS_FreeGetChatNum(true);
  ManageWS::WS_FreeInitSD_End();
  if (Ref<WorldMenu> menu = WorldMenu::GI(); menu && isUpdateWorld) {
    if (isRanking) menu->ShowList({"消息"});
    else menu->Update4FS();
  }
  // By now he may be in another sect, and duels have been fought.
  for (const ChatMode e : {ChatMode::World, ChatMode::YueZhan, ChatMode::ZongMen}) {
    ChatHistory::ofCurrentSave().dropLines(e);
  }
  if (fb_c) AutoEnterFB(fb_c, true, true);

  if (kv.isAutoEnterRoom) ChangePortPre(false);
  if (kv.isAutoEnterWS) LiLianMa::isEnterWS = true;
  ResetLogin();
  if (const Ref<EM_Control> editor = EM_Control::GI()) editor->LoadEnd();
  if (kv.isTmpTest) DelayTest4Time();
  if (!isInitSD && m_uChapterPart == onlinePart::kUpperWorld) LiLianMa::WS_SLM_GetDF_Info();
}

// The map comes into view with the reply to 406. Should that never come, the screen must not stay
// blank.
void Manage::awaitBaseData() {
  cancel("base data");
  delay(
      4,
      [this] {
        if (!isShowBattle()) showExploreWin();
      },
      "base data");
}

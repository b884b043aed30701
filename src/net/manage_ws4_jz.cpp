#include "net/manage_ws4_jz.h"

#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/manage_ws.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/family_messages.h"
#include "net/pushes/pushes.h"
#include "persons/jia_zu_ma.h"
#include "persons/jia_zu_ui_ma.h"
#include "story/story_windows.h"
#include "ui/main_screen/world_menu.h"

namespace {

void listFamilyAnew() {
  if (const Ref<JiaZuUI_Ma> window = JiaZuUI_Ma::GI()) window->Init();
}

void showAdventureEvent(M_PData&, const WS_QY_EventRC& push) {
  if (ManageWS4Normal::ShowNormalRC(push) && push.type == "英雄救美" && push.value1) {
    ShowYXJM_Win(push.value1);
  }
}

void removeChild(M_PData&, const WS_FreePD_Son_RemoveRC& push) {
  if (Manage::m_uChapterPart != onlinePart::kUpperWorld || !push.n) return;
  ManageSave::GI()->RemovePD_SD(push.n);
  listFamilyAnew();
  ManageWS::FlushNowMap();
}

const PushHandler kFamilyPushes[] = {onGamePush(kQY_Event, showAdventureEvent),
                                     onGamePush(kFreePD_Son_Remove, removeChild)};

}  // namespace

void ManageWS4JZ::WS_FreeJZ_TongFang(const Text& s) {
  WS_FreeJZ_TongFangC ask;
  ask.n = s;
  request(kFreeJZ_TongFang, ask, &JiaZuMa::TongFangCB);
}

void ManageWS4JZ::WS_FreeFS_ChuanCheng(const Text& s) {
  WS_FreeFS_ChuanChengC ask;
  ask.n = s;
  request(kFreeFS_ChuanCheng, ask, [](const WS_FreeFS_ChuanChengRC& reply) {
    const Ref<Manage> root = Manage::GI();
    if (!root || !reply.sd) return;
    if (const Ref<JiaZuUI_Ma> window = JiaZuUI_Ma::GI()) window->Remove();
    if (const Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickBG();
    showToast("传承成功");
    Manage::ResetData();
    root->WS_GetFreeSaveDataFun4_FS(reply.sd, nullptr, false, false);
  });
}

void ManageWS4JZ::WS_FreePD_Son_YinJu(const Text& s) {
  WS_FreePD_Son_YinJuC ask;
  ask.n = s;
  request(kFreePD_Son_YinJu, ask, [](const WS_FreePD_Son_YinJuRC& reply) {
    if (!reply.b) return;
    showToast("你已经让其隐居。");
    listFamilyAnew();  // 474 does it only in the town
  });
}

void ManageWS4JZ::WS_FreePD_Son_GeiYu(const Text& s) {
  WS_FreePD_Son_GeiYuC ask;
  ask.n = s;
  request(kFreePD_Son_GeiYu, ask, [](const WS_FreePD_Son_GeiYuRC& reply) {
    if (!reply.b) showToast("金钱不足。");
  });
}

void ManageWS4JZ::WS_FreePD_Son_Set_Name(const Text& s, const Text& newN) {
  WS_FreePD_Son_Set_NameC ask;
  ask.n = s;
  ask.newN = newN;
  request(kFreePD_Son_Set_Name, ask, [](const WS_FreePD_Son_Set_NameRC& reply) {
    if (!reply.isSuc) return showToast("该名称已经存在或有非法字符。");
    if (!onlinePlayer() || !reply.n || !reply.newN) return;
    ManageSave::GI()->ChangePD_SD(reply.n, reply.newN);
    showToast("他已经成功改名。");
    ManageWS::FlushNowMap();
  });
}

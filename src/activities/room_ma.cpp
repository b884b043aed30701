#include "activities/room_ma.h"

#include "activities/other_world/create_yj_role_ma.h"
#include "base/number.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/chat_history.h"
#include "community/wo_fang_win.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "net/login/login4_user_name.h"
#include "net/login/start_menu.h"
#include "net/protocol/entry_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "promo/rules/card_time.h"
#include "ui/captions.h"
#include "ui/windows.h"
#include "world/explore_manage.h"

namespace {

// A refused or unanswered request leads back to the start screen, from which a late answer still
// leads in, or to the map.
template <class Ask, class Reply>
RequestOptions<Ask, Reply> backOnFailure(Message<Ask, Reply>, RoomMa* window) {
  return {.owner = window,
          .refused = [window](const Reply&) { window->Remove(); },
          .unanswered =
              [window] {
                if (Ref<StartMenu> menu = StartMenu::GI()) menu->SetVisible(true);
                else window->Remove();
              }};
}

void enterUpperWorld(const Text& save, const Ptr<WS_SaveFB_C>& fb_c, bool isNew) {
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->Remove();
  Manage::GI()->WS_GetFreeSaveDataFun4_FS(save, fb_c, true, isNew);
}

}  // namespace

void RoomMa::OnStart(int mode) {
  m_oCreatePD->setCB([] { CreateYJ_RoleMa::GetInfo(CreateYJ_RoleMa::kView); });
  m_oExchange->setCB([this] { Exchange(); });
  xianZuUI->object()->setActive(false);
  if (mode == kUpperWorld) object()->setActive(false);
  SelMode(mode);
  flushT();
}

void RoomMa::ChangeMode() {
  m_uCurMode = m_uCurMode == kUpperWorld ? kOtherWorld : kUpperWorld;
  FlushUI();
  SelMode(m_uCurMode);
}

void RoomMa::ClickType(bool _isYueKa) {
  isYueKa = _isYueKa;
  FlushUI();
}

void RoomMa::FlushUI() { m_oTitle->setText(m_uCurMode == kUpperWorld ? "上界" : "异界"); }

void RoomMa::showPanel(int mode) {
  m_uCurMode = mode;
  m_oRoom->setActive(mode != kUpperWorld);
  m_oXianZu->setActive(mode == kUpperWorld);
  m_oModeL->setText(mode == kUpperWorld ? "切换子嗣" : "切换先祖");
}

void RoomMa::flushT() {
  const Ptr<F_BaseC>& base = Manage::m_oF_BaseC;
  if (!base || !base->yk_T) return;
  const Text left = cardTimeLeft(*base);
  m_oYK_TimeL->setText(left ? left : Text(""));
  Text purse = format("仙玉:{0}", base->xy);
  if (m_oRC) purse += format("\n积分:{0}", m_oRC->yj_score);
  m_oXianYuL->setText(purse);
}

void RoomMa::SelMode(int m) {
  MS::ManageSetting::GI().SetInt("RoomLastType", m);
  if (m != kUpperWorld) {
    fetchList();
    return showPanel(m);
  }
  WS_FreeFS_GetPD_C ask;
  ask.isYK = r_type == 0;
  request(
      kFreeFS_GetPD, ask, [this](const auto& reply) { showAncestor(reply); },
      backOnFailure(kFreeFS_GetPD, this));
}

void RoomMa::showAncestor(const WS_FreeFS_GetPD_RC& reply) {
  if (reply.m_oN_C) Login4UserName::setVC(reply.m_oN_C);
  showPanel(kUpperWorld);
  // After a switch from the list a save is loaded, and no other would be.
  if (ManageSave::GI()->m_bIsLoadData) Manage::ResetData();
  // Asked first: the load clears the switches of a reconnect.
  const bool showsHint = MS::ManageSetting::GI().GetInt("StartMode") == 0 && !KV::GI().isAutoLogin;
  if (reply.sd.empty()) {
    xianZuUI->SetPlayerD(ManagePerson::GI()->getLoadPlayerPD());
  } else {
    Manage::m_oRunRecData = reply.rec_data;
    xianZuUI->SetD(G_Fun::getObFromJosn<SaveData>(reply.sd), reply.fb_c);
  }
  if (showsHint) showToast("设置中可选择默认进入多人模式");
}

void RoomMa::onDestroy() {
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->SetVisible(true);
}

void RoomMa::RemoveSave() { ChatHistory(SaveDataE::YueKa_Son).clear(); }

void Room_XianZuMa::SetPlayerD(const Ptr<M_PData>& _data) {
  Ptr<SaveData> fresh = New;
  fresh->m_oPlayer = _data;
  SetD(fresh, nullptr);
}

void Room_XianZuMa::SetD(const Ptr<SaveData>& _sd, const Ptr<WS_SaveFB_C>& _fb_c) {
  sd = _sd;
  fb_c = _fb_c;
  object()->setActive(true);
  flush(sd->m_oPlayer);
  StartGame();
}

void Room_XianZuMa::flush(const Ptr<M_PData>& p) {
  using captions::show;
  const auto fighter = Calculate::getBRD_ByPData(p, false);
  show(m_oNameL, Manage::m_sNickName);
  show(m_oHP_L, format("{0}/{0}", fighter->hp));
  show(m_oMP_L, format("{0}/{0}", fighter->mp));
  show(m_oBodyL, toText(toInt(p->m_uBodyExp)));
  show(m_oXiuZhenL, toText(toInt(p->m_uXiuZhenExp)));
  show(m_oBodyZZ_L, toText(p->m_uB_ZhiZi));
  show(m_oXiuZhenZZ_L, toText(p->m_uX_ZhiZi));
  show(m_oMeiLiL, toText(p->GetMeiLi()));
  show(m_oLingShiL, toText(toInt(p->getGoodsNum("灵石"))));
  show(m_oLianDanL, toText(p->m_oLS->ld_zz));
  show(m_oLianQiL, toText(p->m_oLS->lq_zz));
}

void Room_XianZuMa::StartGame() {
  if (sd->m_dicShiLiD.empty()) return ok();
  enterUpperWorld(G_Fun::getObToJosn(sd), fb_c, false);
}

void Room_XianZuMa::ok() {
  Ref<RoomMa> window = RoomMa::GI();
  WS_FreeFS_InitPD_C ask;
  ask.isYK = window->IsYueKa();
  request(
      kFreeFS_InitPD, ask,
      [fb_c = fb_c](const WS_FreeFS_InitPD_RC& reply) {
        enterUpperWorld(reply.sd, fb_c, true);
        ExploreManage::GI()->goToPos({0, 1}, {.isCheckStop = true});
        OpenHome();
      },
      backOnFailure(kFreeFS_InitPD, window.get()));
}

RoomMa* ShowCreateRoomWin(int mode) {
  if (Ref<RoomMa> open = RoomMa::GI()) open->Remove();
  return openWindow<RoomMa>({.file = "activities/room"}, [&](RoomMa& w) { w.OnStart(mode); });
}

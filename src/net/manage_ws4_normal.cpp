#include "net/manage_ws4_normal.h"

#include "core/json.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "interact/character_manage.h"
#include "minigames/sokoban_ma.h"
#include "net/login/login4_user_name.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/puzzle_messages.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"

namespace {

void enterSentScene(const WS_F_PDFB_Enter_LeftRC& reply) {
  Ref<Manage> root = Manage::GI();
  if (root && reply.fb_c) root->AutoEnterFB(reply.fb_c, false, false);
}

// Asked before the running game is given up for it. A text that can't be read throws.
bool holdsPlayer(const Text& saveText) {
  const Ptr<SaveData> save = saveText ? G_Fun::getObFromJosn<SaveData>(saveText) : nullptr;
  return save && save->m_oPlayer;
}

}  // namespace

bool ManageWS4Normal::ShowNormalRC(const WS_NormalRC& rc) {
  if (!rc.isSuc) request_detail::showRefusal(rc, RefusalTips::Lines);
  return rc.isSuc;
}

void ManageWS4Normal::WS_F_PDFB_Enter_Left(bool isEnter, const Text& fb_id,
                                           std::function<void()> cb) {
  WS_F_PDFB_Enter_LeftC ask;
  ask.isEnter = isEnter;
  ask.fb_id = fb_id;
  request(kF_PDFB_Enter_Left, ask, [cb](const auto& reply) {
    enterSentScene(reply);
    if (cb) cb();
  });
}

void ManageWS4Normal::WS_F_Rand_Enter_Left(const Text& mca_id, const Text& fb_id) {
  WS_F_Rand_Enter_LeftC ask;
  ask.a_id = mca_id;
  ask.fb_id = fb_id;
  request(kF_Rand_Enter_Left, ask, [](const auto& reply) { enterSentScene(reply); });
}

void ManageWS4Normal::WS_XK_Enter() {
  request(kXK_Enter, [] {
    Manage::ChangePortPre(true);
    if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  });
}

void ManageWS4Normal::WS_FreeGetXZJ_Info() { request(kFreeGetXZJ_Info, nullptr); }

void ManageWS4Normal::ChangeToXianZu() {
  WS_FreeFS_GetPD_C ask;
  ask.isYK = ManageSave::getSDE() <= SaveDataE::YueKa_FS;
  request(kFreeFS_GetPD, ask, [](const auto& reply) {
    if (reply.m_oN_C) Login4UserName::setVC(reply.m_oN_C);
    if (!holdsPlayer(reply.sd)) return showToast("你并没有先祖飞升上界。");
    Manage::ResetData();
    Manage::m_oRunRecData = reply.rec_data;
    Manage::GI()->WS_GetFreeSaveDataFun4_FS(reply.sd, reply.fb_c, true, false);
  });
}

void ManageWS4Normal::ChangeToSon() {
  const auto done = [](const WS_GetFreeSaveDataRC& reply) {
    if (!holdsPlayer(reply.sd)) return showToast("你并没有异界子嗣。");
    Manage::ResetData();
    Manage::m_oRunRecData = reply.rec_data;
    Manage::GI()->WS_GetFreeSaveDataFun2(reply);
  };
  const auto refused = [](const WS_GetFreeSaveDataRC& reply) {
    if (reply.isNoneSD) Manage::BackPort();
  };
  request(kGetFreeSaveData, done, {.refused = refused});
}

void ManageWS4Normal::WS_TD_Get(bool isStart) {
  WS_TD_GetC ask;
  ask.isStart = isStart;
  request(kTD_Get, ask, &ShowTianDao);
}

#include "activities/li_lian_ma.h"

#include "activities/fs_li_lian_ma.h"
#include "activities/fs_ma.h"
#include "activities/rules/trial_rules.h"
#include "community/wo_fang_win.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "editor/em_control.h"
#include "faction/abode/li_lian_ma4_dong_fu.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/tribulation.h"
#include "progression/xiu_lian_manage.h"
#include "progression/xiu_lian_ui_ma.h"
#include "story/story_windows.h"
#include "ui/chat_window.h"
#include "ui/main_screen/state_panel.h"
#include "ui/main_screen/top_bar.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"
#include "world/grub_manage.h"
#include "world/rules/player_move.h"

namespace {

constexpr const char* kIllusionTrialId = "62";
constexpr int kWeddingTrialPart = 31;

void askForCheckCode(int code) {
  Ref<CharacterManage> popups = CharacterManage::GI();
  if (!popups) return;
  Ptr<CharacterOne_D> question = New;
  question->name = "历练验证";
  question->explain = format(
      "系统检测你进入副本次数过多，需填写验证码才可进入，填写正确后即可获得奖励。你的验证码为{0}。",
      code);
  question->isShowInput = true;
  question->input_default = "输入验证码";
  popups->RemoveAllCharacterWin();
  popups->ShowCharacterWin(question, {.isAdd = true});
}

void switchToTrial(const WS_FreeFB_EnterRC& reply) {
  Ref<Manage> root = Manage::GI();
  if (!root || reply.fb_id.empty()) return;
  LiLianMa::isEnterFB = bool(FS_LiLianMa::GI());
  LiLianMa::isEnterWS = bool(WoFangWin::GI());
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  root->RemoveSubWin();
  XiuLianUI_Ma::Close();
  if (Ref<StateTopMa> top = StateTopMa::GI()) top->Show(false);
  if (reply.fb_sd && reply.fb_sd->m_oPlayer) ManageSave::GI()->SetFB_SD(reply.fb_sd, nullptr);
  FuBenD_Ma::GI()->setOneTagDic(reply.oneTagDic);

  Ptr<WS_SaveFB_C> scene = New;
  scene->nowFB = reply.fb_id;
  scene->x = scene->y = trialRules::kEntrance;
  scene->dicFB_Run = reply.dicRun;
  scene->OneTagDic = reply.oneTagDic;
  scene->hjD = reply.HJ_D;
  scene->gen_dic_map = reply.gen_dic_map;
  scene->mca = reply.mca;
  root->AutoEnterFB(scene, false, false);
  if (const Ref<EM_Control> editor = EM_Control::GI()) editor->EnterFuBenEnd(reply.fb_id);
}

void returnFromTrial() {
  Ref<Manage> root = Manage::GI();
  if (!root || !ManageSave::GI()->m_bIsLoadData) return;
  if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
  if (Ref<CStateManage> status = CStateManage::GI()) status->end();
  if (tribulation::isPart(Manage::m_uChapterPart)) XiuLianManage::endPreparation();
  endLife(Life::Trial);
  ManageSave::GI()->BackSD_FromFB();
  trialRules::clearVisit(*ManageSave::GI()->SD);

  const SaveDataE kind = ManageSave::getSDE();
  const int home = kind == SaveDataE::YueKa_Son ? onlinePart::kFamilySeat : onlinePart::kUpperWorld;
  if (const Ref<EM_Control> editor = EM_Control::GI()) editor->EnterFuBenStart(home);
  root->SetNowC_Part(make<PlayerMoveC>(home), true);
  if (Ref<StateTopMa> top = StateTopMa::GI()) top->Show(true);
  if (std::exchange(LiLianMa::isEnterFB, false) && kind == SaveDataE::YueKa_FS) {
    FS_Ma::WS_FreeFB_FB_Info(FS_Ma::isWH_LL);
  }
  if (std::exchange(LiLianMa::isEnterWS, false)) OpenHome();
}

}  // namespace

void LiLianMa::EnterFuBen4ID(const Text& id) {
  if (id == kIllusionTrialId && !player().m_dicGoodsNum.has("虚空石")) {
    showToast("虚空石不足。");
    return showToast("商人，天降礼包和签到中可以获得。");
  }
  WS_FreeFB_EnterC ask;
  ask.fb_id = id;
  ask.game_version = Manage::getVersion();
  const auto done = [](const WS_FreeFB_EnterRC& reply) {
    if (reply.yzm != 0) askForCheckCode(reply.yzm);
    else if (ManageWS4Normal::ShowNormalRC(reply)) switchToTrial(reply);
  };
  request(kFreeFB_Enter, ask, done, {.check = false});
}

void LiLianMa::FuBenEnd() {
  if (Manage::m_uChapterPart == kWeddingTrialPart) ShowFree31EndWin();
  ChatWindow::addText(ChatWindow::getEnterPlaceS("历练已经结束，可以点击右上角离开按钮返回。"));
}

void LiLianMa::YJ_DuLi() {
  UIManage::GI()->ShowConfirmWin(
      "调整阵营后将在世界消息里面公布，并且需重进游戏，点击确定后将重进游戏。", [] {
        KV& kv = KV::GI();  // straight back to the descendant, as after "重连"
        kv.isAutoEnterFree = kv.isAutoLogin = kv.isUnLoadingSetMode = kv.isAutoEnterRoom = true;
        Manage::LoginAgain();
      });
}

void LiLianMa::Leave() {
  request(kFreeFB_Left, {}, [] { returnFromTrial(); }, {.check = false});
}

void LiLianMa::BackToMazeStart() {
  showToast("你已返回该副本最初始地点");
  if (Ref<ExploreManage> map = ExploreManage::GI())
    map->goToPos({0, 0}, {.isAni = true, .isCheckStop = true});
}

void LiLianMa::Grub(const Text& s, const Text& id) {
  WS_FreeFB_GrubC ask;
  ask.n = s;
  ask.action_id = id;
  ask.fb_id = Manage::m_uChapterPart;
  request(kFreeFB_Grub, ask, [](const auto& reply) {
    Ref<GrubManage> digging = GrubManage::GI();
    if (!digging) return;
    digging->ShowDuanS(reply.is_d);
    digging->ShowExplainByID(reply.e_id);
  });
}

void LiLianMa::WS_SLM_GetDF_Info() { request(kSLM_GetDF_Res, &LiLianMa4DongFu::showIncome); }

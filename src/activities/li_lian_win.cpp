#include "activities/li_lian_win.h"

#include <algorithm>

#include "activities/li_lian_ma.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "data/ui_fun.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "net/protocol/trial_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

void askHowOftenToSweep(const FuBenOne_D& trial) {
  const int at = trial.costName.indexOf("行动力");
  const int points = std::max(1, at < 0 ? 1 : toInt(trial.costNum.get(at)));
  const auto send = [id = G_Fun::String2Int(trial.id)] {
    WS_FreeFB_SaoDangC ask;
    ask.id = id;
    ask.sd_times = ConfirmWin::GI()->getSliderNum();
    request(kFreeFB_SaoDang, ask, [] { showToast("扫荡成功"); });
  };
  UIManage::GI()->ShowConfirmWin(
      "请选择你要扫荡的次数。", send,
      {.showsSlider = true, .sliderMax = std::clamp(player().getXingDongLi() / points, 1, 99)});
}

void showTrialDetails(const Ptr<FuBenOne_D>& trial) {
  const Ptr<CharacterOne_D> about = G_Fun::getOneD(*trial);
  about->explain = LiLianOne::getFB_S(*trial);
  List<Text> buttons = {"进入", "扫荡", "返回"};
  if (!trial->loop) buttons.remove("扫荡");
  about->AddMCA(buttons, [trial](const Text& button, Ref<CharacterWin> popup) {
    if (button == "进入") LiLianMa::EnterFuBen(*trial);
    if (button == "扫荡") askHowOftenToSweep(*trial);
    if (popup) popup->startRemove();
  });
  CharacterManage::GI()->ShowCharacterWin(about, {.isAdd = true});
}

}  // namespace

void LiLianOne::SetD(const Ptr<FuBenOne_D>& trial) {
  m_oTile->setSprite(trial->name);
  m_oNameL->setText(trial->name);
  m_oJinJieL->setText(XiuLianJingJie::GI()->getColorS(trial->jingjie, trial->jingjie, false));
  object()->need<BtnC>().setCB([trial] { showTrialDetails(trial); });
}

Text LiLianOne::getFB_S(const FuBenOne_D& trial) {
  Text text = trial.detail + "\n\n";
  if (trial.costName) text += trial.costType.get(0) != 0 ? "拥有：" : "消耗：";
  for (int i = 0; i < trial.costName.count(); ++i) {
    const Text& name = trial.costName[i];
    text += toText(trial.costNum.get(i)) + (name == "行动力" ? "点" : "个") +
            UI_Fun::getUILabelString(UI_Fun::magenta, " " + name + " ");
  }
  List<Text> rewards = New;
  for (int i = 0; i < trial.rewardS.count(); ++i) {
    const bool isPersonal = trial.getType(i) == 1 && trial.isPD_FB();
    rewards.add(isPersonal ? trial.rewardS[i] + "-" + trial.pd_fb_n : trial.rewardS[i]);
  }
  if (rewards.empty()) return text;
  return text + "\n奖励：" + UI_Fun::getUILabelString(UI_Fun::yellow, join(rewards, " ")) +
         (trial.loop ? " (可循环)" : " (不可循环)");
}

void LiLianWin::Init() {
  LiLianMa::isLeiJi_Lose = false;
  LiLianMa::ResetData();
  List<Ptr<FuBenOne_D>> trials = FuBenD_Ma::GI()->getD().values();
  trials.removeIf([](const auto& trial) { return trial->isUnShow || !trial->parent.empty(); });
  showPage<LiLianOne>(1, trials,
                      [](LiLianOne& row, const Ptr<FuBenOne_D>& trial) { row.SetD(trial); });
}

void ShowLiLianwin() {
  openWindow<LiLianWin>({.file = "activities/trials"}, [](LiLianWin& w) { w.Init(); });
}

#include "community/wo_fang_task_one.h"

#include <algorithm>

#include "activities/rules/trial_rules.h"
#include "activities/trial_popup.h"
#include "base/log.h"
#include "community/wo_fang_win.h"
#include "core/tools.h"
#include "engine/tween.h"
#include "net/protocol/home_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "world/rules/fu_ben.h"

namespace {

constexpr int kLongestAutoTraining = trialRules::kMostTrainingHours * 3600;
constexpr const char* kTaskRowTimer = "tick";

}  // namespace

Text WoFangTaskOne::countDownText(int remaining) {
  if (remaining > 3600) return format("剩余{0:F1}小时", float(remaining) / 3600);
  if (remaining > 60) return format("剩余{0}分{1}秒", remaining / 60, remaining % 60);
  return format("剩余{0}秒", remaining);
}

int WoFangTaskOne::getPass() const {
  if (!m_oTaskD || began_ == 0) return kReady;
  const int pass = std::max(0, G_Fun::getNowTimeInt() - began_);
  return pass < m_oTaskD->cd ? pass : kReady;
}

void WoFangTaskOne::setD(const Ptr<GuaJiTaskOneD>& _d, int _pass) {
  m_oTaskD = _d;
  m_oName->setText(_d->name);
  icon->setSprite(_d->name);
  object()->need<BtnC>().setCB([this] { click(); });
  FlushUI(_pass);
}

void WoFangTaskOne::FlushUI(int _pass) {
  if (!m_oTaskD) return;
  const GuaJiTaskOneD& task = *m_oTaskD;
  const bool isCooling = _pass >= 0 && _pass < task.cd;
  began_ = isCooling ? G_Fun::getNowTimeInt() - _pass : 0;
  isMax = false;
  cancel(kTaskRowTimer);
  showReward();
  terms->setText("每" + G_Fun::getInt2TimeS(task.cd) + "一次");
  object()->alpha = 0.5f;
  if (task.needsBreakthrough(player())) {
    m_oJL->setText("需突破");
  } else if (task.isTooHardFor(player())) {
    terms->setText(format("炼体或修真需达到{0}", task.minExp));
  } else if (task.isOutgrownBy(player())) {
    isMax = true;
    m_oJL->setText("无奖励");
  } else {
    object()->alpha = 1;
    if (!isCooling) return;
    showCoolDown();
    repeat(
        1, 1, [this] { showCoolDown(); }, kTaskRowTimer);
  }
}

void WoFangTaskOne::showReward() {
  const GuaJiTaskOneD& task = *m_oTaskD;
  m_oJL->setText("奖励\n" + toText(task.addValue.get(0)) + task.addkey.get(0));
  m_oJL->setColour(palette::jade);
  Tween::stop(m_oBar->object(), Tween::Progress);
  m_oBar->setValue(1);
  m_oBar->colour = palette::jade;
}

void WoFangTaskOne::showCoolDown() {
  const int pass = getPass(), cd = m_oTaskD->cd;
  if (pass == kReady) {
    cancel(kTaskRowTimer);
    return showReward();
  }
  m_oJL->setText(countDownText(cd - pass));
  m_oJL->setColour(palette::quiet);
  m_oBar->colour = palette::gold;
  m_oBar->setValue(float(pass) / float(cd));
  Tween::progress(m_oBar->object(), 1, float(cd - pass))->ease = Tween::Linear;
}

void WoFangTaskOne::click() {
  Ref<WoFangWin> home = WoFangWin::GI();
  if (!m_oTaskD) return ShowTrialPopup(m_oFB_D, CW_TypeEnum::挂机奖励);
  if (isMax) return home->log(m_oTaskD->pass_t);
  if (getPass() != kReady) return home->log(m_oTaskD->cd_t);
  WS_TA_CompleteC ask;
  ask.n = m_oTaskD->name;
  request(kTA_Complete, ask, [this] { completed(); }, {.owner = this});
}

void WoFangTaskOne::completed() {
  Ref<WoFangWin> home = WoFangWin::GI();
  FlushUI(0);
  home->EndTask(m_oTaskD->name);
  home->log(m_oTaskD->complete_t);
  home->FlushPlayer();
}

void WoFangTaskOne::setD4AutoTask(const Text& fb_id, int passT, const Text& target) {
  const Ptr<FuBenOne_D> trial = FuBenD_Ma::GI()->getD4ID(fb_id);
  if (!trial) logWarning("the home screen names the unknown trial " + fb_id.str());
  m_oFB_D = trial ? make<FuBenOne_D>(*trial) : make<FuBenOne_D>();
  m_oFB_D->fb_target = target;
  m_oName->setText(m_oFB_D->name);
  icon->setSprite(m_oFB_D->name);
  terms->setText("自动任务");
  object()->need<BtnC>().setCB([this] { click(); });
  began_ = G_Fun::getNowTimeInt() - std::clamp(passT, 0, kLongestAutoTraining);
  showElapsed();
  repeat(
      1, 1, [this] { showElapsed(); }, kTaskRowTimer);
}

void WoFangTaskOne::ResetAutoTask() {
  began_ = G_Fun::getNowTimeInt();
  showElapsed();
}

void WoFangTaskOne::showElapsed() {
  const int run = std::clamp(G_Fun::getNowTimeInt() - began_, 0, kLongestAutoTraining);
  m_oJL->setText("已进行\n" + G_Fun::GetTimeT(run));
  m_oBar->setValue(float(run) / kLongestAutoTraining);
}

#pragma once
#include "story/rules/gua_ji_task.h"
#include "ui/btn_c.h"

struct FuBenOne_D;

// A row of the home screen's tasks: an idle task, or the automatic training.
class WoFangTaskOne : public Component {
 public:
  static constexpr int kReady = -1;

  // `_pass`: seconds that the cool-down has run, or `kReady`.
  void setD(const Ptr<GuaJiTaskOneD>& _d, int _pass);
  // `passT`: seconds that the training in the trial `fb_id` has run.
  void setD4AutoTask(const Text& fb_id, int passT, const Text& target);
  // Shows whether the player can do the idle task now. The automatic row stays as it is.
  void FlushUI(int _pass);
  void click();
  void ResetAutoTask();
  const Ptr<GuaJiTaskOneD>& getD() const { return m_oTaskD; }
  int getPass() const;

  // "剩余59秒", "剩余1分1秒", "剩余1.5小时"
  static Text countDownText(int remaining);

  Ref<Sprite> icon;
  Ref<Label> m_oName, m_oJL;  // the second: reward, count-down or time run
  Ref<Label> terms;           // how often, or what the task still asks for
  Ref<ProgressBar> m_oBar;
  COMPONENT(WoFangTaskOne, icon, m_oName, m_oJL, terms, m_oBar)

 private:
  void completed();
  void showReward();
  void showCoolDown();
  void showElapsed();

  Ptr<GuaJiTaskOneD> m_oTaskD;  // none in the automatic row
  Ptr<FuBenOne_D> m_oFB_D;      // that row's trial
  // Clock time at which the cool-down or the training began. Counting from it stays right while
  // the window is hidden or the machine sleeps.
  int began_ = 0;
  bool isMax = false;  // the player has outgrown the task
};

#include "interact/action4.h"

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/lifetimes.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "interact/rules/story_gains.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "ui/chat_window.h"

Action4Priority& Action4Priority::GI() {
  static Action4Priority one;
  [[maybe_unused]] static const bool ends = endsWith(Life::Save, one);
  return one;
}

Text Action4Priority::getDayS() const {
  return "Day" + toText(TimeManage::GI().getTimeD()->getNum());
}

void Action4Priority::DayStart() { m_dicFullCondi.set(getDayS(), true); }
void Action4Priority::DayEnd() { m_dicFullCondi.remove(getDayS()); }

// Every condition of a saved game may name the day.
static const bool action4Known = [] {
  ManageSave::isFullCondi = [](const Text& name) {
    return Action4Priority::GI().m_dicFullCondi.has(name);
  };
  return true;
}();

Action4Win& Action4Win::GI() {
  static Action4Win one;  // the program's
  return one;
}

void Action4Win::QingJiao(const Text& s) {
  const Ptr<M_PData> opp = ManagePerson::GI()->getPDByName(s);
  if (!opp) return;
  const Ptr<M_PData> me = ManagePerson::GI()->m_oPlayerPD;
  const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(opp, true);
  const float r = fighter->max_hp > 0 ? 1 - float(fighter->hp) / float(fighter->max_hp) : 0;
  const int body = storyGains::ofMatch(opp->m_uBodyExp, me->m_uBodyExp, r);
  const int xiuZhen = storyGains::ofMatch(opp->m_uXiuZhenExp, me->m_uXiuZhenExp, r);
  me->AddBodyExp(body);
  me->AddXiuZhenExp(xiuZhen);

  ChatWindow::addText(ChatWindow::getRoleSayS(
      s, opp->m_uPD_NowHP != 0 ? Text("承让，承让。") : Text("厉害厉害，我甘拜下风。")));
  Ref<XiuLianManage> points = XiuLianManage::GI();
  if (points) points->subXDL();
  using UI_Fun::getUILabelString;
  const Colour plain = ChatWindow::getDefaltCol(), number{0.98f, 1, 1, 1};
  ChatWindow::addText(
      getUILabelString(plain, "你获得了 ") + getUILabelString(number, toText(body)) +
      getUILabelString(UI_Fun::cyan, " 炼体经验，") + getUILabelString(number, toText(xiuZhen)) +
      getUILabelString(UI_Fun::cyan, " 修真经验。") +
      getUILabelString(plain, "切磋越激烈，境界相差越大，效果会更好。"));
  if (points) points->CheckXDL(false);
}

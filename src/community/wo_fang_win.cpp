#include "community/wo_fang_win.h"

#include "activities/li_lian_ma.h"
#include "base/log.h"
#include "base/number.h"
#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "community/wo_fang_task_one.h"
#include "community/wo_fang_trials.h"
#include "core/tools.h"
#include "data/tou_xiang_d.h"
#include "data/ui_fun.h"
#include "net/protocol/home_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "ui/captions.h"
#include "ui/chat_window.h"
#include "ui/live_text.h"
#include "ui/main_screen/state_panel.h"
#include "ui/main_screen/top_bar.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"
#include "world/explore_manage.h"

namespace {

const bool homeListens = [] {
  CStateManage::opened.add([] {
    if (Ref<WoFangWin> home = WoFangWin::GI()) home->SetShow(false);
  });
  CStateManage::closed.add([] {
    if (Ref<WoFangWin> home = WoFangWin::GI()) {
      home->SetShow(true);
      home->FlushPlayer();
    }
  });
  UIManage::allRemoved.add([] {
    if (Ref<WoFangWin> home = WoFangWin::GI()) home->Remove();
  });
  return addScriptOpener("OpenHome", [](const List<Text>&) { OpenHome(); });
}();

Sprite& homeBarOf(const Ref<Label>& caption) {
  return caption->object()->find("BG")->need<Sprite>();
}

// The tasks in the order of their table; those that the player has outgrown come last, by id.
List<Ptr<GuaJiTaskOneD>> idleTasksInOrder() {
  List<Ptr<GuaJiTaskOneD>> tasks = New, outgrown = New;
  for (const auto& [id, task] : GuaJiTask::GI()->getD()) {
    (task->isOutgrownBy(player()) ? outgrown : tasks).add(task);
  }
  outgrown.sort([](const auto& a, const auto& b) { return a->id < b->id; });
  tasks.addAll(outgrown);
  return tasks;
}

void restoreTopBar() {
  Ref<StateTopClick> bar = StateTopClick::GI();
  bar->HideChangeTopClick();
  bar->HideRightChangeTopClick(true);
}

}  // namespace

void WoFangWin::Init(const WS_TA_WoShiBaseRC& rc) {
  m_oRC = make<WS_TA_WoShiBaseRC>(rc);
  replyTime_ = G_Fun::getNowTimeInt();
  if (!m_oRC->baseC) m_oRC->baseC = New;
  ShowP(m_oStateP.get());
  if (SeverInfo::GI().isYJ()) {
    m_oTaskC->object()->setActive(false);
    m_oLiLianC->object()->setActive(false);
    m_oOutC->object()->setX(-120);
    m_oZM_C->object()->setX(120);
  }
  hpW = homeBarOf(m_oHp).width;
  mpW = homeBarOf(m_oMp).width;
  showLive(&captions::valueOf(m_oXDL), [] { return toText(player().getXingDongLi()); });
  m_oOutC->setCB([this] { Out(); });
  m_oTaskC->setCB([this] { Task(); });
  m_oLiLianC->setCB([this] { LiLian(); });
  m_oZM_C->setCB([this] { ZM(); });

  m_oTaskName->setText(Text(nameOf(cultivation::trackOf(player().m_sLastXiuLian))) + "中");
  if (const Text& last = m_oRC->baseC->lastTask) {
    const Ptr<GuaJiTaskOneD> task = GuaJiTask::GI()->getDByID(last);
    if (!task) logWarning("the home screen names the unknown idle task " + last.str());
    m_oTaskName->setText(task ? task->name + "中" : Text(""));
  }
  flushTaskName4AutoFB();
  m_sPlace = ExploreManage::GI()->getPlaceName();
  ExploreManage::GI()->SetPlaceName("卧室");
  FlushPlayer();
  log("你来到卧室，在想以后做些什么，左上角可查看人物详情。");
}

void WoFangWin::ShowP(Object* go) {
  for (const Ref<Object>& panel : listP) panel->setActive(panel.get() == go);
  // The other panels have a button of their own for it, in the top bar.
  m_oOutC->object()->need<TouchArea>().esc = go == m_oStateP.get();
  m_oTaskC->object()->need<Button>().setChosen(go == m_oTaskP.get());
  m_oLiLianC->object()->need<Button>().setChosen(go == m_oLiLianP.get());
  m_oZM_C->object()->need<Button>().setChosen(go == m_oZM_P.get() || go == m_oZM_In_P->object());
}

void WoFangWin::AddText(const Text& s) { m_oTexList->add(s); }

void WoFangWin::log(const Text& line) {
  AddText(UI_Fun::getUILabelString(ChatWindow::getDefaltCol(), line));
}

void WoFangWin::FlushPlayer() {
  const Ptr<M_PData>& me = ManagePerson::GI()->m_oPlayerPD;
  if (!me) return;
  seal->setSprite(TouXiangD::GI()->pictureOf(me->getName()));
  m_oName->setText(me->getName());
  const auto fighter = Calculate::getBRD_ByPData(me, true);
  captions::showBar(m_oHp, fighter->hp, fighter->max_hp, hpW);
  captions::showBar(m_oMp, fighter->mp, fighter->max_mp, mpW);
  for (const auto& label : {m_oLianTi, m_oT_LianTi}) {
    captions::show(label, toText(toInt(me->m_uBodyExp)));
  }
  for (const auto& label : {m_oXiuZhen, m_oT_XiuZhen}) {
    captions::show(label, toText(toInt(me->m_uXiuZhenExp)));
  }
  captions::show(m_oB_ZZ_L, toText(me->m_uB_ZhiZi));
  captions::show(m_oX_ZZ_L, toText(me->m_uX_ZhiZi));
  for (const Ref<WoFangTaskOne>& row : listTaskOne) row->FlushUI(row->getPass());
}

void WoFangWin::Task() {
  request(kTA_Get, [this](const auto& reply) { resetTask(reply); }, {.owner = this});
}

void WoFangWin::resetTask(const WS_TA_GetRC& rc) {
  ShowP(m_oTaskP.get());
  restoreTopBar();
  ExploreManage::GI()->SetPlaceName("任务");
  StateTopClick::GI()->ChangeTopTextClick("返回", [self = Ref(this)] {
    if (self) self->TaskBack();
  });
  G_Fun::RemoveListGo(listTaskOne);
  if (const WoShiBaseRC& home = *m_oRC->baseC; home.auto_fb_id) {
    const auto trial = m_oRC->fb_ws_d.get(home.auto_fb_id);
    m_oAutoOne = &addTaskRow();
    m_oAutoOne->setD4AutoTask(home.auto_fb_id, toInt(double(serverNow()) - home.fb_t),
                              trial ? trial->target : Text(""));
  }
  for (const Ptr<GuaJiTaskOneD>& task : idleTasksInOrder()) {
    const auto run = rc.dicTask.get(task->id);
    addTaskRow().setD(task, run ? run->pass : WoFangTaskOne::kReady);
  }
  m_oTaskSV->above<ScrollView>()->resetPosition();
  FlushPlayer();
}

WoFangTaskOne& WoFangWin::addTaskRow() {
  return G_Fun::addRow(listTaskOne, m_oTaskOne, m_oTaskSV, {{0, 300}, 135});
}

void WoFangWin::TaskBack() {
  ShowP(m_oStateP.get());
  ExploreManage::GI()->SetPlaceName("卧室");
  restoreTopBar();
}

void WoFangWin::Out() {
  Remove();
  ChatWindow::addText(ChatWindow::getDefaltCol(), "你离开了卧室，在大厅【管家】可回到卧室。");
}

void WoFangWin::Remove() {
  ExploreManage::GI()->SetPlaceName(m_sPlace);
  restoreTopBar();
  TopWinBase::Remove();
}

void WoFangWin::EndTask(const Text& s) {
  m_oTaskName->setText(s + "中");
  flushTaskName4AutoFB();
}

void WoFangWin::flushTaskName4AutoFB() {
  const Text& id = m_oRC->baseC->auto_fb_id;
  if (id.empty()) return;
  const Ptr<FuBenOne_D> trial = FuBenD_Ma::GI()->getD4ID(id);
  if (!trial) logWarning("the home screen names the unknown trial " + id.str());
  m_oTaskName->setText(trial ? trial->name : Text(""));
}

void WoFangWin::completeAutoTask() {
  if (m_oAutoOne) m_oAutoOne->ResetAutoTask();
}

void WoFangWin::FlushWoShiBaseD(const Ptr<WoShiBaseRC>& d, int nowT) {
  m_oRC->baseC = d ? d : make<WoShiBaseRC>();
  if (nowT == 0 && m_oRC->baseC->fb_t > serverNow()) nowT = m_oRC->baseC->fb_t;
  if (nowT == 0) return;
  m_oRC->nowT = nowT;
  replyTime_ = G_Fun::getNowTimeInt();
}

Ptr<WoShiBaseRC> WoFangWin::getWoShiBaseRC() const { return m_oRC->baseC; }

int WoFangWin::serverNow() const {
  return toInt(double(m_oRC->nowT) + G_Fun::getNowTimeInt() - replyTime_);
}

void OpenHome() { request(kTA_WoShiBase, &ShowWoFangGo); }

void ShowWoFangGo(const WS_TA_WoShiBaseRC& rc) {
  Ref<ExploreManage> map = ExploreManage::GI();
  if (WoFangWin::GI() || !map) return;
  if (Ref<CStateManage> status = CStateManage::GI()) status->end();
  spawn("community/home", map->object()->find("column/home"))->need<WoFangWin>().Init(rc);
}

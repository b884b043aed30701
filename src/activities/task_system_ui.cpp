#include "activities/task_system_ui.h"

#include <algorithm>
#include <set>
#include <string>

#include "base/log.h"
#include "core/online_parts.h"
#include "core/session.h"
#include "core/toast.h"
#include "core/tools.h"
#include "craft/lian_jin_ui.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "interact/character_manage.h"
#include "interact/character_win.h"
#include "interact/popup_layer.h"
#include "net/protocol/task_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/confirm_win.h"
#include "ui/main_screen/world_menu.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"
#include "world/explore_manage.h"

namespace {

constexpr const char* kTasksInProgress = "进行中";
constexpr float kTaskTypePitch = 96;

bool isReminderHidden(const Text& task) {
  return MS::ManageSetting::GI().GetInt("屏蔽_" + task) != 0;
}

bool canJumpTo(const TaskSystemOneD& task) {
  return !task.jump.empty() && Session::m_uChapterPart == onlinePart::kUpperWorld;
}

Text describeTask(const TaskSystemOneD& task) {
  Text text = task.explain;
  if (!task.r_name.empty()) text += "\n\n奖励:";
  for (int i = 0; i < task.r_name.count(); ++i) {
    text += format("{0}x{1} ", task.r_name[i], task.r_num.get(i));
  }
  const Ptr<DB_TS_Process> taken = TaskSystemUI::ts_dic->process_dic.get(task.name);
  if (taken && taken->isEnd) {
    text += "\n\n" + UI_Fun::getUILabelString(palette::jade, "已经做完，可以领奖了。");
  }
  return text;
}

void removeTaskRow(const Text& name) {
  const Ref<SimpleSelWin> list = SimpleSelWin::getTop();
  if (!list) return;
  for (const Ref<Object>& row : list->getList()) {
    if (row->need<TF_ChangeOne>().getN() == name) return list->RemoveOne(row.get());
  }
}

// Asks how many sect errands to pay from the spirit pool.
void askErrandCount(const WS_TS_OneKeyInfoRC& quote) {
  const int payable = LianJinUI::getLJ_Num(player(), quote.dic_wg_avg);
  const int affordable = payable == LianJinUI::kUnlimited ? 0 : payable;
  const int left = TaskSystem::kErrandsADay - std::clamp(quote.nowT, 0, TaskSystem::kErrandsADay);
  UIManage::GI()->ShowConfirmWin(
      format(
          "该任务目前已经完成了{0}次，请选择要完成的次数数量，完成一次将消耗灵池中对应的灵气值。",
          quote.nowT),
      [] {
        WS_TS_OneKeyCompleteC ask;
        ask.name = TaskSystem::kSectTask;
        ask.num = ConfirmWin::GI()->getSliderNum();
        request(kTS_OneKeyComplete, ask, [] {
          if (Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
        });
      },
      {.showsSlider = true, .sliderMax = G_Fun::getRangeInt(1, left, affordable)});
}

void showErrandQuote(const Ptr<WS_TS_OneKeyInfoRC>& quote) {
  const auto about = make<CharacterOne_D>();
  about->name = TaskSystem::kSectTask;
  about->explain = "完成一次任务所需灵气：\n\n五行/需要/总量";
  for (const auto& [element, need] : quote->dic_wg_avg) {
    about->explain +=
        format("\n{0} {1}/{2}", element, need, player().m_oLC_D->getD(element)->getSum());
  }
  about->AddMCA({"使用灵气"}, [quote](const Text&, Ref<CharacterWin>) { askErrandCount(*quote); });
  liftOverWindows(
      CharacterManage::GI()->ShowCharacterWin(about, {.c_setting = {.fixBtnW = true, .btnH = 61}}));
}

}  // namespace

void TaskSystemUI::setTS(const Ptr<DB_TS_Dic>& state) {
  ts_dic = state ? state : make<DB_TS_Dic>();
  if (open_) open_->FlushNum();
  else FlushWorldNum(*ts_dic);
}

void TaskSystemUI::FlushCom(const Ptr<DB_TS_Complate>& com) {
  if (ts_dic && com && com->name) ts_dic->complete_dic.set(com->name, com);
}

void TaskSystemUI::FlushWorldNum(const DB_TS_Dic& state) {
  const Ref<WorldMenu> menu = WorldMenu::GI();
  const Ptr<M_PData>& me = ManagePerson::GI()->m_oPlayerPD;
  if (!menu || !me) return;
  int count = getNum(TaskSystem::GI().getCanDoDic(*me, state, ""));
  for (const auto& [name, taken] : state.process_dic) {
    count += taken->isEnd && !isReminderHidden(name);
  }
  menu->SetTaskNum(count);
}

int TaskSystemUI::getNum(const TaskSystem::ByType& tasks) {
  int count = 0;
  for (const auto& [type, list] : tasks) {
    for (const Ptr<TaskSystemOneD>& task : list) count += !isReminderHidden(task->name);
  }
  return count;
}

void TaskSystemUI::Init() {
  if (!ts_dic) ts_dic = New;
  List<Text> types = {kTasksInProgress};
  types.addAll(TaskSystem::GI().getTypeList());
  for (int i = 0; i < types.count(); ++i) {
    Object& tab = G_Fun::addRow(i, m_oOne, m_oTypes, {{0, 0}, kTaskTypePitch});
    tab.find("Name")->need<Label>().setText(types[i]);
    tab.need<BtnC>().setCB([this, type = types[i]] { ShowOne(type); });
    dic_btn.set(types[i], &tab);
  }
  FlushNum();
}

void TaskSystemUI::FlushNum() {
  for (const auto& [type, tab] : dic_btn) {
    const int count = type == kTasksInProgress
                          ? ts_dic->process_dic.count()
                          : getNum(TaskSystem::GI().getCanDoDic(player(), *ts_dic, type));
    Object* badge = tab->find("world红圈");
    badge->find("l")->need<Label>().setText(toText(count));
    badge->setActive(count > 0);
  }
  FlushWorldNum(*ts_dic);
}

void TaskSystemUI::ShowOne(const Text& type) {
  const bool isRun = type == kTasksInProgress;
  Ptr<SimpleSelWinD> list = New;
  if (isRun) {
    List<List<Text>> unfinished = New;
    for (const auto& [name, taken] : ts_dic->process_dic) {
      if (taken->isEnd) {
        list->sel_listD.add({name, UI_Fun::getUILabelString(palette::jade, "已完成")});
      } else {
        unfinished.add(List<Text>{name});
      }
    }
    list->sel_listD.addAll(unfinished);
  } else {
    const auto tasks = TaskSystem::GI().getCanDoDic(player(), *ts_dic, type).get(type);
    for (const Ptr<TaskSystemOneD>& task : tasks) list->sel_listD.add(List<Text>{task->name});
  }
  if (list->sel_listD.empty()) {
    showToast(isRun ? "你还没有领取任务" : "该类型任务都已经完成");
    if (!isRun && TaskSystem::GI().hasLaterTasks(player(), type)) {
      showToast("修为再高些，还有新的");
    }
    return;
  }
  list->title = type;
  list->colName = {"名称"};
  list->ClickText = "选择";
  list->ClickCB = [self = Ref(this), isRun](const Text& name) {
    if (!self) return;
    if (isRun) self->OneRun_Click(name);
    else self->OneLQ_Click(name);
  };
  UIManage::GI()->ShowSimpleWin(list, object());
}

void TaskSystemUI::OneLQ_Click(const Text& name) {
  const Ptr<TaskSystemOneD> task = TaskSystem::GI().getDByName(name);
  List<Text> buttons = New;
  if (task->need_lq) buttons.add("领取任务");
  if (canJumpTo(*task)) buttons.add("跳转地点");
  buttons.add(isReminderHidden(name) ? "取消屏蔽" : "屏蔽提示");
  buttons.add("返回");
  showPopup(task, buttons, {});
}

void TaskSystemUI::OneRun_Click(const Text& name) {
  const Ptr<TaskSystemOneD> task = TaskSystem::GI().getDByName(name);
  if (!task) {
    static std::set<std::string> told;  // the program's
    if (told.insert(name.str()).second)
      logWarning("the server names the unknown task " + name.str());
    return;
  }
  List<Text> buttons = {"领取奖励", "取消任务"};
  if (name == TaskSystem::kSectTask) buttons.add("一键完成");
  if (canJumpTo(*task)) buttons.add("跳转地点");
  buttons.add("返回");
  const Ptr<DB_TS_Complate> done = ts_dic->complete_dic.get(name);
  showPopup(task, buttons,
            task->isOneTime() ? Text() : format("完成：{0}次", done ? done->num : 0));
}

void TaskSystemUI::showPopup(const Ptr<TaskSystemOneD>& task, const List<Text>& buttons,
                             const Text& status) {
  const auto about = make<CharacterOne_D>();
  about->name = task->name;
  about->explain = describeTask(*task);
  about->m_sFriend = status;
  about->AddMCA(buttons, [self = Ref(this), task](const Text& button, Ref<CharacterWin>) {
    if (self) self->press(Text(button), task);
    else CharacterManage::GI()->RemoveAllCharacterWin();
  });
  liftOverWindows(CharacterManage::GI()->ShowCharacterWin(about));
}

void TaskSystemUI::press(const Text& button, const Ptr<TaskSystemOneD>& task) {
  CharacterManage::GI()->RemoveAllCharacterWin();
  if (button == "领取任务" || button == "取消任务") {
    takeOrCancel(task, button == "取消任务");
  } else if (button == "跳转地点") {
    Jump(task->jump);
  } else if (button == "屏蔽提示" || button == "取消屏蔽") {
    const bool hides = button == "屏蔽提示";
    MS::ManageSetting::GI().SetInt("屏蔽_" + task->name, hides);
    showToast(hides ? "屏蔽成功，以后不在提示该任务" : "取消成功");
    FlushNum();
  } else if (button == "领取奖励") {
    WS_TS_CompleteC ask;
    ask.n = task->name;
    request(kTS_Complete, ask, [self = Ref(this), task](const WS_TS_CompleteRC& reply) {
      if (self) removeTaskRow(task->name);
      setTS(reply.ts);
      showToast("你完成了该任务");
    });
  } else if (button == "一键完成") {
    WS_TS_OneKeyInfoC ask;
    ask.name = task->name;
    request(kTS_OneKeyInfo, ask, &showErrandQuote, {.owner = this});
  }
}

void TaskSystemUI::takeOrCancel(const Ptr<TaskSystemOneD>& task, bool isCancel) {
  WS_TS_LingQuC ask;
  ask.n = task->name;
  ask.isQX = isCancel;
  request(kTS_LingQu, ask, [self = Ref(this), task](const WS_TS_LingQuRC& reply) {
    if (self) removeTaskRow(task->name);
    setTS(reply.ts);
    if (self && !reply.isQX && canJumpTo(*task)) {
      UIManage::GI()->ShowConfirmWin("你已经领取该任务，是否根据系统提示跳转到该地点？",
                                     [self, task] {
                                       if (self) self->Jump(task->jump);
                                     },
                                     {.okCaption = "跳转", .cancelCaption = "不跳转"});
    }
    showToast(reply.isQX ? "取消成功" : "领取成功");
  });
}

void TaskSystemUI::Jump(const Text& place) {
  const TaskSystem::Place* to = TaskSystem::getPlace(place);
  const Ref<ExploreManage> map = ExploreManage::GI();
  if (!to || !map) return;
  // While the world menu is unfolded, the persons of a place are hidden.
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->ClickBG();
  map->goToPos(
      {float(to->x), float(to->y)},
      {.isCheckSame = true, .isAni = true, .delay = 0.25f, .time = 0.5f, .isCheckStop = true});
  if (to->person) map->ShowScaleAni(to->person);
  SimpleSelWin::removeAll();
  XiuLianUI_Ma::Close();
  Remove();
}

TaskSystemUI* ShowTaskSystemWin() {
  return openWindow<TaskSystemUI>({.file = "activities/tasks", .place = WindowKind::Normal},
                                  [](TaskSystemUI& w) { w.Init(); });
}

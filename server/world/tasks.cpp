// Tasks belong to the account. assets/server/tasks.json gives each a deed and a count.
#include "server/world/tasks.h"

#include <algorithm>

#include "activities/rules/task_system.h"
#include "base/number.h"
#include "base/type_of.h"
#include "interact/rules/manage_character_action.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/task_messages.h"
#include "server/battle/fights.h"
#include "server/call.h"

namespace server {
namespace {

constexpr const char* kSectReward = "reward of the sect task";
constexpr const char* kTaskDoneJob = "task done";  // its key is the task's name

struct TaskGoal : Record {
  List<Text> deeds;  // each of them counts
  Text subject;      // only deeds with this subject count; none: all
  int count = 0;
  Text missing;  // the refusal of an early claim; {0} is what is left
  FIELDS(TaskGoal, deeds, subject, count, missing)
};

struct TaskNumbers : Record {
  Dic<Text, Ptr<TaskGoal>> goals = New;  // by task name
  FIELDS(TaskNumbers, goals)
};

struct TaskBook : Record {
  Ptr<DB_TS_Dic> state = New;     // `LQ_List` names the tasks whose taking reward was paid
  Dic<Text, int> progress = New;  // by task name
  int day = 0;                    // to which the daily tasks' progress belongs
  Dic<Text, int> dayDone = New;   // the `day` on which a task was last done, by its name
  FIELDS(TaskBook, state, progress, day, dayDone)
};

const TaskGoal& goalOfTask(const Text& name) { return *numbers<TaskNumbers>("tasks").goals[name]; }

const TaskSystemOneD& taskNamed(const Text& name) {
  const Ptr<TaskSystemOneD> task = name ? TaskSystem::GI().getDByName(name) : nullptr;
  if (!task) refuse("没有这个任务。");
  return *task;
}

TaskBook& todaysTaskBook(Account& account) {
  auto& book = account.accountRecord<TaskBook>();
  if (!isPastDay(book.day)) return book;
  book.day = dayOf(now());
  for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
    TaskSystem::flush4Task(*book.state, *task, now(), dayOf);
    if (task->isDaily()) book.progress.remove(name);
  }
  return book;
}

void pushTaskState(Account& account) {
  WS_FreeFlushTS_DicRC push;
  push.ts_dic = tasks::stateOf(account);
  account.pushToAccount(kFreeFlushTS_Dic, push);
}

Ptr<DB_TS_Process> beginTask(TaskBook& book, const Text& name) {
  Ptr<DB_TS_Process> taken = New;
  taken->name = name;
  taken->time = now();
  book.state->process_dic.set(name, taken);
  return taken;
}

void dropTask(TaskBook& book, const Text& name) {
  book.state->process_dic.remove(name);
  book.progress.remove(name);
}

Ptr<DB_TS_Complate> countCompletions(TaskBook& book, const Text& name, int count) {
  Ptr<DB_TS_Complate> done = book.state->complete_dic.get(name);
  if (!done) done = New;
  done->name = name;
  done->time = now();
  done->num += count;
  book.state->complete_dic.set(name, done);
  return done;
}

void finishTask(TaskBook& book, const Text& name) {
  Ptr<DB_TS_Process> taken = book.state->process_dic.get(name);
  if (!taken) taken = beginTask(book, name);
  taken->isEnd = true;
  taken->time = now();
  book.dayDone.set(name, book.day);
}

// Whether a daily task was done before today, which leaves today's reward for today's deeds.
bool isLateReward(const TaskBook& book, const TaskSystemOneD& task, const DB_TS_Process& taken) {
  if (!taken.isEnd || !task.isDaily()) return false;
  const int* done = book.dayDone.find(task.name);  // older books name none
  return (done ? *done : dayOf(taken.time)) < book.day;
}

bool hasSectReward(Account& account) { return account.daily(kSectReward).used() > 0; }

// The day's list offers the sect task until its errands and its reward are both done.
void closeSectTask(Account& account) {
  if (tasks::errandsToday(account) < TaskSystem::kErrandsADay || !hasSectReward(account)) return;
  countCompletions(todaysTaskBook(account), TaskSystem::kSectTask, 1);
}

// The save for which tasks count and pay: a companion's trial is played on one that won't last.
SaveDataE saveOfTasks(const Seat& seat) {
  return seat.kind() == SaveDataE::Free_JuQing ? SaveDataE::YueKa_FS : seat.kind();
}

bool canTakeTask(Seat& seat, const TaskSystemOneD& task) {
  Seat hero(seat.id(), saveOfTasks(seat));
  return TaskSystem::isCanDoOne(hero.player(), *todaysTaskBook(seat).state, task);
}

// A task that needs taking counts while it is on offer, unless taking it brings something. Others
// don't ask for the player's stage: some deeds can be done only once, and may come before their
// task.
bool countsUntaken(Seat& seat, const TaskBook& book, const TaskSystemOneD& task) {
  if (task.need_lq) return !task.lq_r_name && canTakeTask(seat, task);
  const Ptr<DB_TS_Complate> done = book.state->complete_dic.get(task.name);
  return !done || done->num < task.time;
}

void payTask(Seat& seat, const List<Text>& names, const List<int>& counts) {
  Seat(seat.id(), saveOfTasks(seat)).give(names, counts);
}

void announceDoneTask(const Job& job) {
  Account account(job.account);
  if (!tasks::stateOf(account)->process_dic.has(job.key)) return;  // he has been quicker
  account.toast(format("任务「{0}」可以领奖了", job.key));
}

void countDeedForTasks(Seat& seat, const Deed& deed) {
  if (seat.isResident()) return;
  bool isAnyDone = false;
  for (const auto& [name, goal] : numbers<TaskNumbers>("tasks").goals) {
    if (!goal->deeds.has(deed.name) || (goal->subject && goal->subject != deed.subject)) continue;
    const Ptr<TaskSystemOneD> task = TaskSystem::GI().getDByName(name);
    if (name == TaskSystem::kSectTask && hasSectReward(seat)) continue;
    TaskBook& book = todaysTaskBook(seat);
    const int before = book.progress.get(name);
    const Ptr<DB_TS_Process> taken = book.state->process_dic.get(name);
    if (before >= goal->count || (!taken && !countsUntaken(seat, book, *task))) continue;
    const int progress = toInt(before + deed.count);
    book.progress.set(name, std::min(progress, goal->count));
    if (progress < goal->count) continue;
    if (!taken || !taken->isEnd) finishTask(book, name);
    isAnyDone = true;
    // A won fight may still be on the screen.
    schedule(exactNow() + fights::kLastBlowSeconds, {kTaskDoneJob, seat.id(), name});
  }
  if (isAnyDone) pushTaskState(seat);
}

WS_TS_LingQuRC takeOrCancelTask(Call& c, const WS_TS_LingQuC& ask) {
  const TaskSystemOneD& task = taskNamed(ask.n);
  TaskBook& book = todaysTaskBook(c);
  if (ask.isQX) {
    const Ptr<DB_TS_Process> taken = book.state->process_dic.get(task.name);
    if (!taken) refuse("你还没有领取该任务。");
    // Its deed may be impossible to repeat.
    if (taken->isEnd) refuse("该任务已经完成，请领取奖励。");
    dropTask(book, task.name);
  } else {
    if (!task.need_lq) refuse("该任务不用领取。");
    if (!canTakeTask(c, task)) refuse("现在不能领取该任务。");
    hooks::beforeTaskTaken(c, task.name);
    beginTask(book, task.name);
    if (!task.lq_r_name.empty() && !book.state->LQ_List.has(task.name)) {
      book.state->LQ_List.add(task.name);
      payTask(c, task.lq_r_name, task.lq_r_num);
    }
  }
  WS_TS_LingQuRC reply;
  reply.isQX = ask.isQX;
  reply.ts = book.state;
  return reply;
}

WS_TS_CompleteRC claimTask(Call& c, const WS_TS_CompleteC& ask) {
  const TaskSystemOneD& task = taskNamed(ask.n);
  TaskBook& book = todaysTaskBook(c);
  const Ptr<DB_TS_Process> taken = book.state->process_dic.get(task.name);
  if (!taken) refuse("你还没有领取该任务。");
  const TaskGoal& goal = goalOfTask(task.name);
  const int progress = book.progress.get(task.name);
  const bool isLate = isLateReward(book, task, *taken);
  // The sect task's record counts the errands, so its reward has a limit of its own.
  const bool isSectTask = task.name == TaskSystem::kSectTask;
  if (isSectTask && !isLate) c.daily(kSectReward).use(1, "今天已经领过宗门任务的奖励了。");
  if (!taken->isEnd) refuse(format(goal.missing, goal.count - progress));
  if (isLate) {
    book.state->process_dic.remove(task.name);
    if (progress >= goal.count) finishTask(book, task.name);
  } else {
    dropTask(book, task.name);
    if (isSectTask) closeSectTask(c);
    else countCompletions(book, task.name, 1);
  }
  payTask(c, task.r_name, task.r_num);
  WS_TS_CompleteRC reply;
  reply.ts = book.state;
  return reply;
}

const Feature kTasks("tasks", [] {
  on(kTS_LingQu, takeOrCancelTask);
  on(kTS_Complete, claimTask);
  onJob(kTaskDoneJob, announceDoneTask);
  hooks::onDeed.add(countDeedForTasks);
  hooks::afterFight.add([](Seat& seat, const MB_RecData&, bool isWon) {
    if (isWon) seat.report("战斗");
  });
  hooks::afterNode.add(
      [](Seat& seat, const MC_ActionOne_D& node) { seat.report("对话", 1, node.id); });
  hooks::atMidnight.add([] {
    for (Account account : Account::online()) {
      if (account.currentSave()) pushTaskState(account);
    }
  });
});

}  // namespace

Ptr<DB_TS_Dic> tasks::stateOf(Account& account) { return todaysTaskBook(account).state; }

int tasks::errandsToday(Account& account) {
  const Ptr<DB_TS_Complate> done = stateOf(account)->complete_dic.get(TaskSystem::kSectTask);
  return done ? std::min(done->num, TaskSystem::kErrandsADay) : 0;
}

void tasks::countErrands(Seat& seat, int count) {
  if (count < 1) refuse(kBadRequest);
  if (count > TaskSystem::kErrandsADay - errandsToday(seat)) {
    refuse(format("宗门任务一天最多完成{0}次。", TaskSystem::kErrandsADay));
  }
  WS_FreeFlushTS_ComRC push;
  push.com = countCompletions(todaysTaskBook(seat), TaskSystem::kSectTask, count);
  closeSectTask(seat);
  seat.pushToAccount(kFreeFlushTS_Com, push);
  seat.report(TaskSystem::kSectTask, count);
}

}  // namespace server

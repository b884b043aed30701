// The home screen and its idle tasks. A task pays at once and then cools down.
#include "base/type_of.h"
#include "net/protocol/home_messages.h"
#include "server/call.h"
#include "server/trials/trial_progress.h"
#include "story/rules/gua_ji_task.h"

namespace server {
namespace {

struct IdleTaskTimes : Record {
  Dic<Text, int> doneAt = New;  // by task id
  Text last;                    // the task done last
  FIELDS(IdleTaskTimes, doneAt, last)
};

bool isCoolingDown(const IdleTaskTimes& times, const GuaJiTaskOneD& task) {
  const int* done = times.doneAt.find(task.id);
  return done && now() - *done < task.cd;
}

const GuaJiTaskOneD& readyTask(Call& c, const Text& name) {
  const Ptr<GuaJiTaskOneD> task = GuaJiTask::GI()->getDByName(name);
  if (!task || c.port() != Port::Region || c.kind() != SaveDataE::YueKa_FS) refuse(kBadRequest);
  if (task->needsBreakthrough(c.player())) refuse("境界不够，突破之后再来。");
  if (task->isTooHardFor(c.player())) refuse(format("炼体或修真需达到{0}。", task->minExp));
  if (task->isOutgrownBy(c.player())) refuse(task->pass_t);
  if (isCoolingDown(c.record<IdleTaskTimes>(), *task)) refuse(task->cd_t);
  return *task;
}

void completeIdleTask(Call& c, const WS_TA_CompleteC& ask) {
  const GuaJiTaskOneD& task = readyTask(c, ask.n);
  auto& times = c.record<IdleTaskTimes>();
  times.doneAt.set(task.id, now());
  times.last = task.id;
  for (int i = 0; i < task.addkey.count(); ++i) {
    const Text& reward = task.addkey[i];
    if (reward == "炼体") c.giveExperience(JJEnum::炼体, task.addValue[i]);
    else if (reward == "修真") c.giveExperience(JJEnum::修真, task.addValue[i]);
    else c.give(reward, task.addValue[i]);
  }
  c.report("挂机任务", 1, task.name);
}

WS_TA_GetRC listIdleTasks(Call& c) {
  const auto& times = c.record<IdleTaskTimes>();
  WS_TA_GetRC reply;
  for (const auto& [id, task] : GuaJiTask::GI()->getD()) {
    if (!isCoolingDown(times, *task)) continue;
    Ptr<GJ_TaskOne> run = New;
    run->ta_id = id;
    run->name = task->name;
    run->flushT = times.doneAt[id];
    run->pass = now() - run->flushT;
    reply.dicTask.add(id, run);
  }
  return reply;
}

WS_TA_WoShiBaseRC describeHome(Call& c) {
  const auto& times = c.record<IdleTaskTimes>();
  WS_TA_WoShiBaseRC reply;
  reply.nowT = now();
  trials::describeHome(c, reply);
  if (const auto last = GuaJiTask::GI()->getDByID(times.last);
      last && isCoolingDown(times, *last)) {
    reply.baseC->lastTask = last->id;
    reply.baseC->last_ta_t = times.doneAt[last->id];
  }
  return reply;
}

const Feature kIdleTasks("idle tasks", [] {
  on(kTA_Complete, completeIdleTask);
  on(kTA_Get, listIdleTasks);
  on(kTA_WoShiBase, describeHome);
});

}  // namespace
}  // namespace server

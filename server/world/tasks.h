#pragma once
#include "activities/rules/task_records.h"
#include "server/frame/hooks.h"
#include "server/frame/seat.h"

// The daily and one-time tasks; they lie with the account. Features count towards them with
// `Seat::report`, and assets/server/tasks.json gives each task its deed, so a new one is a row
// there and one in config_task_system.json.
namespace server::tasks {

// An account's tasks as the client keeps them, with the counts of today.
Ptr<DB_TS_Dic> stateOf(Account& account);

// How many errands of a players' sect he has done today.
int errandsToday(Account& account);
// Counts errands for "宗门任务" and reports them as that deed. Refuses beyond the day's limit.
void countErrands(Seat& seat, int count = 1);

}  // namespace server::tasks

namespace server::hooks {

// The task with this name is about to be taken. A listener may refuse.
inline Listeners<Seat&, const Text&> beforeTaskTaken;

}  // namespace server::hooks

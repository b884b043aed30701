#pragma once
#include "activities/rules/task_records.h"
#include "server/frame/account.h"

// The daily and one-time tasks. Features count towards them with `Seat::report`.
namespace server::tasks {

// An account's tasks as the client keeps them, with the counts of today.
Ptr<DB_TS_Dic> stateOf(Account& account);

}  // namespace server::tasks

#pragma once
#include "activities/rules/task_records.h"

// The player's sect tasks, as the server last sent them.
class TaskSystemUI {
 public:
  // Replaces the state, and recounts the badge of the world menu.
  static void setTS(const Ptr<DB_TS_Dic>& state);
  // Replaces one completion record.
  static void FlushCom(const Ptr<DB_TS_Complate>& com);

  static inline Ptr<DB_TS_Dic> ts_dic;  // none until the server has sent it
};

#pragma once
// Sect tasks.

#include "activities/rules/task_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 3550: takes a task, or gives it up.
struct WS_TS_LingQuC : Record {
  Text n;             // task name
  bool isQX = false;  // give the task up
  FIELDS(WS_TS_LingQuC, n, isQX)
};
struct WS_TS_LingQuRC : WS_NormalRC {
  bool isQX = false;
  Ptr<DB_TS_Dic> ts;  // task-system counters
  FIELDS_OF(WS_TS_LingQuRC, WS_NormalRC, isQX, ts)
};
inline const Message<WS_TS_LingQuC, WS_TS_LingQuRC> kTS_LingQu{WS_Enum::WS_TS_LingQu};

// 3551: takes the reward of a task.
struct WS_TS_CompleteC : Record {
  Text n;  // task whose reward is taken
  FIELDS(WS_TS_CompleteC, n)
};
struct WS_TS_CompleteRC : WS_NormalRC {
  Ptr<DB_TS_Dic> ts;  // task-system counters
  FIELDS_OF(WS_TS_CompleteRC, WS_NormalRC, ts)
};
inline const Message<WS_TS_CompleteC, WS_TS_CompleteRC> kTS_Complete{WS_Enum::WS_TS_Complete};

// 3552: asks how many tasks can be completed at once.
struct WS_TS_OneKeyInfoC : Record {
  Text name;  // task to complete at once
  FIELDS(WS_TS_OneKeyInfoC, name)
};
struct WS_TS_OneKeyInfoRC : WS_NormalRC {
  Dic<Text, int> dic_wg_avg = New;  // martial art → average level
  int nowT = 0;                     // count already used
  FIELDS_OF(WS_TS_OneKeyInfoRC, WS_NormalRC, dic_wg_avg, nowT)
};
inline const Message<WS_TS_OneKeyInfoC, WS_TS_OneKeyInfoRC> kTS_OneKeyInfo{
    WS_Enum::WS_TS_OneKeyInfo};

// 3553: completes several tasks at once.
struct WS_TS_OneKeyCompleteC : Record {
  Text name;    // "宗门任务"
  int num = 0;  // number of completions
  FIELDS(WS_TS_OneKeyCompleteC, name, num)
};
struct WS_TS_OneKeyCompleteRC : WS_NormalRC {
  FIELDS_OF(WS_TS_OneKeyCompleteRC, WS_NormalRC)
};
inline const Message<WS_TS_OneKeyCompleteC, WS_TS_OneKeyCompleteRC> kTS_OneKeyComplete{
    WS_Enum::WS_TS_OneKeyComplete};

#pragma once
// A player's idle tasks and sect tasks.

#include "base/fields.h"

// An idle task that runs.
struct GJ_TaskOne : Record {
  Text ta_id, name;
  int flushT = 0;
  int pass = 0;  // seconds of the current run
  FIELDS(GJ_TaskOne, ta_id, name, flushT, pass)
};

// How often a sect task was completed; for a daily one, on the day of `time`.
struct DB_TS_Complate : Record {
  Text name;
  int time = 0, num = 0;
  FIELDS(DB_TS_Complate, name, time, num)
};

// A sect task that was taken.
struct DB_TS_Process : Record {
  Text name;
  int time = 0;
  bool isEnd = false;
  FIELDS(DB_TS_Process, name, time, isEnd)
};

// All sect tasks, by name.
struct DB_TS_Dic : Record {
  Dic<Text, Ptr<DB_TS_Complate>> complete_dic = New;
  Dic<Text, Ptr<DB_TS_Process>> process_dic = New;
  List<Text> LQ_List = New, CheckList = New;
  FIELDS(DB_TS_Dic, complete_dic, process_dic, LQ_List, CheckList)
};

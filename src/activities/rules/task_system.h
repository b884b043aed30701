#pragma once
#include <span>

#include "activities/rules/task_records.h"

class M_PData;

// One task of the online world.
struct TaskSystemOneD : Record {
  // Logs what is wrong with the rewards.
  void init() const;
  void printError(const Text& s) const;
  bool isDaily() const { return type == "每日任务"; }
  bool isOneTime() const { return type == "一次性任务"; }

  Text id, name;
  int from_jj = 0, to_jj = 0;  // the stages that may take it; `from_jj` −1: all
  int time = 0;                // daily: completions a day; one-time: below 1 it can be repeated
  bool need_lq = false;        // it has to be taken; otherwise it counts from the start
  bool need_check = false;
  Text jump;  // the place where it is done: see `TaskSystem::getPlace`
  Text type, explain;
  List<Text> r_name, lq_r_name;  // rewards for completing it, and for taking it
  List<int> r_num, lq_r_num;
  FIELDS(TaskSystemOneD, id, name, from_jj, to_jj, time, need_lq, need_check, jump, type, explain,
         r_name, r_num, lq_r_name, lq_r_num)
};

// The table of tasks, and the rule of who may take which.
class TaskSystem {
 public:
  struct TaskSystemD : Record {
    Dic<Text, Ptr<TaskSystemOneD>> data = New;
    FIELDS(TaskSystemD, data)
    Dic<Text, Ptr<TaskSystemOneD>> name_data = New;
  };
  // A cell of the upper world, and whom to see there.
  struct Place {
    const char* name;
    int x, y;
    const char* person;  // may be null
  };
  using ByType = Dic<Text, List<Ptr<TaskSystemOneD>>>;
  static constexpr const char* kSectTask = "宗门任务";
  static constexpr int kErrandsADay = 20;

  static TaskSystem& GI();
  void Init();
  Ptr<TaskSystemOneD> getDByName(const Text& name) const { return m_oData->name_data.get(name); }
  const Dic<Text, Ptr<TaskSystemOneD>>& getNameD() const { return m_oData->name_data; }
  const Dic<Text, Ptr<TaskSystemOneD>>& getD() const { return m_oData->data; }
  // The types in use, sorted by code point.
  List<Text> getTypeList() const;
  // The place that a `jump` names; null for an unknown one.
  static const Place* getPlace(const Text& jump);
  static std::span<const Place> places();

  // Whether the person may take the task now.
  static bool isCanDoOne(const M_PData& pd, const DB_TS_Dic& state, const TaskSystemOneD& task);
  // The tasks that he may take now; those of one type, or of all when `type` is empty.
  ByType getCanDoDic(const M_PData& pd, const DB_TS_Dic& state, const Text& type) const;
  // Whether a higher stage brings him more tasks of this type.
  bool hasLaterTasks(const M_PData& pd, const Text& type) const;
  // Resets the count of a daily task that was stamped on another day; says whether it did.
  static bool flush4Task(DB_TS_Dic& state, const TaskSystemOneD& task, int now, int (*dayOf)(int));

 private:
  Ptr<TaskSystemD> m_oData = New;
};

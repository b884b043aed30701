#pragma once
#include "activities/rules/task_system.h"
#include "core/lifetimes.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The task window: a tab for the tasks in progress and one for each type. A tab opens a list, and
// a row of it the task's popup. The server decides every change.
class TaskSystemUI : public TopWinBase {
 public:
  NEWEST(TaskSystemUI, open_)
  // Replaces the state, and recounts the badges.
  static void setTS(const Ptr<DB_TS_Dic>& state);
  // Replaces one completion record.
  static void FlushCom(const Ptr<DB_TS_Complate>& com);
  // Shows on the world menu how many tasks can be taken, and how many rewards claimed.
  static void FlushWorldNum(const DB_TS_Dic& state);
  // Counts the tasks whose reminder isn't hidden.
  static int getNum(const TaskSystem::ByType& tasks);

  void Init();
  // Opens the list of a tab.
  void ShowOne(const Text& type);
  // The popup of a task that can be taken, and of one in progress.
  void OneLQ_Click(const Text& name);
  void OneRun_Click(const Text& name);
  // Moves the player to where a task is done, and closes the window.
  void Jump(const Text& place);
  void FlushNum();

  static inline Ptr<DB_TS_Dic> ts_dic;  // none until the server has sent it
  ENDS_WITH(Save, ts_dic);
  Ref<Object> m_oTypes;  // the parent of the types' buttons
  Ptr<Template> m_oOne;
  COMPONENT_OF(TaskSystemUI, TopWinBase, m_oTypes, m_oOne)

 private:
  void showPopup(const Ptr<TaskSystemOneD>& task, const List<Text>& buttons, const Text& status);
  void press(const Text& button, const Ptr<TaskSystemOneD>& task);
  void takeOrCancel(const Ptr<TaskSystemOneD>& task, bool isCancel);

  Dic<Text, Ref<Object>> dic_btn = New;  // the tabs by type
};

TaskSystemUI* ShowTaskSystemWin();

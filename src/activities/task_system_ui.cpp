#include "activities/task_system_ui.h"

#include "core/not_built.h"

void TaskSystemUI::setTS(const Ptr<DB_TS_Dic>& state) {
  ts_dic = state;
  notBuilt("the badge of the sect tasks (TaskSystemUI::FlushWorldNum)");
}

void TaskSystemUI::FlushCom(const Ptr<DB_TS_Complate>& com) {
  if (ts_dic && com && com->name) ts_dic->complete_dic.set(com->name, com);
}

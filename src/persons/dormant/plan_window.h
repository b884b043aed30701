#pragma once
#include "persons/dormant/task_table.h"

// The page "日程": the four parts of the selected day, and below them either the calendar or the
// actions to choose from. Any day of this week that hasn't begun can be planned.
class UI_SelRoleTask : public NC_Parent {
 public:
  List<Ref<Label>> m_aryTimeV_L = New;  // the planned actions; each is named by its part's title
  List<Ref<Label>> m_aryTime_L = New;   // the titles
  Ref<Label> m_GoName, m_GoData;
  Ref<Table_TaskSel> table_TaskSel;
  Ref<Object> oCalendar;
  Ref<Object> m_BtnOK, m_oBtnSell;  // stay hidden: a tap on a row confirms it

  void onStart() override;
  COMPONENT(UI_SelRoleTask, m_aryTimeV_L, m_aryTime_L, m_GoName, m_GoData, table_TaskSel, oCalendar,
            m_BtnOK, m_oBtnSell)

 private:
  // Opens the actions of a part; with an empty title, the calendar.
  void onClick_SelRoleTask(const Text& title);
  void onClick_CalendarLabel(const TimeBase& date);
  void onClick_CalendarOneKey();
  // Plans the picked action for the open part.
  void clickPASel(PASelType type);
  // Says so, and answers true, when the selected day has begun or is over.
  bool refusesDate();
  void showDay();
  void setClickBtn(const Text& title);

  Ptr<TimeBase> date_;         // the selected day
  Text m_sClickTimeType = "";  // the open part
  Text m_sClickTableOne = "";  // the picked action
};

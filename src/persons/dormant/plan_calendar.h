#pragma once
#include "core/time_data.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"

// One day of the calendar. A tap selects it, when it belongs to this week.
class CalendarLabelClick : public Component {
 public:
  int m_uYear = 0, m_uMonth = 0, m_uDay = 0;
  Ref<Label> m_oDayL, m_oNameL;

  void onClick() override;
  COMPONENT(CalendarLabelClick, m_oDayL, m_oNameL)
};

// The weeks of this month, each day with the most important thing that happens on it.
class Calendar : public NC_Parent {
 public:
  // Lays the month out anew and selects today.
  void showToday();

  Ref<Label> m_oMonthL;
  Ref<Object> m_oCells;
  Ref<Object> m_oMarker;  // lies on the selected day
  Ptr<Template> m_oCell;

  void onCreate() override;
  COMPONENT(Calendar, m_oMonthL, m_oCells, m_oMarker, m_oCell)
};

ENUM(Btn_CalendarSelTaskTypeE, defalt, isYiLiTime)

// A part of the selected day; its object is named by the part's title.
class Btn_CalendarSelTask : public Component {
 public:
  Btn_CalendarSelTaskTypeE m_oE = Btn_CalendarSelTaskTypeE::defalt;
  void onClick() override;
  COMPONENT(Btn_CalendarSelTask, m_oE)
};

// Fills the rest of the week.
class Btn_CalendarOneKey : public Component {
 public:
  void onCreate() override;
  void onClick() override { NC::DC().Post(NC_Msg::Click_CalendarOneKey); }
  COMPONENT(Btn_CalendarOneKey)
};

class BtnSelTaskOK : public Component {
 public:
  void onClick() override { NC::DC().Post(NC_Msg::Click_SelRoleTaskOK, {}, ""); }
  COMPONENT(BtnSelTaskOK)
};

class BtnSelTaskSell : public Component {
 public:
  void onClick() override { NC::DC().Post(NC_Msg::Click_SelRoleTaskSell, {}, ""); }
  COMPONENT(BtnSelTaskSell)
};

class BtnSelTaskBack : public Component {
 public:
  void onClick() override { NC::DC().Post(NC_Msg::Click_SelRoleTask, {}, ""); }
  COMPONENT(BtnSelTaskBack)
};

#pragma once
#include "core/root/dormant/manage_thread.h"
#include "core/root/dormant/manage_time.h"
#include "persons/dormant/plan_stand_in.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/world_event_log.h"
#include "ui/dormant/page_menu.h"

// The day plan is a second way to live a day: plan its four parts, watch the clock run, read the
// log. The game never starts it. The script words `plan load` and `plan show` do, through these
// two.

// Owns the machinery, beside the clock on one object. While it exists the game isn't saved.
class DayPlan : public Component {
 public:
  NEWEST(DayPlan, current_)
  // Creates it and starts the preload. The roster is read anew, so no game may be running.
  static void load();
  // Takes over the running story's date and persons, and puts up the paged screen.
  void show();
  // Offers the events of the table in the lists of actions.
  void offerEvents() const;

  void onCreate() override;
  void onDestroy() override;
  COMPONENT(DayPlan)

 private:
  void enrolPersons() const;

  Ref<ManageTime> clock_;
  Ptr<PlanStandIn> standIn_ = New;
  Ptr<ManageThread> workers_ = New;
  Ptr<ManageAction> catalogue_ = New;
  Ptr<ManageIGWorldEvent> worldEvents_ = New;
  bool savedBefore_ = true, showedPlotBefore_ = false;
};

// The paged screen, in the place of the map. The battle screen lies over its page "战斗".
class PlanScreen : public NC_Parent {
 public:
  Ref<UpMenu> m_oUpMenu;
  Ref<ScrollView> m_oPages;
  Ref<Object> m_oPageRow, m_oBattleSlot;
  Ref<BottomMenu> m_oMenu;
  List<Ref<DayPanel>> m_aryPs = New;

  void onCreate() override;
  void onStart() override;
  void onLateUpdate() override;
  COMPONENT(PlanScreen, m_oUpMenu, m_oPages, m_oPageRow, m_oBattleSlot, m_oMenu, m_aryPs)

 private:
  bool isOnBattlePage_ = false;
};

// Starts and stops the clock.
class BtnTimeStart : public NC_Parent {
 public:
  void onClick() override { NC::DC().Post(NC_Msg::Click_Time, Ref<BtnTimeStart>(this)); }
  void onUpdate() override;
  COMPONENT(BtnTimeStart)
};

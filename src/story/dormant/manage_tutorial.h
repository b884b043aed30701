#pragma once
#include "story/dormant/tutorial_data.h"
#include "ui/dormant/tutorial_target.h"
#include "ui/nc_parent.h"

class BT_Panel;

namespace MT {

ENUM(TutorialState, Default, WaitingPlotClick, WaitingPlotShowEnd, WaitingClick, WaitingEvent)

// Leads a new player over the day plan's screen, step by step. With the switch `bIsShowTutorial` it
// starts at `Event_ManageStartOver`. A step that can't be shown yet is tried again and again.
class ManageTutorial : public NC_Parent {
 public:
  NEWEST(ManageTutorial, m_sManageTutorial)
  void StartTutorial();

  int uStep = 4;  // the next step; the table's first four are never shown
  TutorialState m_eState = TutorialState::Default;
  List<Ptr<TutorialOneData>> m_listData;

  void onCreate() override;
  COMPONENT(ManageTutorial)

 private:
  // Shows the next step, unless the present one still waits.
  void CheckTutorial();
  void GoToEvent(const TutorialOneData& step);
  void showButton(const TutorialOneData& step, BT_Panel& layer);
  void onTutorial_OneStartEnd(const Ptr<TutorialMsg>& target);
  void onTutorial_OneClick(const Text& tag);
  void end();
  void post(NC_Msg message, const Text& text);

  Dic<Text, Ptr<TutorialMsg>> m_dicInitGoMsg = New;  // the buttons that it can point at, by tag
};

}  // namespace MT

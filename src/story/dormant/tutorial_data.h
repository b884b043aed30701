#pragma once
#include "data/game_data_load.h"
#include "ui/dormant/effects.h"

// A step is a text, a button to press, or a button to press twice.
ENUM(TutorialOneDataE, 对话, 按钮, 双击按钮)
// ChoosePlayer_JumpTo plays the plot with the roll; the step behind it, ChoosePlayer_WaitEnd, is
// passed over. The other two send their `eventTag` to the bottom menu.
ENUM(TutorialEventE, Default, ChoosePlayer_JumpTo, ChoosePlayer_WaitEnd, BottomMenu_BG_JumpTo,
     PlayerTask_Event)

struct TutorialOneData : Record {
  int id = 0;
  TutorialOneDataE type = TutorialOneDataE::对话;
  TutorialEventE eventE = TutorialEventE::Default;  // with an event, `type` doesn't count
  ArrowDirectionE eArrowDirection = ArrowDirectionE::Default;
  int contentPosY = 0;  // the middle of the text box; 0 lets it stand on the screen's middle
  Text btn_name;        // the tag of a `BT_Click_StartEnd`
  Text content;
  Text eventTag;
  bool isUnShowBG = false;  // the screen isn't dimmed
  FIELDS(TutorialOneData, id, type, eventE, eArrowDirection, contentPosY, btn_name, content,
         eventTag, isUnShowBG)
};

struct TutorialData_D : Record {
  Dic<Text, Ptr<TutorialOneData>> data = New;
  FIELDS(TutorialData_D, data)
};

// The steps of the day plan's tutorial, in their order.
class TutorialData {
 public:
  static TutorialData& GI() {
    static TutorialData one;
    return one;
  }
  // Reads them again.
  void init() { oTutorialDataD = G_Fun::loadTable<TutorialData_D>("/config_Tutorial_1.json"); }

  Ptr<TutorialData_D> oTutorialDataD;

 private:
  TutorialData() { init(); }
};

#pragma once
#include "core/nc.h"
#include "engine/controls.h"
#include "ui/nc_parent.h"

// The bar above the pages of the main screen: the time of day, the player's rank, and how much of
// the day part has passed. Its texts step aside on the pages "对话", "战斗" and "世界".
class UpMenu : public NC_Parent {
 public:
  void onEnterPage(const Notification& n);
  void onUpdateRank(const Notification& n);
  void setTimeLable(const Text& s);
  // The part of the day part that has passed, 0 to 1.
  void setTimeSprite(float v);

  Ref<Label> oTimeLabel, oRankLabel;
  Ref<Sprite> oTimeSprite;
  float uStartTS_Height = 0;  // the bar's full width
  void onStart() override;
  COMPONENT(UpMenu, oTimeLabel, oRankLabel, oTimeSprite)
};

// A list of dates of which one always comes to rest in the middle; a label names it.
class View_Calendar : public NC_Parent {
 public:
  void OnSpringPanelFinish(const Notification& n);

  Ref<Object> wrap;  // the dates' parent
  Ref<Label> mSelData;
  Ref<ScrollView> mSV;
  Vec2 prePos;  // where the list last came to rest
  void onStart() override;
  COMPONENT(View_Calendar, wrap, mSelData)

 private:
  // Brings the date nearest to the middle there.
  void recentre();
};

// The window of the dates. All that it shows lies in its scroll view.
class Win_Date : public Component {
 public:
  Ref<ScrollView> oSV;
  COMPONENT(Win_Date, oSV)
};

#pragma once
#include "core/nc.h"
#include "engine/controls.h"
#include "engine/template.h"
#include "ui/nc_parent.h"

class ScrollViewEvent;

// Pages beside each other in a scroll view, with a caption for each of them below and a marker that
// slides under the captions. Who shows something on certain pages only, hears from the notification
// bus which one was entered. Pages are known by their objects' names.
class MenuWrapContent : public NC_Parent {
 public:
  static constexpr int kPageWidth = 640;

  // Reads the pages anew and makes their captions.
  void reset();
  // Tells that the last page was left and the present one entered.
  void enterPage();
  // Lights up the caption of a page.
  void updataPageL(int tagPage);
  // Follow the view while it moves, and when it has come to rest.
  void onSV_Move(const ScrollView& view);
  void onSV_MoveEnd(const ScrollView& view);

  Ref<Object> pageMenu;     // the marker; none where there is none to show
  Ref<Object> wrapContent;  // the pages' parent, inside the scroll view
  Ptr<Template> bottomMenuL;
  int uType =
      0;  // not 0: pages of the day's plan, of which only those with something to choose count
  int page = 0, m_uNowPage = 0, m_uPrePage = -1;
  List<Ref<Label>> m_aryLabel = New;
  List<Text> m_aryMenuName = New;
  Text m_sPreEnterPage = "";

  void onStart() override { reset(); }
  COMPONENT(MenuWrapContent, pageMenu, wrapContent, bottomMenuL, uType)

 protected:
  void placeMarker(float x);

 private:
  void readPages();
  void makeCaption(int i);
};

// The pages of the main screen. Their captions step aside on the page "对话".
class BottomMenu : public MenuWrapContent {
 public:
  void onEnterPage(const Notification& n);
  void onMainMenu_Event(const Notification& n);
  void onStart() override;
  COMPONENT_OF(BottomMenu, MenuWrapContent)
};

// The caption of a page. A press, or whoever posts the page's name, brings the page into view.
class BottomMenuLC : public NC_Parent {
 public:
  void OnClickByUser();
  void onGoto_BottomMenu(const Notification& n);
  void onMainMenu_Event(const Notification& n);

  Ref<ScrollView> mSV;
  Ref<ScrollViewEvent> sve;
  int uPage = -1;
  bool isClick = true;  // off while a story leads the player

  void onStart() override;
  void onClick() override;
  COMPONENT(BottomMenuLC, mSV, sve)

 private:
  void onSVFinish();
};

// Sits on the scroll view and tells the menu how it moves.
class ScrollViewEvent : public NC_Parent {
 public:
  void onMove();
  void onMoveEnd();

  Ref<ScrollView> mSV;
  Ref<MenuWrapContent> mBM;
  bool mUpdateCheck = false;  // the view moves by itself

  void onStart() override;
  void onUpdate() override;
  COMPONENT(ScrollViewEvent, mBM)
};

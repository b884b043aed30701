#pragma once
#include "core/time_data.h"
#include "data/player_action.h"
#include "ui/btn_c.h"
#include "ui/dormant/button_kinds.h"
#include "ui/dormant/page_menu.h"

// The actions that the player can plan for a part of a day, on one page for each category.
class Table_TaskSel : public NC_Parent {
 public:
  // Lists the actions of the part that was posted last, on that date. The same part and date twice
  // in a row keeps the pages.
  void SetEnable(const TimeBase& date);

  Ptr<Template> m_oOne;      // a row
  Ptr<Template> m_oTableSV;  // a page
  Ref<ScrollView> m_oSV;     // the pager
  Ref<Object> m_oWrap;       // the pages' parent
  Ref<MenuWrapContent> m_oMenuWrap;

  // Subscribes, and so hears of a part before the plan window does.
  void onCreate() override;
  COMPONENT(Table_TaskSel, m_oOne, m_oTableSV, m_oSV, m_oWrap, m_oMenuWrap)

 private:
  using Actions = List<Ptr<PlayerAction>>;
  Actions usableActions() const;
  void showPAList(const Actions& actions);
  void createOneTaskSV(const Actions& group, PACategory category);
  // Returns the row's height.
  float fillRow(Object& row, const PlayerAction& action);
  void OnClick_BtnTaskSelOne(const Notification& n);

  List<Ref<Object>> m_listBtn = New;
  Text m_sSelTimeType = "", m_sPreSelTimeType = "";
  PACategory m_selPAC = PACategory::所有;
  Ptr<TimeBase> m_selTB;
};

// The button of a row: one tap picks its action and confirms it.
class BtnTaskSelOne : public BtnUI {
 public:
  Text btn_tag;  // the action's name
  void OnSingleClick() override;
  void OnMDoubleClick() override;
  COMPONENT(BtnTaskSelOne, btn_tag)
};

// The reward line of an event's row: a tap explains the goods.
class BtnTaskRewardOne : public Component {
 public:
  goodsEnum m_uEnum = goodsEnum::NullEnum;
  void onClick() override;
  COMPONENT(BtnTaskRewardOne)
};

// The button of a category; its object is named after the category.
class BtnPASel : public Component {
 public:
  PACategory getPAC() const { return enumOf<PACategory>(object()->name.str()); }
  // With a count of 0 it is dim and takes no taps.
  void setNum(int count);
  void setChosen(bool isChosen);

  void onClick() override;
  COMPONENT(BtnPASel)

 private:
  int m_uNum = 0;
};

// The categories above the table: shows which have actions, and which page is on screen.
class MenuPASel : public NC_Parent {
 public:
  // Marks a button, and unless `isSetUp` asks the table for its page.
  void selBtn(const BtnPASel& chosen, bool isSetUp);

  List<Ref<BtnPASel>> listBtn = New;
  void onCreate() override;
  COMPONENT(MenuPASel, listBtn)

 private:
  void count(const List<Ptr<PlayerAction>>& actions);
};

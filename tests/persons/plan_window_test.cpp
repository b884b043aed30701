/*
 * Drives the planning page by taps and notifications and checks what it plans and shows. Tapping a
 * part of the day opens its table of actions, a tap on a row or a posted name chooses one, and OK
 * or Sell puts it into the plan. Once the clock has begun the day, its plan is fixed, and a try to
 * change it by a tap is answered with a message that the fixture counts in refusals.
 */
#include "engine/template.h"
#include "persons/dormant/task_table.h"
#include "plan_test.h"
#include "ui/dormant/manage_win.h"

namespace {

// The page "日程" on day 2, with the messages that it posts.
class PlanWindow : public PlanTest {
 protected:
  void SetUp() override {
    PlanTest::SetUp();
    load("", 2);
    clock->initCalendarData();
    page = spawn("persons/dormant/page_plan");
    Scene::GI().step(0.01f);
    NC::DC().AddO({NC_Msg::Show_LabelCenter, [this](const Notification&) { ++refusals; }, nullptr});
    post(NC_Msg::Event_ManageStartOver);
    post(NC_Msg::ShowNowTime4Calendar);
  }
  static void post(NC_Msg message, const Text& data = "") { NC::DC().Post(message, {}, data); }
  void click(std::string_view name) const {
    // The name may belong to an object with several components, so the tap goes to all of them.
    for (const Ptr<Component>& c : page->findDeep(name)->components()) c->onClick();
  }
  // Fills the open days first, then lets the paused clock take one step, which begins day 2.
  void beginDay() const {
    post(NC_Msg::Click_CalendarOneKey);
    clock->isPause = false;
    clock->UpdateOne();
  }
  std::string pageNames() const {
    return join(page->needBelow<MenuWrapContent>().m_aryMenuName, " ").str();
  }

  Object* page = nullptr;
  int refusals = 0;
};

}  // namespace

TEST_F(PlanWindow, SellMarksAPartAndConfirmingNothingDoesNothing) {
  const Label& marker = page->findDeep("中午")->find("type")->need<Label>();
  click("中午");
  // Nothing has been chosen yet, so OK must leave the part unplanned.
  post(NC_Msg::Click_SelRoleTaskOK);
  EXPECT_FALSE(player()->getAction("中午"));
  post(NC_Msg::Click_BtnTaskSelOne, "抄书");
  post(NC_Msg::Click_SelRoleTaskSell);
  EXPECT_EQ(player()->getAction("中午")->uSelType, PASelType::出售);
  EXPECT_EQ(marker.text(), "卖");
  post(NC_Msg::Click_BtnTaskSelOne, "抄书");
  post(NC_Msg::Click_SelRoleTaskOK);
  EXPECT_EQ(marker.text(), "");
}

TEST_F(PlanWindow, OnlyCategoriesWithActionsHaveAPageAndTheLastOneIsKept) {
  const MenuWrapContent& pager = page->needBelow<MenuWrapContent>();
  click("下午");
  EXPECT_EQ(pageNames(), "所有 日常 修炼 任务");
  page->findDeep("categories")->find("修炼")->need<BtnPASel>().onClick();
  // The reference turns empty when its row is destroyed, so it reveals whether the second tap
  // built the pages anew.
  const Ref<Object> row = page->findDeep("btn_one");
  click("下午");
  EXPECT_TRUE(row) << "the same part keeps its pages";
  click("早上");
  // 早上 has a page 修炼 too, so the choice is kept. 晚上 has no 任务, and the pager goes back to 所有
  // below.
  EXPECT_EQ(pager.m_sPreEnterPage, "修炼");
  click("下午");
  page->findDeep("categories")->find("任务")->need<BtnPASel>().onClick();
  click("晚上");
  EXPECT_EQ(pager.m_sPreEnterPage, "所有");
}

TEST_F(PlanWindow, ABegunDayStaysAsItIs) {
  beginDay();
  EXPECT_FALSE(player()->getDPAByTB(1));
  // Planning by one key covers the current day up to day 7, neither the day gone by nor day 8.
  EXPECT_TRUE(player()->getIsFullDefaultAction4Day(7));
  EXPECT_FALSE(player()->getDPAByTB(8));
  const Ptr<PlayerAction> morning = player()->getAction("早上");
  post(NC_Msg::Click_CalendarOneKey);
  click("早上");
  EXPECT_EQ(refusals, 1);
  EXPECT_EQ(player()->getAction("早上"), morning);

  click("1年1月3日");
  click("早上");
  EXPECT_EQ(pageNames(), "所有 日常 修炼") << "the refused tap doesn't count as a listing";
}

TEST_F(PlanWindow, ATableThatStayedOpenCannotChangeABegunDay) {
  post(NC_Msg::Click_CalendarOneKey);
  // The table must open before the clock steps, so beginDay can't be used here.
  click("早上");
  clock->isPause = false;
  clock->UpdateOne();
  const Ptr<PlayerAction> morning = player()->getAction("早上");
  click("btn_one");
  EXPECT_EQ(refusals, 1);
  EXPECT_EQ(player()->getAction("早上"), morning);
}

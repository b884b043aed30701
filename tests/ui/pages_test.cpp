#include "core/kv.h"
#include "engine/template.h"
#include "ui/dormant/date_page.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/page_menu.h"
#include "ui/dormant/slider_label.h"
#include "ui/dormant/tutorial_target.h"
#include "ui/ui_test.h"
#include "ui/win_click_show.h"

namespace {

class PagesTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    NC::DC().AddO({NC_Msg::onEnterPage,
                   [this](const Notification& n) { heard += "+" + n.data.get<Text>().str(); },
                   nullptr});
    NC::DC().AddO({NC_Msg::onLeftPage,
                   [this](const Notification& n) { heard += "-" + n.data.get<Text>().str(); },
                   nullptr});
  }
  void TearDown() override {
    UiTest::TearDown();
    NC::DC().Clear();
  }
  static Object* make(const char* xml) { return Object::copy(Template::parse(xml, "test")); }
  static void post(NC_Msg name, const Text& text) { NC::DC().Post(name, {}, text); }
  std::string heard;
};

TEST_F(PagesTest, ThePagesFollowTheFingerTheirCaptionsAndTheBus) {
  KV::GI().bIsShowTutorial = true;
  std::string targets;
  NC::DC().AddO({NC_Msg::Tutorial_OneStartEnd,
                 [&](const Notification& n) {
                   const auto target = n.data.get<Ptr<MT::TutorialMsg>>();
                   targets += target->tag.str() + " ";
                   EXPECT_EQ(target->m_listAddGo.count(), 1);
                 },
                 nullptr});
  Object* screen = make(R"(
    <object component="BottomMenu">
      <scroll name="view" size="640 800" movement="horizontal" pageSize="640"
              component="ScrollViewEvent">
        <object field="wrapContent">
          <sprite name="个人" sprite="white" size="640 800"/>
          <sprite name="日程" sprite="white" size="640 800" at="640 0"/>
          <sprite name="没有" sprite="white" size="640 800" active="no"/>
          <sprite name="对话" sprite="white" size="640 800" at="1280 0"/>
        </object>
      </scroll>
      <sprite name="marker" sprite="white" size="10 60" field="pageMenu"/>
      <template field="bottomMenuL"><label/></template>
    </object>)");
  auto& menu = screen->need<BottomMenu>();
  auto& view = screen->find("view")->need<ScrollView>();
  screen->find("view")->need<ScrollViewEvent>().mBM = &menu;
  frame();
  const Object* marker = screen->find("marker");
  ASSERT_EQ(menu.m_aryLabel.count(), 3);
  EXPECT_FLOAT_EQ(marker->need<Sprite>().width, 213);
  int at = 0;
  for (float x : {-214, -1, 212}) {
    EXPECT_FLOAT_EQ(menu.m_aryLabel[at++]->object()->position().x, x);
  }
  EXPECT_EQ(heard, "+个人");
  frame();
  EXPECT_EQ(targets, "主界面_个人 主界面_日程 主界面_对话 ");
  KV::GI().bIsShowTutorial = false;

  // The page changes half-way, and is entered again where the view comes to rest.
  drag({250, 200}, {200, 200}, 100);
  run(1);
  heard = "";
  drag({250, 200}, {-300, 200});
  run(1.5f);
  EXPECT_FLOAT_EQ(view.offset().x, -640);
  EXPECT_EQ(heard, "-个人+日程-日程+日程");
  EXPECT_NEAR(marker->position().x, -106.5f, 0.1f);

  // While the captions are off, only the bus moves the pages.
  post(NC_Msg::MainMenu_Event, "禁止底部按钮");
  menu.m_aryLabel[0]->object()->need<BottomMenuLC>().onClick();
  run(1);
  EXPECT_EQ(menu.m_uNowPage, 1);
  post(NC_Msg::Goto_BottomMenu, "对话");
  run(2);
  EXPECT_EQ(menu.m_uNowPage, 2);
  EXPECT_FALSE(screen->active()) << "a dialogue has the screen to itself";
  post(NC_Msg::onEnterPage, "个人");
  EXPECT_TRUE(screen->active());

  post(NC_Msg::MainMenu_Event, "底部背景跳转_没有这一页");
  post(NC_Msg::MainMenu_Event, "底部背景跳转_日程");
  EXPECT_FLOAT_EQ(marker->position().x, -107);
}

TEST_F(PagesTest, TheRoomOfMessagesIsDimUntilTheLastHasGone) {
  Object* root = make(R"(
    <object component="ManageWin">
      <object name="windows" field="m_oUI_Root"/>
      <object name="centre" field="oCenterWin"/>
      <scroll name="pages" size="100 100" field="m_oMainSV"/>
      <template field="m_CloneLabelCenter">
        <object component="AniEndDel" sType="LabelCenter"><label name="Label"/></object>
      </template>
      <template field="m_oBagWinClone"><object/></template>
    </object>)");
  const Object* centre = root->find("centre");
  const auto say = [](const char* s) {
    NC::DC().Post(NC_Msg::Show_LabelCenter, {}, ::make<Show_LabelCenterData>("", s));
  };
  say("一");
  run(1);
  say("二");
  run(1.5f);
  EXPECT_EQ(root->find("windows")->childCount(), 1);
  EXPECT_FLOAT_EQ(centre->alpha, 0.1f);
  run(1);
  EXPECT_FLOAT_EQ(centre->alpha, 1);

  Ref<ManageWin> windows = ManageWin::GI();
  Ref<Object> bag = windows->getBagWin();
  EXPECT_TRUE(bag == windows->getBagWin());
  bag->destroy();
  EXPECT_TRUE(windows->getBagWin());

  for (const auto& [event, on] : {std::pair{"禁止SV", false}, {"别的", false}, {"开启SV", true}}) {
    post(NC_Msg::MainSV_Event, event);
    EXPECT_EQ(windows->m_oMainSV->enabled, on) << event;
  }
  windows->getWinOKClickPopups("提示", "队伍至少有一个人", {0, 0}, {40, 40});
  run(0.3f);
  tap(windows->m_oWinBasePopups->object()->all<Button>().front()->object()->worldPosition());
  run(0.3f);
  EXPECT_FALSE(windows->m_oWinBasePopups);
}

TEST_F(PagesTest, APartOfTheDayShowsItsActionAndHowFarItIs) {
  Object* part = make(R"(
    <object component="SliderLabel">
      <label name="Label"/><progress name="Slider" size="100 10"/><label name="TitleLabel"/>
      <label name="sale" field="m_lTitleType"/>
    </object>)");
  frame();
  auto& shown = part->need<SliderLabel>();
  const auto& progress = part->find("Label")->need<Label>();
  const auto& slider = part->find("Slider")->need<ProgressBar>();
  Ptr<PlayerAction> action = New;
  action->name = "采药", action->uSelType = PASelType::出售;
  shown.setNowAction(action);
  EXPECT_EQ(part->find("TitleLabel")->need<Label>().text(), "采药");
  EXPECT_EQ(part->find("sale")->need<Label>().text(), "卖");
  struct Case {
    float v;
    int sum;
    const char* text;
    float value;
  };
  for (const Case& c :
       {Case{50.5f, 101, "50/101", 0.5f}, {-1, 100, "-1/100", 0}, {3, 0, "3/0", 0}}) {
    shown.updataByHero(c.v, c.sum, true);
    EXPECT_EQ(progress.text(), c.text);
    EXPECT_FLOAT_EQ(slider.value, c.value);
  }
}

TEST_F(PagesTest, TheBarAboveStepsAsideAndTheCalendarStopsAtADate) {
  Object* bar = make(R"(
    <object component="UpMenu"><label name="time" field="oTimeLabel"/>
      <label name="rank" field="oRankLabel"/><sprite sprite="bar" size="200 9" field="oTimeSprite"/>
    </object>)");
  Object* dates = make(R"(
    <object><label name="chosen"/>
      <scroll size="300 100" component="View_Calendar">
        <object name="dates" field="wrap">
          <sprite name="初一" sprite="row" size="300 80"/>
          <sprite name="初二" sprite="row" size="300 80" at="0 -80"/>
          <sprite name="初三" sprite="row" size="300 80" at="0 -160"/>
        </object>
      </scroll>
    </object>)");
  auto* calendar = dates->below<View_Calendar>();
  calendar->mSelData = dates->find("chosen")->get<Label>();
  frame();
  post(NC_Msg::onEnterPage, "战斗");
  EXPECT_FALSE(bar->find("rank")->active());
  post(NC_Msg::onEnterPage, "个人");
  EXPECT_TRUE(bar->find("rank")->active());
  NC::DC().Post(NC_Msg::onUpdateRank, {}, 7);
  EXPECT_EQ(bar->find("rank")->need<Label>().text(), "地区第7名");
  bar->need<UpMenu>().setTimeSprite(0.5f);
  EXPECT_FLOAT_EQ(bar->need<UpMenu>().oTimeSprite->width, 100);

  drag({0, -30}, {0, 30});
  run(1);
  EXPECT_EQ(calendar->mSelData->text(), "初二");
}

}  // namespace

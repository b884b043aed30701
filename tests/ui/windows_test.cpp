#include "ui/windows.h"

#include "data/save_files.h"
#include "engine/draw/canvas.h"
#include "engine/layout_check.h"
#include "ui/confirm_win.h"
#include "ui/fight_gate.h"
#include "ui/info_win_ma.h"
#include "ui/mini_win.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_test.h"
#include "ui/update_win.h"
#include "ui/waiting_ma.h"
#include "ui/win_click_show.h"

namespace {

class WindowsTest : public UiTest {};

TEST_F(WindowsTest, AClosedWindowBringsBackTheOneItCameFrom) {
  showInfoWin(nullptr, "甲", "一");
  Ref<InfoWinMa> first = InfoWinMa::GI();
  frame();
  showInfoWin(first->object(), "乙", "二");
  Ref<InfoWinMa> second = InfoWinMa::GI();
  EXPECT_TRUE(first->object()->active());  // until the new one starts
  frame();
  EXPECT_FALSE(first->object()->active());
  int closed = 0;
  second->m_oRemoveCB = [&] { closed++; };
  InfoWinMa* gone = second.get();
  gone->Remove();
  gone->Remove();
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(first->object()->active());
  press(first->object(), "close");
  EXPECT_EQ(windowsOpen(), 0);
}

TEST_F(WindowsTest, WhatItHadHiddenElsewhereIsSeenAgainWhenAllWindowsGo) {
  Object* panel = Object::create("panel");
  showInfoWin(panel, "甲", "一");
  frame();
  EXPECT_FALSE(panel->active());
  ui->RemoveAllUI();
  EXPECT_TRUE(panel->active());
}

TEST_F(WindowsTest, WhatAnAnswerOpensDuringAFightComesAfterIt) {
  fightGate::close();
  {
    const fightGate::Answering answer(false);
    showInfoWin(nullptr, "甲", "一");
  }
  Ref<InfoWinMa> late = InfoWinMa::GI();
  showInfoWin(nullptr, "乙", "二");
  frame();
  EXPECT_FALSE(late->object()->active());
  EXPECT_TRUE(InfoWinMa::GI()->object()->active());  // the player's own
  fightGate::open();
  EXPECT_TRUE(late->object()->active());
}

TEST_F(WindowsTest, AQuestionClosesAnOpenDropDownList) {
  auto* box = Object::create("box")->add<Sprite>();
  box->setSize(200, 60);
  auto* list = box->object()->add<DropDown>();
  list->items = {"甲", "乙"};
  tap({0, 0});
  ASSERT_TRUE(Scene::GI().find("DropDownList"));
  ui->ShowConfirmWin("问", [] {});
  EXPECT_FALSE(Scene::GI().find("DropDownList"));
}

TEST_F(WindowsTest, AHighWindowReachesBothEdgesOfEveryScreen) {
  struct Case {
    int width, height;
    float fix;
  };
  for (const Case& c : {Case{720, 1280, 0}, {1080, 2400, 160}, {768, 1024, 0}}) {
    screen::setPixels(c.width, c.height);
    EXPECT_FLOAT_EQ(UIManage::getFixH(), c.fix);
    EXPECT_FLOAT_EQ(UIManage::getScreenH(), 1280 + 2 * c.fix);
    showInfoWin(nullptr, "甲", "一");
    Object* window = InfoWinMa::GI()->object();
    frame();
    EXPECT_FLOAT_EQ(window->position().y, c.fix);
    EXPECT_LE(window->find("BG")->need<Widget>().worldBounds().y, -640 - c.fix);
    const auto canvas = Canvas::inMemory(c.width, c.height);
    canvas->begin(rgb(0xFF00FF));
    drawScene(*canvas, Scene::GI().root());
    canvas->end();
    EXPECT_NE(canvas->picture().pixels.back(), 0xFFFF00FF);  // it reaches the lowest line
    Rect panel = window->find("frame")->need<Sprite>().worldBounds();
    EXPECT_NEAR(panel.top(), 600 + c.fix, 0.01);
    EXPECT_NEAR(panel.y, -600 - c.fix, 0.01);
    ui->RemoveAllUI();
  }

  // So it does when the player makes the screen higher while it is open.
  screen::setPixels(720, 1280);
  showInfoWin(nullptr, "甲", "一");
  frame();
  screen::setPixels(1080, 2400);
  frame();
  const Object* window = InfoWinMa::GI()->object();
  EXPECT_NEAR(window->find("frame")->need<Sprite>().worldBounds().y, -760, 0.01);
  EXPECT_LE(window->find("BG")->need<Widget>().worldBounds().y, -800);
}

TEST_F(WindowsTest, OnlyTheNewestQuestionIsOpenAndItsAnswerMayAskTheNext) {
  std::string answers;
  Ref<ConfirmWin> first = ui->ShowConfirmWin("一", [&] { answers += "1"; });
  frame();
  Ref<ConfirmWin> second = ui->ShowConfirmWin("二", [&] {
    answers += "2";
    ui->ShowConfirmWin(
        "三", [&] { answers += "3"; },
        {.cancel = [&] { answers += "c"; }, .okCaption = "好", .closesOnBackground = false});
  });
  frame();
  EXPECT_FALSE(first);
  press(second->object(), "ok");
  frame();
  ASSERT_TRUE(ConfirmWin::GI());
  tap({0, 600});  // beside it: not for this one
  EXPECT_TRUE(ConfirmWin::GI());
  press(ConfirmWin::GI()->object(), "cancel");
  EXPECT_EQ(answers, "2c");
  EXPECT_EQ(windowsOpen(), 0);

  // With OK only, nothing else closes it.
  ui->ShowConfirmWin("四", {}, {.cancel = [&] { answers += "x"; }, .onlyOk = true});
  frame();
  tap({0, 600});
  EXPECT_TRUE(ConfirmWin::GI());
  press(ConfirmWin::GI()->object(), "ok");
  EXPECT_FALSE(ConfirmWin::GI());
  EXPECT_EQ(answers, "2c");
}

TEST_F(WindowsTest, AQuestionCanAskForANumber) {
  ConfirmWin* win =
      ui->ShowConfirmWin("卖多少？", {}, {.showsSlider = true, .sliderMax = 0, .sliderUnit = "株"});
  frame();
  win->setSliderNum(50);
  EXPECT_EQ(win->getSliderNum(), 50);
  win->setSliderNum(0);
  EXPECT_EQ(win->getSliderNum(), 10);
  Object* slider = win->object()->findDeep("slider");
  drag(slider->worldPosition(), slider->worldPosition() + Vec2{500, 0});
  EXPECT_EQ(win->getSliderNum(), 99);
  EXPECT_EQ(slider->find("Label")->need<Label>().text(), "99株");
}

TEST_F(WindowsTest, ToastsFollowEachOtherAndAllFade) {
  for (const char* s : {"一", "二", "三"}) ui->ShowCenterText(s);
  EXPECT_EQ(windowsOpen(), 1);
  run(0.45f);
  EXPECT_EQ(windowsOpen(), 1);
  run(0.1f);
  EXPECT_EQ(windowsOpen(), 2);
  run(0.5f);
  EXPECT_EQ(windowsOpen(), 3);
  run(1.1f);
  EXPECT_EQ(windowsOpen(), 2);
  run(1.1f);
  EXPECT_EQ(windowsOpen(), 0);

  // Those still in the queue come also after everything was taken away.
  ui->ShowCenterText("一");
  ui->ShowCenterText("二");
  ui->RemoveAllUI();
  run(0.6f);
  EXPECT_EQ(windowsOpen(), 1);
}

TEST_F(WindowsTest, AnExplanationStandsBesideTheThingAndWhollyOnTheScreen) {
  for (const Vec2& at :
       {Vec2{0, 0}, {350, 630}, {-350, 630}, {350, -630}, {-350, -630}, {0, 500}}) {
    WinClickShow* popup = ui->ShowExplain(
        at, {60, 40}, "青钢剑", "一把剑。",
        {.kinds = {SWBPOneClickType::习得_主, SWBPOneClickType::出售}, .type = "武器"});
    run(0.3f);
    Rect r = popup->BGSprite->worldBounds();
    EXPECT_TRUE(r.x >= -360 && r.right() <= 360 && r.y >= -640 && r.top() <= 640)
        << at.x << " " << at.y;
    popup->Close();
    run(0.3f);
    EXPECT_EQ(windowsOpen(), 0);
  }
  // In a window of another size that thing stands elsewhere.
  ui->ShowExplain({700, 0}, {60, 40}, "青钢剑", "一把剑。");
  screen::setPixels(1080, 2400);
  run(0.3f);
  EXPECT_EQ(windowsOpen(), 0);
}

TEST_F(WindowsTest, TheButtonsOfAnExplanationTellWhichWasPressed) {
  std::string heard;
  const auto pressed = [&](SWBPOneClickType kind, WinClickShow* w) {
    heard += nameOf(kind).str();
    w->Close();
    w->Close();
  };
  WinClickShow* popup =
      ui->ShowExplain({0, 0}, {60, 40}, "青钢剑", "一把剑。",
                      {.kinds = {SWBPOneClickType::习得_主, SWBPOneClickType::出售},
                       .pressed = pressed,
                       .closed = [&] { heard += " closed"; }});
  run(0.3f);
  std::vector<Button*> buttons = popup->object()->all<Button>();
  ASSERT_EQ(buttons.size(), 2u);
  EXPECT_EQ(buttons[0]->caption(), "习得-主");
  tap(buttons[0]->object()->worldPosition());
  EXPECT_EQ(heard, "习得_主 closed");
  run(0.3f);
  EXPECT_EQ(windowsOpen(), 0);
}

TEST_F(WindowsTest, TheWaitingRingShowsLateAndGivesUp) {
  ui->ShowWaitTime(true);
  Ref<WaitingMa> first = WaitingMa::GI();
  ui->ShowWaitTime(true);
  EXPECT_FALSE(first);
  run(0.3f);
  EXPECT_FLOAT_EQ(WaitingMa::GI()->m_oQuanGo->object()->alpha, 0);
  run(0.1f);
  EXPECT_FLOAT_EQ(WaitingMa::GI()->m_oQuanGo->object()->alpha, 1);
  run(3.2f);
  EXPECT_FALSE(WaitingMa::GI());
  EXPECT_EQ(windowsOpen(), 1);  // the toast that says so
}

TEST_F(WindowsTest, AWindowThatCannotBeFilledLeavesNothingBehind) {
  EXPECT_TRUE(openWindow<InfoWinMa>({.file = "ui/info"}));
  EXPECT_FALSE(
      openWindow<InfoWinMa>({.file = "ui/info"}, [](InfoWinMa&) { throw GameError("no data"); }));
  EXPECT_FALSE(openWindow<InfoWinMa>({.file = "ui/confirm"}));
  expectErrors(2);
  EXPECT_EQ(windowsOpen(), 1);
}

TEST_F(WindowsTest, EveryTextOfTheSharedWindowsCanBeReadOnEveryScreen) {
  const Text question =
      "游戏发展离不开大家的支持，相信你对本游戏有一定的了解了，可以的话，去吐槽下游戏有什么优点和缺点？"
      "这样可以让开发组知道怎么改动，让游戏变得更好玩!";
  Ptr<SimpleSelWinD> list = New;
  list->title = "选择要继承的功法", list->m_oLeftL = "当前境界：炼气三层";
  list->colName = {"名称", "等级"}, list->ClickText = "操作", list->rightTopText = "一键选择";
  list->m_oPopList = {"全部", "武技"}, list->popText = "全部";
  for (int i = 0; i < 30; i++) list->sel_listD.add({"掌心雷残卷", "Lv.12 (1030/12000)"});
  Ptr<TaoZhuangShowD> set = New;
  set->name = "青竹套装", set->explain = "青竹帮旧日的行头。", set->num = "2/4";
  set->center = "竹叶帽 竹节杖 竹编甲 竹履", set->addV = "防御 +12\n气血 +80";
  const std::function<void()> opens[] = {
      [&] { ui->ShowConfirmWin(question, {}, {.okCaption = "前往", .cancelCaption = "下次"}); },
      [&] { ui->ShowConfirmWin("要出售多少个【止血草】？", {}, {.showsSlider = true}); },
      [&] { ui->ShowSimpleWin(list); },
      [&] { showInfoWin(nullptr, "", ""); },
      [&] { ShowUpdate(nullptr, ""); },
      [&] { ShowMiniWin("剧情存档"); },
      [&] {
        ui->ShowExplain({100, 100}, {60, 40}, "竹叶帽 +2", question,
                        {.kinds = {SWBPOneClickType::装备, SWBPOneClickType::出售所有},
                         .type = "头盔",
                         .effect = "防御 +4\n速度 +1",
                         .extra = "心境 +1",
                         .set = set,
                         .showsSlider = true});
      },
      [&] {
        ui->ShowCenterText("你还没有月卡或年卡。商会的神秘商人有售，买来在背包里使用。");
        for (int i = 0; i < 2; i++) ui->ShowCenterText("背包里没有可以强化的物品。");
        run(1);
      }};
  for (auto [width, height] : {std::pair{720, 1280}, {1080, 2400}, {768, 1024}}) {
    screen::setPixels(width, height);
    for (size_t i = 0; i < std::size(opens); i++) {
      opens[i]();
      run(0.4f);
      for (const std::string& fault : layoutFaults(Scene::GI().root())) {
        ADD_FAILURE() << "window " << i << " on " << width << "×" << height << ": " << fault;
      }
      ui->RemoveAllUI();
    }
  }
}

TEST_F(WindowsTest, TheTappedSaveStartsUnlessItsFileHasGone) {
  SaveFiles::m_sDataPath = platform::dataFolder();
  std::string started;
  const auto before =
      std::exchange(MiniWin::start, [&](const Text& path) { started += path.str(); });
  for (const char* slot : {"jq_save01", "jq_save02"}) SaveFiles::SaveToDisk4Compress("{}", slot);
  for (bool isGone : {false, true}) {
    ShowMiniWin("剧情存档");
    frame();
    const auto rows = MiniWin::GI()->listP;
    ASSERT_EQ(rows.count(), 2);
    EXPECT_EQ(rows[1]->below<Label>()->text(), "2. 第二章结束");
    // The first one's file goes, and the second row is still the second save.
    SaveFiles::DeleteOne(isGone ? "jq_save02" : "jq_save01");
    tap(rows[1]->worldPosition());
    EXPECT_EQ(started, "jq_save02");
    EXPECT_FALSE(MiniWin::GI());
    SaveFiles::SaveToDisk4Compress("{}", "jq_save01");
  }
  MiniWin::start = before;
}

TEST_F(WindowsTest, TheUpdateLogHasPagesOfTenNewestFirst) {
  const Ptr<UpdateLog> log = UpdateLog::GI();
  log->Init();
  const Ptr<UpdateLogD> before = std::exchange(log->m_oData, New);
  for (int i = 1; i <= 25; i++) {
    Ptr<UpdateLogOneD> one = New;
    one->idx = i, one->title = "t" + toText(i);
    log->m_oData->data.set(toText(i), one);
  }
  ShowUpdate(nullptr, "");
  Ref<UpdateWin> window = UpdateWin::GI();
  const auto refused = [&] {
    Text captions = "";
    for (const Button* one : window->m_oPages->all<Button>()) {
      if (one->object()->find("l")->need<Label>().colour == palette::quiet)
        captions += one->caption();
    }
    return captions;
  };
  EXPECT_EQ(refused(), "上一页");
  window->Next(false);  // says that there is none
  EXPECT_EQ(window->listP.first()->below<UpdateWinOne>()->m_oName->text(), "1. t25");
  for (int i = 0; i < 3; i++) window->Next(true);
  EXPECT_EQ(window->m_oPageL->text(), "3");
  EXPECT_EQ(refused(), "下一页");
  EXPECT_EQ(window->listP.count(), 5);
  EXPECT_EQ(window->listP.first()->below<UpdateWinOne>()->m_oName->text(), "21. t5");
  EXPECT_TRUE(window->m_oPages->active());
  log->m_oData = before;
}

TEST_F(WindowsTest, EachWindowClosesByItsOwnCross) {
  ShowUpdate(nullptr, "");
  ShowMiniWin("剧情存档");
  showInfoWin(nullptr, "", "");
  for (int open = 3; open > 0; open--) {
    frame();
    EXPECT_EQ(windowsOpen(), open);
    press(ui->m_oParent->child(open - 1), "close");
  }
  EXPECT_EQ(windowsOpen(), 0);
}

TEST_F(WindowsTest, EscapeClosesTheTopmostWindow) {
  showInfoWin(nullptr, "甲", "一");
  frame();
  ui->ShowConfirmWin("乙", {});
  frame();
  ui->ShowCenterText("路过");
  EXPECT_TRUE(touch::back());
  EXPECT_FALSE(ConfirmWin::GI());
  EXPECT_TRUE(InfoWinMa::GI());
  EXPECT_TRUE(touch::back());
  EXPECT_FALSE(InfoWinMa::GI());
  EXPECT_FALSE(touch::back());
}

Ptr<SimpleSelWinD> threeRows() {
  Ptr<SimpleSelWinD> d = New;
  d->title = "选择";
  d->sel_listD = {{"甲", "一"}, {R"({"name":"乙","show_color":"FF0000"})"}, {"丙"}};
  d->list_go = {Any("first")};
  return d;
}

TEST_F(WindowsTest, AListReportsItsRows) {
  std::string heard;
  Ptr<SimpleSelWinD> d = threeRows();
  d->ClickCB = [&](const Text& n) { heard += n.str(); };
  d->ClickCB4_Go = [&](TF_ChangeOne* row) { heard += row->getIdx().str() + " "; };
  d->ColCB = [&](const Text& n, Label*) { heard += "name " + n.str() + " "; };
  d->m_oWinRemoveCB = [&] { heard += "closed"; };
  ui->ShowSimpleWin(d);
  frame();
  Ref<SimpleSelWin> win = SimpleSelWin::getTop();
  auto row = [&](int i) { return win->getList()[i].get(); };
  EXPECT_EQ(row(0)->need<TF_ChangeOne>().getNameL()->text(), "1.甲");
  EXPECT_EQ(row(0)->need<TF_ChangeOne>().getGo().get<Text>(), "first");
  EXPECT_EQ(row(1)->need<TF_ChangeOne>().getNameL()->text(), "[FF0000]2.乙[-]");
  EXPECT_FLOAT_EQ(row(0)->position().y - row(2)->position().y, 150);
  press(row(1), "choose");
  press(row(2), "name");
  EXPECT_EQ(heard, "乙2 name 丙 ");

  float top = row(0)->position().y;
  win->RemoveOne(row(0));
  EXPECT_FLOAT_EQ(row(0)->position().y, top);
  EXPECT_EQ(row(0)->need<TF_ChangeOne>().getIdx(), "2");
  press(win->object(), "close");
  EXPECT_EQ(heard, "乙2 name 丙 closed");
  EXPECT_FALSE(SimpleSelWin::getTop());
}

TEST_F(WindowsTest, StackedListsAllClose) {
  ui->ShowSimpleWin(threeRows());
  frame();
  Ref<SimpleSelWin> lower = SimpleSelWin::getTop();
  ui->ShowSimpleWin(threeRows(), lower->object());
  frame();
  EXPECT_FALSE(lower->object()->active());
  SimpleSelWin::removeAll();
  EXPECT_EQ(windowsOpen(), 0);
}

}  // namespace

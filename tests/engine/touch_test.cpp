#include "base/type_of.h"
#include "engine/stage.h"

namespace {

// Writes down what reaches its object.
class Ear : public Component {
 public:
  static inline std::string heard;
  bool takesDrags = false;
  void onPress(bool down) override { say(down ? "down" : "up"); }
  void onClick() override { say("click"); }
  void onDoubleClick() override { say("double"); }
  void onDragStart() override { say("start"); }
  void onDrag(Vec2 d) override { way = way + d; }
  void onDragEnd() override { say("end"); }
  void onWheel(float) override { say("wheel"); }
  bool wantsDrag(Vec2) const override { return takesDrags; }
  Vec2 way;
  COMPONENT(Ear)

 private:
  void say(const char* what) { heard += object()->name.str() + ":" + what + " "; }
};

class TouchTest : public Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    Ear::heard.clear();
  }
  static Ear* ear(const Text& name, Vec2 at, float size, Object* parent = nullptr) {
    Object* o = box(name, at, size, size, parent);
    o->add<TouchArea>();
    return o->add<Ear>();
  }
};

TEST_F(TouchTest, TheTopmostAreaAloneIsPressedAndClicked) {
  ear("low", {0, 0}, 100);
  Ear* high = ear("high", {0, 0}, 50);
  tap({10, 10});
  EXPECT_EQ(Ear::heard, "high:down high:up high:click ");
  tap({40, 0});
  EXPECT_EQ(Ear::heard, "high:down high:up high:click low:down low:up low:click ");
  high->object()->get<Sprite>()->depth = -1;
  EXPECT_EQ(touch::under({0, 0})->name, "low");
  EXPECT_EQ(touch::allUnder({0, 0}).size(), 2u);
}

TEST_F(TouchTest, AreasThatAreOffInactiveOrClippedTakeNothing) {
  Object* window = Object::create("window");
  auto* panel = window->add<Panel>();
  panel->clips = true;
  panel->width = panel->height = 100;
  Ear* row = ear("row", {0, 40}, 60, window);
  EXPECT_TRUE(touch::under({0, 45}));
  EXPECT_FALSE(touch::under({0, 55}));
  // What scrolls takes its touch area along.
  window->contentShift = {0, -40};
  EXPECT_TRUE(touch::under({0, -25}));
  row->object()->get<TouchArea>()->enabled = false;
  EXPECT_FALSE(touch::under({0, 0}));
  row->object()->get<TouchArea>()->enabled = true;
  window->setActive(false);
  EXPECT_FALSE(touch::under({0, 0}));
}

TEST_F(TouchTest, ScaledTurnedAndMovedAreasAreHitWhereTheyAreSeen) {
  Ear* e = ear("e", {100, 0}, 20);
  e->object()->setScale({-3, 1});
  EXPECT_TRUE(touch::under({128, 0}));
  EXPECT_FALSE(touch::under({100, 12}));
  e->object()->setRotation(90);
  EXPECT_TRUE(touch::under({100, 28}));
  auto* area = e->object()->get<TouchArea>();
  area->size = {2, 2};
  area->offset = {5, 0};
  EXPECT_FALSE(touch::under({100, 0}));
}

TEST_F(TouchTest, AMovedFingerDragsAndDoesNotClick) {
  Ear* outer = ear("list", {0, 0}, 400);
  outer->takesDrags = true;
  Ear* row = ear("row", {0, 0}, 50, outer->object());
  drag({0, 0}, {0, 100});
  EXPECT_EQ(Ear::heard, "row:down row:start list:start row:end list:end row:up ");
  // It starts from rest: only the way behind the threshold counts.
  EXPECT_NEAR(row->way.y, 86, 0.01);
  EXPECT_EQ(outer->way, row->way);
  // The window has lost the pointer.
  Ear::heard.clear();
  touch::down({0, 0});
  touch::cancel();
  touch::up({0, 0});
  EXPECT_EQ(Ear::heard, "row:down row:up ");
}

TEST_F(TouchTest, WhereNothingCanBeDraggedASlipOnAButtonIsAClick) {
  ear("button", {0, 0}, 100);
  for (const float end : {40.f, 60.f}) {
    Ear::heard.clear();
    drag({0, 0}, {end, 0});
    EXPECT_EQ(Text(Ear::heard).has("click"), end < 50) << Ear::heard;
  }
  // A swipe over something large isn't one.
  ear("ground", {0, 0}, 600);
  Ear::heard.clear();
  drag({0, 200}, {0, 100});
  EXPECT_FALSE(Text(Ear::heard).has("click")) << Ear::heard;
}

TEST_F(TouchTest, TwoQuickClicksAreADoubleClickAndThreeAreNotTwo) {
  ear("e", {0, 0}, 50);
  for (const float x : {0.f, 20.f, 0.f}) tap({x, 0});  // a finger isn't exact
  EXPECT_EQ(Ear::heard, "e:down e:up e:click e:down e:up e:click e:double e:down e:up e:click ");
  Ear::heard.clear();
  run(0.5f);
  tap({0, 0});
  EXPECT_EQ(Ear::heard, "e:down e:up e:click ");
}

// Two clicks as quick as a finger can, with a change of the scene between them.
void clickTwice(const std::function<void()>& change) {
  for (const auto& then : {change, std::function<void()>([] {})}) {
    touch::down({0, 0});
    touch::up({5, 5});
    then();
    Scene::GI().step(0.1f);
  }
}

TEST_F(TouchTest, TheSecondClickOfTwoMissesAButtonThatMeansSomethingElseByThen) {
  ear("button", {0, 0}, 50);
  clickTwice(&touch::renewClicked);
  EXPECT_EQ(Ear::heard, "button:down button:up button:click ");
  run(0.5f);
  Ear::heard.clear();
  tap({0, 0});
  EXPECT_EQ(Ear::heard, "button:down button:up button:click ");
}

TEST_F(TouchTest, TheSecondClickOfTwoMissesWhatTheFirstHasOpened) {
  ear("shop", {0, 0}, 50);
  clickTwice([] { ear("question", {0, 0}, 50); });
  run(0.1f);
  clickTwice([] {});  // so do a third and a fourth
  EXPECT_EQ(Ear::heard, "shop:down shop:up shop:click ");
  run(0.4f);
  Ear::heard.clear();
  clickTwice([] {});
  EXPECT_EQ(Ear::heard,
            "question:down question:up question:click "
            "question:down question:up question:click question:double ");
}

TEST_F(TouchTest, WhoGoesOnTappingIsHeardUnlessAPriceHasRisen) {
  for (const bool isDearer : {false, true}) {
    run(1);
    ear("points", {0, 0}, 50);
    clickTwice([&] {
      ear("night", {0, 0}, 50);
      if (isDearer) touch::renewClicked();
    });
    Ear::heard.clear();
    for (int i = 0; i < 4; ++i) clickTwice([] {});
    EXPECT_EQ(Text(Ear::heard).has("night:click"), !isDearer);
  }
}

TEST_F(TouchTest, OfThreeClicksASecondEveryOtherIsHeard) {
  ear("0", {0, 0}, 50);
  for (int i = 1; i <= 6; ++i) {
    Ear::heard.clear();
    touch::down({0, 0});
    touch::up({0, 0});
    EXPECT_EQ(Ear::heard.empty(), i % 2 == 0);
    if (!Ear::heard.empty()) ear(toText(i), {0, 0}, 50);
    run(0.33f);
  }
}

TEST_F(TouchTest, AClickMissesWhatALateAnswerHasJustBrought) {
  ear("buy", {0, 0}, 50);
  tap({0, 0});
  run(2);
  ear("question", {0, 0}, 50);
  touch::answerClicked();
  clickTwice([] {});
  EXPECT_EQ(Ear::heard, "buy:down buy:up buy:click ");
}

TEST_F(TouchTest, WhatIsSeenInTheSamePlaceAsBeforeIsClickedTwice) {
  struct Case {
    const char *before, *after;  // what the row under the finger shows
    bool clicked;
  };
  for (const Case& c : {Case{"灵草 x3", "灵草 x2", true}, Case{"灵草 x1", "铜矿 x9", false}}) {
    run(1);
    Object* list = Object::create("list");
    const auto addRow = [&](const char* text) {
      Object* row = Object::create("row", list);
      Object::create("l", row)->add<Label>()->setText(text);
      ear("buy", {0, 0}, 50, row);
    };
    addRow(c.before);
    Ear::heard.clear();
    clickTwice([&] {
      list->destroyChildren();
      addRow(c.after);
    });
    EXPECT_EQ(Ear::heard == "buy:down buy:up buy:click buy:down buy:up buy:click ", c.clicked)
        << Ear::heard;
    list->destroy();
  }
  // A button stays the same whatever its caption says, but not when it wants something else.
  for (const bool hasPrice : {false, true}) {
    run(1);
    Ear* button = ear("button", {0, 0}, 50);
    if (hasPrice) Object::create("l", button->object())->add<Label>()->setText("给予");
    Label* changing = Object::create("l", button->object())->add<Label>();
    changing->setText("止血藤 2");
    Ear::heard.clear();
    clickTwice([&] { changing->setText("热茶 2"); });
    const std::string once = "button:down button:up button:click ";
    EXPECT_EQ(Ear::heard, hasPrice ? once : once + once + "button:double ");
    button->object()->destroy();
  }
  // What opens on the clicked thing itself is for that finger.
  run(1);
  Ear* ore = ear("ore", {0, 0}, 50);
  Ear::heard.clear();
  clickTwice([&] { ear("ring", {0, 0}, 90, ore->object()); });
  EXPECT_EQ(Ear::heard, "ore:down ore:up ore:click ring:down ring:up ring:click ");
}

TEST_F(TouchTest, EscClicksTheTopmostButtonForIt) {
  ear("below", {0, 0}, 50)->object()->get<TouchArea>()->esc = true;
  Object* window = Object::create("window");
  // Anchors can leave a cover short by a rounding error.
  window->add<TouchArea>()->size = {screen::width() - 0.1f, screen::height()};
  EXPECT_TRUE(touch::back());  // the window has none, and covers the one below
  EXPECT_EQ(Ear::heard, "");
  ear("close", {300, 600}, 50, window)->object()->get<TouchArea>()->esc = true;
  ear("elsewhere", {5000, 0}, 50, window)->object()->get<TouchArea>()->esc = true;
  EXPECT_TRUE(touch::back());
  EXPECT_EQ(Ear::heard, "close:click ");
  window->destroy();
  EXPECT_TRUE(touch::back());
  EXPECT_EQ(Ear::heard, "close:click below:click ");
}

TEST_F(TouchTest, WithInputOffNothingIsHeardAndAHeldButtonIsReleased) {
  ear("e", {0, 0}, 50);
  touch::down({0, 0});
  touch::setEnabled(false);
  touch::up({0, 0});
  tap({0, 0});
  touch::wheel({0, 0}, 1);
  EXPECT_EQ(Ear::heard, "e:down e:up ");
}

TEST_F(TouchTest, AListenerMayDestroyWhatItSitsOn) {
  Ear* e = ear("e", {0, 0}, 50);
  auto* button = e->object()->add<Button>();
  button->clicked.add([o = Ref<Object>(e->object())] { o->destroy(); });
  button->clicked.add([] { throw GameError("a fault in a listener"); });
  int after = 0;
  button->clicked.add([&] { after++; });
  tap({0, 0});
  expectErrors(1);
  EXPECT_EQ(after, 1);
  tap({0, 0});
  EXPECT_EQ(after, 1);
}

TEST_F(TouchTest, AButtonThatIsOffClicksNobody) {
  Ear* e = ear("e", {0, 0}, 50);
  e->object()->add<Button>()->setUsable(false);
  tap({0, 0});
  EXPECT_EQ(Ear::heard, "e:down e:up ");
}

}  // namespace

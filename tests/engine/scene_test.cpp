#include "engine/scene.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "base/type_of.h"
#include "engine/clock.h"
#include "engine/tween.h"

namespace {

std::vector<std::string> calls;

struct Probe : Component {
  void note(const char* what) { calls.push_back(object()->name.str() + " " + what); }
  void onCreate() override { note("create"); }
  void onStart() override { note("start"); }
  void onUpdate() override { note("update"); }
  void onEnable() override { note("enable"); }
  void onDisable() override { note("disable"); }
  void onDestroy() override { note("destroy"); }
  COMPONENT(Probe)
};

struct Thrower : Component {
  void onUpdate() override { throwNone("Bag"); }
  COMPONENT(Thrower)
};

struct Quiet : Component {
  int value = 7;
  COMPONENT(Quiet, value)
};

class SceneTest : public testing::Test {
 protected:
  void SetUp() override {
    Scene::GI().clear();
    calls.clear();
  }
  void TearDown() override { Scene::GI().clear(); }
  static std::vector<std::string> frame(float seconds = 1 / 60.f) {
    calls.clear();
    Scene::GI().step(seconds);
    return calls;
  }
};
using Calls = std::vector<std::string>;

TEST_F(SceneTest, StartsParentsFirstInTheNextFrameBeforeTheFirstUpdate) {
  Object* window = Object::create("window");
  Object* row = Object::create("row", window);
  row->add<Probe>();
  window->add<Probe>();
  EXPECT_EQ(calls, (Calls{"row create", "row enable", "window create", "window enable"}));
  EXPECT_EQ(frame(), (Calls{"window start", "row start", "window update", "row update"}));
  EXPECT_EQ(frame(), (Calls{"window update", "row update"}));
}

// It would be drawn once in the state that its template gives it.
TEST_F(SceneTest, StartsWhatAFrameMakesBeforeItEnds) {
  Object::create("button")->add<Probe>()->delay(0, [] { Object::create("window")->add<Probe>(); });
  EXPECT_EQ(frame(), (Calls{"button start", "button update", "window create", "window enable",
                            "window start"}));
  EXPECT_EQ(frame(), (Calls{"button update", "window update"}));
}

TEST_F(SceneTest, InactiveObjectsStartWhenTheyAreSwitchedOn) {
  Object* page = Object::create("page");
  page->setActive(false);
  Object* row = Object::create("row", page);
  row->add<Probe>();
  EXPECT_EQ(calls, Calls{"row create"});
  EXPECT_EQ(frame(), Calls{});
  page->setActive(true);
  EXPECT_TRUE(row->activeInTree());
  EXPECT_EQ(frame(), (Calls{"row start", "row update"}));
  page->setActive(false);
  EXPECT_EQ(calls.back(), "row disable");
  EXPECT_EQ(frame(), Calls{});
}

TEST_F(SceneTest, DestroyedObjectsReadAsNoneAtOnceAndStayReadableWhileHeld) {
  Object* window = Object::create("window");
  Object* row = Object::create("row", window);
  Ref<Object> link = row;
  Ptr<Quiet> held = row->add<Quiet>();
  Ref<Quiet> weak = held;
  row->add<Probe>();
  frame();
  window->destroy();
  window->destroy();
  EXPECT_TRUE(link.isNone());
  EXPECT_TRUE(weak.isNone());
  EXPECT_EQ(Scene::GI().find("window"), nullptr);
  EXPECT_EQ(row->name, "row") << "its memory stays until the frame ends";
  EXPECT_EQ(calls.back(), "row destroy");
  EXPECT_EQ(frame(), Calls{});
  // A late reply still finds fields and an object, and does no harm.
  EXPECT_EQ(held->value, 7);
  EXPECT_TRUE(held->object()->destroyed());
  held->object()->setActive(false);
  Ref<Object> late = Object::create("late", held->object());
  late->add<Probe>();
  frame();
  EXPECT_TRUE(late.isNone());
}

TEST_F(SceneTest, AFaultInOneCallbackStopsNothingElse) {
  Object::create("first")->add<Thrower>();
  Object::create("second")->add<Probe>();
  int errors = errorCount();
  EXPECT_EQ(frame(), (Calls{"second start", "second update"}));
  EXPECT_EQ(errorCount(), errors + 1);
}

TEST_F(SceneTest, KeepsTheWorldPlaceUnderANewParent) {
  Object* a = Object::create("a");
  a->setPosition({100, 50});
  a->setScale({-2, 2});
  a->contentShift = {10, 0};
  Object* child = Object::create("child", a);
  child->setPosition({5, 5});
  EXPECT_EQ(child->worldPosition(), (Vec2{70, 60}));
  Object* b = Object::create("b");
  b->setPosition({20, 0});
  child->setParent(b);
  EXPECT_EQ(child->worldPosition(), (Vec2{70, 60}));
  EXPECT_EQ(child->scale(), (Vec2{-2, 2}));
  child->setParent(a, false);
  EXPECT_EQ(child->position(), (Vec2{50, 60}));
  EXPECT_THROW(a->setParent(child), GameError);
}

TEST_F(SceneTest, NamesWithASlashAreFoundBeforePaths) {
  Object* root = Object::create("root");
  Object* deep = Object::create("c", Object::create("b", Object::create("a", root)));
  EXPECT_EQ(root->find("a/b/c"), deep);
  Object* slashed = Object::create("a/b", root);
  EXPECT_EQ(root->find("a/b"), slashed);
  EXPECT_EQ(root->find("c"), nullptr);
}

TEST_F(SceneTest, DelayedCallsNeverRunInTheFrameThatAsked) {
  auto* c = Object::create("timer")->add<Quiet>();
  int runs = 0;
  c->delay(0, [&] {
    ++runs;
    c->delay(0.001f, [&] { runs += 10; });
  });
  frame(1);
  EXPECT_EQ(runs, 1);
  frame();
  EXPECT_EQ(runs, 11);
}

TEST_F(SceneTest, RepeatedCallsFollowTheGamesSpeedAndEndWithTheirObject) {
  auto* c = Object::create("timer")->add<Quiet>();
  int ticks = 0, other = 0;
  c->repeat(
      0.5f, 0.1f, [&] { ++ticks; }, "tick");
  c->delay(
      2, [&] { ++other; }, "other");
  frame(0.45f);
  EXPECT_EQ(ticks, 0);
  gameClock::setScale(10);
  frame(0.1f);  // now 1.45 s
  EXPECT_EQ(ticks, 10);
  gameClock::setScale(0);
  frame(9);
  EXPECT_EQ(ticks, 10);
  gameClock::setScale(1);
  EXPECT_TRUE(c->isPending("tick"));
  c->cancel("tick");
  EXPECT_FALSE(c->isPending("tick"));
  frame(0.5f);
  EXPECT_EQ(ticks, 10);
  c->object()->destroy();
  frame(5);
  EXPECT_EQ(other, 0);
}

TEST_F(SceneTest, AFinishedTweenMayBeStartedAgainByItsEndAction) {
  Object* o = Object::create("walker");
  std::vector<float> stops;
  std::function<void()> go = [&] {
    EXPECT_FALSE(Tween::isRunning(o, Tween::Position));
    stops.push_back(o->position().x);
    if (stops.size() < 3) Tween::position(o, {o->position().x + 10, 0}, 0.1f, go);
  };
  Tween::position(o, {10, 0}, 0.1f, go);
  for (int i = 0; i < 60; ++i) frame(0.02f);
  EXPECT_EQ(stops, (std::vector<float>{10, 20, 30}));
  EXPECT_EQ(o->components().size(), 1u);
}

TEST_F(SceneTest, TweensThatChangeNothingStillTakeTheirTime) {
  Object* o = Object::create("toast");
  int ended = 0;
  Tween::alpha(o, 1, 0.5f, [&] { ++ended; });
  frame(0.4f);
  EXPECT_EQ(ended, 0);
  frame(0.2f);
  EXPECT_EQ(ended, 1);
  // No time at all: the value is there at once, the end action comes with the next frame.
  Tween::alpha(o, 0.25f, 0, [&] { ++ended; });
  EXPECT_EQ(o->alpha, 0.25f);
  EXPECT_EQ(ended, 1);
  frame();
  EXPECT_EQ(ended, 2);
  // A second tween of the kind takes the first one's place.
  Tween::alpha(o, 1, 0.1f, [&] { ended += 100; });
  Tween::alpha(o, 0, 0.1f, [&] { ++ended; });
  frame(1);
  EXPECT_EQ(ended, 3);
}

}  // namespace

#include "core/loom.h"

#include <gtest/gtest.h>

#include <thread>

#include "base/log.h"
#include "core/nc.h"
#include "engine/scene.h"
#include "ui/loom_pump.h"

namespace {

struct MainThreadQueue : testing::Test {
  MainThreadQueue() {
    object = Object::create("loom");
    object->add<LoomPump>();
    Scene::GI().step(0.1f);
  }
  ~MainThreadQueue() override {
    Scene::GI().clear();
    NC::DC().Clear();
  }
  std::function<void()> say(const char* word) {
    return [this, word] { heard += word; };
  }
  Ref<Object> object;
  std::string heard;
};

TEST_F(MainThreadQueue, RunsTheWorkOfOtherThreadsAtTheEndOfTheFrame) {
  std::thread([&] { Loom::QueueOnMainThread(say("a")); }).join();
  Loom::QueueOnMainThread([&] {
    heard += "b";
    Loom::QueueOnMainThread(say("c"));
  });
  EXPECT_EQ(heard, "");
  Scene::GI().step(0.1f);
  EXPECT_EQ(heard, "ab");
  Scene::GI().step(0.1f);
  EXPECT_EQ(heard, "abc");
}

TEST_F(MainThreadQueue, GoesOnAfterAnAction) {
  int before = errorCount();
  Loom::QueueOnMainThread([] { throw GameError("出错"); });
  Loom::QueueOnMainThread(say("b"));
  Scene::GI().step(0.1f);
  EXPECT_EQ(heard, "b");
  EXPECT_EQ(errorCount(), before + 1);
}

TEST_F(MainThreadQueue, KeepsViewUpdatesUntilTheyAreAskedFor) {
  Loom::QueueOnMainThread(say("view"), 1);
  Loom::QueueOnMainThread(say("never"), 0.5f);
  Scene::GI().step(0.1f);
  EXPECT_EQ(heard, "");
  NC::DC().Post(NC_Msg::runHeroUIFlush);
  EXPECT_EQ(heard, "view");
}

TEST_F(MainThreadQueue, DropsEverythingWithoutAComponent) {
  object->destroy();
  Loom::QueueOnMainThread(say("a"));
  Scene::GI().step(0.1f);
  EXPECT_EQ(heard, "");
  EXPECT_TRUE(Loom::GI().isNone());
}

}  // namespace

#pragma once
#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/screen.h"

// A scene of its own for each test, stepped by hand, with a finger to touch it.
class Stage : public testing::Test {
 protected:
  void SetUp() override {
    Scene::GI().clear();
    screen::setPixels(720, 1280);
    errors_ = errorCount();
  }
  void TearDown() override {
    Scene::GI().clear();
    EXPECT_EQ(errorCount(), errors_) << "error lines were logged";
  }
  void expectErrors(int count) { errors_ += count; }

  // So many seconds of game, at 60 frames a second.
  static void run(float seconds) {
    for (int i = int(seconds * 60 + 0.5f); i > 0; i--) frame();
  }
  static void frame(float seconds = 1.f / 60) { Scene::GI().step(seconds); }
  static void tap(Vec2 at) {
    while (touch::isTooSoon(at)) frame();
    touch::down(at);
    frame();
    touch::up(at);
    frame();
  }
  static void drag(Vec2 from, Vec2 to, int frames = 10) {
    touch::down(from);
    for (int i = 1; i <= frames; i++) {
      touch::move(from + (to - from) * (float(i) / float(frames)));
      frame();
    }
    touch::up(to);
    frame();
  }

  // A box with its middle at `at`.
  static Object* box(const Text& name, Vec2 at, float width, float height,
                     Object* parent = nullptr) {
    Object* o = Object::create(name, parent);
    o->setPosition(at);
    o->add<Sprite>()->setSize(width, height);
    return o;
  }

 private:
  int errors_ = 0;
};

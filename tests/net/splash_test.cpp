/*
 * Taps the splash screen twice and checks that it leads on to the scene "xiuZhen" and is gone by
 * the next step.
 */
#include "net/login/splash.h"

#include <gtest/gtest.h>

#include "engine/scene.h"

TEST(SplashScreen, LeadsOnWithTheFirstTap) {
  Scene& scene = Scene::GI();
  scene.load("Splash");
  scene.step(0.02f);
  scene.step(0.02f);
  Ref<Splash> splash = scene.root()->below<Splash>();
  ASSERT_TRUE(splash);
  splash->onClick();
  splash->onClick();
  scene.step(0.02f);
  EXPECT_EQ(scene.name(), "xiuZhen");
  EXPECT_FALSE(splash);
  scene.clear();
}

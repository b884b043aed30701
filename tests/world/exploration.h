#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/services.h"
#include "persons/manage_person.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

// The real game scene with a new story begun: the player stands at home on his first day.
class Exploration : public testing::Test {
 protected:
  void SetUp() override {
    folder_ = testing::TempDir() + "exploration" + std::to_string(getpid());
    std::filesystem::remove_all(folder_);
    platform::setDataFolder(folder_);
    errors_ = errorCount();
    Scene::GI().load("Map");
    run(0.2f);
    Manage::GI()->ResetData();
    TimeManage::GI().SetTime(1, 1, 1);
    Manage::GI()->WS_GetSD("");
    Manage::GI()->showExploreWin();
    run(0.5f);
  }
  void TearDown() override {
    Manage::GI()->ResetData();
    Scene::GI().clear();
    NC::DC().Clear();
    EXPECT_EQ(errorCount(), errors_) << "error lines were logged";
    std::filesystem::remove_all(folder_);
  }
  void expectErrors(int count) { errors_ += count; }

  static void run(float seconds) {
    for (int i = int(seconds * 50 + 0.5f); i > 0; --i) Scene::GI().step(0.02f);
  }
  static ExploreManage& map() { return *ExploreManage::GI(); }
  static Text here() { return map().getNowPosS(); }
  static void tapCell(int x, int y) { map().getKuang()[CellKey::getPosS(x, y)]->onClick(); }

 private:
  std::string folder_;
  int errors_ = 0;
};

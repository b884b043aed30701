#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/services.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "world/explore_manage.h"

// The real game scene with a new story begun: the player stands at home on his first day.
class Exploration : public testing::Test {
 protected:
  void SetUp() override {
    folder_ = testing::TempDir() + "exploration" + std::to_string(getpid());
    std::filesystem::remove_all(folder_);
    platform::setDataFolder(folder_);
    screen::setPixels(720, 1280);
    errors_ = errorCount();
    Scene::GI().load("Map");
    run(0.2f);
    Manage::GI()->ResetData();
    TimeManage::GI().SetTime(1, 1, 1);
    Manage::GI()->WS_GetSD("");
    Manage::GI()->showExploreWin();
    run(0.1f);
  }
  void TearDown() override {
    Manage::GI()->ResetData();
    Scene::GI().clear();
    NC::DC().Clear();
    EXPECT_EQ(errorCount(), errors_) << "error lines were logged";
    finishWrites();
    std::filesystem::remove_all(folder_);
    if (changedTables_) GameDataLoad::GI().Again();
  }
  void expectErrors(int count) { errors_ += count; }

  // Goes on on a map of other places and persons; texts as the tables have them.
  void onMap(const Text& places, const Text& persons) {
    setTable("config_place_pos_1", places);
    setTable("config_character_pos_1", persons);
    enterMap();
  }
  void setTable(const Text& name, const Text& rows) {
    changedTables_ = true;
    Dic<Text, Text> tables = GameDataLoad::GI().getFileDicS();
    tables.set(GameDataLoad::root() + "/" + name + ".json", "{\"data\":{" + rows + "}}");
  }
  static void enterMap() {
    Manage::GI()->UpdateExplore(make<PlayerMoveC>(1), true);
    run(0.1f);
  }

  static void run(float seconds) {
    for (int i = int(seconds * 50 + 0.5f); i > 0; --i) Scene::GI().step(0.02f);
  }
  static ExploreManage& map() { return *ExploreManage::GI(); }
  static std::string here() { return map().getNowPosS().str(); }
  static void tapCell(int x, int y) { map().getKuang()[CellKey::getPosS(x, y)]->onClick(); }
  // The names of those at a place today.
  static std::string who(int x, int y) {
    std::string names;
    for (const auto& one : map().getDicC_D().get(CellKey::getPosS(x, y))) {
      names += (names.empty() ? "" : " ") + one->name.str();
    }
    return names;
  }
  static void day(int number) {
    const Ptr<TimeData> date = TimeData::NumToTD(number);
    TimeManage::GI().SetTime(date->m_uY, date->m_uM, date->m_uD);
    map().UpdataCharacterPosD();
  }

 private:
  std::string folder_;
  int errors_ = 0;
  bool changedTables_ = false;
};

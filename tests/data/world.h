#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/start_up.h"
#include "engine/services.h"
#include "persons/rules/manage_person.h"

// The game as it is after start-up, with a new story begun and a save folder of its own.
// A test that logs an error which it doesn't expect fails.
class World : public testing::Test {
 protected:
  static void startUp() {
    startStores();
    GameDataLoad::GI().Again();
    startManagers([] {});
  }

  void SetUp() override {
    folder_ = testing::TempDir() + "world" + std::to_string(getpid());
    std::filesystem::remove_all(folder_);
    platform::setDataFolder(folder_);
    errors_ = errorCount();
    static bool started = false;
    if (!std::exchange(started, true)) startUp();
    ManageSave::GI()->Start();
    begin("");
  }
  void TearDown() override {
    EXPECT_EQ(errorCount(), errors_) << "error lines were logged";
    if (changedTables_) startUp();
    finishWrites();
    std::filesystem::remove_all(folder_);
  }
  void expectErrors(int count) { errors_ += count; }

  // Starts the game anew with another text in place of one of its tables.
  void startWithTable(const Text& name, const Text& text) {
    changedTables_ = true;
    startStores();
    GameDataLoad::GI().Again();
    Dic<Text, Text>(GameDataLoad::GI().getFileDicS()).set(GameDataLoad::root() + name, text);
    startManagers([] {});
    begin("");
  }

  // Enters the story with a saved game; an empty text begins a new one.
  static void begin(const Text& save) {
    Manage::m_uNowChapter = 1;
    Manage::m_uChapterPart = 1;
    if (save.empty()) TimeManage::GI().SetTime(1, 1, 1);
    ManagePerson::GI()->onStart();
    ManagePerson::GI()->LoadDataByString(save, "", false);
    ManageSave::GI()->init();
  }

  static Ptr<M_PData> player() { return ManagePerson::GI()->m_oPlayerPD; }
  static Ptr<M_PData> person(const Text& name) { return ManagePerson::GI()->getPDByName(name); }
  static Ptr<explainsData> entry(const Text& name) {
    return ME::ManageExplains::GI()->getExplainByName(name);
  }

  std::string folder_;

 private:
  int errors_ = 0;
  bool changedTables_ = false;
};

#pragma once
#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "data/game_data_load.h"
#include "engine/services.h"
#include "engine/stage.h"
#include "ui/ui_manage.h"

// A stage with the window hub on it.
class UiTest : public Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    platform::setDataFolder(testing::TempDir() + "lumvael_ui" + std::to_string(getpid()));
    if (GameDataLoad::GI().getFileDicS().empty()) GameDataLoad::GI().Again();
    ui = Object::create("windows")->add<UIManage>();
    frame();
  }
  void TearDown() override {
    Stage::TearDown();
    finishWrites();
    std::filesystem::remove_all(platform::dataFolder().str());
  }
  // Taps the middle of the object with that name in a window.
  static void press(const Object* window, std::string_view name) {
    Object* o = window->findDeep(name);
    ASSERT_TRUE(o) << name;
    tap(o->worldPosition());
  }
  int windowsOpen() const { return ui->m_oParent->childCount(); }

  UIManage* ui = nullptr;
};

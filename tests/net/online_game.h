#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <map>

#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "engine/scene.h"
#include "net/protocol/base_records.h"
#include "net/protocol/frames.h"
#include "net/socket/ws_run.h"
#include "persons/rules/manage_person.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/chat_window.h"
#include "world/rules/map_additions.h"

// The real scene with an ancestor in the upper world, and a table of answers for a server.
struct OnlineGame : testing::Test {
  OnlineGame() {
    platform::setDataFolder(testing::TempDir() + "online" + std::to_string(getpid()));
    Manage::server = [this](const Ptr<Record>& ask, WS_Enum id) {
      asked[id] = ask ? frames::body(*ask) : Text("");
      return answers.contains(id) ? answers[id] : Text(R"({"isSuc":true})");
    };
    Scene::GI().load("Map");
    run(0.1f);
    enter();
    setLogListener([this](LogLevel level, std::string_view line) {
      (level == LogLevel::Error ? errors : logged) += std::string(line) + "\n";
    });
  }
  ~OnlineGame() override {
    setLogListener({});
    endLife(Life::Game);
    Manage::ResetLogin();
    Manage::server = nullptr;
    Scene::GI().clear();
    NC::DC().Clear();
    finishWrites();
    std::filesystem::remove_all(platform::dataFolder().str());
  }

  static void enter() {
    Manage::ResetData();
    Manage::m_sNickName = "甲";
    Manage::m_sID = "7";
    Manage::m_oF_BaseC = make<F_BaseC>();
    Manage::GI()->WS_GetFreeSaveDataFun4_FS(kSave, nullptr, true, true);
    run(0.2f);
  }
  static void run(float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) Scene::GI().step(0.02f);
  }
  static void push(WS_Enum id, const Text& body) {
    WS_Run::GI().doMsg(*G_Fun::getObFromJosn<WS_Msg>(frames::envelope(id, 0, body)));
  }
  // How often a toast or another line of the engine log has come.
  int times(const std::string& line) const {
    int count = 0;
    for (size_t at = 0; (at = logged.find(line, at)) != std::string::npos; ++at) ++count;
    return count;
  }
  // The message log, without its colours.
  static std::string narrated() {
    std::string plain;
    bool inMarkup = false;
    const Text marked = ChatWindow::GI()->GetText();
    for (char c : marked.str()) {
      if (c == '[' || c == ']') inMarkup = c == '[';
      else if (!inMarkup) plain += c;
    }
    return plain;
  }

  static constexpr const char* kSave = R"({"sd_type":1,"m_uYear":1,"m_uMonth":1,"m_uDay":1,
      "m_oPlayer":{"Name":"甲","m_bIsPlayer":true,"m_uB_ZhiZi":40,"m_uX_ZhiZi":40},
      "m_dicShiLiD":{"甲":{}},"m_dicPD_SD":{"阿青":{"n":"阿青"}}})";
  std::map<WS_Enum, Text> answers, asked;
  std::string logged, errors;
};

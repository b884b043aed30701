#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "core/kv.h"
#include "data/manage_setting.h"
#include "engine/services.h"

namespace {

struct Settings : testing::Test {
  Settings() {
    platform::setDataFolder(testing::TempDir() + "settings" + std::to_string(getpid()));
    std::filesystem::remove_all((platform::dataFolder() + "/save").str());
    KV::GI().isUnLoadingSetMode = false;
  }
  ~Settings() override {
    finishWrites();
    std::filesystem::remove_all(platform::dataFolder().str());
  }
  // What a new start of the program reads.
  static MS::ManageSetting restart() {
    MS::ManageSetting s;
    s.init();
    return s;
  }
  static Text file(const char* name) {
    std::string bytes;
    readWholeFile(platform::dataFolder() + "/save/" + name + ".data", bytes);
    return bytes;
  }
  static void put(const char* name, const char* bytes) {
    writeWholeFile(platform::dataFolder() + "/save/" + name + ".data", bytes);
  }
};

TEST_F(Settings, KeepTextsAndNumbersBetweenRuns) {
  MS::ManageSetting s = restart();
  s.SetString("页", "背包");
  s.SetInt("StartMode", 2);
  s.SetString("页", "");
  EXPECT_EQ(file("Setting"), R"({"页":"背包","StartMode":"2"})");
  s = restart();
  EXPECT_EQ(s.GetString("页"), "背包");
  EXPECT_EQ(s.GetString("页", true), "");
  EXPECT_EQ(s.GetInt("页"), 0);
  EXPECT_TRUE(KV::GI().isAutoEnterJuQing);
  s.DeleteKey("StartMode");
  restart();
  EXPECT_FALSE(KV::GI().isAutoEnterJuQing);
}

TEST_F(Settings, MoveAccountsApartAndNeverShowAPassword) {
  put("Setting", R"({"user_His_天":"secret1","pwd_d":"secret2","音":"1"})");
  put("SettingUser", R"({"pwd_d":"secret3"})");
  MS::ManageSetting s = restart();
  EXPECT_EQ(s.GetString("user_His_天", true), "secret1");
  EXPECT_EQ(s.GetString("user_His_天"), "");
  EXPECT_EQ(s.GetString("pwd_d"), "secret2") << "a key in both files keeps both values";
  EXPECT_EQ(s.GetString("pwd_d", true), "secret3");
  EXPECT_FALSE((file("Setting") + file("SettingUser")).has("secret"));
  EXPECT_EQ(s.withoutAccounts().count(), 1);
  EXPECT_EQ(s.getUserHis()[0]->name, "天");
  EXPECT_EQ(s.getUserHis()[0]->pwd, "secret1");
  s.DelUser("天");
  EXPECT_EQ(restart().getUserHis().count(), 0);
}

TEST_F(Settings, StartEmptyFromADamagedFileAndKeepACopy) {
  put("Setting", R"({"音":"1)");
  EXPECT_EQ(restart().GetString("音"), "");
  std::string kept;
  EXPECT_TRUE(readWholeFile(platform::dataFolder() + "/save/Setting.data.damaged", kept));
}

}  // namespace

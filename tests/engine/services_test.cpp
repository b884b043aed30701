#include "engine/services.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "base/files.h"

namespace {

class ServicesTest : public testing::Test {
 protected:
  void SetUp() override {
    before_ = platform::dataFolder();
    folder_ = testing::TempDir() + "lumvael_services" + std::to_string(getpid());
    std::filesystem::remove_all(folder_);
    platform::setDataFolder(folder_);
  }
  void TearDown() override {
    finishWrites();
    platform::setDataFolder(before_);
    std::filesystem::remove_all(folder_);
  }
  // Forgets what was read, as a new run of the program does.
  void again() {
    platform::setDataFolder("/tmp");
    platform::storedValue("");
    platform::storedSecret("");
    platform::setDataFolder(folder_);
  }
  std::string file(const char* name) const {
    std::ifstream in(folder_ + "/" + name);
    std::stringstream all;
    all << in.rdbuf();
    return all.str();
  }
  std::string folder_;
  Text before_;
};

TEST_F(ServicesTest, ValuesOutliveTheProgram) {
  platform::storeValue("check_v", "7\n\"甲\"");
  platform::storeValue("gone", "x");
  platform::removeValue("gone");
  Text id = platform::deviceId();
  again();
  EXPECT_EQ(platform::storedValue("check_v"), "7\n\"甲\"");
  EXPECT_EQ(platform::storedValue("gone"), "");
  EXPECT_EQ(platform::deviceId(), id);
}

TEST_F(ServicesTest, SecretsCanOnlyBeReadByTheirUser) {
  platform::storeSecret("password", "清风明月");
  again();
  EXPECT_EQ(platform::storedSecret("password"), "清风明月");
  finishWrites();
  EXPECT_EQ(file("secrets.json").find("清风"), std::string::npos);
  struct stat info;
  for (const char* name : {"/key", "/secrets.json"}) {
    ASSERT_EQ(stat((folder_ + name).c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u) << name;
  }
  // With another key nothing can be read, and nothing breaks.
  std::ofstream(folder_ + "/key") << std::string(32, 'x');
  EXPECT_EQ(platform::storedSecret("password"), "");
}

TEST_F(ServicesTest, OpensOnlyWebPages) {
  for (const char* url : {"file:///etc/passwd", "javascript:alert(1)", "ftp://a", "-h", "",
                          "http://a b", "https://a\n"}) {
    EXPECT_FALSE(platform::openPage(url)) << url;
  }
}

}  // namespace

#include "base/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <future>

namespace {

struct Files : testing::Test {
  Files() { std::filesystem::create_directories(folder.str()); }
  ~Files() override {
    finishWrites();
    std::filesystem::remove_all(folder.str());
  }
  static std::string content(const Text& path) {
    std::string bytes;
    readWholeFile(path, bytes);
    return bytes;
  }
  // Holds up whatever is written in the background until `freed` is set.
  void keepBusy() {
    std::filesystem::create_directories((other + "/inside").str());
    writeWholeFile(other, "",
                   {.inBackground = true, .onLateFailure = [this] { freed.get_future().wait(); }});
  }
  std::promise<void> freed;
  const Text folder = testing::TempDir() + "files" + std::to_string(getpid());
  const Text save = folder + "/save", settings = folder + "/settings", other = folder + "/other";
};

// The disk is busy with one file while the others queue up.
TEST_F(Files, ASaveGoesAheadAndOnlyTheNewestOfAFileIsWritten) {
  std::string order;
  const auto write = [&](const Text& path, const char* bytes, bool isUrgent = false) {
    writeWholeFile(path, bytes, {.inBackground = true, .isUrgent = isUrgent});
    whenWritten(path, [&order, bytes] { order += bytes; });
  };
  keepBusy();
  write(settings, "a");
  write(settings, "b");
  write(save, "1", true);
  write(save, "2", true);
  EXPECT_EQ(content(save) + content(settings), "2b")
      << "a reader neither waits nor reads old bytes";
  EXPECT_TRUE(fileExists(save));
  EXPECT_FALSE(std::filesystem::exists(save.str()));
  freed.set_value();
  finishWrites();
  EXPECT_EQ(order, "2b");
  EXPECT_EQ(content(save) + content(settings), "2b");
}

TEST_F(Files, NothingThatWaitedReturnsAfterAWriteOrADeletion) {
  keepBusy();
  writeWholeFile(save, "old", {.inBackground = true});
  writeWholeFile(settings, "old", {.inBackground = true});
  writeWholeFile(save, "new");
  removeFile(settings);
  EXPECT_FALSE(fileExists(settings));
  freed.set_value();
  finishWrites();
  EXPECT_EQ(content(save), "new");
  const auto left = std::filesystem::directory_iterator(folder.str());
  EXPECT_EQ(std::distance(begin(left), end(left)), 2) << "the save and the other folder";
}

}  // namespace

#include "base/platform.h"

#include <filesystem>
#include <mutex>

#include "base/log.h"

namespace fs = std::filesystem;

extern const char* const assetsOfSources;  // written by the build

namespace {

std::recursive_mutex folderLock;
Text folder;

}  // namespace

namespace platform {

const Text& dataFolder() {
  std::lock_guard guard(folderLock);
  if (folder.empty()) {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    setDataFolder(data && *data ? Text(data) + "/lumvael"
                                : Text(home ? home : "/tmp") + "/.local/share/lumvael");
  }
  return folder;
}

void setDataFolder(const Text& f) {
  std::lock_guard guard(folderLock);
  folder = f;
  std::error_code fault;
  fs::create_directories(folder.str(), fault);
  if (fault) logError("can't make the folder " + folder.str() + ": " + fault.message());
}

Text assetsFolder() {
  // The folder of the sources, or the one beside an installed program.
  static const Text found = [] {
    if (fs::exists(assetsOfSources)) return Text(assetsOfSources);
    std::error_code fault;
    return Text((fs::read_symlink("/proc/self/exe", fault).parent_path() / "assets").string());
  }();
  return found;
}

}  // namespace platform

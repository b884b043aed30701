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

Text sourceAssetsFolder() { return assetsOfSources; }

Text assetsFolder() {
  // The folder beside a copied or installed program, else that of the sources, which may have been
  // moved since the program was built, or while it runs.
  std::error_code fault;
  const fs::path program = fs::read_symlink("/proc/self/exe", fault).parent_path();
  for (const fs::path& root : {program, program.parent_path().parent_path()}) {
    if (fs::exists(root / "assets/tables", fault)) return Text((root / "assets").string());
  }
  return assetsOfSources;
}

}  // namespace platform

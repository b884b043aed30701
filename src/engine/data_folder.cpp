#include "engine/data_folder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <fstream>
#include <regex>
#include <vector>

namespace fs = std::filesystem;

namespace {

// Written only into a folder that the game found empty.
constexpr char kFolderMark[] = "lumvael.txt";

// Whether the game writes a file at this path below its data folder.
bool isGameFile(const fs::path& relative) {
  static const std::regex names(
      R"((log\.txt(\.1)?|failed\.png|Share\.png|key|values\.json|secrets\.json|save/.*\.(data|bin)))"
      R"((\.damaged\d*)?((\.\d+)?\.new)?)");
  return std::regex_match(relative.generic_string(), names);
}

void deleteGameFiles(const fs::path& folder) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (!entry.is_directory() && isGameFile(entry.path().lexically_relative(folder))) {
      files.push_back(entry.path());
    }
  }
  for (const fs::path& file : files) fs::remove(file);
  fs::remove_all(folder / "server");  // the local server's own folder
}

}  // namespace

DataFolder::DataFolder(const fs::path& folder, bool fresh) {
  std::error_code fault;
  fs::create_directories(folder, fault);
  const bool isEmpty = fs::is_empty(folder, fault);
  if (fresh && !isEmpty && !fs::exists(folder / kFolderMark, fault)) {
    throw std::runtime_error(folder.string() +
                             " isn't a data folder of this game: nothing is deleted");
  }
  // The system releases the lock when the process ends, also after a crash.
  lock_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    close(lock_);
    throw DataFolderInUse();
  }
  if (isEmpty) std::ofstream(folder / kFolderMark) << "Saves and settings of Lumvael.\n";
  if (fresh) deleteGameFiles(folder);
}

DataFolder::~DataFolder() {
  if (lock_ >= 0) close(lock_);
}

fs::path DataFolder::makeTemporary() {
  std::string name = (fs::temp_directory_path() / "lumvael-XXXXXX").string();
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make a temporary folder");
  return name;
}

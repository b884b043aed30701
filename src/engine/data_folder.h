#pragma once
#include <filesystem>
#include <stdexcept>

// Thrown when another running game holds the data folder.
struct DataFolderInUse : std::runtime_error {
  DataFolderInUse() : runtime_error("The game is already running.") {}
};

// The folder of saves and settings, locked for this process for as long as the object lives.
class DataFolder {
 public:
  // Makes the folder when it is missing, and locks it. With `fresh` it deletes what earlier games
  // wrote there, and nothing else. Throws DataFolderInUse, or std::runtime_error when `fresh` is
  // asked of a folder that the game didn't begin.
  DataFolder(const std::filesystem::path& folder, bool fresh);
  ~DataFolder();
  DataFolder(const DataFolder&) = delete;
  DataFolder& operator=(const DataFolder&) = delete;

  // Makes a new, empty folder among the system's temporary files.
  static std::filesystem::path makeTemporary();

 private:
  int lock_ = -1;
};

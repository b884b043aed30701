#pragma once
#include <atomic>
#include <iosfwd>

#include "base/text.h"

// The text files of the save folder: saved games, settings, the editor's maps. A name is a path
// below that folder, without ".data"; names that lead out of it are refused with an error.
struct SaveFiles {
  static Text m_sDataPath;                            // the device's data folder
  static inline std::atomic<bool> hasFailed = false;  // the game's last save
  static constexpr const char* kFailure = "存档失败，请检查存储空间。";
  static void reportFailure();  // callable on any thread

  // The whole path of a file.
  static Text path(const Text& name, const char* ending = ".data");
  // Writes a file whole or not at all: a crash or a full disk leaves the old one.
  static void SaveToDisk4Compress(const Text& s, const Text& name, bool isCompress = false);
  // The file's text, or an empty one when there is no such file.
  static Text LoadData4CompressString(const Text& name, bool isCompress = false);
  // The same for a stream of bytes; its file ends in ".bin".
  static void SaveToDisk4Stream(std::istream& s, const Text& name);
  static bool isFileExists(const Text& name);
  static void DeleteOne(const Text& name);
};

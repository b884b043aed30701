#include "data/save_files.h"

#include <cstdio>
#include <filesystem>
#include <istream>
#include <iterator>

#include "base/error.h"
#include "base/files.h"
#include "core/compress.h"

namespace fs = std::filesystem;

Text SaveFiles::m_sDataPath;

Text SaveFiles::path(const Text& name, const char* ending) {
  fs::path inside(name.str());
  bool leaves = name.empty() || inside.is_absolute();
  for (const fs::path& part : inside) leaves = leaves || part == "..";
  if (leaves) throw GameError("no name for a saved file: " + name.str());
  return m_sDataPath + "/save/" + name + ending;
}

void SaveFiles::SaveToDisk4Compress(const Text& s, const Text& name, bool isCompress) {
  writeWholeFile(path(name), isCompress ? G_Fun::compressLZMA(s.str()) : s.str());
}

Text SaveFiles::LoadData4CompressString(const Text& name, bool isCompress) {
  std::string text;
  if (!readWholeFile(path(name), text)) return "";
  return isCompress ? G_Fun::decompressLZMA(text) : text;
}

void SaveFiles::SaveToDisk4Stream(std::istream& s, const Text& name) {
  writeWholeFile(path(name, ".bin"), std::string(std::istreambuf_iterator<char>(s), {}));
}

bool SaveFiles::isFileExists(const Text& name) { return fs::exists(path(name).str()); }

void SaveFiles::DeleteOne(const Text& name) { std::remove(path(name).c_str()); }

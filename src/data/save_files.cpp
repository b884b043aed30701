#include "data/save_files.h"

#include <filesystem>
#include <istream>
#include <iterator>

#include "base/error.h"
#include "base/files.h"
#include "core/compress.h"
#include "core/toast.h"

namespace fs = std::filesystem;

namespace {

void writeSaveFile(const Text& path, std::string_view bytes) {
  writeWholeFile(
      path, bytes,
      {.inBackground = true, .isUrgent = true, .onLateFailure = &SaveFiles::reportFailure});
}

}  // namespace

Text SaveFiles::m_sDataPath;

void SaveFiles::reportFailure() {
  hasFailed = true;
  showToast(kFailure);
}

Text SaveFiles::path(const Text& name, const char* ending) {
  fs::path inside(name.str());
  bool leaves = name.empty() || inside.is_absolute();
  for (const fs::path& part : inside) leaves = leaves || part == "..";
  if (leaves) throw GameError("no name for a saved file: " + name.str());
  return m_sDataPath + "/save/" + name + ending;
}

void SaveFiles::SaveToDisk4Compress(const Text& s, const Text& name, bool isCompress) {
  writeSaveFile(path(name), isCompress ? G_Fun::compressLZMA(s.str()) : s.str());
}

Text SaveFiles::LoadData4CompressString(const Text& name, bool isCompress) {
  std::string text;
  if (!readWholeFile(path(name), text)) return "";
  return isCompress ? G_Fun::decompressLZMA(text) : text;
}

void SaveFiles::SaveToDisk4Stream(std::istream& s, const Text& name) {
  writeSaveFile(path(name, ".bin"), std::string(std::istreambuf_iterator<char>(s), {}));
}

bool SaveFiles::isFileExists(const Text& name) { return fileExists(path(name)); }

void SaveFiles::DeleteOne(const Text& name) { removeFile(path(name)); }

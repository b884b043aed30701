#include "data/save_files.h"

#include <cstdio>
#include <filesystem>

#include "base/error.h"
#include "core/files.h"
#include "core/not_built.h"

namespace fs = std::filesystem;

Text SaveFiles::m_sDataPath;

Text SaveFiles::path(const Text& name) {
  fs::path inside(name.str());
  bool leaves = name.empty() || inside.is_absolute();
  for (const fs::path& part : inside) leaves = leaves || part == "..";
  if (leaves) throw GameError("no name for a saved file: " + name.str());
  return m_sDataPath + "/save/" + name + ".data";
}

void SaveFiles::SaveToDisk4Compress(const Text& s, const Text& name, bool isCompress) {
  if (isCompress) notBuilt("compressed saves");
  writeWholeFile(path(name), s);
}

Text SaveFiles::LoadData4CompressString(const Text& name, bool isCompress) {
  if (isCompress) notBuilt("compressed saves");
  std::string text;
  return readWholeFile(path(name), text) ? Text(std::move(text)) : Text("");
}

bool SaveFiles::isFileExists(const Text& name) { return fs::exists(path(name).str()); }

void SaveFiles::DeleteOne(const Text& name) { std::remove(path(name).c_str()); }

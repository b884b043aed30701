#include "data/game_data_load.h"

#include <algorithm>
#include <filesystem>

#include "base/files.h"
#include "base/platform.h"
#include "core/json_keys.h"
#include "core/kv.h"
#include "core/toast.h"

namespace fs = std::filesystem;

namespace {
List<Text> damaged = New;  // the program's
thread_local Text lastTable;
}  // namespace

GameDataLoad& GameDataLoad::GI() {
  static auto* one = new GameDataLoad;
  return *one;
}

// The keys keep this beginning when the folder is moved.
const Text& GameDataLoad::root() {
  static const Text path = platform::assetsFolder() + "/tables";
  return path;
}

void GameDataLoad::Again() {
  logInfo("Again");
  dicS.clear();
  for (const char* folder : {"1", "2", "3", "100", "Battle", "General"}) {
    if (KV::GI().m_bLoadRes) LoadBaseFile(folder);
    else LoadFile(folder);
  }
}

void GameDataLoad::LoadFile(const Text& folder) {
  const bool isEditing = KV::GI().isEditModeData;
  readFolder((isEditing ? platform::sourceAssetsFolder() : platform::assetsFolder()) + "/tables",
             folder);
}

void GameDataLoad::readFolder(const Text& tables, const Text& folder) {
  std::error_code error;
  std::vector<fs::path> files;
  for (const auto& entry : fs::directory_iterator((tables + "/" + folder).str(), error)) {
    if (entry.path().extension() == ".json") files.push_back(entry.path());
  }
  if (error) return logError("no tables in folder " + folder.str() + ": " + error.message());
  std::sort(files.begin(), files.end());
  const Text before = folder == "1" ? root() + "/" : root() + "/" + folder + "/";
  for (const fs::path& file : files) {
    std::string text;
    if (!readWholeFile(file.string(), text)) {
      logError("can't read table " + file.string());
      continue;
    }
    const Text name = "/" + Text(file.filename().string());
    if (const Text key = G_Fun::repeatedKey(text)) G_Fun::reportRow(folder + name, key, "repeated");
    dicS.add(before + Text(file.filename().string()), std::move(text));
  }
}

namespace G_Fun {

Text readFile(const Text& filePath, bool isAllowNull) {
  if (const Text* text = GameDataLoad::GI().getFileDicS().find(filePath)) return *text;
  if (!isAllowNull) logError("getFile Failed " + filePath.str());
  return nullptr;
}

Text tableText(const Text& name) {
  lastTable = name;
  return readFile(GameDataLoad::root() + name);
}

void loadGuarded(const char* what, void (*load)()) {
  lastTable = nullptr;
  try {
    load();
  } catch (...) {
    if (lastTable) reportTable(lastTable);
    else logCaught(std::string("start-up of ") + what);
  }
}

void reportTable(const Text& name) {
  logCaught("Load Error " + name.str());
  if (!damaged.has(name)) damaged.add(name);
}

void reportRow(const Text& name, const Text& row, const Text& fault) {
  logError(format("Load Error {0}, row {1}: {2}", name, row, fault));
  if (!damaged.has(name)) damaged.add(name);
}

}  // namespace G_Fun

List<Text> damagedTables() { return damaged; }

void showDamageToasts() {
  if (!damaged.empty()) showToast("部分数据文件已损坏，游戏内容可能不完整。");
  for (const DamagedFile& file : takeDamagedFiles()) {
    const Text what = file.path.has("/save/Setting") ? "设置文件" : "本机记录";
    showToast(what + (file.isCopyKept ? "已损坏，已保留副本。" : "无法读取，本次改动不会保存。"));
  }
}

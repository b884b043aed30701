/*
 * Loads and saves the edited map's tables as JSON files, whose names come from `m_oLastID`; that
 * id must be right before a load or a save. The loaders share one reader, which treats a damaged
 * file as a missing one after putting it aside. Each save writes a whole table.
 */
#include "editor/rules/edit_files.h"

#include "base/files.h"
#include "base/log.h"
#include "base/type_of.h"
#include "core/json.h"
#include "core/session.h"
#include "core/toast.h"
#include "data/save_files.h"

namespace {

// The table "place_pos" of map 3 is in "100/config_place_pos_100_3.json".
Text editFileName(const char* table, int id) {
  return format("100/config_{0}_100_{1}.json", table, id);
}

template <class Table>
Table parseEditFile(const Text& name) {
  std::string text;
  if (!readWholeFile(SaveFiles::path(name), text)) throw GameError("it can't be opened");
  const Table table = G_Fun::getObFromJosn<Table>(text, name);
  for (const auto& [key, entry] : table) {
    // Users of the tables, such as `conditionsOf`, follow the entries without a check, so one null
    // entry condemns the file.
    if (!entry) throw GameError("the entry " + key.str() + " is null");
  }
  return table;
}

void putEditFileAside(const Text& name) {
  // The original may go only once a copy is kept, or the designer's work would be lost.
  if (!keepDamagedFile(SaveFiles::path(name))) {
    return showToast("地图文件无法读取或备份，原文件未作改动。");
  }
  SaveFiles::DeleteOne(name);
  showToast("地图文件已损坏，已另存为 .damaged 文件。");
}

template <class Table>
Table readEditFile(const Text& name) {
  try {
    if (SaveFiles::isFileExists(name)) {
      // An empty result isn't a fault: it falls through to the same return as a missing file.
      if (const Table table = parseEditFile<Table>(name)) return table;
    }
  } catch (const std::exception& fault) {
    logWarning("the edit file " + name.str() + ": " + fault.what());
    putEditFileAside(name);
  }
  // The designer's own part has no tables to fall back on.
  return Session::m_uChapterPart == EditFiles::kOwnMap ? Table(New) : Table();
}

}  // namespace

Text EditFiles::getMapFile() { return editFileName("place_pos", m_oSettting->m_oLastID); }
Text EditFiles::getPersonPosFile() { return editFileName("character_pos", m_oSettting->m_oLastID); }
Text EditFiles::getMCA_File() { return editFileName("character_action", m_oSettting->m_oLastID); }

bool EditFiles::isHaveFile(int id) {
  return SaveFiles::isFileExists(editFileName("place_pos", id));
}

PlaceDic EditFiles::LoadMap() { return readEditFile<PlaceDic>(getMapFile()); }
PositionDic EditFiles::LoadPos() { return readEditFile<PositionDic>(getPersonPosFile()); }
NodeDic EditFiles::LoadMCA() { return readEditFile<NodeDic>(getMCA_File()); }

void EditFiles::SaveMap(const PlaceDic& places) {
  const Text json = G_Fun::getObToJosn(places, 1);
  SaveFiles::SaveToDisk4Compress(json, getMapFile());
  // A save that throws never gets here, so the log shows only finished ones.
  logDebug("SaveMap " + json);
}

void EditFiles::SavePos(const PositionDic& positions) {
  SaveFiles::SaveToDisk4Compress(G_Fun::getObToJosn(positions, 1), getPersonPosFile());
}

void EditFiles::writeMCA(const NodeDic& nodes) {
  SaveFiles::SaveToDisk4Compress(G_Fun::getObToJosn(nodes, 1), getMCA_File());
}

#include "data/save_data.h"

#include <algorithm>

#include "base/files.h"
#include "base/log.h"
#include "core/compress.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/repair.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/game_hooks.h"
#include "editor/rules/edit_files.h"

namespace {

const char* const kAutoSlot = "qox_save01";

// Reports a saved game that can't be read; a new one takes its place.
Ptr<SaveData> unreadable() {
  logCaught("Load Error ");
  return New;
}

Ptr<SaveData> readGame(const Text& s, const Text& slot) {
  Ptr<SaveData> sd = G_Fun::getObFromJosn<SaveData>(s, slot);
  if (!sd) throw GameError("the saved game " + slot.str() + " is empty");
  return sd;
}

constexpr int kLastYear = 9999, kHighestGoodsLevel = 999, kHighestCount = 1'000'000'000;

// Throws unless the game has what every written save has.
void checkPlayed(const SaveData& sd) {
  if (!sd.m_oPlayer) throw GameError("the saved game has no player");
  if (sd.m_uYear < 1 || sd.m_uYear > kLastYear || sd.m_uMonth < 1 || sd.m_uMonth > 12 ||
      sd.m_uDay < 1 || sd.m_uDay > 30) {
    throw GameError(
        format("the saved game has the date {0}-{1}-{2}", sd.m_uYear, sd.m_uMonth, sd.m_uDay)
            .str());
  }
}

// Clamps the numbers of a record that the rules multiply or add to; true when one was changed.
bool clampSavedNumbers(Record& record) {
  bool isChanged = false;
  const auto clamp = [&](int& number, int highest) {
    isChanged |= number < 0 || number > highest;
    number = std::clamp(number, 0, highest);
  };
  if (auto* art = dynamic_cast<PDWuGongData*>(&record)) {
    clamp(art->lsLV, PDWuGongData::kHighestLevel);
    clamp(art->exp, kHighestCount);
  } else if (auto* goods = dynamic_cast<GoodsInfoData*>(&record)) {
    clamp(goods->lv, kHighestGoodsLevel);
  } else if (auto* game = dynamic_cast<SaveData*>(&record)) {
    clamp(game->turn_day_end, kHighestCount);
  }
  return isChanged;
}

// The next day end would overwrite the file: keeps a copy, and tells the player what happened.
void keepSlot(const Text& slot, const char* toastWhenKept) {
  const bool isKept = keepDamagedFile(SaveData::path(slot));
  showToast(isKept ? toastWhenKept : "存档无法读取或备份，原文件未作改动。");
}

void setCalendar(const SaveData& sd) {
  TimeManage::GI().SetTime(sd.m_uYear, sd.m_uMonth, sd.m_uDay);
}

}  // namespace

void SaveData::Save(bool b, const Text& fileName) {
  const TimeData& date = *TimeManage::GI().getTimeD();
  m_uYear = date.GetY();
  m_uMonth = date.GetM();
  m_uDay = date.GetD();
  if (!b || !Session::isStory()) return;  // the server keeps the online world's saves
  sd_type = SaveDataE::JuQing;
  const Text slot = fileName ? fileName : kAutoSlot;
  SaveToDisk4Compress(G_Fun::getObToJosn(*this, 1), slot);
  whenWritten(path(slot), [] { logInfo("Saved Game"); });
}

Ptr<SaveData> SaveData::Load(const Text& name) {
  if (!KV::GI().bIsLoadData) return New;
  Text slot = name ? name : kAutoSlot;
  if (!isFileExists(slot)) {
    logInfo("Load Error there is no saved game " + slot);
    return New;
  }
  try {
    Ptr<SaveData> sd = readGame(LoadData4CompressString(slot), slot);
    checkPlayed(*sd);
    if (repairRecord(*sd, clampSavedNumbers) > 0) keepSlot(slot, "存档有损，已修复并保留副本。");
    setCalendar(*sd);
    return sd;
  } catch (...) {
    keepSlot(slot, "存档已损坏，已保留副本。");
    return unreadable();
  }
}

bool SaveData::isSlotProtected() { return isFileProtected(path(kAutoSlot)); }

Ptr<SaveData> SaveData::replacedBy(const Text& name) {
  if (!isFileExists(kAutoSlot) ||
      LoadData4CompressString(name) == LoadData4CompressString(kAutoSlot)) {
    return nullptr;
  }
  const Ptr<SaveData> present = Load();
  return present->m_oPlayer ? present : nullptr;
}

Ptr<SaveData> SaveData::LoadByString(const Text& s) {
  try {
    Ptr<SaveData> sd = G_Fun::getObFromJosn<SaveData>(s);
    if (!sd || (sd->m_uYear == -1 && sd->m_uMonth == -1 && sd->m_uDay == -1)) return New;
    setCalendar(*sd);
    return sd;
  } catch (...) {
    return unreadable();
  }
}

Ptr<SaveData> SaveData::readSlot(const Text& name, bool isCompress) {
  try {
    return readGame(LoadData4CompressString(name, isCompress), name);
  } catch (...) {
    return unreadable();
  }
}

Ptr<SaveData> SaveData::LoadData4Byte(const Text& name) {
  try {
    std::string bytes;
    if (!readWholeFile(path(name, ".bin"), bytes)) throw GameError("no saved game " + name.str());
    return readGame(G_Fun::decompressLZMA(bytes), name);
  } catch (...) {
    return unreadable();
  }
}

List<Ptr<SD_TitleC>> SaveData::getTitleList() {
  List<Ptr<SD_TitleC>> list = New;
  auto add = [&](const char* title, const char* slot) {
    if (!isFileExists(slot)) return;
    Ptr<SD_TitleC> line = New;
    line->title = title;
    line->path = slot;
    list.add(line);
  };
  add("自动存档", kAutoSlot);
  add("第一章结束", "jq_save01");
  add("第二章结束", "jq_save02");
  return list;
}

void SaveData::AddFuBenCondi(const Text& s) {
  logInfo("AddFuBenCondi " + s);
  if (!m_listFuBenCondi.has(s)) m_listFuBenCondi.add(s);
}

List<Text> SaveData::getFuBenCondi() const {
  for (const Text& s : m_listFuBenCondi) logDebug("getFuBenCondi " + s);
  List<Text> conditions = m_listFuBenCondi.copy();
  if (KV::GI().isEditMode) conditions.addAll(EditFiles::getSetting()->m_oCondiList);
  return conditions;
}

Ptr<SaveData> SaveData::LoadData4Compress(const Text& name, Dic<Text, Ptr<M_PData>>& dic,
                                          bool isCompress) {
  Ptr<SaveData> sd = readSlot(name, isCompress);
  dic = sd->m_dicPD;
  const bool isNew = sd->m_uYear == -1;
  gameHooks::setPlanDate(isNew ? 1 : sd->m_uYear, isNew ? 1 : sd->m_uMonth, isNew ? 1 : sd->m_uDay);
  return sd;
}

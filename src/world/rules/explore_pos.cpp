#include "world/rules/explore_pos.h"

#include "base/log.h"
#include "core/cell_key.h"
#include "core/kv.h"
#include "core/list_tools.h"
#include "core/online_parts.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "editor/rules/edit_files.h"
#include "persons/rules/manage_person.h"
#include "world/rules/map_additions.h"
#include "world/rules/placement.h"

namespace {

bool readPlace(const List<int>& from, Vec2& to, const Text& id) {
  if (!from) return false;
  if (from.count() < 2) {
    logError("the position of " + id.str() + " needs two numbers");
    return false;
  }
  to = {float(from[0]), float(from[1])};
  return true;
}

}  // namespace

void ExplorePosC_One_D::init() {
  if (readPlace(pos, m_vPos, id)) readPlace(stopToPos, m_vStopToPos, id);
  if (ShowCondiK && !G_Fun::CompareListNum(ShowCondiK, ShowCondiV)) {
    logError("ShowCondiK.Count != ShowCondiV.Count " + id.str());
  }
  if (UnShowCondiK && !G_Fun::CompareListNum(UnShowCondiK, UnShowCondiV)) {
    logError("UnShowCondiK.Count != UnShowCondiV.Count " + id.str());
  }
}

void ExplorePosC_One_D::SetPos(Vec2 v) {
  m_vPos = v;
  pos = {toInt(v.x), toInt(v.y)};
}

bool ExplorePosC_One_D::isCondi(const List<Text>& K, const List<int>& V) const {
  for (int i = 0; i < K.count(); ++i) {
    const Text& k = K[i];
    if (k == "好友度") {
      // One without its value was reported and counts for nothing.
      if (i < V.count() && ManageSave::GI()->getFriend(name) < V[i]) return false;
    } else if (k.has("副本_")) {
      if (!ManageSave::GI()->SD->getFuBenCondi().has(k)) return false;
    }
  }
  return true;
}

Ptr<ExplorePosC_D> ExplorePosC_D::CloneData() const {
  Ptr<ExplorePosC_D> table = New;
  table->data = data.copy();
  table->TimeData = TimeData.copy();
  return table;
}

Ptr<ExplorePosC_D> ExplorePosDataManage::loadData(const Text& fileName, bool isInit) {
  const int map = CellKey::getMapNumber(fileName);
  Ptr<ExplorePosC_D> table;
  if (Ptr<GenMapSaveGo> made = SentMaps::GetGenMap(toText(map))) {
    table = made->exp_d;
    if (isInit) m_oData = table;
    initD(table);
    return table;
  }
  if (map == 62 && !Session::isStory()) {
    if (isInit) m_oData = m_oHuanJingD;
    return m_oHuanJingD;
  }
  if (const PositionDic edited = KV::GI().isEditMode ? EditFiles::LoadPos() : nullptr) {
    table = New;
    table->data = edited;
  } else {
    table = loadData4D(fileName);
  }
  // Only the present map takes these: others are read to count who is there.
  if (isInit) {
    m_oData = table;
    init_data.clear();
    for (const auto& [id, entry] : table->data) init_data.set(id, entry);
    if (Session::m_uNowChapter == 2 && Session::m_uChapterPart == 2) {
      for (const auto& [cell, entry] : FactionAttacks::dicShiLiAtkPos)
        table->data.set(entry->id, entry);
    }
  }
  init4FreeMap(table);
  initD(table);
  return table;
}

Ptr<ExplorePosC_D> ExplorePosDataManage::loadData4D(const Text& fileName) {
  return G_Fun::loadTable<ExplorePosC_D>("/" + fileName);
}

void ExplorePosDataManage::initD(const Ptr<ExplorePosC_D>& table) {
  if (!table->TimeData.empty()) return;
  for (const auto& [id, entry] : table->data) {
    if (entry->name == "player") entry->name = Session::m_sNickName;
    G_Fun::addToListDic(entry, entry->name, table->TimeData);
    entry->init();
  }
}

void ExplorePosDataManage::setHuanJingD(const Ptr<ExplorePosC_D>& table) {
  initD(table);
  m_oHuanJingD = table;
}

void ExplorePosDataManage::init4FreeMap(const Ptr<ExplorePosC_D>& table) {
  const int part = Session::m_uChapterPart;
  if (Session::isStory() || !onlinePart::isHome(part)) return;
  const ManageSave& saves = *ManageSave::GI();
  for (const Ptr<PD_SD>& wife : saves.getPDByE(PD_SD_E::PD_Wife, false)) {
    AddOne(wife->n, table, 0, part == onlinePart::kFamilySeat ? 2 : -4);
  }
  int idx = 0;
  for (const Ptr<PD_SD>& son : saves.getPDByE(PD_SD_E::PD_Son, false)) {
    if (son->isChengNian) continue;
    const Vec2 at = getSonPos(idx++);
    AddOne(son->n, table, toInt(at.x), toInt(at.y));
  }
  if (part != onlinePart::kFamilySeat) return;
  for (const Text& name : DW_Data) AddOne(name, table, 0, -2);
}

void ExplorePosDataManage::AddOne(const Text& name, const Ptr<ExplorePosC_D>& table, int x, int y) {
  Ptr<ExplorePosC_One_D> entry = New;
  entry->id = toText(table->data.count() + 100000000);
  entry->name = name;
  entry->pos = {x, y};
  entry->isRemove = true;
  table->data.set(entry->id, entry);
}

Vec2 ExplorePosDataManage::getSonPos(int idx) {
  if (idx >= 6) return {0, 0};
  constexpr Vec2 kPlaces[2][3] = {{{0, 3}, {1, 2}, {-1, 2}}, {{0, -5}, {1, -4}, {-1, -4}}};
  return kPlaces[Session::m_uChapterPart == onlinePart::kFamilySeat ? 0 : 1][idx / 2];
}

Ptr<ExplorePosC_One_D> ExplorePosDataManage::getDById(const Text& id) const {
  return m_oData ? m_oData->data.get(id) : nullptr;
}

void ExplorePosDataManage::RunPosD(const Text& id, bool isFlush) {
  if (KV::GI().isTest) return;
  if (id != "-1") {
    const Ptr<ExplorePosC_One_D> entry = getDById(id);
    if (!entry) return logError("RunPosTo 为空！！ 运行 ID = " + id.str());
    logInfo("RunPosD " + id.str());
    const Ptr<M_PData>& player = ManagePerson::GI()->m_oPlayerPD;
    if (Session::m_uNowChapter == 1 && player && entry->name == player->getName()) {
      gameHooks::movePlayer(entry->m_vPos);
    }
    markEntryRun(*entry);
  }
  if (isFlush) Flush();
}

void ExplorePosDataManage::Flush() { gameHooks::showPersonsAgain(); }

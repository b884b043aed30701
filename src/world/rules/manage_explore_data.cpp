#include "world/rules/manage_explore_data.h"

#include "core/cell_key.h"
#include "core/kv.h"
#include "core/session.h"
#include "data/game_data_load.h"
#include "editor/rules/edit_files.h"
#include "world/rules/map_additions.h"

Ptr<ExplorePlacePos_D> ManageExploreData::loadPlaceData(const Text& fileName) {
  const int map = CellKey::getMapNumber(fileName);
  EditFiles::shownID.reset();
  if (Ptr<GenMapSaveGo> made = SentMaps::GetGenMap(toText(map))) {
    made->place_d->pos_data.clear();
    initD(made->place_d);
    return made->place_d;
  }
  if (map == 62 && !Session::isStory()) return m_oHuanJingD;
  if (KV::GI().isEditMode) {
    EditFiles::shownID = EditFiles::getSetting()->m_oLastID;
    if (const PlaceDic edited = EditFiles::LoadMap()) {
      const Ptr<ExplorePlacePos_D> table = New;
      table->pos_data = edited;
      return table;
    }
  }
  Ptr<ExplorePlacePos_D> table = loadPlaceData4D(fileName);
  initD(table);
  return table;
}

Ptr<ExplorePlacePos_D> ManageExploreData::loadPlaceData4D(const Text& fileName) {
  return G_Fun::loadTable<ExplorePlacePos_D>("/" + fileName);
}

void ManageExploreData::initD(const Ptr<ExplorePlacePos_D>& table) {
  for (const auto& [id, row] : table->data) {
    try {
      row->init();
    } catch (...) {
      logCaught("the row " + id.str() + " of a map");
    }
    for (const Ptr<ExploreOne_D>& place : row->getList()) {
      try {
        place->init();
      } catch (...) {
        logCaught("the place " + place->name.str());
        continue;
      }
      const Text key = CellKey::getPosS(place->m_vPos);
      if (!table->pos_data.tryAdd(key, place)) logError("two places at " + key.str());
    }
  }
}

void ManageExploreData::setHuanJingD(const Ptr<ExplorePlacePos_D>& table,
                                     const Ptr<F_HJ_Pos>& grid) {
  initD(table);
  m_oHuanJingD = table;
  m_oHJ_PosD = grid;
}

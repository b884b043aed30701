// Trials whose maps are drawn anew for every run: the mazes, and the daily walk among mortals.
#include <map>
#include <utility>
#include <vector>

#include "base/type_of.h"
#include "core/cell_key.h"
#include "core/copy.h"
#include "core/random.h"
#include "core/tools.h"
#include "server/abode/abode.h"
#include "server/frame/reserved_names.h"
#include "server/trials/trials.h"
#include "world/rules/manage_explore_data.h"

namespace server::trials {

// One map of the walk.
struct WalkStage : Record {
  Text id;
  List<Text> places;           // the first lies at (0, 0)
  Ptr<GenMapSaveGo> fixtures;  // who is always there, and the ways to the other maps
  FIELDS(WalkStage, id, places, fixtures)
};

// assets/server/walk.json. A traveller is a piece of a map: his record, position and nodes, and in
// `pd_list` his values if he can be invited. Whoever has no cell gets one by chance.
struct WalkTable : Record {
  List<Ptr<WalkStage>> stages;
  List<Ptr<GenMapSaveGo>> travellers;
  int travellersPerStage = 0;
  FIELDS(WalkTable, stages, travellers, travellersPerStage)
};

namespace {

using TrialCell = std::pair<int, int>;
constexpr TrialCell kFirstCell{0, 0};
constexpr int kWidestColumn = 5;

std::vector<TrialCell> cellsAround(TrialCell cell) {
  const auto [x, y] = cell;
  return {{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}};
}

template <class T>
T takeAnyOf(std::vector<T>& pool) {
  std::swap(pool[chance::next(0, int(pool.size()))], pool.back());
  T taken = pool.back();
  pool.pop_back();
  return taken;
}

void putPlace(ExplorePlacePos_D& table, TrialCell cell, const Text& text) {
  const Text y = toText(cell.second);
  table.data.tryAdd(y, make<ExplorePlacePosOne_D>());
  table.data[y]->id = y;
  table.data[y]->setX(cell.first, text);
}

using MazePlaces = std::map<TrialCell, Ptr<ExploreOne_D>>;

// The places of a written map, without the ways between them.
MazePlaces unjoinedPlacesOf(int part) {
  MazePlaces places;
  const auto table =
      ManageExploreData::loadPlaceData4D(CellKey::getChapterS("config_place_pos", 100, part));
  for (const auto& [y, row] : table->data) {
    for (int x = -kWidestColumn; x <= kWidestColumn; ++x) {
      const Text text = row->getX(x);
      if (text.empty()) continue;
      const Ptr<ExploreOne_D> place = ExploreOne_D::getFromD(text);
      place->m_oEOD_To = New;
      places[{x, G_Fun::String2Int(y)}] = place;
    }
  }
  return places;
}

// Joins the places to a tree by a depth-first walk, and returns the cell farthest from the start.
TrialCell carveMaze(MazePlaces& places) {
  const auto join = [&](TrialCell from, TrialCell to) {
    places[from]->m_oEOD_To->list.add(CellKey::getPosS(to.first, to.second));
  };
  std::vector<TrialCell> way = {kFirstCell};
  TrialCell farthest = kFirstCell;
  size_t longest = 0;
  while (!way.empty()) {
    const TrialCell here = way.back();
    if (way.size() > longest) {
      longest = way.size();
      farthest = here;
    }
    std::vector<TrialCell> open = cellsAround(here);
    std::erase_if(open, [&](TrialCell cell) {
      return !places.contains(cell) || !places[cell]->m_oEOD_To->list.empty();
    });
    if (open.empty()) {
      way.pop_back();
      continue;
    }
    way.push_back(takeAnyOf(open));
    join(here, way.back());
    join(way.back(), here);
  }
  return farthest;
}

// A maze keeps the places and nodes of its written map. Who doesn't stand at the start goes to the
// far end.
void beginMaze(Call& c, Run& run) {
  const FuBenOne_D& row = rowOf(run.id);
  admitByRow(c, row);
  MazePlaces places = unjoinedPlacesOf(row.CPart);
  const TrialCell end = carveMaze(places);
  const Ptr<GenMapSaveGo> map = New;
  map->fb_id = row.CPart;
  map->dic_fb = New;
  map->dic_fb.set(row.id, row.Clone());
  map->place_d = New;
  for (const auto& [cell, place] : places) {
    putPlace(*map->place_d, cell, ExploreOne_D::getS_FromD(place));
  }
  map->exp_d = ExplorePosDataManage::loadData4D(
      CellKey::getChapterS("config_character_pos", 100, row.CPart));
  for (const auto& [id, entry] : map->exp_d->data) {
    if (entry->pos.get(0) != 0 || entry->pos.get(1) != 0) entry->pos = {end.first, end.second};
  }
  run.maps.set(run.id, map);
}

bool isMazeTrial(const Text& id) {
  const Ptr<FuBenOne_D> row = FuBenD_Ma::GI()->getD4ID(id);
  return row && row->isRandMap4MG;
}

const WalkTable& walkTable() { return numbers<WalkTable>("walk"); }

// Lays the places out so that each touches an earlier one. Returns their cells but the first.
std::vector<TrialCell> growPlaces(ExplorePlacePos_D& table, const List<Text>& texts) {
  std::vector<TrialCell> laid, edge = {kFirstCell};
  std::map<TrialCell, bool> seen = {{kFirstCell, true}};
  for (const Text& text : texts) {
    laid.push_back(takeAnyOf(edge));
    putPlace(table, laid.back(), text);
    for (const TrialCell& cell : cellsAround(laid.back())) {
      if (seen.emplace(cell, true).second) edge.push_back(cell);
    }
  }
  laid.erase(laid.begin());
  return laid;
}

// Their sheets show what they would be worth to the cave abode.
void addInvitablePersons(GenMapSaveGo& map, const M_PDataList& persons) {
  if (!map.pd_list) map.pd_list = New;
  for (const auto& [id, person] : persons.data) {
    person->initFromData();
    person->m_o_SL_D = abode::abilitiesFor(person->getName());
    map.pd_list->data.set(id, person);
  }
}

bool hasJoinedPlayer(Seat& seat, const GenMapSaveGo& traveller) {
  for (const auto& [id, one] : traveller.cod->data) {
    if (seat.save().m_dicPD_SD.has(one->name)) return true;
  }
  return false;
}

Ptr<GenMapSaveGo> drawWalkStage(const WalkStage& stage, std::vector<Ptr<GenMapSaveGo>>& waiting) {
  const Ptr<GenMapSaveGo> map = G_Fun::DeepCopy(stage.fixtures);
  map->fb_id = G_Fun::String2Int(stage.id);
  for (int i = 0; i < walkTable().travellersPerStage && !waiting.empty(); ++i) {
    const Ptr<GenMapSaveGo> traveller = G_Fun::DeepCopy(takeAnyOf(waiting));
    for (const auto& [id, one] : traveller->cod->data) map->cod->data.set(id, one);
    for (const auto& [id, one] : traveller->exp_d->data) map->exp_d->data.set(id, one);
    for (const auto& [id, one] : traveller->mca_d->data) map->mca_d->data.set(id, one);
    if (traveller->pd_list) addInvitablePersons(*map, *traveller->pd_list);
  }
  map->place_d = New;
  const std::vector<TrialCell> cells = growPlaces(*map->place_d, stage.places);
  std::vector<TrialCell> vacant;
  for (const auto& [id, entry] : map->exp_d->data) {
    if (entry->pos) continue;
    if (vacant.empty()) vacant = cells;
    const TrialCell cell = takeAnyOf(vacant);
    entry->pos = {cell.first, cell.second};
  }
  return map;
}

void beginWalk(Call& c, Run& run) {
  admitByRow(c, rowOf(run.id));
  std::vector<Ptr<GenMapSaveGo>> waiting;
  for (const Ptr<GenMapSaveGo>& traveller : walkTable().travellers) {
    if (!hasJoinedPlayer(c, *traveller)) waiting.push_back(traveller);
  }
  for (const Ptr<WalkStage>& stage : walkTable().stages) {
    run.maps.set(stage->id, drawWalkStage(*stage, waiting));
  }
}

void reserveNamesOf(const GenMapSaveGo& map, std::set<Text>& names) {
  if (!map.cod) return;
  for (const auto& [id, one] : map.cod->data) names.insert(one->name);
}

const Feature kGeneratedTrials("trials by chance", [] {
  hooks::reserveNames.add([](std::set<Text>& names) {
    for (const Ptr<WalkStage>& stage : walkTable().stages) reserveNamesOf(*stage->fixtures, names);
    for (const Ptr<GenMapSaveGo>& one : walkTable().travellers) reserveNamesOf(*one, names);
  });
  addKind({.name = "maze", .owns = isMazeTrial, .begin = beginMaze});
  addKind({.name = kWalk,
           .owns = [](const Text& id) { return id == walkTable().stages[0]->id; },
           .begin = beginWalk});
});

}  // namespace
}  // namespace server::trials

// One save and rebuild of an edited map with 200 places and 1,000 nodes.
#include <benchmark/benchmark.h>

#include "bench_game.h"
#include "core/cell_key.h"
#include "core/kv.h"
#include "editor/em_control.h"
#include "engine/scene.h"
#include "world/explore_manage.h"

namespace {

void EditorSaveAndRebuild(benchmark::State& state) {
  enterStory();
  KV::GI().isEditMode = true;
  PlaceDic places = New;
  mapEdits::PersonTables tables{New, New, EditFiles::getSetting()->m_oCondiList};
  for (int i = 0; i < 200; ++i) {
    const Vec2 cell{float(i % 20), float(i / 20 - 8)};
    places.set(CellKey::getPosS(cell), mapEdits::newPlace(cell));
    const Text name = Text("路人") + i;
    mapEdits::placePersons(tables, nullptr, {name}, {"一"}, cell);
    mapEdits::setActions(tables.nodes, *tables.nodes[name + "_一"], {"问", "给", "打", "走"});
  }
  for (auto _ : state) {
    EditFiles::SaveMap(places);
    EditFiles::SavePos(tables.positions);
    EditFiles::writeMCA(tables.nodes);
    EM_Control::FlushMap();
    Scene::GI().step(1 / 60.f);
  }
  if (ExploreManage::GI()->getKuang().count() != 200 || tables.nodes.count() != 1000) {
    state.SkipWithError("another map was built");
  }
  KV::GI().isEditMode = false;
  EditFiles::m_oSettting = New;
}
BENCHMARK(EditorSaveAndRebuild)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

// One refresh of the panel of a person who knows 300 arts.
#include <benchmark/benchmark.h>

#include "bench_game.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"

namespace {

void PanelWith300Arts(benchmark::State& state) {
  enterStory();
  // The tables hold fewer arts, so some stand in the bag more than once.
  for (int known = 0; known < 300;) {
    for (const auto& [id, art] : ManageWuGong::GI()->getAllDicByID()) {
      const auto e = ME::ManageExplains::GI()->getExplainByName(art->m_sName);
      if (!e || known == 300) continue;
      if (!player().m_dicPD_BagWG.has(e->type)) player().m_dicPD_BagWG.set(e->type, New);
      player().m_dicPD_BagWG[e->type].add(make<PDWuGongData>(e->name, 1, art->fA_ID, -1));
      ++known;
    }
  }
  BattleStateMenu* panel = ShowPD_FT_Win(nullptr, nullptr);
  panel->FlushType("切换功法", false);
  for (auto _ : state) {
    panel->Flush();
    panel->FlushWG();
    BattleStateMenuWG::GI()->FlushSetWG();
  }
}
BENCHMARK(PanelWith300Arts)->Unit(benchmark::kMillisecond);

}  // namespace

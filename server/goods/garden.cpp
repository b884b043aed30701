// The herb garden of the upper world: each player has his own plots on its cells.
#include <algorithm>

#include "base/type_of.h"
#include "core/cell_key.h"
#include "core/random.h"
#include "craft/rules/plot_growth.h"
#include "data/manage_explains.h"
#include "net/protocol/gather_messages.h"
#include "server/accounts/cards.h"
#include "server/accounts/entry.h"
#include "server/call.h"
#include "server/goods/bag.h"
#include "world/rules/explore_pos.h"

namespace server {
namespace {

// A cell has an entry just while something grows on it. Planting sets the key and harvesting
// removes it, so a missing key is what marks a cell as free.
struct GardenPlots : Record {
  Dic<Text, Ptr<ZZ_C>> plots = New;  // by cell key
  FIELDS(GardenPlots, plots)
};

struct GardenCell {
  int x, y;
  Text key() const { return CellKey::getPosS(x, y); }
};

// The cells of the upper world's map that have soil.
const std::vector<GardenCell>& gardenCells() {
  // The table is read on the first call and the list is shared by all later ones, so callers that
  // reorder it must work on a copy.
  static const std::vector<GardenCell> cells = [] {
    std::vector<GardenCell> found;
    const auto table = ExplorePosDataManage::loadData4D("100/config_character_pos_100_4.json");
    for (const auto& [id, entry] : table->data) {
      if (entry->cp_tag == "土壤") found.push_back({entry->pos[0], entry->pos[1]});
    }
    return found;
  }();
  return cells;
}

// His plots, as they are now.
Dic<Text, Ptr<ZZ_C>>& gardenOf(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS || c.position().part != kUpperWorld)
    refuse("只能在药圃中种植");
  auto& plots = c.record<GardenPlots>().plots;
  // Growth is worked out on access, not by a timer. Code that reads plots should come through
  // here, or it sees them as they were at the last visit.
  for (const auto& [key, plot] : plots) plotGrowth::catchUpOnline(*plot, now());
  return plots;
}

WS_ZZ_TuRangRC lookAtSoil(Call& c, const WS_ZZ_TuRangC& ask) {
  WS_ZZ_TuRangRC reply;
  reply.zz_c = gardenOf(c).get(CellKey::getPosS(ask.x, ask.y));
  reply.nowT = now();
  return reply;
}

// The free cells, the one where he stands first. Refuses when he doesn't stand in the garden.
std::vector<GardenCell> freeGardenCells(Call& c, int x, int y) {
  std::vector<GardenCell> cells = gardenCells();
  const auto own = std::ranges::find(cells, CellKey::getPosS(x, y), &GardenCell::key);
  if (own == cells.end()) refuse("只能在药圃中种植");
  // The swap comes before the erasure, which keeps the order of the rest. If his own cell is
  // already planted it drops out, and another free cell leads the list.
  std::iter_swap(cells.begin(), own);
  const auto& plots = gardenOf(c);
  std::erase_if(cells, [&](const GardenCell& cell) { return plots.has(cell.key()); });
  return cells;
}

WS_ZZ_PlantRC plantSeeds(Call& c, const WS_ZZ_PlantC& ask) {
  const std::vector<GardenCell> cells = freeGardenCells(c, ask.x, ask.y);
  if (cells.empty()) refuse("药圃已经种满了。");
  if (!ask.n || bag::held(c, ask.n).e->type != "种子") refuse("没有该物品");
  WS_ZZ_PlantRC reply;
  reply.isPre = ask.isPre;
  reply.canZZ_Num = int(cells.size());
  // A preliminary request just learns how many cells are free. Seeds and action points are touched
  // below this line.
  if (ask.isPre) return reply;

  // The number of free cells is the upper limit, which keeps the index in the loop within the
  // list: with 7 free cells, 1 to 7 seeds pass.
  const int count = bag::checkedCount(ask.zz_num, reply.canZZ_Num);
  c.take(ask.n, count);
  // One point pays for the whole batch, however many seeds go in.
  c.takeActionPoints(1);
  for (int i = 0; i < count; ++i) {
    const GardenCell& cell = cells[size_t(i)];
    gardenOf(c).set(cell.key(), plotGrowth::plant(ask.n, cell.x, cell.y, now()));
  }
  reply.canZZ_Num -= count;
  c.report("种植", count, ask.n);
  return reply;
}

// Returns the number of herbs.
int harvestPlot(Call& c, Ptr<ZZ_C> plot) {
  // The roll runs from 0 to 99, so a skill of 30 gives one extra herb in 30 of 100 harvests.
  const bool isLucky = chance::next(0, 100) < c.player().getZM_SK_LV("种植");
  const int herbs = plot->now + (isLucky ? 1 : 0);
  // The plot goes out of the dictionary here but is still read below. The pointer passed by value
  // keeps it alive.
  gardenOf(c).remove(CellKey::getPosS(plot->x, plot->y));
  c.give(plotGrowth::fruitOf(*plot), herbs);
  c.report("收获", 1, plotGrowth::fruitOf(*plot));
  return herbs;
}

WS_ZZ_ActionRC tendPlot(Call& c, const WS_ZZ_ActionC& ask) {
  const Ptr<ZZ_C> plot = gardenOf(c).get(CellKey::getPosS(ask.x, ask.y));
  if (const Text why = plotGrowth::objectionTo(ask.m_oE, plot, now())) refuse(why);
  // Relies on the order of ZZ_E: an action declared outside the span from 除虫 to 收获 is refused.
  if (ask.m_oE < ZZ_E::除虫 || ask.m_oE > ZZ_E::收获) refuse(kBadRequest);
  WS_ZZ_ActionRC reply;
  if (ask.m_oE != ZZ_E::收获) {
    bool isDone = false;
    reply.tips = plotGrowth::CheckDo(*plot, ask.m_oE, now(), isDone);
    return reply;
  }
  harvestPlot(c, plot);
  return reply;
}

WS_ZZ_AutoRC hireKeeper(Call& c, const WS_ZZ_AutoC& ask) {
  const bool isHarvest = ask.type == "收获";
  if (!isHarvest && ask.type != "委托") refuse(kBadRequest);
  if (!cards::hasAny(c)) refuse("请老者帮忙需要月卡或年卡，神秘商人有售。");
  WS_ZZ_AutoRC reply;
  reply.type = ask.type;
  for (const Ptr<ZZ_C>& plot : gardenOf(c).values()) {
    if (plotGrowth::isRipe(*plot, now()) != isHarvest) continue;
    // A plot already entrusted adds nothing: of 5 unripe plots with 2 entrusted before, 3 are
    // counted.
    if (isHarvest) reply.num += harvestPlot(c, plot);
    else reply.num += !std::exchange(plot->isWeiTuo, true);
  }
  if (reply.num == 0) refuse(isHarvest ? "还没有成熟的药草。" : "没有需要照顾的药草。");
  // One stone covers the whole round, and it is asked for after the check that something was done.
  c.take("灵石", 1);
  return reply;
}

const Feature kGarden("garden", [] {
  on(kZZ_TuRang, lookAtSoil);
  on(kZZ_Plant, plantSeeds);
  on(kZZ_Action, tendPlot);
  on(kZZ_Auto, hireKeeper);
});

}  // namespace
}  // namespace server

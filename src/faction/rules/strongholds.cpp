#include "faction/rules/strongholds.h"

#include <vector>

#include "base/number.h"
#include "core/cell_key.h"
#include "core/session.h"
#include "data/manage_save.h"
#include "data/mirror.h"

namespace strongholdRules {
namespace {

const bool mirrorsPosts = Mirror::extensions.add([](Mirror& mirror) {
  if (ManageSave::getSDE() != SaveDataE::YueKa_Son) return;
  const Ptr<ShiLiData> faction = ManageSave::GI()->getSLD_ByName(Session::m_sNickName);
  if (!faction) return;
  for (const auto& [name, cell] : faction->dicPD_Name) mirror.texts.set("post of " + name, cell);
});

}  // namespace

int incomeOf(int population, int prosperity, int owners) {
  return toInt(double(int64_t(population) * prosperity / 2000 / owners / 2));
}

List<Text> localDefendersOf(const Text& cityName) {
  if (cityName == kVillage) return {kLocals};
  return {kLocals, kLocals, kLocals};
}

std::set<Text> cellsInReach(const Text& baseCamp,
                            const std::function<bool(const Text&)>& isOwnSide) {
  std::set<Text> reached = {baseCamp};
  std::vector<Text> open = {baseCamp};
  while (!open.empty()) {
    const Vec2 from = CellKey::getVecFromS(open.back());
    open.pop_back();
    for (const Vec2 step : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
      const Text cell = CellKey::getPosS(from + step);
      if (reached.insert(cell).second && isOwnSide(cell)) open.push_back(cell);
    }
  }
  return reached;
}

void recallFrom(ShiLiData& faction, const Text& cell) {
  for (auto& member : faction.dicPD_Name) {
    if (member.value == cell) member.value = faction.BaseCampPosS;
  }
}

}  // namespace strongholdRules

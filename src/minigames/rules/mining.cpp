#include "minigames/rules/mining.h"

#include <utility>

#include "core/random.h"
#include "data/manage_explains.h"

namespace mining {

Dic<Text, int> drawOres(const std::vector<F_WK_WeightC>& weights) {
  int total = 0;
  for (const F_WK_WeightC& kind : weights) total += kind.weight;
  Dic<Text, int> run = New;
  for (int i = 0; i < kOresOfARun; ++i) {
    int draw = chance::next(0, total);
    for (const F_WK_WeightC& kind : weights) {
      draw -= kind.weight;
      if (draw >= 0) continue;
      ++run.need(nameOf(kind.name));
      break;
    }
  }
  return run;
}

List<KuangE> shuffledOres(const Dic<Text, int>& run) {
  constexpr int kMostOres = 500;
  List<KuangE> ores = New;
  for (const auto& [name, count] : run) {
    int kind = 0;
    if (!enumNames(KuangE()).value(name.str(), kind)) continue;
    for (int i = 0; i < count && ores.count() < kMostOres; ++i) ores.add(KuangE(kind));
  }
  for (int i = ores.count() - 1; i > 0; --i) std::swap(ores[i], ores[chance::next(0, i + 1)]);
  return ores;
}

float secondsOfARun() { return kFirstOreAfter + (kOresOfARun - 1) * kBetweenOres; }

bool isPaid(const Text& kind) { return kind != nameOf(KuangE::石头); }

bool isGem(const Text& kind) {
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(kind);
  return entry && entry->type == "宝石";
}

}  // namespace mining

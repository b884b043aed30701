#pragma once
#include "base/fields.h"

// What comes up in the mine: stones, the seven ores by realm, and the gems. The names are those of
// the catalogue, and travel as texts.
ENUM(KuangE, 石头, 铜矿, 白晶石, 花岗石, 冰晶石, 方解石, 紫水晶, 珍珠云母, 黑曜石 = 10, 天青石,
     三星石, 寒晶砂, 玄冥石, 金红石)

// The rules of a run in the mine, for the story and the server.
namespace mining {

constexpr int kOresOfARun = 45;
// Seconds: until the first ore comes up, between two, and from the last one to the end.
constexpr float kFirstOreAfter = 1, kBetweenOres = 0.7f, kEndAfter = 2;

// One kind and its share of the draws.
struct F_WK_WeightC {
  KuangE name;
  int weight;
};

// Draws the ores of a run: kind name → count.
Dic<Text, int> drawOres(const std::vector<F_WK_WeightC>& weights);
// The order in which the ores of a run come up. Unknown kinds are skipped, and the list is bounded.
List<KuangE> shuffledOres(const Dic<Text, int>& run);
// The least time that a run takes.
float secondsOfARun();
// Stones are counted, but never paid.
bool isPaid(const Text& kind);
bool isGem(const Text& kind);

}  // namespace mining

#include "craft/rules/plot_growth.h"

#include <algorithm>

#include "core/random.h"

namespace plotGrowth {
namespace {

constexpr int kWithered = 1, kNormal = 2, kThriving = 3;

int partsPassed(const ZZ_C& plot, int t) { return (t - plot.startT) / plot.part_t; }

// Ends the present part, for better or worse.
void endPart(ZZ_C& plot, bool isWellTended) {
  plot.now = std::clamp(plot.now + (isWellTended ? 1 : -1), kWithered, kThriving);
  ++plot.idx;
  plot.e = getRandZZ();
}

Text Do(ZZ_C& plot, ZZ_E e) {
  const bool isNeeded = e == plot.e;
  endPart(plot, isNeeded);
  return isNeeded ? "它看起来变得欣欣向荣了。" : "它变得看起来不太好的样子。";
}

}  // namespace

Ptr<ZZ_C> plant(const Text& seed, int x, int y, int now) {
  Ptr<ZZ_C> plot = New;
  plot->n = seed;
  plot->x = x;
  plot->y = y;
  plot->startT = now;
  plot->now = kNormal;
  plot->e = getRandZZ();
  return plot;
}

void setPartT(ZZ_C& plot, int part) {
  plot.isJQ = true;
  plot.part_t = part;
}

ZZ_E getRandZZ() {
  constexpr ZZ_E kNeeds[] = {ZZ_E::施肥, ZZ_E::浇水, ZZ_E::除虫};
  return kNeeds[chance::next(0, 3)];
}

bool FlushT(ZZ_C& plot, int t) {
  const int passed = partsPassed(plot, t);
  if (plot.idx >= passed || plot.idx > kParts) return false;
  while (plot.idx < passed) endPart(plot, false);
  return true;
}

Text CheckDo(ZZ_C& plot, ZZ_E e, int t, bool& isDo) {
  FlushT(plot, t);
  isDo = false;
  if (isRipe(plot, t)) return "已成熟，植物的周期为三个月";
  if (partsPassed(plot, t) < plot.idx) return "一个回合只能操作一次";
  isDo = true;
  return Do(plot, e);
}

void catchUpOnline(ZZ_C& plot, int t) {
  const int due = std::min(partsPassed(plot, t) + (plot.isWeiTuo ? 1 : 0), kParts);
  while (plot.idx < due) endPart(plot, plot.isWeiTuo);
  // From here on `FlushT` finds nothing to count: a ripe herb waits unharmed.
  if (isRipe(plot, t)) plot.idx = kParts + 1;
}

bool isRipe(const ZZ_C& plot, int t) { return partsPassed(plot, t) >= kParts; }

Text objectionTo(ZZ_E e, const Ptr<ZZ_C>& plot, int t) {
  if (!plot) return "这里没有种植药草";
  return e == ZZ_E::收获 && !isRipe(*plot, t) ? "它还没有成熟" : nullptr;
}

Text fruitOf(const ZZ_C& plot) { return plot.n.replace("种子", ""); }

}  // namespace plotGrowth

#pragma once
#include "data/zz_c.h"

// How a planted plot grows. It needs three parts of `part_t` each; in every part it has one need
// and can be tended once. Times count in the plot's unit: day numbers in the story, server seconds
// online.
namespace plotGrowth {

constexpr int kParts = 3;

// A plot just planted with `seed`, in normal condition and with its first need drawn.
Ptr<ZZ_C> plant(const Text& seed, int x, int y, int now);
// Makes it a plot of the story, whose parts last so many days.
void setPartT(ZZ_C& plot, int part);
// One of the three needs, by chance.
ZZ_E getRandZZ();

// Counts every part that has passed untended against the plant. True when there was one.
bool FlushT(ZZ_C& plot, int t);
// Catches up, then tends the plant with `e` unless it is ripe or was tended in this part; `isDo`
// says whether it was. The answer tells the player what came of it.
Text CheckDo(ZZ_C& plot, ZZ_E e, int t, bool& isDo);

// The online garden's catching up: only the three parts of growth can be missed, and none of an
// entrusted plot.
void catchUpOnline(ZZ_C& plot, int t);

bool isRipe(const ZZ_C& plot, int t);
// Why a cell can't be tended, or harvested, in this way; none when it can.
Text objectionTo(ZZ_E e, const Ptr<ZZ_C>& plot, int t);
// The item that the plot yields, `plot.now` times.
Text fruitOf(const ZZ_C& plot);

}  // namespace plotGrowth

#pragma once
#include "progression/rules/xiu_lian_jing_jie.h"

struct ExplorePosC_D;
struct MC_Action_D;

// The tribulations (雷劫). They are numbered from 1; number n is played on part 4000 + n, a copy of
// part 40, and raises the player's cap index to n + 1.
namespace tribulation {

inline constexpr int kTemplatePart = 40, kPartBase = 4000;
// In the template: the lightning's position and first node, and the node that follows a win.
inline constexpr const char* kLightningId = "2";
inline constexpr const char* kWonId = "202";

// The part that a player with this cap index enters. The first two caps share one.
inline int partOf(int capIndex) { return kPartBase + (capIndex == 0 ? 1 : capIndex); }
inline bool isPart(int part) { return part > kPartBase && part < kPartBase + 200; }
// Why nobody with this cap index is struck any more; none otherwise.
Text objectionTo(int capIndex);
// The stage that each tribulation is named after, from number 1.
List<Ptr<JingJieOneData>> stages();
// Turns the template's tables into those of number `n`, and returns its lightning's name.
Text fitMap(MC_Action_D& nodes, ExplorePosC_D& positions, int n);

}  // namespace tribulation

#pragma once
#include "base/text.h"

class M_PData;

// The weekly contests. Each has a rank list with an index: a realm tier, the debate, the sect war,
// or a group of `TotalRank`.
namespace contestRules {

inline constexpr int kLowestTier = 3, kHighestTier = 6;
inline constexpr int kDebate = -1, kSectWar = 100;

// The `type` of requests. The contest of the tiers has none.
inline constexpr const char* kDebateType = "论道";
inline constexpr const char* kSummitType = "跨服战";
inline constexpr const char* kSectWarType = "宗门";

inline constexpr int kEntryFee = 15;  // spirit stones
inline constexpr const char* kPrizeGoods = "虚空石";

inline bool isTier(int idx) { return idx >= kLowestTier && idx <= kHighestTier; }
// "金丹", "元婴", "出窍" or "分神".
Text tierName(int tier);
// The tier follows the tribulations that a person has passed, not his experience.
int tierOf(const M_PData& pd);

struct Prize {
  int stones = 0;
  int goods = 0;   // pieces of `kPrizeGoods`
  int points = 0;  // for the group's purse
};
// What a place earns in any list but the sect war's, which has `contestants` rows.
Prize prizeOf(int idx, int contestants, int rank, int wins);

// The purse that a summit group's points go to; some groups share one.
Text purseOf(const Text& idx);
// What players call that purse; empty for an unknown one.
Text purseName(const Text& idx);

}  // namespace contestRules

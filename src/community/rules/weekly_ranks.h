#pragma once
// The weekly lists of activities, and what their places earn.

namespace weeklyRanks {

inline constexpr int kPaidPlaces = 50;

// The spirit stones and the shop points of a place, counted from 1.
inline int getLS(int rank) { return rank <= kPaidPlaces ? 356 - 6 * rank : 0; }
inline int getScore(int rank) { return rank <= 20 ? 83 - 3 * rank : 0; }

}  // namespace weeklyRanks

#pragma once

// The maps of the online world (chapter 100) that the code knows by their part number.
namespace onlinePart {

inline constexpr int kFamilySeat = 1;  // where a descendant lives
inline constexpr int kWorldMap = 2;    // the strongholds of the other world
inline constexpr int kUpperWorld = 4;  // where an ancestor lives
inline constexpr int kRanking = 1001;  // the ground of the daily rank

inline bool isHome(int part) { return part == kFamilySeat || part == kUpperWorld; }

}  // namespace onlinePart

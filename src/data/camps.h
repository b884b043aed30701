#pragma once

// The camps (`zy`) of the other world. Whoever isn't in that world has 0.
namespace camps {

inline constexpr int kRighteous = 1, kEvil = -1, kIndependent = 100;

}  // namespace camps

#pragma once
#include <cstdint>

#include "base/text.h"

class M_PData;
struct ExploreCityPosD_One;

// One of the four ways to treat a city that was just taken.
struct StormPolicy {
  // The policy with that name ("联合", "压制", "降服", "劫掠"), or null.
  static const StormPolicy* named(const Text& name);

  // The copper that the city yields as it is now.
  int64_t loot(const ExploreCityPosD_One& city) const;
  // Lowers the city's population and prosperity.
  void applyTo(ExploreCityPosD_One& city) const;
  // Changes the conqueror's state of mind and pays him `copper`.
  void reward(M_PData& conqueror, int64_t copper) const;

  const char* name;
  int mind;          // added to the conqueror's state of mind
  int lootFactor;    // times population times prosperity
  int keptTenths;    // of the population
  int decline;       // of the prosperity
  const char* told;  // how the people take it
};

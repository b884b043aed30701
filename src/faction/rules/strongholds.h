#pragma once
// The places of the other world's map: what they yield, who defends them, and which of them a
// faction can attack.
#include <functional>
#include <set>

#include "data/camps.h"
#include "data/shi_li_data.h"

namespace strongholdRules {

inline constexpr const char *kVillage = "村庄", *kLocals = "当地修真者";
inline constexpr const char *kAttack = "进攻据点", *kSiege = "围攻据点";      // the types of 403
inline constexpr const char *kAttackLineUp = "进攻", *kSiegeLineUp = "围攻";  // those of 502
inline constexpr int kAttackPoints = 5, kDefenceShield = 1000, kMostDefenders = 3;
inline constexpr int kTruceSeconds = 24 * 60 * 60;

// What a city pays to each of its owners, in 两.
int incomeOf(int population, int prosperity, int owners = 1);
// Online a faction gets half of its cities' income in a game year.
inline int yearlyIncome(int income) { return income / 2; }

// Who defends a place that nobody holds.
List<Text> localDefendersOf(const Text& cityName);

// Independent factions have no allies.
inline bool areAllied(int camp, int other) { return camp == other && camp != camps::kIndependent; }

// The cells that a faction can attack: its base camp, and every neighbour of a cell that is
// connected to the base camp through places of its side. Some may lie outside the map.
std::set<Text> cellsInReach(const Text& baseCamp,
                            const std::function<bool(const Text& cell)>& isOwnSide);

// The members posted at a cell return to the base camp.
void recallFrom(ShiLiData& faction, const Text& cell);

}  // namespace strongholdRules

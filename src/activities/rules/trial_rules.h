#pragma once
#include "world/rules/fu_ben.h"

class SaveData;

// What window and server have to agree on about trials.
namespace trialRules {

// The player himself, where a group of trials names a person.
inline constexpr const char* kHero = "主角";
// The `type` of the sweep that claims the automatic training.
inline constexpr const char* kTrainingClaim = "任务挂机";
// The automatic training stops counting after so long.
inline constexpr int kMostTrainingHours = 12;
// A coordinate of a scene that stands for the cell at which the trial begins.
inline constexpr int kEntrance = -10000;

// Takes out of the current save what a visit has left in it, but for what the town remembers, and
// heals everybody.
void clearVisit(SaveData& save);

// The goods that raise the state of a rated trial, and how many of them fill it from nothing.
struct Upkeep {
  Text item;
  int base = 0;

  // How many are missing at a rate in percent; 1 counts as 0.
  int missingAt(int rate) const;
  // The rate after `count` more have been given.
  int raised(int rate, int count) const;
};
// `type` is "灵玉" or "物品".
Upkeep upkeepOf(const FuBenOne_D& trial, const Text& type);
// The bag's keys of the stacks that serve as an item: a pill counts in every grade.
List<Text> stacksOf(const M_PData& pd, const Text& item);

}  // namespace trialRules

#pragma once
#include <array>

#include "base/text.h"

class M_PData;
struct PDWuGongData;
struct PD_SD;

// What it costs to make a person stronger: attribute points, elements and arts.
namespace personGrowth {

inline constexpr std::array kAttributes = {"敏捷", "体质", "力量", "灵力", "神识", "耐力"};
inline constexpr int kFragmentsToBreakThrough = 20;
// On the wire the slots of 内功 and 心法 follow the attack slots, from this index.
inline constexpr int kFirstInnerSlot = 10;
// The rows of the battle rules that name an art.
inline constexpr std::array kPriorityRows = {"优先技能1", "优先技能2"};
// Sent in place of a health threshold that was left empty.
inline constexpr int kNoThreshold = -1000000;

// The key of the battle rules of the debater who bears the player's name.
inline Text debateRulesKey(const Text& name) { return "论道_" + name; }

// Attribute points that are granted and not yet allotted.
int freePoints(const M_PData& pd);

// An element that was never appraised is raised at the price of this aptitude.
inline constexpr int kUnappraised = 100;

// The next stage of one element. It costs `fullExp`, or `stones` and `expWithStones`.
struct ElementStep {
  int aptitude = 0;  // 0 while it isn't appraised
  int fullExp = 0, expWithStones = 0;
  Text stoneName;
  int stones = 0;
  int valueAfter = 0;
  bool isAtTop = false;
  // What it costs somebody who has so many of the stones.
  int expFor(double stonesHeld) const { return stonesHeld >= stones ? expWithStones : fullExp; }
};
ElementStep nextStep(const M_PData& pd, const Text& element);

// What comprehending the art `technique` from one of level `lv` costs and yields.
struct Comprehension {
  int stones = 0, fragments = 0;
};
Comprehension comprehension(const Text& technique, int lv);

// Why an art can't be practised any further; none when it can.
Text objectionToPractice(const PDWuGongData& art);

// The wire index of the slot that 切换 puts an art of this catalogue type into.
int innerSlotOf(const Text& type);
// Writes down the level and the practice of a saved person's art, wherever he has it.
void storeArt(PD_SD& saved, const PDWuGongData& art);
// Raises an art of a saved person by one level, whether he fights with it or not.
void raiseArt(PD_SD& saved, const Text& name);
// Puts an art of a saved person into a place, by its wire index; he keeps the former one.
void takeUpArt(PD_SD& saved, const PDWuGongData& art, int idx);

}  // namespace personGrowth

#pragma once
#include <limits>
#include <vector>

#include "base/text.h"
#include "data/jj_enum.h"

class M_PData;
struct ShowTagExplain;

// What cultivating brings. `kind` is the kind of art that leads it: "内功" trains the body, "心法"
// the mind. Amounts are counted in turns: a turn is what one action point buys in the story, and
// what ten minutes of idle cultivation bring online.
namespace cultivation {

inline constexpr int kSecondsOfATurn = 600;

bool isKind(const Text& kind);
// Why a person can't train; none when he uses an art of the kind.
Text objectionToTraining(const M_PData& pd, const Text& kind);
JJEnum trackOf(const Text& kind);
double experienceOf(const M_PData& pd, const Text& kind);
void addExperience(M_PData& pd, const Text& kind, double amount);
// The experience at which both tracks stop until the next tribulation.
double capOf(const M_PData& pd);

// A stack of speed pills in the bag.
struct Pills {
  Text key, name;    // the bag's key, and the catalogue's name
  int strength = 0;  // experience that one adds to a turn
  double count = 0;
};
// The person's speed pills for a track, the strongest first.
std::vector<Pills> speedPills(const M_PData& pd, const Text& kind);

struct Effort {
  double turns = 1;
  double rate = 1;  // the other world's and the privileges' factors
  bool usesPills = true;
  double most = std::numeric_limits<double>::infinity();  // it stops at this gain
};
struct Yield {
  double gain = 0;
  double turns = 0;          // fewer than asked for when the gain stopped
  std::vector<Pills> pills;  // what it uses up, one in a turn
};
// Works out the gain, and changes nothing.
Yield yieldOf(const M_PData& pd, const Text& kind, const Effort& effort);

// Adds the sources of the gain of one game hour, a 120th of a turn.
void explainHour(const M_PData& pd, const Text& kind, const Ptr<ShowTagExplain>& into);

// Whether the person's health or qi is below its maximum.
bool isWeakened(M_PData& pd);
// Why a rest would do nothing; none when it helps the person or somebody in his party.
Text objectionToRest(M_PData& pd);
// Heals the others that the current save keeps.
void healSavedPersons();
// Heals the person, his party and everybody in the current save.
void healEverybody(M_PData& pd);

}  // namespace cultivation

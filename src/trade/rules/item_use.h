#pragma once
#include <optional>

#include "data/explains_data.h"
#include "trade/rules/market_kinds.h"

class M_PData;
class SaveData;
struct LearnSkill;

// What can be done with the things of a bag, and what that does.
namespace itemUse {

inline constexpr int kPracticePerPiece = 14;  // of a fragment, or of a talent's essence
inline constexpr int kHighestPractised = 10;  // the level up to which these work

inline constexpr int kMostBagKinds = 100;
// Why something can't be done, as a sentence for the player; none when it can.
// With too many kinds of goods in the bag nothing is made or taken out of the storage room.
Text objectionToMoreGoods(const M_PData& pd);
Text objectionToLearning(const M_PData& pd, const Text& art);
// What is worn is neither sold, stored nor given away.
Text objectionToParting(const M_PData& pd, const Text& key);

struct Holding {
  bool isOwn = true;  // the row acts for the player, not for one of his people
  bool isWorn = false;
  bool isOnline = true;
};
// The actions that a bag offers for an item, the usual one first.
List<SWBPOneClickType> actionsFor(const explainsData& e, const Holding& how);

// Teaches the art of a book.
void learnArt(M_PData& pd, const explainsData& book);
// Teaches a talent, into the first free slot. False when it is known.
bool learnTalent(LearnSkill& talents, const Text& name);
// Spends up to `most` fragments or essences on a level and its experience; returns how many.
int practise(int& lv, int& exp, int most);
// How many pieces one comprehension (参悟) takes.
int piecesToComprehend(const explainsData& e);

// Gives back one part in `rate` of a person's health and qi; false when he has them all.
bool fullHP_PD(int rate, const Ptr<M_PData>& pd);
// The healing pill, for the player and his people. Returns why it is of no use, or none.
Text healAll(const Ptr<M_PData>& player, SaveData& save);
// Takes a pill that raises an aptitude, up to the pill's own limit; returns the gain.
int raiseAptitude(M_PData& pd, const explainsData& pill, int lv);

// `takes` pieces of an item become `gives` pieces of `to`.
struct Conversion {
  Text to;
  int takes = 1;
  double gives = 1;
};
// None when the item can't be composed, or split.
std::optional<Conversion> composing(const explainsData& e);
std::optional<Conversion> splitting(const explainsData& e);

bool isHeavenlyBook(const Text& name);
// The groups of elements among which the reader of a heavenly book chooses.
List<List<Text>> elementGroups(const M_PData& reader, const Text& book);

}  // namespace itemUse

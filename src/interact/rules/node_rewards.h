#pragma once
#include <vector>

#include "interact/rules/mc_action.h"

class M_PData;

// What the rewards of an interaction node change in the current save. The popup and the game server
// both book them here.

// One entry of a node's reward list.
struct NodeReward {
  const MC_ActionOne_D& node;
  Text person;  // whom the node is about
  Text word;
  float amount = 0;
  int type = 0;  // its `rewardType`
};

// What booking a reward has changed, for the window to tell.
struct BookedReward {
  Text gained = "";       // its piece of the line "你获得了…"
  double change = 0;      // friendship gained; stance moved; action points gained or spent
  float liking = 1;       // the factor that the person's character puts on friendship
  bool isCapped = false;  // the experience stopped at the realm's cap
  bool isFriend = false;  // a gift went to somebody who was a friend already
};

// Books one reward. A word that only opens a window or starts something changes nothing here.
BookedReward bookReward(M_PData& pd, const NodeReward& reward);
// What a word gives, as far as the server has a push for it.
enum class Gain { Other, Goods, Copper, ActionPoints, Body, Mind, Stance, Friendship };
Gain gainOf(const Text& word);
// Whether the word sets or clears a "副本_" flag.
bool isFlagWord(const Text& word);
// Whether `bookReward` or `bookFlags` changes something at this word.
bool isBookedWord(const Text& word);
// Whether the word names an item of the catalogue.
bool isItemWord(const Text& word);
// Sets and clears the "副本_" flags that the node's rewards name.
void bookFlags(const MC_ActionOne_D& node);
// Moves the person's stance, within −100 to 100. Returns by how much it has moved.
int shiftStance(M_PData& pd, int by);
// Why it can't move that way; none when it can.
Text objectionToStance(const M_PData& pd, int by);
// Why the player would pay for nothing, a sentence for each reward that can't change anything.
// Empty when the node costs nothing, or changes something.
List<Text> objectionsToGains(M_PData& pd, const MC_ActionOne_D& node, const Text& person);

std::vector<NodeReward> listRewards(const MC_ActionOne_D& node, const Text& person);
// Whether the popup leaves the node's rewards to the game server, which draws and pushes them.
bool isDrawnByServer(const MC_ActionOne_D& node);
// The rewards that the chances in `rewardRand` let through this time.
std::vector<NodeReward> drawRewards(const MC_ActionOne_D& node, const Text& person);
// The friendship of a node with `rewardRand` is never drawn. Books it and returns the gain.
double bookSureFriendship(const MC_ActionOne_D& node, const Text& person);
// What a friend gives back for "好友给予", whose amount names the node that lists what he carries.
std::vector<NodeReward> drawReturnGift(const NodeReward& gift);

// Whether the word starts a fight.
bool isFightWord(const Text& word);
// Whether one of the node's words does.
bool startsFight(const MC_ActionOne_D& node);
// Whether the word shows the node in a popup of its own instead of running it.
bool isSubWindowWord(const Text& word);

#pragma once
#include "interact/rules/mc_action.h"

class M_PData;

// What an interaction node asks for before it runs. The popup and the game server both ask here.

// The node's `costName`, by kind.
struct NodeCosts {
  double copper = 0;
  Dic<Text, int> goods = New;
  List<Text> conditions = New;  // only required, never taken
};
NodeCosts costsOf(const MC_ActionOne_D& node);

// Who presses a button, and in which talk.
struct Deal {
  M_PData& payer;
  Text person;           // whom the popup shows
  int sponsorships = 0;  // paid in this talk so far
  int stonesAsked = 0;   // `yq_num` of the node with the button
};
// All that the press takes at once: the node's costs, and what the words of its rewards take by
// themselves. What a question names before it is taken isn't among it.
NodeCosts priceOf(const MC_ActionOne_D& node, const Deal& deal);
// Whether the press can take anything at all.
bool hasPrice(const MC_ActionOne_D& node);
// Whether a cost of this name is copper, an item or a condition.
bool isCostWord(const Text& word);

// Why the conditions aren't met in dealing with `person`, a sentence each; empty when they are.
List<Text> unmetConditions(const M_PData& pd, const NodeCosts& costs, const Text& person);
// Why somebody can't dig; none when he has the tool.
Text objectionToDigging(const M_PData& pd);
// The bag's stacks that pay for the goods, by key; none when there are too few. A pill serves in
// every grade, and the plain ones go first.
Dic<Text, double> stacksThatPay(const M_PData& pd, const NodeCosts& costs);
bool canAfford(const M_PData& pd, const NodeCosts& costs);
// Why somebody is too weak to fight; none when he isn't.
Text objectionToFighting(const M_PData& pd);
// What the player reads when he can't afford the node. None when the node has no text of its own.
Text ownRefusalText(const MC_ActionOne_D& node, const Text& person);
// Hands copper over to the person.
void payCopperTo(M_PData& pd, const Text& person, double copper);

// A node with `isUnRepeatReward` pays once in a round. On the home maps of the online world, where
// no round ends, it pays once in a calendar day.
bool isHomeMap();
// Why a node can't run again; none when it can.
Text objectionToRepeating(const MC_ActionOne_D& node);
void markRewardTaken(const MC_ActionOne_D& node);
void markTalked(const MC_ActionOne_D& node);
// Clears those marks on a home map when the calendar day has changed.
void forgetYesterdaysMarks();

// Whether, online, the game server runs the node before the popup does.
bool goesToServer(const MC_ActionOne_D& node);

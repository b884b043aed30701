#pragma once
// Interaction nodes on the server: request 654, and the nodes before and after a fight.
//
// The client applies a node's sure rewards and its copper cost by itself, so they are booked here
// without a push. Items that it costs, and the rewards of a node with `rewardRand` or `f_pk_id`,
// are pushed.
#include <optional>

#include "interact/rules/node_costs.h"
#include "interact/rules/node_paths.h"
#include "interact/rules/node_rewards.h"
#include "interact/rules/word_key.h"
#include "net/protocol/node_messages.h"
#include "server/call.h"

namespace server {

// The popup that lists the fighters repeats the button of the one before it.
inline constexpr const char* kLineUpNode = "100001";

// A node that is about to run.
struct NodeRun {
  Call& c;
  const WS_FreeFB_RunOneC& ask;
  NodePath path;
  NodeCosts costs;  // the table's; an errand puts today's here
  // When a listener sets this, the node doesn't run and this is the reply: it asks for a crafted
  // piece, or offers jade.
  Ptr<WS_FreeFB_RunOneRC> question;
};

namespace hooks {

// No button of a person leads to the node that is asked for. A feature that does offer it (a gift,
// a quiz, one of the fixed popups) fills in the path.
inline Listeners<Call&, const WS_FreeFB_RunOneC&, std::optional<NodePath>&> findNode;
// A fight has ended whose node the seat's map lacks. A feature that has it adds it to the map.
inline Listeners<Seat&> completeMap;
// The node can be reached, and nothing has been checked or taken yet. A listener may refuse. Before
// a fight it is called twice, for 654 and for 650: book in `afterNode` or `onNodeWord`.
inline Listeners<NodeRun&> beforeNode;
// The server has drawn this item for a node. A listener may name another one, or none.
inline Listeners<Seat&, Text&> beforeDrop;

}  // namespace hooks

// Gives a reward word its meaning on the server, in place of the usual booking. Call it while the
// feature is set up.
void onNodeWord(WordKey key, std::function<void(Seat&, const NodeReward&)> book);

// Books what a node of the seat's map brings, without checks or costs: for a node that the server
// has chosen and the client runs too.
void bookNode(Seat& seat, const MC_ActionOne_D& node, const Text& person);

// The fight that a node starts.
struct NodeFight {
  Text nodeId, person, word;
  List<Text> opponents;   // `person` first
  List<Text> allies;      // who joins the player for this fight
  bool isOffMap = false;  // the node is none of the map's own: `hooks::findNode` has found it
};
// Checks and runs the node `toId` behind a button of `fromId`, or refuses.
NodeFight beginNodeFight(Call& c, const Text& fromId, const Text& toId);
// Books the node of `battleEndTo` that follows the fight.
void endNodeFight(Seat& seat, const Text& nodeId, const Text& person, bool isWon);

}  // namespace server

#pragma once
#include "editor/rules/edit_files.h"

// A table of the editor: the texts of each column, by its title.
using TextColumns = Dic<Text, List<Text>>;

// What the editor's tools do to the tables of a map. An operation that returns a text refuses with
// it, and may have changed its tables by then: give it copies. None means done.
namespace mapEdits {

// What a condition begins with; the rest is the id of a person's event.
inline constexpr const char* kCondition = "副本_";
// The event of a person who is to stay as he is.
inline constexpr const char* kNoEvent = "null";

// A place named "新建".
Ptr<ExploreOne_D> newPlace(Vec2 cell);

// The event by which a position is shown.
Text eventOf(const ExplorePosC_One_D& position);
// Every "副本_" condition of the nodes, repeats included.
List<Text> conditionsOf(const NodeDic& nodes);

struct PersonTables {
  NodeDic nodes;
  PositionDic positions;
  List<Text> conditions;
};
// Takes the persons `before` off the map with their first nodes, and puts those of `names` on the
// cell, each with a fresh talk and his event switched on.
Text placePersons(PersonTables& tables, const PositionDic& before, const List<Text>& names,
                  const List<Text>& events, Vec2 cell);

// Gives a node of the table these buttons. A new one gets an empty node; a removed one loses its.
Text setActions(NodeDic& nodes, MC_ActionOne_D& node, const List<Text>& texts);
Text setFriendship(MC_ActionOne_D& node, const Text& least, const Text& most);

struct RewardTexts {
  List<Text> names, amounts, chances, types;
};
// Gives a node of the table these rewards, and a fight its two endings.
Text setRewards(NodeDic& nodes, MC_ActionOne_D& node, const RewardTexts& rewards);
// Why the node's rewards can't be given; none when they can. The server asks this too.
Text rewardFault(const MC_ActionOne_D& node);

// The id of the node that follows a fight.
Text getBattleID(const Text& id, bool isWin);
// Leads the node's fight to those two nodes, and adds the ones that the table lacks.
void addEndings(NodeDic& nodes, MC_ActionOne_D& node);
// The first node with a button that leads to this id; none when there is none.
Ptr<MC_ActionOne_D> firstLeadingTo(const NodeDic& nodes, const Text& id);

}  // namespace mapEdits

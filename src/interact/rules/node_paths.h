#pragma once
#include <vector>

#include "interact/rules/manage_character_action.h"

// A button that the player can press now.
struct NodePath {
  Text person;                   // whose popup has it
  Ptr<ExplorePosC_One_D> entry;  // where he stands
  Ptr<MC_ActionOne_D> from, to;  // the node that shows the button, and the one behind it
};

// Every button of the persons who stand on a cell of the map today, also those in their
// sub-windows, as the current save lets them begin.
std::vector<NodePath> openPaths(const ManageCharacterAction& nodes, const ExplorePosC_D& positions);
// Whether a button that leads to the node only opens another popup, and runs nothing.
bool opensPopup(const MC_ActionOne_D& node);

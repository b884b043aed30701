#include "interact/rules/node_paths.h"

#include "interact/rules/node_rewards.h"
#include "world/rules/placement.h"

namespace {

struct PathWalk {
  const ManageCharacterAction& nodes;
  Ptr<ExplorePosC_One_D> entry;
  std::vector<NodePath>& paths;
  List<Text> seen = New;

  void show(const Text& person, const Ptr<MC_ActionOne_D>& shown) {
    if (!shown || seen.has(shown->id)) return;
    seen.add(shown->id);
    for (const Text& id : shown->resultTo) {
      const Ptr<MC_ActionOne_D> to = nodes.getActionByID(id, true);
      if (!to) continue;
      paths.push_back({person, entry, shown, to});
      if (to->isJumpToWin) {
        show(to->name, nodes.getFirstAction(to->name, nullptr));
      } else if (opensPopup(*to)) {
        show(person, to);
      }
    }
  }
};

}  // namespace

std::vector<NodePath> openPaths(const ManageCharacterAction& nodes,
                                const ExplorePosC_D& positions) {
  std::vector<NodePath> paths;
  for (const Ptr<ExplorePosC_One_D>& entry : entriesPlacedToday(positions)) {
    if (!entry->pos) continue;  // an entry without a cell hides its person
    PathWalk{nodes, entry, paths}.show(entry->name, nodes.getFirstAction(entry->name, entry));
  }
  return paths;
}

bool opensPopup(const MC_ActionOne_D& node) {
  return node.isJumpToWin ||
         node.rewardName.find([](const Text& word) { return isSubWindowWord(word); });
}

#include "world/rules/path_find.h"

#include <cmath>

#include "base/number.h"
#include "core/cell_key.h"

namespace PathFind {

void Astar::AddToGrid(int x, int y, bool walkable, Grid& grid) {
  grid.add(CellKey::getPosS(x, y), make<Node>(Vec2{float(x), float(y)}, walkable));
}

List<Ptr<Node>> Astar::GetAdjacentNodes(const Node& n) const {
  const int x = toInt(n.Position.x), y = toInt(n.Position.y);
  const List<Text> joined = dic_path_.get(CellKey::getPosS(x, y));
  List<Ptr<Node>> out = New;
  const int places[4][2] = {{x, y + 1}, {x, y - 1}, {x + 1, y}, {x - 1, y}};
  for (const auto& p : places) {
    const Text key = CellKey::getPosS(p[0], p[1]);
    if (Ptr<Node> next = joined.has(key) ? grid_.get(key) : nullptr) out.add(next);
  }
  return out;
}

List<Ptr<Node>> Astar::FindPath(Vec2 start, Vec2 end) const {
  const auto whole = [](Vec2 v) {
    return Vec2{std::trunc(v.x / Node::NODE_SIZE), std::trunc(v.y / Node::NODE_SIZE)};
  };
  const Vec2 from = whole(start), to = whole(end);
  // The start isn't the grid's own node: that one may be reached like any other.
  const Ptr<Node> first = make<Node>(from, true);
  List<Ptr<Node>> open{first}, closed = New;
  Ptr<Node> current;
  bool found = false;
  while (!open.empty() && !found) {
    current = open.first();
    open.removeAt(0);
    closed.add(current);
    found = current->Position == to;
    for (const Ptr<Node>& n : GetAdjacentNodes(*current)) {
      if (found || closed.has(n) || !n->Walkable || open.has(n)) continue;
      n->Parent = current.get();
      n->DistanceToTarget = std::abs(n->Position.x - to.x) + std::abs(n->Position.y - to.y);
      n->Cost = n->Weight + current->Cost;
      // Of equally good cells the one seen first comes first.
      int at = open.count();
      while (at > 0 && open[at - 1]->F() > n->F()) --at;
      open.insert(at, n);
    }
  }
  if (!found) return nullptr;
  List<Ptr<Node>> way{current};
  for (Node* n = current->Parent; n && n != first.get(); n = n->Parent) way.add(n);
  way.reverse();
  return way;
}

}  // namespace PathFind

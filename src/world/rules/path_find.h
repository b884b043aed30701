#pragma once
#include "base/dic.h"
#include "base/vec2.h"

// Finds the shortest way along the lines of a map.
namespace PathFind {

struct Node : Counted {
  static constexpr int NODE_SIZE = 1;

  Node(Vec2 position, bool walkable, float weight = 1)
      : Position(position), Weight(weight), Walkable(walkable) {}
  // What the way over this cell would cost in all; −1 before it was looked at.
  float F() const { return DistanceToTarget == -1 || Cost == -1 ? -1 : DistanceToTarget + Cost; }

  Node* Parent = nullptr;  // where the way came from; the search holds it
  Vec2 Position;
  float DistanceToTarget = -1, Cost = 1, Weight;
  bool Walkable;
};

// One A* search. It modifies its grid, so it can't be run twice.
class Astar {
 public:
  using Grid = Dic<Text, Ptr<Node>>;
  using Links = Dic<Text, List<Text>>;  // the cells that a line joins to each cell

  Astar(Grid grid, Links dic_path) : grid_(std::move(grid)), dic_path_(std::move(dic_path)) {}
  static void AddToGrid(int x, int y, bool walkable, Grid& grid);

  // The steps in the order in which they are walked, the start left out; none when there is no way.
  // From a cell to itself it is that cell.
  List<Ptr<Node>> FindPath(Vec2 start, Vec2 end) const;
  List<Ptr<Node>> GetAdjacentNodes(const Node& n) const;

 private:
  Grid grid_;
  Links dic_path_;
};

}  // namespace PathFind

#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The box-pushing puzzle of the heaven's way (天道). The board shows it; the server replays a move
// record on it.
//
// A level is lines of " " floor, "#" wall, "$" crate, "." goal, "*" crate on a goal and "@" player.
// A move is one of the letters "u", "d", "l" and "r".
class Sokoban {
 public:
  static constexpr int kLargestSide = 64;

  // Counted from the upper left corner.
  struct Cell {
    int column = 0, row = 0;
    bool operator==(const Cell&) const = default;
  };

  // None unless the text has only known characters and one player, and fits `kLargestSide`.
  static std::optional<Sokoban> parse(std::string_view level);
  // One of the eight turned and mirrored forms of a level; form 0 is the level itself.
  static std::string turned(const std::vector<std::string>& rows, int form);

  // Walks one cell and pushes a crate that stands there. False when the way is blocked.
  bool move(char letter);
  // Whether every goal holds a crate.
  bool isSolved() const;
  // Whether the puzzle is solved at some point of this record.
  bool isSolvedBy(std::string_view moves) const;

  int columns() const { return columns_; }
  int rows() const { return int(lines_.size()); }
  // False beyond the end of a line.
  bool exists(Cell cell) const;
  bool isWall(Cell cell) const { return isAny(cell, "#"); }
  bool isGoal(Cell cell) const { return isAny(cell, ".*"); }
  Cell player() const { return player_; }
  // A crate keeps its index while it moves.
  const std::vector<Cell>& crates() const { return crates_; }

 private:
  bool isAny(Cell cell, std::string_view characters) const;

  std::vector<std::string> lines_;  // as the level began
  std::vector<Cell> crates_;
  Cell player_;
  int columns_ = 0, goals_ = 0;
};

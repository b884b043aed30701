#include "minigames/rules/sokoban.h"

#include <algorithm>

std::optional<Sokoban> Sokoban::parse(std::string_view level) {
  Sokoban puzzle;
  puzzle.lines_.emplace_back();
  int players = 0;
  for (const char character : level) {
    if (character == '\n') {
      puzzle.lines_.emplace_back();
      if (puzzle.rows() > kLargestSide + 1) return std::nullopt;
      continue;
    }
    const Cell cell{int(puzzle.lines_.back().size()), puzzle.rows() - 1};
    if (std::max(cell.column, cell.row) >= kLargestSide) return std::nullopt;
    if (std::string_view(" #$.*@").find(character) == std::string_view::npos) return std::nullopt;
    puzzle.lines_.back() += character;
    puzzle.columns_ = std::max(puzzle.columns_, cell.column + 1);
    if (puzzle.isGoal(cell)) ++puzzle.goals_;
    if (puzzle.isAny(cell, "$*")) puzzle.crates_.push_back(cell);
    if (character == '@') {
      puzzle.player_ = cell;
      ++players;
    }
  }
  if (players != 1) return std::nullopt;
  return puzzle;
}

std::string Sokoban::turned(const std::vector<std::string>& rows, int form) {
  const bool mirrorsColumns = form & 1, mirrorsRows = form & 2, swapsAxes = form & 4;
  size_t width = 0;
  for (const std::string& row : rows) width = std::max(width, row.size());
  const size_t height = rows.size();
  std::string level;
  for (size_t y = 0; y < (swapsAxes ? width : height); ++y) {
    if (y > 0) level += '\n';
    for (size_t x = 0; x < (swapsAxes ? height : width); ++x) {
      size_t column = swapsAxes ? y : x, row = swapsAxes ? x : y;
      if (mirrorsColumns) column = width - 1 - column;
      if (mirrorsRows) row = height - 1 - row;
      level += column < rows[row].size() ? rows[row][column] : '#';
    }
  }
  return level;
}

bool Sokoban::move(char letter) {
  const Cell step{(letter == 'r') - (letter == 'l'), (letter == 'd') - (letter == 'u')};
  if (step == Cell{}) return false;
  const Cell next{player_.column + step.column, player_.row + step.row};
  const auto isOpen = [this](Cell cell) { return exists(cell) && !isWall(cell); };
  if (!isOpen(next)) return false;
  if (const auto crate = std::ranges::find(crates_, next); crate != crates_.end()) {
    const Cell behind{next.column + step.column, next.row + step.row};
    if (!isOpen(behind) || std::ranges::count(crates_, behind) > 0) return false;
    *crate = behind;
  }
  player_ = next;
  return true;
}

bool Sokoban::isSolved() const {
  return std::ranges::count_if(crates_, [this](Cell crate) { return isGoal(crate); }) == goals_;
}

bool Sokoban::isSolvedBy(std::string_view moves) const {
  Sokoban played = *this;
  for (const char letter : moves) {
    if (played.isSolved()) break;
    played.move(letter);
  }
  return played.isSolved();
}

bool Sokoban::exists(Cell cell) const {
  return cell.row >= 0 && cell.row < rows() && cell.column >= 0 &&
         cell.column < int(lines_[size_t(cell.row)].size());
}

bool Sokoban::isAny(Cell cell, std::string_view characters) const {
  return exists(cell) &&
         characters.find(lines_[size_t(cell.row)][size_t(cell.column)]) != std::string_view::npos;
}

#pragma once
// The levels of the box-pushing puzzle, from assets/server/puzzles.json, and the quiz questions.
#include "server/call.h"

namespace server::puzzles {

struct Level : Record {
  int grade = 0;  // 1 to 5
  List<Text> rows;
  Text solution;  // proves that it can be solved; never sent
  FIELDS(Level, grade, rows, solution)
};

struct LevelTable : Record {
  List<Ptr<Level>> levels;
  FIELDS(LevelTable, levels)
};

// The text of a random level of that grade, turned and mirrored at random.
Text draw(int grade);
// Refuses unless the move record solves the level.
void needSolved(const Text& level, const Text& moves);

// The id of a random question of that group, other than `last`.
Text drawQuestion(const Text& group, const Text& last = {});
bool isRightAnswer(const Text& question, const Text& answer);

}  // namespace server::puzzles

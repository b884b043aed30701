// Script words for maps, questions and puzzles that chance has made.
//
//   seek 塾里的先生   goes to the cell of that person, and taps him
//   onward            in the illusion realm: taps the person of this cell, or else steps to the
//                     neighbour who is left and taps him
//   answer right      taps the right answer to the question on the screen; or `answer wrong`
//   solve             solves the puzzle on the screen by taps on its direction pad
#include <cmath>
#include <deque>
#include <set>

#include "engine/script.h"
#include "minigames/board_manager.h"
#include "minigames/rules/da_ti_manage.h"
#include "world/explore_manage.h"
#include "world/rules/placement.h"

namespace {

List<Ptr<ExplorePosC_One_D>> personsOnTheMap() {
  return entriesPlacedToday(*ExplorePosDataManage::GI()->m_oData);
}

void approachAndTap(ScriptPlayer& script, const ExplorePosC_One_D& person) {
  const Ref<ExploreManage> map = ExploreManage::GI();
  if (map->getNowPos() != person.m_vPos) {
    map->goToPos(person.m_vPos, {.isAni = true, .isCheckStop = true});
  }
  script.wait(1);
  script.tap(person.name);
  script.wait(0.4f);
}

void seekWord(ScriptPlayer& script, const Text& name) {
  const auto person = personsOnTheMap().find([&](const auto& one) { return one->name == name; });
  if (!person) throw ScriptFault("he isn't on this map");
  approachAndTap(script, *person);
}

void onwardWord(ScriptPlayer& script, const Text&) {
  const Vec2 here = ExploreManage::GI()->getNowPos();
  for (const float distance : {0.f, 1.f}) {
    for (const Ptr<ExplorePosC_One_D>& person : personsOnTheMap()) {
      const Vec2 at = person->m_vPos;
      if (at == Vec2() || std::abs(at.x - here.x) + std::abs(at.y - here.y) != distance) continue;
      return approachAndTap(script, *person);
    }
  }
  throw ScriptFault("nobody is left near here");
}

void answerWord(ScriptPlayer& script, const Text& how) {
  script.wait(0.5f);
  const auto shown = script.texts();
  const auto isShown = [&](const Text& text) {
    for (const auto& one : shown) {
      if (Text(one.text).trim() == text) return true;
    }
    return false;
  };
  for (const auto& [id, question] : DaTiManage::GI().m_oData->data) {
    if (!isShown(question->Question)) continue;
    return script.tap(how == "right" ? question->Right : question->Answer.find(isShown));
  }
  throw ScriptFault("no question is on the screen");
}

// A breadth-first search, which suits the easy grades.
std::string shortestSolution(const Sokoban& start) {
  const auto stateOf = [](const Sokoban& puzzle) {
    std::string state{char(puzzle.player().column), char(puzzle.player().row)};
    for (const Sokoban::Cell crate : puzzle.crates())
      state += {char(crate.column), char(crate.row)};
    return state;
  };
  std::set<std::string> seen = {stateOf(start)};
  for (std::deque<std::pair<Sokoban, std::string>> open = {{start, ""}}; !open.empty();
       open.pop_front()) {
    if (open.front().first.isSolved()) return open.front().second;
    for (const char letter : {'u', 'd', 'l', 'r'}) {
      Sokoban next = open.front().first;
      if (!next.move(letter) || !seen.insert(stateOf(next)).second) continue;
      open.emplace_back(std::move(next), open.front().second + letter);
    }
  }
  throw ScriptFault("the puzzle has no solution");
}

void solveWord(ScriptPlayer& script, const Text&) {
  if (!script.comes("步数:0") || !BoardManager::m_sBoardManager) throw ScriptFault("no new board");
  for (const char letter : shortestSolution(BoardManager::m_sBoardManager->puzzle())) {
    script.tap(letter == 'u' ? "上" : letter == 'd' ? "下" : letter == 'l' ? "左" : "右");
    script.wait(0.3f);
  }
}

const bool seekWordKnown = registerScriptWord("seek", &seekWord);
const bool onwardWordKnown = registerScriptWord("onward", &onwardWord);
const bool answerWordKnown = registerScriptWord("answer", &answerWord);
const bool solveWordKnown = registerScriptWord("solve", &solveWord);

}  // namespace

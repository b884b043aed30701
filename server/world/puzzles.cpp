#include "server/world/puzzles.h"

#include "core/random.h"
#include "minigames/rules/da_ti_manage.h"
#include "minigames/rules/sokoban.h"

namespace server::puzzles {
namespace {

const Feature kQuizTable("quiz", [] { DaTiManage::GI().Start(); });

}  // namespace

Text draw(int grade) {
  List<Ptr<Level>> fitting = New;
  for (const Ptr<Level>& level : numbers<LevelTable>("puzzles").levels) {
    if (level->grade == grade) fitting.add(level);
  }
  std::vector<std::string> rows;
  for (const Text& row : fitting[chance::next(0, fitting.count())]->rows) rows.push_back(row.str());
  return Text(Sokoban::turned(rows, chance::next(0, 8)));
}

void needSolved(const Text& level, const Text& moves) {
  // Keys aren't held to the buttons' step limit.
  constexpr size_t kLongestRecord = 10000;
  const std::optional<Sokoban> puzzle = Sokoban::parse(level.str());
  if (!puzzle || moves.str().size() > kLongestRecord || !puzzle->isSolvedBy(moves.str())) {
    refuse("道石还没有归位。");
  }
}

Text drawQuestion(const Text& group, const Text& last) {
  List<Text> ids = New;
  for (const Ptr<DaTiData>& question : DaTiManage::GI().getListDByName(group)) {
    if (question->isComplete() && question->id != last) ids.add(question->id);
  }
  if (ids.empty()) refuse("这里没有题可问。");
  return ids[chance::next(0, ids.count())];
}

bool isRightAnswer(const Text& question, const Text& answer) {
  const Ptr<DaTiData> row = DaTiManage::GI().getDByID(question);
  return row && row->Right == answer;
}

}  // namespace server::puzzles

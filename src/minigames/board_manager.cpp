#include "minigames/board_manager.h"

#include <algorithm>
#include <cctype>

#include "core/toast.h"
#include "engine/keys.h"
#include "engine/tween.h"

namespace {

constexpr float kBoardTile = 72, kBoardSide = 648;
constexpr float kBoardMoveSeconds = 0.25f;
constexpr float kFirstReplaySeconds = 0.2f, kReplaySeconds = 0.5f;

}  // namespace

BoardManager* BoardManager::show(const SokobanInfoOneD& level, Object* parent, SokobanHost& host) {
  if (m_sBoardManager) m_sBoardManager->Remove();
  const std::optional<Sokoban> puzzle = Sokoban::parse(level.content.str());
  if (!puzzle) {
    showToast("天道残缺，无法参悟。");
    return nullptr;
  }
  BoardManager& board = spawn("minigames/sokoban_board", parent)->need<BoardManager>();
  m_sBoardManager = &board;
  board.puzzle_ = *puzzle;
  board.host_ = &host;
  board.storedMoves_ = level.moves.str();
  board.SetupBoard();
  board.CheckWin();
  board.delay(kFirstReplaySeconds, [&board] { board.AutoMove(); });
  return &board;
}

void BoardManager::SetupBoard() {
  for (int row = 0; row < puzzle_.rows(); ++row) {
    for (Sokoban::Cell cell{0, row}; puzzle_.exists(cell); ++cell.column) {
      addTile(puzzle_.isWall(cell) ? wall : floor, cell);
      if (puzzle_.isGoal(cell)) addTile(goal, cell);
    }
  }
  for (const Sokoban::Cell cell : puzzle_.crates()) crates_.add(addTile(crate, cell));
  player_ = addTile(player, puzzle_.player());
  const float fit = kBoardSide / kBoardTile / float(std::max(puzzle_.columns(), puzzle_.rows()));
  object()->setScale({fit, fit});
}

Vec2 BoardManager::placeOf(Sokoban::Cell cell) const {
  return {(float(cell.column) - float(puzzle_.columns() - 1) / 2) * kBoardTile,
          (float(puzzle_.rows() - 1) / 2 - float(cell.row)) * kBoardTile};
}

Object* BoardManager::addTile(const Ptr<Template>& tile, Sokoban::Cell cell) {
  Object* made = Object::copy(tile, object());
  made->setPosition(placeOf(cell));
  return made;
}

void BoardManager::MovePos(char letter, bool isImmediately) {
  showStep(letter);
  if (moving && !isImmediately) return;
  if (!puzzle_.move(letter)) return;
  if (moving) host_->MoveEnd();  // the move that this one cuts short
  host_->AddPos(letter);
  moving = true;
  const auto slide = [&](Object* piece, Sokoban::Cell to, std::function<void()> onEnd) {
    Tween::stop(piece, Tween::Position);
    if (isImmediately) piece->setPosition(placeOf(to));
    else Tween::position(piece, placeOf(to), kBoardMoveSeconds, onEnd)->ease = Tween::Linear;
  };
  for (int i = 0; i < crates_.count(); ++i) {
    slide(crates_[i].get(), puzzle_.crates()[size_t(i)], {});
  }
  slide(player_.get(), puzzle_.player(), [this] { MoveEnded(); });
  if (isImmediately) MoveEnded();
}

void BoardManager::showStep(char letter) {
  const size_t way = std::string_view("udlr").find(letter);
  if (way == std::string_view::npos) return;
  constexpr Vec2 kEdges[] = {{0, 30}, {0, -30}, {-30, 0}, {30, 0}};
  Object* facing = player_->find("facing");
  facing->setActive(true);
  facing->setPosition(kEdges[way]);
  if (Tween::isRunning(player_.get(), Tween::Scale)) return;
  player_->setScale(kEdges[way].x == 0 ? Vec2{1.12f, 0.85f} : Vec2{0.85f, 1.12f});
  Tween::scale(player_.get(), {1, 1}, kBoardMoveSeconds);
}

void BoardManager::MoveEnded() {
  moving = false;
  host_->MoveEnd();
  CheckWin();
}

void BoardManager::CheckWin() {
  for (int i = 0; i < crates_.count(); ++i) {
    const bool onGoal = puzzle_.isGoal(puzzle_.crates()[size_t(i)]);
    crates_[i]->find("on")->setActive(onGoal);
    crates_[i]->find("off")->setActive(!onGoal);
  }
  if (isWin || !puzzle_.isSolved()) return;
  isWin = true;
  host_->Win();
}

void BoardManager::AutoMove() {
  if (autoStepNum >= storedMoves_.size()) return;
  const auto letter = static_cast<unsigned char>(storedMoves_[autoStepNum++]);
  host_->ToPos(char(std::tolower(letter)), true);
  delay(kReplaySeconds, [this] { AutoMove(); });
}

// Keys go past the host, so its step limit doesn't hold for them.
void BoardManager::onUpdate() {
  const Vec2 held = heldDirection();
  if (held.x != 0) MovePos(held.x > 0 ? 'r' : 'l', false);
  else if (held.y != 0) MovePos(held.y > 0 ? 'u' : 'd', false);
}

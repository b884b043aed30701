#pragma once
#include "engine/template.h"
#include "minigames/rules/sokoban.h"

// A level as the server sends it.
struct SokobanInfoOneD {
  Text content;  // see `Sokoban`
  Text moves;    // replayed on the new board; normally empty
};

// What a board tells the window that shows it.
class SokobanHost {
 public:
  virtual ~SokobanHost() = default;
  // Asks for a move; the host may refuse it.
  virtual void ToPos(char letter, bool isImmediately) = 0;
  // A move has begun, or has ended.
  virtual void AddPos(char letter) = 0;
  virtual void MoveEnd() = 0;
  // Called once for a board.
  virtual void Win() = 0;
};

// Shows a box-pushing puzzle and moves its pieces. Only one board is live at a time.
class BoardManager : public Component {
 public:
  static inline Ref<BoardManager> m_sBoardManager;

  // Builds a board below `parent`, in place of the live one. A malformed level gives a toast and
  // null. The host must outlive `parent`.
  static BoardManager* show(const SokobanInfoOneD& level, Object* parent, SokobanHost& host);
  void Remove() { object()->destroy(); }
  // Moves the player piece. A move that isn't immediate is dropped while another is under way.
  void MovePos(char letter, bool isImmediately);
  const Sokoban& puzzle() const { return puzzle_; }

  void onUpdate() override;

  Ptr<Template> floor, wall, goal, crate, player;
  COMPONENT(BoardManager, floor, wall, goal, crate, player)

 private:
  void SetupBoard();
  Vec2 placeOf(Sokoban::Cell cell) const;
  Object* addTile(const Ptr<Template>& tile, Sokoban::Cell cell);
  // Turns the player piece that way and lets it bounce, also when it can't move.
  void showStep(char letter);
  void MoveEnded();
  void CheckWin();
  // Replays the next stored move.
  void AutoMove();

  Sokoban puzzle_;
  SokobanHost* host_ = nullptr;
  std::string storedMoves_;
  size_t autoStepNum = 0;
  Ref<Object> player_;
  List<Ref<Object>> crates_ = New;  // in the order of the puzzle's
  bool moving = false, isWin = false;
};

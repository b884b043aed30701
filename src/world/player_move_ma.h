#pragma once
#include "engine/component.h"
#include "world/rules/player_move.h"

// Carries the player through a list of moves, one after the other, also over several maps. Its
// window keeps the screen from being touched until he has arrived.
class PlayerMoveMa : public Component {
 public:
  NEWEST(PlayerMoveMa, m_sPlayerMoveMa)

  void ShowList(const List<Ptr<PlayerMoveC>>& list, bool reset);
  void Run(Ptr<PlayerMoveC> move);
  void onUpdate() override;

  List<Ptr<PlayerMoveC>> listC = New;  // the moves to come
  Ptr<PlayerMoveC> m_oRunC;
  bool isReset = false;
  COMPONENT(PlayerMoveMa)

 private:
  void end();
  void Close();
};

// Covers the screen and walks the player through the given moves.
void ShowPlayerMove(const List<Ptr<PlayerMoveC>>& moves, bool isReset);

#pragma once
#include "base/fields.h"

// Where the player is put or walks: a part of the chapter and a cell of its map. Without a cell
// (−10000) it is the part's start.
struct PlayerMoveC : Record {
  int toPart = 0;
  int x = -10000, y = -10000;
  float m_fMoveTime = 0, m_fDelayTime = 0;
  std::function<void()> m_oEndCB;

  PlayerMoveC() = default;
  explicit PlayerMoveC(int part, int x = -10000, int y = -10000) : toPart(part), x(x), y(y) {}
  FIELDS(PlayerMoveC, toPart, x, y, m_fMoveTime, m_fDelayTime, m_oEndCB)
};

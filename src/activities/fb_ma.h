#pragma once
#include "base/text.h"

// The events that a node of a trial starts: a quiz or a puzzle. The server judges it and names the
// node that follows, which then runs as if the player had pressed its button. One event at a time.
class FB_Ma {
 public:
  // `name` is who asks, `node` the event's node, and `idx` the button that has led to it.
  static void WS_F_Rand_GetDaTi(const Text& name, const Text& node, int idx);
  static void WS_F_Rand_GetTD(const Text& name, const Text& node, int idx);
  // Hands in the move record of the solved puzzle.
  static void TianDaoEnd(const Text& moves);
};

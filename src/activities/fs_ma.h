#pragma once
#include <functional>

#include "base/text.h"

// The activities of the upper world. Each is one request, often after a question. None looks at
// what the player can afford: the server decides, and its refusal says why.
class FS_Ma {
 public:
  // Asks the player; `send` runs when he agrees, after the top popup has closed if `closesPopup`.
  static void confirm(const Text& question, bool closesPopup, std::function<void()> send);

  // Buys a duel permit (`isJD`) or gives alms to the beggar. With `isCheck` the price is fetched,
  // and the player is asked first.
  static void WS_FreeFS_JueDouXuKe(bool isCheck, bool isJD);
};

#pragma once
// Replays of the fights that the server keeps.
#include <functional>

#include "base/text.h"

namespace replays {

// What becomes of the windows from which a replay is asked for. Both are optional.
struct Origin {
  std::function<void()> hide;       // a sound record has come, and is about to be shown
  std::function<void()> showAgain;  // the player leaves the fight screen
};

// Fetches and shows a fight of a contest by its ids (1804).
void showKept(int saveId, int saveIdx, Origin origin = {});
// The same for the run of `isAutoTest`, which goes through the records of id 1.
void showForAutoTest(int saveIdx);
// The same for the duel of a chat line.
void showDuel(int lineId, Origin origin = {});
// The same for the `battleID` of a chat line (500).
void showStored(const Text& battleId);

// The player has left the fight screen, after a replay or not.
void onFightScreenLeft();

}  // namespace replays

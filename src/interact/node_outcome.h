#pragma once
#include "base/text.h"

// Whether a reward of this name gives or changes something, also where no popup is open: after a
// fight, or when the server says so. ChatWindow::getRewardS_4Goods does it.
bool isOutcome(const Text& word);

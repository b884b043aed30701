#pragma once
#include "base/text.h"

// The log line about a change of the player's state of mind: `cause`, then by how much his
// "扬善值" (a change above 0) or his "杀戮值" has grown.
Text mindLine(const Text& cause, int change);

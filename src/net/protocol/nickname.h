#pragma once
#include "base/text.h"

// What a name may be made of, for the window that asks and the server that books alike.

// Why a name holds characters that none may have; none when it doesn't.
Text objectionToNameCharacters(const Text& name);
// Why a player can't call himself so, whether the name is taken or not; none when he can.
Text objectionToNickname(const Text& name);

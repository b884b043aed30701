#pragma once
#include "engine/object.h"

class CharacterWin;

// Popups lie below the windows. This lifts one that a window has opened over them; it may be none.
void liftOverWindows(const Ref<CharacterWin>& popup);

#pragma once
#include "base/vec2.h"

// The direction of the arrow keys, or W, A, S and D, that are held now: −1, 0 or 1 on each axis, y
// upwards. Zero while a text field has the focus.
Vec2 heldDirection();

#pragma once
#include "world/rules/player_move.h"

// Words of steps that carry the player somewhere: "前往_2_x_0_y_1" is the cell (0, 1) of part 2.
// Throws when the word has another form.
Ptr<PlayerMoveC> readMove(const Text& word, const Text& prefix);
// Lets him walk a way of several such words, with "~" between them; each of its moves waits first.
void walkWord(const Text& word, const Text& prefix, float moveTime, float delayTime);

#pragma once
#include "data/explains_data.h"

// Draws by weight one of the catalogue's finds at a place, leaving out those that the player has
// obtained. None when nothing is left.
Ptr<explainsData> drawFind(const Text& place);

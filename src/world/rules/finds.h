#pragma once
#include "data/explains_data.h"

class M_PData;

// Draws by weight one of the catalogue's finds at a place, leaving out those that the player has
// obtained. None when nothing is left.
Ptr<explainsData> drawFind(const Text& place);
// Whether a find stands for having found nothing.
bool isBlankFind(const explainsData& find);
// The line of the log that names a find.
Text findText(const explainsData& find);
// Gives a find to the player. All but copper and stones can be found only once.
void bookFind(M_PData& pd, const explainsData& find);

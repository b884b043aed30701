#pragma once
#include "base/text.h"

class Label;

// Explains the catalogue entry of that name beside a label. Does nothing without such an entry.
void explainEntry(const Text& name, const Label& beside);

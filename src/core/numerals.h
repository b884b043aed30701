#pragma once
#include "base/text.h"

// The Chinese numeral of 0 to 10 and of the tens up to 90; empty for any other number.
Text numToString(int num);
// The number of such a numeral; 0, with a log line, for any other word.
int ageToNumF(const Text& s);
// A rough age in words: "约三十多" for 37.
Text ageNumToS(int num);

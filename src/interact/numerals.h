#pragma once
#include "base/text.h"

// The Chinese numeral of 0 to 10 and of the tens up to 90; empty for any other number.
Text numToString(int num);

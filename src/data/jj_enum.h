#pragma once
#include "base/fields.h"

// The kinds of experience; 炼体 and 修真 are the two tracks of cultivation.
ENUM(JJEnum, 炼体 = 0, 修真 = 1, 炼体资质 = 3, 修真资质 = 4, 魅力 = 5, 无 = 100)

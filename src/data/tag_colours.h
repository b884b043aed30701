#pragma once
#include "base/colour.h"
#include "base/dic.h"

// The colours of words that stand out in texts; `ManageColor` fills them.
inline Dic<Text, Colour> tagColours = New;

#pragma once
#include <string_view>

// Stands where a feature is called that doesn't exist yet. Each feature is logged once.
void notBuilt(std::string_view feature);
// The same when the player's own tap asked for it: he is told "暂未开放" each time.
void notBuiltTap(std::string_view feature);

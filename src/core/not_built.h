#pragma once
#include <functional>
#include <string_view>

#include "base/text.h"

// Stands where a feature is called that doesn't exist yet. Each feature is logged once.
void notBuilt(std::string_view feature);
// The same when the player's own tap asked for it: he is told "暂未开放" each time.
void notBuiltTap(std::string_view feature);
// How the player is told; the window manager sets it.
void setNotBuiltToast(std::function<void(const Text&)> show);

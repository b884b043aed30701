#pragma once
#include <functional>

#include "base/text.h"

// Tells the player something in passing. Callable on any thread; without a screen it is logged.
void showToast(const Text& text);
// How it is shown; the window manager sets it.
void setToast(std::function<void(const Text&)> show);

#pragma once
#include <functional>

#include "base/text.h"

// Shows a toast, a short message that fades. Callable on any thread; without a screen it is logged.
void showToast(const Text& text);
// Sets the function that shows toasts; called by the window manager.
void setToast(std::function<void(const Text&)> show);

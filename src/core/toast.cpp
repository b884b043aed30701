#include "core/toast.h"

#include "base/log.h"

namespace {
std::function<void(const Text&)> shown;
}

void showToast(const Text& text) {
  if (shown) {
    shown(text);
  } else {
    logInfo("toast: " + text);
  }
}

void setToast(std::function<void(const Text&)> show) { shown = std::move(show); }

#include "core/toast.h"

#include "base/log.h"
#include "core/game_lock.h"
#include "core/loom.h"

namespace {
std::function<void(const Text&)> shown;  // the program's
}

void showToast(const Text& text) {
  if (!IsMainThread() && Loom::GI()) {
    Loom::QueueOnMainThread([text] { showToast(text); });
  } else if (shown) {
    shown(text);
  } else {
    logInfo("toast: " + text);
  }
}

void setToast(std::function<void(const Text&)> show) { shown = std::move(show); }

#include "core/not_built.h"

#include <mutex>
#include <set>
#include <string>

#include "base/log.h"

namespace {
std::mutex lock;
std::set<std::string, std::less<>> named;
std::function<void(const Text&)> toast;
}  // namespace

void notBuilt(std::string_view feature) {
  {
    std::lock_guard guard(lock);
    if (!named.emplace(feature).second) return;
  }
  logInfo("not built yet: " + std::string(feature));
}

void notBuiltTap(std::string_view feature) {
  notBuilt(feature);
  if (toast) toast("暂未开放");
}

void setNotBuiltToast(std::function<void(const Text&)> show) { toast = std::move(show); }

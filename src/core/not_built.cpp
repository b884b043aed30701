#include "core/not_built.h"

#include <mutex>
#include <set>
#include <string>

#include "base/log.h"
#include "core/toast.h"

namespace {
std::mutex lock;
std::set<std::string, std::less<>> named;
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
  showToast("机缘未到，暂未开放。");
}

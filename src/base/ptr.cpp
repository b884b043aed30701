#include "base/ptr.h"

#include <mutex>

namespace {

// Guards the moment in which a last reference goes while somebody follows a weak link.
std::mutex& linkLock() {
  static std::mutex* lock = new std::mutex;
  return *lock;
}

}  // namespace

Counted::~Counted() {
  LinkPoint* p = point_.load();
  if (p && --p->links == 0) delete p;
}

void Counted::release() const {
  if (refs_.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
  if (point_.load(std::memory_order_acquire)) cutLinks();
  delete this;
}

bool Counted::retainIfAlive() const {
  int n = refs_.load();
  while (n > 0) {
    if (refs_.compare_exchange_weak(n, n + 1)) return true;
  }
  return false;
}

LinkPoint* Counted::linkPoint() const {
  if (LinkPoint* p = point_.load(std::memory_order_acquire)) return p;
  std::lock_guard guard(linkLock());
  if (LinkPoint* p = point_.load()) return p;
  auto* p = new LinkPoint;
  p->target = const_cast<Counted*>(this);
  point_.store(p, std::memory_order_release);
  return p;
}

void Counted::cutLinks() const {
  std::lock_guard guard(linkLock());
  // Links made after this (a callback that still runs in a destroyed object) read as none too.
  LinkPoint* p = point_.load();
  if (!p) {
    p = new LinkPoint;
    point_ = p;
  }
  p->target = nullptr;
}

Counted* lockTarget(LinkPoint* point) {
  std::lock_guard guard(linkLock());
  Counted* p = point->target;
  return p && p->retainIfAlive() ? p : nullptr;
}

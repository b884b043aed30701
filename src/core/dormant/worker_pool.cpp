#include "core/dormant/worker_pool.h"

#include <algorithm>

#include "base/log.h"
#include "core/random.h"

WorkerPool& WorkerPool::GI() {
  static WorkerPool pool;
  return pool;
}

WorkerPool::WorkerPool() {
  const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
  for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { work(); });
}

WorkerPool::~WorkerPool() {
  {
    const std::lock_guard guard(lock_);
    ends_ = true;
  }
  changed_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void WorkerPool::queue(const char* what, std::function<void()> job) {
  const auto seed = uint64_t(chance::next(0, INT32_MAX));
  {
    const std::lock_guard guard(lock_);
    jobs_.push_back([what, seed, job = std::move(job)] {
      chance::seed(seed);
      try {
        job();
      } catch (...) {
        logCaught(what);
      }
    });
  }
  changed_.notify_all();
}

void WorkerPool::waitUntilIdle() {
  std::unique_lock guard(lock_);
  changed_.wait(guard, [this] { return jobs_.empty() && running_ == 0; });
}

void WorkerPool::work() {
  std::unique_lock guard(lock_);
  while (true) {
    changed_.wait(guard, [this] { return ends_ || !jobs_.empty(); });
    if (ends_) return;
    std::function<void()> job = std::move(jobs_.front());
    jobs_.pop_front();
    ++running_;
    guard.unlock();
    job();
    job = nullptr;
    guard.lock();
    --running_;
    changed_.notify_all();
  }
}

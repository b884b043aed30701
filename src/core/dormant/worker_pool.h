#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// A few threads that work off a queue. They are made at first use and joined when the program
// ends; what is still queued then is dropped.
class WorkerPool {
 public:
  static WorkerPool& GI();
  ~WorkerPool();

  // Queues a job. Its errors are logged under `what`. It draws from a generator of its own, seeded
  // from the caller's, so that a seeded run repeats itself.
  void queue(const char* what, std::function<void()> job);
  // Returns when no job is queued or running. Never call it with the game's lock.
  void waitUntilIdle();

 private:
  WorkerPool();
  void work();

  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;
  int running_ = 0;
  bool ends_ = false;
  std::vector<std::thread> threads_;
};

#pragma once
#include <functional>

#include "base/text.h"

// Whatever ends at a time is a stored job. Jobs run in the order of their times, each as one
// transaction, also when the server was down meanwhile. One that refuses is dropped; one that fails
// is logged and tried again an hour later.
namespace server {

// `kind`, `account` and `key` identify a job: scheduling the same one again moves it.
struct Job {
  Text kind;
  int account = 0;  // whom it concerns; 0 for nobody
  Text key = "";    // tells several jobs of one kind and account apart
  Text data = "";   // whatever the feature needs, such as the JSON of a record
};

void schedule(double time, const Job& job);
void cancel(const Job& job);
// Says what jobs of a kind do. Call it while the feature is set up.
void onJob(const char* kind, std::function<void(const Job&)> run);

// For the frame: when the next job is due (infinity without one); running all that are due by
// `time`, which the clock shows afterwards.
double nextJobTime();
void runJobsUntil(double time);

}  // namespace server

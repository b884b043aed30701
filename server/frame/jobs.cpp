#include "server/frame/jobs.h"

#include <cmath>
#include <map>

#include "base/log.h"
#include "server/frame/connection.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

std::map<Text, std::function<void(const Job&)>>& jobRunners() {
  static std::map<Text, std::function<void(const Job&)>> all;
  return all;
}

void runJob(const Job& job) {
  try {
    transact([&] {
      const auto runner = jobRunners().find(job.kind);
      if (runner == jobRunners().end()) throw GameError("no feature runs this kind");
      cancel(job);
      runner->second(job);
    });
  } catch (const Refusal&) {
    transact([&] { cancel(job); });
  } catch (...) {
    logCaught("job " + job.kind);
    transact([&] { schedule(exactNow() + kHour, job); });
  }
}

}  // namespace

void schedule(double time, const Job& job) {
  sql("REPLACE INTO jobs (due, kind, account, key, data) VALUES (?, ?, ?, ?, ?)", time, job.kind,
      job.account, Text("") + job.key, job.data);
}

void cancel(const Job& job) {
  sql("DELETE FROM jobs WHERE kind = ? AND account = ? AND key = ?", job.kind, job.account,
      Text("") + job.key);
}

void onJob(const char* kind, std::function<void(const Job&)> run) {
  if (!jobRunners().try_emplace(kind, std::move(run)).second) {
    throw GameError(std::string("two features run the job ") + kind);
  }
}

double nextJobTime() {
  const std::optional<Row> next = sqlRow("SELECT due FROM jobs ORDER BY due LIMIT 1");
  return next ? next->real(0) : INFINITY;
}

void runJobsUntil(double time) {
  reportEndedSessions();
  while (
      const std::optional<Row> next = sqlRow(
          "SELECT due, kind, account, key, data FROM jobs WHERE due <= ? ORDER BY due, id LIMIT 1",
          std::max(time, exactNow()))) {
    advanceClock(next->real(0));
    runJob({next->text(1), next->integer(2), next->text(3), next->text(4)});
  }
  advanceClock(time);
}

}  // namespace server

// The reports of the button "报告错误", kept for the host in the table `error_reports`.
#include <cstddef>

#include "core/json.h"
#include "net/protocol/service_messages.h"
#include "server/call.h"

namespace server {
namespace {

constexpr size_t kMostReportBytes = 256 * 1024;
constexpr int kReportsPerDay = 3, kReportsKept = 100;

void storeErrorReport(Call& c, const WS_ReportErrorC& ask) {
  const Text json = G_Fun::getObToJosn(ask);
  if (json.str().size() > kMostReportBytes) refuse("报告太大，无法上传。");
  c.daily("error reports").use(kReportsPerDay, "今天的报告已经收到了，多谢。");
  const int id =
      sqlNumber("INSERT INTO error_reports (account, time, json) VALUES (?, ?, ?) RETURNING id",
                c.id(), now(), json);
  sql("DELETE FROM error_reports WHERE id <= ?", id - kReportsKept);
}

const Feature kErrorReports("error reports", [] {
  schema("error reports", {"CREATE TABLE error_reports (id INTEGER PRIMARY KEY, account INTEGER, "
                           "time INTEGER, json TEXT)"});
  on(kReportError, {.needs = Needs::Account}, storeErrorReport);
});

}  // namespace
}  // namespace server

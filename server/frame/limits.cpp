#include "server/frame/limits.h"

#include "server/frame/clock.h"
#include "server/frame/refusal.h"

namespace server {
namespace {

Limit limitInPeriod(Ptr<LimitCount>& count, int period) {
  if (!count || count->period != period) {
    count = New;
    count->period = period;
  }
  return Limit(count->used);
}

}  // namespace

void Limit::use(int most, const Text& tip, int count) {
  if (count < 0) refuse(kBadRequest);
  if (count > left(most)) refuse(tip);
  add(count);
}

Limit LimitCounts::ofToday(const Text& name) { return limitInPeriod(daily.need(name), today()); }

}  // namespace server

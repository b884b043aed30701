#include "server/frame/limits.h"

#include "server/frame/clock.h"
#include "server/frame/refusal.h"

namespace server {

void Limit::use(int most, const Text& tip, int count) {
  if (count < 0) refuse(kBadRequest);
  if (count > left(most)) refuse(tip);
  add(count);
}

Limit LimitCounts::ofToday(const Text& name) {
  Ptr<LimitCount>& count = daily.need(name);
  if (!count || isPastDay(count->period)) {
    count = New;
    count->period = today();
  }
  return Limit(count->used);
}

}  // namespace server

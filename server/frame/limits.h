#pragma once
#include "server/frame/account.h"

namespace server {

// The count of one `Limit`, and the day or week that it belongs to.
struct LimitCount : Record {
  int period = 0, used = 0;
  FIELDS(LimitCount, period, used)
};

// The limits of one account or save, by name.
struct LimitCounts : Record {
  Dic<Text, Ptr<LimitCount>> daily = New, weekly = New;
  FIELDS(LimitCounts, daily, weekly)

  Limit ofToday(const Text& name);
  Limit ofThisWeek(const Text& name);
};

}  // namespace server

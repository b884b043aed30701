#pragma once
#include "server/frame/account.h"

namespace server {

// The count of one `Limit`, and the day that it belongs to.
struct LimitCount : Record {
  int period = 0, used = 0;
  FIELDS(LimitCount, period, used)
};

// The limits of one account or save, by name.
struct LimitCounts : Record {
  Dic<Text, Ptr<LimitCount>> daily = New;
  FIELDS(LimitCounts, daily)

  Limit ofToday(const Text& name);
};

}  // namespace server

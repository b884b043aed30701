#pragma once
// The descendants who can be sent to the other world.

#include "data/pd_sd.h"

// The descendants found so far.
struct DB_YJ_CreateRole : Record {
  List<Ptr<PD_SD>> list_pd_sd = New;  // oldest first
  int times = 1;                      // tries left
  FIELDS(DB_YJ_CreateRole, list_pd_sd, times)
  FIELD_NOTES(DB_YJ_CreateRole, {"times", AlwaysWritten | OwnDefault, 1})
};

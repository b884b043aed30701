#pragma once
// The descendants who can be sent to the other world.

#include "data/pd_sd.h"

// The candidates found so far.
struct DB_YJ_CreateRole : Record {
  static constexpr int kMostCandidates = 10, kMostJadeAtOnce = 10;

  // The oldest one makes room when there are too many.
  void add(const Ptr<PD_SD>& candidate) {
    list_pd_sd.add(candidate);
    if (list_pd_sd.count() > kMostCandidates) list_pd_sd.removeAt(0);
  }

  List<Ptr<PD_SD>> list_pd_sd = New;  // oldest first
  int times = 1;                      // searches left
  FIELDS(DB_YJ_CreateRole, list_pd_sd, times)
  FIELD_NOTES(DB_YJ_CreateRole, {"times", AlwaysWritten | OwnDefault, 1})
};

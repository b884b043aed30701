#pragma once
#include "base/fields.h"

// One group of the contest on the void summit.
struct TotalRankOneD : Record {
  // Whether a Dao age of so many game days belongs to it.
  bool isIn(int passD) const { return fromDay <= passD && passD < toDay; }

  Text id, name;
  int fromDay = 0, toDay = 0;
  int idx = 0;  // of its rank list
  // The stones of a place slide from `start_ls` down to `end_ls` at place `end_idx`, which is also
  // the last one with a title.
  int start_ls = 0, end_ls = 0, end_idx = 0;
  int win_ls = 0;  // more for each win
  FIELDS(TotalRankOneD, id, name, fromDay, toDay, idx, start_ls, end_ls, end_idx, win_ls)
};

struct TotalRankD : Record {
  Dic<Text, Ptr<TotalRankOneD>> data = New;
  FIELDS(TotalRankD, data)
};

// The groups of the summit's contest: config_total_rank.json. Lookups answer none without a match.
class TotalRank {
 public:
  static TotalRank& GI();
  // Reads the table once. Of two groups with one name or `idx` the first counts.
  void Init();

  const Dic<Text, Ptr<TotalRankOneD>>& getD() const { return m_oData->data; }
  Ptr<TotalRankOneD> getD4Name(const Text& name) const;
  Ptr<TotalRankOneD> getIdxD(int idx) const;
  bool isTotoalIdx(int idx) const { return bool(getIdxD(idx)); }
  // The last group whose range holds this Dao age in game days.
  Ptr<TotalRankOneD> getD4Day(int day) const;

 private:
  Ptr<TotalRankD> m_oData = New;
};

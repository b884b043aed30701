#pragma once
#include "base/fields.h"

// A title that a person can win and wear.
struct ChengHaoOne : Record {
  // Whether it is won this way: kind and value.
  bool isIn(const Text& k, const Text& v) const;

  Text id, name, explain;
  int keep_day = 0;
  List<Text> get_k, get_v;
  bool un_have_time = false;  // it never ends
  FIELDS(ChengHaoOne, id, name, explain, keep_day, get_k, get_v, un_have_time)
};

struct ChengHaoD : Record {
  Dic<Text, Ptr<ChengHaoOne>> data = New;
  Dic<Text, Ptr<ChengHaoOne>> name_data = New;
  Dic<Text, Ptr<ChengHaoOne>> idx_data = New;
  FIELDS(ChengHaoD, data, name_data, idx_data)
};

// The titles: those of the table, and one for each place of a contest.
class ChengHaoData : public Counted {
 public:
  static Ptr<ChengHaoData> GI();
  void Init();
  // Adds a title for each place of a contest's group but the first, which the table holds.
  void addContest(const Text& group, int idx, int end_idx);
  // The title of that name, or none.
  Ptr<ChengHaoOne> getD(const Text& d) const { return m_oData->name_data.get(d); }
  // The first title won this way, or none.
  Ptr<ChengHaoOne> getD4KV(const Text& k, const Text& v) const;

  Ptr<ChengHaoD> m_oData = New;
};

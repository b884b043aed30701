#pragma once
#include "base/fields.h"

// A talent: what it adds, at once and for each level.
struct TianFuDataOneD : Record {
  // Checks the row and completes its description.
  void Init();
  // What one of its effects adds at a level.
  float getAdd(int idx, int lv) const { return baseV.get(idx) + AddV[idx] * float(lv); }
  // The same by the effect's name; the last one of that name counts, 0 when there is none.
  float getAdd4Key(const Text& key, int lv) const;

  Text id, name, explain, tf_type;
  List<Text> AddK;
  List<float> AddV;   // for each level
  List<float> baseV;  // at once; may be shorter
  int JJ_Idx = 0;
  int tz_score = 0;
  bool is_initOver = false;  // works when a battle starts
  FIELDS(TianFuDataOneD, id, name, explain, tf_type, AddK, AddV, baseV, JJ_Idx, tz_score,
         is_initOver)
};

struct TianFuDataD : Record {
  Dic<Text, Ptr<TianFuDataOneD>> data = New;
  FIELDS(TianFuDataD, data)
  Dic<Text, Ptr<TianFuDataOneD>> name_data = New;
};

// The talents.
class TianFuData : public Counted {
 public:
  static Ptr<TianFuData> GI();
  void Init();
  const Dic<Text, Ptr<TianFuDataOneD>>& getDic() const { return m_oData->data; }
  Ptr<TianFuDataOneD> getD(const Text& id) const { return m_oData->data[id]; }
  // The talent of that name, or none.
  Ptr<TianFuDataOneD> getDByName(const Text& name) const { return m_oData->name_data.get(name); }

  Ptr<TianFuDataD> m_oData = New;
};

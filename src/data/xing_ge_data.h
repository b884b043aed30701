#pragma once
#include "base/fields.h"

class M_PData;

// A personality, and which others it likes and hates.
struct XingGeDataOneD : Record {
  Text id, name, explain;
  List<Text> xg_like, xg_hate;
  FIELDS(XingGeDataOneD, id, name, explain, xg_like, xg_hate)
};
struct XingGeDataD : Record {
  Dic<Text, Ptr<XingGeDataOneD>> data = New;
  FIELDS(XingGeDataD, data)
  Dic<Text, Ptr<XingGeDataOneD>> name_data = New;
};

class XingGeData : public Counted {
 public:
  static const Ptr<XingGeData>& GI();
  void Init();

  const Dic<Text, Ptr<XingGeDataOneD>>& getDic() const { return m_oData->data; }
  Ptr<XingGeDataOneD> getD(const Text& id) const { return m_oData->data[id]; }
  Ptr<XingGeDataOneD> getDByName(const Text& name) const { return m_oData->name_data.get(name); }
  // The affinity of personality `to` for `from`: 2 likes it, 0.5 hates it, 1 doesn't care.
  float getXG_Rate(const Text& to, const Text& from) const;
  // The same for the person named `o_n` and `pd`.
  float getXG_Rate4PD(const Ptr<M_PData>& pd, const Text& o_n) const;

  Ptr<XingGeDataD> m_oData = New;
};

// A word for a part of the stances between evil (−100) and righteous (100).
struct LiChangDataOneD : Record {
  Text id, name, parent;
  List<Text> actions;
  int from = 0, to = 0;  // both included
  FIELDS(LiChangDataOneD, id, name, parent, actions, from, to)
};
struct LiChangDataD : Record {
  Dic<Text, Ptr<LiChangDataOneD>> data = New;
  FIELDS(LiChangDataD, data)
  Dic<Text, Ptr<LiChangDataOneD>> name_data = New;
};

class LiChangData : public Counted {
 public:
  static const Ptr<LiChangData>& GI();
  void Init();
  const Dic<Text, Ptr<LiChangDataOneD>>& getDic() const { return m_oData->data; }
  // The word for a stance; "1" where the table has a gap.
  Ptr<LiChangDataOneD> getDByNum(int num) const;

  Ptr<LiChangDataD> m_oData = New;
};

#pragma once
#include "base/fields.h"

class M_PData;

// A set of equipment: each piece worn adds its share.
struct TaoZhuangOne_D : Record {
  // What so many pieces add, by the order of `AddK`; none for none. Six pieces count as seven.
  List<double> getAddKV(int num) const;

  Text name, id, explain;
  double weight = 0;
  List<Text> AddK;
  List<double> AddV;  // for each piece
  FIELDS(TaoZhuangOne_D, name, id, explain, weight, AddK, AddV)
};

struct TaoZhuang_D : Record {
  Dic<Text, Ptr<TaoZhuangOne_D>> data = New;
  FIELDS(TaoZhuang_D, data)
  Dic<Text, Ptr<TaoZhuangOne_D>> name_data = New;
};

// What the description of an item tells about its set.
struct TaoZhuangShowD : Record {
  Text name, explain, addV, num, center;
  FIELDS(TaoZhuangShowD, name, explain, addV, num, center)
};

// The sets of equipment.
class TaoZhuang_Ma : public Counted {
 public:
  static Ptr<TaoZhuang_Ma> GI();
  void OnStart();
  const Dic<Text, Ptr<TaoZhuangOne_D>>& getD() const { return m_oData->data; }
  // The set of that name, or none.
  Ptr<TaoZhuangOne_D> getDByName(const Text& n) const { return m_oData->name_data.get(n); }
  // How far somebody has come with a set.
  Ptr<TaoZhuangShowD> getTZShowD(const Text& n, M_PData& wearer) const;

  Ptr<TaoZhuang_D> m_oData = New;
};

#pragma once
#include "base/fields.h"

// A group of portraits, for the numbers from `min` to below `max`.
struct TouXiangDOneD : Record {
  Text id;
  int min = 0, max = 0;
  List<Text> list_tx_n;
  FIELDS(TouXiangDOneD, id, min, max, list_tx_n)
};

// The portraits of the online world.
class TouXiangD : public Counted {
 public:
  struct TouXiangDD : Record {
    Dic<Text, Ptr<TouXiangDOneD>> data = New;
    FIELDS(TouXiangDD, data)
  };

  static Ptr<TouXiangD> GI();
  // Loads the table, once.
  void Init();
  // The portrait that a person of the online world wears; none in the story.
  Text getPD_TX(const Text& pd_name) const;
  // The sprite that stands for a person in every window: his portrait when a picture of it is
  // there, else the seal of his name.
  Text pictureOf(const Text& pd_name) const { return pictureOf(pd_name, getPD_TX(pd_name)); }
  static Text pictureOf(const Text& pd_name, const Text& portrait);
  // A drawn portrait of the group that holds this number; none when there is none.
  Text getPD_TX_N(int n) const;
  const Dic<Text, Ptr<TouXiangDOneD>>& getD() const { return m_oData->data; }
  Text getTX4Idx(int idx) const { return list_tx.get(idx); }
  Ptr<TouXiangDOneD> getD4ID(const Text& id) const { return m_oData->data.get(id); }

  Ptr<TouXiangDD> m_oData;
  List<Text> list_tx = New;
};

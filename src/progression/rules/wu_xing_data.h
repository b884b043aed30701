#pragma once
#include "base/colour.h"
#include "base/fields.h"

// What an element gives to a person.
struct WuXingFixC : Record {
  int wh_num = 0;     // his value in the element
  int add_rate = 0;   // bonus in percent
  int lv_up_exp = 0;  // size of the present step
  int jj_n = 0;
  Text jj_s;  // the tier, as a numeral
  bool isMax = false;
  FIELDS(WuXingFixC, wh_num, add_rate, lv_up_exp, jj_n, jj_s, isMax)
};

// The elements: five basic ones, and those mixed from them.
class WuXingData : public Counted {
 public:
  struct WuXingDataOneD : Record {
    void init();
    // The basic element that it has most of; empty when it has none.
    Text getShowName() const;

    Text name;
    List<Text> n_list;  // what it is mixed from …
    List<int> n_rate;   // … in percent
    int minJJ = 0;
    FIELDS(WuXingDataOneD, name, n_list, n_rate, minJJ)
  };
  struct WuXingDataD : Record {
    Dic<Text, Ptr<WuXingDataOneD>> data = New;
    FIELDS(WuXingDataD, data)
    Dic<Text, Ptr<WuXingDataOneD>> name_data = New;
  };

  static Ptr<WuXingData> GI();
  void Init();
  List<Text> getWH_List() const { return listWH.copy(); }
  const Dic<Text, Ptr<WuXingDataOneD>>& getD() const { return m_oData->data; }
  Ptr<WuXingDataOneD> getDByName(const Text& n) const { return m_oData->name_data.get(n); }
  static Colour getWH_Color(const Text& s);
  // What element `s` gives to a person with these values.
  Ptr<WuXingFixC> getWH_FixC(const Dic<Text, int>& pd_wh, const Text& s) const;

  Ptr<WuXingDataD> m_oData = New;
  List<Text> listWH = New;
};

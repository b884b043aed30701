#pragma once
#include "base/fields.h"

// One level of a martial art.
struct WuGongOneData : Record {
  Text id;  // the level's number
  Text name, color;
  int needExp = 0;  // experience that leads to the next level
  FIELDS(WuGongOneData, id, name, color, needExp)
};

struct WuGongDataList : Record {
  Dic<Text, Ptr<WuGongOneData>> data = New;
  FIELDS(WuGongDataList, data)
  Dic<int, Ptr<WuGongOneData>> lv_data = New;
};

// The levels of martial arts.
class XiuLianWuGong : public Counted {
 public:
  static Ptr<XiuLianWuGong> m_sXiuLianWuGong;
  static const Ptr<XiuLianWuGong>& GI() { return m_sXiuLianWuGong; }
  void onStart();
  // A level, or none. An art that hasn't broken through (`isNoPass`) stops at level 10.
  Ptr<WuGongOneData> getDByLV(int lv, bool isNoPass) const;
  // Experience up to the end of that level.
  int getMax(int lv) const { return maxDicExp[lv]; }

  Ptr<WuGongDataList> m_oData = New;
  Dic<int, int> maxDicExp = New;
};

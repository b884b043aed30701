#pragma once
#include "data/jj_enum.h"

// A band of aptitude, with its name.
struct ZhiZiOneData : Record {
  JJEnum getType() const { return JJEnum(type); }

  Text id, name;
  int from = 0, to = 0;
  int type = 0;  // the track, a JJEnum
  FIELDS(ZhiZiOneData, id, name, from, to, type)
};

struct ZhiZiDataList : Record {
  Dic<Text, Ptr<ZhiZiOneData>> data = New;
  FIELDS(ZhiZiDataList, data)
  Dic<Text, Ptr<ZhiZiOneData>> name_data = New;
};

// The names of aptitudes.
class XiuLianZhiZi : public Counted {
 public:
  static Ptr<XiuLianZhiZi> m_sXiuLianZhiZi;
  static const Ptr<XiuLianZhiZi>& GI() { return m_sXiuLianZhiZi; }
  void onStart();
  // The band of an aptitude on a track; the last one for an aptitude outside of all.
  Ptr<ZhiZiOneData> getD(int num, JJEnum type) const;

  Ptr<ZhiZiDataList> m_oData = New;
};

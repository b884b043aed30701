#pragma once
#include "base/fields.h"

// One trial of the story's illusion realm (HuanJing).
struct HuanJingOneData : Record {
  // Whether these choices complete one of the conditions. A trial without conditions, or one of
  // chance, takes any.
  bool isPass(const List<Text>& choices) const;
  bool isRand() const { return needCondi.get(0) == "概率"; }
  // The phantom's judgement: the choices must pass, and so must one draw against the product of
  // the `factors`, which are percentages.
  bool judge(const List<Text>& choices, const List<int>& factors) const;

  Text id, name;
  int part = 0;          // the chapter part with its map
  List<Text> needCondi;  // alternatives; each joins the choices that it needs with "_"
  FIELDS(HuanJingOneData, id, name, part, needCondi)
};

struct HuanJingDataList : Record {
  Dic<Text, Ptr<HuanJingOneData>> data = New;
  FIELDS(HuanJingDataList, data)
  Dic<int, Ptr<HuanJingOneData>> p_data = New;  // by part
};

// The table of trials.
class HuanJingData {
 public:
  void Init();
  // The trial of a chapter part, or none.
  Ptr<HuanJingOneData> getD(int part) const { return m_oData->p_data.get(part); }
  // One of the first six trials whose name isn't in `passed`, by chance; after them the last one.
  Ptr<HuanJingOneData> drawTrial(const Dic<Text, bool>& passed) const;

  Ptr<HuanJingDataList> m_oData = New;
};

#pragma once
#include "core/base_data.h"
#include "data/goods_enum.h"

// What goods and actions have in common: what they give, how much and how likely.
// The lists run side by side, one element for each gain.
class goodsDataProtocol : public BaseData {
 public:
  // The element of a list, or 0 (for the rate 100) when the list is missing or too short.
  int getAddKey(int i) const { return addKeyEnum.get(i); }
  int getAddValueType(int i) const { return addValueType.get(i); }
  int getEffectSR_Key(int i) const { return effectSR_KeyE.get(i); }
  int getSuccessRate(int i) const { return successRate ? successRate[i] : 100; }
  goodsEnum getEnum() const { return m_uEnum; }
  const List<int>& getAddKeyEnum() const { return addKeyEnum; }
  // The rarer a drop, the more it is worth. Logs a `dropWeight` of 0, or of 255 and more.
  float getWorthWeight() const;
  // Resolves the names of the record to members of `goodsEnum`; once, after loading.
  void initAddKey();
  virtual void initOtherKey();
  // The bounds of a gain's amount. The upper one is never rolled, unless both are equal.
  void getAddValuePreAft(int i, int& pre, int& aft) const;
  // One rolled amount for each gain; none without gains.
  List<int> rollAddValue() const;

  goodsDataType uGoodsType = goodsDataType::默认;
  List<Text> addKey;
  List<Text> addRangeValue;  // "5", or "3~8" for a drawn amount
  List<Text> effectSR_Key;
  List<int> effectSR_Value;
  List<int> addKeyEnum;
  List<int> effectSR_KeyE;
  List<int> addValue;
  List<int> successRate;
  List<int> addType;
  List<int> addValueType;
  int dropWeight = 0;
  int marketInitNum = 0;
  Text id, name;
  goodsEnum m_uEnum = goodsEnum::NullEnum;

  FIELDS_OF(goodsDataProtocol, BaseData, uGoodsType, addKey, addRangeValue, effectSR_Key,
            effectSR_Value, addKeyEnum, effectSR_KeyE, addValue, successRate, addType, addValueType,
            dropWeight, marketInitNum, id, name, m_uEnum)
  FIELD_NOTES(goodsDataProtocol, {"addKeyEnum", NotInJson}, {"effectSR_KeyE", NotInJson},
              {"m_uEnum", NotInJson})
};

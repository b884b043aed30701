#pragma once
#include "data/goods_data_protocol.h"

// One row of the goods table.
class QoxGoodsData : public goodsDataProtocol {
 public:
  FIELDS_OF(QoxGoodsData, goodsDataProtocol)
};

class goodsData : public goodsDataProtocol {
 public:
  Ptr<goodsData> GoodsClone() const;
  // Draws what it gives anew, one amount for each of its ranges.
  void genAddValue();

  Text introduce;
  FIELDS_OF(goodsData, goodsDataProtocol, introduce)
};

struct goodsDataList : Record {
  Dic<Text, Ptr<QoxGoodsData>> data = New;
  Dic<Text, Ptr<QoxGoodsData>> name_data = New;
  FIELDS(goodsDataList, data, name_data)
};

struct goodsEnumData : Record {
  goodsTypeEnum type = goodsTypeEnum::默认;
  Text name;
  goodsEnum uEnum = goodsEnum::NullEnum;
  Text pre_uid;
  FIELDS(goodsEnumData, type, name, uEnum, pre_uid)
};

namespace MG {

// The goods table. Only `getGoodsByName` answers from it. The other look-ups ask `DayPlanSource`,
// which the game doesn't have: their callers must do without a record.
class ManageGoods : public Counted {
 public:
  static Ptr<ManageGoods> GI();
  void onStart();

  Ptr<QoxGoodsData> getGoodsByName(const Text& name) const {
    return oGoodsDataList->name_data.get(name);
  }
  Ptr<goodsEnumData> getEDByName(const Text& name) const;
  // The record of a kind that belongs to a key; with `can2Base` also the key's own one.
  Ptr<goodsEnumData> getED4TypeByEnum(int key, goodsTypeEnum type, bool can2Base) const;
  Ptr<goodsEnumData> getEDByEnum(int key) const;
  Ptr<goodsData> getGoodsByEnum(int key) const;
  Ptr<goodsData> getRangeGoodsByEnum(int key) const { return getGoodsByEnum(key); }
  Ptr<goodsData> getGoodsByID(const Text& id) const;
  Dic<Text, Ptr<goodsData>> getDicGoods4Name() const;
  // The key of a name, or `NullEnum`; the name of a key, or that of its member.
  goodsEnum keyOf(const Text& name) const;
  Text nameOfKey(goodsEnum key) const;
  float getSumWorth() const { return 0; }

  Ptr<goodsDataList> oGoodsDataList = New;
};

}  // namespace MG

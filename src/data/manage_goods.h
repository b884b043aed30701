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

// The goods table. Only the look-up by name answers from it; callers of all others must do
// without a record.
class ManageGoods : public Counted {
 public:
  static Ptr<ManageGoods> GI();
  void onStart();

  Ptr<QoxGoodsData> getGoodsByName(const Text& name) const {
    return oGoodsDataList->name_data.get(name);
  }
  Ptr<goodsEnumData> getEDByName(const Text&) const { return {}; }
  Ptr<goodsEnumData> getED4TypeByEnum(int, goodsTypeEnum, bool) const { return {}; }
  Ptr<goodsEnumData> getEDByEnum(int) const { return {}; }
  Ptr<goodsData> getGoodsByEnum(int) const { return {}; }
  Ptr<goodsData> getRangeGoodsByEnum(int) const { return {}; }
  Ptr<goodsData> getGoodsByID(const Text&) const { return {}; }
  Dic<Text, Ptr<goodsData>> getDicGoods4Name() const { return {}; }
  float getSumWorth() const { return 0; }

  Ptr<goodsDataList> oGoodsDataList = New;
};

}  // namespace MG

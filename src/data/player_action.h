#pragma once
#include "data/goods_data_protocol.h"

// One gain or loss of a done action.
struct ActionData : Record {
  ActionData() = default;
  ActionData(goodsEnum k, int v, Text condi, Text goods_id, Text actionName, PASuccessType success,
             ADFromType from, GoodsAddValueType valueType)
      : key(k),
        value(v),
        condi(std::move(condi)),
        goods_id(std::move(goods_id)),
        actionName(std::move(actionName)),
        uSuccessType(success),
        uAddValueType(valueType),
        fromType(from) {}

  goodsEnum key = goodsEnum::NullEnum;
  int value = 0;
  Text condi;  // title of the day part
  Text goods_id;
  Text actionName;
  PASuccessType uSuccessType = PASuccessType::Default;
  GoodsAddValueType uAddValueType = GoodsAddValueType::默认;
  bool isActionAdd = false;
  ADFromType fromType = ADFromType::默认;
  FIELDS(ActionData, key, value, condi, goods_id, actionName, uSuccessType, uAddValueType,
         isActionAdd, fromType)
};

// An action of a person that brings gains; a story hands out its rewards through one.
class PlayerAction : public goodsDataProtocol {
 public:
  Text getName() const { return name; }

  List<Ptr<ActionData>> m_oAD = New;
  PASelType uSelType = PASelType::自用;
  PASuccessType isSuccessType = PASuccessType::Default;
  Text Sel_Condi;  // title of the day part it is planned for
  Text plot_data;
  bool isGenPA = false;

  FIELDS_OF(PlayerAction, goodsDataProtocol, m_oAD, uSelType, isSuccessType, Sel_Condi, plot_data,
            isGenPA)
  FIELD_NOTES(PlayerAction, {"m_oAD", NotInJson}, {"isGenPA", NotInJson})
};

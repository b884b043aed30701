#pragma once
#include "data/goods_data_protocol.h"

class M_PData;
struct TimeBase;
struct goodsEnumData;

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

  // The name of the goods or value.
  Text getKeyS() const;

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

// What a person can do in one part of a day: an entry of the action catalogue, or a person's copy
// of one, which also carries the outcome. A story hands out its rewards through one.
class PlayerAction : public goodsDataProtocol {
 public:
  static Ptr<PlayerAction> CreateFromJSON(const Text& text);
  Ptr<PlayerAction> Clone() const;
  void initOtherKey() override;

  // What the action is called in the plan and the log, and in the list to choose from.
  Text getName() const;
  Text getTaskShowName() const;
  // The life skill that the action trains, and its level; none when there is none.
  Ptr<goodsEnumData> getLifeSkillData() const;
  Ptr<goodsEnumData> getLifeSkillLVData() const;
  // The element of a list, or 0 when the list is missing or too short.
  PACondiType getCondiValueType(int i) const { return PACondiType(condi_goodsType.get(i)); }
  goodsEnum getCondiGoodsK(int i) const { return goodsEnum(condi_goodsK_Enum.get(i)); }
  PAAddType getAddType(int i) const { return PAAddType(addType.get(i)); }
  bool getIsBattlePA() const { return bool(battle_target); }
  PABattleType getBattleType() const { return battle_type; }

  // Whether a person can plan it for a time (none: now). The first of the steps below that doesn't
  // answer `Next` decides.
  PACanDoCheck isCanUse(const Ptr<TimeBase>& time, M_PData& person) const;
  PACanDoCheck isCanUse4Time(const TimeBase& time) const;
  PACanDoCheck isCanUse4Week() const;
  PACanDoCheck isCanUse4GoodsKV(M_PData& person) const;
  PACanDoCheck isCanUse4LifeSkill(const Ptr<TimeBase>& time, M_PData& person) const;
  PACanDoCheck isCanUse4DayTimes(const TimeBase& time, M_PData& person) const;
  PACanDoCheck isCanUse4GenEventTimes(M_PData& person) const;

  Text introduce;
  bool isAuto = false;  // never planned: its gains join whatever is done at its time
  // Week: interval × 10 + weekday + day part. Time: a day number. EveryDay: day parts.
  List<float> condi_parts;
  MATimePADataType condi_type = MATimePADataType::Week;
  List<Text> condi_goodsK;  // the goods conditions: name, amount and kind, side by side
  List<int> condi_goodsK_Enum, condi_goodsV, condi_goodsType;
  List<Text> battle_target;  // "PD_NAME_" and a person's name
  PABattleType battle_type = PABattleType::默认;
  Text plot_data;  // the plot that the player sees when he has done it
  Text m_sShowName;
  Text ActionText;  // tells the log of its battle
  int priority = 0;
  int oneDayTimes = 0;  // most parts of a day that may hold it; 0 for all
  PAOptionalType uOptionalType = PAOptionalType::默认;
  PAActionType uAType = PAActionType::默认;
  PACategory uPACategory = PACategory::所有;
  PAShowType uShowType = PAShowType::默认;
  bool isGenPA = false;  // made from a row of the events table

  // Of a person's copy.
  float m_fPADay = 0;  // the day number and part it is planned for
  Text Sel_Condi;      // the title of that part
  PASelType uSelType = PASelType::自用;
  List<int> battle_targetID;
  Text BattlePlace;                  // the name of its battle
  Text BattleAttackPD, BattleDefPD;  // the leaders of the two sides
  PASuccessType isSuccessType = PASuccessType::Default;
  List<Ptr<ActionData>> m_oAD = New;

  FIELDS_OF(PlayerAction, goodsDataProtocol, battle_targetID, introduce, isAuto, condi_parts,
            condi_type, condi_goodsK, condi_goodsK_Enum, condi_goodsV, condi_goodsType,
            battle_target, battle_type, plot_data, m_sShowName, ActionText, m_oAD, m_fPADay,
            priority, oneDayTimes, uOptionalType, uSelType, uAType, uPACategory, uShowType,
            isSuccessType, Sel_Condi, BattlePlace, BattleAttackPD, BattleDefPD, isGenPA)
  FIELD_NOTES(PlayerAction, {"introduce", NeverWritten}, {"condi_goodsK_Enum", NotInJson},
              {"m_oAD", NotInJson}, {"isGenPA", NotInJson})
};

// The payload of `ShowPlotEvent`: the action whose `plot_data` is to be played. `tag` is "event" or
// "plot".
struct Msg_ShowPlotData : Record {
  Ptr<PlayerAction> m_oPA;
  Text tag;
  Msg_ShowPlotData() = default;
  Msg_ShowPlotData(Ptr<PlayerAction> pa, Text tag) : m_oPA(std::move(pa)), tag(std::move(tag)) {}
  FIELDS(Msg_ShowPlotData, m_oPA, tag)
};

// The saved form of a planned action.
class PASaveD : public BaseData {
 public:
  Text name;
  FIELDS_OF(PASaveD, BaseData, name)
};

// An action as the content editor lists it.
struct PA_ShowC : Record {
  Text name, id, f_id;
  FIELDS(PA_ShowC, name, id, f_id)
};

// One person's plan for one day, by the titles of its parts.
class DayPlayerAction : public BaseData {
 public:
  // Plans the actions that `m_dicSavePA` names again; those that the catalogue lacks are left out.
  void init(M_PData& person);

  Dic<Text, Ptr<PlayerAction>> m_dicPA = New;
  Dic<Text, Ptr<PASaveD>> m_dicSavePA = New;
  int m_uDay = 0;
  FIELDS_OF(DayPlayerAction, BaseData, m_dicPA, m_dicSavePA, m_uDay)
  FIELD_NOTES(DayPlayerAction, {"m_dicPA", NotInJson})
};

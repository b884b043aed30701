#pragma once
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"
#include "data/player_action.h"

// Keeps what the day plan needs and neither persons nor tables have: plans, life skills, progress,
// key values and the records of the goods look-ups. The game has none; the script word `plan load`
// and tests set one. Each operation answers the one of its name in `M_PData`, `MG::ManageGoods` or
// `ManageLifeSkills`.
class DayPlanSource : public Counted {
 public:
  static DayPlanSource* GI() { return current.get(); }
  static inline Ref<DayPlanSource> current;

  virtual Ptr<goodsEnumData> getEDByName(const Text& name) = 0;
  virtual Ptr<goodsEnumData> getEDByEnum(goodsEnum key) = 0;
  virtual Ptr<goodsEnumData> getED4TypeByEnum(goodsEnum key, goodsTypeEnum type, bool can2Base) = 0;
  virtual Dic<Text, Ptr<goodsData>> getDicGoods4Name() = 0;

  virtual int getKeyValue(const M_PData& person, goodsEnum key) = 0;
  // Follows `M_PData::AddKeyValue`, for the keys that a person doesn't store.
  virtual void addKeyValue(M_PData& person, goodsEnum key, int value) = 0;
  virtual int getProcess(const M_PData& person, const Text& art) = 0;
  virtual int getProcessUpLvExp(const M_PData& person, goodsEnum key) = 0;
  virtual void addProcess(M_PData& person, const Text& art, int value) = 0;

  virtual Dic<Text, Ptr<PDLifeSkillData>> getLSD(const M_PData& person) = 0;
  virtual Ptr<PDLifeSkillData> getLSDByName(const M_PData& person, const Text& name) = 0;
  virtual void learnLSD(M_PData& person, const Text& name, int lv) = 0;
  virtual bool getIsCanDo4Data(const lifeSkillData& skill, const M_PData& person) = 0;
  virtual void completeAction4LifeSkill(M_PData& person, const Ptr<PlayerAction>& action) = 0;

  virtual Dic<int, Ptr<DayPlayerAction>> getDPA(const M_PData& person) = 0;
  virtual void completeAllAction4Battle(M_PData& person) = 0;
  virtual void completeAllAction(M_PData& person) = 0;
};

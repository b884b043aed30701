#pragma once
#include <map>

#include "data/dormant/day_plan_source.h"
#include "data/m_pdata.h"

// The `DayPlanSource` of the script words and the tests. It answers from the sample tables and
// keeps everything in memory.
//
// Keys: the members of `goodsEnum` stand for themselves. Goods (config_goods.json), life skills
// and their levels, events, actions and arts get a key when their name is first asked for.
// The life skill of the action "炼丹" is "炼丹-技能", its level "炼丹-技能等级".
class PlanStandIn : public DayPlanSource {
 public:
  static constexpr int kFullEnergy = 100;
  // The progress that an inner art needs for each of its stages.
  static constexpr int kStages[] = {30, 60, 120};

  Ptr<goodsEnumData> getEDByName(const Text& name) override;
  Ptr<goodsEnumData> getEDByEnum(goodsEnum key) override;
  Ptr<goodsEnumData> getED4TypeByEnum(goodsEnum key, goodsTypeEnum type, bool can2Base) override;
  Dic<Text, Ptr<goodsData>> getDicGoods4Name() override;

  // Goods are those of the person's bag.
  int getKeyValue(const M_PData& person, goodsEnum key) override;
  void addKeyValue(M_PData& person, goodsEnum key, int value) override;
  int getProcess(const M_PData& person, const Text& art) override;
  int getProcessUpLvExp(const M_PData& person, goodsEnum key) override;
  void addProcess(M_PData& person, const Text& art, int value) override;

  Dic<Text, Ptr<PDLifeSkillData>> getLSD(const M_PData& person) override;
  Ptr<PDLifeSkillData> getLSDByName(const M_PData& person, const Text& name) override;
  void learnLSD(M_PData& person, const Text& name, int lv) override;
  bool getIsCanDo4Data(const lifeSkillData& skill, const M_PData& person) override;
  // A success gives experience, and that a level.
  void completeAction4LifeSkill(M_PData& person, const Ptr<PlayerAction>& action) override;

  Dic<int, Ptr<DayPlayerAction>> getDPA(const M_PData& person) override;
  // Posts `StartOneBattle` for today's actions with a target.
  void completeAllAction4Battle(M_PData& person) override;
  // Completes today's actions, and grants the gains for taking part and for winning. For the player
  // it then posts `FlushPlayer4CompleteAllAction`, whatever has failed.
  void completeAllAction(M_PData& person) override;

 private:
  struct Art {
    int stage = 0, progress = 0;
  };
  struct Kept {
    Dic<int, Ptr<DayPlayerAction>> plans = New;
    Dic<Text, Ptr<PDLifeSkillData>> lifeSkills = New;
    Dic<Text, Art> arts = New;
    Dic<goodsEnum, int> values = {{goodsEnum::精力, kFullEnergy}};
  };
  Kept& keptOf(const M_PData& person) { return kept_[person.getBD_ID()]; }
  void complete(M_PData& person, const Ptr<PlayerAction>& action);

  std::map<int64_t, Kept> kept_;
  Dic<Text, Ptr<goodsEnumData>> byName_ = New;
  Dic<goodsEnum, Ptr<goodsEnumData>> byKey_ = New;
  Dic<Text, Ptr<goodsData>> goods_;
};

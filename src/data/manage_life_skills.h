#pragma once
#include "core/base_data.h"

class M_PData;
struct TimeBase;

ENUM(lifeSkillType, Defult, Equip)

struct lifeSkillData : Record {
  List<int> successAddExp, lvExp, addSucRate, LVneedSpar;
  Text id, name;
  lifeSkillType skill_type = lifeSkillType::Defult;
  FIELDS(lifeSkillData, successAddExp, lvExp, addSucRate, LVneedSpar, id, name, skill_type)
};

struct lifeSkillsList : Record {
  Dic<Text, Ptr<lifeSkillData>> data = New;
  List<Ptr<lifeSkillData>> list_data = New;
  Dic<Text, Ptr<lifeSkillData>> name_data = New;
  FIELDS(lifeSkillsList, data, list_data, name_data)
};

// One life skill of a person.
class PDLifeSkillData : public BaseData {
 public:
  PDLifeSkillData() = default;
  PDLifeSkillData(Text n, int lv, int exp) : lsName(std::move(n)), lsLV(lv), nowExp(exp) {}
  // Number of levels of the skill; 0 when the table lacks it.
  int getMaxLV() const;
  int getLV() const { return lsLV; }
  // The experience that gives the next level; 0 at the top level, or when the table lacks the
  // skill.
  int neededExp() const;

  Text lsName;
  int lsLV = 0;
  int nowExp = 0;
  FIELDS_OF(PDLifeSkillData, BaseData, lsName, lsLV, nowExp)
};

// The table of life skills. Nothing loads it by itself, so it is empty at first.
class ManageLifeSkills : public Counted {
 public:
  static Ptr<ManageLifeSkills> GI();
  void onStart();
  Ptr<lifeSkillData> getGoodsByID(const Text& id) const { return oLifeSkillsList->data.get(id); }
  const Dic<Text, Ptr<lifeSkillData>>& getLifeSkill() const { return oLifeSkillsList->name_data; }
  Ptr<lifeSkillData> getLifeSkillByName(const Text& n) const {
    return oLifeSkillsList->name_data.get(n);
  }
  // Whether a person can practise a skill; false without a `DayPlanSource`.
  bool getIsCanDo4Data(const Ptr<lifeSkillData>& skill, const Ptr<M_PData>& person,
                       const Ptr<TimeBase>& time, bool isEquip) const;

  Ptr<lifeSkillsList> oLifeSkillsList = New;
};

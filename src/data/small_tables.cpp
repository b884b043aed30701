// The goods and life-skill tables.
#include "core/copy.h"
#include "core/list_tools.h"
#include "data/game_data_load.h"
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"

Ptr<goodsData> goodsData::GoodsClone() const { return G_Fun::copyOf(*this).as<goodsData>(); }

void goodsData::genAddValue() { addValue = rollAddValue(); }

Ptr<MG::ManageGoods> MG::ManageGoods::GI() {
  static Ptr<ManageGoods> one = New;
  return one;
}

void MG::ManageGoods::onStart() {
  oGoodsDataList = G_Fun::loadTable<goodsDataList>("/config_goods.json", &goodsData::name);
}

int PDLifeSkillData::getMaxLV() const {
  Ptr<lifeSkillData> skill = ManageLifeSkills::GI()->getLifeSkillByName(lsName);
  return skill ? skill->lvExp.count() : 0;
}

int PDLifeSkillData::neededExp() const {
  const Ptr<lifeSkillData> skill = ManageLifeSkills::GI()->getLifeSkillByName(lsName);
  return skill ? skill->lvExp.get(lsLV + 1) * (lsLV + 1) : 0;
}

Ptr<ManageLifeSkills> ManageLifeSkills::GI() {
  static Ptr<ManageLifeSkills> one = New;  // the program's
  return one;
}

void ManageLifeSkills::onStart() {
  oLifeSkillsList = G_Fun::loadTable<lifeSkillsList>("/config_life_skill.json");
  oLifeSkillsList->list_data = oLifeSkillsList->data.values();
  oLifeSkillsList->name_data = G_Fun::getDicByList(oLifeSkillsList->list_data, "name");
}

// The table of the children's growth, and the wives.
#include "content/content.h"
#include "content/online_map.h"
#include "data/world.h"
#include "persons/rules/child_ma.h"
#include "progression/rules/tian_fu_data.h"

namespace {

class FamilyTables : public content::OnlineMapTest {};

TEST_F(FamilyTables, EveryAgeHasItsLinesAndChancesThatRaiseBothAptitudes) {
  const ChildMa& children = ChildMa::GI();
  EXPECT_TRUE(children.getCA(0)->isMomRS);
  EXPECT_EQ(children.getCA(2)->minAge, 2);
  EXPECT_EQ(children.getCA(30)->id, "200");
  for (int age = 0; age < ChildMa::kAgeOfHeir; ++age) {
    const ChildAction& action = *children.getCA(age);
    EXPECT_GE(action.speak.count(), 5) << age;
    ASSERT_GE(action.cost.count(), 4) << age;
    EXPECT_EQ(action.r_speek.count(), action.cost.count()) << age;
    for (int k = 0; k < action.cost.count(); ++k) {
      PD_SD child;
      children.RunCA(std::stoi(action.id.str()) * 10 + k, child);
      EXPECT_TRUE(child.b_zz >= 2 && child.x_zz >= 2 && child.m >= 1) << age << " " << k;
    }
  }
  for (const int a : {0, 9, 19, 990, -11}) EXPECT_FALSE(children.actionOfChance(a)) << a;
}

TEST_F(FamilyTables, ARewardRaisesItsOwnAptitudeUpToAHundred) {
  PD_SD child;
  child.x_zz = 99;
  ChildMa::AddOne4SD("修真资质", 5, child);
  ChildMa::AddOne4SD("炼体资质", 3, child);
  EXPECT_TRUE(child.x_zz == 100 && child.b_zz == 3);
}

TEST_F(FamilyTables, EveryWifeIsAGrownWomanWithAVoiceOfHerOwn) {
  const content::json::value table = content::read("../server/family.json");
  content::OnlineMap home(4);
  content::json::array names = table.at("wives").as_array();
  names.push_back(table.at("wifeOfTrial"));
  for (const content::json::value& entry : names) {
    const Text name = std::string(entry.as_string());
    const Ptr<CharacterOne_D> wife = home.persons.getDByName(name);
    ASSERT_TRUE(wife) << name.str();
    EXPECT_TRUE(!wife->isMale && (wife->age == "二十" || wife->age == "三十")) << name.str();
    const Ptr<MC_ActionOne_D> node = home.persons.m_oMCA->getActionByNameFriend(name, 20);
    ASSERT_TRUE(node) << name.str();
    EXPECT_TRUE(node->resultTo.has("200201") && node->resultTo.has("200202")) << name.str();
  }
  for (const content::json::value& talent : table.at("talents").as_array()) {
    EXPECT_TRUE(TianFuData::GI()->getDByName(std::string(talent.as_string())));
  }
}

}  // namespace

#include "core/json.h"
#include "data/world.h"
#include "world/rules/fu_ben.h"

namespace {

ManagePerson& roster() { return *ManagePerson::GI(); }

}  // namespace

TEST_F(World, EverybodyIsFoundByNumberAndName) {
  Ptr<M_PData> smith = person("聂铁匠");
  EXPECT_EQ(roster().getPDByID(toText(smith->id)), smith);
  EXPECT_EQ(roster().getPDByBattleName("PD_NAME_聂铁匠"), smith);
  EXPECT_FALSE(roster().getPDByBattleName("聂铁匠"));
  EXPECT_EQ(person("秦天"), player());
  EXPECT_EQ(roster().getLoadPlayerPD(), player());
  EXPECT_FALSE(roster().getPDByName("无此人", false));
  EXPECT_FALSE(person("无此人"));
  expectErrors(1);
}

// Who has a saved form is still himself, with his money and goods.
TEST_F(World, ASavedPersonKeepsHisMoney) {
  Ptr<M_PData> smith = person("聂铁匠");
  smith->saveTongQian(500);
  smith->AddBodyExp(10);
  EXPECT_EQ(person("聂铁匠"), smith);
  EXPECT_EQ(person("聂铁匠")->getTongQian(), 500);
}

TEST_F(World, AChildLivesInTheSave) {
  ManageSave::GI()->AddPD_SD("小宝", PD_SD_E::PD_Son, 0);
  ManageSave::GI()->getPD_SD("小宝")->n = "小宝";
  EXPECT_EQ(person("小宝")->getName(), "小宝");
  EXPECT_FALSE(roster().getPDByName("小宝", false, false, false));
}

TEST_F(World, LeadersOfTheElementsSpreadOverARealm) {
  double last = 0;
  for (const char* element : {"金", "木", "水", "火", "土"}) {
    Ptr<M_PData> leader = person(Text(element) + "之首领1");
    EXPECT_GT(leader->m_uBodyExp, last);
    last = leader->m_uBodyExp;
    EXPECT_EQ(person(Text(element) + "之异兽1")->m_uBodyExp, int(last) / 2);
  }
}

TEST_F(World, WhatWasBoughtAndNotUsedIsThere) {
  ManagePerson::GI()->onStart();
  roster().LoadDataByString(
      "{\"m_uYear\":1,\"m_uMonth\":1,\"m_uDay\":1,\"m_dicUseGoods\":{\"灵草\":2}}",
      "{\"dicInfo\":{\"a\":{\"name\":\"灵草\",\"max_num\":5},\"b\":{\"name\":\"陨铁\"}}}", false);
  EXPECT_EQ(player()->getGoodsNum("灵草"), 3);
  EXPECT_EQ(player()->getGoodsNum("陨铁"), 0);
}

// Whoever enters another game meets nobody from the last one; and his own name is his.
TEST_F(World, AnotherGameBeginsWithTheTable) {
  person("聂铁匠")->m_uBodyExp = 1e6;
  begin("");
  EXPECT_LT(person("聂铁匠")->m_uBodyExp, 1e6);

  roster().ResetData();
  Ptr<M_PData> me = New;
  me->setName("聂铁匠");
  me->m_bIsPlayer = true;
  Ptr<SaveData> save = New;
  save->m_uYear = save->m_uMonth = save->m_uDay = 1;
  save->m_oPlayer = me;
  Manage::m_uNowChapter = 100;  // there the player comes last
  roster().LoadDataByString(G_Fun::getObToJosn(save), "", false);
  expectErrors(1);
  EXPECT_EQ(person("聂铁匠"), player());
  EXPECT_EQ(roster().getPDByID(toText(player()->id)), player());
  EXPECT_EQ(roster().getRunningPD().count(), roster().m_dicName4PD.count());
  begin("");
  EXPECT_EQ(player()->getName(), "秦天");
}

TEST_F(World, ADungeonKnowsThePersonsOfTheOneBeforeIt) {
  startWithTable("/Battle/config_persons_1_70.json", R"({"data":{"a":{"Name":"守墓人"}}})");
  Ptr<FuBenOne_D> inner = New;
  inner->pre_id = 70;
  FuBenD_Ma::GI()->m_oData->data.set("71", inner);
  EXPECT_TRUE(roster().getPD4FuBen("守墓人", "71"));
  EXPECT_FALSE(roster().getPD4FuBen("无此人", "71"));
}

TEST_F(World, NeighboursInTheRankingAlternate) {
  for (int i = 0; i < 10; ++i) roster().listPDData4FT.add(New);
  std::string places;
  for (const Ptr<sortPDData>& hit : roster().getNearPD(3, 8, true, true, New)) {
    places += std::to_string(hit->_uIdx);
  }
  EXPECT_EQ(places, "796");
  EXPECT_EQ(roster().getTopPD(0).count(), 0);
  EXPECT_EQ(roster().getTopPD(30).count(), 10);
}

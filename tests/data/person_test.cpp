#include "core/json.h"
#include "core/rand_name.h"
#include "core/toast.h"
#include "data/dormant/manage_equipment.h"
#include "data/world.h"

namespace {

Ptr<M_PData> newPerson(const Text& name = "路人") {
  Ptr<M_PData> pd = New;
  pd->setName(name);
  return pd;
}

}  // namespace

TEST_F(World, APersonIsKnownByHisFullName) {
  Ptr<M_PData> pd = New;
  EXPECT_EQ(pd->getName(), "");
  NameData name;
  name.SurName = "聂";
  name.Name = "铁匠";
  pd->setName(name);
  EXPECT_EQ(pd->getName(), "聂铁匠");
  name.Name = "小铁";
  pd->setName(name);
  EXPECT_EQ(pd->getName(), "聂铁匠");  // kept until it is worked out anew
  pd->flushFullName();
  EXPECT_EQ(pd->getName(), "聂小铁");
  pd->setName("白");
  EXPECT_EQ(pd->getName(), "白");
}

TEST_F(World, APersonSurvivesHisSavedForm) {
  Ptr<M_PData> pd = newPerson();
  pd->m_uPD_NowHP = 0;
  pd->m_uPD_NowMP = 7;
  pd->addGoods4Bag("灵石", 3);
  pd->AddWuGong4Bag("武技", "长拳", 2, make<PDWuGongData>("长拳", 2, 5, 0));
  Text json = G_Fun::getObToJosn(pd);
  EXPECT_FALSE(json.has("Energy") || json.has("fullName") || json.has("\"Spar\""));
  EXPECT_TRUE(json.has("\"isEquip\":true"));
  Ptr<M_PData> back = G_Fun::getObFromJosn<M_PData>(json);
  EXPECT_EQ(back->m_uPD_NowHP, -1);  // 0 isn't written and reads as full
  EXPECT_EQ(back->m_uPD_NowMP, 7);
  EXPECT_EQ(back->getGoodsNum("灵石"), 3);
  EXPECT_EQ(back->getWGData("长拳")->idx, 0);
  EXPECT_EQ(G_Fun::getObFromJosn<M_PData>("{\"Spar\":5,\"Energy\":9}")->m_uSpar, 5);
}

TEST_F(World, CopiesShareTheBagOrOnlyItsEntries) {
  Ptr<M_PData> pd = newPerson();
  pd->addGoods4Bag("灵石", 3);
  Ptr<M_PData> shallow = pd->clone(), deep = pd->DeepClone();
  pd->addGoods4Bag("灵草", 1);
  pd->addGoods4Bag("灵石", 1);
  EXPECT_EQ(shallow->getBagNum(), 2);
  EXPECT_EQ(deep->getBagNum(), 1);
  EXPECT_EQ(deep->getGoodsNum("灵石"), 4);
  EXPECT_NE(deep->getBD_ID(), pd->getBD_ID());
}

TEST_F(World, TheBagKeepsNoEmptyEntry) {
  Ptr<M_PData> pd = newPerson();
  pd->addGoods4Bag("灵石", 2, {.isBD = true});
  pd->addGoods4Bag("灵石", 3);
  EXPECT_EQ(pd->getGoodsNum("灵石"), 5);
  pd->subGoods4Bags("灵石", 4);
  EXPECT_EQ(pd->m_dicGoodsNum["灵石"]->num, 1);
  EXPECT_EQ(pd->m_dicGoodsNum["灵石"]->bd_num, 2);
  pd->subGoods4Bags("灵石", 9, true);
  EXPECT_EQ(pd->getBagNum(), 0);
  pd->addGoods4Bag("灵石", -1);
  EXPECT_EQ(pd->getBagNum(), 0);

  pd->addGoods4Bag("铁剑+2", 1, {.lv = 3});
  pd->addGoods4Bag("铁剑", 1);
  EXPECT_EQ(pd->getGoodsList4Type("铁剑").first()->lv, 3);
  pd->addGoods4Bag("铜钱", 8);
  pd->setTongQian(30);
  EXPECT_EQ(pd->getGoodsNum("铜钱"), 30);
}

TEST_F(World, GrowthFollowsItsRules) {
  Ptr<M_PData> pd = newPerson();
  pd->setXDL(0.4);
  EXPECT_TRUE(pd->subXingDongLi());
  EXPECT_FLOAT_EQ(float(pd->getXDL()), -0.6f);
  EXPECT_FALSE(pd->subXingDongLi());
  pd->setXJ(150);
  EXPECT_EQ(pd->getXJ(), 100);
  EXPECT_EQ(pd->GetMeiLi(), 60);

  pd->m_uBodyExp = pd->m_uXiuZhenExp = 100;
  pd->m_uB_ZhiZi = pd->m_uX_ZhiZi = 50;
  EXPECT_EQ(pd->getYaoQingNum(60), 20000);
  EXPECT_EQ(pd->getYaoQingNum(120), 10000);
  pd->m_uBodyExp = 1e12;
  EXPECT_EQ(pd->getYaoQingNum(60), 2147483647);  // never a negative price

  pd->m_uJJ_Idx = 5;
  EXPECT_EQ(pd->JD_getMax(), 15);
  EXPECT_TRUE(pd->JD_addPJ_Num(15));
  EXPECT_FALSE(pd->JD_addPJ_Num(1));
  pd->JD_add("体质", 4);
  EXPECT_EQ(pd->JD_getPD("体质"), 9);
}

TEST_F(World, TheKindOfAnArtDecidesItsSlot) {
  Ptr<M_PData> pd = player();
  EXPECT_EQ(pd->m_sZhuNeiG, "基础内功");
  EXPECT_EQ(pd->m_sFuNeiG, "基础心法");
  List<Ptr<explainsData>> blows = ME::ManageExplains::GI()->getTypeList("武技");
  List<Ptr<explainsData>> spells = ME::ManageExplains::GI()->getTypeList("法术");
  auto learnable = [](const Ptr<explainsData>& e) { return !(e->name == "普通攻击"); };
  Text first = blows.find(learnable)->name, spell = spells.first()->name;
  pd->learnNewWG(true, first, {.isAddBag = true});
  pd->learnNewWG(true, spell, {.lv = 3, .isAddBag = true});
  EXPECT_EQ(pd->m_sWaiGong1, first);
  EXPECT_EQ(pd->m_sWaiGong2, spell);
  EXPECT_EQ(pd->getWG_LV(spell), spell + "-3");
  EXPECT_EQ(pd->getWGData("普攻")->idx, -1);  // it made room
  pd->learnNewWG(true, spell, {.idx = 2, .lv = 3});
  EXPECT_EQ(pd->m_sWaiGong2, "");
  EXPECT_EQ(pd->m_sWaiGong3, spell);

  pd->learnNewWG(true, "没有的功夫", {.isAddBag = true});
  expectErrors(1);
  EXPECT_EQ(pd->m_sWaiGong1, first);
}

TEST_F(World, APersonOutsideASaveGetsArtsAndEquipment) {
  Ptr<M_PData> pd = newPerson();
  pd->initWG4Default(5);
  EXPECT_EQ(pd->m_dicPD_WG.count(), 3);
  EXPECT_EQ(pd->m_dicPD_NG.count(), 2);
  EXPECT_FALSE(pd->m_dicPD_WG.has("待机"));

  Ptr<equipmentData> sword = New;
  sword->name = "木剑";
  Dic<Text, Ptr<equipmentData>> rows = ManageEquipment::GI()->getEquipmentData();
  rows.set("1", sword);
  pd->init4UnSave();
  EXPECT_EQ(pd->getPDEDByType("木剑")->lsName, "木剑");
  EXPECT_EQ(pd->getDW()["1"]->id, pd->getID());
  EXPECT_EQ(pd->m_uSpar, 0);
  pd->init4UnSave();
  EXPECT_EQ(pd->m_uSpar, 1000);
  rows.clear();
}

TEST_F(World, PracticeRaisesAnArt) {
  Ptr<M_PData> pd = player();
  pd->learnWG("普攻", 1000000000);
  Ptr<PDWuGongData> art = pd->getWGData("普攻");
  EXPECT_GE(art->lsLV, 10);
  EXPECT_GT(art->exp, 0);  // an art at its last level keeps collecting
  pd->learnWG("没有的功夫", 5);
}

TEST_F(World, ThePartyTakesTwo) {
  std::vector<Text> said;
  setToast([&](const Text& s) { said.push_back(s); });
  Ptr<M_PData> pd = player();
  EXPECT_TRUE(pd->AddDW(-1, true, "阿飞"));
  EXPECT_FALSE(pd->AddDW(-1, true, "阿飞"));
  EXPECT_TRUE(pd->AddDW(-1, true, "聂铁匠"));
  EXPECT_FALSE(pd->AddDW(-1, true, "叶知秋"));
  EXPECT_FALSE(pd->AddDW(-1, true, "聂铁匠"));
  EXPECT_EQ(said,
            (std::vector<Text>{"队友已存在该人物", "队伍人数已超出上限", "队友已存在该人物"}));
  EXPECT_EQ(pd->getDW()["1"]->getPD(), person("聂铁匠"));
  EXPECT_TRUE(ManageSave::GI()->getPD_SD("阿飞")->m_dicWG.has("内功"));
  pd->SubDW(person("阿飞")->id, "阿飞");
  EXPECT_TRUE(pd->AddDW(-1, true, "叶知秋"));
  EXPECT_EQ(pd->getDW()["0"]->n, "叶知秋");
  EXPECT_GT(pd->getTeamFT(), pd->getSumFT());
  setToast(nullptr);
}

TEST_F(World, ASavedPersonComesBack) {
  Ptr<M_PData> smith = person("聂铁匠");
  smith->m_oLS->ld_zz = 0;
  Ptr<PD_SD> sd = PD_SD::CreatePD_MPD(smith);
  EXPECT_EQ(sd->ld_zz, 60);
  sd = G_Fun::getObFromJosn<PD_SD>(G_Fun::getObToJosn(sd));
  Ptr<M_PData> back = sd->toPD(player());
  EXPECT_EQ(back->getName(), "聂铁匠");
  EXPECT_EQ(back->m_uBodyExp, smith->m_uBodyExp);
  EXPECT_EQ(back->m_sZhuNeiG, smith->m_sZhuNeiG);
  EXPECT_EQ(back->getSumFT(), smith->getSumFT());

  sd->setWG("武技", 3, "长拳");
  EXPECT_EQ(sd->wg1, "长拳-3");
  sd->setWG("武技", 1, "长拳");
  EXPECT_EQ(sd->wg1, "长拳");
  EXPECT_EQ(PD_SD::getWG_Name("长拳-12")->lsLV, 12);
}

TEST(PersonRecords, TheSpiritPoolGivesWhatItHolds) {
  PD_LingChiD pool;
  pool.AddD("火", 5);
  EXPECT_EQ(pool.m_oDic["火"]->avg, 5);
  pool.AddD("火", 1);
  EXPECT_EQ(pool.m_oDic["火"]->avg, 3);
  pool.m_oDic["火"]->avg = 2;
  pool.m_oDic["火"]->volume = 3;
  EXPECT_EQ(pool.SubD("火", 4), 4);
  EXPECT_EQ(pool.m_oDic["火"]->volume, 1);
  EXPECT_EQ(pool.SubD("火", 10), 2);
  EXPECT_FALSE(pool.m_oDic.has("火"));
  EXPECT_EQ(pool.SubD("水", 4), 4);
}

TEST(PersonRecords, AgeAndTheYearsLeft) {
  PD_SL_D d;
  d.birthT = 1;
  d.shou_ming = 43200 * 2;
  EXPECT_EQ(d.getAge(43200), 0);
  EXPECT_EQ(d.getAge(43201), 1);
  EXPECT_EQ(d.getShouMing(43199), 2);
  EXPECT_EQ(d.getShouMing(43200 * 3), 0);
}

#include "core/kv.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_wu_gong.h"
#include "data/show_tag_explain.h"
#include "data/world.h"
#include "net/protocol/sever_info.h"
#include "trade/rules/ed_cs.h"

namespace {

ME::ManageExplains& catalogue() { return *ME::ManageExplains::GI(); }

}  // namespace

TEST_F(World, TheCatalogueDerivesItsEntries) {
  for (const auto& [id, e] : catalogue().oExplainsDataList->data.copy()) {
    if (e->ZhongZhi) {
      Ptr<explainsData> seed = entry(e->name + "种子");
      ASSERT_TRUE(seed) << e->name.str();
      EXPECT_EQ(e->buyLS, 0);
      EXPECT_EQ(seed->sellName.has("罗老板"), seed->JJ_Idx <= 2);
      EXPECT_TRUE(catalogue().getExplainBySellerName("炼丹童子").has(seed));
    }
    if (e->type == "武技" || e->type == "内功") {
      EXPECT_TRUE(entry(e->name + "碎片")) << e->name.str();
      EXPECT_FALSE(e->explain.empty()) << e->name.str();
    }
  }
  for (const Ptr<explainsData>& pill : catalogue().getYaoTypeList("特殊")) {
    EXPECT_EQ(pill->MatK.last(), pill->name + "丹方");
    EXPECT_EQ(pill->MatK.count(), pill->MatV.count());
  }
  EXPECT_EQ(entry("一阶火灵石")->wh_type, "火");
  EXPECT_TRUE(catalogue().getTypeList("五行").empty());  // made after the index
  EXPECT_EQ(entry("普攻"), entry("普通攻击"));
}

TEST_F(World, TheCatalogueAnswersItsRules) {
  EXPECT_EQ(ME::ManageExplains::getBigJJ(1, false), 3);
  EXPECT_EQ(ME::ManageExplains::getBigJJ(28, false), 6);
  EXPECT_EQ(ME::ManageExplains::getBigJJ(100, false), 6);
  EXPECT_TRUE(catalogue().isSubType("其他", "矿石"));
  EXPECT_FALSE(catalogue().isSubType("其他", "武器"));
  EXPECT_TRUE(catalogue().isSubType("防具", "鞋子"));
  EXPECT_EQ(catalogue().getSubJJType("碎片"), "功法");
  EXPECT_EQ(catalogue().getSubJJType("丹药"), "丹药");
  EXPECT_FALSE(catalogue().getRandJJ_Goods(New));
  EXPECT_FALSE(entry("没有的东西"));
}

TEST_F(World, AnEntryWithAStoryOfItsOwnIsACopy) {
  Ptr<explainsData> book = New;
  book->name = "无字天书1残页";
  book->explain = "一页。";
  if (!catalogue().getDicExplains().has(book->name)) catalogue().enter(book);
  EXPECT_EQ(entry(book->name)->explain, "一页。此物只会在周末或节日期间才会出现。");
  EXPECT_EQ(entry(book->name)->explain, "一页。此物只会在周末或节日期间才会出现。");

  const Text port = std::exchange(KV::GI().m_sPort, "7");
  SeverInfo::GI().LoadSeverS(R"({"data":{"1":{"port":7,"isPK":true}}})");
  EXPECT_EQ(entry(book->name)->explain, "一页。");
  KV::GI().m_sPort = port;
  SeverInfo::GI().Init();
}

TEST(CatalogueEntry, ValuesGrowWithTheLevel) {
  explainsData e;
  e.name = "回气丹";
  e.type = "丹药";
  e.explain = "苦。";
  e.AddKey = "难度";
  e.AddValue = 10;
  EXPECT_EQ(e.getYaoAddV(5), 14);
  EXPECT_EQ(e.getYaoAddV(9), 18);
  EXPECT_EQ(e.getYaoAddV(10), 20);
  EXPECT_EQ(e.getAddKV(5, 0), "难度14%");
  EXPECT_EQ(e.getExplain(1), "苦。");
  EXPECT_TRUE(e.getExplain(3).has("二道丹纹"));
  EXPECT_EQ(e.getNameLV(3), "回气丹+2");
  e.type = "武器";
  e.AddKey = "攻击";
  EXPECT_EQ(e.getAddKV(4, 0), "攻击+20");
  e.N_AddK = {"攻击", "速度"};
  e.N_AddV = {3, 1};
  EXPECT_EQ(e.getAddKV(1, 0), "攻击+3\n速度+1");
  e.AddType = "比例";
  EXPECT_EQ(e.getAddKV(1, 0), "攻击:10");
  e.name = "长拳碎片";
  e.type = "碎片";
  EXPECT_EQ(e.getPM_Name() + e.getPM_Type(), "长拳碎");
}

TEST_F(World, AnArtDescribesWhatItDoes) {
  Ptr<explainsData> art = entry("基础内功");
  Text all = art->getAddKV(1, 0);
  EXPECT_TRUE(all.has("炼体效率:")) << all.str();
  EXPECT_TRUE(all.has("五行属性:")) << all.str();
  EXPECT_EQ(split(art->getAddKV(1, 0, 1, {}, true), "\n").count(), 2);  // a line and "..."
  EXPECT_FALSE(art->getAddKV(1, 0, 1).has("\n"));
  EXPECT_TRUE(art->getAddKV(1, 0, -1, player()).has("五行属性:"));
}

TEST_F(World, ArtsAreFoundWithWhatALevelAdds) {
  ManageWuGong& arts = *ManageWuGong::GI();
  for (const Ptr<BR_BaseAction>& art : arts.getRunAllWGList()) {
    EXPECT_EQ(arts.getWGByID_LV(toText(art->fA_ID), BR_BALVType::基础), art) << art->m_sName.str();
    EXPECT_EQ(art->IsNG(), art->m_sType == BR_BAType::内功);
    EXPECT_NE(art->fA_ID, 1);
  }
  EXPECT_FALSE(arts.getWGByID_LV("99999", BR_BALVType::基础));
  EXPECT_FALSE(arts.getBRByName("没有的功夫"));
}

TEST_F(World, ACraftedPieceIsKnownByItsRecipe) {
  startWithTable("/100/config_lianqi.json", R"({"data": {"12": {
      "id": "12", "name": "青钢剑", "type": "武器", "explan": "青的。", "JJ_Idx": 2, "JJ": 4,
      "AddK": ["攻击"], "AddV": ["3~8"], "MatK": ["陨铁"], "MatV": [2.5],
      "bigJJ": [1], "b_rate": [7], "b_num": ["1"]}}})");
  Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getDByName("青钢剑");
  EXPECT_EQ(recipe->AddMMD[0]->max, 8);
  EXPECT_EQ(recipe->showColor, catalogue().getColorByJJ(2));
  Ptr<explainsData> drawing = entry("青钢剑图纸");
  EXPECT_EQ(catalogue().getExplainBySellerName("三界商人2").last(), drawing);
  EXPECT_EQ(catalogue().getTypeJJList(1, "图纸")[0], drawing);
  EXPECT_TRUE(entry("青钢剑")->bigJJ.isNone());  // only the drawing drops

  Ptr<GoodsInfoData> gi = New;
  gi->gi_id = R"({"num":3,"lq_id":12,"lq_type":"炼器"})";
  gi->gi_type = "炼器";
  gi->num = 1;
  gi->addKey = {"炼器品质"};
  gi->addValue = {3};
  player()->addGoods4Bag("青钢剑", 1, {.gi = gi});
  player()->addGoods4Bag("青钢剑", 1, {.gi = gi});
  EXPECT_EQ(player()->getGoodsNum(gi->gi_id), 1);
  EXPECT_EQ(entry(gi->gi_id)->name, "青钢剑");
  EXPECT_EQ(entry(gi->gi_id)->N_AddV.get(0), 3);
  EXPECT_EQ(player()->getGoodsList4ED_Type("武器").count(), 1);
  EXPECT_EQ(G_Fun::getObFromJosn<LianQiID>(gi->gi_id)->getJJ(), 4);
}

TEST_F(World, ADamagedTableIsNamedAndTheRestWorks) {
  startWithTable("/General/config_tianfu.json", "{\"data\": [");
  expectErrors(1);
  EXPECT_TRUE(damagedTables().has("/General/config_tianfu.json"));
  EXPECT_TRUE(entry("普攻"));
}

TEST_F(World, StartUpDerivesPricesVouchersAndBooks) {
  EXPECT_EQ(entry("青钢剑图纸")->buyLS, 7);  // 5 would equal its pawn price
  EXPECT_EQ(entry("青钢剑")->buyLS4YJ_QY, 15);
  EXPECT_EQ(entry("元婴套装")->dui_huan_list.count(), 7);
  EXPECT_EQ(entry("出窍装备")->dui_huan_list[0]->e, ED_DH_C_TypeE::仅仅一个);
  EXPECT_EQ(entry("古董玩物1")->JJ_Idx, 4);
  EXPECT_EQ(ED_CS::getTD_FromWG_N("惊鸿剑法", 12), "天谕之书2");
  EXPECT_TRUE(ED_CS::getTD_FromWG_N("惊鸿剑法", 13).isNone());
  EXPECT_TRUE(ED_CS::getNPC_ZM_ED("金").has(entry("回马枪")));
  const auto novice = make<M_PData>();
  EXPECT_EQ(entry("回马枪")->m_oExt->m_oQY->getSumRateExp(*novice)->num, 50);
  EXPECT_EQ(entry("惊鸿剑法")->m_oExt->m_oQY->getSumRateExp(*novice)->num, -950);
}

#include "trade/dormant/shop_click_btn.h"
#include "trade/rules/dormant/manage_market.h"
#include "world/exploration.h"

namespace {

class CrystalMarket : public Exploration {
 protected:
  void TearDown() override {
    market.updateGoodsWorth();
    Exploration::TearDown();
  }
  void offer(const Text& name, int num, int unitPrice) {
    const Ptr<goodsMarketData> line = New;
    line->name = name;
    line->num = num;
    line->unitPrice = unitPrice;
    line->sumPrice = num * unitPrice;
    market.m_dicGMD.set(name, line);
  }
  ManageMarket& market = *ManageMarket::GI();
};

TEST_F(CrystalMarket, PaysLessForMorePiecesAndNothingForNone) {
  offer("灵草", 10, 30);
  offer("废铁", 0, 5);
  EXPECT_EQ(market.getSellUnitPrice("灵草", 2), 22);
  EXPECT_EQ(market.getSellUnitPrice("废铁", 0), 0);
  EXPECT_EQ(market.getSellUnitPrice("没有的", 1), 0);

  market.updateInfo4Spar();
  const int before = market.m_uAllSpar;
  player().AddSpar(7);
  market.dayEnd();
  EXPECT_EQ(market.m_uAllSpar, before + 7);
  EXPECT_TRUE(market.getGMD().empty());
}

TEST_F(CrystalMarket, WeighsAGainByItsChance) {
  EXPECT_EQ(market.getWorth4AnyThing(goodsEnum::境界, 150, 0, 50).XiuZhenWorth, 75);
  EXPECT_EQ(market.getWorth4AnyThing(goodsEnum::地区排名, 1, 0, 100).JingShiWorth, 1000);
  EXPECT_EQ(market.getWorth4AnyThing(goodsEnum::晶石, 20, 1, 100).getWorth(), 0);
}

TEST_F(CrystalMarket, ListsTheLargestStockFirst) {
  offer("废铁", 0, 5);
  offer("灵草", 10, 30);
  auto& button = spawn("persons/dormant/page_world")->needBelow<ShopClickBtn>();
  button.onClick();
  List<Text> shown = New;
  for (const auto& [tag, row] : button.dicTablePS) {
    shown.add(row->find("nameL")->need<Label>().text() + row->find("numL")->need<Label>().text());
  }
  EXPECT_EQ(join(shown, " "), "灵草(10)30晶石/个 废铁(0)无人拥有");

  NC::DC().Post(NC_Msg::onLeftPage, {}, "世界");
  EXPECT_FALSE(button.m_oSparL->enabled);
  NC::DC().Post(NC_Msg::onEnterPage, {}, "世界");
  EXPECT_TRUE(button.m_oSparL->enabled);
}

}  // namespace

#include "craft/free_zz.h"
#include "craft/planting.h"
#include "craft/rules/plot_growth.h"
#include "faction/country.h"

TEST(PlotGrowth, CountsEachPartOnce) {
  const Ptr<ZZ_C> plot = plotGrowth::plant("灵草种子", 0, 0, 100);
  plotGrowth::setPartT(*plot, 30);
  bool isDo = false;
  plotGrowth::CheckDo(*plot, plot->e, 100, isDo);
  EXPECT_EQ(plot->now, 3);
  EXPECT_EQ(plotGrowth::CheckDo(*plot, plot->e, 129, isDo), "一个回合只能操作一次");
  EXPECT_FALSE(isDo);
  EXPECT_TRUE(plotGrowth::FlushT(*plot, 160)) << "the second part was missed";
  EXPECT_FALSE(plotGrowth::FlushT(*plot, 160));
  EXPECT_EQ(plot->now, 2);
  plotGrowth::CheckDo(*plot, plot->e == ZZ_E::浇水 ? ZZ_E::施肥 : ZZ_E::浇水, 160, isDo);
  EXPECT_EQ(plot->now, 1);
  EXPECT_FALSE(plotGrowth::isRipe(*plot, 189));
  EXPECT_EQ(plotGrowth::CheckDo(*plot, plot->e, 190, isDo), "已成熟，植物的周期为三个月");
  plotGrowth::FlushT(*plot, 1000);
  EXPECT_EQ(plot->now, 1);
}

// Part 3 has soil at (−1, 0) and (1, 0), and none at (−2, 0).
class Garden : public Country {
 protected:
  static constexpr const char* kSeed = "灵草种子";

  void SetUp() override {
    Country::SetUp();
    setTable("2/config_place_pos_2_3",
             R"("0":{"id":"0","X_2":"墙\n高","X_1":"圃\n绿","X1":"街\n宽"})");
    setTable("2/config_character_2_3", R"("1":{"id":"1","name":"土"})");
    setTable("2/config_character_pos_2_3", R"(
        "1":{"id":"1","name":"土","pos":[-1,0],"cp_tag":"土壤","isMultiple":true},
        "2":{"id":"2","name":"土","pos":[1,0],"cp_tag":"土壤","isMultiple":true})");
    setTable("2/config_character_action_2_3", R"(
        "1":{"id":"1","name":"土","maxFriend":100,"actionText":["返回"],"resultTo":["100003"]},
        "18":{"id":"18","actionText":["除虫","浇水","施肥","收获"],"resultTo":["2","3","4","5"]},
        "2":{"id":"2","rewardName":["free_除虫","关闭对话框"]},
        "3":{"id":"3","rewardName":["free_浇水","关闭对话框"]},
        "4":{"id":"4","rewardName":["free_施肥","关闭对话框"]},
        "5":{"id":"5","rewardName":["free_收获","关闭对话框"]})");
    Ptr<GoodsInfoData> seeds = New;
    seeds->Name = kSeed;
    seeds->num = 2;
    player().m_dicGoodsNum.set(kSeed, seeds);
  }
};

TEST_F(Garden, ThreeRightMonthsGiveThreeFruits) {
  standAt(-1, 0, 3);
  Planting::WS_ZZ_Plant(kSeed, false, 1);
  EXPECT_EQ(player().getGoodsNum(kSeed), 1);
  EXPECT_EQ(player().getXingDongLi(), 2);
  for (int next : {91, 121, 151}) {
    tapPerson("土");
    choose("收获");
    tapPerson("土");
    ASSERT_TRUE(Qox::FreeZZ::getZZ_Info(-1, 0)) << "harvested before it was ripe";
    choose(nameOf(Qox::FreeZZ::getZZ_Info(-1, 0)->e));
    morningOf(next);
    standAt(-1, 0, 3);
  }
  tapPerson("土");
  EXPECT_TRUE(popups().getTopWin()->m_oLabel->text().has("它已经成熟。"));
  choose("收获");
  EXPECT_EQ(player().getGoodsNum("灵草"), 3);
  tapPerson("土");
  EXPECT_EQ(popups().getE(), CW_TypeEnum::Default);
}

TEST_F(Garden, ARefusedPlantingCostsNothing) {
  const auto refusal = [](const char* seed, int x) {
    const auto reply = Qox::FreeZZ::WS_ZZ_Plant(seed, x, 0);
    return reply->isSuc ? "" : reply->tips.str();
  };
  EXPECT_EQ(refusal(kSeed, -1), "只能在药圃中种植") << "another part";
  standAt(-1, 0, 3);
  EXPECT_EQ(refusal(kSeed, 1), "只能在药圃中种植");
  EXPECT_EQ(refusal(kSeed, -2), "只能在药圃中种植") << "no soil";
  EXPECT_EQ(refusal("别的种子", -1), "没有该物品");
  EXPECT_EQ(refusal(kSeed, -1), "");
  EXPECT_EQ(refusal(kSeed, -1), "这里已经种植了药草");
  EXPECT_EQ(player().getGoodsNum(kSeed), 1);
  EXPECT_EQ(player().getXingDongLi(), 2);
}

#include "progression/rules/cultivation.h"

#include "data/show_tag_explain.h"
#include "progression/xiu_lian_ui_ma.h"
#include "ui/main_screen/state_panel.h"
#include "world/exploration.h"

namespace {

// The online rules, for the story's player at home.
class IdleCultivation : public Exploration {
 protected:
  void SetUp() override {
    Exploration::SetUp();
    Manage::m_uNowChapter = 100;
    player().m_sLastXiuLian = "心法";
    player().m_uJJ_Idx = 0;
    plain = cultivation::yieldOf(player(), "心法", {}).gain;
    ASSERT_GT(plain, 0);
  }
  void TearDown() override {
    XiuLianUI_Ma::yj_rate = XiuLianUI_Ma::vip_rate = 1;
    Manage::m_uNowChapter = 1;
    Exploration::TearDown();
  }
  double plain = 0;  // a turn without pills
};

TEST_F(IdleCultivation, RatesHoldAfterAStackHasRunOut) {
  player().addGoods4Bag("养气丹", 2);    // adds 6
  player().addGoods4Bag("凝神丹", 0.5);  // adds 12
  const auto yield = cultivation::yieldOf(player(), "心法", {.turns = 10, .rate = 1.5});
  EXPECT_EQ(yield.gain, (10 * plain + 2 * 6 + 0.5 * 12) * 1.5);
  ASSERT_EQ(yield.pills.size(), 2u);
  EXPECT_EQ(yield.pills[0].name, "凝神丹");
}

TEST_F(IdleCultivation, NoPillIsUsedBeyondTheCap) {
  player().addGoods4Bag("养气丹", 50);
  const double room = 3 * (plain + 6);
  const auto yield = cultivation::yieldOf(player(), "心法", {.turns = 72, .most = room});
  EXPECT_EQ(yield.gain, room);
  EXPECT_EQ(yield.turns, 3);
  EXPECT_EQ(yield.pills.at(0).count, 3);
}

TEST_F(IdleCultivation, TheExplanationAddsUpToTheGain) {
  player().addGoods4Bag("养气丹", 1);
  player().m_uX_ZhiZi = 40;
  Ptr<ShowTagExplain> sources = New;
  cultivation::explainHour(player(), "心法", sources);
  // The gain drops the fraction of a turn's experience.
  EXPECT_NEAR(sources->num * 120, cultivation::yieldOf(player(), "心法", {}).gain, 1);
}

TEST_F(IdleCultivation, TheScreenBooksEachHourUpToTheCap) {
  XiuLianUI_Ma::yj_rate = 1.5;
  const double before = player().m_uXiuZhenExp, hour = plain * 1.5 / 120;
  Ref<XiuLianUI_Ma> screen = ShowXiuLianWin();
  screen->SetTime(1000, 1000 + 120 + 117);
  EXPECT_EQ(screen->clock.m_uHour, 23);
  run(3.1f);
  EXPECT_EQ(screen->clock.m_uHour, 0);
  EXPECT_NEAR(player().m_uXiuZhenExp - before, 0.6 * hour, 1e-6) << "the rest of the first hour";
  run(5);
  EXPECT_NEAR(player().m_uXiuZhenExp - before, 1.6 * hour, 1e-6);
  const double cap = cultivation::capOf(player());
  for (const double own : {cap - hour / 2, cap + 5}) {
    player().setXiuZhenExp(own);
    run(5);
    EXPECT_EQ(player().m_uXiuZhenExp, std::max(own, cap)) << "an heir may have more";
  }
  CStateManage::GI()->Show();
  EXPECT_FALSE(screen) << "the status panel closes it";
}

}  // namespace

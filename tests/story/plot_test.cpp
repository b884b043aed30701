#include "persons/dormant/plan_stand_in.h"
#include "story/dormant/plot_add_items.h"
#include "world/exploration.h"

namespace {

class Plot : public Exploration {
 protected:
  void SetUp() override {
    Exploration::SetUp();
    DayPlanSource::current = standIn_.get();
    panel = &spawn("persons/dormant/page_talk")->need<PlotAddItems>();
    NC::DC().AddO({NC_Msg::PlotShowEnd, [this](const Notification&) { ++ends; }, nullptr});
    run(0.1f);
  }
  void play(const Text& rows, float seconds = 3) {
    setTable("test_plot", rows);
    NC::DC().Post(NC_Msg::ShowPlotEvent, {}, "test_plot");
    run(seconds);
  }
  static void choose(const Text& label) { NC::DC().Post(NC_Msg::PlotBtnClick, {}, label); }
  // The texts in the column, without markup and line breaks.
  Text column() const {
    List<Text> texts = New;
    for (const Label* label : panel->parent->all<Label>(false)) {
      if (label->text()) texts.add(Text(withoutMarkup(label->text())).replace("\n", ""));
    }
    return join(texts, "|");
  }

  Ref<PlotAddItems> panel;
  int ends = 0;

 private:
  Ptr<PlanStandIn> standIn_ = New;
};

TEST_F(Plot, ABrokenOneIsLoggedAndEnds) {
  for (const char* rows : {
           R"("1":{"id":1)",
           R"("1":{"id":1},"2":{"id":1})",
           R"("1":{"id":1,"rewardGoods":["晶石"],"rewardNumS":["多"]})",
           R"("1":{"id":1,"rewardGoods":["晶石"]})",
           R"("1":{"id":1,"type":1})",
           R"("1":{"id":1,"type":1,"OptionText":["好","好"],"OptionTo":["1","1"]})",
           R"("1":{"id":1,"eventE":3,"eventV":["GO_TO_9"]})",
           R"("1":{"id":1,"eventE":3,"eventV":["1"]})",
           R"("1":{"id":1,"eventE":3})",
           R"("1":{"id":1,"eventE":4,"eventV":["0","0"],"eventResult":[11],"eventResultTo":[1]})",
           R"("1":{"id":1,"eventE":4,"eventV":["1"],"eventResult":[12],"eventResultTo":[1]})",
           R"("1":{"id":1,"eventE":2,"eventV":["PD_NAME_没有这个人"]})",
           R"("1":{"id":1,"eventE":9})",
       }) {
    SCOPED_TRACE(rows);
    const int errors = errorCount();
    ends = 0;
    play(rows);
    EXPECT_EQ(ends, 1);
    EXPECT_GT(errorCount(), errors);
    expectErrors(errorCount() - errors);
  }
}

TEST_F(Plot, AnOptionPaysOnceAndOnlyWithATarget) {
  play(R"("1":{"id":1,"type":1,"OptionText":["坏","好"],"OptionTo":["9","2"],
               "rewardGoods":["预设_家族","没有的&预设_家族&劈柴刀法"],"rewardNumS":["7","50&3&1"]},
          "2":{"id":2,"content":"#PlayerName/n走了"})");
  choose("坏");
  EXPECT_TRUE(panel->dicProgress.empty());
  choose("好");
  choose("好");
  run(2);
  EXPECT_EQ(panel->dicProgress.get(goodsEnum::预设_家族), 3);
  EXPECT_EQ(player().getWGNameByIdx(1), "劈柴刀法");
  EXPECT_EQ(column(), "坏|好(选)|秦天走了");
  EXPECT_EQ(ends, 1);
  expectErrors(2);  // the unknown goods and the unknown target
}

TEST_F(Plot, ARewardNeedsNoActionAndTakesItsFirstJump) {
  const int crystals = player().m_uSpar;
  play(
      R"("1":{"id":1,"eventE":3,"eventV":["GO_TO_3","GO_TO_2"],"rewardGoods":["晶石&灵草"],"rewardNumS":["4&2"]},
          "2":{"id":2,"content":"二"},"3":{"id":3,"content":"三"})");
  EXPECT_EQ(column(), "你获得了 晶石x4 灵草x2|三");
  EXPECT_EQ(player().m_uSpar, crystals + 4);
  EXPECT_EQ(player().getGoodsNum("灵草"), 2);
}

TEST_F(Plot, ALostBattleTakesTheSecondResult) {
  play(
      R"("1":{"id":1,"eventE":2,"eventV":["PD_NAME_燕不等"],"eventResult":[1,2],"eventResultTo":[2,3]},
          "2":{"id":2,"content":"赢"},"3":{"id":3,"content":"输"})");
  EXPECT_EQ(column(), "战斗中...|战斗失败 点击详情|输");
}

TEST_F(Plot, HoldingThePanelHoldsTheText) {
  play(R"("1":{"id":1,"content":"一二三四五六七八九十"})", 0.1f);
  NC::DC().Post(NC_Msg::PlotPanelOnPress, {}, true);
  run(2);
  EXPECT_EQ(ends, 0);
  NC::DC().Post(NC_Msg::PlotPanelOnPress, {}, false);
  run(2);
  EXPECT_EQ(ends, 1);
}

TEST_F(Plot, TheDaysEndStopsTheRollAndForgetsTheBattle) {
  play(R"("1":{"id":1,"eventE":1})", 1);
  NC::DC().Post(NC_Msg::DayEnd);
  run(1);

  NC::DC().AddO(
      {NC_Msg::BattleEnd, [](const Notification&) { NC::DC().Post(NC_Msg::DayEnd); }, nullptr});
  play(
      R"("1":{"id":1,"eventE":2,"eventV":["PD_NAME_燕不等"],"eventResult":[2],"eventResultTo":[1]})");
  EXPECT_EQ(column(), "");
  EXPECT_TRUE(panel->lNonePlot->active());
}

TEST(PlotRules, ADrawFollowsItsWeights) {
  using Result = PlotEventResultEnum;
  const auto drawn = [](const List<Text>& weights) {
    PlotOneData line;
    line.eventV = weights;
    std::set<Result> results;
    for (int i = 0; i < 200; ++i) results.insert(line.drawResult().value());
    return results;
  };
  EXPECT_EQ(drawn({"1", "0", "3"}), (std::set{Result::随机1, Result::随机3}));
  EXPECT_EQ(drawn({"0", "0", "0", "0", "5"}), std::set{Result::默认});
}

TEST(PlotRules, AGreatFamilyLeavesLittleAptitude) {
  for (int i = 0; i < 200; ++i) {
    const RolledRole role =
        RolledRole::roll({{goodsEnum::预设_家族, 99}, {goodsEnum::预设_炼体, 1000}});
    EXPECT_TRUE(role.JiaZu == 99 || role.JiaZu == 100);
    EXPECT_TRUE(role.ZhiZi >= 1 && role.ZhiZi <= 20);
    EXPECT_TRUE(role.LianTi > 1100 && role.LianTi < 1300);
  }
}

}  // namespace

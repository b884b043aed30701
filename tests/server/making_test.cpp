#include "craft/rules/crafting.h"
#include "craft/rules/lj_gen.h"
#include "net/protocol/craft_messages.h"
#include "server/call.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

class Making : public ServerTest {
 protected:
  TestClient& craftsman(const Dic<Text, int>& goods) {
    TestClient& he = play("甲");
    seated(he, [&](Seat& seat) {
      LS_Data& crafts = *seat.player().m_oLS;
      crafts.ld_sld = crafts.lq_sld = 10;
      crafts.ld_zz = crafts.lq_zz = 60;
      seat.player().setXDL(10);
      for (const auto& [name, count] : goods) seat.give(name, count);
    });
    return he;
  }
  static void learn(const TestClient& he, const Text& skill, int lv) {
    seated(he, [&](Seat& seat) {
      Ptr<ZM_SkillC>& own = seat.player().m_oZM_SK->m_oDic.need(skill);
      own = New;
      own->name = skill;
      own->lv = lv;
    });
  }
  static Ptr<GoodsInfoData> crafted(const TestClient& he, const Text& type) {
    Ptr<GoodsInfoData> found;
    seated(he, [&](Seat& seat) {
      for (const auto& [key, item] : seat.player().getGoodsInfo()) {
        if (item->gi_type == type) found = item->Clone();
      }
    });
    return found;
  }
};

TEST_F(Making, ABatchOfPillsIsPaidAndScored) {
  TestClient& he = craftsman({{"灵草", 4}, {"止血藤", 2}});
  EXPECT_TRUE(he.ask(kFreeLS_LianDan, R"({"n":"淬体丹"})")->isSuc);
  EXPECT_EQ(countOf(he, "淬体丹"), 20);
  EXPECT_EQ(countOf(he, "行动力"), 9);
  EXPECT_EQ(refusal(he, kFreeLS_LianDan, R"({"n":"淬体丹"})"), "止血藤不足。");
  EXPECT_TRUE(refusal(he, kFreeLS_LianDan, R"({"n":"站桩丹"})").has("筑基"));
  refusal(he, kFreeLS_LianDan, R"({"n":"青钢剑"})");
  seated(he, [](Seat& seat) { EXPECT_EQ(seat.player().m_oZM_SK->m_oDic["炼丹"]->propress, 10); });
}

TEST_F(Making, ASkilledMakersPillsHaveLinesAtAnyRate) {
  TestClient& he = craftsman({{"灵草", 4}, {"止血藤", 2}});
  learn(he, "炼丹", 100);
  EXPECT_TRUE(he.ask(kFreeLS_LianDan, R"({"n":"淬体丹"})")->isSuc);
  seated(he, [](Seat& seat) { EXPECT_GT(seat.player().getGoodsList4Type("淬体丹")[0]->lv, 1); });
}

TEST_F(Making, APieceBearsItsMakerAndIsStrengthenedToFifteen) {
  TestClient& he = craftsman({{"铜矿", 5000}, {"灵石", 5000}, {"青钢剑图纸", 1}});
  EXPECT_TRUE(he.ask(kFreeLS_LianQi, R"({"n":"青钢剑","type":"炼器"})")->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), 9);
  EXPECT_EQ(refusal(he, kFreeLS_LianQi, R"({"n":"青钢剑","type":"炼器"})"), "青钢剑图纸不足。");
  EXPECT_EQ(crafted(he, "炼器")->LQ_N, "甲");

  WS_FreeLS_QiangHuaC ask;
  ask.n = crafted(he, "炼器")->gi_id;
  refusal(play("乙"), kFreeLS_QiangHua, ask);
  for (int i = 0; i < 15; ++i) EXPECT_TRUE(he.ask(kFreeLS_QiangHua, ask)->isSuc);
  refusal(he, kFreeLS_QiangHua, ask);
  EXPECT_EQ(countOf(he, "灵石"), 5000 - 2 * 120);
  EXPECT_EQ(countOf(he, "铜矿"), 5000 - 14 - 2 * (55 + 620));
}

TEST_F(Making, ATalismanNeedsTheSkillAndIsUsedUp) {
  TestClient& he = craftsman({{"铜矿", 14}, {"青钢剑图纸", 1}});
  EXPECT_EQ(refusal(he, kFreeLS_LianQiFu), "炼器等级需达到10。");
  seated(he, [](Seat& seat) {
    for (int i = 0; i < 200; ++i) seat.report("炼器");
    EXPECT_EQ(seat.player().getZM_SK_LV("炼器"), 10);
  });
  const double points = countOf(he, "行动力");
  EXPECT_TRUE(he.ask(kFreeLS_LianQiFu)->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), points - 1);
  WS_FreeLS_LianQiC ask;
  ask.n = "青钢剑";
  ask.lqf_n = crafted(he, "炼器符")->gi_id;
  EXPECT_TRUE(he.ask(kFreeLS_LianQi, ask)->isSuc);
  EXPECT_FALSE(crafted(he, "炼器符"));
  EXPECT_TRUE(crafting::isSkillWaived(R"({"lv":4})", "冷板凳"));
  EXPECT_FALSE(crafting::isSkillWaived(R"({"lv":3})", "冷板凳"));
}

TEST_F(Making, ThePoolTakesOnlyWhatMayBeFused) {
  TestClient& he = craftsman({{"铜矿", 12}, {"龙精丹", 1}});
  seated(he, [](Seat& seat) { seat.give("铜矿", 5, {.bound = true}); });
  for (const char* ask : {R"({"n":"铜矿","num":3})", R"({"n":"铜矿","num":-1})", R"({"n":"铜矿"})",
                          R"({"n":"龙精丹","num":1})"}) {
    refusal(he, kLJ_LingChiTouRu, ask);
  }
  EXPECT_TRUE(he.ask(kLJ_LingChiTouRu, R"({"n":"铜矿","num":2})")->isSuc);
  seated(he, [](Seat& seat) { EXPECT_EQ(seat.player().m_oLC_D->getD("金")->getSum(), 24); });
  EXPECT_TRUE(he.ask(kLJ_Reset, R"({"n":"金"})")->isSuc);
  EXPECT_EQ(refusal(he, kLJ_Gen, R"({"n":"铜矿","num":1})"), "金灵气不足。");
}

TEST_F(Making, AFusionBringsWhatItsLabelSays) {
  TestClient& he = craftsman({{"铜矿", 5}});
  learn(he, "炼金", 50);
  EXPECT_TRUE(he.ask(kLJ_LingChiTouRu, R"({"n":"铜矿","num":1})")->isSuc);
  seated(he, [](Seat& seat) {
    const auto shown = Game_LJ::LJ_Gen::GI().getD4WH("铜矿", seat.player())->getCostDicS(true);
    EXPECT_EQ(shown["金"], 19);
    EXPECT_EQ(seat.player().m_oLC_D->getD("金")->getSum(), shown["金"]);
  });
}

TEST_F(Making, TransmutingHasTwentyTriesADay) {
  TestClient& he = craftsman({});
  seated(he, [](Seat& seat) {
    for (int i = 0; i < 30; ++i) seat.player().m_oLC_D->AddD("水", 40);
  });
  EXPECT_EQ(he.ask(kLJ_Gen, R"({"n":"天河水","num":18})")->nowT, 2);
  EXPECT_EQ(countOf(he, "天河水"), 18);
  restart();
  const auto refused = he.ask(kLJ_Gen, R"({"n":"天河水","num":3})");
  EXPECT_FALSE(refused->isSuc);
  EXPECT_EQ(refused->nowT, 2);
  refusal(he, kLJ_Gen, R"({"n":"青钢剑","num":1})");
  EXPECT_EQ(refusal(he, kLJ_Gen, R"({"n":"香火愿","num":1})"), "该物品无法炼制。")
      << "no art for people";
  restart(7 * kDay);
  EXPECT_EQ(he.ask(kLJ_GetTime)->time, 20);
  EXPECT_EQ(he.ask(kLJ_Gen, R"({"n":"天河水","num":1})")->nowT, 19) << "the pool is lost";
}

}  // namespace
}  // namespace server

#include "faction/rules/abode_tables.h"
#include "faction/rules/slm_cs.h"
#include "server/server_test.h"

namespace {

class AbodeRules : public server::ServerTest {
 protected:
  static Ptr<DB_Free4MapRes> readAbode(const Text& json) {
    return G_Fun::getObFromJosn<DB_Free4MapRes>(json);
  }
};

TEST_F(AbodeRules, BuildingsOfAKindShareTheirWorkersAndBonuses) {
  const auto res =
      readAbode(R"({"dic_building":{"a":{"name":"农田","lv":2},"b":{"name":"农田","lv":2},
      "c":{"name":"农田","lv":1},"d":{"name":"伐木场","lv":9}},"dic_pop":{"农田":250},
      "dic_research":{"深耕":2},"dic_pd":{"农田":{"甲":{"add_v":152}}}})");
  SLM_CS::Changes made = New;
  SLM_CS::AddRes(made, 3600, *res, false, "无月卡", res->getAddResFix());
  EXPECT_FALSE(made.has("木材"));
  ASSERT_EQ(made["粮食"].count(), 2);
  EXPECT_DOUBLE_EQ(made["粮食"][0]->v, (40 + 6) * 1.5);
  EXPECT_DOUBLE_EQ(made["粮食"][1]->v, (10 + 6) * 1.5);
  EXPECT_TRUE(res->getMinBuiding("农田") == res->dic_building["c"]);
  EXPECT_EQ(res->getMax4Buiding("农田人口上限", "无月卡", {}), 500);
  EXPECT_DOUBLE_EQ(GenerateMap::GI().getD("问仙楼")->getAddV(2, 0, "年卡", {}), 0.3);
}

TEST_F(AbodeRules, FamineTakesATenthForEachUncoveredHour) {
  for (const auto& [food, dead] : {std::pair{50.0, 0.0}, {25.0, 50.0}, {0.0, 100.0}}) {
    const auto res =
        readAbode(format("{0}{1}{2}", R"({"dic_res":{"人口":1000,"粮食":)", food, "}}"));
    SLM_CS::Changes used = New;
    SLM_CS::SubRes(used, 3600, *res, false);
    EXPECT_DOUBLE_EQ(used["粮食"][0]->v, -50);
    EXPECT_NEAR(used.has("人口") ? used["人口"][0]->v : 0, -dead, 1e-4);
  }
}

TEST_F(AbodeRules, TheStoreAlwaysHoldsItsOwnNextUpgrade) {
  const Ptr<GenerateMapOne> store = GenerateMap::GI().getD("仓库");
  for (int lv = 1; !store->isMax(lv); ++lv) {
    for (const auto& [key, cost] : store->upgradeCosts(lv)) {
      EXPECT_LE(cost, store->getAddV(lv, store->add_k.indexOf(key + "上限"), "无月卡", {}));
    }
  }
}

TEST_F(AbodeRules, DisciplesRegroupAsTheyGainAndLose) {
  MapSL_JunTuan legion;
  legion.AddGroup(170, 10);
  legion.AddGroup(50, 30);
  legion.AddExp(20, 1000);
  EXPECT_EQ(join(legion.dicJunTuan.keys(), " "), "2 3");
  EXPECT_EQ(legion.dicJunTuan["2"]->num, 30);
  EXPECT_NEAR(legion.getSumCostLs4Hour(), 0.33 * (2 * 30 + 3 * 10) / 24, 1e-6);
  legion.AddExp(500, 200);
  EXPECT_EQ(join(legion.dicJunTuan.keys(), " "), "3");
  EXPECT_EQ(legion.getSumAvg(), 200);
  legion.AddExp(-900, 200);
  EXPECT_EQ(legion.dicJunTuan["1"]->num, 40);
  EXPECT_EQ(legion.getBattleLQ(1000), 5 * 40 + 20);
}

}  // namespace

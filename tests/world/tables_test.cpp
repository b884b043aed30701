#include "core/cell_key.h"
#include "data/world.h"
#include "progression/rules/wu_xing_data.h"
#include "world/rules/explore_city.h"
#include "world/rules/fu_ben.h"
#include "world/rules/manage_explore_data.h"
#include "world/rules/path_find.h"

namespace {

TEST(Places, AreNamedByTheirCells) {
  EXPECT_EQ(CellKey::getPosS(Vec2{2, -3}), "x_2_y_-3");
  EXPECT_EQ(CellKey::getVecFromS("x_-1_y_2"), (Vec2{-1, 2}));
  EXPECT_EQ(CellKey::getMapNumber("100/config_character_pos_100_62.json"), 62);
  EXPECT_EQ(CellKey::getMapNumber("config_character_action.json"), 0);
}

TEST(Places, AreReadFromShortTextsAndWrittenBack) {
  const Text text =
      "冰面\r\n咔。\nto:{\"list\":[\"x_1_y_-4\"]}\nover_to:x_-1_y_-3\nicon:河\n碎了。";
  const Ptr<ExploreOne_D> read = ExploreOne_D::getFromD(text);
  const Ptr<ExploreOne_D> again = ExploreOne_D::getFromD(ExploreOne_D::getS_FromD(read));
  for (const Ptr<ExploreOne_D>& place : {read, again}) {
    EXPECT_EQ(place->name, "冰面");
    EXPECT_EQ(place->description, "咔。\n碎了。");
    EXPECT_EQ(place->over_to_pos, "x_-1_y_-3");
    EXPECT_EQ(place->iconFileName, "河");
    ASSERT_EQ(place->m_oEOD_To->list.count(), 1);
    EXPECT_EQ(place->m_oEOD_To->list[0], "x_1_y_-4");
  }
}

TEST(Places, ThatCantBeReadAreLeftOut) {
  const int before = errorCount();
  const auto table = G_Fun::getObFromJosn<ExplorePlacePos_D>(
      R"({"data":{"0":{"id":"0","X0":"好","X1":"坏\nto:{","X2":""},"?":{"id":"?","X0":"无"},
          "9":{"id":"0","X0":"重"},"1":{"id":"1","X0":"没","m_oDicX":{"7":"远"}}}})");
  ManageExploreData::initD(table);
  EXPECT_EQ(join(table->pos_data.keys(), " "), "x_0_y_0 x_2_y_0 x_7_y_1");
  EXPECT_EQ(table->pos_data["x_0_y_0"]->name, "好");
  EXPECT_EQ(errorCount(), before + 3);
}

TEST(Ways, FollowTheLines) {
  // A square of cells whose lower side has no line.
  PathFind::Astar::Grid grid = New;
  for (int x = 0; x < 2; ++x) {
    for (int y = 0; y < 2; ++y) PathFind::Astar::AddToGrid(x, y, true, grid);
  }
  PathFind::Astar::AddToGrid(5, 5, true, grid);
  PathFind::Astar::Links links = New;
  const auto join2 = [&](const Text& a, const Text& b) {
    links.need(a).add(b);
    links.need(b).add(a);
  };
  join2("x_0_y_0", "x_0_y_1");
  join2("x_0_y_1", "x_1_y_1");
  join2("x_1_y_1", "x_1_y_0");
  const PathFind::Astar search(grid, links);
  std::string way;
  for (const auto& n : search.FindPath({0, 0}, {1, 0})) way += CellKey::getPosS(n->Position) + " ";
  EXPECT_EQ(way, "x_0_y_1 x_1_y_1 x_1_y_0 ");
  EXPECT_TRUE(search.FindPath({0, 0}, {5, 5}).isNone());
  EXPECT_EQ(search.FindPath({5, 5}, {5, 5}).count(), 1);
}

struct Cities : World {
  static Ptr<ExploreCityPosD_One> city() {
    Ptr<ExploreCityPosD_One> one = New;
    one->pos = {3, 3};
    one->Population = 1000;
    one->Prosperity = 50;
    return one;
  }
};

TEST_F(Cities, PayTheirOwnersAndRememberHowTheyFare) {
  const Ptr<ExploreCityPosD_One> one = city();
  EXPECT_EQ(one->getAddMoney(), 0);
  one->appertain = {"甲", "乙"};
  EXPECT_EQ(one->getAddMoney(), 6);
  one->appertain = {"甲"};
  EXPECT_EQ(one->getAddMoney(), 12);
  one->SetPopulation(2000000000);
  one->SetProsperity(-5);
  // The table is read anew with the map: the saved game knows better.
  const Ptr<ExploreCityPosD_One> later = city();
  EXPECT_EQ(later->GetPopulation(), 2000000000);
  EXPECT_EQ(later->GetProsperity(), 10);
  later->SetProsperity(40);
  EXPECT_EQ(later->GetPopulation(), 2000000000);
  later->appertain = {"甲"};
  EXPECT_EQ(later->getAddMoney(), 20000000);
}

TEST_F(Cities, BelongToPlayersOnlineByIdAndCamp) {
  const Ptr<ExploreCityPosD_One> one = city();
  Manage::m_uNowChapter = 100;
  Manage::m_sID = "7";
  ManageSave::GI()->SD->db_id = 7;
  Manage::dic_ZY = {{"7", 1}, {"8", 1}, {"9", 100}};
  const std::pair<const char*, bool> cases[] = {
      {"剑_客_7", true}, {"友_8", true}, {"他_9", false}, {"谁_10", false}};
  for (const auto& [owner, own] : cases) {
    one->appertain = {owner};
    EXPECT_EQ(one->isPlayerShiLi(), own) << owner;
  }
  Manage::dic_ZY.clear();
  Manage::m_sID = nullptr;
  Manage::m_uNowChapter = 1;
}

struct Instances : World {};

TEST_F(Instances, HaveATrialForEachElementAndRealm) {
  const Ptr<FuBenOne_D> first = FuBenD_Ma::GI()->getD4ID("1101");
  ASSERT_TRUE(first);
  const Text element = WuXingData::GI()->getWH_List()[0];
  EXPECT_EQ(first->name, element + "之境1");
  EXPECT_EQ(first->parent, "炼气");
  EXPECT_TRUE(FuBenD_Ma::GI()->getP_ListD("炼气").has(first));
  EXPECT_FALSE(FuBenD_Ma::GI()->getP_ListD("没有"));
  EXPECT_EQ(FuBenD_Ma::getJJ_FromBig(3), 1);
  EXPECT_EQ(FuBenD_Ma::getJJ_FromBig(4), 10);
}

TEST_F(Instances, AddUpWhatTheirInteractionsBring) {
  Dic<Text, Text> tables = GameDataLoad::GI().getFileDicS();
  tables.set(GameDataLoad::root() + "/100/config_fuben.json",
             R"({"data":{"9":{"id":"9","CPart":9,"parent":"山","isAuoReward":true}}})");
  tables.set(GameDataLoad::root() + "/100/config_character_action_100_9.json", R"({"data":{
    "1":{"id":"1","rewardName":["灵石","铜钱"],"rewardNum":[100,5],"rewardRand":[50,100]},
    "2":{"id":"2","name":"山王","rewardName":["灵石","副本结束"],"rewardNum":[300,1],"rewardRand":[100,0]},
    "3":{"id":"3","rewardName":["灵草"],"rewardNum":[2],"rewardRand":[50],"rewardType":[1],
         "copyPos":["a","b","c"]},
    "4":{"id":"4","rewardName":["灵石"],"rewardNum":[9000],"rewardRand":[100],"priorityName":[]},
    "5":{"id":"5","rewardName":["灵石"],"rewardNum":[9000],"rewardRand":[100],"costName":["铜钱"]}}})");
  const Ptr<FuBenD_Ma> instances = New;
  instances->OnStart();
  const Ptr<FuBenOne_D> fb = instances->getD4ID("9");
  EXPECT_EQ(join(fb->rewardS, " "), "灵石 灵草");
  EXPECT_EQ(join(fb->rewardNum, " "), "348 3");
  EXPECT_EQ(fb->fb_target_pd, "山王");
  startUp();
}

}  // namespace

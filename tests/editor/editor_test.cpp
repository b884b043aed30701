#include "base/type_of.h"
#include "core/json.h"
#include "core/kv.h"
#include "data/save_files.h"
#include "editor/em_change_data.h"
#include "interact/rules/manage_character_action.h"
#include "world/exploration.h"

namespace {

// A story's map with the editor's table and files at hand.
class EditorTest : public Exploration {
 protected:
  void TearDown() override {
    KV::GI().isEditMode = false;
    EditFiles::m_oSettting = New;
    Exploration::TearDown();
  }
  static std::string idsOf(const NodeDic& nodes) {
    List<Text> ids = nodes.keys();
    ids.sort();
    return join(ids, " ").str();
  }
  static mapEdits::PersonTables withOnePerson() {
    mapEdits::PersonTables tables{New, New, New};
    EXPECT_FALSE(mapEdits::placePersons(tables, nullptr, {"甲"}, {"一"}, {0, 0}));
    return tables;
  }
};

TEST_F(EditorTest, ConfirmingPersonsRenewsTheirTalkUnlessTheEventIsNull) {
  mapEdits::PersonTables tables = withOnePerson();
  const PositionDic before{{"甲", tables.positions["甲_一"]}};
  EXPECT_EQ(mapEdits::eventOf(*before["甲"]), "一");
  mapEdits::setActions(tables.nodes, *tables.nodes["甲_一"], {"问"});

  EXPECT_FALSE(mapEdits::placePersons(tables, before, {"甲"}, {"null"}, {0, 0}));
  EXPECT_EQ(idsOf(tables.nodes), "甲_一 甲_一_问");
  EXPECT_FALSE(mapEdits::placePersons(tables, before, {"甲"}, {"一"}, {0, 0}));
  EXPECT_EQ(idsOf(tables.nodes), "甲_一 甲_一_新建");
  EXPECT_EQ(join(tables.conditions, " "), "副本_甲_一");
  EXPECT_EQ(mapEdits::placePersons(tables, nullptr, {"甲"}, {"一"}, {1, 0}), "已经存在此事件");
  EXPECT_FALSE(mapEdits::placePersons(tables, before, New, New, {0, 0}));
  EXPECT_TRUE(tables.nodes.empty() && tables.positions.empty());
}

TEST_F(EditorTest, ActionsKeepTheirResultsInAnyOrder) {
  NodeDic nodes = withOnePerson().nodes;
  MC_ActionOne_D& start = *nodes["甲_一"];
  start.actionText.add("旧");
  start.resultTo.add("77");
  EXPECT_FALSE(mapEdits::setActions(nodes, start, {"问", "旧"}));
  EXPECT_EQ(join(start.resultTo, " "), "甲_一_问 77");
  EXPECT_EQ(idsOf(nodes), "甲_一 甲_一_问");
  EXPECT_EQ(mapEdits::setActions(nodes, start, {"问", "问"}), "问 重复添加");
}

TEST_F(EditorTest, RewardsAndFriendshipAreChecked) {
  NodeDic nodes = New;
  MC_ActionOne_D node;
  node.id = "n";
  const auto reward = [&](const char* name, const char* amount, const char* chance = "0") {
    return mapEdits::setRewards(nodes, node, {{name}, {amount}, {chance}, {"0"}}).str();
  };
  EXPECT_EQ(reward("金山", "1"), "金山 填写错误，无效的物品");
  for (const std::string amount : {"三", "nan", "1e30"}) {
    EXPECT_EQ(reward("灵石", amount.c_str()), amount + " 填写错误，无效的参数");
  }
  EXPECT_EQ(reward("灵石", "1", "-"), "- 填写错误，无效的参数");
  EXPECT_EQ(reward("战斗", "1.5"), "");
  EXPECT_EQ(idsOf(nodes), "n_B_失败 n_B_胜利");
  EXPECT_TRUE(node.isNet);

  EXPECT_FALSE(mapEdits::setFriendship(node, "0", "100"));
  for (const auto& [least, most] : {std::pair{"30", "20"}, {"-1", "5"}, {"0", "101"}, {"x", "5"}}) {
    EXPECT_EQ(mapEdits::setFriendship(node, least, most), "参数错误");
  }
}

TEST_F(EditorTest, OnlyEditModeReadsTheFiles) {
  const mapEdits::PersonTables tables = withOnePerson();
  EditFiles::SaveMap({{"x_0_y_0", mapEdits::newPlace({0, 0})}});
  EditFiles::SavePos(tables.positions);
  EditFiles::writeMCA(tables.nodes);
  EditFiles::m_oSettting->m_oCondiList = tables.conditions;
  enterMap();
  EXPECT_GT(map().getKuang().count(), 1);

  KV::GI().isEditMode = true;
  enterMap();
  EXPECT_EQ(map().getKuang().count(), 1);
  EXPECT_EQ(who(0, 0), "甲");
  EditFiles::SaveMap(New);
  EXPECT_FALSE(EditFiles::LoadMap().isNone()) << "an empty map is no missing file";
}

TEST_F(EditorTest, ADamagedFileIsPutAside) {
  for (const char* text : {R"({"x_0_y_0": {"name": )", R"({"x_0_y_0": null})"}) {
    SaveFiles::SaveToDisk4Compress(text, EditFiles::getMapFile());
    EXPECT_TRUE(EditFiles::LoadMap().isNone());
    EXPECT_FALSE(EditFiles::isHaveFile(0));
  }
  std::string kept;
  ASSERT_TRUE(readWholeFile(SaveFiles::path(EditFiles::getMapFile()) + ".damaged", kept));
  EXPECT_EQ(kept, R"({"x_0_y_0": {"name": )");
}

TEST_F(EditorTest, TheSavedNodesAreNotExpanded) {
  setTable("config_character_action",
           R"("7": {"id": "7", "name": "甲", "cost_id": "1", "speakText": ["拿来。"]})");
  enterMap();
  const ManageCharacterAction& nodes = *ManageCharacterAction::GI();
  EXPECT_TRUE(nodes.getActionByID("7")->speakText.empty());
  EXPECT_EQ(G_Fun::getObToJosn(nodes.getInitD(true)),
            R"({"7":{"name":"甲","id":"7","cost_id":"1","speakText":["拿来。"]}})");
}

TEST_F(EditorTest, ATableHandsOverWhatItShows) {
  EM_ChangeData& table = spawn("editor/table")->need<EM_ChangeData>();
  Text saved;
  const EM_CD_SLO_Setting whole{.m_oType = EM_CD_ShowOneType::Int, .init_v = "0"};
  table.SetD(
      {{"名", {.list = {"甲一", "乙", "甲二"}}}, {"数", {.list = {"5"}, .m_oSetting = whole}}},
      [&](const TextColumns& rows) { saved = G_Fun::getObToJosn(rows); }, EM_CD_Setting{});
  table.Del(*table.List_EMC[0]);
  table.m_oLimitInput->setFocus(true);
  TextInput::type("甲");
  ASSERT_EQ(table.List_EMC.count(), 2) << "the filter starts from the table as it was opened";
  table.Move(*table.List_EMC[0], true);
  table.Move(*table.List_EMC[0], false);
  table.List_EMC[1]->listD[1]->setFocus(true);
  TextInput::type("x1");
  table.Add();
  table.Save();
  EXPECT_FALSE(saved) << "a cell is empty";
  table.Del(*table.List_EMC.last());
  table.Save();
  EXPECT_EQ(saved, R"({"名":["甲二","甲一"],"数":["0","51"]})");
  EXPECT_FALSE(EM_ChangeData::GI());
}

}  // namespace

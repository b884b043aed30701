#include <boost/json.hpp>

#include "base/files.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "data/manage_wu_gong.h"
#include "data/world.h"
#include "trade/rules/buy_info_manage.h"

namespace {

class DamagedSave : public World {
 protected:
  void SetUp() override {
    World::SetUp();
    setToast([this](const Text& s) { said += s; });
    slot = SaveData::path("qox_save01");
    player()->addGoods4Bag("灵石", 3);
    TimeManage::GI().SetTime(1, 1, 17);
    ManageSave::GI()->Save(true);
    finishWrites();
    whole = contentOf(slot);
  }
  void TearDown() override {
    setToast(nullptr);
    World::TearDown();
  }
  static std::string contentOf(const Text& path) {
    std::string bytes;
    readWholeFile(path, bytes);
    return bytes;
  }
  // Writes the slot with one member of an object, named by a JSON pointer, replaced.
  std::string damage(const char* object, const char* member, const char* json) {
    boost::json::value save = boost::json::parse(whole);
    save.at_pointer(object).as_object()[member] = boost::json::parse(json);
    std::filesystem::remove((slot + ".damaged").str());
    writeWholeFile(slot, boost::json::serialize(save));
    said = "";
    return contentOf(slot);
  }

  Text slot, said;
  std::string whole;
};

struct SaveEdit {
  const char *object, *member, *json;
};

TEST_F(DamagedSave, WithoutAPlayerOrADateItIsKeptAndReported) {
  for (const SaveEdit& edit : {SaveEdit{"", "m_oPlayer", "null"},
                               {"", "m_uMonth", "null"},
                               {"", "m_uMonth", "13"},
                               {"", "m_uDay", "-5"},
                               {"", "m_uYear", "2147483647"}}) {
    SCOPED_TRACE(std::string(edit.member) + " " + edit.json);
    const std::string file = damage(edit.object, edit.member, edit.json);
    EXPECT_EQ(SaveData::Load()->m_uDay, -1);
    expectErrors(1);
    EXPECT_EQ(said, "存档已损坏，已保留副本。");
    EXPECT_EQ(contentOf(slot + ".damaged"), file);
    EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 17) << "the calendar never takes such a date";
  }
}

TEST_F(DamagedSave, ANullEntryOrAHugeLevelCostsNothingElse) {
  for (const SaveEdit& edit : {SaveEdit{"/m_dicPD_SD", "阿飞", "null"},
                               {"/m_dicShiLiD", "vod", "null"},
                               {"/m_oPlayer/m_dicGoodsNum", "木剑", "null"},
                               {"/m_oPlayer/m_dicPD_BagWG", "法术", "[null]"},
                               {"/m_oPlayer/m_dicPD_BagWG/武技/0", "lsLV", "2147483647"}}) {
    SCOPED_TRACE(std::string(edit.object) + " " + edit.member);
    const std::string file = damage(edit.object, edit.member, edit.json);
    begin(G_Fun::getObToJosn(SaveData::Load()));
    EXPECT_EQ(player()->getGoodsNum("灵石"), 3);
    EXPECT_LT(player()->getWGData("普攻")->lsLV, 1000);
    EXPECT_EQ(said, "存档有损，已修复并保留副本。");
    EXPECT_EQ(contentOf(slot + ".damaged"), file);
  }
}

TEST_F(DamagedSave, ASoundOneIsLoadedInSilence) {
  EXPECT_EQ(G_Fun::getObToJosn(SaveData::Load(), 1), whole);
  EXPECT_TRUE(said.empty());
  EXPECT_FALSE(fileExists(slot + ".damaged"));
}

TEST_F(DamagedSave, ASecondDamageLeavesTheFirstCopy) {
  for (const char* bytes : {"first", "second", "second"}) {
    writeWholeFile(slot, bytes);
    keepDamagedFile(slot);
  }
  EXPECT_EQ(contentOf(slot + ".damaged"), "first");
  EXPECT_EQ(contentOf(slot + ".damaged2"), "second");
  EXPECT_FALSE(fileExists(slot + ".damaged3"));
}

// A link to itself can't be opened, like a file without rights; unlike that, not by root either.
TEST_F(DamagedSave, OneThatCantBeCopiedIsNeverOverwritten) {
  std::filesystem::remove(slot.str());
  std::filesystem::create_symlink(slot.str(), slot.str());
  SaveData::Load();
  EXPECT_EQ(said, "存档无法读取或备份，原文件未作改动。");
  EXPECT_TRUE(SaveData::isSlotProtected());
  ManageSave::GI()->Save(true);
  expectErrors(2);
  finishWrites();
  EXPECT_TRUE(std::filesystem::is_symlink(slot.str()));

  ManageSave::GI()->DeleteData();
  ManageSave::GI()->Save(true);
  EXPECT_EQ(contentOf(slot), whole);
}

TEST_F(DamagedSave, AWriteThatFailsInTheBackgroundIsReported) {
  std::filesystem::create_directories(folder_ + "/taken/inside");
  bool hasFailed = false;
  writeWholeFile(folder_ + "/taken", "x",
                 {.inBackground = true, .onLateFailure = [&] { hasFailed = true; }});
  finishWrites();
  expectErrors(1);
  EXPECT_TRUE(hasFailed);
}

TEST_F(DamagedSave, NoSlotIsWrittenInTheOnlineWorld) {
  Session::m_uNowChapter = 100;
  player()->addGoods4Bag("灵石", 1);
  ManageSave::GI()->Save(true);
  ManageSave::GI()->Save(true, {}, "jq_save01");
  Session::m_uNowChapter = 1;
  EXPECT_EQ(contentOf(slot), whole);
  EXPECT_FALSE(SaveData::isFileExists("jq_save01"));
}

TEST_F(DamagedSave, ANullPurchaseIsSkipped) {
  const Text ledger = R"({"dicInfo":{"a":null,"b":{"name":"b","max_num":1}}})";
  platform::storeValue("BuyInfo_Save", ledger);
  EXPECT_EQ(BuyInfoManage::Load()->dicInfo.count(), 1);
  EXPECT_EQ(platform::storedValue("BuyInfo_Save_unreadable"), ledger);
  platform::removeValue("BuyInfo_Save");
}

TEST_F(DamagedSave, ThePlayerIsToldOfDamagedSettingsAndValuesOnce) {
  takeDamagedFiles();
  const std::string other = folder_ + "/other";
  writeWholeFile(other + "/values.json", "{\"deviceId\": ");
  writeWholeFile(other + "/save/Setting.data", "{\"音\": ");
  platform::setDataFolder(other);
  platform::storeValue("check_v", "1");
  MS::ManageSetting().init();
  expectErrors(1);
  EXPECT_EQ(contentOf(other + "/values.json.damaged"), "{\"deviceId\": ");
  showDamageToasts();
  EXPECT_TRUE(said.has("本机记录已损坏") && said.has("设置文件已损坏")) << said.str();
  EXPECT_TRUE(takeDamagedFiles().empty());
}

TEST_F(DamagedSave, ATableThatCantBeIndexedIsNamedWithItsRow) {
  const auto withTwin = [](const char* table, bool isEmpty) {
    boost::json::value all = boost::json::parse(G_Fun::tableText(table).str());
    boost::json::object& rows = all.at("data").as_object();
    const boost::json::value first = rows.begin()->value();
    rows["twin"] = isEmpty ? nullptr : first;
    return boost::json::serialize(all);
  };
  std::string errors;
  setLogListener([&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) errors += line;
  });
  const int arts = ManageWuGong::GI()->getAllDicByID().count();
  const std::pair<const char*, bool> tables[] = {{"/Battle/config_wugong.json", false},
                                                 {"/General/config_XingGe.json", false},
                                                 {"/General/config_chenghao.json", true}};
  for (const auto& [table, isEmpty] : tables) {
    startWithTable(table, withTwin(table, isEmpty));
    expectErrors(1);
    EXPECT_TRUE(damagedTables().has(table));
    EXPECT_EQ(ManageWuGong::GI()->getAllDicByID().count(), arts);
  }
  setLogListener(nullptr);
  EXPECT_NE(errors.find("config_wugong.json, row twin"), errors.npos) << errors;
  EXPECT_NE(errors.find("config_XingGe.json, row twin"), errors.npos) << errors;
  EXPECT_NE(errors.find("config_chenghao.json: "), errors.npos) << errors;
}

}  // namespace

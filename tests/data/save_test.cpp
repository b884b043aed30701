#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

#include "base/files.h"
#include "core/compress.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/root/dormant/manage_time.h"
#include "core/toast.h"
#include "data/world.h"
#include "progression/rules/tian_fu_data.h"

namespace {

std::string fileText(const Text& slot) {
  std::string text;
  readWholeFile(SaveData::path(slot), text);
  return text;
}

ManageSave& saves() { return *ManageSave::GI(); }

}  // namespace

TEST_F(World, ASavedGameComesBackByteForByte) {
  player()->addGoods4Bag("灵石", 12.5);
  player()->learnWG("普攻", 40);
  person("聂铁匠")->AddBodyExp(77);
  player()->saveTongQian(4321);
  saves().AddFriend("阿飞", 15);
  saves().AddCityAppertain("x_0_y_0", "秦天");
  player()->AddDW(-1, true, "阿飞");
  player()->addGoods4Bag("灵草", 2, {.isBD = true});
  player()->AddPD_ED("饰品", "灵草");
  player()->AddChengHao("新秀");
  player()->AddWH("火", 2);
  player()->JD_add("体质", 1);
  player()->m_oTF_D->learn_d->LearnOne4LV("0", TianFuData::GI()->getDic().at(0).value->name, 2);
  const Text blow = ME::ManageExplains::GI()->getTypeList("武技").last()->name;
  player()->learnNewWG(true, blow, {.idx = 2, .lv = 4, .isAddBag = true});
  saves().AddPD_SD("小宝", PD_SD_E::PD_Son, 0);
  saves().getPD_SD("小宝")->n = "小宝";
  saves().AddRemovePD("茶馆", "7");
  TimeManage::GI().SetTime(1, 1, 17);
  saves().Save(true);
  std::string first = fileText("qox_save01");
  ASSERT_FALSE(first.empty());
  double smith = person("聂铁匠")->m_uBodyExp;

  TimeManage::GI().SetTime(1, 1, 3);
  Ptr<SaveData> sd = saves().Load(false);
  begin(G_Fun::getObToJosn(sd));
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 17);
  EXPECT_EQ(player()->getGoodsNum("灵石"), 12.5);
  EXPECT_EQ(player()->getTongQian(), 4321);
  EXPECT_EQ(person("聂铁匠")->m_uBodyExp, smith);
  EXPECT_EQ(saves().getFriend("阿飞"), 35);
  saves().Save(true);
  EXPECT_EQ(fileText("qox_save01"), first);
}

TEST_F(World, ADamagedSlotIsKeptAndReported) {
  Text said;
  setToast([&](const Text& s) { said = s; });
  saves().Save(true);
  finishWrites();
  std::ofstream(SaveData::path("qox_save01").str()) << "{\"m_uYear\": 1, \"m_dic";
  Ptr<SaveData> sd = saves().Load(true);
  expectErrors(1);
  EXPECT_EQ(sd->m_uDay, -1);
  EXPECT_TRUE(said.has("存档"));
  std::string copy;
  EXPECT_TRUE(readWholeFile(SaveData::path("qox_save01") + ".damaged", copy));
  EXPECT_TRUE(copy.starts_with("{\"m_uYear\""));
  setToast(nullptr);
}

TEST_F(World, AnUnplayedSaveIsANewGame) {
  TimeManage::GI().SetTime(2, 3, 4);
  EXPECT_EQ(SaveData::LoadByString("{\"db_id\":5}")->db_id, 0);
  EXPECT_EQ(TimeManage::GI().getTimeD()->GetM(), 3);
  const Text played = R"({"db_id":5,"m_uYear":1,"m_uMonth":1,"m_uDay":9})";
  EXPECT_EQ(SaveData::LoadByString(played)->db_id, 5);
  EXPECT_EQ(TimeManage::GI().getTimeD()->GetD(), 9);
}

TEST_F(World, SlotsAreListedAndDeleted) {
  EXPECT_TRUE(SaveData::getTitleList().empty());
  saves().Save(true, {}, ManageSave::getJuQingSaveName(1));
  ASSERT_EQ(SaveData::getTitleList().count(), 1);
  EXPECT_EQ(SaveData::getTitleList()[0]->title, "第二章结束");
  saves().DeleteData();
  EXPECT_TRUE(SaveData::getTitleList().empty());
  KV::GI().bIsSaveData = false;
  EXPECT_TRUE(saves().Save(true));
  EXPECT_FALSE(SaveData::isFileExists("qox_save01"));
  KV::GI().bIsSaveData = true;
}

TEST_F(World, OnlyAnotherGameIsReplacedByAChaptersEnd) {
  const Text chapterEnd = ManageSave::getJuQingSaveName(0);
  saves().Save(true, {}, chapterEnd);
  EXPECT_FALSE(SaveData::replacedBy(chapterEnd)) << "there is no present game";
  saves().Save(true);
  EXPECT_FALSE(SaveData::replacedBy(chapterEnd)) << "it is the same one";
  TimeManage::GI().SetTime(3, 8, 1);
  saves().Save(true);
  ASSERT_TRUE(SaveData::replacedBy(chapterEnd));
  EXPECT_EQ(SaveData::replacedBy(chapterEnd)->m_uYear, 3);
  EXPECT_FALSE(SaveData::replacedBy("qox_save01"));
}

TEST_F(World, NamesStayInsideTheSaveFolder) {
  for (const char* name : {"", "../x", "a/../../x", "/etc/x"}) {
    EXPECT_THROW(SaveData::SaveToDisk4Compress("x", name), GameError) << name;
    EXPECT_THROW(SaveData::DeleteOne(name), GameError) << name;
  }
}

TEST_F(World, ATextCanBeKeptCompressed) {
  Text text = Text("老柳树下") + std::string(5000, 'x');
  SaveData::SaveToDisk4Compress(text, "small", true);
  EXPECT_LT(fileText("small").size(), 200u);
  EXPECT_EQ(SaveData::LoadData4CompressString("small", true), text);
  EXPECT_EQ(SaveData::LoadData4CompressString("none", true), "");
}

TEST_F(World, ASlotCanBeCompressedOrBinary) {
  saves().Save(true);
  const std::string game = fileText("qox_save01");
  SaveData::SaveToDisk4Compress(game, "save1", true);
  std::istringstream stream(G_Fun::compressLZMA(game));
  SaveData::SaveToDisk4Stream(stream, "save1");
  ManageTime* clock = Object::create("clock")->add<ManageTime>();
  Dic<Text, Ptr<M_PData>> persons;
  EXPECT_EQ(SaveData::LoadData4Compress("save1", persons, true)->m_uDay, 1);
  EXPECT_FALSE(persons.isNone());
  EXPECT_EQ(clock->getTimeNumber(), 1);
  EXPECT_EQ(G_Fun::getObToJosn(*SaveData::LoadData4Byte("save1"), 1), game);

  EXPECT_EQ(SaveData::LoadData4Compress("save1", persons, false)->m_uYear, -1);
  EXPECT_EQ(SaveData::LoadData4Byte("none")->m_uYear, -1);
  expectErrors(2);
  clock->object()->destroy();
}

TEST_F(World, AFullDiskIsReportedAndTheGameGoesOn) {
  Text said;
  setToast([&](const Text& s) { said = s; });
  std::filesystem::create_directories(folder_);
  std::ofstream(folder_ + "/blocked") << "x";
  SaveData::m_sDataPath = folder_ + "/blocked";
  EXPECT_TRUE(saves().Save(true));
  expectErrors(1);
  EXPECT_TRUE(said.has("存档失败"));
  EXPECT_TRUE(SaveFiles::hasFailed);
  setToast(nullptr);
}

// Whatever moment the program dies at, the last finished save is there whole.
TEST_F(World, AKilledProgramLeavesAWholeSave) {
  saves().Save(true);
  finishWrites();  // a child has no thread that would go on with it
  std::string whole = fileText("qox_save01");
  for (int i = 0; i < 200; ++i) {
    pid_t child = fork();
    if (child == 0) {
      for (;;) SaveData::SaveToDisk4Compress(whole, "qox_save01");
    }
    usleep(useconds_t(200 + i * 7));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    ASSERT_EQ(fileText("qox_save01"), whole) << i;
  }
}

// A dungeon of the online world brings a game of its own; the player's waits until he leaves.
TEST_F(World, ADungeonsGameNeverTakesThePlaceOfThePlayers) {
  const Ptr<SaveData> home = saves().SD;
  Manage::m_uNowChapter = 100;
  for (const char* name : {"萧尘", "沈墨"}) {
    Ptr<SaveData> dungeon = New;
    dungeon->m_uYear = dungeon->m_uMonth = dungeon->m_uDay = 1;
    dungeon->m_oPlayer = New;
    dungeon->m_oPlayer->setName(name);
    saves().SetFB_SD(dungeon, {});
    EXPECT_EQ(player()->getName(), name);
  }
  EXPECT_NE(saves().SD, home);
  saves().BackSD_FromFB();
  EXPECT_EQ(saves().SD, home);
  saves().BackSD_FromFB();
  EXPECT_EQ(saves().SD, home);
}

TEST_F(World, ALoadedGameAgreesWithTheTables) {
  EXPECT_EQ(saves().getPDShiLiName("阿飞"), "秦天");
  EXPECT_EQ(saves().getSLD_ByName("vod")->BaseCampPosS, "x_0_y_2");
  EXPECT_EQ(player()->getDicPD_BagWG().count(), 3);
  EXPECT_EQ(player()->getWGData("普攻")->lsLV, 1);
  EXPECT_EQ(person("聂铁匠")->m_uJJ_Idx, 0);
  EXPECT_EQ(saves().SD->m_oPlayer, player());
}

TEST_F(World, FriendshipHasItsBounds) {
  EXPECT_EQ(saves().getFriend("妹妹"), 40);
  EXPECT_EQ(saves().AddFriend("妹妹", 100), 60);
  EXPECT_EQ(saves().AddFriend("阿飞", 10), 10);
  EXPECT_EQ(saves().AddFriend("阿飞", -30), 0);
  EXPECT_EQ(saves().getFriend("阿飞"), 20);
  EXPECT_EQ(saves().getFriend("秦天"), -1);
}

TEST_F(World, EachPartOfAChapterKeepsItsOwnPersons) {
  saves().AddRemovePD("茶馆", "7");
  saves().AddRunShowPos("茶馆", "8");
  Manage::m_uChapterPart = 2;
  EXPECT_FALSE(saves().IsRemovePD("茶馆", "7"));
  Manage::m_uChapterPart = 1;
  saves().DayStart();
  EXPECT_TRUE(saves().IsRemovePD("茶馆", "7"));  // the first chapter remembers
  EXPECT_FALSE(saves().IsRunShowPD("茶馆", "8"));
  Manage::m_uNowChapter = 2;
  saves().DayStart();
  EXPECT_TRUE(saves().SD->m_dicRemovePD.empty());
}

TEST_F(World, FlagsOfTheDayEndWithIt) {
  saves().AddSaveP("当天已谈话", "12");
  saves().AddSaveP("成亲", "林依凝");
  player()->setXDL(0);
  saves().DayEnd();
  EXPECT_FALSE(saves().isExistP("当天已谈话", "12"));
  EXPECT_TRUE(saves().isExistP("成亲", "林依凝"));
  EXPECT_EQ(player()->getXDL(), 3);
  EXPECT_EQ(saves().SD->turn_day_end, 1);
}

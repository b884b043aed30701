#include "core/json.h"
#include "story/rules/day_event_data.h"
#include "story/story_windows.h"
#include "ui/confirm_win.h"
#include "world/exploration.h"

class StoryDays : public Exploration {
 protected:
  // The words of the page that stands in place of the map; the player reads them and goes on.
  static std::string readPage() {
    Object* page = Scene::GI().find("story_panel");
    if (!page) return "";
    EXPECT_NE(Manage::GI()->m_oExploreGo->position().x, 0);
    page->below<Typewriter>()->finish();
    const std::string words = page->below<Typewriter>()->object()->need<Label>().text().str();
    page->below<ContinueL_Click>()->onClick();
    run(0.1f);
    EXPECT_EQ(Manage::GI()->m_oExploreGo->position().x, 0);
    return words;
  }
};

TEST_F(StoryDays, BringWhatTheScriptHasForThem) {
  const Ptr<DayEventList> own = DayEventData::GI()->m_oData;
  DayEventData::GI()->m_oData = G_Fun::getObFromJosn<DayEventList>(R"({"data":{
      "0":{"Day":2,"eventKey":"主角移动_1","eventV":"x_1_y_-8"},
      "1":{"Day":2,"from":"甲","text":"旧闻","dayEndKey":"显示过场对白","dayEndV":"夜里下了雪。"},
      "2":{"Day":2,"from":"乙","text":"新闻","eventKey":"PosTo","eventV":"9"},
      "3":{"Day":3,"from":"丙","text":"明天的事"}}})");
  onMap(R"("-8":{"id":"-8","X0":"家","X1":"乙"})",
        R"("9":{"id":"9","name":"阿飞","pos":[1,-8],"isRunShow":true})");
  TimeManage::GI().DayEnd();
  run(0.1f);
  EXPECT_EQ(readPage(), "夜里下了雪。");
  const Text log = ChatWindow::GI()->GetText();
  EXPECT_TRUE(log.has("乙：新闻"));
  EXPECT_FALSE(log.has("旧闻") || log.has("明天的事"));
  EXPECT_EQ(who(1, -8), "阿飞");
  EXPECT_EQ(here(), "x_1_y_-8");
  DayEventData::GI()->m_oData = own;
}

TEST_F(StoryDays, ADamagedChapterEndBeginsNoNewGame) {
  ManageSave::GI()->Save(true, {}, "jq_save01");
  SaveData::SaveToDisk4Compress("?", "jq_save01");
  Manage::GI()->ResetData();
  expectErrors(1);
  Manage::GI()->WS_GetSD("jq_save01");
  EXPECT_FALSE(ManageSave::GI()->m_bIsLoadData);
  Manage::GI()->WS_GetSD("");
  EXPECT_TRUE(ManageSave::GI()->m_bIsLoadData);
}

TEST_F(StoryDays, TheThirdChapterBeginsAfterItsPage) {
  Show3StartWin("Def");
  run(0.1f);
  EXPECT_TRUE(readPage().starts_with("罗家进攻失败后，感觉无力抵抗秦天的步伐离开了世虞城，但是"));
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 931);
  EXPECT_EQ(Manage::m_uNowChapter, 3);
  EXPECT_TRUE(SaveData::isFileExists("jq_save02"));
}

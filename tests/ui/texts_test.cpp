#include "data/ui_fun.h"
#include "data/zx_pd_gen.h"
#include "ui/chat_window.h"
#include "ui/ui_test.h"

namespace {

TEST(UiTexts, ColoursBecomeMarkup) {
  EXPECT_EQ(UI_Fun::color2String({0.7921569f, 0.39215687f, 0.5f, 1}), "CA647FFF");
  EXPECT_EQ(UI_Fun::color2String(UI_Fun::yellow), "FFEB04FF");
  EXPECT_EQ(UI_Fun::getUILabelString(UI_Fun::white, "字"), "字");
  EXPECT_EQ(UI_Fun::getUILabelString({0.98f, 1, 1, 1}, "字"), "[F9FFFFFF]字[-]");
  EXPECT_EQ(UI_Fun::getUILabelStringByS("white", "字"), "字");
  EXPECT_EQ(UI_Fun::getUILabelStringByS("FF8800", "字"), "[FF8800]字[-]");
  EXPECT_EQ(UI_Fun::getColorL4Debug(UI_Fun::blue, "s"), "<color=white>s</color>");
}

TEST(UiTexts, WhatOthersWriteCarriesNoLinks) {
  Text hostile = "[url={\"name\":\"x\"}]点我[/URL] [FF0000]红[-]";
  TextLayout text(UI_Fun::withoutLinks(hostile).str());
  EXPECT_TRUE(text.links().empty());
  EXPECT_NE(text.plain().find("点我"), std::string::npos);
  EXPECT_TRUE(text.plain().ends_with(" 红"));
}

TEST(UiTexts, SentencesOfTheLog) {
  EXPECT_EQ(ChatWindow::getAddXingDongLiS(5), "[646464FF]你获得了 [-]5[FF00FFFF] 行动力。[-]");
  for (auto [amount, shown] : {std::pair{2.0, "2"}, {1.5, "1.50"}, {0.333, "0.33"}}) {
    EXPECT_EQ(ChatWindow::getSubXingDongLiS(amount),
              "[646464FF]你消耗了 [-]" + Text(shown) + "[FF00FFFF] 行动力。[-]");
  }
  EXPECT_EQ(ChatWindow::getRoleSayS("妹妹", Text("吃饭")), "[FFEB04FF]妹妹：吃饭[-]");
  EXPECT_EQ(ChatWindow::getAddFriendS(0, "妹妹"), "[00FFFFFF]妹妹 好友度 +0。[-]");
  EXPECT_EQ(ChatWindow::getAddFriendS(-3, "妹妹"), "[00FFFFFF]妹妹 好友度 -3。[-]");
}

TEST(UiTexts, ARateActsOnTheSourcesBeforeItOnly) {
  auto source = [](const char* n, double num, bool rate) {
    Ptr<ShowTagExplainOne> one = New;
    one->n = n, one->num = num, one->isRate = rate;
    return one;
  };
  ShowTagExplain v(
      "炼体", 0, {source("丹药", 50, false), source("内功", 30, false), source("心境", 120, true)});
  v.Flush();
  EXPECT_DOUBLE_EQ(v.num, 96);
  EXPECT_EQ(v.GetAddS(), "总值:96\n来源如下:\n丹药 +50\n内功 +30\n心境 +120%\n");
  v.num = 100;
  EXPECT_EQ(v.ToRateShowS("说明"), "");
  v.num = 99.5;
  // The label finds the whole payload, brackets and quotes in it notwithstanding.
  TextLayout text(v.ToRateShowS("打[坐]\"时\"").str());
  EXPECT_EQ(text.plain(), "（成功率:99.5）");
  ASSERT_EQ(text.links().size(), 1u);
  EXPECT_TRUE(text.links()[0].second.ends_with("}"));
}

TEST_F(UiTest, TheLogDropsLinesBeforeItExistsAndKeepsAsManyAsItShows) {
  ChatWindow::addText("没有人听见");
  Object* o = Object::create("log");
  auto* list = Object::create("text", o)->add<TextList>();
  list->history = 20;
  auto* chat = o->add<ChatWindow>();
  chat->m_oTextList = list;
  for (int i = 0; i < 30; i++) ChatWindow::addText(UI_Fun::white, toText(i));
  EXPECT_EQ(list->count(), 20);
  EXPECT_EQ(chat->list_s.count(), 20);
  ChatWindow::Clear();
  EXPECT_TRUE(chat->GetText().endsWith("28\n29"));
}

}  // namespace

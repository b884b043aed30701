#include <set>

#include "engine/touch.h"
#include "interact/popups.h"
#include "minigames/da_ti_win.h"

class Quiz : public Popups {
 protected:
  void SetUp() override {
    Popups::SetUp();
    ask(R"("1":{"id":"1","name":"林依凝","Question":"甲","Right":"一","Answer":["二","三","四"]},
           "2":{"id":"2","name":"林依凝","Question":"乙","Right":"五","Answer":["六","七"]})");
  }
  void ask(const Text& rows) {
    setTable("config_dati", rows);
    DaTiManage::GI().Start();
  }
  static void answer(const Text& text) {
    for (const Ref<Label>& label : DaTiWin::GI()->m_listDaAnL) {
      if (label->text() == text) return label->object()->above<DaTiClick>()->onClick();
    }
    ADD_FAILURE() << "no answer " << text.str();
  }
};

TEST_F(Quiz, PaysHerGiftOnce) {
  const double before = player().m_uTongQian;
  for (int points : {2, 1}) {
    press(meet(R"("1":{"id":"1","rewardName":["求亲"]})"), 0);
    answer("一");
    EXPECT_EQ(DaTiWin::GI()->m_oContentL->text(), "2:乙");
    run(9.5f);
    answer("五");
    EXPECT_FALSE(DaTiWin::GI());
    EXPECT_EQ(player().m_uTongQian - before, 100000);
    EXPECT_EQ(player().getXingDongLi(), points);
  }
  EXPECT_TRUE(ManageSave::GI()->isExistP("成亲", "林依凝"));
}

TEST_F(Quiz, ADoubleClickAnswersOneQuestion) {
  ShowDaTiWin({});
  run(0.5f);
  Vec2 right;
  for (const Ref<Label>& label : DaTiWin::GI()->m_listDaAnL) {
    if (label->text() == "一") right = label->object()->worldPosition();
  }
  for (int i = 0; i < 2; ++i) {
    touch::down(right);
    run(0.05f);
    touch::up(right);
    run(0.05f);
  }
  ASSERT_TRUE(DaTiWin::GI());
  EXPECT_EQ(DaTiWin::GI()->m_oContentL->text(), "2:乙");
}

TEST_F(Quiz, AWrongOrLateAnswerCostsAPointAndEscNothing) {
  ShowDaTiWin({});
  answer("一");
  answer("六");
  EXPECT_FALSE(DaTiWin::GI());
  EXPECT_EQ(player().getXingDongLi(), 2);

  ShowDaTiWin({});
  touch::back();
  run(9.5f);
  ASSERT_TRUE(DaTiWin::GI());
  run(3);
  EXPECT_FALSE(DaTiWin::GI());
  EXPECT_EQ(player().getXingDongLi(), 1);
  EXPECT_FALSE(ManageSave::GI()->isExistP("成亲", "林依凝"));
}

TEST_F(Quiz, IncompleteQuestionsOpenNothingAndCostNothing) {
  for (const char* rows : {"", R"("1":{"name":"林依凝","Right":"一","Answer":["二"]})"}) {
    ask(rows);
    expectErrors(1);
    EXPECT_FALSE(ShowDaTiWin({}));
    EXPECT_EQ(player().getXingDongLi(), 3);
  }
}

TEST_F(Quiz, TheRightAnswerStandsAnywhereBesideTwoOthers) {
  std::set<int> places;
  for (int i = 0; i < 100; ++i) {
    const List<Text> shown = DaTiManage::GI().getDByID("1")->drawAnswers();
    EXPECT_EQ((std::set<Text>{shown[0], shown[1], shown[2]}).size(), 3u);
    places.insert(shown.indexOf("一"));
  }
  EXPECT_EQ(places, (std::set<int>{0, 1, 2}));
}

#include "engine/template.h"
#include "trade/count_badges.h"
#include "trade/dormant/detail_buttons.h"
#include "ui/dormant/manage_win.h"
#include "ui/ui_test.h"

namespace {

class BadgesTest : public UiTest {
 protected:
  static Object* make(const char* xml) { return Object::copy(Template::parse(xml, "test")); }
};

TEST_F(BadgesTest, ABadgeIsThereWhileItHasSomethingToCount) {
  Object* circle = make("<sprite component='NumQuanOne'><label name='l'/></sprite>");
  Object* tab = make(R"(
    <button name="武器" component="BuySellTypeC">
      <sprite name="红点"><label name="l"/></sprite>
    </button>)");
  auto& count = circle->need<NumQuanOne>();
  auto& category = tab->need<BuySellTypeC>();
  EXPECT_EQ(category.getN(), "武器");
  for (int n : {3, 0, 12}) {
    count.SetNum(n);
    category.init(n);
    EXPECT_EQ(count.GetNum(), n);
    EXPECT_EQ(circle->active(), n != 0);
    EXPECT_EQ(category.m_oNumSp->object()->active(), n != 0);
    EXPECT_EQ(category.m_oL->text(), toText(n));
  }
  EXPECT_EQ(circle->find("l")->need<Label>().text(), "12");
}

TEST_F(BadgesTest, ADetailButtonOpensAnExplanationThatItsButtonCloses) {
  make("<object component='ManageWin'/>");
  Object* row = make("<button component='BtnShowWinBasePopups4Buy' size='100 60'/>");
  frame();
  tap(row->worldPosition());
  run(0.3f);
  auto& details = row->need<BtnShowWinBasePopups4Buy>();
  ASSERT_TRUE(details.m_oWin);
  EXPECT_EQ(details.m_oWin->m_oTitleL->text(), "今天");
  tap(details.m_oWin->object()->all<Button>().front()->object()->worldPosition());
  run(0.3f);
  EXPECT_FALSE(details.m_oWin);
}

}  // namespace

#include "data/manage_wu_gong.h"
#include "interact/popups.h"
#include "progression/character_state.h"
#include "progression/view_pd_wg_info.h"

class Sheet : public Popups {
 protected:
  static Text valueOf(const Ref<Label>& caption) {
    return caption->object()->find("V")->need<Label>().text();
  }
  static Ptr<M_PData> him() { return ManagePerson::GI()->getPDByName(kWho); }
};

TEST_F(Sheet, TakesTheDescriptionsPlaceAndTurnsItsPages) {
  const Ref<CharacterWin> win = meet(R"("1":{"id":"1","rewardName":["查看详情"]},
      "2":{"id":"2","rewardName":["ft_战斗属性"]},"3":{"id":"3","rewardName":["ft_简介"]})");
  press(win, 0);
  const Ref<CharacterState> sheet = CharacterState::GI();
  ASSERT_TRUE(sheet);
  EXPECT_FALSE(win->m_oLabel->object()->active());
  EXPECT_TRUE(sheet->m_oBase->active());
  press(win, 1);
  EXPECT_FALSE(sheet->m_oBase->active());
  EXPECT_TRUE(sheet->m_oFT->active());
  press(win, 0);
  EXPECT_FALSE(CharacterState::GI());
  press(win, 1);
  press(win, 2);
  EXPECT_FALSE(CharacterState::GI());
  EXPECT_TRUE(win->m_oLabel->object()->active());
}

TEST_F(Sheet, FollowsSponsoringAndKeepsItsBars) {
  const Ref<CharacterWin> win =
      meet(R"("1":{"id":"1","rewardName":["查看详情"]},"2":{"id":"2","rewardName":["资助炼体"]})");
  player().saveTongQian(1000000);
  him()->m_uPD_NowHP = 1;
  press(win, 0);
  CharacterState& sheet = *CharacterState::GI();
  const Text before = valueOf(sheet.m_oLianTi);
  him()->m_uPD_NowHP = -1;
  press(win, 1);
  EXPECT_NE(valueOf(sheet.m_oLianTi), before);
  EXPECT_EQ(valueOf(sheet.m_oLianTi), toText(toInt(him()->m_uBodyExp)));
  const auto bar = [](const Ref<Label>& l) {
    return l->object()->find("BG")->need<Sprite>().width;
  };
  EXPECT_EQ(bar(sheet.m_oHp), bar(sheet.m_oMp));

  const Text shown = valueOf(sheet.m_oLianTi);
  const int errors = errorCount();
  sheet.setD("没有这个人");
  expectErrors(errorCount() - errors);
  EXPECT_EQ(valueOf(sheet.m_oLianTi), shown);

  him()->m_uBodyExp = 0;
  sheet.setD(kWho);
  EXPECT_EQ(valueOf(sheet.m_oX_ZZ_L), "未知");
  EXPECT_TRUE(valueOf(sheet.m_oHp).has("/"));
}

TEST_F(Sheet, EveryArtHasAViewAndNoneNeedsNegativeExperience) {
  for (const Ptr<BR_BaseAction>& art : ManageWuGong::GI()->getRunAllWGList()) {
    if (art->m_sName == "待机") continue;  // nobody learns it
    SCOPED_TRACE(art->m_sName.str());
    ManageWuGong::GI()->ShowWGWin4Name(art->m_sName);
    View_PD_WG_Info* view = Scene::GI().root()->below<View_PD_WG_Info>();
    ASSERT_TRUE(view);
    const Object* last = view->m_oBattleWG->child(view->m_oBattleWG->childCount() - 1);
    EXPECT_EQ(last->need<Label>().text(), "升级经验");
    EXPECT_FALSE(last->find("value")->need<Label>().text().has("-"));
    view->onClick();
  }
}

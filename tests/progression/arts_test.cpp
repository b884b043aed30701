#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "progression/wu_gong_one_click.h"
#include "trade/goods.h"

namespace {

class Arts : public Goods {
 protected:
  void SetUp() override {
    Goods::SetUp();
    for (const char* n : {"回马枪", "绊马索", "惊鸿剑法", "指尖火"}) {
      player()->addGoods4Bag(n, 1);
      act(Kind::学习, n);
    }
    BagManage::GI()->object()->destroy();
    ShowPD_FT_Win(nullptr, player());
    frame();
  }
  static BattleStateMenuWG& arts() { return *BattleStateMenuWG::GI(); }
  static std::string listed() {
    std::string s;
    for (auto* row : arts().m_oP->object()->all<WuGongOneClick>()) s += row->m_sName.str() + " ";
    return s;
  }
  static void touchArt(const Text& name) {
    for (auto* row : arts().m_oP->object()->all<WuGongOneClick>()) {
      if (row->m_sName == name) return row->onClick();
    }
    FAIL() << name;
  }
  static void practise(const Text& name) {
    WuGongOneClick::Click(Kind::学习, name);
    frame();
    ConfirmWin::GI()->OK();
    frame();
  }
  static std::string places() {
    std::string s;
    for (const auto& place : arts().m_oListWG_Set) s += place->m_oL->text().str() + " ";
    return s;
  }
};

}  // namespace

TEST_F(Arts, AnArtLeavesItsOldPlaceAndGoesIntoTheNextFight) {
  EXPECT_EQ(places(), "惊鸿剑法 指尖火 普攻 ");
  arts().m_oListWG_Set[2]->onClick();
  EXPECT_EQ(said, "无法修改普通攻击。");
  arts().m_oListWG_Set[1]->onClick();
  touchArt("惊鸿剑法");
  EXPECT_EQ(places(), "无 惊鸿剑法 普攻 ");
  arts().m_oListWG_Set[0]->onClick();
  touchArt("绊马索");
  EXPECT_EQ(places(), "绊马索 惊鸿剑法 普攻 ");
  EXPECT_TRUE(listed().starts_with("惊鸿剑法 绊马索 ")) << listed();
  arts().SelClick("内功");
  touchArt("基础内功");
  EXPECT_EQ(said, "需选择攻击功法。");
  nextMorning();
  const auto fighter = Calculate::getBRD_ByPData(player(), true);
  EXPECT_EQ(fighter->getAction()->getWGByIdx(0)->m_sName, "绊马索");
  EXPECT_EQ(fighter->getAction()->getWGByIdx(1)->m_sName, "惊鸿剑法");
}

TEST_F(Arts, TouchedAgainAnArtLeavesItsPlace) {
  arts().m_oListWG_Set[0]->onClick();
  touchArt("惊鸿剑法");
  EXPECT_EQ(places(), "无 指尖火 普攻 ");
  nextMorning();
  EXPECT_FALSE(Calculate::getBRD_ByPData(player(), true)->getAction()->getWGByIdx(0));
}

TEST_F(Arts, TheFiltersLeaveWhatFits) {
  BattleStateMenu::GI()->m_oJJ_PopList->setValue("筑基期");
  EXPECT_EQ(listed(), "惊鸿剑法 ");
  BattleStateMenu::GI()->m_oJJ_PopList->setValue("所有境界");
  BattleStateMenu::GI()->m_oDJ_PopList->setValue("天阶");
  EXPECT_EQ(listed(), "");
}

TEST_F(Arts, PracticeCostsAPointAndWithoutOneBringsNothing) {
  player()->setXDL(2);
  const Ptr<PDWuGongData> art = player()->getWGData("回马枪");
  art->exp = 20;  // the first level needs 27
  practise("回马枪");
  EXPECT_EQ(art->lsLV, 2);
  EXPECT_EQ(art->exp, 7);
  EXPECT_EQ(player()->getXingDongLi(), 1);
  player()->setXDL(0);
  practise("回马枪");
  EXPECT_EQ(art->exp, 7);
  player()->setXDL(2);
  art->lsLV = 10;
  practise("回马枪");
  EXPECT_EQ(said, "该技能已经到达顶峰。");
  practise("基础内功");
  EXPECT_EQ(said, "基础技能不可再升级。");
  player()->getWGData("基础内功")->lsLV = 10;
  practise("基础内功");
  EXPECT_EQ(said, "该技能已经到达顶峰。");
  EXPECT_EQ(player()->getXingDongLi(), 2);
}

TEST_F(Arts, ACompanionKeepsHisPlacesWhenTheStoryGoesOn) {
  player()->AddDW(-1, true, "叶知秋");
  BattleStateMenu::GI()->Remove();
  frame();
  ShowPD_FT_Win(nullptr, person("叶知秋"));
  EXPECT_EQ(places(), "劈柴刀法 落叶剑气 普攻 ");
  arts().m_oListWG_Set[1]->onClick();
  touchArt("劈柴刀法");
  const auto after = [](int slot) {
    nextMorning();
    const auto art =
        Calculate::getBRD_ByPData(person("叶知秋"), true)->getAction()->getWGByIdx(slot);
    return art ? art->m_sName : Text("无");
  };
  EXPECT_EQ(after(1), "劈柴刀法");
  EXPECT_EQ(after(0), "无");
  EXPECT_EQ(person("叶知秋")->getWGData("落叶剑气")->lsLV, 2);
}

TEST_F(Arts, WhatTheServerTaughtACompanionStaysInHisSavedForm) {
  player()->AddDW(-1, true, "阿飞");
  const auto art = [] {
    return ManageSave::GI()->SD->m_dicPD_SD["阿飞"]->toPD()->getWGData("顺手一砖");
  };
  Manage::m_uNowChapter = 100;
  const int points = player()->getXingDongLi();
  WuGongOneClick::Click(Kind::学习, "顺手一砖", 40, "阿飞");  // his panel isn't open
  EXPECT_EQ(art()->lsLV, 2);
  EXPECT_EQ(art()->exp, 13);
  BattleStateMenu::GI()->Remove();
  frame();
  ShowPD_FT_Win(nullptr, person("阿飞"));
  WuGongOneClick::Click(Kind::学习, "顺手一砖", 10, "阿飞");
  EXPECT_EQ(art()->exp, 23);
  EXPECT_EQ(BattleStateMenu::GI()->getPD()->getWGData("顺手一砖")->exp, 23);
  EXPECT_FALSE(player()->getWGData("顺手一砖"));
  EXPECT_EQ(player()->getXingDongLi(), points);
}

TEST_F(Arts, EveryFigureOfThePanelHasItsExplanation) {
  const auto figures = BattleStateMenu::GI()->object()->all<PersonFigure>();
  EXPECT_GT(figures.size(), 20u);
  for (PersonFigure* figure : figures) {
    const Text& name = figure->object()->name;
    EXPECT_TRUE(entry(name + "-说明")) << name;
  }
}

TEST_F(Arts, ThePanelShowsAtOnceWhatIsPutOn) {
  player()->addGoods4Bag("青钢剑", 1);
  BattleStateMenu& panel = *BattleStateMenu::GI();
  panel.ChangeBag("武器");
  const int before = std::atoi(panel.m_oWuAtkL->text().c_str());
  EXPECT_EQ(panel.m_oWuQiL->text(), "无");
  panel.m_oSV->object()->below<BagL_Click>()->ClickType(Kind::装备, nullptr);
  EXPECT_EQ(panel.m_oWuQiL->text(), "青钢剑");
  EXPECT_EQ(std::atoi(panel.m_oWuAtkL->text().c_str()), before + entry("青钢剑")->AddValue);
  ShowPD_FT_Win(nullptr, nullptr);  // never a second one
  EXPECT_EQ(BattleStateMenu::GI().get(), &panel);

  player()->subGoods4Bags("青钢剑", 1);  // as a push of the server does
  EXPECT_EQ(panel.m_oWuQiL->text(), "无");
}

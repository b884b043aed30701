#include "battle/attack_effects.h"
#include "battle/battle_screen.h"
#include "battle/manager_battle_label.h"
#include "core/json.h"
#include "minigames/quan_manage.h"
#include "ui/click_guide.h"

TEST_F(BattleScreen, APlayerFightsToTheEndAndAgain) {
  for (int round = 0; round < 2; ++round) {
    Ptr<BattleRoleData> me = fighterOf("秦天");
    me->m_bIsPlayerC = true;
    me->hp = me->max_hp = 1000;
    watch({me, fighterOf("阿飞")}, {fighterOf("黄鼠狼"), fighterOf("癞皮狗")});
    int turns = 0;
    for (; turn(); ++turns) {
      ASSERT_LT(turns, 30);
      attack("普攻");
    }
    EXPECT_GT(turns, 0);
    step(1);
    ASSERT_TRUE(player_->m_oBattleEndP->active());
    EXPECT_EQ(player_->m_oEndL->text(), "战斗胜利:");
    EXPECT_NE(me->getAction()->m_oNowAction->m_sName, "待机") << "his panel would name it";
    tap(player_->m_oBattleEndP->find("返回"));
    EXPECT_FALSE(mb_->getFirstIA());
    EXPECT_EQ(mb_->role_parent_go->childCount(), 0);
    for (const char* name : {"黄鼠狼", "癞皮狗"}) person(name)->m_uPD_NowHP = -1;
  }
}

TEST_F(BattleScreen, TheFightFollowsTheWindowAndItsLogLeavesTheFightersFree) {
  for (const int fighters : {1, 3, 5}) {
    std::vector<Ptr<BattleRoleData>> left, right;
    for (int i = 0; i < fighters; ++i) {
      left.push_back(fighter("左" + toText(i)));
      right.push_back(fighter("右" + toText(i)));
    }
    watch(left, right);
    step(0.3f);
    for (const int width : {720, 2048, 1707, 3034, 720}) {
      SCOPED_TRACE(testing::Message() << fighters << " on " << width);
      screen::setPixels(width, 1280);
      step(0.05f);
      const Sprite& log = mb_->m_oTextList->object()->parent()->need<Sprite>();
      const Rect window = Rect::around(0, 0, float(width), 1280);
      for (const Ptr<BattleRoleC>& c : mb_->getAllRoles(player_->m_sBattleName, false)) {
        const Rect card = c->m_oBRV->m_oCardS->worldBounds();
        EXPECT_NEAR(card.common(window).width, card.width, 1);
        const Rect both = card.common(log.worldBounds());
        EXPECT_TRUE(!log.object()->active() || both.width * both.height < 1);
      }
    }
  }
}

TEST_F(BattleScreen, TheTurnWaitsForAChoiceThatCanBeMade) {
  Ptr<BattleRoleData> me = fighter("甲", 100, 20, 0, 0.2f), foe = fighter("乙");
  me->m_bIsPlayerC = true;
  teach<BR_BaseAction>(*me, "贵招", 0, 1000);
  watch({me}, {foe});
  ASSERT_TRUE(turn());
  EXPECT_EQ(player_->dicBtns.count(), 2);
  tap(player_->dicBtns["贵招"]->object());
  EXPECT_TRUE(player_->m_oParent->active()) << "he lacks the qi for it";
  step(3);
  EXPECT_EQ(foe->fActionV, mb_->getFirstIA()->getBR("乙_r_0")->getActionV());
  EXPECT_EQ(foe->hp, 100);

  // His own panel is no target of an attack; and back leads back.
  tap(player_->dicBtns["普攻"]->object());
  EXPECT_TRUE(player_->m_oSelP->active());
  player_->SelRoleV(*me->m_oBRC->m_oBRV);
  EXPECT_TRUE(player_->m_oSelP->active());
  player_->BackSel();
  ASSERT_TRUE(player_->m_oParent->active());
  attack("普攻");
  EXPECT_EQ(foe->hp, 80);
  player_->SelRoleV(*foe->m_oBRC->m_oBRV);
  EXPECT_EQ(foe->hp, 80) << "one turn, one blow";

  battleState("乙_r_0", "隐身");
  ASSERT_TRUE(turn());
  EXPECT_TRUE(player_->dicBtns.has("待机")) << "nobody can be hit";
  tap(player_->dicBtns["待机"]->object());
  EXPECT_TRUE(player_->dicBtns.empty());
}

TEST_F(BattleScreen, AGoldenRimMarksWhoCanBeChosen) {
  Ptr<BattleRoleData> me = fighter("甲", 100, 20, 0, 0.2f);
  me->m_bIsPlayerC = true;
  watch({me, fighter("乙")}, {fighter("丙"), fighter("丁"), fighter("戊")});
  battleState("丁_r_1", "隐身");
  ASSERT_TRUE(turn());
  const auto marked = [&] {
    Text names = "";
    for (const Ptr<BattleRoleC>& c : mb_->getAllRoles(player_->m_sBattleName, false)) {
      const Sprite& card = *c->m_oBRV->m_oCardS;
      if (card.object()->activeInTree() && card.sprite == "panel_chosen") names += c->m_oBRD->name;
    }
    return names;
  };
  EXPECT_EQ(marked(), "甲") << "it is his turn";
  tap(player_->dicBtns["普攻"]->object());
  EXPECT_EQ(marked(), "丙戊");
  player_->BackSel();
  EXPECT_EQ(marked(), "甲");
  const Ref<BattleRoleC> own = player_->getC();
  own->ChangeNowAction("待机");
  player_->SelRoleV(*own->m_oBRV);
  EXPECT_EQ(marked(), "") << "he has stood by";
}

TEST_F(BattleScreen, ACriticalStrikeHasToBeHitInTime) {
  for (bool inTime : {true, false}) {
    Ptr<BattleRoleData> me = fighter("甲", 100, 50, 0, 0.2f), foe = fighter("乙", 1000, 1);
    me->m_bIsPlayerC = true;
    me->m_uBaoJiRate = 100;
    watch({me}, {foe});
    ASSERT_TRUE(turn());
    attack("普攻");
    ASSERT_TRUE(player_->m_oHuiXinYiJiP->active());
    step(0.5f + (inTime ? 0.45f : 0.2f));
    Object* ring = player_->m_oHuiXinYiJiP->below<QuanClick>()->object();
    tap(ring);
    step(0.5f);
    EXPECT_EQ(1000 - foe->hp, inTime ? 60 : 50);
  }
}

TEST_F(BattleScreen, OnlineFightersActByThemselvesWhenAsked) {
  Manage::m_uNowChapter = 100;
  Ptr<BattleRoleData> me = fighter("甲", 100, 20, 0, 0.2f), foe = fighter("乙", 100, 1);
  me->m_bIsPlayerC = true;
  watch({me}, {foe});
  player_->isAutoMode = false;
  ASSERT_TRUE(turn());
  player_->ChangeAutoMode(true);
  EXPECT_EQ(foe->hp, 80);
  player_->ChangeAutoMode(true);
  EXPECT_EQ(foe->hp, 80) << "it is nobody's turn";
  EXPECT_FALSE(turn());
  EXPECT_EQ(foe->hp, 0);
}

// Only the server draws combos; its records bring them.
TEST_F(BattleScreen, ARecordedComboStrikesTwice) {
  const MB_RecData& fought =
      fight(record({fighter("甲", 100, 20, 0, 0.2f)}, {fighter("乙", 100, 1, 0, 0.01f)}));
  auto kept = G_Fun::getObFromJosn<MB_RecData>(G_Fun::getObToJosn(fought));
  kept->dicBR[0]->aryBOR[0]->a_times = 2;
  NC::DC().Post(NC_Msg::StartOneBattleRec4Save, {}, kept);
  step(0.3f);
  EXPECT_EQ(mb_->role_parent_go->all<SwordMoveAni>().size(), 2u);
  EXPECT_EQ(mb_->getFirstIA()->getBR("甲_l_0")->m_oBRV->getUILable()->text(), "物理连击！");
  EXPECT_EQ(kept->m_aryRunRoleD[1]->hp, 80) << "the record says what it does";
}

TEST_F(BattleScreen, GatheredHitsShowOneLabelForEachAttacker) {
  watch({fighter("甲", 100, 20, 0, 0)},
        {fighter("乙", 100, 20, 0, 0), fighter("丙", 100, 20, 0, 0)});
  const auto panel = [&](const char* key) -> BattleRoleV& {
    return *mb_->getFirstIA()->getBR(key)->m_oBRV;
  };
  BattleRoleV &hit = panel("丙_r_1"), &foe = panel("甲_l_0"), &friendly = panel("乙_r_0");
  const auto shown = [&] {
    Text out = "";
    for (const BattleAtkLabel* l : hit.object()->all<BattleAtkLabel>()) {
      out += l->getUILabel()->text() + l->m_oValueL->text() + " ";
    }
    return out;
  };
  hit.atkedAction(-25, 0, 3, foe);
  EXPECT_EQ(shown(), "普攻[ff0000]-25[-][00ffff]+3[-] ");
  step(1.5f);
  EXPECT_EQ(shown(), "");

  hit.Hide();
  hit.atkedAction(-10, 0, 0, foe);
  hit.atkedAction(-7, 0, 0, friendly);
  hit.atkedAction(0, -5, 0, foe);
  hit.Show();
  EXPECT_EQ(shown(), "");
  hit.waitAtkedAction(0);
  step(0.6f);
  EXPECT_EQ(shown(), "普[ff0000]-10[-][ff00ff]-5[-] 普[ff0000]-7[-] ");
}

TEST_F(BattleScreen, TheClickGuideHearsOfEveryStep) {
  std::string heard;
  const auto offered =
      std::exchange(ClickGuide::onOffered, [&](Object*, XXYD_AddType kind, const Text& name) {
        heard += (nameOf(kind) + ":" + name + " ").str();
      });
  const auto tapped = std::exchange(ClickGuide::onTapped,
                                    [&](Object* go) { heard += "tap:" + go->name.str() + " "; });
  const auto happened =
      std::exchange(ClickGuide::onHappened, [&](const Text& event) { heard += event.str() + " "; });
  Ptr<BattleRoleData> me = fighter("甲", 100, 100);
  me->m_bIsPlayerC = true;
  watch({me}, {fighter("乙", 100, 1)});
  EXPECT_TRUE(turn());
  attack("普攻");
  step(3);
  tap(player_->m_oBattleEndP->find("返回"));
  step(0.1f);
  EXPECT_EQ(heard,
            "战斗:甲 战斗:乙 战斗开始 tap:0_False 战斗界面:结束 战斗结束 tap:返回 显示地图 ");
  ClickGuide::onOffered = offered;
  ClickGuide::onTapped = tapped;
  ClickGuide::onHappened = happened;
}

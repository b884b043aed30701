// The client's side of a fight that the server runs.
#include <climits>

#include "battle/battle_screen.h"
#include "battle/manage4battle.h"
#include "battle/rules/fight.h"
#include "battle/rules/fight_step.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "net/protocol/ws_enum.h"

class NetBattle : public BattleScreen {
 protected:
  void SetUp() override {
    BattleScreen::SetUp();
    Manage::m_uNowChapter = 100;
    Manage::m_sID = "7";
    Manage::server = [this](const Ptr<Record>& data, WS_Enum id) {
      if (id == WS_Enum::WS_BattleRoleChoose) choices.add(data.as<WS_BattleRoleChooseC>());
      return Text(R"({"isSuc":true})");
    };
    setLogListener([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Warning) warnings += std::string(line) + "\n";
    });
  }
  void TearDown() override {
    setLogListener({});
    Manage::server = nullptr;
    Manage::m_uNowChapter = Manage::m_uChapterPart = 1;
    BattleScreen::TearDown();
  }
  static Ptr<MB_RecData> online(std::vector<Ptr<BattleRoleData>> left,
                                std::vector<Ptr<BattleRoleData>> right) {
    Ptr<MB_RecData> rec = record(left, right);
    rec->BattleVersion = Battles::BattleVersion;
    rec->L_ID = 7;
    return rec;
  }
  MB_InitAction& join(const Fight& fight) {
    const Text sent = G_Fun::getObToJosn(fight.snapshot());
    EXPECT_TRUE(Manage4Battle::joinNetBattle(G_Fun::getObFromJosn<MB_RecData>(sent)));
    return *mb_->getFirstIA();
  }
  static std::string state(const MB_RecData& rec) {
    std::string out;
    for (const auto& d : rec.m_aryRunRoleD) out += format("{0}/{1} ", d->hp, d->mp).str();
    for (const auto& [isLeft, shield] : rec.m_dicTeamBuff) out += toText(shield->m_uZhenQi).str();
    return out;
  }

  List<Ptr<WS_BattleRoleChooseC>> choices = New;
  std::string warnings;
};

TEST_F(NetBattle, StaysInStepWithTheServerFromWhereverItJoins) {
  for (int seed = 1; seed <= 24; ++seed) {
    std::vector<Ptr<BattleRoleData>> sides[2];
    for (int i = 0; i < 6; ++i) {
      Ptr<BattleRoleData> d = fighter(toText(i), 100, 25, 0, chance::next(0.02f, 0.05f));
      d->m_uProtectRate = d->m_uBaoJiRate = d->m_uBodyLianJiRate = 25;
      const auto art = teach<BR_BaseAction>(*d, "绊", 0, 30);
      art->m_fBodyAtk_BodyRate = 1;
      art->m_fBuff_JianSuRate = art->m_fBuff_YunXuanRate = 0.4f;
      giveTalent(*d, i % 3 == 0 ? "不死草根" : "连斩");
      if (i % 3 == 1) {
        const auto cure = teach<BR_BaseAction>(*d, "救", 1, 30);
        cure->isTargetSameTeam = cure->is_revive = cure->is_un_controll = true;
        cure->m_fAddHp_BodyRate = 1;
      }
      sides[i / 3].push_back(d);
    }
    const Ptr<MB_RecData> rec = online(sides[0], sides[1]);
    rec->maxStep = 30;
    rec->addTeamBuff("聚灵阵法", seed % 2, 20, true);  // soon used up
    Fight fight(rec, uint64_t(seed));
    while (fight.steps() < seed % 8) fight.advance();
    MB_InitAction& shown = join(fight);
    while (!fight.isOver()) {
      ASSERT_FALSE(shown.bIsOver);
      fight.advance();
      Manage4Battle::WS_BattleActionFun(lastStepOf(fight));
      for (int i = 0; i < 7; ++i) Scene::GI().step(0.2f);
      ASSERT_EQ(state(*shown.oRecData), state(*rec)) << "fight " << seed;
    }
    ASSERT_TRUE(player_->isShowEnd) << "fight " << seed;
    EXPECT_EQ(player_->isLeftWin, rec->isLeftWin);
    EXPECT_EQ(player_->m_oSumL->text().has("由于战斗超时"), fight.isTimedOut());
    ASSERT_EQ(warnings, "") << "fight " << seed;
  }
}

TEST_F(NetBattle, GoesOnAfterAMissedPushWithTheServersHealth) {
  Fight fight(online({fighter("甲")}, {fighter("乙")}), 1);
  MB_InitAction& shown = join(fight);
  fight.advance();
  while (!fight.isOver()) {
    ASSERT_FALSE(shown.bIsOver);
    fight.advance();
    Manage4Battle::WS_BattleActionFun(lastStepOf(fight));
    step(1.35f);
  }
  EXPECT_NE(warnings, "");
  EXPECT_EQ(state(*shown.oRecData), state(fight.record()));
  EXPECT_TRUE(player_->isShowEnd && player_->isLeftWin);
}

TEST_F(NetBattle, IgnoresAnActionThatNamesNobody) {
  Fight fight(online({fighter("甲")}, {fighter("乙")}), 1);
  MB_InitAction& shown = join(fight);
  fight.advance();
  using Spoil = void (*)(WS_BattleActionC&);
  for (const Spoil spoil : std::initializer_list<Spoil>{
           [](WS_BattleActionC& p) { p.recName = "another"; },
           [](WS_BattleActionC& p) { p.roleN = "丙_l_4"; },
           [](WS_BattleActionC& p) { p.uStep = -1; }, [](WS_BattleActionC& p) { p.BR = "{}"; },
           [](WS_BattleActionC& p) { p.SeqA = nullptr; },
           [](WS_BattleActionC& p) { p.SeqA = R"({"fA_ID":-7,"m_sRoleD_Name":"甲_l_0"})"; },
           [](WS_BattleActionC& p) {
             p.SeqA = R"({"fA_ID":1,"m_sRoleD_Name":"甲_l_0","m_aryTargetD_Name":["丙_r_0"]})";
           }}) {
    WS_BattleActionC push = lastStepOf(fight);
    spoil(push);
    Manage4Battle::WS_BattleActionFun(push);
    EXPECT_EQ(shown.getNowStep(), 0);
  }
}

TEST_F(NetBattle, ShowsASingleHitWithItsProtectors) {
  const Fight fight(online({fighter("甲")}, {fighter("乙"), fighter("丙"), fighter("丁")}), 1);
  MB_InitAction& shown = join(fight);
  const auto hit = G_Fun::getObFromJosn<WS_BattleAtkC>(R"({
    "roleName": "甲_l_0", "defRoleName": "乙_r_0", "aN": "普攻", "_rate": 1, "_body_v": -30, "_mofa_v": -5,
    "protectRoles": [{"m_oDef": "丙_r_1", "m_uBody": 7, "m_uMofa": 1}, {"m_oDef": "丁_r_2", "m_uBody": 9},
                     {"m_oDef": "戊_r_3", "m_uBody": 9}, null],
    "dicMP": {"甲_l_0": 60, "乙_r_0": 70, "丙_r_1": 1}})");
  Manage4Battle::WS_BattleAtkCB(*hit);
  step(1.35f);
  EXPECT_EQ(state(*shown.oRecData), "100/60 65/70 92/100 91/100 ");
  EXPECT_EQ(shown.getBR("乙_r_0")->m_oBRV->m_oHP->text(), "65");
  hit->_body_v = hit->_mofa_v = INT_MIN;
  Manage4Battle::WS_BattleAtkCB(*hit);
  EXPECT_EQ(shown.getBR("乙_r_0")->m_oBRD->hp, 0);
  step(1.35f);
}

TEST_F(NetBattle, SendsOneChoiceAndWarnsOfTheLightningsElement) {
  Manage::m_uChapterPart = 4001;
  Ptr<BattleRoleData> me = fighter("甲"), lightning = fighter("一重雷劫");
  me->m_bIsPlayerC = true;
  teach<BR_BaseAction>(*me, "焰", 0)->eWX_Type = {int(BR_WXType::火)};
  teach<BR_NG>(*lightning, "罩", 0)->eWX_Type = {int(BR_WXType::水)};
  MB_InitAction& shown = join(Fight(online({me}, {lightning}), 1));
  std::string toasts;
  setToast([&](const Text& text) { toasts += text.str(); });
  shown.getBR("甲_l_0")->ShowByNet(20);
  attack("焰");
  tap(shown.getBR("一重雷劫_r_0")->m_oBRV->object(), {106, 0});
  setToast({});
  ASSERT_EQ(choices.count(), 1);
  EXPECT_EQ(choices[0]->ActionName + " " + choices[0]->targetName, "焰 一重雷劫_r_0");
  EXPECT_EQ(toasts, "焰被对方水属性克制，伤害将-50%");
  EXPECT_FALSE(shown.getBR("甲_l_0")->m_oBRV->m_oTimeL->object()->active());
  EXPECT_EQ(shown.getNowStep(), 0) << "only the server acts";
}

TEST_F(NetBattle, AnArtThatRevivesIsAimedAtTheFallen) {
  Ptr<BattleRoleData> me = fighter("甲");
  me->m_bIsPlayerC = true;
  const auto cure = teach<BR_BaseAction>(*me, "救", 0);
  cure->isTargetSameTeam = cure->is_revive = true;
  MB_InitAction& shown = join(Fight(online({me, fighter("乙")}, {fighter("丙")}), 1));
  BattleRoleC& fallen = *shown.getBR("乙_l_1");
  fallen.m_oBRD->SetHP(0);
  shown.getBR("甲_l_0")->ShowByNet(20);
  step(0.5f);
  tap(player_->dicBtns["救"]->object());
  step(0.5f);
  tap(fallen.m_oBRV->object(), {106, 0});
  ASSERT_EQ(choices.count(), 1);
  EXPECT_EQ(choices[0]->ActionName + " " + choices[0]->targetName, "救 乙_l_1");
}

TEST_F(NetBattle, SaysWhyTheLastActionCannotBeRepeated) {
  Ptr<BattleRoleData> me = fighter("甲");
  me->m_bIsPlayerC = true;
  teach<BR_BaseAction>(*me, "焰", 0, 30);
  MB_InitAction& shown = join(Fight(online({me}, {fighter("乙")}), 1));
  BattleRoleC& own = *shown.getBR("甲_l_0");
  own.m_oBRD->SetMP(29);
  std::string toasts;
  setToast([&](const Text& text) { toasts += text.str(); });
  own.ShowByNet(20);
  step(0.5f);
  tap(shown.getBR("乙_r_0")->m_oBRV->object(), {106, 0});
  setToast({});
  EXPECT_EQ(toasts, "该人物真气值不足！");
  EXPECT_TRUE(choices.empty());
  EXPECT_TRUE(player_->dicBtns.has("普攻"));
}

TEST_F(NetBattle, AFastWinDoesNotCloseTheNextBattle) {
  const Ptr<MB_RecData> rec = online({fighter("甲")}, {fighter("乙")});
  rec->m_oRecType = MB_RecTypeE::Fuben;
  rec->bIsFastBattle = true;
  MB_RecData won;
  won.isLeftWin = true;
  join(Fight(rec, 1));
  Manage4Battle::endNetBattle(won);
  ASSERT_TRUE(player_->isShowEnd);
  join(Fight(online({fighter("甲")}, {fighter("丙")}), 1));
  step(1);
  EXPECT_TRUE(mb_->getFirstIA());
}

TEST_F(NetBattle, ATurnThatRunsOutClosesTheChoice) {
  Ptr<BattleRoleData> me = fighter("甲");
  me->m_bIsPlayerC = true;
  Fight fight(online({me}, {fighter("乙")}), 1);
  MB_InitAction& shown = join(fight);
  fight.advance();
  shown.getBR("甲_l_0")->ShowByNet(20);
  step(0.5f);
  tap(player_->dicBtns["普攻"]->object());
  fight.choose({});
  Manage4Battle::WS_BattleActionFun(lastStepOf(fight));
  EXPECT_FALSE(player_->m_oSelP->active());
  EXPECT_TRUE(shown.getBR("甲_l_0")->m_oBRV->object()->active());
  tap(shown.getBR("乙_r_0")->m_oBRV->object(), {106, 0});
  EXPECT_TRUE(choices.empty());
}

TEST_F(NetBattle, AnAutomaticChoiceWithoutATargetShowsTheButtons) {
  Ptr<BattleRoleData> me = fighter("甲");
  me->m_bIsPlayerC = true;
  teach<BR_BaseAction>(*me, "空", 0)->uTargetNum = 0;
  expectErrors(3);  // the art has no targets: logged by the server, at the set-up and at the turn
  MB_InitAction& shown = join(Fight(online({me}, {fighter("乙")}), 1));
  player_->isAutoMode = true;
  shown.getBR("甲_l_0")->ShowByNet(20);
  EXPECT_TRUE(choices.empty());
  EXPECT_TRUE(player_->dicBtns.has("普攻"));
}

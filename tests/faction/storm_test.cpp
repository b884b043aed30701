#include "engine/touch.h"
#include "faction/country.h"
#include "faction/shi_li_rows.h"
#include "progression/xiu_lian_manage.h"
#include "story/game_end_win.h"
#include "ui/confirm_win.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/widgets/row_list.h"

class Storm : public Country {
 protected:
  static void attack(int x, int y, bool isWon) {
    Manage::battleEndType = isWon ? "胜利" : "失败";
    standAt(x, y);
    tapPerson("查看此地");
    choose("进攻");
    choose("战斗");
  }
  static void defend(bool isWon) {
    Manage::battleEndType = isWon ? "胜利" : "失败";
    tapPerson("vod");
    choose("迎战");
  }
  static void attackedOn(int day, const char* key) {
    Ptr<DayEventOneData> event = New;
    event->Day = day;
    event->eventKey = key;
    DayEventData::GI()->m_oData->data.set(toText(day), event);
    morningOf(day);
  }
  static std::string owner(int x, int y) {
    return saves().GetAppertain(CellKey::getPosS(x, y)).str();
  }
  static std::string post(const char* faction, const char* name) {
    return saves().getSLD_ByName(faction)->dicPD_Name.get(name).str();
  }
  static void readOn() {
    Object* page = Scene::GI().find("story_panel");
    ASSERT_TRUE(page);
    page->below<ContinueL_Click>()->onClick();
    run(0.1f);
  }
};

TEST_F(Storm, EachPolicyHasItsPrice) {
  const struct {
    const char* policy;
    int mind, copper, population, prosperity;
  } cases[] = {{"联合", 10, 0, 1000, 50},
               {"压制", 5, 0, 1000, 40},
               {"降服", -5, 50000, 800, 35},
               {"劫掠", -10, 250000, 500, 10}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.policy);
    saves().SD->m_dicCityD.clear();
    saves().SD->m_dicCityAppertain.clear();
    player().setXJ(0);
    player().setXingDongLi(3);
    const double before = player().m_uTongQian;
    attack(0, 1, true);
    choose(c.policy);
    EXPECT_EQ(player().getXJ(), c.mind);
    EXPECT_EQ(player().m_uTongQian - before, c.copper);
    EXPECT_EQ(cityAt("x_0_y_1")->GetPopulation(), c.population);
    EXPECT_EQ(cityAt("x_0_y_1")->GetProsperity(), c.prosperity);
    EXPECT_EQ(player().getXingDongLi(), 2);
    EXPECT_EQ(owner(0, 1), "秦天");
  }
}

TEST_F(Storm, ThePolicyPopupEndsOnlyWithItsOneChoice) {
  const double before = player().m_uTongQian;
  attack(1, 0, true);
  touch::back();
  run(0.3f);
  ASSERT_EQ(open(), 1);
  EXPECT_FALSE(wasTold("服了")) << "the win node waits for the policy";
  const Ref<CharacterWin> win = popups().getTopWin();
  press(win, 3);
  press(win, 3);
  run(0.3f);
  EXPECT_EQ(open(), 0);
  EXPECT_EQ(player().m_uTongQian - before, 4.5e9) << "once, and beyond 32 bits";
  EXPECT_TRUE(wasTold("4500000银两"));
  EXPECT_TRUE(saves().SD->getFuBenCondi().has("副本_服了"));
}

TEST_F(Storm, ALostAttackCostsAPointAndChangesNoOwner) {
  attack(0, 1, false);
  EXPECT_EQ(player().getXingDongLi(), 2);
  EXPECT_EQ(owner(0, 1), "");
  EXPECT_EQ(open(), 0);
}

TEST_F(Storm, TakingTheRivalsCityStartsChapterThree) {
  attack(0, 2, true);
  EXPECT_EQ(open(), 0);
  readOn();
  EXPECT_EQ(today(), 931);
  EXPECT_EQ(Manage::m_uNowChapter, 3);
  EXPECT_EQ(owner(0, 2), "");
}

TEST_F(Storm, AVillageThatIsNotThePlayersFallsWithoutAFight) {
  attackedOn(91, "罗家进攻");
  EXPECT_EQ(owner(0, 1), "vod");
  EXPECT_EQ(Manage::m_uChapterPart, 1);
  EXPECT_TRUE(ShiLiMa::dicShiLiAtkPos.empty());
}

TEST_F(Storm, PostedMembersHoldTheVillageOrLoseIt) {
  attack(0, 1, true);
  choose("联合");
  tapPerson("查看此地");
  choose("调人");
  const Ref<ShiLiMa> window = ShiLiMa::GI();
  ASSERT_TRUE(window);
  EXPECT_EQ(window->m_oNobodyHereL->text(), "此地无人驻守");
  window->m_oOthers->rows()[1]->below<ShiLiPersonPaiQianOneP>()->onClick();
  EXPECT_EQ(join(cityAt("x_0_y_1")->getDefend(), " "), "阿飞");
  EXPECT_EQ(window->m_oPosted->rows().size(), 1u);
  window->Close();
  popups().RemoveAllCharacterWin();

  attackedOn(91, "罗家进攻");
  EXPECT_EQ(here(), "x_0_y_1");
  tapCell(0, 0);
  run(1);
  EXPECT_EQ(here(), "x_0_y_1") << "the attacker holds the player";
  defend(true);
  EXPECT_EQ(who(0, 1).find("vod"), std::string::npos);
  EXPECT_EQ(owner(0, 1), "秦天");
  EXPECT_EQ(post("vod", "薛颜"), "x_0_y_2");

  attackedOn(121, "罗家进攻");
  defend(false);
  EXPECT_EQ(who(0, 1).find("vod"), std::string::npos);
  EXPECT_EQ(owner(0, 1), "vod");
  EXPECT_EQ(post("秦天", "阿飞"), "x_0_y_0");

  morningOf(151);
  standAt(0, 1);
  EXPECT_EQ(join(cityAt("x_0_y_1")->getDefend(), " "), "当地修真者") << "the attackers went home";
}

TEST_F(Storm, ALoadedGameHasTheAttackOfItsOwnDayOnly) {
  saves().Save(true, {}, "jq_save01");
  attackedOn(901, "罗家进攻2");
  for (const auto& [slot, attacker] : {std::pair{"qox_save01", true}, {"jq_save01", false}}) {
    Manage::ResetData();
    Manage::GI()->WS_GetSD(slot);
    standAt(0, 0);
    EXPECT_EQ(who(0, 0).find("vod") != std::string::npos, attacker) << slot;
  }
}

TEST_F(Storm, NoNightLeadsPastTheLastAttack) {
  attackedOn(901, "罗家进攻2");
  player().setXingDongLi(0);
  XiuLianManage::GI()->CheckXDL(false);
  tapPerson("查看此地");
  choose("歇着");
  run(2);
  EXPECT_FALSE(Scene::GI().root()->below<TimeEndClick>());
  EXPECT_EQ(today(), 901);
  popups().RemoveAllCharacterWin();
  defend(true);
  readOn();  // the evening
  readOn();  // the opening of chapter 3
  EXPECT_EQ(today(), 931);
}

TEST_F(Storm, LosingTheLastDefenceEndsTheGame) {
  attackedOn(901, "罗家进攻2");
  defend(false);
  ASSERT_TRUE(GameEndWin::GI());
  EXPECT_TRUE(GameEndWin::GI()->m_oLose2->active());
}

TEST_F(Storm, TheWindowsSumIsWhatTheMonthPays) {
  attack(0, 1, true);
  choose("联合");
  ShiLiMa* window = ShowShiLiGo("");
  EXPECT_EQ(window->m_oSumL->text(), "总月收入：18两");
  EXPECT_EQ(window->m_oCityNumL->text(), "占领地域：2");
  const double before = player().m_uTongQian;
  morningOf(91);
  EXPECT_EQ(player().m_uTongQian - before, 18000);
}

#include "activities/huan_jing_ma.h"
#include "battle/manager_battle.h"
#include "battle/rules/mb_init_action.h"
#include "data/manage_explains.h"
#include "faction/country.h"
#include "persons/dw_ma.h"
#include "ui/confirm_win.h"
#include "ui/main_screen/top_bar.h"
#include "ui/main_screen/world_menu.h"

TEST(IllusionTrial, PassesWithAnyCompleteCondition) {
  const struct {
    List<Text> conditions, choices;
    bool passes;
  } cases[] = {{{"善_放过", "帮助"}, {"帮助"}, true},
               {{"善_放过", "帮助"}, {"善"}, false},
               {{"善_放过", "帮助"}, {"放过", "善"}, true},
               {{"概率"}, nullptr, true},
               {nullptr, nullptr, true}};
  for (const auto& c : cases) {
    HuanJingOneData trial;
    trial.needCondi = c.conditions;
    EXPECT_EQ(trial.judge(c.choices, nullptr), c.passes) << join(c.choices, " ").str();
  }
}

TEST(IllusionTrial, ChanceFactorsMultiply) {
  chance::seed(1);
  int passed = 0;
  for (int i = 0; i < 2000; ++i) passed += HuanJingOneData().judge(nullptr, {50, 50});
  EXPECT_NEAR(passed, 500, 80);
}

// Seven trials on one map; each is passed by helping the child.
class Illusion : public Country {
 protected:
  void SetUp() override {
    Country::SetUp();
    Text trials = "";
    for (int part = 41; part <= 47; ++part) {
      trials += Text(trials ? "," : "") + "\"" + part + R"(":{"name":"境)" + part +
                R"(","needCondi":["帮助"],"part":)" + part + "}";
      setTable("2/config_place_pos_2_" + toText(part), R"("0":{"id":"0","X0":"雾\n浓"})");
      setTable("2/config_character_2_" + toText(part),
               R"("1":{"id":"1","name":"孩子"},"2":{"id":"2","name":"幻影"})");
      setTable("2/config_character_pos_2_" + toText(part), R"(
          "1":{"id":"1","name":"孩子","pos":[0,0],"isRemove":true},
          "2":{"id":"2","name":"幻影","pos":[0,0],"isRemove":true},
          "3":{"id":"3","name":"幻境怪物","pos":[0,0]})");
      setTable("2/config_character_action_2_" + toText(part), R"(
          "1":{"id":"1","name":"孩子","maxFriend":100,"actionText":["帮"],"resultTo":["11"]},
          "2":{"id":"2","name":"幻影","maxFriend":100,"actionText":["问"],"resultTo":["12"]},
          "3":{"id":"3","name":"幻境怪物","maxFriend":100,"actionText":["打"],"resultTo":["13"]},
          "11":{"id":"11","rewardName":["幻境_帮助","幻境扬善","移除"]},
          "12":{"id":"12","rewardName":["幻境_幻影交谈","移除"]},
          "13":{"id":"13","rewardName":["战斗"],"battleEndTo":["100003","100003"]})");
    }
    setTable("2/config_huanjing", trials);
    realm().Init();
  }
  static HuanJingMa& realm() { return HuanJingMa::GI(); }
  static void enter() {
    realm().ReadyEnter();
    run(0.3f);
  }
  static void deal(const char* person, const char* button) {
    tapPerson(person);
    choose(button);
  }
  static void leave() {
    StateTopMa::GI()->m_oLeaveL->need<LeaveClick>().onClick();
    run(0.1f);
    ConfirmWin::GI()->OK();
    run(0.3f);
  }
};

TEST_F(Illusion, APassedTrialNeverComesAgain) {
  player().setXingDongLi(20);
  List<int> visited = New;
  for (int i = 0; i < 7; ++i) {
    enter();
    EXPECT_FALSE(visited.has(Manage::m_uChapterPart));
    visited.add(Manage::m_uChapterPart);
    deal("孩子", "帮");
    deal("幻影", "问");
    EXPECT_EQ(open(), 0);
    EXPECT_EQ(who(0, 0), "幻境怪物");
    leave();
  }
  EXPECT_EQ(visited[6], 47);
  EXPECT_EQ(saves().getHJ_State().count(), 7);
  EXPECT_EQ(player().getXingDongLi(), 13);
  EXPECT_EQ(player().getXJ(), 70);
  EXPECT_EQ(here(), "x_0_y_-2");
}

TEST_F(Illusion, ChoicesLastOneVisitAndLeavingBringsEverybodyBack) {
  for (int part = 41; part <= 46; ++part) saves().SaveHJ("境" + toText(part));
  enter();
  deal("孩子", "帮");
  leave();
  enter();
  EXPECT_EQ(who(0, 0), "孩子 幻影 幻境怪物");
  deal("幻影", "问");
  EXPECT_TRUE(wasTold("你应该是没有通过考验"));
  EXPECT_FALSE(saves().getHJ_State().has("境47"));

  realm().Select("幻境_结果_帮助");
  realm().Select("幻境_幻影交谈");
  realm().Select("幻境_幻影交谈");
  EXPECT_EQ(saves().getHJ_State().count(), 7) << "stored once";
}

TEST_F(Illusion, TheInheritanceIsPaidOnceAndClosesTheRealm) {
  const double before = player().m_uBodyExp;
  realm().Select("幻境_获得传承");
  realm().Select("幻境_获得传承");
  EXPECT_EQ(player().m_uBodyExp - before, 4000);
  enter();
  EXPECT_FALSE(HuanJingMa::isInHJ());
}

TEST_F(Illusion, ANightInsideEndsWithTheDateInTheTopBar) {
  enter();
  EXPECT_TRUE(StateTopMa::GI()->m_oLeaveL->active());
  morningOf(91);
  EXPECT_FALSE(StateTopMa::GI()->m_oLeaveL->active());
  EXPECT_TRUE(StateTopMa::GI()->m_oTimeL->active());
}

TEST_F(Illusion, TheMonsterKeepsItsLooksUntilThePlayerFightsItAlone) {
  DW_Ma::GI()->JoinDW("阿飞", {});
  enter();
  tapPerson("幻境怪物");
  const Text looks = popups().getTopWin()->getCharacterName();
  EXPECT_EQ(realm().genGuaiWuName(), looks);
  EXPECT_FALSE(popups().getDByName(looks)->HJ_Name) << "the person's own record is untouched";
  choose("打");
  ASSERT_TRUE(Manage::GI()->isShowBattle());
  EXPECT_EQ(ManagerBattle::GI()->getFirstIA()->getRoleDic().count(), 2);
}

TEST_F(Illusion, TheBoxGivesAnItemOnceAndCopperAgainAndAgain) {
  const auto& catalogue = ME::ManageExplains::GI();
  const Ptr<explainsData> item = catalogue->getExplainByName("疗伤丹")->Clone();
  const Ptr<explainsData> purse = New;
  purse->name = "钱袋";
  purse->AddKey = "铜钱";
  purse->AddValue = 7;
  item->now_P_Rate = purse->now_P_Rate = 1;
  catalogue->oExplainsDataList->place_name_data.set("幻境", {item, purse});
  chance::seed(1);
  const double before = player().m_uTongQian;
  for (int i = 0; i < 20; ++i) realm().OpenBox();
  EXPECT_EQ(player().getGoodsNum("疗伤丹"), 1);
  EXPECT_EQ(player().m_uTongQian - before, 19 * 7);
}

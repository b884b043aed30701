#include "base/type_of.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "engine/layout_check.h"
#include "engine/tween.h"
#include "interact/action4.h"
#include "interact/popups.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_rewards.h"
#include "interact/words/words.h"

// A popup that closes takes only itself away, however often it is told to.
TEST_F(Popups, ClosingOneLeavesTheOthers) {
  Ref<CharacterWin> lower = meet(R"("1":{"id":"1"})");
  Ref<CharacterWin> upper = popups().ShowCharacterWin(popups().getDByName("妹妹"), {.isAdd = true});
  run(0.3f);
  EXPECT_FALSE(lower->object()->active());
  popups().StartRemoveCharacterWin();
  popups().StartRemoveCharacterWin();
  EXPECT_TRUE(lower->object()->active()) << "it is back while the other one slides away";
  EXPECT_EQ(open(), 2);
  run(0.3f);
  EXPECT_FALSE(upper);
  EXPECT_TRUE(lower);
  EXPECT_EQ(open(), 1);
}

TEST_F(Popups, OneOpenedWhileTheOldOneSlidesOutStays) {
  Ref<CharacterWin> old = meet(R"("1":{"id":"1"})");
  popups().StartRemoveCharacterWin();
  run(0.1f);
  Ref<CharacterWin> next = popups().ShowCharacterWin(popups().getDByName("妹妹"));
  ASSERT_TRUE(next);
  run(0.5f);
  EXPECT_FALSE(old);
  EXPECT_TRUE(next);
  EXPECT_FALSE(popups().ShowCharacterWin(popups().getDByName(kWho))) << "one is open";
  EXPECT_EQ(popups().getTopWin()->getCharacterName(), "妹妹");
}

// A feature opens its own popup over somebody's, and closes his.
TEST_F(Popups, ACoveredOneClosesUnseen) {
  Ref<CharacterWin> lower = meet(R"("1":{"id":"1"})");
  Ref<CharacterWin> upper = popups().ShowCharacterWin(popups().getDByName("妹妹"), {.isAdd = true});
  lower->close();
  run(0.3f);
  EXPECT_FALSE(lower);
  EXPECT_TRUE(upper->object()->active());
  EXPECT_EQ(open(), 1);
}

TEST_F(Popups, NothingHappensBeforeItHasArrived) {
  steps(R"("1":{"id":"1","rewardName":["铜钱"],"rewardNum":[5]},
           "900":{"id":"900","name":"范镖头","maxFriend":100,"actionText":["做"],"resultTo":["1"]})");
  const double copper = player().m_uTongQian;
  Ref<CharacterWin> win = popups().ShowCharacterWin(popups().getDByName(kWho));
  run(0.1f);
  press(win, 0);
  win->m_oBGClick->onClick();
  run(0.3f);
  ASSERT_TRUE(win);
  EXPECT_EQ(player().m_uTongQian, copper);
  press(win, 0);
  EXPECT_EQ(player().m_uTongQian, copper + 5);
  win->m_oBGClick->onClick();
  run(0.3f);
  EXPECT_FALSE(win);
}

TEST_F(Popups, AQuestionAnswersTheFeatureThatAsked) {
  Ptr<CharacterOne_D> question = New;
  question->name = "炼金";
  std::string answer;
  question->AddMCA({"要", "不要"}, [&](const Text& button, Ref<CharacterWin> win) {
    answer = button.str() + win->getPostD().get<Text>().str();
    win->startRemove();
  });
  Ref<CharacterWin> win = popups().ShowCharacterWin(
      question, {.isAdd = true, .cbd = Text("三个"), .c_setting = {.btnH = 61}});
  run(0.3f);
  EXPECT_FALSE(win->m_oBtnSV->wantsDrag({0, 50})) << "a slip on an answer would be lost";
  press(win, 1);
  run(0.3f);
  EXPECT_EQ(answer, "不要三个");
  EXPECT_EQ(open(), 0);
}

// Whatever refuses a step, the player has lost nothing by it.
TEST_F(Popups, ARefusedStepCostsNothing) {
  const struct {
    const char *step, *tells;
  } cases[] = {
      {R"("costName":["铜钱","烧鸡"],"costNum":[100,1])", "你没有我需要的所有物品。"},
      {R"("costName":["烧鸡","铜钱"],"costNum":[1,9000000],"costTo":[0,50])", "他看了看你的手。"},
      {R"("costName":["木剑","木剑"],"costNum":[1,1])", "你没有我需要的所有物品。"},
      {R"("costName":["铜钱","free_洛阳铲"],"costNum":[100,1])", ""},
      {R"("costName":["铜钱","是青竹帮帮众"],"costNum":[100,1])", ""},
      {R"("costName":["铜钱"],"costNum":[100],"isUnRepeatReward":true)", ""},
  };
  steps(R"("50":{"id":"50","showText":"他看了看你的手。"})");
  player().addGoods4Bag("木剑", 1);
  ManageSave::GI()->AddSaveP("奖励已领取", "1");
  const double copper = player().m_uTongQian;
  for (const auto& c : cases) {
    Ref<CharacterWin> win =
        meet(Text(R"("1":{"id":"1","rewardName":["铜钱"],"rewardNum":[7],)") + c.step + "}");
    press(win, 0);
    run(0.3f);
    EXPECT_FALSE(win) << c.step;
    EXPECT_EQ(player().m_uTongQian, copper) << c.step;
    EXPECT_EQ(player().getGoodsNum("木剑"), 1) << c.step;
    EXPECT_TRUE(wasTold(c.tells)) << c.step;
  }
}

// Every button of the chapter, and those that all chapters share.
TEST_F(Popups, WhatAPressTakesStandsOnItsButton) {
  // What leaves the popup, or needs a city or the online world.
  const auto leadsAway = [](const Text& word) {
    for (const char* one :
         {"前往_", "子窗口", "下回合", "去村庄", "去秦家", "进入", "游戏", "战胜凌霸", "遣散",
          "派遣", "联合", "压制", "降服", "劫掠", "移除", "求亲"}) {
      if (word.has(one)) return true;
    }
    return isFightWord(word) || !(isOutcomeWord(word) || hasRowFor(kWords4Local, word));
  };
  const Dic<Text, Ptr<MC_ActionOne_D>> all = popups().m_oMCA->m_oData->data.copy();
  int paid = 0;
  player().AddChengHao("青竹帮帮众");
  for (const char* piece : {"木剑", "锁子甲", "虎头盔", "千层底"}) {
    player().addGoods4Bag(piece, 1);
    player().AddPD_ED(ME::ManageExplains::GI()->getExplainByName(piece)->type, piece);
  }
  for (const auto& [id, node] : all) {
    if (node->isJumpToWin || node->rewardName.find(leadsAway)) continue;
    player().saveTongQian(1e7);
    player().setXingDongLi(9);
    player().m_uPD_NowHP = 20;
    player().m_uLiChang = 0;
    player().clearDW();
    ManageSave::GI()->SaveFriend(kWho, 0);
    for (const auto& [name, count] : costsOf(*node).goods) player().addGoods4Bag(name, count + 1);
    steps(R"("900":{"id":"900","name":"范镖头","maxFriend":100,"actionText":["做"],"resultTo":[")" +
          id + "\"]}");
    Ref<CharacterWin> win =
        popups().ShowCharacterWin(popups().getDByName(kWho), {.isAniShow = false});
    // The second press of a talk may cost more.
    for (int times = 0; times < 2 && win && !win->isClosing(); ++times) {
      if (win->getBtnList().empty()) break;  // he has joined already
      const Text told = win->getBtnList()[0]->m_oCostL->text();
      const double copper = player().m_uTongQian, points = player().getXDL();
      std::vector<std::pair<Text, double>> goods;
      for (const auto& [name, count] : costsOf(*node).goods) {
        goods.emplace_back(name, player().getGoodsNum(name));
      }
      press(win, 0);
      for (const auto& [name, before] : goods) {
        EXPECT_TRUE(told.has(name) || player().getGoodsNum(name) >= before) << id << " " << told;
      }
      if (player().m_uTongQian < copper) {
        const Text price = VerUI_Ma::GI().getExactMoneyS(toInt64(copper - player().m_uTongQian));
        EXPECT_TRUE(told.has(price)) << id << " took " << price << ", said " << told;
        ++paid;
      }
      const double spent = points - player().getXDL();
      EXPECT_EQ(told.has("行动力"), spent > 0) << id << " " << told;
      EXPECT_TRUE(spent <= 0 || told.has("行动力 " + toText(spent))) << id << " " << told;
    }
    popups().RemoveAllCharacterWin();
  }
  EXPECT_GT(paid, 30);
}

// What was spent in one is missing in the one below it.
TEST_F(Popups, PricesAreThoseOfNowWhenTheOneAboveCloses) {
  Ref<CharacterWin> win = meet(R"("1":{"id":"1","costName":["烧鸡"],"costNum":[2]})");
  const Ref<Label> price = win->getBtnList()[0]->m_oCostL;
  player().addGoods4Bag("烧鸡", 2);
  popups().ShowCharacterWin(popups().getDByName("妹妹"), {.isAdd = true});
  run(0.3f);
  popups().StartRemoveCharacterWin();
  run(0.3f);
  EXPECT_EQ(price->text(), "烧鸡 2");
}

// Nobody pays for a gain that he can't have.
TEST_F(Popups, NothingIsTakenForNothing) {
  const struct {
    const char* words;
    bool isRefused;
    const char* amounts = "[1,1]";
  } cases[] = {
      {R"(["恢复气血","关闭对话框"])", true},
      {R"(["恢复气血","恢复他人气血"])", true},
      {R"(["好友度","恢复气血"])", true},
      {R"(["立场","关闭对话框"])", true},
      {R"(["立场","关闭对话框"])", false, "[-1,1]"},
      {R"(["立场","副本添加_谢过"])", true},
      {R"(["立场","副本添加_没谢过"])", false},
      {R"(["好友度","烧鸡"])", false},
      {R"(["好友度","修真增加"])", false},
  };
  ManageSave::GI()->AddFriend(kWho, 100);
  ManageSave::GI()->SD->AddFuBenCondi("副本_谢过");
  ManagePerson::GI()->getPDByName("凌霸")->m_uPD_NowHP = 1;
  for (const auto& c : cases) {
    for (const char* price : {R"("costName":["铜钱"],"costNum":[100])", R"("costName":[])"}) {
      player().m_uLiChang = 100;
      const double copper = player().m_uTongQian;
      press(meet(format(R"("1":{"id":"1",{0},"rewardName":{1},"rewardNum":{2}})", price, c.words,
                        c.amounts)),
            0);
      const bool isPaid = Text(price).has("铜钱") && !c.isRefused;
      EXPECT_EQ(player().m_uTongQian, copper - (isPaid ? 100 : 0)) << c.words << c.amounts;
      popups().RemoveAllCharacterWin();
    }
  }
  EXPECT_FALSE(wasTold("同伴")) << "he has no companions";

  player().m_uPD_NowMP = 1;
  const double copper = player().m_uTongQian;
  press(meet(R"("1":{"id":"1","costName":["铜钱"],"costNum":[100],"rewardName":["恢复气血"],
                     "rewardNum":[1]})"),
        0);
  EXPECT_EQ(player().m_uTongQian, copper - 100) << "he lacks qi";

  const Ptr<M_PData> friendOfHis = ManagePerson::GI()->getPDByName("阿飞");
  player().AddDW(-1, true, friendOfHis->fullName);
  friendOfHis->m_uPD_NowHP = 1;
  const Ptr<PD_SD> saved = New;
  saved->nowSD_HP = 1;
  ManageSave::GI()->SD->m_dicPD_SD.set(friendOfHis->fullName, saved);
  popups().RemoveAllCharacterWin();
  press(meet(R"("1":{"id":"1","costName":["铜钱"],"costNum":[100],"rewardNum":[1,1],
                     "rewardName":["恢复气血","恢复他人气血"]})"),
        0);
  EXPECT_EQ(player().m_uTongQian, copper - 200) << "a companion's wounds are worth it";
  EXPECT_EQ(friendOfHis->m_uPD_NowHP, -1);
  EXPECT_EQ(saved->nowSD_HP, -1);
}

TEST_F(Popups, TheExactPriceIsEnough) {
  for (const auto& [own, left] : {std::pair{99, 99}, {100, 0}, {101, 1}}) {
    player().saveTongQian(own);
    press(meet(R"("1":{"id":"1","costName":["铜钱"],"costNum":[100]})"), 0);
    EXPECT_EQ(player().m_uTongQian, left);
    popups().RemoveAllCharacterWin();
  }
}

// A step that changes what somebody has to say lets him say it, unless the words are the same.
TEST_F(Popups, ANewNodeSpeaksWhenThePersonsArePlacedAgain) {
  const auto flagged = [](const char* id, int priority, const char* words) {
    Ptr<MC_ActionOne_D> node = New;
    node->id = id;
    node->priorityName = New;
    node->priority = priority;
    node->speakText = {words};
    popups().m_oMCA->m_oData->name_data.need("妹妹").add(node);
    ExplorePosDataManage::GI()->RunPosD("-1", true);
  };
  flagged("901", 900, "灶上还有粥。");
  flagged("902", 901, "灶上还有粥。");
  EXPECT_EQ(split(Text(told()), "灶上还有粥。").count(), 2) << told();
}

TEST_F(Popups, APaidStepGivesWhatTheTextSays) {
  player().addGoods4Bag("木剑", 2);
  player().AddPD_ED("武器", "木剑");
  const double copper = player().m_uTongQian;
  const double his = ManagePerson::GI()->getPDByName(kWho)->m_uTongQian;
  Ref<CharacterWin> win = meet(
      R"("1":{"id":"1","costName":["木剑","铜钱"],"costNum":[2,100],"isUnRepeatReward":true,
              "rewardName":["烧鸡","修真增加","副本添加_谢过"],"rewardNum":[3,12,1]})");
  const double exp = player().m_uXiuZhenExp;
  press(win, 0);
  EXPECT_EQ(player().m_uTongQian, copper - 100);
  EXPECT_EQ(ManagePerson::GI()->getPDByName(kWho)->m_uTongQian, his + 100);
  EXPECT_EQ(player().getGoodsNum("木剑"), 0);
  EXPECT_FALSE(player().isUseEquip("木剑")) << "what was given away is still worn";
  EXPECT_EQ(player().getGoodsNum("烧鸡"), 3);
  EXPECT_EQ(player().m_uXiuZhenExp, exp + 12);
  EXPECT_TRUE(ManageSave::GI()->SD->getFuBenCondi().has("副本_谢过"));
  EXPECT_TRUE(wasTold("你获得了 烧鸡 x3 12 修真经验。")) << told();
}

// What a friend gives back is what his own step says he carries, whatever the chances there.
TEST_F(Popups, AFriendGivesSomethingBack) {
  Ref<CharacterWin> win =
      meet(R"("1":{"id":"1","rewardName":["好友给予"],"rewardNum":[950]})",
           R"(},"950":{"id":"950","rewardName":["烧鸡"],"rewardNum":[2],"rewardRand":[100])");
  press(win, 0);
  EXPECT_EQ(player().getGoodsNum("烧鸡"), 2);
  EXPECT_TRUE(wasTold("你获得了 烧鸡 x2。")) << told();
}

// A name that was deleted again isn't the answer; one that was entered is.
TEST_F(Popups, TakesWhatStandsInTheField) {
  Ref<CharacterWin> win = meet(R"("1":{"id":"1"})");
  Object* line = win->object()->findDeep("input");
  line->setActive(true);
  line->need<TextInput>().setFocus(true);
  TextInput::type("甲");
  EXPECT_EQ(win->getInputS(), "甲");
  TextInput::key("backspace");
  EXPECT_EQ(win->getInputS(), "");
  TextInput::type("[FF0000]乙[-]");
  TextInput::key("enter");
  line->need<TextInput>().setValue("");
  line->need<TextInput>().submitted.call();
  EXPECT_EQ(win->getInputS(), "乙");
}

TEST_F(Popups, AnEndOfTheGameEndsTheRewards) {
  Ref<CharacterWin> win =
      meet(R"("1":{"id":"1","rewardName":["铜钱","游戏结束","立场"],"rewardNum":[5,1,9]})");
  const double copper = player().m_uTongQian;
  press(win, 0);
  EXPECT_EQ(player().m_uTongQian, copper + 5);
  EXPECT_EQ(player().m_uLiChang, 0);
  EXPECT_FALSE(wasTold("你获得了"));
}

// Friendship closes the popup, and so does the step's own last word: the one below must stay.
TEST_F(Popups, AStepInAWindowOfItsOwnGoesBackToTheMap) {
  Ref<CharacterWin> win = meet(
      R"("1":{"id":"1","speakText":["你说呢？"],"rewardName":["子窗口_跳转"],"rewardNum":[1],
              "actionText":["好"],"resultTo":["2"]},
         "2":{"id":"2","rewardName":["好友度","关闭对话框"],"rewardNum":[4,1]})");
  press(win, 0);
  run(0.3f);
  ASSERT_EQ(open(), 2);
  Ref<CharacterWin> asked = popups().getTopWin();
  EXPECT_EQ(asked->m_oLabel->text(), "你说呢？");
  press(asked, 0);
  run(0.3f);
  EXPECT_FALSE(asked);
  EXPECT_TRUE(win);
  EXPECT_EQ(ManageSave::GI()->getFriend(kWho), 24);
}

TEST_F(Popups, AFightAsksForHealthAndShowsWhoStandsThere) {
  const char* fight = R"("1":{"id":"1","rewardName":["战斗","铜钱"],"rewardNum":[1,5],
      "costName":["铜钱"],"costNum":[100],"isUnRepeatReward":true,"battleEndTo":["2","2"]})";
  const double copper = player().m_uTongQian;
  player().m_uPD_NowHP = 10;
  Ref<CharacterWin> win = meet(fight, R"(,"joinNames":["阿飞"])");
  press(win, 0);
  run(0.3f);
  EXPECT_FALSE(ManageSave::GI()->isExistP("奖励已领取", "1")) << "he may come back after a rest";

  player().m_uPD_NowHP = 11;
  win = meet(fight, R"(,"joinNames":["阿飞"])");
  press(win, 0);
  run(0.3f);
  ASSERT_EQ(open(), 1);
  Ref<CharacterWin> lineUp = popups().getTopWin();
  EXPECT_EQ(join(lineUp->getMCA_OneD()->actionText, " "), "阿飞 战斗");
  EXPECT_EQ(player().m_uTongQian, copper) << "looking costs nothing";
  press(lineUp, 0);
  run(0.3f);
  EXPECT_EQ(popups().getTopWin()->getCharacterName(), "阿飞");
  press(popups().getTopWin(), 0);
  run(0.3f);
  press(lineUp, 1);
  EXPECT_TRUE(Manage::GI()->isShowBattle());
  EXPECT_EQ(player().m_uTongQian, copper - 95) << "paid and rewarded once";
  run(0.3f);
  EXPECT_EQ(open(), 0);
}

// A player who wants it so never sees the popup of somebody whom he can fight in a moment.
TEST_F(Popups, AQuickFightBeginsByItself) {
  MS::ManageSetting::GI().SetInt("FastBattle", 1);
  steps(R"("1":{"id":"1","rewardName":["战斗","好友度","立场"],"rewardNum":[1,2,3],
                "battleEndTo":["2","2"],"isFastBattle":true},
      "900":{"id":"900","name":"范镖头","maxFriend":100,"actionText":["谈话","快速战斗"],
             "resultTo":["1","1"]})");
  EXPECT_FALSE(popups().ShowCharacterWin(popups().getDByName(kWho)));
  EXPECT_TRUE(Manage::GI()->isShowBattle());
  EXPECT_EQ(open(), 0);
  EXPECT_EQ(player().m_uLiChang, 3) << "the words behind the fight count, too";
  MS::ManageSetting::GI().SetInt("FastBattle", 0);
}

TEST_F(Popups, CompanionsHaveASay) {
  const char* collect = R"("1":{"id":"1","costName":["是青竹帮帮众"],"rewardName":["缴纳保护费"],
      "rewardNum":[1]},"2":{"id":"2","rewardName":["战斗"],"rewardNum":[1],"battleEndTo":["1","1"]})";
  player().AddChengHao("青竹帮帮众");
  player().m_uLiChang = -40;
  ManagePerson::GI()->getPDByName(kWho)->saveTongQian(1000);
  const double copper = player().m_uTongQian;
  player().AddDW(-1, false, "阿飞");
  ManagePerson::GI()->getPDByName("阿飞")->m_uLiChang = 1;
  press(meet(collect), 0);
  run(0.3f);
  EXPECT_EQ(player().m_uTongQian, copper) << "he objects";
  player().SubDW(-1, "阿飞");
  player().AddDW(-1, false, kWho);
  press(meet(collect), 1);
  run(0.3f);
  EXPECT_FALSE(Manage::GI()->isShowBattle()) << "he won't be fought by his own side";
  player().SubDW(-1, kWho);
  press(meet(collect), 0);
  EXPECT_EQ(player().m_uTongQian, copper + 280);
  EXPECT_EQ(ManagePerson::GI()->getPDByName(kWho)->m_uTongQian, 1000 - 280);
  EXPECT_EQ(player().m_uLiChang, -45);
}

// Who is in the party isn't asked to come, and nobody is paid for coming when it is full.
TEST_F(Popups, APartyHasTwoPlaces) {
  const char* hire = R"("1":{"id":"1","speakText":["走！"],"costName":["铜钱"],"costNum":[100],
      "rewardName":["加入队伍"],"rewardNum":[1]},"2":{"id":"2"})";
  const double copper = player().m_uTongQian;
  player().AddDW(-1, true, "阿飞");
  press(meet(hire), 0);
  run(0.3f);
  EXPECT_EQ(player().m_uTongQian, copper - 100);
  Ref<CharacterWin> win = meet(hire);
  EXPECT_EQ(join(win->getMCA_OneD()->actionText, " "), "做2");
  popups().RemoveAllCharacterWin();

  player().SubDW(-1, kWho);
  player().AddDW(-1, true, "叶知秋");
  press(meet(hire), 0);
  run(0.3f);
  EXPECT_EQ(player().m_uTongQian, copper - 100);
  EXPECT_EQ(player().getAryDW().count(), 2);
}

// A city tells who holds it, and offers only what can be done there.
TEST_F(Popups, ACityShowsWhoHoldsIt) {
  Manage::m_sCityFreeS = R"({"PosData":{"x_0_y_0":{"id":"1","name":"世虞城","pos":[0,0],
      "C_Part":1,"ToPart":-1,
      "Population":5000,"Prosperity":80,"appertain":["叶知秋"],"defend":["阿飞","范镖头"]}}})";
  onMap(R"("0":{"id":"0","X0":"世虞城\n城门很高。"})", "");
  steps(
      R"("1":{"id":"1","rewardName":["围攻据点"],"rewardNum":[1],"costName":["铜钱"],"costNum":[100]},
      "900":{"id":"900","name":"查看此地","maxFriend":100,"actionText":["进入","派遣","围攻"],
             "resultTo":["1","1","1"]})");
  Ptr<CharacterOne_D> place = New;
  place->name = "查看此地";
  Ptr<ExplorePosC_One_D> at = New;
  at->m_vPos = {0, 0};
  Ref<CharacterWin> win = popups().ShowCharacterWin(place, {.COD = at});
  run(0.3f);
  ASSERT_TRUE(win);
  EXPECT_EQ(win->getCharacterName(), "世虞城");
  EXPECT_EQ(join(win->getMCA_OneD()->actionText, " "), "围攻");
  const std::string told = withoutMarkup(win->m_oLabel->text());
  EXPECT_TRUE(
      told.starts_with("城门很高。\n\n此地归属:叶知秋\n防御阵法:聚灵阵法(1000)\n"
                       "本地人口:5000(0)  繁荣度:80"))
      << told;
  const double copper = player().m_uTongQian;
  press(win, 0);
  run(0.3f);
  ASSERT_EQ(open(), 1);
  win = popups().getTopWin();
  EXPECT_EQ(join(win->getMCA_OneD()->actionText, " "), "阿飞 范镖头 战斗");
  EXPECT_NE(withoutMarkup(win->m_oLabel->text()).find("此地驻守有:阿飞，范镖头。"),
            std::string::npos);
  EXPECT_EQ(player().m_uTongQian, copper) << "looking costs nothing";
  press(win, 2);
  EXPECT_TRUE(Manage::GI()->isShowBattle());
  EXPECT_EQ(player().m_uTongQian, copper - 100);
  Manage::m_sCityFreeS = "";
}

// Every step of the chapter fits into its popup: those with which a person begins, and those that
// ask on in a window of their own.
TEST_F(Popups, EveryPopupOfTheChapterFitsTheScreen) {
  int seen = 0;
  for (const auto& [id, step] : popups().m_oMCA->m_oData->data) {
    if (step->actionText.empty()) continue;
    const Ptr<CharacterOne_D> who = popups().getDByName(step->name ? step->name : "妹妹");
    if (!who) continue;
    const Ptr<CharacterOne_D> about = who->Clone();
    about->HJ_Name = "-";  // nobody's name: the record's own step is shown
    about->m_oMCA = step;
    Ref<CharacterWin> win = popups().ShowCharacterWin(
        about, {.type = step->name ? CW_TypeEnum::Default : CW_TypeEnum::子窗口,
                .cbd = step,
                .isAniShow = false});
    ASSERT_TRUE(win) << id;
    ASSERT_EQ(win->getBtnList().count(), step->actionText.count()) << id;
    const Rect frame = win->m_oFrame->worldBounds();
    EXPECT_TRUE(frame.y >= -640 && frame.top() <= 640) << id << " " << frame.top();
    const float lowest = win->m_oTextSV->object()->need<Panel>().worldClip().y;
    for (const Ref<Label>& one : {win->m_oLabel, win->m_oSpeakL}) {
      const Rect told = one->object()->rectToWorld(one->printed());
      EXPECT_TRUE(one->text().empty() || told.y >= lowest - 1) << id << " has to be scrolled";
    }
    for (const std::string& fault : layoutFaults(win->object())) {
      ADD_FAILURE() << id << " " << fault;
    }
    popups().RemoveAllCharacterWin();
    ++seen;
  }
  EXPECT_GT(seen, 100);
}

// Whoever stands somewhere on one of the days can be dealt with there.
TEST_F(Popups, EverybodyAnswersOnEveryDay) {
  for (int number = 1; number <= 31; ++number) {
    day(number);
    Action4Priority::GI().m_dicFullCondi.clear();
    Action4Priority::GI().DayStart();
    for (const auto& [place, persons] : map().getDicC_D()) {
      for (const Ptr<ExplorePosC_One_D>& one : persons) {
        Ref<CharacterWin> win =
            popups().ShowCharacterWin(popups().getDByName(one->name), {.COD = one});
        ASSERT_TRUE(win) << number << " " << one->name;
        EXPECT_FALSE(win->getBtnList().empty()) << number << " " << one->name;
        EXPECT_TRUE(win->m_oSpeakL->text() || !popups().getDByName(one->name)->isRole)
            << number << " " << one->name << " says nothing";
        popups().RemoveAllCharacterWin();
      }
    }
  }
}

#include "base/type_of.h"
#include "battle/rules/post_cb_data.h"
#include "core/json.h"
#include "interact/popups.h"
#include "net/protocol/ws_enum.h"
#include "progression/xiu_lian_manage.h"
#include "ui/confirm_win.h"
#include "world/rules/fu_ben.h"

// The popup in the online world, with a server that a test scripts.
class PopupServer : public Popups {
 protected:
  void SetUp() override {
    Popups::SetUp();
    Manage::m_uNowChapter = 100;
    Manage::server = [this](const Ptr<Record>& data, WS_Enum e) {
      asked += nameOf(e).str() + " " + G_Fun::getObToJosn(data).str() + "\n";
      return reply;
    };
  }
  void TearDown() override {
    Manage::server = nullptr;
    Manage::m_uNowChapter = 1;
    Popups::TearDown();
  }
  std::string asked;
  Text reply = R"({"isSuc":true})";
};

TEST_F(PopupServer, DecidesOnlyWhatIsIts) {
  const struct {
    const char *step, *asks;
  } cases[] = {
      {R"("rewardName":["关闭对话框"],"rewardNum":[1])", ""},
      {R"("isNet":true)", "WS_FreeFB_RunOne"},
      {R"("rewardType":[1],"rewardName":["关闭对话框"],"rewardNum":[1])", "WS_FreeFB_RunOne"},
      {R"("costName":["烧鸡"],"costNum":[1])", "WS_FreeFB_RunOne"},
      {R"("costName":["烧鸡"],"isCostNet":true)", "WS_FreeFB_GetCostN"},
      {R"("costName":["决斗许可"],"roleNames":["阿飞"])", ""},
      {R"("isNet":true,"a_cb_type":"答题-甲")", "WS_F_Rand_GetDaTi"},
  };
  for (const auto& c : cases) {
    asked.clear();
    press(meet(Text(R"("1":{"id":"1",)") + c.step + "}"), 0);
    EXPECT_EQ(asked.substr(0, asked.find_first_of(" \n")), c.asks) << c.step;
    popups().RemoveAllCharacterWin();
  }
}

// A reply acts on the popup that has asked, and on no other.
TEST_F(PopupServer, AnAnswerFindsItsOwnPopup) {
  const char* step =
      R"("1":{"id":"1","isNet":true,"rewardName":["铜钱","关闭对话框"],"rewardNum":[5,1]})";
  const double copper = player().m_uTongQian;
  Ref<CharacterWin> win = meet(step);
  press(win, 0);
  popups().RemoveAllCharacterWin();  // before the frame ends
  Ref<CharacterWin> other = popups().ShowCharacterWin(popups().getDByName("妹妹"), {.isAdd = true});
  run(0.3f);
  EXPECT_EQ(player().m_uTongQian, copper + 5) << "the server has booked it";
  EXPECT_TRUE(other && !other->isClosing());

  popups().RemoveAllCharacterWin();
  press(meet(step), 0);
  run(0.3f);
  EXPECT_EQ(player().m_uTongQian, copper + 10);
  reply = R"({"isSuc":false,"tips":"不行。"})";
  win = meet(step);
  press(win, 0);
  run(0.4f);
  EXPECT_FALSE(win) << "a refused step closes the popup";
}

TEST_F(PopupServer, AnAnswerThatComesDuringAFightIsSeenAfterIt) {
  reply = R"({"isSuc":true,"dt_id":"1"})";
  press(meet(R"("1":{"id":"1","a_cb_type":"答题-甲"})"), 0);
  Manage::GI()->showBattleWin();
  run(0.2f);
  EXPECT_EQ(open(), 0);
  Manage::GI()->showExploreWin();
  EXPECT_EQ(open(), 1);
}

// The server's day may have turned while this device still has yesterday's mark.
TEST_F(PopupServer, FollowsWhatTheServerHasRun) {
  const char* step = R"("1":{"id":"1","isNet":true,"isUnRepeatReward":true,"costName":["铜钱"],
                             "costNum":[2],"rewardName":["铜钱"],"rewardNum":[5]})";
  const double copper = player().m_uTongQian;
  Ref<CharacterWin> win = meet(step);
  for (int i = 0; i < 2; ++i) {
    press(win, 0);
    run(0.1f);
  }
  EXPECT_EQ(player().m_uTongQian, copper + 6);
}

// An offer of jade, and the wish for a crafted piece that he lacks.
TEST_F(PopupServer, AQuestionOfTheServerKeepsThePopupAndRunsNothing) {
  const double copper = player().m_uTongQian;
  Ref<CharacterWin> win =
      meet(R"("1":{"id":"1","isNet":true,"rewardName":["铜钱"],"rewardNum":[5]})");
  for (const char* question : {R"({"isSuc":false,"tips":"不够。","tb":{"tb_idx":77,"tb_num":2}})",
                               R"({"isSuc":true,"zb_n":"青锋剑"})"}) {
    reply = question;
    press(win, 0);
    run(0.4f);
    ASSERT_TRUE(win) << question;
    EXPECT_EQ(player().m_uTongQian, copper) << question;
  }
}

TEST_F(PopupServer, GivesAsOftenAsThePlayerWants) {
  Manage::m_uChapterPart = 7;
  Ptr<FuBenOne_D> here = New;
  here->parent = "人界";
  FuBenD_Ma::GI()->m_oData->data.set("7", here);
  player().addGoods4Bag("烧鸡", 9);
  steps(R"("1":{"id":"1","costName":["烧鸡"],"costNum":[2]},
      "900":{"id":"900","name":"范镖头","maxFriend":100,"actionText":["谈话","任务","给予","放弃"],
             "resultTo":["1","1","1","1"]})");
  Ref<CharacterWin> win = popups().ShowCharacterWin(popups().getDByName(kWho));
  run(0.3f);
  press(win, 2);
  run(0.3f);
  ASSERT_TRUE(ConfirmWin::GI());
  EXPECT_EQ(ConfirmWin::GI()->m_oTitleL->text(),
            "完成一次任务需要2个烧鸡，你拥有9个烧鸡，请选择要给予的个数。");
  EXPECT_EQ(asked, "");
  ConfirmWin::GI()->setSliderNum(100);
  ConfirmWin::GI()->OK();
  EXPECT_EQ(std::count(asked.begin(), asked.end(), '\n'), 4);
  FuBenD_Ma::GI()->m_oData->data.remove("7");
  Manage::m_uChapterPart = 1;
}

// An attack waits for the player's word, and the popup for both.
TEST_F(PopupServer, AsksBeforeItAttacks) {
  steps(R"("1":{"id":"1","rewardName":["进攻据点","关闭对话框"],"rewardNum":[1,1]})");
  Ptr<PostCB_Data> line = New;
  line->listCBD = {make<CharacterBattleData>("阿飞", false)};
  line->resultTo = "1";
  line->d_type = "进攻";
  Ptr<ExplorePosC_One_D> at = New;
  Ref<CharacterWin> win = popups().ShowCharacterWin(
      popups().getDByName(kWho), {.COD = at, .type = CW_TypeEnum::驻守, .cbd = line});
  run(0.3f);
  press(win, 1);
  run(0.3f);
  ASSERT_TRUE(win && ConfirmWin::GI());
  ConfirmWin::GI()->OK();
  run(0.3f);
  EXPECT_FALSE(win);
}

TEST_F(PopupServer, TellsWhatATaskCostsToday) {
  reply = R"({"isSuc":true,"fb_n":{"costName":["烧鸡"],"costNum":[3],"times":1}})";
  const struct {
    const char *type, *told;
  } cases[] = {
      {"宗门-神兵-剑", "宗门目前需要 3 个 烧鸡，这是第 2 次任务。"},
      {"宗门", "宗门目前需要 3 个 烧鸡，这是今天第 2 次任务。"},
      {"宗门-普通", "宗门目前需要 3 个 烧鸡。"},
      {"", "我在寻找 3 个 烧鸡。"},
  };
  for (const auto& c : cases) {
    press(meet(Text(R"("1":{"id":"1","isCostNet":true,"special_type":")") + c.type + "\"}"), 0);
    run(0.1f);
    EXPECT_TRUE(wasTold(c.told)) << c.type;
    popups().RemoveAllCharacterWin();
  }
}

// Whoever hands goods over sees first which ones are wanted.
TEST_F(PopupServer, AnErrandsGoodsStandOnTheButton) {
  reply = R"({"isSuc":true,"fb_n":{"costName":["烧鸡"],"costNum":[2]}})";
  Ref<CharacterWin> win = meet(R"("1":{"id":"1","DiaoLuoID":3,"costName":["木剑"],"costNum":[1],
                                       "rewardName":["好友给予"],"rewardNum":[3]},
                                  "2":{"id":"2","isFangQi":true})");
  EXPECT_TRUE(Text(asked).has(R"(WS_FreeFB_GetCostN {"id":"3"})")) << asked;
  const Ref<Label> price = win->getBtnList()[0]->m_oCostL;
  EXPECT_EQ(price->text(), "[FF0000]烧鸡 2[-]");

  reply = R"({"isSuc":true,"fb_n":{"costName":["淬体丹"],"costNum":[2]}})";
  player().addGoods4Bag("淬体丹+1", 2, {.lv = 2});
  press(win, 1);
  run(0.1f);
  ConfirmWin::GI()->OK();
  run(0.1f);
  EXPECT_EQ(price->text(), "淬体丹 2") << "a finer pill serves, too";
}

TEST_F(PopupServer, AgreesToSponsoring) {
  player().saveTongQian(100000);
  reply = R"({"isSuc":true,"n":"范镖头","e":1})";
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(kWho);
  const double exp = pd->m_uXiuZhenExp;
  XiuLianManage::GI()->ZhiZhuXiuZhen(kWho);
  run(0.1f);
  EXPECT_GT(pd->m_uXiuZhenExp, exp);
  XiuLianManage::GI()->ZhiZhuXiuZhen(kWho);
  EXPECT_NE(asked.find(R"("num":2)"), std::string::npos) << asked;
}

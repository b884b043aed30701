/*
 * Checks how companions are won, trained, dismissed and taken back, and how the stance actions on
 * strangers are priced and paid. The fixture's helpers build the JSON requests and shortcut slow
 * steps by changing the seated player directly. Time is moved with `pass`, because growth, daily
 * refusals and fights depend on it. Where a reward or price varies, a test reads the terms first
 * and then holds the server to them.
 */
#include "server/persons/party.h"

#include "interact/rules/zx_action.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/state_messages.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "server/abode/abode_state.h"
#include "server/battle/fights.h"
#include "server/server_test.h"
#include "trade/rules/item_use.h"

namespace server {
namespace {

class Companions : public ServerTest {
 protected:
  // An invitation names the person and the node where he stands, such as 42450_邀请. The server
  // checks that the two belong together.
  static Text invitation(const Text& name, const Text& node) {
    return "{\"n\":\"" + name + "\",\"a_id\":\"" + node + "_邀请\"}";
  }
  // Raises the friendship directly and then joins by the ordinary request. `ManageSave::GI()`
  // works on the player who is seated, so the call has to stay inside `seated`.
  static void win(TestClient& he, const Text& name, const Text& node) {
    seated(he, [&](Seat&) { ManageSave::GI()->AddFriend(name, 40); });
    ASSERT_TRUE(he.ask(kFreeJoinDW, invitation(name, node))->isSuc);
  }
  static Ptr<PD_SD> saved(const TestClient& he, const Text& name) {
    Ptr<PD_SD> form;
    seated(he, [&](Seat& seat) { form = seat.save().m_dicPD_SD.get(name); });
    return form;
  }
  // The default node is that of 钱串子, the stranger on whom most of the actions are tried.
  static Text act(const Text& type, const Text& node = "42700") {
    return "{\"type\":\"" + type + "\",\"mca_id\":\"" + node + "\"}";
  }
  // A fight waits until the client asks for its state.
  static void fightItOut(TestClient& he) {
    // Needs a running fight, since the record is used without a check. The hour must pass after
    // the request, or the fight would not be over when its results are read.
    WS_GetBattleStateC ask;
    seated(he, [&](Seat& seat) { ask.m_sRecName = fights::runningRecord(seat)->sRecBattleName; });
    he.ask(kGetBattleState, ask);
    pass(3600);
  }
  static void setStance(const TestClient& he, int stance) {
    seated(he, [&](Seat& seat) { seat.player().setLiChang(stance); });
  }
};

TEST_F(Companions, AreWonByGiftsAndJoinWithTheirTalentInSlotOne) {
  TestClient& he = play("甲");
  const Text gift = R"({"id":"42450_赠送_结束","f_id":"42450_普通行为"})";
  // Without tea the gift is refused. Each accepted one takes a cup, so the two cups are gone at
  // the end.
  refusal(he, kFreeFB_RunOne, gift);
  seated(he, [](Seat& seat) {
    seat.give("热茶", 2);
    seat.player().m_oTF_D->m_sTF_XG = "豪爽";  // he likes it: a gift counts double
  });
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, gift)->isSuc);
  // One gift brings the friendship to 40, which isn't enough yet, and the refusal tells him so.
  // The second gift is enough.
  EXPECT_TRUE(refusal(he, kFreeJoinDW, invitation("杜板凳", "42450")).has("现在是40"));
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, gift)->isSuc);
  EXPECT_EQ(countOf(he, "热茶"), 0);
  // The right person at a wrong node, then an unknown name at the right node.
  refusal(he, kFreeJoinDW, invitation("杜板凳", "42500"));
  refusal(he, kFreeJoinDW, invitation("无号客", "42450"));

  ASSERT_TRUE(he.ask(kFreeJoinDW, invitation("杜板凳", "42450"))->isSuc);
  const Ptr<PD_SD> form = he.pushes(kFreePD_SD_Flush)[0]->l_sd[0];
  EXPECT_EQ(form->wg1, "扁担横扫");
  // The talent has to sit in slot 1 and be the sole one in use.
  EXPECT_EQ(form->m_oTF_D->learn_d->m_oIdxDic.get("1"), "皮糙");
  EXPECT_EQ(form->m_oTF_D->learn_d->m_oIdxDic.count(), 1);
  refusal(he, kFreeJoinDW, invitation("杜板凳", "42450"));
}

TEST_F(Companions, AreTwoAtMostAndComeBackAsTheyLeft) {
  TestClient &he = play("甲"), &other = play("乙");
  win(he, "杜板凳", "42450");
  win(he, "温半帖", "42500");
  // The third has been won over as far as the first two haven't helped him: what stops him is the
  // full party.
  EXPECT_TRUE(refusal(he, kFreeJoinDW, invitation("燕不等", "42550")).has("满员"));
  refusal(other, kFreeLeftDW, R"({"n":"杜板凳"})");

  const Text second = R"({"n":"杜板凳","e":0,"num":2})";
  EXPECT_EQ(refusal(he, kFreeZZDW, second), "所需的金钱不足。");
  // Far more than any price here, so that the next two refusals come from the number itself:
  // negative, or past the companion's cap.
  seated(he, [](Seat& seat) { seat.give("铜钱", 1e9); });
  refusal(he, kFreeZZDW, R"({"n":"杜板凳","e":0,"num":-1})");
  EXPECT_TRUE(refusal(he, kFreeZZDW, R"({"n":"杜板凳","e":0,"num":9000})").has("瓶颈"));
  const double copper = countOf(he, "铜钱");
  ASSERT_TRUE(he.ask(kFreeZZDW, second)->isSuc);
  // Two steps of training cost 20000 copper, 10000 each. The refused requests before have cost
  // nothing.
  EXPECT_EQ(countOf(he, "铜钱"), copper - 20000);

  ASSERT_TRUE(he.ask(kFreeLeftDW, R"({"n":"杜板凳"})")->isSuc);
  refusal(he, kFreeZZDW, second);
  // A day away must not count as practice. The base request comes before the check so that growth
  // credited for that day would show in the number.
  pass(86400);
  win(he, "杜板凳", "42450");
  he.ask(kFreeGetPD_Base);
  // He comes back with his trained 142, while the same person starts at 120 with another player.
  // Progress belongs to the player's save and not to the person.
  EXPECT_EQ(saved(he, "杜板凳")->m_body, 142);
  win(other, "杜板凳", "42450");
  EXPECT_EQ(saved(other, "杜板凳")->m_body, 120);
}

TEST_F(Companions, GrowUpToThePlayersCap) {
  TestClient& he = play("甲");
  win(he, "杜板凳", "42450");
  pass(3600);
  const Ptr<PD_SD_B_One> hour = he.ask(kFreeGetPD_Base)->list_dw_sd[0];
  EXPECT_GT(hour->add_b, hour->add_x);
  EXPECT_GT(hour->add_x, 0);
  // Asking again with no time between must not pay the same hour twice.
  EXPECT_EQ(he.ask(kFreeGetPD_Base)->list_dw_sd[0]->b, hour->b);
  // Long enough to reach the cap, which is the player's and not the companion's own. The tolerance
  // is for floating-point sums.
  pass(200 * 86400);
  const double body = he.ask(kFreeGetPD_Base)->list_dw_sd[0]->b;
  seated(he, [&](Seat& seat) { EXPECT_NEAR(body, cultivation::capOf(seat.player()), 1e-6); });
}

TEST_F(Companions, TheMonkOffersEachChoiceOnce) {
  TestClient& he = play("甲");
  // There is nothing to reset yet, and the second name isn't one the monk offers.
  refusal(he, kTA_ResetTF);
  refusal(he, kTA_JianDingTF, R"({"n":"不死草根"})");
  // Each choice is refused a second time both at once and after a restart, so the mark must be in
  // the save.
  for (const char* choice : {R"({"n":"性格"})", R"({"n":"恶"})", R"({"n":"铜头"})"}) {
    EXPECT_TRUE(he.ask(kTA_JianDingTF, choice)->isSuc) << choice;
    refusal(he, kTA_JianDingTF, choice);
    restart();
    refusal(he, kTA_JianDingTF, choice);
  }
  // 恶 has been chosen above, which rules out 善 as well.
  refusal(he, kTA_JianDingTF, R"({"n":"善"})");
  ASSERT_TRUE(he.ask(kTA_ResetTF)->isSuc);
  // The reset must leave him with a temperament and not with an empty one.
  EXPECT_TRUE(he.pushes(kFreeFlushTF)[0]->tf_d->m_sTF_XG);
  // A task has brought him one that the monk doesn't offer.
  seated(he, [](Seat& seat) { itemUse::learnTalent(*seat.player().m_oTF_D->learn_d, "皮糙"); });
  // The reset opens the choice again, so 猴臂 can take the place of 铜头. Once it is made, 铜头 is
  // refused, and a second reset is refused too.
  ASSERT_TRUE(he.ask(kTA_JianDingTF, R"({"n":"猴臂"})")->isSuc);
  EXPECT_EQ(he.pushes(kFreeFlushTF)[0]->tf_d->learn_d->m_oIdxDic.count(), 2) << "both are in use";
  refusal(he, kTA_JianDingTF, R"({"n":"铜头"})");
  refusal(he, kTA_ResetTF);
}

TEST_F(Companions, StanceActionsNeedAStrangerAStanceAndPoints) {
  TestClient& he = play("甲");
  // Four points pay for one action of 3 and leave 1. The refusals before it must be free, or the
  // action would fail.
  seated(he, [](Seat& seat) { seat.player().setXDL(4); });
  refusal(he, kF_Rand_ZX_Action, act("示好", "42450"));
  EXPECT_EQ(refusal(he, kF_Rand_ZX_Action, act("拉拢")), "需立场值大于0才可进行此行动");
  setStance(he, 5);
  ASSERT_TRUE(he.ask(kF_Rand_ZX_Action, act("拉拢"))->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), 1);
  // The same person is refused because of the day, another one because the last point isn't
  // enough.
  EXPECT_TRUE(refusal(he, kF_Rand_ZX_Action, act("拉拢")).has("今天"));
  EXPECT_TRUE(refusal(he, kF_Rand_ZX_Action, act("拉拢", "42750")).has("行动力"));
}

TEST_F(Companions, AKillPaysWhatThePopupSaidAndALostFightNothing) {
  TestClient& he = play("甲");
  setStance(he, -5);
  Text promised;
  int entries = 0;
  seated(he, [&](Seat& seat) {
    seat.player().setXDL(30);
    seat.giveExperience(JJEnum::炼体, 2000);
    const auto terms =
        ZX_CS::getTerms(ManagePerson::GI()->getPDByName("钱串子"), ManageSave::GI()->SD);
    // The reward is noted before the action, as the popup would show it, and compared with the
    // goods after the fight.
    promised = terms->dic_reward["杀戮"][0]->n;
    entries = seat.player().getBagNum();
  });
  // This opponent wins. The bag must have as many entries as before, and nobody leaves the map.
  ASSERT_TRUE(he.ask(kF_Rand_ZX_Action, act("杀戮", "42950"))->isSuc);
  fightItOut(he);
  seated(he, [&](Seat& seat) { EXPECT_EQ(seat.player().getBagNum(), entries); });
  EXPECT_TRUE(he.pushes(kFreeFlushRunMCA).empty());

  const auto kill = he.ask(kF_Rand_ZX_Action, act("杀戮"));
  ASSERT_TRUE(kill->isSuc) << kill->tips.str();
  EXPECT_EQ(countOf(he, "行动力"), 27);
  fightItOut(he);
  const auto goods = he.pushes(kFreeFlushGoods4Game);
  ASSERT_EQ(goods.count(), 1);
  // The goods may carry a name of their own, so a match with the base name counts as well.
  EXPECT_TRUE(goods[0]->name == promised || goods[0]->baseN == promised) << promised.str();
  EXPECT_EQ(he.pushes(kFreeFlushRunMCA)[0]->mca_id, "钱串子");
  // The dead stay away: neither the restart nor two new days bring him back.
  restart(2 * 86400);
  EXPECT_EQ(refusal(he, kF_Rand_ZX_Action, act("威逼")), "此人已经不在这里了。");
}

TEST_F(Companions, TheMilderActionsCostAndPayWhatTheirPopupsSaid) {
  for (const Text action : {"示好", "拉拢", "威逼"}) {
    SCOPED_TRACE(action.str());
    // Fights need a negative stance and the peaceful actions a positive one.
    const bool isFight = ZX_CS::getZX_A(action)->is_battle;
    TestClient& he = play(action + "者");
    // Maps a reward's name to the place where it is kept. 邪恶值 is the stance with its sign turned,
    // so a fall from -5 to -8 reads as a gain of 3. For territory goods the first two characters
    // are cut off to get the resource's name.
    const auto amountOf = [&](const Text& name) {
      double amount = 0;
      seated(he, [&](Seat& seat) {
        if (name == "好友度") amount = ManageSave::GI()->getFriend("钱串子");
        else if (name == "正义值") amount = seat.player().m_uLiChang;
        else if (name == "邪恶值") amount = -seat.player().m_uLiChang;
        else if (name.startsWith("领地"))
          amount = abode::abodeOf(seat).res->GetOne4ResD(name.sub(2));
        else amount = seat.count(name);
      });
      return amount;
    };
    bool isPaid = false;
    // A peaceful action may fail and can be tried once a day, so the loop goes on until one
    // succeeds, for at most 60 days.
    for (int day = 0; day < 60 && !isPaid; ++day, pass(86400)) {
      // Stance, points and terms are renewed each day, because a reward may have moved the stance
      // and the terms are read for that day.
      setStance(he, isFight ? -5 : 5);
      Ptr<ZX_PD_Gen> terms;
      seated(he, [&](Seat& seat) {
        seat.player().setXDL(30);
        seat.giveExperience(JJEnum::炼体, 2000);
        terms = ZX_CS::getTerms(ManagePerson::GI()->getPDByName("钱串子"), ManageSave::GI()->SD);
      });
      Dic<Text, double> before = New;
      for (const Ptr<ZX_PD_RewardOne>& reward : terms->dic_reward[action]) {
        before.set(reward->n, amountOf(reward->n));
      }
      ASSERT_TRUE(he.ask(kF_Rand_ZX_Action, act(action))->isSuc);
      isPaid = isFight || he.pushes(kFreeFlushTextChat).find([&](const auto& toast) {
        return toast->text == action + "成功。";
      });
      // Checked before the fight is played out, since the price is due on the attempt, whether it
      // succeeds or not.
      EXPECT_EQ(amountOf("行动力"), 30 - terms->dic_cost[action][0]->num);
      if (isFight) fightItOut(he);
      for (const Ptr<ZX_PD_RewardOne>& reward : terms->dic_reward[action]) {
        const double gain = amountOf(reward->n) - before[reward->n];
        // On success a reward with rate 100 must arrive. One with a lower rate may stay away, but
        // if anything comes it has to be the full amount. After a failure every gain must be 0.
        const bool isDue = isPaid && (reward->rate == 100 || gain != 0);
        EXPECT_EQ(gain, isDue ? reward->num : 0) << reward->n.str();
      }
    }
    EXPECT_TRUE(isPaid);
  }
}

TEST_F(Companions, AMemberOfHisFactionJoinsUninvited) {
  TestClient& he = play("甲");
  // Without a node he is refused. The same request passes once he is listed in the player's
  // faction.
  refusal(he, kFreeJoinDW, R"({"n":"燕不等"})");
  seated(he, [](Seat& seat) {
    const Ptr<ShiLiData> faction = New;
    faction->AddPD("燕不等", "");
    seat.save().m_dicShiLiD.set(ManageSave::playerFaction(), faction);
  });
  EXPECT_TRUE(he.ask(kFreeJoinDW, R"({"n":"燕不等"})")->isSuc);
}

TEST_F(Companions, AnInvitedStrangerLeavesTheMapForTheTerritory) {
  TestClient& he = play("甲");
  Text node;
  for (int day = 0; day < 100 && !node; ++day, pass(86400)) {
    // `run_mca_id` stays empty until an invitation succeeds. A second try on the same day is
    // refused either way.
    node = he.ask(kF_Rand_ZX_Action, act("邀请"))->run_mca_id;
    refusal(he, kF_Rand_ZX_Action, act("邀请"));
  }
  EXPECT_EQ(node, "钱串子");
  // He is saved as one of the territory's people, and being off the map he can't be the target of
  // another action.
  EXPECT_EQ(saved(he, "钱串子")->e, PD_SD_E::PD_SL);
  refusal(he, kF_Rand_ZX_Action, act("示好"));
}

}  // namespace
}  // namespace server

#include <cstdlib>

#include "activities/rules/illusion.h"
#include "minigames/rules/da_ti_manage.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/illusion_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "persons/rules/manage_person.h"
#include "server/fighting.h"

namespace server {
namespace {

class IllusionRealmTest : public FightingTest {
 protected:
  static constexpr const char* kRealm = R"({"fb_id":"62"})";

  TestClient& enterRealm() {
    TestClient& he = play("甲");
    seated(he, [](Seat& seat) {
      seat.give("虚空石", 1);
      seat.player().setXingDongLi(30);
    });
    state_ = he.ask(kFreeFB_Enter, kRealm)->HJ_D;
    return he;
  }
  Text eventOf(const ExplorePosC_One_D& cell) const {
    return state_->fb_pos_d->getHJ_D(cell.pos[0], cell.pos[1])->type;
  }
  // The id of the first node with this event.
  int nodeOf(const Text& event) const {
    int node = 200;
    for (const auto& [id, cell] : state_->fb_pocC_D->data) {
      if (eventOf(*cell) == event) return node;
      ++node;
    }
    throw GameError("no such cell");
  }
  static Text about(int node, const Text& answer = "") {
    return R"({"f_id":")" + toText(node) + R"(","answer":")" + answer + R"("})";
  }
  static Text rightAnswerTo(const Text& id) { return DaTiManage::GI().getDByID(id)->Right; }

  Ptr<WS_HJ_D> state_;
};

TEST_F(IllusionRealmTest, EveryGridHasThreeWingsThatEndInAChamber) {
  TestClient& he = play("甲");
  refusal(he, kFreeFB_Enter, kRealm);
  refusal(he, kHJ_OpenBox, about(205));
  seated(he, [](Seat& seat) { seat.give("虚空石", 20); });
  for (int visit = 0; visit < 20; ++visit) {
    state_ = he.ask(kFreeFB_Enter, kRealm)->HJ_D;
    const auto cells = state_->fb_pocC_D->data.values();
    ASSERT_EQ(cells.count(), 16);
    for (const auto& cell : cells) {
      int neighbours = 0;
      for (const auto& other : cells) {
        neighbours +=
            std::abs(other->pos[0] - cell->pos[0]) + std::abs(other->pos[1] - cell->pos[1]) == 1;
      }
      EXPECT_EQ(neighbours, eventOf(*cell) == "入口" ? 3 : eventOf(*cell) == "密室" ? 1 : 2);
    }
    he.ask(kFreeFB_Left);
  }
  EXPECT_EQ(countOf(he, "虚空石"), 0);
}

TEST_F(IllusionRealmTest, AChestOpensOnceWhenItsWingIsSettled) {
  TestClient& he = enterRealm();
  const int chest = nodeOf("密室");
  refusal(he, kHJ_FQ, about(chest));
  refusal(he, kHJ_ShiZhiJ, about(chest));
  for (int node = 201; node < chest; ++node) {
    refusal(he, kHJ_OpenBox, about(chest));
    if (node == nodeOf("时间")) {
      EXPECT_TRUE(he.ask(kHJ_ShiZhiJ, about(node))->isSuc);
      refusal(he, kHJ_ShiZhiJ, about(node));
      continue;
    }
    for (int i = 0; i < 2; ++i) EXPECT_EQ(he.ask(kHJ_FQ, about(node))->to_id, toText(node));
    refusal(he, kHJ_DaTi, about(node));
  }
  EXPECT_EQ(countOf(he, "行动力"), 27);
  EXPECT_TRUE(he.ask(kHJ_OpenBox, about(chest))->isSuc);
  refusal(he, kHJ_OpenBox, about(chest));
  EXPECT_EQ(countOf(he, "定雷丹"), 1);
  EXPECT_EQ(he.ask(kFreeFS_GetPD)->fb_c->dicFB_Run.count(), 5);
}

TEST_F(IllusionRealmTest, AWrongOrLateAnswerCostsAPointAndChangesTheQuestion) {
  TestClient& he = enterRealm();
  const int quiz = nodeOf("答题");
  refusal(he, kHJ_DaTi_Answer, about(quiz));
  const Text first = he.ask(kHJ_DaTi, about(quiz))->dt_id;
  pass(5);
  EXPECT_EQ(he.ask(kHJ_DaTi, about(quiz))->t, 15);
  EXPECT_FALSE(he.ask(kHJ_DaTi_Answer, about(quiz, "不知道"))->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), 29);
  refusal(he, kHJ_DaTi_Answer, about(quiz, rightAnswerTo(first)));

  const Text second = he.ask(kHJ_DaTi, about(quiz))->dt_id;
  EXPECT_NE(second, first);
  pass(25);
  EXPECT_EQ(he.received.count(), 1) << "the client takes this point by itself";
  EXPECT_EQ(countOf(he, "行动力"), 28);
  refusal(he, kHJ_DaTi_Answer, about(quiz, rightAnswerTo(second)));

  // A new entry stops the countdown, and keeps the question.
  const Text third = he.ask(kHJ_DaTi, about(quiz))->dt_id;
  he.ask(kFreeFS_GetPD);
  pass(25);
  EXPECT_EQ(countOf(he, "行动力"), 28);
  EXPECT_EQ(he.ask(kHJ_DaTi, about(quiz))->dt_id, third);
  EXPECT_TRUE(he.ask(kHJ_DaTi_Answer, about(quiz, rightAnswerTo(third)))->isSuc);
  refusal(he, kHJ_DaTi_Answer, about(quiz, rightAnswerTo(third)));
  EXPECT_EQ(countOf(he, "灵石"), 4);
}

TEST_F(IllusionRealmTest, ASoulTakesHisPriceOnce) {
  TestClient& he = enterRealm();
  const int soul = nodeOf("运气"), price = state_->fb_pocC_D->data.at(soul - 200).value->yq_num;
  refusal(he, kHJ_GeiYu, about(soul));
  seated(he, [](Seat& seat) { seat.give("灵石", 100); });
  EXPECT_TRUE(he.ask(kHJ_GeiYu, about(soul))->isSuc);
  refusal(he, kHJ_GeiYu, about(soul));
  EXPECT_EQ(countOf(he, "灵石"), 100 - price);
  EXPECT_GE(countOf(he, "淬体丹") + countOf(he, "养气丹") + countOf(he, "一阶灵玉"), 1);
}

TEST_F(IllusionRealmTest, OpponentsGrowWithEveryFight) {
  TestClient& he = enterRealm();
  seated(he, [](Seat& seat) {
    seat.player().m_uBodyExp = 1000;
    seat.player().m_uPD_NowHP = 33;
  });
  const auto shadowsBody = [&] {
    double body = 0;
    seated(he, [&](Seat&) {
      body = ManagePerson::GI()->getPDByName("催你的影子", true, true)->m_uBodyExp;
    });
    return body;
  };
  EXPECT_EQ(shadowsBody(), 699);
  const Text node = toText(nodeOf("战斗"));
  const Text fight = R"({"f_id":")" + node + R"(","to_id":")" + node + R"(02"})";
  const auto reply = he.ask(kFreeFB_StartBattle, fight);
  ASSERT_TRUE(reply->isSuc);
  const auto rec = G_Fun::getObFromJosn<MB_RecData>(reply->recData);
  EXPECT_EQ(rec->m_aryRunRoleD[0]->hp, 33) << "a trial remembers wounds";
  fightItOut(he);
  seated(he, [](Seat& seat) { seat.player().m_uBodyExp = 1000; });
  EXPECT_NEAR(shadowsBody(), 751.425, 0.001);
  EXPECT_EQ(he.ask(kFreeFS_GetPD)->fb_c->hjD->fb_winT, 1);
}

TEST_F(IllusionRealmTest, ACellThatDoesNotFitTheGridIsLeftOut) {
  expectErrors(3);
  F_HuanJing::setHJ_D(G_Fun::getObFromJosn<WS_HJ_D>(R"({
    "fb_pos_d": {"dic": {"0": {"id": "0", "X0": "入口1", "X1": "没有", "X2": "战斗1"}}},
    "fb_pocC_D": {"data": {"1": {"id": "1", "name": "甲", "pos": [0, 0]},
                           "2": {"id": "2", "name": "乙", "pos": [1, 0]},
                           "3": {"id": "3", "name": "丙"},
                           "4": {"id": "4", "name": "丁", "pos": [2, 0]}}}})"));
  const Ptr<MC_Action_D> nodes = F_HuanJing::getHuanJingMCA();
  ASSERT_EQ(nodes->data.count(), 2);
  EXPECT_EQ(nodes->data["201"]->ft_id, "20100");
}

}  // namespace
}  // namespace server

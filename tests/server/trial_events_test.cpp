/*
 * Plays the quiz and the puzzle of walk 70 over client requests and checks that the nodes behind
 * them open only through the server's verdict. A test enters the walk, fetches the question or the
 * level, sends its answer with kF_Rand_MCA_End and then tries the node that run_id names. Refused
 * requests are mixed in on the same seat, so the order of the lines is part of what is tested.
 */
#include "minigames/rules/da_ti_manage.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/server_test.h"

namespace server {
namespace {

// The events of the daily walk: a quiz on its first map, a puzzle on its second.
class TrialEventsTest : public ServerTest {
 protected:
  static constexpr const char* kQuiz = R"({"from_mca":"702101"})";
  static constexpr const char* kPuzzle = R"({"from_mca":"702401"})";
  static constexpr const char *kRightNode = R"({"id":"702102"})",
                              *kWrongNode = R"({"id":"702103"})";

  TestClient& enterWalk() {
    TestClient& he = play("甲");
    seated(he, [](Seat& seat) { seat.player().setXingDongLi(3); });
    EXPECT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"70"})")->isSuc);
    return he;
  }
  static Text answering(const Text& answer) {
    return R"({"from_mca":"702101","type":"答题","answer":")" + answer + R"("})";
  }
  static Text moving(const Text& moves) {
    return R"({"from_mca":"702401","type":"天道","td_moves":")" + moves + R"("})";
  }
};

TEST_F(TrialEventsTest, OnlyTheVerdictOpensItsNodeAndOnlyOnce) {
  TestClient& he = enterWalk();
  // No question has been drawn yet, so there is nothing to judge. The next line is refused because
  // a quiz node hands out no puzzle.
  refusal(he, kF_Rand_MCA_End, answering("甲"));
  refusal(he, kF_Rand_GetTD, kQuiz);
  const Text question = he.ask(kF_Rand_GetDaTi, kQuiz)->dt_id;
  // Loading the player's state in between must not draw another question, or a player could reload
  // until an easy one came up.
  he.ask(kFreeFS_GetPD);
  EXPECT_EQ(he.ask(kF_Rand_GetDaTi, kQuiz)->dt_id, question);
  refusal(he, kFreeFB_RunOne, kRightNode);
  // Naming the unanswered quiz as the way to the node doesn't open it either.
  refusal(he, kFreeFB_RunOne, R"({"id":"702102","f_id":"702101"})");

  const Text right = DaTiManage::GI().getDByID(question)->Right;
  EXPECT_EQ(he.ask(kF_Rand_MCA_End, answering(right))->run_id, "702102");
  refusal(he, kFreeFB_RunOne, kWrongNode);
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, kRightNode)->isSuc);
  refusal(he, kFreeFB_RunOne, kRightNode);
  refusal(he, kF_Rand_GetDaTi, kQuiz);
  // A second payment for the refused repeat would raise this count.
  EXPECT_EQ(countOf(he, "灵石"), 4);
}

TEST_F(TrialEventsTest, AWrongAnswerIsNotJudgedAgain) {
  TestClient& he = enterWalk();
  const Text right = DaTiManage::GI().getDByID(he.ask(kF_Rand_GetDaTi, kQuiz)->dt_id)->Right;
  // The second pass sends the right answer, but the first verdict stands: result stays 0 and
  // run_id stays 702103.
  for (const Text& answer : {Text("不知道"), right}) {
    const auto verdict = he.ask(kF_Rand_MCA_End, answering(answer));
    EXPECT_EQ(verdict->result, 0);
    EXPECT_EQ(verdict->run_id, "702103");
  }
  refusal(he, kFreeFB_RunOne, kRightNode);

  // Who is asked again hasn't heard the verdict.
  he.ask(kF_Rand_GetDaTi, kQuiz);
  refusal(he, kFreeFB_RunOne, kWrongNode);
  // The answer read at the start still counts here, so asking again cleared the verdict but left
  // that answer valid.
  EXPECT_EQ(he.ask(kF_Rand_MCA_End, answering(right))->result, 1);
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, kRightNode)->isSuc);
}

TEST_F(TrialEventsTest, APuzzleStaysUntilARecordSolvesIt) {
  TestClient& he = enterWalk();
  // The puzzle is on the second map, out of reach until link 702001 is taken below.
  refusal(he, kF_Rand_GetTD, kPuzzle);
  ASSERT_TRUE(he.ask(kF_Rand_Enter_Left, R"({"a_id":"702001"})")->isSuc);
  const Text level = he.ask(kF_Rand_GetTD, kPuzzle)->td_rc->content;
  // Moves that don't solve the level bring no verdict, and the level stays the same after a
  // reload.
  refusal(he, kF_Rand_MCA_End, moving("udlr"));
  refusal(he, kFreeFB_RunOne, R"({"id":"702402"})");
  he.ask(kFreeFS_GetPD);
  EXPECT_EQ(he.ask(kF_Rand_GetTD, kPuzzle)->td_rc->content, level);
}

}  // namespace
}  // namespace server

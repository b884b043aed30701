
/*
 * Plays the weekly contests from the client's side: a player enters a list, asks for a match,
 * polls until the fight starts, and collects a prize once the week is over. Helpers send the
 * messages and expect success, while refusal() covers the requests that must fail. Time moves by
 * pass() and restart(), so the order of calls matters: an entry comes before a match, and a prize
 * is refused while its week still runs. Some tests also call the prize and tier rules directly, or
 * read stored rows inside transact().
 */
#include "battle/rules/fight.h"
#include "community/rules/contest_rules.h"
#include "net/protocol/abode_messages.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/state_messages.h"
#include "server/battle/versus.h"
#include "server/community/contest_lists.h"
#include "server/community/debate.h"
#include "server/sects/sects.h"
#include "server/server_test.h"

namespace server {
namespace {

using contestRules::kDebate;
using contestRules::kSectWar;

// Added to three attributes at once, which is enough for the tests to count on ten wins in ten
// fights.
constexpr int kUnbeatable = 100000;  // attribute points

class Contests : public ServerTest {
 protected:
  // The 100 stones cover the entry fee, which is 15 on list 3. The strength is added to what the
  // player already has, so the default of 0 leaves a fresh player's attributes as they are.
  TestClient& contestant(const Text& nick, int strength = 0) {
    TestClient& he = play(nick);
    seated(he, [&](Seat& seat) {
      seat.give("灵石", 100);
      for (const char* attribute : {"力量", "体质", "神识"})
        seat.player().JD_add(attribute, strength);
    });
    return he;
  }
  // Opens a second connection on the other port for the same account. The id is copied into the
  // client's state before admit(), so that the new connection comes in as the player and not as
  // somebody new.
  TestClient& onSummit(const TestClient& he) {
    TestClient& there = connect(Port::Other);
    there.state.account = he.id();
    there.admit();
    EXPECT_TRUE(there.ask(kFreeFS_GetPD)->isSuc);
    return there;
  }
  // Uses EXPECT because the function returns a value, which ASSERT does not allow. After a refusal
  // the test therefore goes on with the refused reply, and the message name and tips in the output
  // show where it began.
  template <class Ask, class Reply>
  static Ptr<Reply> done(TestClient& he, const Message<Ask, Reply>& message,
                         const Text& json = "{}") {
    const Ptr<Reply> reply = he.ask(message, json);
    EXPECT_TRUE(reply->isSuc) << nameOf(message.id) << ": " << reply->tips;
    return reply;
  }
  static Text ofType(const Text& type) { return R"({"type":")" + type + R"("})"; }
  // Asking is more than reading: the first request of a week also makes the list, with its
  // residents and their fights. In the sect war, sect 0 shows the sects themselves and a sect's id
  // shows its members.
  static Ptr<WS_FreePK_GetBiWuRankRC> list(TestClient& he, int idx, int page = 1, int sect = 0) {
    return done(he, kFreePK_GetBiWuRank,
                R"({"needMy":true,"idx":)" + toText(idx) + R"(,"page":)" + page + R"(,"zm_id":)" +
                    sect + "}");
  }
  // One whole fight against a resident.
  static void fightOnce(TestClient& he, const Text& type = "") {
    // The very first poll must report that the match is made, so this helper does not suit a
    // player who has to wait for another one.
    done(he, kFreePK_BiWuPiPai, ofType(type));
    EXPECT_TRUE(done(he, kFreePK_BiWuPiPaiTime)->isOver);
    // The push carries the whole recording as JSON, and the battle name inside it is the key by
    // which the client asks to watch.
    const Text record = he.pushes(kFreeHD_StartPK).first()->rec_data;
    WS_GetBattleStateC shown;
    shown.m_sRecName = G_Fun::getObFromJosn<MB_RecData>(record)->sRecBattleName;
    he.ask(kGetBattleState, shown);
    // An hour lets the fight end, so that calls in a row do not overlap.
    pass(kHour);
  }
};

TEST_F(Contests, PrizesOfThePlaces) {
  struct Case {
    int idx, contestants, rank, wins, stones, goods, points;
  };
  // The first row names Case because the element type is deduced from it; the bare braces after it
  // are converted. Place 30 among 10 contestants lies outside the list and still has a fixed
  // answer, 124 stones. On list 106 places 11 and 51 both bring 100 stones, but only the first of
  // them brings points.
  for (const Case& c : {Case{4, 30, 1, 3, 674, 3, 0},
                        {4, 30, 10, 0, 380, 1, 0},
                        {3, 30, 1, 0, 478, 0, 0},
                        {6, 30, 21, 9, 45, 0, 0},
                        {kDebate, 100, 1, 2, 497, 0, 0},
                        {kDebate, 10, 30, 0, 124, 0, 0},
                        {kDebate, 500, 400, 0, 26, 0, 0},
                        {101, 11, 1, 3, 322, 0, 20},
                        {106, 60, 11, 9, 100, 0, 5},
                        {106, 60, 51, 0, 100, 0, 0}}) {
    const contestRules::Prize prize = contestRules::prizeOf(c.idx, c.contestants, c.rank, c.wins);
    EXPECT_EQ(std::tuple(prize.stones, prize.goods, prize.points),
              std::tuple(c.stones, c.goods, c.points))
        << "place " << c.rank << " of " << c.idx;
  }
}

TEST_F(Contests, EntriesAreCheckedAndCostNothingWhenRefused) {
  TestClient& he = play("甲");
  EXPECT_EQ(refusal(he, kFreePK_BiWuBaoMing, R"({"idx":3})"), "灵石不足。");
  seated(he, [](Seat& seat) { seat.give("灵石", 50); });
  EXPECT_EQ(refusal(he, kFreePK_BiWuBaoMing, R"({"idx":4})"), "你应当报名金丹期的比武。");
  // An index counts only together with its type. The debate, for example, is entered with -1 and
  // its own type, so -1 alone is refused, and list 3 does not accept the debate's type.
  for (const char* forged : {R"({"idx":-1})", R"({"idx":3,"type":"论道"})", R"({"idx":7})",
                             R"({"idx":100,"type":"宗门"})", R"({"idx":101,"type":"跨服战"})"}) {
    refusal(he, kFreePK_BiWuBaoMing, forged);
  }
  // Neither a match nor a poll is possible before an entry.
  refusal(he, kFreePK_BiWuPiPai);
  refusal(he, kFreePK_BiWuPiPaiTime);
  done(he, kFreePK_BiWuBaoMing, R"({"idx":3})");
  // A fresh player has no stones, so 50 - 35 = 15 is one fee: the six refusals since the gift have
  // taken nothing.
  EXPECT_EQ(countOf(he, "灵石"), 35);
  // The tiers begin at 10, 19 and 28, nine stages apart. Tier 6 is the last one, so 50 still gives
  // 6.
  for (const auto& [cap, tier] : {std::pair(9, 3), {10, 4}, {19, 5}, {28, 6}, {50, 6}}) {
    M_PData person;
    person.m_uJJ_Idx = cap;
    EXPECT_EQ(contestRules::tierOf(person), tier) << cap;
  }
  // Stage 10 belongs to list 4, so the tier no longer stands in the way. What remains is the rule
  // of one entry a week, which holds across the lists.
  seated(he, [](Seat& seat) { seat.player().m_uJJ_Idx = 10; });
  EXPECT_EQ(refusal(he, kFreePK_BiWuBaoMing, R"({"idx":4})"), "本周你已经报过名了。");
}

TEST_F(Contests, ResidentsFightTheirTenAndEveryFightReplaysToItsWinner) {
  TestClient& he = play("甲");
  for (const auto& [idx, count] : {std::pair(5, 20), {kDebate, 20}, {106, 10}, {kSectWar, 3}}) {
    SCOPED_TRACE(idx);
    EXPECT_EQ(list(he, idx)->sum, count);
    // The index goes in through an initialiser because a structured binding cannot be captured by
    // name before C++20. Inside the lambda the name hides the helper list().
    transact([list = idx] {
      for (const contests::Entry& entry : contests::ranked(thisWeek(), list)) {
        EXPECT_EQ(entry.fights(), 10);
      }
    });
  }
  transact([] {
    for (const Row& row : sql("SELECT replay, is_left_win FROM contest_fights")) {
      const Ptr<MB_RecData> replay = versus::keptReplay(row.integer(0));
      // The recording is set back to its start and fought again by the rules. It must end with the
      // stored winner, or players would watch a fight that contradicts the ranking. ASSERT leaves
      // only the lambda here.
      replay->rewind();
      Fight again(replay, 0);
      again.finish();
      ASSERT_EQ(again.record().isLeftWin, bool(row.integer(1))) << row.integer(0);
    }
  });
}

// Two players on the same list are paired when both are waiting, and polling is what keeps a
// player waiting.
TEST_F(Contests, WaitingPlayersMeetUnlessOneHasStoppedPolling) {
  TestClient &he = contestant("甲", kUnbeatable), &she = contestant("乙");
  for (TestClient* one : {&he, &she}) done(*one, kFreePK_BiWuBaoMing, R"({"idx":3})");
  done(he, kFreePK_BiWuPiPai);
  EXPECT_FALSE(done(he, kFreePK_BiWuPiPaiTime, R"({"isInit":true})")->isOver);
  // Sixteen seconds without a poll end his wait. She is therefore not paired with him, and his own
  // next poll is refused until he asks for a match again.
  pass(16);
  done(she, kFreePK_BiWuPiPai);
  EXPECT_FALSE(isFighting(she));
  refusal(he, kFreePK_BiWuPiPaiTime);

  // She is still waiting, so his new request starts the fight at once: he gets the push, and she
  // learns of it by her next poll.
  done(he, kFreePK_BiWuPiPai);
  EXPECT_EQ(he.pushes(kFreeHD_StartPK).count(), 1);
  EXPECT_TRUE(done(she, kFreePK_BiWuPiPaiTime)->isOver);
  refusal(he, kFreePK_BiWuPiPai);
  // The fight outlives a restart of the server, and an hour later his win is counted.
  restart(kHour);
  EXPECT_EQ(list(he, 3)->winT, 1);
  // Page 9 does not exist for a single fight, and the reply falls back to page 1. The fights are
  // asked for by her id: he stands on the right, and the left side has lost.
  const auto fought = done(he, kFreePK_GetBiWuZJ, R"({"page":9,"id":)" + toText(she.id()) + "}");
  ASSERT_EQ(fought->listMsg.count(), 1);
  EXPECT_EQ(
      std::tuple(fought->idx, fought->page, fought->listMsg[0]->r_name, fought->listMsg[0]->l_win),
      std::tuple(3, 1, Text("甲"), false));
}

TEST_F(Contests, DisciplesShieldTheDaysFirstFight) {
  TestClient& he = contestant("甲");
  done(he, kSLM_JT_ZhaoShou, R"({"num":10})");
  done(he, kFreePK_BiWuBaoMing, R"({"idx":3})");
  // The loop value is the number of reports expected: one push after the first fight and none
  // after the second, an hour later.
  for (const int reports : {1, 0}) {
    fightOnce(he);
    EXPECT_EQ(he.pushes(kSLM_JT_ShowZS_Win).count(), reports);
  }
}

TEST_F(Contests, TenFightsThenTheRowIsPaidOnceAlsoThreeWeeksLater) {
  TestClient &he = contestant("甲", kUnbeatable), &idle = contestant("乙");
  for (TestClient* one : {&he, &idle}) {
    // Stage 18 is the last one of tier 4, as tier 5 begins at 19.
    seated(*one, [](Seat& seat) { seat.player().m_uJJ_Idx = 18; });
    done(*one, kFreePK_BiWuBaoMing, R"({"idx":4})");
  }
  for (int i = 0; i < 10; ++i) fightOnce(he);
  // Ten fights are the limit, so an eleventh match is refused. The prize is refused too, since the
  // week is not over.
  refusal(he, kFreePK_BiWuPiPai);
  refusal(he, kFreePK_GetBiWuJiangLi);
  const auto shown = list(he, 4);
  // Twenty residents and the two players.
  EXPECT_EQ(shown->sum, 22);
  EXPECT_EQ(shown->winT, 10);
  for (const Ptr<BiWuRankMsg>& row : shown->listMsg) EXPECT_EQ(row->winT + row->lostT, 10);
  // Worked out from the figures shown before the week ends, to be compared with what is really
  // paid later.
  const contestRules::Prize prize = contestRules::prizeOf(4, shown->sum, shown->rank, shown->winT);

  // After 28 days three whole weeks lie between the contest and now. The unpaid row has to survive
  // both the restart and the clearing of old lists.
  restart(28 * kDay);
  EXPECT_EQ(list(he, 101)->BiWuNum, 5) << "opening a list forgets the old ones";
  const Text system = R"({"m_oE":5})";
  // Four Mondays have gone by, yet there is a single message. The player who never fought gets
  // none.
  EXPECT_EQ(he.ask(kFreeGetChatList, system)->list_h.count(), 1) << "he is told on one Monday";
  EXPECT_TRUE(idle.ask(kFreeGetChatList, system)->list_h.empty());
  const double before = countOf(he, "灵石");
  done(he, kFreePK_GetBiWuJiangLi);
  EXPECT_EQ(countOf(he, "灵石"), before + prize.stones);
  EXPECT_EQ(countOf(he, "虚空石"), prize.goods);
  // Without this check the line above would also hold for a prize of no goods at all.
  EXPECT_GT(prize.goods, 0);
  // The first claim used up the row, and an entry without fights has nothing to claim.
  refusal(he, kFreePK_GetBiWuJiangLi);
  refusal(idle, kFreePK_GetBiWuJiangLi);
}

// Making it takes hundreds of milliseconds, and the server has one thread.
TEST_F(Contests, ARefusalKeepsTheListThatItHasMade) {
  TestClient& he = contestant("甲");
  const Text unknownSect = R"({"idx":100,"zm_id":99})";
  EXPECT_EQ(he.ask(kFreePK_GetBiWuRank, unknownSect)->tips, "该宗门本周没有报名。");
  // The refused request was the first to ask for a list, so these rows exist only if the making of
  // it was stored in spite of the refusal.
  EXPECT_TRUE(sqlRow("SELECT 1 FROM contest_fights"));
}

// Here the sect is the contestant: its head enters it once, its members fight under that entry,
// and the sect's stones are divided by the wins of each member.
TEST_F(Contests, TheSectWarIsSharedByWinsAndFoughtForOneSect) {
  TestClient &he = contestant("甲", kUnbeatable), &she = contestant("乙", kUnbeatable);
  refusal(he, kFreePK_BiWuBaoMing4ZM);
  // Given beforehand so that founding the sect below succeeds.
  seated(he, [](Seat& seat) {
    seat.player().m_uJJ_Idx = 18;
    seat.player().m_uXiuZhenExp = 100000;
    seat.give("灵石", 1000);
  });
  done(he, kZM_Create, R"({"name":"打伞派"})");
  int sect = 0;
  transact([&] { sect = sects::sectOf(Account(he.id())); });
  done(she, kZM_Join, R"({"zm_id":)" + toText(sect) + "}");
  EXPECT_EQ(refusal(she, kFreePK_BiWuBaoMing4ZM), "只有宗主或副宗主可以报名。");
  EXPECT_EQ(refusal(she, kFreePK_BiWuPiPai, ofType("宗门")), "你的宗门本周还没有报名。");
  done(he, kFreePK_BiWuBaoMing4ZM);
  refusal(he, kFreePK_BiWuBaoMing4ZM);

  // She starts waiting just before his first request, with no time passing in between. That is the
  // moment when two players would be paired if they did not belong to one sect.
  done(she, kFreePK_BiWuPiPai, ofType("宗门"));
  for (int i = 0; i < 3; ++i) fightOnce(he, "宗门");
  EXPECT_EQ(list(he, kSectWar, 1, sect)->listMsg[1]->winT, 0) << "members never meet";
  fightOnce(she, "宗门");
  // The four wins share 1200 stones, 300 for each win: his three make 900 and her one makes 300.
  // The new sect is fourth, behind the three resident ones.
  const auto all = list(he, kSectWar), members = list(he, kSectWar, 1, sect);
  EXPECT_EQ(std::tuple(all->listMsg[3]->zm_id, all->listMsg[3]->zm_pd_ls), std::tuple(sect, 1200));
  EXPECT_EQ(members->listMsg[0]->zm_pd_ls, 900);
  EXPECT_EQ(members->listMsg[1]->zm_pd_ls, 300);

  // Changing sects gives no second start in the same week, but the 300 stones earned for the old
  // sect are still paid after it ends.
  done(she, kZM_Leave, R"({"id":)" + toText(she.id()) + "}");
  done(she, kZM_Join, R"({"zm_id":1})");
  EXPECT_EQ(refusal(she, kFreePK_BiWuPiPai, ofType("宗门")), "本周你已经替别的宗门出战过了。");
  pass(7 * kDay);
  const double before = countOf(she, "灵石");
  done(she, kFreePK_GetBiWuJiangLi);
  EXPECT_EQ(countOf(she, "灵石"), before + 300);
}

TEST_F(Contests, TheSummitPaysPointsAndATitleForSevenDays) {
  TestClient& home = contestant("甲", kUnbeatable);
  // Twenty entries pass and the next one is refused.
  for (int i = 0; i < 20; ++i) done(home, kXK_Enter);
  refusal(home, kXK_Enter);
  TestClient& he = onSummit(home);
  EXPECT_EQ(done(he, kXK_GetDaoLing)->idx, 0);
  const Text entry = R"({"idx":101,"type":"跨服战"})";
  EXPECT_EQ(refusal(he, kFreePK_BiWuBaoMing, entry), "你还太年轻了，无法参与比试。");
  // Eighteen hours make 1.5 years, so a year lasts twelve hours. At that age list 101 is open to
  // him, while 102 and the lists of the home server are refused.
  pass(18 * kHour);
  const auto age = done(he, kXK_GetDaoLing);
  EXPECT_EQ(std::pair(age->idx, age->year), std::pair(101, 1.5f));
  refusal(he, kFreePK_BiWuBaoMing, R"({"idx":102,"type":"跨服战"})");
  refusal(he, kFreePK_BiWuBaoMing, R"({"idx":3})");
  const Text fixedGear = "虚空之巅中无法改变技能和装备。";
  EXPECT_EQ(refusal(he, kFreeSetWG, R"({"n":"基础内功","idx":10})"), fixedGear);
  const Text wear = R"({"n":"青钢剑","num":1,"_type":)" + toText(int(SWBPOneClickType::装备)) + "}";
  // This reply is expected to carry the text in its tag, so it is read directly instead of through
  // refusal().
  EXPECT_EQ(he.ask(kFreeUseGoods, wear)->tag, fixedGear);
  done(he, kFreePK_BiWuBaoMing, entry);
  for (int i = 0; i < 10; ++i) fightOnce(he, "跨服战");
  const int place = list(he, 101)->rank;
  // Equal wins are ranked by the time of entry, so a resident may stand before him. The points and
  // the title below depend on the place, hence ASSERT.
  ASSERT_LE(place, 2) << "an unbeaten resident has entered earlier";

  pass(7 * kDay);
  done(he, kFreePK_GetBiWuJiangLi);
  const int points = place == 1 ? 20 : 15;
  EXPECT_EQ(done(he, kXK_GetScore, R"({"idx":"101"})")->score, points);
  EXPECT_EQ(done(he, kXK_GetScore, R"({"idx":"102"})")->score, 0);
  // The sword costs 15 points, so both 20 and 15 pay for one, but neither pays for two. A negative
  // number must not turn a purchase into income.
  for (const char* forged : {R"({"name":"天元剑法","num":2})", R"({"name":"天元剑法","num":-1})",
                             R"({"name":"燎原帖","num":1})", R"({"name":"灵石","num":1})"}) {
    refusal(he, kXK_Buy4Score, forged);
  }
  EXPECT_EQ(done(he, kXK_Buy4Score, R"({"name":"天元剑法","num":1})")->score, points - 15);
  EXPECT_EQ(countOf(he, "天元剑法"), 1);

  const Text title = place == 1 ? "后来居上" : "新秀No.2";
  refusal(he, kFreeChangeCH, R"({"s":"三界头一号"})");
  done(he, kFreeChangeCH, R"({"s":")" + title + R"("})");
  EXPECT_EQ(he.pushes(kFreeFlushCH).first()->ch_d->m_sNow, title);
  // The title runs out by itself: a push without any request clears the one he wears and leaves
  // only the one he had before.
  pass(7 * kDay);
  const Ptr<PD_ChengHao_D> left = he.pushes(kFreeFlushCH).last()->ch_d;
  EXPECT_FALSE(left->m_sNow);
  EXPECT_EQ(join(left->m_oDic.keys(), " "), "新来的");
}

// The debate uses a team of its own. Its points, arts and tactics are changed by the usual
// messages marked with the debate's type, and the real player must come out unchanged.
TEST_F(Contests, DebatersAreAlikeForAllAndLeaveThePlayerAsHeWas) {
  TestClient &he = contestant("甲"), &strong = contestant("乙", kUnbeatable);
  seated(strong, [](Seat& seat) { seat.player().m_uBodyExp = 400000; });
  // Turns the saved player into JSON, so that one comparison covers all of his stored fields.
  const auto person = [&] {
    Text json;
    seated(he, [&](Seat& seat) { json = G_Fun::getObToJosn(seat.save().m_oPlayer); });
    return json;
  };
  const auto power = [](const TestClient& one) {
    int sum = 0;
    transact([&] { sum = versus::powerOf(debate::teamOf(Account(one.id()))); });
    return sum;
  };
  const Text before = person();
  EXPECT_EQ(power(he), power(strong));

  // Exactly one message may arrive, so the change must not push the player's own state along with
  // the reply. The lambda is generic because each message has its own type.
  const auto change = [&](const auto& message, const char* json) {
    done(he, message, json);
    EXPECT_EQ(he.received.count(), 1) << json;
  };
  change(kFreeJiaDian, R"({"tag":"甲","dicAdd":{"力量":12},"state_type":"论道"})");
  change(kFreeSetWG, R"({"pd_n":"甲","n":"推山磨","idx":1,"state_type":"论道"})");
  change(kFreeSetWG, R"({"pd_n":"书童·子曰","n":"坐忘经","idx":11,"state_type":"论道"})");
  change(kFreeChangeTF, R"({"pd_name":"甲","tf_name":"连斩","to_idx":"2","type":"论道"})");
  // Kept out of change() because this request does push something. The prefix in the key keeps the
  // debate's tactics apart from the player's own.
  done(he, kMI_SetB_AI, R"({"pd_name":"甲","key":"优先技能1","value":"推山磨","type":"论道"})");
  EXPECT_EQ(join(he.pushes(kFreeFlushB_AI).first()->ai->dicAI.keys(), " "), "论道_甲");
  // The 12 points were all there were, so one more is refused, as is a person who is not in his
  // team.
  refusal(he, kFreeJiaDian, R"({"tag":"甲","dicAdd":{"体质":1},"state_type":"论道"})");
  refusal(he, kFreeJiaDian, R"({"tag":"乙","dicAdd":{"体质":1},"state_type":"论道"})");
  refusal(he, kFreeSetWG, R"({"pd_n":"甲","n":"天元剑法","state_type":"论道"})");
  refusal(he, kLD_PD_One, R"({"idx":4})");
  EXPECT_EQ(person(), before);

  restart();
  const auto lineUp = done(he, kLD_PD_List)->list;
  EXPECT_TRUE(lineUp[0]->is_full_jd && !lineUp[1]->is_full_jd);
  EXPECT_EQ(done(he, kLD_PD_One, R"({"idx":1})")->m_oPD->m_sWaiGong2, "推山磨");
  EXPECT_GT(power(he), power(strong));
  transact([&] {
    // In the team the tactics are found under the plain name, without the prefix they are stored
    // with.
    EXPECT_EQ(debate::teamOf(Account(he.id())).rules->dicAI["甲"]->idx_gf_AI[0], "推山磨");
  });
  done(he, kLD_PD_ResetJD, R"({"n":"甲"})");
  EXPECT_FALSE(done(he, kLD_PD_List)->list[0]->is_full_jd);

  done(he, kFreePK_BiWuBaoMing, R"({"idx":-1,"type":"论道"})");
  fightOnce(he, "论道");
  EXPECT_EQ(list(he, kDebate)->winT, 1) << "the weakest resident can be beaten";
}

}  // namespace
}  // namespace server

/*
 * Fights bouts between players and residents and checks ranks, points, stones and replays
 * afterwards. A request starts the fight, the record reaches the client as a push or a reply, join
 * makes the client show it, and fightItOut moves the clock until it is over and its result counts.
 * rig sets a shared switch that a beforeFight hook reads, so a test can fix the winner before the
 * fight is set up. Some tests restart the server midway to show that lists, running fights and
 * places are kept.
 */
#include "server/battle/versus.h"

#include <map>
#include <set>

#include "base/type_of.h"
#include "battle/rules/fight.h"
#include "core/compress.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/duel_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/ranking_messages.h"
#include "server/persons/residents.h"
#include "server/server_test.h"
#include "trade/rules/ed_cs.h"

namespace server {
namespace {

class Versus : public ServerTest {
 protected:
  // Ten stones and ten action points cover the fees in these tests, and later counts are measured
  // against them. The experience sets both tracks and so the strength by which he is ranked.
  TestClient& player(const Text& nick, double experience = 0) {
    TestClient& client = play(nick);
    seated(client, [&](Seat& seat) {
      seat.give("灵石", 10);
      seat.player().setXDL(10);
      seat.player().m_uBodyExp = seat.player().m_uXiuZhenExp = experience;
    });
    return client;
  }

  // The fight that his last request has started, which his client then shows.
  static Ptr<MB_RecData> joinPushedFight(TestClient& client) {
    const auto pushes = client.pushes(kFreeHD_StartPK);
    // Exactly one push is expected. None means that the fight didn't start, and two would leave
    // open which one to join.
    if (pushes.count() != 1) throw GameError("no fight was pushed");
    return join(client, G_Fun::getObFromJosn<MB_RecData>(pushes[0]->rec_data));
  }
  static Ptr<MB_RecData> join(TestClient& client, const Ptr<MB_RecData>& rec) {
    WS_GetBattleStateC ask;
    ask.m_sRecName = rec->sRecBattleName;
    client.ask(kGetBattleState, ask);
    return rec;
  }
  // Every turn runs out, and falls to the battle rules.
  static void fightItOut() { pass(45 * kMinute); }
  // Makes the left side of every fight from now on win, or lose.
  static void rig(bool leftWins) { rigged = leftWins; }
  // The switch is static and would otherwise decide the fights of the next test too.
  void TearDown() override {
    rigged.reset();
    ServerTest::TearDown();
  }

  static int points(TestClient& client) { return client.ask(kFreeHD_TZ_ScoreInfo)->score; }
  static int rankOf(int account) {
    int rank = 0;
    transact([&] { rank = versus::powerRankOf(account); });
    return rank;
  }

  // A chat line and its appointment have different numbers: id is asked for to get the replay,
  // duel is sent to accept.
  struct DuelLine {
    int id, duel, sender;
    bool isFought;
  };
  static std::vector<DuelLine> duelLines(TestClient& client) {
    WS_FreeGetChatListC ask;
    ask.m_oE = ChatMode::YueZhan;
    const auto reply = client.ask(kFreeGetChatList, ask);
    std::vector<DuelLine> lines;
    for (const auto& line : reply->list_h) {
      // The appointment is packed as JSON inside the line's text, while listBattleEnd is keyed by
      // the chat line and not by the appointment.
      lines.push_back({line->c_id, G_Fun::getObFromJosn<ChatRC_One4YueZhan>(line->c)->id,
                       line->pd_id, reply->listBattleEnd.has(line->c_id)});
    }
    return lines;
  }
  static Text accepting(int duel) { return R"({"pk_type":1,"pk_id":)" + toText(duel) + "}"; }
  static Text withId(const char* field, int id) { return Text("{\"") + field + "\":" + id + "}"; }

 public:
  // Public because the hook below reads it from outside the class. Empty means that fights run by
  // their own strength.
  static inline std::optional<bool> rigged;
};

const Feature kRiggedBouts("rigged bouts", [] {
  // Stays installed for all tests in the program and does nothing while the switch is empty. It
  // must be set before the fight starts, since a fight under way isn't changed any more.
  hooks::beforeFight.add([](fights::Setup& setup) {
    if (!Versus::rigged) return;
    for (const auto& d : (*Versus::rigged ? setup.left : setup.right).fighters) {
      // The whole side gets the same huge health and attack, so companions can't tip the outcome.
      d->hp = d->max_hp = d->body_atk = d->mofa_atk = 50'000'000;
    }
  });
});

bool replaysToItsWinner(const Ptr<MB_RecData>& replay) {
  // The stored result is turned round before the fight is run again. If it said true, it now says
  // false, and only a replay that really works out the winner gets back to true. The caller's
  // record is changed by this, so pass one that isn't needed afterwards.
  const bool isLeftWin = std::exchange(replay->isLeftWin, !replay->isLeftWin);
  Fight again(replay, 0);
  again.finish();
  return again.record().isLeftWin == isLeftWin;
}

TEST_F(Versus, SparsFiveTimesADayWithHisEqualsAndPaysForWins) {
  TestClient& he = player("青禾", 20000);
  for (int bout = 1; bout <= 5; ++bout) {
    rig(bout != 2);
    seated(he, [](Seat& seat) { seat.player().setXDL(40); });  // so that none grows meanwhile
    ASSERT_TRUE(he.ask(kFreeHD_PK)->isSuc);
    const auto rec = joinPushedFight(he);
    EXPECT_EQ(rec->m_oRecType, MB_RecTypeE::QC_PK);
    // A bout costs 0.6 of the 40 points.
    EXPECT_DOUBLE_EQ(countOf(he, "行动力"), 39.4);
    int partner = 0;
    transact([&] { partner = Account::named(rec->m_aryRunRoleD[1]->name)->id(); });
    // Equals are those at most three ranks away, above or below.
    EXPECT_LE(std::abs(rankOf(partner) - rankOf(he.id())), 3);
    if (bout == 1) {
      EXPECT_EQ(refusal(he, kFreeHD_PK), "战斗还没有结束。");
    }
    fightItOut();
    EXPECT_EQ(he.ask(kFreeHD_GetZDL_Rank)->rank_times, 5 - bout);
  }
  // Bout 2 was rigged to be lost and the other four to be won, at one point each.
  EXPECT_EQ(points(he), 4);
  EXPECT_EQ(refusal(he, kFreeHD_PK), "今日切磋次数已用完。");
  seated(he, [](Seat& seat) { EXPECT_EQ(seat.player().m_uPD_NowHP, -1) << "nobody is wounded"; });
  pass(kDay);
  he.ask(kFreeHD_GetZDL_Rank);
  // The new day gives new bouts, so only the points are short now: 0.5 against 0.6.
  seated(he, [](Seat& seat) { seat.player().setXDL(0.5); });
  EXPECT_EQ(refusal(he, kFreeHD_PK), "行动力不足，需要0.6点。");
}

TEST_F(Versus, ChallengesOneOfThreeAboveHimOnceADay) {
  TestClient& he = player("青禾", 20000);
  // The list hasn't been drawn yet, so nobody can be on it.
  EXPECT_EQ(refusal(he, kFreeHD_TiaoZhan, withId("id", 1)), "此人不在你今天的挑战名单上。");
  const auto list = he.ask(kFreeHD_TiaoZhan_List)->list;
  ASSERT_EQ(list.count(), 3);
  for (const auto& one : list) {
    EXPECT_LT(rankOf(one->pd_id), rankOf(he.id()));
    // A smaller rank is a better one. For a player at rank 20 the three come from ranks 15 to 19.
    EXPECT_GE(rankOf(one->pd_id), rankOf(he.id()) - 5);
  }
  // The list is stored, so a restart must not draw three others.
  restart();
  EXPECT_EQ(G_Fun::getObToJosn(he.ask(kFreeHD_TiaoZhan_List)->list), G_Fun::getObToJosn(list));
  refusal(he, kFreeHD_TiaoZhan, withId("id", he.id()));

  rig(true);
  ASSERT_TRUE(he.ask(kFreeHD_TiaoZhan, withId("id", list[1]->pd_id))->isSuc);
  EXPECT_EQ(joinPushedFight(he)->m_aryRunRoleD[1]->name, list[1]->name);
  // The restart falls into the running fight, which must still end and pay its five points.
  restart();
  fightItOut();
  EXPECT_EQ(points(he), 5);
  EXPECT_EQ(refusal(he, kFreeHD_TiaoZhan, withId("id", list[0]->pd_id)),
            "今天已经挑战过了，零点以后再来。");

  // After six weeks the list reaches higher: at rank 20 the opponents now stand at 13 or better.
  // The old list is void, so its first name is refused.
  pass(6 * 7 * kDay);
  he.ask(kFreeHD_GetZDL_Rank);
  refusal(he, kFreeHD_TiaoZhan, withId("id", list[0]->pd_id));
  const auto later = he.ask(kFreeHD_TiaoZhan_List)->list;
  for (const auto& one : later) {
    EXPECT_LT(rankOf(one->pd_id), rankOf(he.id()) - 6);
  }
}

TEST_F(Versus, SellsForPointsWhatTheShopLists) {
  TestClient& he = player("青禾");
  rig(true);
  // Two days with one won challenge each make 2 * 5 = 10 points.
  for (int day = 0; day < 2; ++day) {
    he.ask(kFreeHD_TiaoZhan, withId("id", he.ask(kFreeHD_TiaoZhan_List)->list[0]->pd_id));
    joinPushedFight(he);
    pass(kDay);
  }
  ASSERT_EQ(points(he), 10);
  // The knife costs 9. Two would cost 18, a negative count would pay him, the largest int would
  // overflow a 32-bit price, a missing count buys nothing, and stones aren't for sale here.
  for (const char* ask : {R"({"name":"裁纸刀","num":2})", R"({"name":"裁纸刀","num":-1})",
                          R"({"name":"裁纸刀","num":2147483647})", R"({"name":"裁纸刀"})",
                          R"({"name":"灵石","num":1})"}) {
    refusal(he, kFreeHD_TZ_Buy, ask);
  }
  EXPECT_EQ(he.ask(kFreeHD_TZ_Buy, R"({"name":"裁纸刀","num":1})")->score, 1);
  EXPECT_EQ(countOf(he, "裁纸刀"), 1);

  std::map<int, int> artsAt;
  int talents = 0;
  for (const auto& [type, offers] : ED_CS::getTZ_ScoreList()) {
    // Talents are counted together and all other offers by price; a talent makes no entry in
    // artsAt, because only the chosen branch is evaluated.
    for (const auto& offer : offers) ++(type == "天赋" ? talents : artsAt[offer->score]);
  }
  EXPECT_GE(talents, 4);
  for (const int price : {9, 15, 27, 18, 36, 60}) EXPECT_GE(artsAt[price], 2) << price;
}

TEST_F(Versus, OfTwoWhoAcceptADuelOneFightsAndTheOtherPaysNothing) {
  TestClient &host = player("青禾"), &quick = player("白石"), &slow = player("墨竹");
  EXPECT_EQ(host.ask(kFreeHD_YueZhan)->wait_t, 600);
  EXPECT_TRUE(host.ask(kFreeHD_PK, R"({"pk_type":1,"isCreate":true})")->isSuc);
  refusal(host, kFreeHD_YueZhan);
  pass(10);
  // The appointment waits 600 seconds, of which ten are gone.
  EXPECT_EQ(host.ask(kFreeHD_YueZhan_State)->wait_t, 590);
  const DuelLine line = duelLines(quick).front();
  ASSERT_EQ(line.sender, host.id());
  EXPECT_EQ(refusal(host, kFreeHD_PK, accepting(line.duel)), "你不能挑战自己。");

  ASSERT_TRUE(quick.ask(kFreeHD_PK, accepting(line.duel))->isSuc);
  const auto rec = joinPushedFight(quick);
  joinPushedFight(host);
  // The host stands on the left and the guest on the right, whoever sent the last request.
  EXPECT_EQ(rec->L_ID, host.id());
  EXPECT_EQ(rec->r_ID, quick.id());
  for (const auto& d : rec->m_aryRunRoleD) EXPECT_TRUE(d->m_bIsPlayerC);
  EXPECT_EQ(refusal(slow, kFreeHD_PK, accepting(line.duel)), "该约战已经结束。");
  EXPECT_FALSE(duelLines(slow).front().isFought);
  // A replay can be had only after the fight has ended, and listBattleEnd then names its chat
  // line.
  refusal(slow, kFreePK_GetBiWuZJ_Rec, withId("yz_id", line.id));

  restart(5);
  // After the restart the running fight is handed back under its old name.
  EXPECT_EQ(quick.ask(kFreeFS_GetPD)->rec_data->sRecBattleName, rec->sRecBattleName);
  fightItOut();
  EXPECT_TRUE(duelLines(slow).front().isFought);
  // Each of the two has paid one stone of ten.
  EXPECT_EQ(countOf(host, "灵石"), 9);
  EXPECT_EQ(countOf(quick, "灵石"), 9);
  const auto replay = G_Fun::getObFromJosn<MB_RecData>(
      G_Fun::DecompressBufferLZ4(slow.ask(kFreePK_GetBiWuZJ_Rec, withId("yz_id", line.id))->recD));
  EXPECT_FALSE(replay->bIsNetBattle);
  EXPECT_TRUE(replaysToItsWinner(replay));
  // Replays aren't kept for good: after fifteen days this one is gone.
  pass(15 * kDay);
  EXPECT_FALSE(slow.ask(kFreePK_GetBiWuZJ_Rec, withId("yz_id", line.id))->isSuc);
}

TEST_F(Versus, AResidentAcceptsAfterHalfAMinuteOnceTheHostIsFree) {
  TestClient& he = player("青禾");
  he.ask(kFreeHD_YueZhan);
  // A resident steps in after thirty seconds, so nothing may have come after 29 and a fight must
  // have come after 31.
  pass(29);
  EXPECT_TRUE(he.pushes(kFreeHD_StartPK).empty());
  pass(2);
  EXPECT_TRUE(joinPushedFight(he)->m_aryRunRoleD[1]->name.has("·住户"));
  fightItOut();

  he.ask(kFreeHD_YueZhan);
  // With the other save selected the host can't be drawn into a fight, and the resident waits
  // however long it takes. Once he is back, one attempt within eleven seconds succeeds, and only
  // one fight is pushed.
  he.state.save = SaveDataE::YueKa_Son;
  pass(100);
  EXPECT_TRUE(he.pushes(kFreeHD_StartPK).empty());
  he.state.save = SaveDataE::YueKa_FS;
  pass(11);
  EXPECT_EQ(he.pushes(kFreeHD_StartPK).count(), 1);
}

TEST_F(Versus, WhetherADuelIsADebateIsTheAppointments) {
  TestClient &host = player("青禾"), &guest = player("白石");
  host.ask(kFreeHD_YueZhan, R"({"is_ld":true})");
  // The guest doesn't send is_ld, yet six fighters meet, three on each side: the flag comes from
  // the host's appointment.
  guest.ask(kFreeHD_PK, accepting(duelLines(guest).front().duel));
  EXPECT_EQ(joinPushedFight(guest)->m_aryRunRoleD.count(), 6);
  fightItOut();
  host.ask(kFreeHD_YueZhan, R"({"is_ld":true})");
  pass(31);
  EXPECT_EQ(joinPushedFight(host)->m_aryRunRoleD.count(), 6) << "a resident debates too";
}

TEST_F(Versus, AWithdrawnOrLapsedDuelCostsTheGuestNothing) {
  TestClient &host = player("青禾"), &guest = player("白石");
  host.ask(kFreeHD_YueZhan);
  const int withdrawn = duelLines(guest).front().duel;
  ASSERT_TRUE(host.ask(kFreeHD_YueZhan_QX)->isSuc);
  refusal(host, kFreeHD_YueZhan_QX);
  refusal(host, kFreeHD_PK, R"({"pk_type":1,"isCreate":true})");

  host.ask(kFreeHD_YueZhan);
  // Two appointments at one stone each: withdrawing the first gave nothing back.
  EXPECT_EQ(countOf(host, "灵石"), 8);
  const int lapsing = duelLines(guest).back().duel;
  EXPECT_EQ(refusal(guest, kFreeHD_PK, accepting(withdrawn)), "该约战已经结束。");
  // The host is in no save now, so the fight can't be set up, but the appointment stays open.
  host.state.save.reset();
  EXPECT_EQ(refusal(guest, kFreeHD_PK, accepting(lapsing)), "对方暂时无法应战。");
  pass(11 * kMinute);
  // He could fight again, so the refusal below must come from the ten minutes having run out.
  host.state.save = SaveDataE::YueKa_FS;
  guest.ask(kFreeHD_GetZDL_Rank);
  EXPECT_EQ(refusal(guest, kFreeHD_PK, accepting(lapsing)), "该约战已经结束。");

  // Takes all the stones he started with, so that he can't pay for an appointment of his own.
  seated(guest, [](Seat& seat) { seat.take("灵石", 10); });
  refusal(guest, kFreeHD_YueZhan);
  refusal(guest, kFreeHD_PK, R"({"pk_type":2})");
}

TEST_F(Versus, OneResidentsAppointmentIsAlwaysOpen) {
  TestClient& he = player("青禾");
  // The list is fetched twice so that a second look adding another appointment would show as two
  // lines.
  duelLines(he);
  const std::vector<DuelLine> lines = duelLines(he);
  ASSERT_EQ(lines.size(), 1u);
  ASSERT_TRUE(he.ask(kFreeHD_PK, accepting(lines[0].duel))->isSuc);
  EXPECT_EQ(joinPushedFight(he)->L_ID, he.id()) << "a resident stands on the right";
  // The accepted one stays in the chat, and a new one has taken its place.
  EXPECT_EQ(duelLines(he).size(), 2u);
  pass(3 * kDay);
  EXPECT_TRUE(he.ask(kFreeHD_PK, accepting(duelLines(he).back().duel))->isSuc);
}

TEST_F(Versus, TheDailyRankSwapsPlacesAndStartsAnewEachDay) {
  TestClient &he = player("青禾"), &she = player("白石");
  const auto table = [](TestClient& client) { return client.ask(kGetN_RankState); };
  // The server's grant is sent back unchanged to fetch the fight, so a fight needs the grant first
  // and a place that kDayStartRank accepts.
  const auto fight = [](TestClient& client, int place) {
    const auto grant = client.ask(kDayStartRank, withId("o_idx", place));
    join(client, client.ask(kGetBattleDate, *grant));
    fightItOut();
  };
  const auto start = table(he);
  ASSERT_EQ(start->dicRole.count(), 5);
  EXPECT_EQ(start->nowIdx, 0);
  // Names an opponent without having been granted a fight, and must be answered with no fighters
  // at all.
  const Text forged = R"({"o_roleID":")" + start->dicRole[5]->id + R"("})";
  EXPECT_TRUE(he.ask(kGetBattleDate, forged)->m_aryRunRoleD.empty()) << "1 without 11";

  const auto open = he.ask(kDayStartRank);
  EXPECT_EQ(open->addScore, 1);
  EXPECT_FALSE(open->error.empty());
  for (const int place : {6, 7, -1}) {
    EXPECT_FALSE(he.ask(kDayStartRank, withId("o_idx", place))->error.empty()) << place;
  }
  rig(false);
  fight(he, 0);
  // Even the lost opening fight gives him the sixth place, behind the five.
  EXPECT_EQ(table(he)->nowIdx, 6);
  EXPECT_TRUE(he.ask(kGetBattleDate, forged)->m_aryRunRoleD.empty()) << "a grant serves once";
  rig(true);
  fight(he, 2);
  ASSERT_EQ(he.pushes(kRankWinResult).count(), 1);
  EXPECT_EQ(he.pushes(kRankWinResult)[0]->addSocre, 5);
  ::setenv("TZ", "EST5", 1);  // a start in another time zone, where it is the day before
  ::tzset();
  // The rank belongs to the game's day and not to the local date, so a restart under another time
  // zone must not begin a new table.
  restart();
  EXPECT_EQ(table(he)->nowIdx, 2);
  ::setenv("TZ", "CST-8", 1);
  ::tzset();
  restart();
  EXPECT_EQ(table(he)->nowIdx, 2);
  // He and the former second have changed places.
  EXPECT_EQ(table(he)->dicRole[6]->id, start->dicRole[2]->id);
  // Three grants were taken, the first one without a fight, and none is left; the new day below
  // gives three again.
  EXPECT_EQ(table(he)->uRankTimes, 0);
  EXPECT_EQ(he.ask(kDayStartRank, withId("o_idx", 1))->error, "该回合挑战次数已消耗完。");
  EXPECT_EQ(he.ask(kDR_GetShopScore)->score, 6);

  fight(she, 2);
  // She had no place and takes the second by winning, which pushes him out of the table.
  EXPECT_EQ(table(she)->nowIdx, 2);
  EXPECT_EQ(table(he)->nowIdx, 0) << "she had no place to give him";
  pass(kDay);
  EXPECT_EQ(table(she)->nowIdx, 0);
  EXPECT_EQ(table(he)->uRankTimes, 3);
  // The places and the tries start anew with the day, but points already earned stay.
  EXPECT_EQ(table(he)->rankScore, 6);
}

TEST_F(Versus, WhoAsksAfterTheEndIsToldHowItEnded) {
  TestClient& he = player("青禾");
  rig(true);
  he.ask(kFreeHD_PK);
  WS_GetBattleStateC ask;
  ask.m_sRecName = joinPushedFight(he)->sRecBattleName;
  pass(5 * kMinute);
  const Ptr<MB_RecData> ended = he.ask(kGetBattleState, ask)->m_oDebugRec;
  ASSERT_TRUE(ended);
  EXPECT_TRUE(ended->isLeftWin);
  // The loser's health of zero shows that the record carries the final state and not the one at
  // the start.
  EXPECT_EQ(ended->m_aryRunRoleD[1]->hp, 0);
}

TEST_F(Versus, ResidentsTeamsDifferAndTheirFightsReplay) {
  TestClient& he = player("青禾");
  int kept = 0;
  transact([&] {
    for (int realm = 3; realm <= 7; ++realm) {
      const std::vector<Account> some = residents(realm, realm);
      std::set<Text> companions, arts, talents;
      for (const Account& resident : some) {
        const fights::Side team = versus::storedTeamOf(resident.id());
        ASSERT_EQ(team.fighters.count(), 3);
        // The names of both companions form one key, so a team counts as different when either
        // differs.
        companions.insert(team.fighters[1]->name + team.fighters[2]->name);
        arts.insert(G_Fun::getObToJosn(residentRow(resident)->arts));
        talents.insert(G_Fun::getObToJosn(team.fighters[0]->m_oTF_Dic.keys()));
        for (const auto& d : team.fighters) {
          if (d->name == "温半帖" && realm == 5) {
            EXPECT_TRUE(d->m_dicPD_WG.has("忘年露"));
          }
        }
      }
      // Each realm needs at least five different pairs, sets of arts and sets of talents, so the
      // smallest of the three numbers decides.
      EXPECT_GE(std::min({companions.size(), arts.size(), talents.size()}), 5u) << realm;
      // The fight is decided at once, with no client and no clock. keepsReplay makes the result
      // carry the number under which the record is stored.
      const versus::Result result = versus::decide({.left = some[0].id(),
                                                    .right = some[1].id(),
                                                    .type = MB_RecTypeE::BiWuPK,
                                                    .keepsReplay = true});
      kept = result.replay;
      EXPECT_EQ(versus::keptReplay(kept)->isLeftWin, result.isLeftWin);
      // A fresh copy is loaded here, because the check changes the record it is given.
      EXPECT_TRUE(replaysToItsWinner(versus::keptReplay(kept))) << realm;
    }
  });
  WS_FreeGetBattleRecC ask;
  // After the loop this is the last realm's replay; the client's own request must yield a record
  // that replays just as well.
  ask.id = toText(kept);
  EXPECT_TRUE(replaysToItsWinner(G_Fun::getObFromJosn<MB_RecData>(
      G_Fun::DecompressStringLZMA(he.ask(kFreeGetBattleRec, ask)->d))));
}

TEST_F(Versus, ANewAncestorHasAStandingAndCanBeatTheWeakestResident) {
  TestClient& he = play("青禾");
  he.state.save.reset();
  // play has already set up a save. It is deleted and created again through kFreeFS_InitPD, so the
  // standing checked here comes from that request.
  transact([&] { Account(he.id()).deleteSave(SaveDataE::YueKa_FS); });
  he.ask(kFreeFS_InitPD);
  transact([&] {
    // The stored power must match the team's present strength from the start, before any fight.
    EXPECT_EQ(versus::standingOf(he.id()).power, Seat(he.id()).player().getTeamFT());
    // Sorted by power from the lowest, so the first row is the weakest one other than himself.
    const int weakest =
        sqlNumber("SELECT account FROM standings WHERE account != ? ORDER BY power", he.id());
    int wins = 0;
    for (int i = 0; i < 10; ++i) wins += versus::decide({he.id(), weakest}).isLeftWin;
    // No side is rigged here. Six wins of ten are asked for, which leaves room for the luck in
    // single fights.
    EXPECT_GE(wins, 6);
  });
}

}  // namespace
}  // namespace server

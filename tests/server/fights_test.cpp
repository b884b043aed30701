/*
 * Lets small fights run against the moving clock and checks what the clients are told and when,
 * who may choose an action, and how the end is booked. The fixture's start gives a fight the
 * outcome "test", whose handler keeps the replay and pays the winner on the left. A client has to
 * ask for the state of a fight before its actions are pushed to him, so the tests call state first
 * and then pass. With 100 health a fighter, the attacks given to side decide how many blows a
 * fight takes.
 */
#include "server/battle/fights.h"

#include "base/type_of.h"
#include "battle/rules/fight.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/entry_messages.h"
#include "server/server_test.h"

namespace server {
namespace {

// The replays of the fights with the outcome "test" that have ended.
List<Ptr<MB_RecData>> endedFights = New;

const Feature kTestFights("test fights", [] {
  // Setup::data is free text for the outcome. Here it asks for a shield, and below it names the
  // goods that are paid.
  hooks::beforeFight.add([](fights::Setup& setup) {
    if (setup.data == "shielded") setup.right.shield = 500;
  });
  fights::onEnd("test", [](const fights::Ending& end) {
    endedFights.add(end.replay);
    // A side without a player has the account 0 and gets nothing.
    if (end.left && end.record.isLeftWin) Seat(end.left).give(end.data, 1);
  });
});

class Fights : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    // The list is global and would otherwise still hold the fights of the test before.
    endedFights = New;
  }

  // A side of one fighter with plain numbers, for a player or for nobody.
  static fights::Side side(const Text& name, int attack, int account = 0) {
    Ptr<BattleRoleData> d = New;
    d->name = name;
    d->hp = d->max_hp = 100;
    d->body_atk = attack;
    // Both sides are equally fast, and the left one then has the first turn, which the tests count
    // on.
    d->m_fSpeed = 0.03f;
    return {.fighters = {d}, .account = account};
  }
  static Ptr<MB_RecData> start(fights::Setup setup) {
    // Overwrites the caller's outcome and data, so a fight that needs others has to go to fights
    // directly.
    setup.outcome = "test";
    setup.data = "灵石";
    Ptr<MB_RecData> rec;
    transact([&] { rec = fights::start(setup); });
    return rec;
  }
  static Ptr<WS_GetBattleStateRC> state(TestClient& client, const MB_RecData& rec) {
    WS_GetBattleStateC ask;
    ask.m_sRecName = rec.sRecBattleName;
    return client.ask(kGetBattleState, ask);
  }
  // Fighters are addressed by name, side and place: "甲_l_0" is the first on the left. The shown
  // name alone would not tell two fighters apart.
  static WS_BattleRoleChooseC blow(const MB_RecData& rec, const Text& by, const Text& at) {
    WS_BattleRoleChooseC ask;
    ask.m_sRecName = rec.sRecBattleName;
    ask.roleName = by;
    ask.targetName = at;
    ask.ActionName = "普攻";
    return ask;
  }
};

TEST_F(Fights, PacesActionsAndLeavesAMissedTurnToTheRules) {
  TestClient& he = play("青禾");
  const double stones = countOf(he, "灵石");
  const auto rec = start({.left = side("甲", 50, he.id()), .right = side("乙", 10)});
  // No turn runs out before he has asked for the state, however long it takes.
  pass(100);
  EXPECT_EQ(state(he, *rec)->nowStep, 0) << "the fight waits for his screen";
  he.received.clear();
  pass(1.4);
  ASSERT_EQ(he.pushes(kBattleStateAnswer).count(), 1);
  EXPECT_EQ(he.pushes(kBattleStateAnswer)[0]->roleName, "甲_l_0");
  EXPECT_EQ(he.pushes(kBattleStateAnswer)[0]->time, 20);

  ASSERT_TRUE(he.ask(kBattleRoleChoose, blow(*rec, "甲_l_0", "乙_r_0"))->isSuc);
  // The answer of 乙 follows 1.4 seconds after his blow. At 1.3 only his own action has been
  // pushed.
  pass(1.3);
  EXPECT_EQ(he.pushes(kBattleAction).count(), 1);
  pass(0.1);
  EXPECT_EQ(he.pushes(kBattleAction).count(), 2);
  // He lets his turn of 20 seconds go by. The rules then strike for him, and the second blow of 50
  // ends the fight.
  pass(22);
  EXPECT_TRUE(isFighting(he));
  pass(3);
  EXPECT_EQ(he.pushes(kBattleAction).count(), 3);
  EXPECT_TRUE(he.pushes(kBattleAtk).empty());
  EXPECT_TRUE(state(he, *rec)->isError);
  pass(2 * kHour);
  // One stone, even hours later: the end is booked once.
  EXPECT_EQ(countOf(he, "灵石"), stones + 1);
}

TEST_F(Fights, EachPlayerSteersOnlyHisOwnSide) {
  TestClient &he = play("青禾"), &she = play("白石"), &third = play("墨竹");
  const auto rec = start({.left = side("甲", 10, he.id()),
                          .right = side("乙", 100, she.id()),
                          .type = MB_RecTypeE::YueZhanPK});
  EXPECT_EQ(rec->r_ID, she.id());
  state(he, *rec);
  state(she, *rec);
  const WS_BattleRoleChooseC his = blow(*rec, "甲_l_0", "乙_r_0"),
                             hers = blow(*rec, "乙_r_0", "甲_l_0");
  // The same choice is refused before his turn has begun, and accepted after it has.
  refusal(he, kBattleRoleChoose, his);
  pass(1.4);
  // A player without a side can neither watch nor choose.
  EXPECT_TRUE(state(third, *rec)->isError);
  refusal(third, kBattleRoleChoose, his);
  // She may not act for his fighter, nor for her own while it is his turn.
  refusal(she, kBattleRoleChoose, his);
  refusal(she, kBattleRoleChoose, hers);
  refusal(he, kBattleRoleChoose, blow(*rec, "甲_l_0", "甲_l_0"));
  EXPECT_TRUE(he.ask(kBattleRoleChoose, his)->isSuc);
  // One choice a turn. The first has used it up.
  refusal(he, kBattleRoleChoose, his);
  pass(1.4);
  EXPECT_TRUE(she.ask(kBattleRoleChoose, hers)->isSuc);
  // Her single blow of 100 takes all his health.
  ASSERT_EQ(endedFights.count(), 1);
  EXPECT_FALSE(endedFights[0]->isLeftWin);
  EXPECT_EQ(he.pushes(kBattleAction).count(), 1);
}

TEST_F(Fights, WhoJoinsLateGetsEveryActionOnce) {
  TestClient &he = play("青禾"), &she = play("白石");
  fights::Setup setup{.left = side("甲", 50, he.id()), .right = side("乙", 10, she.id())};
  // Nobody chooses in this fight, so it can run to its end without her: blows of 50, 10 and 50
  // make three actions.
  setup.left.isSteered = setup.right.isSteered = false;
  const auto rec = start(setup);
  state(he, *rec);
  pass(60);
  EXPECT_EQ(he.pushes(kBattleAction).count(), 3) << "he doesn't wait for her for ever";
  EXPECT_TRUE(she.pushes(kBattleAction).empty());
  EXPECT_FALSE(isFighting(she));
  // The fight is over, but its actions are still there for her. She gets them all at once, and
  // asking again brings none twice.
  state(she, *rec);
  ASSERT_EQ(she.pushes(kBattleAction).count(), 3);
  EXPECT_EQ(G_Fun::getObToJosn(she.pushes(kBattleAction)),
            G_Fun::getObToJosn(he.pushes(kBattleAction)));
  state(she, *rec);
  EXPECT_TRUE(she.pushes(kBattleAction).empty());
  // After this time the finished fight is forgotten and can't be watched any more.
  pass(2 * kHour);
  EXPECT_TRUE(state(she, *rec)->isError);
  EXPECT_EQ(endedFights.count(), 1);
}

TEST_F(Fights, AnEntryBringsTheFightAsItStands) {
  TestClient& he = play("青禾");
  const auto rec = start({.left = side("甲", 30, he.id()), .right = side("乙", 10)});
  state(he, *rec);
  pass(1.4);
  he.ask(kBattleRoleChoose, blow(*rec, "甲_l_0", "乙_r_0"));
  pass(10);
  const Ptr<MB_RecData> resumed = he.ask(kFreeFS_GetPD)->rec_data;
  ASSERT_TRUE(resumed);
  // One blow from each side so far: 100 - 10 for him and 100 - 30 for the other.
  EXPECT_EQ(resumed->m_aryRunRoleD[0]->hp, 90);
  EXPECT_EQ(resumed->m_aryRunRoleD[1]->hp, 70);
  // After an entry the fight waits for his screen again. The hour doesn't use up his turn, which
  // starts with its full 20 seconds.
  pass(kHour);
  const auto turn = state(he, *resumed);
  EXPECT_EQ(turn->nowStep, 2);
  EXPECT_EQ(turn->time, 20);
}

TEST_F(Fights, TheRingCountsOnlyWithinTheFightersRate) {
  TestClient& he = play("青禾");
  // The client claims a critical blow ten times in a row. At a rate of 0 none of them counts, at
  // 10 four do, and at 70 all ten.
  for (const auto& [rate, expected] : {std::pair(0, 0), std::pair(10, 4), std::pair(70, 10)}) {
    // An attack of 1 against 100 health keeps both standing through the ten rounds and up to the
    // limit of steps.
    fights::Setup setup{.left = side("甲", 1, he.id()), .right = side("乙", 1)};
    setup.left.fighters[0]->m_uBaoJiRate = rate;
    const auto rec = start(setup);
    state(he, *rec);
    WS_BattleRoleChooseC claim = blow(*rec, "甲_l_0", "乙_r_0");
    claim.isBR_BaoJi = true;
    int critical = 0;
    for (int i = 0; i < 10; ++i) {
      pass(3);
      ASSERT_TRUE(he.ask(kBattleRoleChoose, claim)->isSuc);
      // Each request drops the messages received before it, so the first action is the blow just
      // claimed.
      critical += he.pushes(kBattleAction)[0]->SeqA.has("isBR_BaoJi");
    }
    EXPECT_EQ(critical, expected) << rate;
    pass(kHour);
    EXPECT_EQ(he.pushes(kBattleAction).last()->maxStep, 100) << "it ends at the step limit";
  }
}

TEST_F(Fights, OnlyATrialLeavesWounds) {
  TestClient& he = play("青禾");
  for (const auto& [type, health] :
       {std::pair(MB_RecTypeE::Default, -1), std::pair(MB_RecTypeE::Fuben, 1)}) {
    // He falls at the first blow in both fights. The ordinary one comes first, before the trial
    // has left his health at 1.
    state(he, *start({.left = side("青禾", 1, he.id()), .right = side("乙", 100), .type = type}));
    pass(kMinute);
    seated(he, [left = health](Seat& seat) { EXPECT_EQ(seat.player().m_uPD_NowHP, left); });
  }
}

TEST_F(Fights, BookedAtOnceIsShownAsItWasDecided) {
  TestClient& he = play("青禾");
  fights::Setup setup{
      .left = side("甲", 30, he.id()), .right = side("乙", 20), .isBookedAtOnce = true};
  // The rate brings chance into the fight. Working it out anew for the screen could give other
  // results than those already booked.
  setup.left.fighters[0]->m_uBodyLianJiRate = 50;
  setup.right.shield = 25;
  const auto rec = start(setup);
  // The outcome has run before anybody watches, and watching must not run it again.
  ASSERT_EQ(endedFights.count(), 1);
  state(he, *rec);
  pass(kMinute);
  EXPECT_EQ(endedFights.count(), 1);
  const auto shown = he.pushes(kBattleAction);
  ASSERT_EQ(shown.count(), endedFights[0]->dicBR.count());
  for (const auto& step : shown) {
    // An action carries its result as JSON text. It is read and written again, so that both sides
    // are compared in the same form.
    EXPECT_EQ(G_Fun::getObToJosn(G_Fun::getObFromJosn<BattleResult>(step->BR)->aryBOR),
              G_Fun::getObToJosn(endedFights[0]->dicBR[step->uStep]->aryBOR));
  }
}

TEST_F(Fights, StoredTeamsFightWithoutTheirPlayersAndReplay) {
  TestClient &he = play("青禾"), &she = play("白石");
  Ptr<MB_RecData> replay;
  transact([&] {
    Seat left(he.id()), right(she.id());
    // A companion makes the left side a team of two, which shows that places are counted within a
    // side.
    left.player().AddDW(-1, true, "阿飞");
    replay = fights::decide({.left = fights::storedTeamOf(left),
                             .right = fights::storedTeamOf(right),
                             .outcome = "test",
                             .data = "shielded"});
  });
  EXPECT_EQ(endedFights.count(), 1);
  EXPECT_FALSE(isFighting(he));
  std::string keys;
  for (const auto& d : replay->m_aryRunRoleD) keys += d->getD_Name().str() + " ";
  EXPECT_EQ(keys, "青禾_l_0 阿飞_l_1 白石_r_0 ");
  // The shield from the hook above is kept in the replay, under false for the right side.
  EXPECT_EQ(replay->m_dicTeamBuff[false]->m_uZhenQi, 500);
  // Fights the recorded fight once more from the replay alone; 白石, the third fighter, has to end
  // at 0 again.
  Fight again(replay, 0);
  again.finish();
  EXPECT_EQ(replay->m_aryRunRoleD[2]->hp, 0);
}

TEST_F(Fights, ANewcomerBeatsTheQueueJumperAndIsPaidOnceADay) {
  TestClient& he = play("青禾");
  const char* paid = R"({"f_id":"40500","to_id":"40520"})";
  for (int day = 0; day < 10; ++day) {
    const double stones = countOf(he, "灵石");
    const auto reply = he.ask(kFreeFB_StartBattle, Text(paid));
    ASSERT_TRUE(reply->isSuc) << reply->tips;
    const auto rec = G_Fun::getObFromJosn<MB_RecData>(reply->recData);
    EXPECT_EQ(rec->L_ID, he.id());
    EXPECT_EQ(rec->sFuBenToID, "40520");
    // He asks for a different fight, but the running one is returned and no second one starts.
    const auto again = he.ask(kFreeFB_StartBattle, Text(R"({"f_id":"40500","to_id":"40523"})"));
    EXPECT_EQ(again->recData, reply->recData) << "one fight at a time";
    state(he, *rec);
    pass(kHour);
    EXPECT_EQ(countOf(he, "灵石"), stones + 3);
    // On the same day the win is not offered again: no target comes back, and no fight begins.
    EXPECT_TRUE(he.ask(kFreeFB_StartBattle, Text(paid))->to_id.empty()) << "it would run the win";
    EXPECT_FALSE(isFighting(he));
    // With the hour above this makes exactly one day a round.
    pass(kDay - kHour);
  }
}

}  // namespace
}  // namespace server

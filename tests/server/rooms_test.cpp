/*
 * Plays the life of a descendant sent into a lower room against a test server: search for a
 * candidate, join with luggage, earn score and stones, then leave or ascend. Requests go through a
 * TestClient, whose replies and pushes are checked, while `seated` and `transact` set or read the
 * state behind them directly. A player has one id but two lives, so goDown and goHome decide whose
 * bag and save a check sees. Time moves only by `pass` and `restart`, and many checks depend on
 * the room ending a week after its first player. The last tests cover the storage room, which
 * shares the rules on bound, worn and partly used goods.
 */
#include "craft/rules/lian_qi_ma.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/accounts/cards.h"
#include "server/accounts/rename.h"
#include "server/goods/bag.h"
#include "server/persons/family.h"
#include "tests/server/other_world_test.h"

namespace server {
namespace {

class Rooms : public OtherWorldTest {
 protected:
  // A request to join the lowest room, with a candidate that he has just found.
  static WS_CreateRoleSaveData4FreeC plan(TestClient& he) {
    // The candidate request spends a search, and the request before it, whose reply is dropped, is
    // the one that shows the day's free search in hand. So a plan costs the player a search, and
    // its candidate name is valid for that player alone.
    WS_CreateRoleSaveData4FreeC ask;
    ask.r_id = he.ask(kGetRoomList)->listR.first()->id;
    ask.zy = rooms::kRighteous;
    he.ask(kGetRole4YJ);
    ask.yj_pd_name = he.ask(kCreateRole4YJ)->pd_sd->n;
    return ask;
  }

  static void earn(const TestClient& he, double score, double stones = 0) {
    // Works with the client of either life, since both lead to the same member. Score is paid out
    // when the room has ended, while stones lie aside until the ancestor fetches them.
    const rooms::Member member = memberOf(he);
    transact([&] {
      rooms::addScore(member, score);
      rooms::keepStones(member, "二阶火灵石", stones);
    });
  }

  // Returns its key.
  static Text givePiece(const TestClient& he) {
    // The key is the piece's own gi_id, so two pieces of the same kind get different keys.
    // Luggage, deposits and countOf accept it where a stackable good has its name.
    Text key;
    seated(he, [&](Seat& seat) {
      const Ptr<GoodsInfoData> piece = bag::newPiece(seat, *LianQi_Ma::GI()->getDByName("青钢剑"));
      seat.givePiece(piece);
      key = piece->gi_id;
    });
    return key;
  }

  static double boundOf(const TestClient& he, const Text& key) {
    // The goods must be in the bag, because the found item is dereferenced at once. The result is
    // the bound part of the stack, not its full count.
    double bound = 0;
    seated(he, [&](Seat& seat) { bound = bag::held(seat, key).item->bd_num; });
    return bound;
  }

  static WS_MI_AddSubChangKuC deposit(const Text& key, double count) {
    WS_MI_AddSubChangKuC ask;
    ask.n = key;
    ask.num = count;
    ask.add = true;
    return ask;
  }
  static WS_MI_AddSubChangKuC withdrawal(const Text& key) {
    // Count and direction keep their defaults, and the server then hands back the whole stack:
    // five stored herbs return with one request.
    WS_MI_AddSubChangKuC ask;
    ask.n = key;
    return ask;
  }
};

TEST_F(Rooms, OneIsAlwaysOpenForEachRealm) {
  TestClient& watcher = play("乙");
  // Three days without a player don't use up the room's week, since the start time of an empty
  // room keeps moving with the clock.
  pass(3 * kDay);
  const auto waiting = watcher.ask(kGetRoomList);
  ASSERT_EQ(waiting->listR.count(), 3);
  const int first = waiting->listR[0]->id;
  EXPECT_EQ(waiting->listR[0]->startTime, now()) << "it waits for its first player";

  TestClient& he = descend("甲");
  EXPECT_EQ(memberOf(he).room, first);
  EXPECT_EQ(watcher.ask(kGetRoomList)->listR[0]->dicZY_PD.count(), 7) << "with six residents";
  // The plan is made while the room still takes people, so two days later its age is what the
  // refusal is about, not a missing candidate.
  const WS_CreateRoleSaveData4FreeC late = plan(watcher);
  pass(2 * kDay);
  EXPECT_NE(watcher.ask(kGetRoomList)->listR[0]->id, first);
  EXPECT_TRUE(refusal(watcher, kCreateRole, late).has("不再接纳新人"));

  pass(30 * kDay);
  const auto his = goHome(he).ask(kGetRoomList);
  // Three open rooms plus his own ended one, which is listed first and marked by p_in.
  ASSERT_EQ(his->listR.count(), 4) << "the ended room stays until he leaves";
  EXPECT_TRUE(his->listR[0]->p_in);
}

TEST_F(Rooms, AFullOneIsFollowedByANewOne) {
  const int first = memberOf(descend("甲0")).room;
  // Together with the first player these five make six, which fills the room. Odd numbers join
  // with -1 and even ones with 1, so the seats must differ across both sides.
  List<Text> seats = New;
  for (int i = 1; i < 6; ++i) {
    const rooms::Member member = memberOf(descend("甲" + toText(i), i % 2 ? -1 : 1));
    EXPECT_EQ(member.room, first);
    EXPECT_FALSE(seats.has(member.seat));
    seats.add(member.seat);
  }
  // The seventh player can't be in the first room any more, although no time has passed.
  EXPECT_NE(memberOf(descend("乙")).room, first);
}

TEST_F(Rooms, SearchesArePaidAndTheNewestTenAreKept) {
  TestClient& he = play("甲");
  EXPECT_EQ(he.ask(kGetRole4YJ)->role_d->times, 1);
  // This candidate is the first of eleven found in this test, so he is the one who must drop out
  // of a list of ten.
  const Text oldest = he.ask(kCreateRole4YJ)->pd_sd->n;
  EXPECT_EQ(he.ask(kGetRole4YJ)->role_d->times, 0);
  EXPECT_EQ(refusal(he, kCreateRole4YJ), "寻找次数不足。");

  seated(he, [](Seat& seat) { seat.giveJade(5); });
  // A negative count, more jade than the five he holds, five videos claimed at once, and a
  // currency that buys no searches. None of them may touch the jade, or the honest purchase below
  // would fail.
  for (const char* forged : {R"({"type":"仙玉","num":-1})", R"({"type":"仙玉","num":6})",
                             R"({"type":"广告","num":5})", R"({"type":"灵石","num":1})"}) {
    refusal(he, kAddRole4YJ_Times, forged);
  }
  // Five jade give ten searches, two for each, on top of the 0 left.
  EXPECT_EQ(he.ask(kAddRole4YJ_Times, R"({"type":"仙玉","num":5})")->times, 10);
  for (int i = 0; i < 10; ++i) he.ask(kCreateRole4YJ);
  const List<Ptr<PD_SD>> found = he.ask(kGetRole4YJ)->role_d->list_pd_sd;
  ASSERT_EQ(found.count(), 10);
  EXPECT_NE(found[0]->n, oldest);

  const Text video = R"({"type":"广告","num":1})";
  // The ten searches brought the number back to 0, and reading the list on the same day added no
  // free one. So video i leaves exactly i searches, and the twenty-first video is refused.
  for (int i = 1; i <= 20; ++i) EXPECT_EQ(he.ask(kAddRole4YJ_Times, video)->times, i);
  refusal(he, kAddRole4YJ_Times, video);
}

TEST_F(Rooms, RefusesForgedLuggageAndCandidates) {
  TestClient& he = play("甲");
  const Text sword = givePiece(he);
  seated(he, [&](Seat& seat) {
    // With 120 of each, the refusal of 100 pills comes from the limit of 99 a kind and not from an
    // empty bag.
    for (const char* name : {"养气丹", "望乡丹", "望乡馄饨", "排队烧饼", "灵草", "铜矿", "苦参"}) {
      seat.give(name, 120);
    }
    seat.player().AddPD_ED("武器", sword);
  });
  // The cases below change one thing each in a copy of this request. That it succeeds at the end
  // shows that the refusals took neither the candidate nor the goods.
  const WS_CreateRoleSaveData4FreeC honest = plan(he);
  // The food limit counts different foods together: 11 and 10 make 21, above 20. The last case has
  // six kinds where five may travel. A negative count gets the same answer as goods he doesn't
  // have.
  const struct {
    Dic<Text, int> goods;
    const char* tip;
  } cases[] = {
      {{{"养气丹", 100}}, "最多只能携带99个"},
      {{{"养气丹", -1}}, "你没有这么多"},
      {{{"淬体丹", 1}}, "你没有这么多"},
      {{{"望乡丹", 1}}, "超出筑基期"},
      {{{"望乡馄饨", 11}, {"排队烧饼", 10}}, "20个食物"},
      {{{sword, 1}}, "使用中"},
      {{{"养气丹", 1}, {"望乡馄饨", 1}, {"排队烧饼", 1}, {"灵草", 1}, {"铜矿", 1}, {"苦参", 1}},
       "5种"},
  };
  for (const auto& c : cases) {
    WS_CreateRoleSaveData4FreeC ask = honest;
    ask.ChooseGoodsDic = c.goods;
    EXPECT_TRUE(refusal(he, kCreateRole, ask).has(c.tip)) << c.tip;
  }
  // In turn: a side that can't be joined, a room that doesn't exist, a son he doesn't have, and a
  // candidate found by another player.
  std::vector<WS_CreateRoleSaveData4FreeC> forged(4, honest);
  forged[0].zy = rooms::kIndependent;
  forged[1].r_id = 999;
  forged[2].ChooseSonList = {"阿大"};
  forged[3].yj_pd_name = plan(play("乙")).yj_pd_name;
  for (const auto& ask : forged) refusal(he, kCreateRole, ask);

  EXPECT_TRUE(he.ask(kCreateRole, honest)->isSuc);
  EXPECT_EQ(refusal(he, kCreateRole, honest), "请退出其他修真界，在进入。");
  const auto search = he.ask(kGetRole4YJ)->role_d;
  // Joining clears the candidates he didn't send, so the next journey needs a new search.
  EXPECT_TRUE(search->list_pd_sd.empty());
  EXPECT_EQ(search->times, 0) << "no free search while he has a room";
}

TEST_F(Rooms, AHigherOneNeedsAnAncestorOfItsRealm) {
  TestClient& he = play("甲");
  WS_CreateRoleSaveData4FreeC ask = plan(he);
  // The candidate stays valid and only the room changes to the next realm's, so the refusal is
  // about the ancestor's own realm. The same request passes once that is raised.
  ask.r_id = he.ask(kGetRoomList)->listR[1]->id;
  EXPECT_EQ(refusal(he, kCreateRole, ask), "先祖自己到了金丹期，才能送子嗣去这一界。");
  seated(he, [](Seat& seat) {
    seat.player().m_uJJ_Idx = 2;
    seat.player().m_uBodyExp = 12500;
  });
  EXPECT_TRUE(he.ask(kCreateRole, ask)->isSuc);
}

TEST_F(Rooms, LuggageArrivesAlsoAfterARestartOnTheWay) {
  TestClient& ancestor = play("甲");
  const Text sword = givePiece(ancestor);
  // Ten pills, three of them bound. Luggage takes bound ones first: the five that travel are 3
  // bound and 2 free, which leaves five free ones above.
  seated(ancestor, [](Seat& seat) {
    seat.give("养气丹", 3, {.bound = true});
    seat.give("养气丹", 7);
    seat.give("望乡馄饨", 20);
  });
  WS_CreateRoleSaveData4FreeC ask = plan(ancestor);
  ask.ChooseGoodsDic = {{"养气丹", 5}, {"望乡馄饨", 20}, {sword, 1}};
  ASSERT_TRUE(ancestor.ask(kCreateRole, ask)->isSuc);
  EXPECT_EQ(countOf(ancestor, "养气丹"), 5);
  EXPECT_EQ(boundOf(ancestor, "养气丹"), 0);
  EXPECT_EQ(countOf(ancestor, sword), 0);
  // No time has passed since the join, so this is the moment from which the descendant's growth
  // must count.
  const int start = now();

  // The server is down for an hour between sending and arriving. Luggage and start time must
  // therefore come from storage, and that hour still counts as cultivation.
  restart(kHour);
  TestClient& he = goDown(ancestor);
  EXPECT_EQ(countOf(he, "养气丹"), 5);
  EXPECT_EQ(boundOf(he, "养气丹"), 3);
  EXPECT_EQ(countOf(he, "望乡馄饨"), 20);
  EXPECT_EQ(countOf(he, sword), 1);
  const auto growth = he.ask(kFreeGetPD_Base);
  EXPECT_EQ(growth->start, start);
  EXPECT_GT(growth->yj_rate, 1);
  EXPECT_GT(growth->add, 0) << "he has cultivated since he was sent";
}

TEST_F(Rooms, ScoreWaitsForTheEndAndIsPaidOnce) {
  TestClient& descendant = descend("甲");
  TestClient& he = goHome(descendant);
  earn(he, 7.5);
  // While the room runs there is nothing to collect, although the score is already on the member.
  EXPECT_FALSE(he.ask(kFreeSL_NeedShowLQ)->lq);
  refusal(he, kFreeSL_LQ_JL);

  // The room's end falls into the downtime, so the server has to settle it after starting again,
  // including the notice in his chat.
  restart(21 * kDay);
  EXPECT_TRUE(he.ask(kFreeGetChatList, R"({"m_oE":5})")->list_h.first()->c.has("积分"));
  EXPECT_TRUE(he.ask(kFreeSL_NeedShowLQ)->lq);
  const int score = he.ask(kFreeSL_LQ_JL)->add;
  // A lower bound only: the whole part of the 7.5 earned above must be in the payout.
  EXPECT_GE(score, 7);
  refusal(he, kFreeSL_LQ_JL);
  EXPECT_FALSE(he.ask(kFreeSL_NeedShowLQ)->lq);

  for (const char* forged : {R"({"n":"二阶火灵石","num":-1})", R"({"n":"二阶火灵石","num":100})",
                             R"({"n":"无字天书1","num":99})", R"({"n":"灵石","num":1})"}) {
    refusal(he, kYJ_ScoreExchange, forged);
  }
  // One book costs six points. The forged orders before it left the balance alone, as exactly six
  // are missing from the full score.
  EXPECT_EQ(he.ask(kYJ_ScoreExchange, R"({"n":"无字天书1","num":1})")->nowScore, score - 6);
  EXPECT_EQ(countOf(he, "无字天书1"), 1);
}

TEST_F(Rooms, CultivationStopsWhenTheRoomEnds) {
  TestClient& he = descend("甲");
  // Fixed values replace what the drawn candidate brought, so the growth checked below doesn't
  // hang on luck.
  seated(he, [](Seat& seat) { seat.player().m_uX_ZhiZi = seat.player().m_uB_ZhiZi = 40; });
  pass(7 * kDay);
  const double atEnd = he.ask(kFreeGetPD_Base)->b;
  EXPECT_GT(atEnd, 5000);
  // The second week lies behind the room's end and must add nothing, and training by hand is
  // refused as well.
  pass(7 * kDay);
  EXPECT_EQ(he.ask(kFreeGetPD_Base)->b, atEnd);
  refusal(he, kFreeXL4XDL, R"({"type":"内功","num":5})");
  EXPECT_TRUE(he.ask(kGetFreeSaveData)->isGameOver);
}

TEST_F(Rooms, AVisitBelowDelaysNoActionPointAbove) {
  TestClient& before = play("甲");
  before.ask(kFreeGetPD_Base);
  // Five minutes before the visit and fifteen after it make twenty. Had the visit started the
  // ancestor's wait anew, just fifteen would have counted.
  pass(5 * kMinute);
  before.ask(kCreateRole, plan(before));
  TestClient& descendant = goDown(before);
  descendant.ask(kFreeGetPD_Base);
  const TestClient& he = goHome(descendant);
  pass(15 * kMinute);
  EXPECT_FALSE(he.pushes(kFreeFlushXDL).empty());
}

TEST_F(Rooms, APlayerWhoIsThereSeesHisSeatEndWithTheRoom) {
  TestClient& he = descend("甲");
  pass(7 * kDay);
  // Pushes of this kind may come without `slei`, so it is tested before use. The seat is found by
  // the player's own id.
  EXPECT_TRUE(he.pushes(kFreeChangeCity).find([&](const Ptr<WS_FreeChangeCityC>& change) {
    return change->slei && change->slei->sl_id == he.id() && change->slei->isEnd;
  }));
}

TEST_F(Rooms, TheAncestorFetchesWholeUnboundStones) {
  TestClient& descendant = descend("甲");
  // Of 35 stones the five bound ones are not for the ancestor: he is offered 30, and five are
  // still below at the end.
  seated(descendant, [](Seat& seat) {
    seat.give("灵石", 30);
    seat.give("灵石", 5, {.bound = true});
  });
  earn(descendant, 0, 2.5);
  refusal(descendant, kFreeFS_NaQuSonLS);
  TestClient& he = goHome(descendant);
  EXPECT_EQ(he.ask(kFreeFS_GetSonLS)->m_oDic.get("灵石"), 30);
  he.ask(kFreeFS_NaQuSonLS);
  EXPECT_EQ(countOf(he, "灵石"), 30);
  // Of the 2.5 stones kept aside he gets two whole ones. The half stays, so that another 0.5 later
  // makes the third, and between the two there is nothing to fetch.
  EXPECT_EQ(countOf(he, "二阶火灵石"), 2);
  refusal(he, kFreeFS_NaQuSonLS);
  earn(he, 0, 0.5);
  he.ask(kFreeFS_NaQuSonLS);
  EXPECT_EQ(countOf(he, "二阶火灵石"), 3);
  EXPECT_EQ(countOf(goDown(he), "灵石"), 5);
}

TEST_F(Rooms, LeavingDeletesTheDescendantOnceADay) {
  TestClient& descendant = descend("甲");
  seated(descendant, [](Seat& seat) {
    // He belongs to the descendant's save, which goes when the ancestor leaves the room, yet the
    // ancestor's list of sons has one entry afterwards.
    const Ptr<PD_SD> son = rooms::drawCandidate();
    son->e = PD_SD_E::PD_Son;
    seat.save().m_dicPD_SD.add(son->n, son);
  });
  earn(descendant, 5, 5);
  refusal(descendant, kResetRole4Room);
  TestClient& he = goHome(descendant);
  EXPECT_TRUE(he.ask(kResetRole4Room)->isSuc);
  EXPECT_EQ(he.ask(kPD_GetSonSave)->list.count(), 1);

  // Joining again on the same day is allowed and starts from nothing: the score of 5 and the
  // stones of the former life are gone. Leaving a second time that day is not.
  ASSERT_TRUE(he.ask(kCreateRole, plan(he))->isSuc);
  EXPECT_EQ(memberOf(he).score, 0);
  EXPECT_TRUE(he.ask(kFreeFS_GetSonLS)->m_oDic.empty());
  EXPECT_EQ(refusal(he, kResetRole4Room), "一天只能退出一次修真界。");

  const int room = memberOf(he).room;
  pass(7 * kDay);
  EXPECT_TRUE(he.ask(kResetRole4Room)->isSuc);
  transact([&] { EXPECT_FALSE(rooms::find(room)) << "it goes with its last player"; });
  EXPECT_TRUE(changePort(he, Port::Other).ask(kGetFreeSaveData)->isNoneSD);
}

TEST_F(Rooms, ADescendantSeesTheCardOfHisRoomMatesDescendant) {
  TestClient &he = descend("甲"), &enemy = descend("乙", rooms::kEvil);
  // An unusual amount tells the two lives apart, as the same id is asked for from below and from
  // above and must show different cards.
  seated(he, [](Seat& seat) { seat.give("灵石", 4321); });
  WS_FreeRK_One_PD_InfoC ask;
  ask.id = he.id();
  EXPECT_EQ(enemy.ask(kFreeRK_One_PD_Info, ask)->pd->getLS_Num(), 4321);
  EXPECT_NE(goHome(enemy).ask(kFreeRK_One_PD_Info, ask)->pd->getLS_Num(), 4321);
}

TEST_F(Rooms, TheirChatIsTheirOwn) {
  // The two are on opposite sides of one room, so the world channel must join them, while a room
  // of another realm and the upper world hear nothing.
  TestClient &he = descend("甲"), &enemy = descend("乙", rooms::kEvil);
  TestClient &elsewhere = descend("丙", rooms::kRighteous, 3), &above = play("丁");
  ASSERT_TRUE(he.ask(kFreeSendChatMsg, R"({"m_oE":2,"c":"喂"})")->isSuc);
  const Text world = R"({"m_oE":2})";
  EXPECT_EQ(enemy.ask(kFreeGetChatList, world)->list_h.count(), 1);
  EXPECT_TRUE(elsewhere.ask(kFreeGetChatList, world)->list_h.empty());
  EXPECT_TRUE(above.ask(kFreeGetChatList, world)->list_h.empty());
}

TEST_F(Rooms, ADescendantIsRefusedWhatBelongsToTheUpperWorld) {
  TestClient& he = descend("甲");
  // He has stones to spend, so that the refusals below don't come from an empty purse.
  seated(he, [](Seat& seat) { seat.give("灵石", 500); });
  for (const WS_Enum id :
       {WS_Enum::WS_FreeFS_QianDao, WS_Enum::WS_FreeFS_GetYueKa, WS_Enum::WS_FreeFS_GetJieRi,
        WS_Enum::WS_MI_GetChangKu, WS_Enum::WS_FreePM_GuanZhuList, WS_Enum::WS_FreePK_BiWuBaoMing,
        WS_Enum::WS_XK_Enter}) {
    EXPECT_FALSE(frames::readBody<WS_NormalRC>(he.askRaw(id, "{}"))->isSuc) << nameOf(id);
  }
  refusal(he, kFreeFB_Enter, R"({"fb_id":"201"})");
  EXPECT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"101"})")->isSuc);
  he.ask(kFreeFB_Left);
  // After a trial he must be back at the family seat of his room and not at a place of the upper
  // world.
  seated(he, [](Seat& seat) { EXPECT_EQ(seat.position().part, rooms::kFamilySeat); });
}

TEST_F(Rooms, HisTribulationCostsAnActionPoint) {
  TestClient& he = descend("甲");
  seated(he, [](Seat& seat) { seat.giveExperience(JJEnum::炼体, 12000); });
  EXPECT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"4001"})")->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), 14);
  // Ascension has its own answer while he is still inside the tribulation.
  EXPECT_EQ(refusal(he, kFreeFS_StartFeiSheng), "请先离开历练。");
}

// He looks in twice a day, and spends a third of his points on speeding up.
TEST_F(Rooms, AnOrdinaryDescendantAscendsInAboutFiveDays) {
  TestClient& he = descend("甲");
  seated(he, [](Seat& seat) { seat.player().m_uB_ZhiZi = 70; });
  int visits = 0;
  // The attempt comes before the training, so `visits` counts the half days already passed: 10
  // visits are five days. The limit of 14 is the week after which the room ends.
  for (; visits < 14 && !he.ask(kFreeFS_StartFeiSheng)->isSuc; ++visits) {
    he.ask(kFreeXL4XDL, R"({"type":"内功","num":10})");
    pass(12 * kHour);
  }
  EXPECT_NEAR(visits, 10, 1);
}

TEST_F(Rooms, AscensionJoinsBothLives) {
  TestClient& ancestor = play("甲");
  const Text oldSword = givePiece(ancestor);
  // The values differ from the heir's below wherever both are set, so that each check can tell
  // whose value survived the joining.
  seated(ancestor, [&](Seat& seat) {
    M_PData& old = seat.player();
    old.m_uJJ_Idx = 2;
    old.m_uXiuZhenExp = 15000;
    old.m_oJD->m_uPJ_Num = 3;
    old.m_oWH_D->m_oZZ_Dic = {{"金", 50}};
    old.setLiChang(-30);
    old.JD_add("力量", 3);
    old.learnNewWG(true, "顺手一砖", {.isAddBag = true});
    old.getWGData("基础心法")->lsLV = 6;
    old.AddPD_ED("武器", oldSword);
    seat.give("灵草", 4, {.bound = true});
    seat.giveCopper(7000);
    family::rescueWife(seat);
    const Ptr<PD_SD> friend_ = rooms::drawCandidate();
    friend_->n = "老友";
    seat.save().m_dicPD_SD.add(friend_->n, friend_);
  });
  ancestor.ask(kCreateRole, plan(ancestor));
  TestClient& he = goDown(ancestor);
  EXPECT_TRUE(refusal(he, kFreeFS_StartFeiSheng).has("筑基九重天"));
  const Text newSword = givePiece(he);
  earn(he, 3, 2);
  seated(he, [&](Seat& seat) {
    M_PData& heir = seat.player();
    // This experience is enough to ascend, after the refusal above has shown that a fresh
    // descendant can't.
    heir.m_uXiuZhenExp = 10000;
    heir.m_uX_ZhiZi = 97;
    heir.setLiChang(20);
    heir.getWGData("基础心法")->lsLV = 2;
    heir.getWGData("基础内功")->lsLV = 4;
    heir.AddPD_ED("武器", newSword);
    seat.give("灵草", 6);
    const Ptr<PD_SD> wanderer = rooms::drawCandidate();
    // A companion of the lower life doesn't come along, but what he wears must, so the pot is
    // looked for in the bag later. The sample's own count is overwritten with one.
    wanderer->m_dicGoods.set("头盔", GoodsInfoData::sample("铁锅"));
    wanderer->m_dicGoods["头盔"]->num = 1;
    seat.save().m_dicPD_SD.add(wanderer->n, wanderer);
  });

  // The reply carries the joined save as JSON, and the client goes on from it, so the checks read
  // this copy first and the server's bag afterwards.
  const Ptr<SaveData> save = G_Fun::getObFromJosn<SaveData>(he.ask(kFreeFS_StartFeiSheng)->sd);
  ASSERT_TRUE(save);
  M_PData& risen = *save->m_oPlayer;
  EXPECT_EQ(save->sd_type, SaveDataE::YueKa_FS);
  // More than either life had, 15000 and 10000, but less than their sum of 25000.
  EXPECT_EQ(risen.m_uXiuZhenExp, 17500);
  EXPECT_EQ(risen.m_uX_ZhiZi, 97);
  EXPECT_EQ(risen.m_uLiChang, 20);
  EXPECT_TRUE(risen.m_oWH_D->m_oZZ_Dic.empty()) << "his own elements are yet to be appraised";
  EXPECT_EQ(risen.m_uJJ_Idx, 2);
  EXPECT_EQ(risen.JD_getAdd(), 0);
  EXPECT_EQ(risen.JD_getPJ_Num(), 3);
  // The higher level of an art wins, whichever life it comes from: 6 against 2 here, and the
  // heir's 4 in the next check.
  EXPECT_EQ(risen.getWGData("基础心法")->lsLV, 6);
  EXPECT_EQ(risen.getWGData("基础内功")->lsLV, 4);
  EXPECT_EQ(risen.getWGData("顺手一砖")->idx, -1);
  EXPECT_TRUE(risen.isUseEquip(newSword));
  // The rescued wife stays as a companion but no longer counts as a wife, as the next check shows.
  EXPECT_EQ(save->m_dicPD_SD.count(), 2) << "the friend and the former wife";
  seated(he, [](Seat& seat) { EXPECT_EQ(family::wifeCount(seat), 0); });
  EXPECT_TRUE(save->m_dicPD_SD.has("老友"));
  for (const Text& one : {oldSword, newSword, Text("铁锅")}) EXPECT_EQ(countOf(he, one), 1) << one;
  // Four bound herbs from above and six free ones from below make one stack of ten, in which four
  // are still bound.
  EXPECT_EQ(countOf(he, "灵草"), 10);
  EXPECT_EQ(boundOf(he, "灵草"), 4);
  EXPECT_EQ(countOf(he, "铜钱"), 7000 + rooms::roomNumbers().copper);
  refusal(he, kFreeFS_StartFeiSheng);
  EXPECT_TRUE(he.ask(kGetFreeSaveData)->isNoneSD);

  TestClient& home = goHome(he);
  // Ascending doesn't settle the room: the two stones can be fetched now, while the three points
  // wait for its end.
  EXPECT_TRUE(home.ask(kFreeFS_NaQuSonLS)->isSuc) << "what was kept aside still waits";
  EXPECT_FALSE(home.ask(kFreeSL_NeedShowLQ)->lq);
  pass(7 * kDay);
  EXPECT_EQ(home.ask(kFreeSL_LQ_JL)->add, 3);
  EXPECT_TRUE(home.ask(kResetRole4Room)->isSuc);
}

TEST_F(Rooms, AscensionReplacesOnlyTheAncestorsOwnBattleRules) {
  const auto setRule = [](Seat& seat, const Text& person, const Text& art) {
    // A reference to the save's own pointer, so that a new rule set made here lands in the save
    // and not in a local copy.
    Ptr<Battle_AI>& all = seat.save().m_oB_AI;
    if (!all) all = New;
    all->dicAI.set(person, make<Battle_PD_AI>());
    all->dicAI[person]->idx_gf_AI = {art};
  };
  TestClient& he = descend("甲");
  seated(he, [&](Seat& heir) {
    // Both lives share the id, so this opens the upper life next to the heir's seat within the
    // same piece of work.
    Seat ancestor(heir.id());
    setRule(ancestor, "甲", "顺手一砖");
    setRule(ancestor, "老友", "回春针");
    setRule(heir, "甲", "回马枪");
    heir.player().m_uXiuZhenExp = 10000;
    // The rename moves the heir's rule from 甲 to 乙, while the ancestor's is still filed under 甲.
    // Joining must match them as the same person and leave the friend's rule alone.
    renamePlayer(heir, "乙");
  });
  ASSERT_TRUE(he.ask(kFreeFS_StartFeiSheng)->isSuc);
  seated(he, [](Seat& seat) {
    const auto& rules = seat.save().m_oB_AI->dicAI;
    ASSERT_TRUE(rules.has("乙") && rules.has("老友"));
    EXPECT_EQ(rules["乙"]->idx_gf_AI[0], "回马枪");
  });
}

TEST_F(Rooms, TheStorageRoomKeepsPiecesAndRefusesBoundAndWornOnes) {
  TestClient& he = play("甲");
  const Text sword = givePiece(he), worn = givePiece(he);
  seated(he, [&](Seat& seat) {
    seat.give("灵草", 2, {.bound = true});
    seat.give("灵草", 5);
    seat.player().AddPD_ED("武器", worn);
  });
  // Six is more than the five free herbs, although seven are in the bag. The rest are no amount at
  // all, a worn piece, half a piece, and a withdrawal of something not stored.
  for (const auto& forged : {deposit("灵草", 6), deposit("灵草", -1), deposit("灵草", 0),
                             deposit(worn, 1), deposit(sword, 0.5), withdrawal("灵草")}) {
    refusal(he, kMI_AddSubChangKu, forged);
  }
  for (const auto& ask : {deposit("灵草", 2), deposit("灵草", 3), deposit(sword, 1)}) {
    EXPECT_TRUE(he.ask(kMI_AddSubChangKu, ask)->isSuc);
  }
  // The two deposits used up the five free herbs, so just the bound ones are left and get their
  // own answer.
  EXPECT_EQ(refusal(he, kMI_AddSubChangKu, deposit("灵草", 1)), "绑定物品无法存入仓库");
  restart();
  EXPECT_EQ(he.ask(kMI_GetChangKu)->dic["灵草"]->num, 5);
  he.ask(kMI_AddSubChangKu, withdrawal("灵草"));
  he.ask(kMI_AddSubChangKu, withdrawal(sword));
  EXPECT_EQ(countOf(he, "灵草"), 7);
  EXPECT_EQ(boundOf(he, "灵草"), 2);
  EXPECT_EQ(countOf(he, sword), 1);
  EXPECT_TRUE(he.ask(kMI_GetChangKu)->dic.empty());
}

// The client hears of the part of a pill that training has eaten only with its next report.
TEST_F(Rooms, AStackIsHandedOverWholeThoughTrainingHasBegunAPill) {
  TestClient& he = play("甲");
  WS_CreateRoleSaveData4FreeC journey = plan(he);
  journey.ChooseGoodsDic = {{"淬体丹", 20}};
  // Three ways to hand over a stack: sale, storage and luggage. The client names 20 while the bag
  // has 19.5, and nothing may remain or be refused. The journey can work once only, as he has a
  // room afterwards.
  const std::function<bool()> ways[] = {
      [&] { return he.ask(kMi_Sell4BD_LS, R"({"dic":{"淬体丹":{"num":20}}})")->isSuc; },
      [&] { return he.ask(kMI_AddSubChangKu, deposit("淬体丹", 20))->isSuc; },
      [&] { return he.ask(kCreateRole, journey)->isSuc; },
  };
  for (const auto& handOver : ways) {
    give(he, "淬体丹", 19.5);
    EXPECT_TRUE(handOver());
    EXPECT_EQ(countOf(he, "淬体丹"), 0);
  }
}

TEST_F(Rooms, ALapsedCardOnlyBarsNewKindsFromTheStorageRoom) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) { seat.give("灵草", 9); });
  he.ask(kMI_AddSubChangKu, deposit("灵草", 1));
  // Nine pieces with keys of their own join the herbs to make ten kinds, the limit without a card.
  for (int i = 1; i < 10; ++i) he.ask(kMI_AddSubChangKu, deposit(givePiece(he), 1));
  const Text eleventh = givePiece(he);
  EXPECT_EQ(refusal(he, kMI_AddSubChangKu, deposit(eleventh, 1)), "储藏室已经放满了。");
  seated(he, [](Seat& seat) { cards::extend(seat, cards::Card::Month, 30); });
  EXPECT_TRUE(he.ask(kMI_AddSubChangKu, deposit(eleventh, 1))->isSuc);

  // The card ran for 30 days. Eleven kinds may stay afterwards and a stored kind may still grow,
  // but a new kind needs a place under the old limit.
  pass(40 * kDay);
  refusal(he, kMI_AddSubChangKu, deposit(givePiece(he), 1));
  EXPECT_TRUE(he.ask(kMI_AddSubChangKu, deposit("灵草", 1))->isSuc);
  // The loop counts from the two kinds already carried, the herbs and the piece just refused, up
  // to 100. The next withdrawal still passes and makes 101. After that even herbs, which he also
  // carries, are refused.
  for (int kinds = 2; kinds < 100; ++kinds) givePiece(he);
  EXPECT_TRUE(he.ask(kMI_AddSubChangKu, withdrawal(eleventh))->isSuc);
  EXPECT_EQ(refusal(he, kMI_AddSubChangKu, withdrawal("灵草")), "背包已超出上限");
}

}  // namespace
}  // namespace server

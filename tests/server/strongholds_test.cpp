/*
 * Plays out the contest for strongholds in the other world: attacks, truces, sieges, garrisons,
 * yields, digging and companions. The helpers set up a position directly, through a transaction or
 * a player's seat. The tests then send requests as a client would and compare the answers, pushes,
 * chat lines and stored places. An attack needs an unbroken chain of places back to a seat, so a
 * call of hold often comes before attack or beat. Truces, yields and resident attacks depend on
 * the clock, which the tests move on with pass and restart.
 */
#include "server/other_world/strongholds.h"

#include "community/rules/chat_records.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/chat_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/state_messages.h"
#include "persons/rules/manage_person.h"
#include "server/battle/versus.h"
#include "server/persons/party.h"
#include "tests/server/other_world_test.h"
#include "world/rules/explore_city.h"
#include "world/rules/manage_explore_data.h"
#include "world/rules/special_res.h"

namespace server {
namespace {

using strongholdRules::kAttack;
using strongholdRules::kSiege;
using strongholds::Place;

// The first player of each camp gets these seats.
constexpr const char *kWestSeat = "x_-2_y_4", *kEastSeat = "x_2_y_4";
// These three fill the row between the two seats, x from -1 to 1 at y 4. A player who holds all of
// them has a chain that reaches the other's seat.
constexpr const char *kWestVillage = "x_-1_y_4", *kBorderCity = "x_0_y_4",
                     *kEastVillage = "x_1_y_4";
// The mine borders the western seat. The vein borders kWestVillage, which is how an enemy who
// holds that village can reach it.
constexpr const char *kWestVein = "x_-1_y_3", *kWestMine = "x_-2_y_3";
constexpr double kOverwhelming = 200000;

// Adds shortcuts past long play: hold gives places away without a fight, setExperience settles who
// is stronger, and addMember supplies companions nobody had to win. Only the fight itself goes the
// whole way through requests, in attack, so that the server's own handling is what gets tested.
class Strongholds : public OtherWorldTest {
 protected:
  // A descendant in a room whose residents keep still.
  TestClient& settle(const Text& nick, int camp = rooms::kRighteous) {
    TestClient& client = descend(nick, camp);
    // The delete names no room or player and runs again for each one who settles, so attacks
    // queued up to then are gone. Without it residents could take places while a test lets hours
    // or days pass.
    transact([] { sql("DELETE FROM jobs WHERE kind = 'resident attacks'"); });
    return client;
  }

  // Returns a copy made inside the transaction. It doesn't follow later changes, so ask again
  // after each step that may move a place to another holder.
  static Place placeAt(const TestClient& client, const Text& cell) {
    const int room = memberOf(client).room;
    Place place;
    transact([&] { place = strongholds::placeAt(room, cell); });
    return place;
  }
  static void hold(const TestClient& client, const List<Text>& cells) {
    const int room = memberOf(client).room;
    transact([&] {
      // Credits the yield under the old holders before any place changes hands. Handing over first
      // would count the time already passed for the new holder.
      strongholds::settleYield(rooms::get(room));
      for (const Text& cell : cells) {
        strongholds::handOver(strongholds::placeAt(room, cell), client.id());
      }
    });
  }
  static void setExperience(const TestClient& client, double experience) {
    seated(client, [&](Seat& seat) {
      seat.player().m_uBodyExp = seat.player().m_uXiuZhenExp = experience;
    });
  }
  // The person has to be known to ManagePerson under this name. He is stored in the save and
  // listed under the player's own nick in either case; isInParty decides whether he also fights at
  // the player's side or is merely free to be posted.
  static void addMember(const TestClient& client, const Text& name, bool isInParty) {
    seated(client, [&](Seat& seat) {
      seat.save().m_dicPD_SD.set(name, party::savedFormOf(ManagePerson::GI()->getPDByName(name)));
      ManageSave::GI()->AddShiLiPD(name, seat.nick());
      if (isInParty) seat.player().AddDW(-1, true, name);
    });
  }

  static Text assault(const Text& cell, const Text& type = kAttack) {
    return R"({"pos":")" + cell + R"(","type":")" + type + R"("})";
  }
  // Attacks, and lets the fight play out.
  static void attack(TestClient& client, const Text& cell, const Text& type = kAttack) {
    const auto reply = client.ask(kBattleAtkCity, assault(cell, type));
    // A failed assertion returns from this helper only; the calling test goes on.
    ASSERT_TRUE(reply->isSuc) << reply->tips.str();
    WS_GetBattleStateC shown;
    // The answer carries the recording as JSON. Its battle name is what the state request needs to
    // find the fight.
    shown.m_sRecName = G_Fun::getObFromJosn<MB_RecData>(reply->recData)->sRecBattleName;
    client.ask(kGetBattleState, shown);
    // These five minutes count towards any truce that the attack has started, which tests of exact
    // deadlines must allow for.
    pass(5 * kMinute);
  }
  // `winner` overwhelms `loser`.
  static void beat(TestClient& winner, const TestClient& loser, const Text& cell,
                   const Text& type = kAttack) {
    // Both strengths are set on every call and stay that way afterwards. That lets a later call
    // reverse the roles, as when the founder retakes his seat.
    setExperience(winner, kOverwhelming);
    setExperience(loser, 300);
    attack(winner, cell, type);
  }

  // How many of 40 attacks on a place he would win.
  static int winsAt(const TestClient& client, const Text& cell) {
    const Place place = placeAt(client, cell);
    int wins = 0;
    seated(client, [&](Seat& seat) {
      for (int i = 0; i < 40; ++i) {
        fights::Setup setup = strongholds::assaultOn(seat, place, false);
        // Without an outcome the fight is only decided and nothing follows from it, so the same
        // place can be attacked 40 times under equal conditions.
        setup.outcome = nullptr;
        wins += fights::decide(setup)->isLeftWin;
      }
    });
    return wins;
  }

  // Reads the last line of a chat as battle news, so that line must hold JSON of this type. The
  // result is null when the chat has no lines.
  static Ptr<ChatRC_One4AtkCity> lastNews(TestClient& client, ChatMode mode) {
    WS_FreeGetChatListC ask;
    ask.m_oE = mode;
    const auto lines = client.ask(kFreeGetChatList, ask)->list_h;
    return lines.empty() ? nullptr : G_Fun::getObFromJosn<ChatRC_One4AtkCity>(lines.last()->c);
  }
};

TEST_F(Strongholds, TheEntryBringsTheWholeMap) {
  TestClient& he = settle("甲");
  const auto entry = changePort(he, Port::Other).ask(kGetFreeSaveData);
  const auto table = G_Fun::getObFromJosn<ExploreCityPosD>(entry->CityD);
  // 121 is 11 times 11: both coordinates run from -5 to 5.
  ASSERT_EQ(table->PosData.count(), 121);
  const auto map = ManageExploreData::loadPlaceData("100/config_place_pos_100_2.json");
  int seats = 0;
  for (const auto& [cell, city] : table->PosData) {
    // Places with two even coordinates are cities and the rest villages. So (-2, 4) and (0, 4) are
    // cities, while (-1, 4) and the mine at (-2, 3) are villages.
    EXPECT_EQ(city->name != "村庄", city->pos[0] % 2 == 0 && city->pos[1] % 2 == 0) << cell.str();
    EXPECT_EQ(map->pos_data[cell]->name, city->name);
    // slei is set just for places that are somebody's seat, so this counts the founded ones.
    seats += bool(city->slei);
  }
  EXPECT_EQ(seats, 7);
  EXPECT_EQ(table->PosData[kWestSeat]->appertain[0],
            "甲_" + toText(table->PosData[kWestSeat]->slei->sl_id));
  EXPECT_EQ(entry->resD->dic[kWestMine]->AddKey, "铜钱");
  EXPECT_TRUE(entry->resD->dic[kWestVein]->AddKey.has("二阶"));
}

TEST_F(Strongholds, ANewDescendantBeatsOneLocalAndNeedsCompanyForThree) {
  TestClient& he = settle("甲");
  // The easy fight is tried with low values and the hard one with high values. Winning at 40 and
  // losing at 100 shows that the number of opponents decides, not his gifts. The bounds leave a
  // few of the 40 fights to chance.
  seated(he, [](Seat& seat) { seat.player().m_uB_ZhiZi = seat.player().m_uX_ZhiZi = 40; });
  EXPECT_GE(winsAt(he, kWestVillage), 38);
  seated(he, [](Seat& seat) { seat.player().m_uB_ZhiZi = seat.player().m_uX_ZhiZi = 100; });
  EXPECT_LE(winsAt(he, kBorderCity), 2);
  addMember(he, "牛二斤", true);
  addMember(he, "铁门闩", true);
  EXPECT_GE(winsAt(he, kBorderCity), 36);
}

TEST_F(Strongholds, RefusedAttacksCostNothing) {
  TestClient& he = settle("甲");
  TestClient& enemy = settle("乙", rooms::kEvil);
  // His seat is at x -2 and the city at x 0, so the village between them is missing from the
  // chain.
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault(kBorderCity)), "该据点无法连接到你的家族据点。");
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault("x_-2_y_6")), "没有这个地方。");
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault(kWestSeat)), "不能进攻己方的据点。");
  refusal(he, kBattleAtkCity, assault(kWestSeat, kSiege));
  refusal(he, kBattleAtkCity, assault(kWestVillage, "战斗"));
  // The chain now reaches the enemy's seat in the east and an ally's in the west. The next two
  // refusals therefore come from the camp and the truce, no longer from the distance.
  hold(he, {kWestVillage, kBorderCity, kEastVillage, "x_-3_y_4"});
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault("x_-4_y_4")), "不能进攻己方的据点。");
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault(kEastSeat)), "此地正在免战，还剩24小时0分。");
  // Losing the city cuts the village at x 1 off from his seat. He still holds it, and it borders
  // the target at (1, 3), but a place without a link back to a seat opens no way.
  hold(enemy, {kBorderCity});
  EXPECT_EQ(refusal(he, kBattleAtkCity, assault("x_1_y_3")), "该据点无法连接到你的家族据点。");

  // An ally's seat leads on.
  attack(he, "x_-5_y_4");
  // Four points are too few for an attack, although the mine borders his seat.
  seated(he, [](Seat& seat) { seat.player().m_uXingDongLi = 4; });
  refusal(he, kBattleAtkCity, assault(kWestMine));
  EXPECT_EQ(refusal(goHome(he), kBattleAtkCity, assault(kWestMine)), "该功能仅在异界开放。");
}

TEST_F(Strongholds, AnAttackIsBookedAtOnceAndPaidOnce) {
  TestClient& he = settle("甲");
  const auto first = he.ask(kBattleAtkCity, assault(kWestVillage));
  // The push names him as holder before he has asked to see the battle, so the result is stored
  // when the attack is made and the showing changes nothing.
  EXPECT_EQ(he.pushes(kFreeChangeCity).first()->name, "甲_" + toText(he.id()));
  // The answer is lost, and then the line.
  EXPECT_EQ(he.ask(kBattleAtkCity, assault(kWestVillage))->recData, first->recData);
  restart();
  TestClient& again = changePort(he, Port::Other);
  // The entry still hands over the recording after the restart, so a fight he hasn't finished
  // watching isn't lost.
  EXPECT_TRUE(again.ask(kGetFreeSaveData)->rec_data);
  EXPECT_EQ(placeAt(again, kWestVillage).holder, again.id());
  EXPECT_EQ(countOf(again, "行动力"), 10);
}

TEST_F(Strongholds, TheSecondAttackMeetsTheNewHolderWithHisPartyAndGarrison) {
  TestClient& he = settle("甲");
  TestClient& enemy = settle("乙", rooms::kEvil);
  // Gives the enemy a chain up to the village, which he needs for his attack further down.
  hold(enemy, {kEastVillage, kBorderCity});
  const Text village = R"({"pos":"x_-1_y_4"})";
  // Nobody holds the village yet, so a single local defends it.
  EXPECT_EQ(join(enemy.ask(kFreeGetB_GetDefend, village)->def, " "), "当地修真者");
  attack(he, kWestVillage);

  addMember(he, "牛二斤", true);
  for (const char* name : {"田小雀", "赊三"}) {
    addMember(he, name, false);
    const Text post = R"({"to":"x_-1_y_4","n":")" + Text(name) + R"("})";
    EXPECT_TRUE(he.ask(kFreeB_PaiQian, post)->isSuc);
  }
  // The first was never added as a companion, and the second is sent to a city that the enemy
  // holds.
  refusal(he, kFreeB_PaiQian, R"({"n":"艾半仙","to":"x_-1_y_4"})");
  refusal(he, kFreeB_PaiQian, R"({"n":"赊三","to":"x_0_y_4"})");
  // Three defenders stand at most: the holder, then his party, then the garrison. With one
  // companion in the party a single post is left, so the second man of the garrison doesn't appear
  // and can't be looked at either.
  EXPECT_EQ(join(enemy.ask(kFreeGetB_GetDefend, village)->def, " "), "甲 甲的牛二斤 甲的田小雀");
  EXPECT_EQ(enemy.ask(kFreeGetB_GetPD, R"({"pos":"x_-1_y_4","n":"甲的田小雀"})")->x, 180);
  refusal(enemy, kFreeGetB_GetPD, R"({"pos":"x_-1_y_4","n":"甲的赊三"})");

  beat(enemy, he, kWestVillage);
  const Ptr<ChatRC_One4AtkCity> news = lastNews(he, ChatMode::JiaZu);
  EXPECT_EQ(news->n + news->o_n, "乙甲");
  transact([&] {
    const Ptr<MB_RecData> replay = versus::keptReplay(std::stoi(news->b_id.str()));
    // One attacker and three defenders: the fight used the same line-up that the enemy was shown.
    EXPECT_EQ(replay->m_aryRunRoleD.count(), 4);
  });
  seated(he, [](Seat& seat) {
    // A companion whose post falls goes back to his master's seat, even if he took no part in the
    // fight.
    EXPECT_EQ(seat.save().m_dicShiLiD["甲"]->dicPD_Name["赊三"], kWestSeat);
  });
}

// Starts each test just after the first fall of the founder's seat, with the enemy holding the
// whole row up to it. From here a siege or a second fall ends the founder's game, and both ways
// are checked by expectHisGameOver.
class SeatAtWar : public Strongholds {
 protected:
  // The truce of the founding is over, and the western seat has fallen.
  void SetUp() override {
    Strongholds::SetUp();
    founder = &settle("甲");
    enemy = &settle("乙", rooms::kEvil);
    hold(*enemy, {kEastVillage, kBorderCity, kWestVillage});
    // A place beyond the seat, held so that a test can see it become free when his game ends.
    hold(*founder, {kWestMine});
    // A new seat can't be attacked for 24 hours, so the day has to pass before the first blow.
    pass(kDay);
    beat(*enemy, *founder, kWestSeat);
  }
  // The conqueror keeps the seat, but the loser's other places fall to nobody. The seat itself is
  // finished as well, so it can't be besieged a second time.
  void expectHisGameOver() {
    EXPECT_TRUE(memberOf(*founder).isEnded);
    EXPECT_TRUE(placeAt(*founder, kWestSeat).isEnded);
    EXPECT_EQ(placeAt(*founder, kWestSeat).holder, enemy->id());
    EXPECT_EQ(placeAt(*founder, kWestMine).holder, 0);
    EXPECT_TRUE(lastNews(*founder, ChatMode::JiaZu)->isEnd);
    EXPECT_EQ(refusal(*founder, kBattleAtkCity, assault(kWestMine)), "你游戏已经结束。");
    refusal(*enemy, kBattleAtkCity, assault(kWestSeat, kSiege));
    EXPECT_EQ(goHome(*founder).ask(kFreeGetChatList, R"({"m_oE":5})")->list_h.count(), 2)
        << "the ancestor reads of the fall and of the end";
  }

  TestClient *founder = nullptr, *enemy = nullptr;
};

TEST_F(SeatAtWar, TheSiegeWaitsForTheTruceAndEndsTheGame) {
  EXPECT_TRUE(lastNews(*founder, ChatMode::JiaZu)->isPreEnd);
  EXPECT_EQ(join(enemy->ask(kFreeGetB_WeiGongGetDef, assault(kWestSeat))->def, " "), "甲");
  // The attack has used 5 minutes, and 5 plus 1434 makes 1439 of the truce's 1440. The siege is
  // still refused here and allowed one minute later.
  pass(kDay - 6 * kMinute);
  EXPECT_TRUE(refusal(*enemy, kBattleAtkCity, assault(kWestSeat, kSiege)).has("免战"));
  pass(kMinute);
  beat(*enemy, *founder, kWestSeat, kSiege);
  expectHisGameOver();
}

TEST_F(SeatAtWar, HeRetakesItDuringTheTruceAndASecondFallEndsTheGame) {
  // The truce keeps others from the seat, but not the founder himself.
  beat(*founder, *enemy, kWestSeat);
  EXPECT_EQ(placeAt(*founder, kWestSeat).holder, founder->id());
  // The enemy has lost a conquest, not his own seat, so he gets no warning that his game may end.
  EXPECT_FALSE(lastNews(*enemy, ChatMode::JiaZu)->isPreEnd);
  EXPECT_TRUE(refusal(*enemy, kBattleAtkCity, assault(kWestSeat)).has("免战"));
  pass(kDay);
  // The seat has fallen once already, so a plain attack is enough this time and no siege is
  // needed.
  beat(*enemy, *founder, kWestSeat);
  expectHisGameOver();
}

TEST_F(SeatAtWar, LeavingFreesWhatHeHoldsAndEndsOnlyHisOwnSeat) {
  ASSERT_TRUE(goHome(*enemy).ask(kResetRole4Room)->isSuc);
  const Place seat = placeAt(*founder, kWestSeat);
  // The seat is free again but still alive, because its founder is still playing. The leaver's own
  // seat, checked below, is the one that ends.
  EXPECT_TRUE(seat.holder == 0 && seat.isLivingSeat());
  const Ptr<WS_FreeChangeCityC> told =
      founder->pushes(kFreeChangeCity).find([](const Ptr<WS_FreeChangeCityC>& change) {
        return change->pos == kEastSeat && !change->name;
      });
  EXPECT_TRUE(told && told->slei->isEnd);
}

TEST_F(Strongholds, TheYieldIsPaidOnceAndSettledBeforeAPlaceIsLost) {
  TestClient& he = settle("甲");
  TestClient& enemy = settle("乙", rooms::kEvil);
  hold(he, {kWestVein});
  pass(kDay);
  hold(enemy, {kWestVein});
  pass(kDay);
  const double copper = countOf(he, "铜钱");
  const auto paid = he.ask(kFreeSL_GetCityAdd);
  // The first day, with seat and vein, brings 2 * 34000, and the second, with the seat alone, 2 *
  // 30000: together 128000. If hold didn't settle first, the day with the vein would be lost.
  EXPECT_EQ(paid->addNum, 2 * 34000 + 2 * 30000);
  EXPECT_DOUBLE_EQ(paid->addLS, 24);
  // His seat and the vein weigh 5, beside the three residents' seats.
  EXPECT_NEAR(paid->addWH_LS.at(0).value, 120.0 * 5 / 17, 0.01);
  EXPECT_TRUE(he.pushes(kFreeFlushGoods4Game).empty());
  const auto purse = he.pushes(kFreeFlushPlayerTQ).first();
  EXPECT_TRUE(purse->now == copper + paid->addNum && purse->add == 0);
  // The score follows the same weights: 5 for the day with the vein and 4 for the day without.
  EXPECT_DOUBLE_EQ(memberOf(he).score, 9);

  const auto again = he.ask(kFreeSL_GetCityAdd);
  EXPECT_TRUE(again->addNum == 0 && again->addLS == 0 && again->addWH_LS.empty());
  restart(21 * kDay);
  // Of the 21 days just 5 are paid, at 60000 each, so a long absence doesn't pile up yield. The
  // score stops at the same limit.
  EXPECT_EQ(he.ask(kFreeSL_GetCityAdd)->addNum, 5 * 2 * 30000);
  EXPECT_DOUBLE_EQ(memberOf(he).score, 9 + 5 * 4);
}

TEST_F(Strongholds, ACampHearsOfItsNewcomersAndItsVeins) {
  // Returns the raw text, unlike lastNews, because these lines are read as words and not as battle
  // data.
  const auto lastLine = [](TestClient& client, ChatMode mode) {
    WS_FreeGetChatListC ask;
    ask.m_oE = mode;
    const auto lines = client.ask(kFreeGetChatList, ask)->list_h;
    return lines.empty() ? Text() : lines.last()->c;
  };
  TestClient& he = settle("甲");
  TestClient& enemy = settle("乙", rooms::kEvil);
  EXPECT_TRUE(lastLine(he, ChatMode::ZhengYi).has("【甲】"));
  // The other camp has its own newcomer by now, but its chat shows him nothing.
  EXPECT_FALSE(lastLine(he, ChatMode::XieE));
  hold(he, {kWestVein});
  hold(enemy, {kEastVillage, kBorderCity, kWestVillage});
  beat(enemy, he, kWestVein);
  EXPECT_TRUE(lastLine(he, ChatMode::ZhengYi).has("被【乙】夺走"));
  EXPECT_TRUE(lastLine(enemy, ChatMode::XieE).has("120块"));
}

TEST_F(Strongholds, CompanionsGrowAtTheRoomsRate) {
  const auto dailyGain = [this](const Text& nick, int realm) {
    TestClient& he = descend(nick, rooms::kRighteous, realm);
    addMember(he, "牛二斤", true);
    // Asked once before the day passes, so that the second answer tells what this day has added.
    he.ask(kFreeGetPD_Base);
    pass(kDay);
    return he.ask(kFreeGetPD_Base)->list_dw_sd.first()->add_b;
  };
  const double lowest = dailyGain("甲", 2);
  EXPECT_GT(dailyGain("乙", 3), 2 * lowest);
}

TEST_F(Strongholds, DiggingTakesAShareOfEveryStock) {
  TestClient& he = settle("甲");
  const Text copper = R"({"type":"铜钱"})", stones = R"({"type":"灵石"})";
  // With his seat alone there is no copper to dig; the mine taken below supplies it. The other
  // type is no stock that can be dug at all.
  refusal(he, kFreeSL_GetWaJueLS, copper);
  refusal(he, kFreeSL_GetWaJueLS, R"({"type":"仙玉"})");
  hold(he, {kWestMine, kBorderCity});
  EXPECT_TRUE(he.ask(kFreeSL_GetWaJueLS, stones)->isSuc);
  EXPECT_TRUE(he.ask(kFreeSL_GetWaJueLS, copper)->isSuc);
  // One request digs in all his places with that stock. The list below still shows two of them,
  // and the 12 is what both gave together.
  EXPECT_EQ(countOf(he, "灵石"), 12);
  EXPECT_EQ(countOf(he, "行动力"), 13);
  EXPECT_EQ(he.ask(kFreeSL_GetCityLS, stones)->list.count(), 2);
  EXPECT_EQ(he.ask(kFreeSL_GetCityLS, copper)->list.first()->lave, 194000);
  seated(he, [](Seat& seat) { seat.player().m_uXingDongLi = 0; });
  refusal(he, kFreeSL_GetWaJueLS, copper);
}

TEST_F(Strongholds, WhoBeatsTheLawgiverHasNoAllies) {
  TestClient& he = settle("甲");
  const auto challenge = [&] {
    const auto reply = he.ask(kFreeFB_StartBattle, R"({"f_id":"21000","to_id":"21020"})");
    WS_GetBattleStateC shown;
    shown.m_sRecName = G_Fun::getObFromJosn<MB_RecData>(reply->recData)->sRecBattleName;
    he.ask(kGetBattleState, shown);
    // Lets the fight run out, since a change of camp is looked for only after it.
    pass(kHour);
  };
  setExperience(he, 9000);
  challenge();
  EXPECT_EQ(memberOf(he).camp, rooms::kRighteous);
  setExperience(he, kOverwhelming);
  challenge();
  EXPECT_EQ(memberOf(he).camp, rooms::kIndependent);
  EXPECT_EQ(lastNews(he, ChatMode::World)->n, "甲");
  hold(he, {"x_-3_y_4"});
  // His former ally's seat is now refused for its truce and no longer as a place of his own side.
  // For the same reason it doesn't link him to the place beyond it.
  EXPECT_TRUE(refusal(he, kBattleAtkCity, assault("x_-4_y_4")).has("免战"));
  EXPECT_TRUE(refusal(he, kBattleAtkCity, assault("x_-5_y_4")).has("无法连接"));
}

TEST_F(Strongholds, ResidentsFillTheMapButSpareAPeacefulPlayersSeat) {
  // Uses descend and not settle, because here the residents' attacks have to stay queued.
  TestClient& he = descend("甲");
  const int room = memberOf(he).room;
  pass(2 * kDay - kMinute);
  transact([&] {
    List<Text> seats = New;
    hooks::listFreeSeats(rooms::get(room), rooms::kEvil, seats);
    EXPECT_EQ(seats.count(), 5);
    // Seven seats, and four more places for each of the six residents: at least 31 after nearly
    // two days.
    EXPECT_GE(sqlNumber("SELECT COUNT(*) FROM strongholds WHERE holder != 0"), 7 + 6 * 4);
    // Nothing else is left to one enemy, and the others rest.
    const int enemy = strongholds::placeAt(room, "x_4_y_4").founder;
    sql("UPDATE strongholds SET holder = ? WHERE cell != ?", enemy, kWestSeat);
    sql("DELETE FROM jobs WHERE kind = 'resident attacks' AND account != ?", enemy);
    sql("UPDATE strongholds SET founder = 0 WHERE cell != ?", kWestSeat);
  });
  pass(kDay);
  // His seat is the one place left to take, and a whole day passes without an attack on it.
  EXPECT_EQ(placeAt(he, kWestSeat).holder, he.id());
  // His own attack ends the peace, and within hours the resident goes for his seat.
  attack(he, kWestVillage);
  pass(11 * kHour);
  EXPECT_TRUE(placeAt(he, kWestSeat).hasFallen);
}

TEST_F(Strongholds, AWandererIsBefriendedPaidAndInvitedInThatOrder) {
  TestClient& he = settle("甲");
  const auto guests = he.ask(kFreeGetDWList)->n;
  ASSERT_EQ(guests.count(), 3);
  const Text cheap = R"({"name":")" + guests[0]->name + R"("})";
  const Text dear = R"({"name":")" + guests[2]->name + R"("})";
  // Not among the guests, so there is nobody to befriend.
  refusal(he, kFreeGetDW_JieJiao, R"({"name":"法尊"})");
  EXPECT_EQ(he.ask(kFreeGetDW_JieJiao, cheap)->t, kHour);
  he.ask(kFreeGetDW_JieJiao, dear);
  pass(kHour - 1);
  // One second of the hour is missing, so the gift is still refused. The restart then takes up
  // that second, which shows that the waiting goes on while the server is down.
  EXPECT_EQ(he.ask(kFreeGetDW_JieJiao, cheap)->t, 1);
  EXPECT_FALSE(he.ask(kFreeGetDW_ZengSong, cheap)->name);
  restart(1);
  EXPECT_FALSE(he.ask(kFreeGetDW_YaoQing, cheap)->b);
  // A sub of -1 says that the gift didn't come about, while 0, further down, says that it was
  // already made.
  EXPECT_EQ(he.ask(kFreeGetDW_ZengSong, dear)->sub, -1);
  seated(he, [](Seat& seat) { seat.player().m_uMeiLi = 40; });
  const auto gift = he.ask(kFreeGetDW_ZengSong, cheap);
  // What he paid and what he has left add up to the 30000 he had, so the price is taken exactly
  // once.
  EXPECT_EQ(gift->sub + gift->now, 30000);
  EXPECT_EQ(he.ask(kFreeGetDW_ZengSong, cheap)->sub, 0);
  EXPECT_EQ(countOf(he, "铜钱"), gift->now);

  // He moves on, and remembers it all at his next visit.
  pass(he.ask(kFreeGetDW_JieJiaoT)->t);
  EXPECT_EQ(he.pushes(kFreeGetDW_Flush).count(), 1);
  EXPECT_FALSE(he.ask(kFreeGetDW_YaoQing, cheap)->b);
  pass(36 * kHour);
  // The invitation succeeds without a new friendship or gift, so both were kept while the guest
  // was away. He then leaves the list, which has two names left.
  EXPECT_TRUE(he.ask(kFreeGetDW_YaoQing, cheap)->b);
  EXPECT_EQ(he.pushes(kFreePD_SD_Flush).count(), 1);
  EXPECT_EQ(he.ask(kFreeGetDWList)->n.count(), 2);
  seated(he, [](Seat& seat) { seat.give("铜钱", 1e5); });
  const Text his = R"({"n":")" + guests[0]->name + R"(","num":1})";
  EXPECT_TRUE(he.ask(kFreeZZDW, his)->isSuc) << "he needn't come along to be sponsored";
  // He belongs to the player but isn't in the party yet, so he can't leave it.
  refusal(he, kFreeLeftDW, his);
  EXPECT_TRUE(he.ask(kFreeJoinDW, his)->isSuc);
}

}  // namespace
}  // namespace server

// A week in each kind of room, played by requests alone: the pace, the prices, the residents and
// 法尊 against a descendant who plays sensibly and leaves his fights to the battle rules.
#include <climits>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "activities/rules/descendant_rules.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/city_messages.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/cultivation_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/battle/versus.h"
#include "server/other_world/strongholds.h"
#include "tests/server/other_world_test.h"

namespace server {
namespace {

// What he buys at 青龙堂 in one realm of his own. He strikes by the body.
struct Outfit {
  Text bodyPill, mindPill;
  List<Text> arts, gear;
};
// Takes realms 1 to 4, one row for each. There is no check here: callers pass ownRealm(), which is
// clamped to that range.
const Outfit& outfitOf(int realm) {
  static const Outfit byRealm[] = {
      {"淬体丹", "养气丹", {"回马枪"}, {"百炼刀", "锁子甲"}},
      {"站桩丹", "守静丹", {"开碑掌"}, {"寒铁剑", "寒铁盔", "玄铁甲"}},
      {"铁线丹",
       "望乡丹",
       {"界碑撞", "界碑功", "听钟诀"},
       {"镇宅刀", "族长冠", "百衲甲", "长命锁", "收租靴"}},
      {"雷音丹", "云息丹", {"不熄拳"}, {"避雷簪", "开疆钺", "望祖盔", "巡界履"}}};
  return byRealm[realm - 1];
}

// Each test describes a week by a Plan, playWeek carries it out visit by visit, and
// expectAFairWeek judges the result. The helpers act through requests as a client would; look is
// for reading what a player would see on his screen, and for the starting gifts.
class RoomPace : public OtherWorldTest {
 protected:
  struct Plan {
    int realm = 0, visitsADay = 0;
    Dic<Text, int> luggage = New;
  };
  struct Week {
    // Stays infinite if he never gets that far, which then fails the upper limit of the fair week.
    double daysToAscend = INFINITY;
    // At his last visit.
    int places = 0;
    int lawgiverWins = 0;  // of 20
  };

  void SetUp() override {
    // The base is set up before the skip. The skip leaves SetUp at once, and the test body isn't
    // run.
    OtherWorldTest::SetUp();
    if (!std::getenv("LONG_TESTS")) GTEST_SKIP() << "a week takes several seconds";
  }

  Week playWeek(const Plan& plan) {
    realm_ = plan.realm;
    // The descent sets he_, which look and the other helpers use, so it has to come first.
    he_ = &descend("甲", rooms::kRighteous, realm_);
    look([&](Seat& seat) {
      seat.player().m_uB_ZhiZi = seat.player().m_uX_ZhiZi = 70;
      for (const auto& [name, count] : plan.luggage) seat.give(name, count);
    });
    Week week;
    const double start = exactNow();
    for (int visit = 0; visit < 7 * plan.visitsADay; ++visit) {
      const double days = double(visit) / plan.visitsADay;
      // A visit itself takes time, so only the rest of the interval is waited. With three visits a
      // day they are eight hours apart; after one that took 1 h 20 min, 6 h 40 min remain. The
      // waits in a visit come to at most 1 h 50 min, an hour for the guest and ten minutes for
      // each of five fights, so the rest stays positive.
      pass(start + days * kDay - exactNow());
      playVisit();
      look([&](Seat& seat) {
        // The minimum keeps the first visit at which he could ascend, while the places are
        // overwritten and end as those of the last.
        if (canAscend(seat)) week.daysToAscend = std::min(week.daysToAscend, days);
        week.places = int(strongholds::placesHeldBy(*rooms::memberOf(seat)).size());
      });
    }
    week.lawgiverWins = winsAgainstLawgiver();
    std::printf("ascent after %.1f days, %d places, %d wins\n", week.daysToAscend, week.places,
                week.lawgiverWins);
    return week;
  }

  static void expectAFairWeek(const Week& week) {
    EXPECT_GE(week.daysToAscend, 3);
    // With three visits a day the last one is at day 6.67, so this limit means that he gets there
    // within the week at all.
    EXPECT_LT(week.daysToAscend, 7);
    EXPECT_GE(week.places, 12);
    EXPECT_GE(week.lawgiverWins, 1);
    // The lawgiver must be beatable but no certain win: 1 to 18 of the 20 fights.
    EXPECT_LE(week.lawgiverWins, 18);
  }

 private:
  void look(const std::function<void(Seat&)>& work) { seated(*he_, work); }
  bool canAscend(Seat& seat) const { return descendantRules::canAscend(seat.player(), realm_); }
  int ownRealm() {
    int realm = 0;
    look([&](Seat& seat) { realm = G_Fun::getPD_JJ_Idx(seat.player()); });
    // His own realm can differ from the room's, and he buys by his own. The clamp keeps it within
    // the four outfits.
    return std::clamp(realm, 1, 4);
  }

  // The order matters. Companions join before the attacks, because they fight in his party, and
  // the purchases come before the lightning, which is fought with what he has by then. The track
  // is chosen last, as it holds until his next visit. The digging ends when the server refuses it.
  void playVisit() {
    he_->ask(kFreeGetPD_Base);
    he_->ask(kFreeSL_GetCityAdd);
    hireWanderer();
    attackPlaces();
    buyOutfit();
    studyBooks();
    catchUp();
    faceLightning();
    chooseTrack();
    while (he_->ask(kFreeSL_GetWaJueLS, R"({"type":"铜钱"})")->isSuc) continue;
  }

  // Lets every turn of the running fight pass.
  void watchFight() {
    WS_GetBattleStateC shown;
    // The record's name is needed to ask for the fight's state. A fight must be running, so
    // callers come here right after a successful start.
    look([&](Seat& seat) { shown.m_sRecName = fights::runningRecord(seat)->sRecBattleName; });
    he_->ask(kGetBattleState, shown);
    pass(10 * kMinute);
  }

  // A refusal, for instance for want of coins, is no failure of the test: the caller goes without
  // and tries again at a later visit. Using what he has bought, in contrast, must succeed.
  bool buy(const char* shop, const Text& name, int count = 1) {
    WS_FreeBuyGoods4GameC ask;
    ask.tagN = format("青龙-{0} Lv.1", shop);
    ask.name = name;
    ask.num = count;
    ask.e = SWBPOneClickType::购买;
    return he_->ask(kFreeBuyGoods4Game, ask)->isSuc;
  }
  void use(const Text& name, SWBPOneClickType how) {
    WS_FreeUseGoodsC ask;
    ask.n = name;
    ask.num = 1;
    ask._type = how;
    EXPECT_TRUE(he_->ask(kFreeUseGoods, ask)->isSuc) << name;
  }

  // The cheapest guest of the year, until the party is full.
  void hireWanderer() {
    int companions = 0;
    look([&](Seat& seat) { companions = seat.player().getDW().count(); });
    if (companions == 2) return;
    const Text guest = he_->ask(kFreeGetDWList)->n.first()->name;
    // Carries the name under both keys, so that one text serves all four requests.
    const Text named = R"({"name":")" + guest + R"(","n":")" + guest + R"("})";
    he_->ask(kFreeGetDW_JieJiao, named);
    pass(kHour);
    he_->ask(kFreeGetDW_ZengSong, named);
    // If the guest declines, the visit goes on without him, and the next one starts over with
    // whoever is first then.
    if (he_->ask(kFreeGetDW_YaoQing, named)->b) he_->ask(kFreeJoinDW, named);
  }

  // His own lost seat first, then mines, veins and cities, the nearer to the middle the better.
  static int worthOf(const strongholds::Place& place, int account) {
    const strongholds::Site& site = place.site();
    // 30 beats whatever the formula below can give, as that ends at 20 for a mine in the very
    // middle.
    if (place.founder == account) return 30;
    const int riches = site.mine ? 20 : site.vein ? 10 : site.isCity() ? 3 : 0;
    // A mine at (3, -4) is worth 20 - 3 - 4 = 13, a city at (1, 1) is worth 3 - 2 = 1. Plain land
    // far out falls below zero.
    return riches - std::abs(site.x) - std::abs(site.y);
  }

  // Twice a visit, where he is clearly the stronger.
  void attackPlaces() {
    for (int i = 0; i < 2; ++i) {
      WS_BattleAtkCityC ask;
      ask.type = strongholdRules::kAttack;
      look([&](Seat& seat) {
        const strongholds::Front front(*rooms::memberOf(seat));
        const int power = versus::powerOf(fights::partyOf(seat));
        // Starts below any worth, so that even a place with a negative one is taken when nothing
        // better is open.
        int best = INT_MIN;
        for (const auto& [cell, place] : front.places()) {
          if (!front.objection(place, false).empty()) continue;
          const int worth = worthOf(place, seat.id());
          if (worth <= best) continue;
          // Against defenders of 1000 he needs at least 1300. A place that he skips here leaves
          // best as it was, so a lesser but weaker one can still be chosen.
          if (versus::powerOf(strongholds::defendersOf(seat, place, false)) * 1.3 > power) continue;
          best = worth;
          ask.pos = cell;
        }
      });
      // Without a target, or after a refusal, the second attack is left out too, since nothing has
      // changed that would let it succeed.
      if (!ask.pos || !he_->ask(kBattleAtkCity, ask)->isSuc) return;
      watchFight();
    }
  }

  void buyOutfit() {
    const Outfit& outfit = outfitOf(ownRealm());
    for (const Text& piece : outfit.gear) {
      if (countOf(*he_, piece) == 0 && buy("装备", piece)) use(piece, SWBPOneClickType::装备);
    }
    for (const Text& art : outfit.arts) {
      bool isKnown = false;
      look([&](Seat& seat) { isKnown = bool(seat.player().getWGData(art)); });
      if (isKnown || !buy("功法", art)) continue;
      use(art, SWBPOneClickType::学习);
      const Text& type = ME::ManageExplains::GI()->getExplainByName(art)->type;
      WS_FreeSetWG_C takeUp;
      takeUp.n = art;
      // An art of one of these kinds has a slot of its own; the others share slot 0.
      takeUp.idx = cultivation::isKind(type) ? personGrowth::innerSlotOf(type) : 0;
      EXPECT_TRUE(he_->ask(kFreeSetWG, takeUp)->isSuc) << art;
    }
  }

  // Cheap books become attribute points, and copies of his art become its practice.
  void studyBooks() {
    int room = 0;
    look([&](Seat& seat) { room = seat.player().JD_getMax() - seat.player().JD_getPJ_Num(); });
    // Each book fills one free point and ends the loop when it can't be bought. With room for 3,
    // the points go to 力量, 体质 and 力量.
    for (; room > 0 && buy("功法", "劈柴刀法"); --room) {
      use("劈柴刀法", SWBPOneClickType::参悟);
      he_->ask(kFreeJiaDian, room % 2 ? R"({"dicAdd":{"力量":1}})" : R"({"dicAdd":{"体质":1}})");
    }
    WS_FreeWuGongLearnC practice;
    practice._type = SWBPOneClickType::学习;
    look([&](Seat& seat) { practice.n = seat.player().m_sWaiGong1; });
    // The purse must hold twice what catchUp asks for, so practice waits until there is plenty.
    if (countOf(*he_, "铜钱") < 800000 || !buy("功法", practice.n)) return;
    he_->ask(kFreeHeCheng, R"({"num":1,"n":")" + practice.n + R"("})");
    he_->ask(kFreeWuGongLearn, practice);
  }

  // Once his purse is full, he spends points on the track that is behind instead of digging.
  void catchUp() {
    if (countOf(*he_, "铜钱") > 400000) he_->ask(kFreeXL4XDL, R"({"type":"心法","num":10})");
  }

  // Up to three tries a visit, with pills that he has, or buys after the first.
  void faceLightning() {
    for (int tries = 0; tries < 3; ++tries) {
      Ptr<JingJieOneData> cap;
      int index = 0;
      // Read anew for each try, because a win moves him on to another stage with its own threshold
      // and pills.
      look([&](Seat& seat) {
        const M_PData& pd = seat.player();
        index = pd.m_uJJ_Idx;
        // One track at the cap is enough to call for the lightning. If neither is there, cap stays
        // empty and the visit goes on.
        if (std::max(pd.m_uBodyExp, pd.m_uXiuZhenExp) < cultivation::capOf(pd)) return;
        if (canAscend(seat)) return;
        cap = XiuLianJingJie::GI()->getCanToJJ(index, false, true);
      });
      if (!cap) return;
      // Stages 0 and 1 share part 4001; stage 12 would give 4012.
      const Text part = R"({"fb_id":")" + toText(4000 + std::max(index, 1)) + R"("})";
      if (!he_->ask(kFreeFB_Enter, part)->isSuc) return;
      WS_FreeFB_StartBattleC fight;
      fight.f_id = "2";
      fight.to_id = "201";
      // Pills that he already has are used from the first try on. He buys them only after a loss,
      // and then only if he has too few.
      fight.isUseDJD =
          countOf(*he_, cap->yaoK) >= cap->yaoV || (tries > 0 && buy("丹药", cap->yaoK, cap->yaoV));
      ASSERT_TRUE(he_->ask(kFreeFB_StartBattle, fight)->isSuc);
      watchFight();
      // Leaves after a win as after a loss, so that the next try can enter again.
      he_->ask(kFreeFB_Left);
    }
  }

  // The body, unless it is at the cap or far ahead; with pills for half the time until his return.
  void chooseTrack() {
    bool isBody = false;
    look([&](Seat& seat) {
      const M_PData& pd = seat.player();
      const double cap = cultivation::capOf(pd);
      const bool isLastStretch = cap > descendantRules::stageOfAscension(realm_)->from;
      // Until the last stretch the mind must keep up with half of the body's experience: with 1000
      // for the body, 500 is enough, while 499 gives the mind its turn. In the last stretch only
      // the body's cap counts.
      isBody = pd.m_uBodyExp < cap && (isLastStretch || pd.m_uXiuZhenExp >= pd.m_uBodyExp / 2);
    });
    he_->ask(kFreeChangeLastXL, isBody ? R"({"m_sLast":"内功"})" : R"({"m_sLast":"心法"})");
    const Outfit& outfit = outfitOf(ownRealm());
    const Text& pill = isBody ? outfit.bodyPill : outfit.mindPill;
    // Buys a full 24 when fewer are left, so luggage of the same kind is used up first.
    if (countOf(*he_, pill) < 24) buy("丹药", pill, 24);
  }

  int winsAgainstLawgiver() {
    int wins = 0;
    look([&](Seat& seat) {
      for (int i = 0; i < 20; ++i) {
        // Both sides are built anew for each fight, and a win adds 1.
        wins += fights::decide({.left = fights::partyOf(seat),
                                .right = fights::personsOf(seat, {"法尊"}),
                                .toNode = "21020"})
                    ->isLeftWin;
      }
    });
    return wins;
  }

  // Not owned; empty until playWeek has let him descend.
  TestClient* he_ = nullptr;
  int realm_ = 0;
};

TEST_F(RoomPace, TheLowestRoomNeedsThreeVisitsADay) {
  expectAFairWeek(playWeek({.realm = 2, .visitsADay = 3}));
}

TEST_F(RoomPace, TheMiddleRoomNeedsThreeVisitsADay) {
  expectAFairWeek(playWeek({.realm = 3, .visitsADay = 3}));
}

TEST_F(RoomPace, TheHighestRoomNeedsFourVisitsADayAndLuggage) {
  // The first two are the pills of his outfit at realm 4. With 99 of each he spends nothing on
  // them until fewer than 24 remain.
  const Dic<Text, int> luggage = {{"雷音丹", 99}, {"云息丹", 99}, {"定雷丹", 30}, {"引雷丹", 30}};
  expectAFairWeek(playWeek({.realm = 4, .visitsADay = 4, .luggage = luggage}));
}

}  // namespace
}  // namespace server

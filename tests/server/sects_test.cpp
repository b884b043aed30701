/*
 * Checks the life of a sect on a test server: founding, joining, posts, expulsion, study, lessons,
 * errands and the residents who fill it, then the lesson prices alone without a server. Requests
 * are built by `body` and sent through a TestClient, and the stored sect, member and skill are
 * read back to see what really changed. Where play would take too long, `change` and `seated`
 * write the wanted state directly. Much of it is arithmetic over several steps, so an amount given
 * or donated early in a test is often chosen for a refusal further down.
 */
#include <tuple>

#include "community/rules/contest_rules.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "data/pd_sd.h"
#include "interact/rules/mc_action.h"
#include "net/protocol/companion_messages.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/task_messages.h"
#include "net/protocol/trial_messages.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_skill_ma.h"
#include "server/goods/bag.h"
#include "server/sects/sect_errands.h"
#include "server/sects/sect_store.h"
#include "server/server_test.h"
#include "server/world/tasks.h"

namespace server {
namespace {

// Sect 1 exists from the start and can be joined at once. 4 is the id that the first sect founded
// in a test gets, so `founder` fits one call a test.
constexpr int kOpenSect = 1, kOwnSect = 4;
// Two digits added to a giver's number name the action there: 03 asks for the errand, 02 hands it
// in, 04 gives it up. So 150103 asks the common giver.
constexpr int kCommonGiver = 1501, kKitchen = 1502, kArmoury = 1503;

class Sects : public ServerTest {
 protected:
  // JSON with single quotes, and numbers in place of {0}…
  template <class... Values>
  static Text body(const Text& fields, const Values&... values) {
    // Values are filled in before the quotes are turned, so an apostrophe inside a value would
    // become a double quote too and break the JSON.
    return "{" + format(fields, values...).replace("'", "\"") + "}";
  }
  static void setRealm(const TestClient& he, int realm) {
    seated(he, [&](Seat& seat) {
      // Realm 4 gives 10 and realm 3 gives 1. Realms 1 and 2 would go below zero and are held at
      // 0. The experience is set just past the start of the realm.
      seat.player().m_uJJ_Idx = std::max(0, 9 * realm - 26);
      seat.player().m_uXiuZhenExp = XiuLianJingJie::GI()->getJJ4Idx(realm)->from + 1;
    });
  }
  // The leader of the sect `kOwnSect`, with 1000 stones left.
  TestClient& founder() {
    // Realm 4 and 1000 stones are what founding asks for, as the first test shows, so half of the
    // 2000 is left.
    TestClient& he = play("甲");
    setRealm(he, 4);
    give(he, "灵石", 2000);
    EXPECT_TRUE(he.ask(kZM_Create, R"({"name":"早起宗"})")->isSuc);
    return he;
  }
  TestClient& joiner(const Text& nick, int sect) {
    TestClient& he = play(nick);
    EXPECT_TRUE(he.ask(kZM_Join, body("'zm_id':{0}", sect))->isSuc);
    return he;
  }
  static void enterGround(TestClient& he) {
    // An ASSERT in a helper ends just the helper. The calling test goes on, marked as failed.
    ASSERT_TRUE(he.ask(kFreeFB_Enter, R"({"fb_id":"1000"})")->isSuc);
  }
  static Ptr<FB_CostN> errandOf(TestClient& he, int giver) {
    // Asking again returns the errand already open instead of drawing another, so this can be
    // called freely.
    return he.ask(kFreeFB_GetCostN, body("'id':'{0}03'", giver))->fb_n;
  }
  static Text handIn(int giver, const Text& more = "") {
    // `more` is put right behind the last field and has to bring its own comma, as in
    // ",'is_tb':true".
    return body("'id':'{0}02','f_id':'{0}'{1}", giver, more);
  }
  static void runErrand(TestClient& he, int giver) {
    // Hands in exactly the first good asked for, which suits errands that want plain goods and not
    // a chosen piece.
    const Ptr<FB_CostN> errand = errandOf(he, giver);
    give(he, errand->costName[0], errand->costNum[0]);
    ASSERT_TRUE(he.ask(kFreeFB_RunOne, handIn(giver))->isSuc);
  }
  static Text appointment(const TestClient& who, int slot) {
    // Slot 0 is the leader's own post, so appointing somebody to it hands the sect over.
    return body("'isRenM':true,'id':{0},'idx':{1}", who.id(), slot);
  }
  static sects::Sect stored(int id) {
    sects::Sect sect;
    transact([&] { sect = sects::needSect(id); });
    return sect;
  }
  static void change(int id, const std::function<void(sects::Sect&)>& work) {
    // Reading, changing and storing happen in one transaction. `work` gets a copy, so without the
    // store its change would be lost.
    transact([&] {
      sects::Sect sect = sects::needSect(id);
      work(sect);
      sects::store(sect);
    });
  }
  static sects::Member standing(const TestClient& he) {
    sects::Member member;
    // Somebody without a sect comes back as an empty member, whose sect is 0 and whose post is
    // unset, so tests can compare without a special case.
    transact([&] { member = sects::membership(Account(he.id())).value_or(sects::Member()); });
    return member;
  }
  static ZM_SkillC skillOf(int sect, const Text& name) {
    ZM_SkillC skill;
    // The sect must already know the skill, since the entry is dereferenced unchecked.
    transact([&] { skill = *sects::skillsOf(sect)[name]; });
    return skill;
  }
};

TEST_F(Sects, FoundingNeedsRealmStonesAndAFreeName) {
  TestClient& he = play("甲");
  // He lacks both the realm and, by one, the stones. The realm is checked first, so its answer is
  // the one that shows.
  give(he, "灵石", 999);
  const Text ask = R"({"name":"早起宗"})";
  EXPECT_TRUE(refusal(he, kZM_Create, ask).has("元婴期"));
  setRealm(he, 4);
  EXPECT_EQ(refusal(he, kZM_Create, ask), "灵石不足。");
  give(he, "灵石", 1001);
  // The refused names cost nothing: 999 and 1001 stones make 2000, and after the one success
  // exactly 1000 are left.
  for (const char* name : {"", "占座门", "[FF00]", "一二三四五六七"}) {
    refusal(he, kZM_Create, body("'name':'{0}'", name));
  }
  ASSERT_TRUE(he.ask(kZM_Create, ask)->isSuc);
  EXPECT_EQ(countOf(he, "灵石"), 1000);
  refusal(he, kZM_Create, R"({"name":"晚起宗"})");
  const Ptr<ZM_BaseInfoRC> info = he.ask(kZM_ChaKan)->zm_rc;
  EXPECT_EQ(info->ls, 500);
  EXPECT_EQ(info->lq, 500);
  EXPECT_EQ(info->dicHX_PD["宗主"][0]->name, "甲");

  // The last member takes the sect with him; its name is free again, its id is not.
  ASSERT_TRUE(he.ask(kZM_Leave)->isSuc);
  refusal(he, kZM_ChaKan, body("'checkID':{0}", kOwnSect));
  // The second founding takes the last 1000 stones.
  ASSERT_TRUE(he.ask(kZM_Create, ask)->isSuc);
  EXPECT_EQ(standing(he).sect, kOwnSect + 1);
}

TEST_F(Sects, BothStepsOfJoiningCheckPowerAndRoom) {
  TestClient& leader = founder();
  TestClient& he = play("乙");
  int power = 0;
  // His exact power serves as the limit below. A limit equal to it keeps him out and one less lets
  // him in, so he has to exceed it.
  seated(he, [&](Seat& seat) { power = seat.player().getSumFT(true); });
  const Text check = body("'zm_id':{0},'isCheck':true", kOwnSect),
             join = body("'zm_id':{0}", kOwnSect);
  refusal(leader, kZM_SetMinFT, R"({"ft":-1})");
  ASSERT_TRUE(leader.ask(kZM_SetMinFT, body("'ft':{0}", power))->isSuc);
  for (const Text& ask : {check, join}) refusal(he, kZM_Join, ask);
  ASSERT_TRUE(leader.ask(kZM_SetMinFT, body("'ft':{0}", power - 1))->isSuc);
  // Two accepted changes at 10 stones each. The negative limit was refused and cost nothing.
  EXPECT_EQ(countOf(leader, "灵石"), 980);
  EXPECT_EQ(he.ask(kZM_Join, check)->name, "早起宗");
  // The first step is a mere check and must not make him a member.
  EXPECT_EQ(standing(he).sect, 0);

  transact([] {
    // Nineteen residents and the leader make twenty, the most for a new sect. The list then has
    // two pages of ten, and a third is refused.
    for (int i = 1; i < 20; ++i) sects::admit(kOwnSect, Account::createResident(toText(i)));
  });
  for (const Text& ask : {check, join}) EXPECT_EQ(refusal(he, kZM_Join, ask), "该宗门人数已满。");
  EXPECT_EQ(he.ask(kZM_AllPD, body("'zm_id':{0},'page':1", kOwnSect))->list[0]->nick, "甲");
  EXPECT_EQ(he.ask(kZM_AllPD, body("'zm_id':{0},'page':2", kOwnSect))->list.count(), 10);
  refusal(he, kZM_AllPD, body("'zm_id':{0},'page':3", kOwnSect));
}

TEST_F(Sects, OnlyThoseInChargeDecide) {
  TestClient& leader = founder();
  TestClient& he = joiner("乙", kOwnSect);
  TestClient& outsider = joiner("丙", kOpenSect);
  give(he, "灵石", 100);
  // Chosen so that one extension is affordable and a second is not.
  change(kOwnSect, [](sects::Sect& sect) { sect.stones = sect.development = 1400; });
  const Text expelLeader = body("'isZhuChu':true,'id':{0}", leader.id());
  refusal(he, kZM_RenMian, R"({"isPre":true})");
  refusal(he, kZM_GetName, appointment(he, 1));
  refusal(he, kZM_KuoJian);
  refusal(he, kZM_SetMinFT, R"({"ft":5})");
  refusal(he, kZM_YanXi, R"({"name":"炼丹"})");
  refusal(he, kZM_Leave, expelLeader);
  // A donation must be at least 10 stones and no more than the 100 he holds.
  for (const int count : {-10, 9, 101}) refusal(he, kZM_JuanXian, body("'num':{0}", count));

  // Even the leader can't appoint an outsider, use an unknown slot, appoint, dismiss or expel
  // himself, expel somebody of another sect, or leave while others remain.
  refusal(leader, kZM_RenMian, appointment(outsider, 1));
  refusal(leader, kZM_RenMian, appointment(he, 10));
  refusal(leader, kZM_RenMian, appointment(leader, 1));
  refusal(leader, kZM_RenMian, body("'id':{0}", leader.id()));
  refusal(leader, kZM_Leave, expelLeader);
  refusal(leader, kZM_Leave, body("'isZhuChu':true,'id':{0}", outsider.id()));
  refusal(leader, kZM_Leave);

  ASSERT_TRUE(leader.ask(kZM_RenMian, appointment(he, 3))->isSuc);
  // The second appointment moves him out of the elder's post, so nobody holds two. Each one cost
  // 20 stones, hence 960.
  const Ptr<ZM_BaseInfoRC> info = leader.ask(kZM_RenMian, appointment(he, 1))->zm_rc;
  EXPECT_FALSE(info->dicHX_PD.has("长老")) << "a member holds one post";
  EXPECT_EQ(countOf(leader, "灵石"), 960);
  EXPECT_EQ(refusal(leader, kZM_RenMian, appointment(joiner("丁", kOwnSect), 1)),
            "这个职位没有空缺。");
  // His post lets him extend the sect but not appoint people. The preview names the price in
  // development and takes nothing.
  refusal(he, kZM_RenMian, R"({"isPre":true})");
  EXPECT_EQ(he.ask(kZM_KuoJian, R"({"pre":true})")->fzd, 500);
  ASSERT_TRUE(he.ask(kZM_KuoJian)->isSuc);
  // The extension took 1000 stones and 500 development from 1400 each, so the next one fails for
  // want of stones.
  EXPECT_EQ(stored(kOwnSect).stones, 400);
  EXPECT_EQ(stored(kOwnSect).development, 900);
  EXPECT_EQ(refusal(he, kZM_KuoJian), "宗门灵石不足。");
  // With plenty of both, the refusals that follow can come only from the sect's level, which 10
  // ends.
  change(kOwnSect,
         [](sects::Sect& sect) { sect.level = 10, sect.stones = sect.development = 99999; });
  refusal(he, kZM_KuoJian, R"({"pre":true})");
  refusal(he, kZM_KuoJian);
}

TEST_F(Sects, TheExpelledLosesHisStandingAndWaitsFiveDays) {
  TestClient& first = founder();
  TestClient& heir = joiner("乙", kOwnSect);
  // Ten stones make one point of contribution, and the odd nine bring nothing.
  EXPECT_EQ(first.ask(kZM_JuanXian, R"({"num":109})")->gx, 10);
  ASSERT_TRUE(first.ask(kZM_RenMian, appointment(heir, 0))->isSuc);
  EXPECT_FALSE(standing(first).post);
  // He is inside the sect's ground when he is expelled. The givers there must refuse him at once,
  // but the way out has to stay open.
  enterGround(first);
  ASSERT_TRUE(heir.ask(kZM_Leave, body("'isZhuChu':true,'id':{0}", first.id()))->isSuc);
  EXPECT_EQ(standing(first).sect, 0);
  EXPECT_EQ(heir.ask(kZM_AllPD, body("'zm_id':{0},'page':1", kOwnSect))->list.count(), 1);
  refusal(first, kFreeFB_GetCostN, R"({"id":"150103"})");
  refusal(first, kFreeFB_RunOne, handIn(kKitchen));
  ASSERT_TRUE(first.ask(kFreeFB_Left)->isSuc);
  refusal(first, kZM_In);
  refusal(first, kFreeFB_Enter, R"({"fb_id":"1000"})");
  refusal(first, kTS_LingQu, R"({"n":"宗门任务"})");

  const Text join = body("'zm_id':{0}", kOwnSect);
  // One minute short of five days, with the server down meanwhile: the wait must survive a
  // restart, and the minute left is told as one day.
  restart(5 * kDay - 60);
  EXPECT_TRUE(refusal(first, kZM_Join, join).has("1天"));
  pass(60);
  ASSERT_TRUE(first.ask(kZM_Join, join)->isSuc);
  // Coming back doesn't restore the 10 points he once earned.
  EXPECT_EQ(standing(first).contributionEver, 0);
}

TEST_F(Sects, OneWhoseLeaderIsReportedLosesItsName) {
  TestClient& leader = founder();
  TestClient& member = joiner("乙", kOwnSect);
  TestClient &third = play("丙"), &fourth = play("丁");
  transact([] { sql("UPDATE accounts SET created_address = id"); });  // one each
  for (TestClient* one : {&member, &third, &fourth}) setRealm(*one, 3);
  // The sect enters the war under its old name, so the war list has to follow the later change
  // too.
  ASSERT_TRUE(leader.ask(kFreePK_BiWuBaoMing4ZM)->isSuc);
  const auto report = [](const TestClient& accused, const std::vector<TestClient*>& by) {
    for (TestClient* one : by) {
      const auto reply = one->ask(kFreeJuBao, body("'id':{0}", accused.id()));
      EXPECT_TRUE(reply->isSuc) << reply->tips;
    }
  };
  // Three reports against a plain member leave the sect's name alone. The same number against the
  // leader replaces it with a plain one that carries the sect's id.
  report(member, {&leader, &third, &fourth});
  EXPECT_EQ(member.ask(kZM_ChaKan)->zm_rc->zm_name, "早起宗");
  report(leader, {&member, &third, &fourth});
  EXPECT_EQ(member.ask(kZM_ChaKan)->zm_rc->zm_name, "无名宗·4");
  const Text warList = body("'idx':{0},'zm_id':{1}", contestRules::kSectWar, kOwnSect);
  EXPECT_EQ(member.ask(kFreePK_GetBiWuRank, warList)->zm_name, "无名宗·4");
}

TEST_F(Sects, AStudyCountsEveryMidnightOnceUpToTheBandsCap) {
  TestClient& he = founder();
  // The high limit keeps residents out, so nobody but the founder moves the sect's numbers.
  change(kOwnSect, [](sects::Sect& sect) { sect.leastPower = 2'000'000'000; });
  const Text ask = R"({"name":"炼丹"})";
  refusal(he, kZM_YanXi, R"({"name":"武技"})");
  const Ptr<WS_ZM_YanXiRC> learnt = he.ask(kZM_YanXi, ask);
  EXPECT_TRUE(learnt->isFlush);
  // A new sect has 500 of each, so learning took 400 stones and 400 energy. The 100 left don't pay
  // for the second skill.
  EXPECT_EQ(learnt->ls, 100);
  EXPECT_EQ(learnt->lq, 100);
  EXPECT_FALSE(stored(kOwnSect).study) << "learning a skill doesn't begin its study";
  refusal(he, kZM_YanXi, R"({"name":"炼器"})");
  // The same request has two meanings: the first time the sect learns the skill, and once it knows
  // it, the request begins the study.
  EXPECT_FALSE(he.ask(kZM_YanXi, ask)->isFlush);
  enterGround(he);
  for (int i = 0; i < 3; ++i) runErrand(he, kKitchen);

  restart(3 * kDay);  // 330 points: 40, 60, 80 and 100 lead to level 5
  EXPECT_EQ(skillOf(kOwnSect, "炼丹").lv, 5);
  EXPECT_EQ(skillOf(kOwnSect, "炼丹").propress, 50);
  // A study called off keeps its 50 points, gains none at the next midnight, and goes on from
  // there when begun again.
  ASSERT_TRUE(he.ask(kZM_YanXi, R"({"isQX":true})")->isQX);
  pass(kDay);
  EXPECT_EQ(skillOf(kOwnSect, "炼丹").propress, 50);
  ASSERT_TRUE(he.ask(kZM_YanXi, ask)->isSuc);
  pass(30 * kDay);
  // Thirty midnights would lead further, but 10 is the most for a sect of this level.
  EXPECT_EQ(skillOf(kOwnSect, "炼丹").lv, 10);
}

TEST_F(Sects, AnArtOfAHigherGradeTakesTheAskersFragments) {
  TestClient& he = founder();
  change(kOwnSect, [](sects::Sect& sect) { sect.stones = sect.energy = 2000; });
  const Text ask = R"({"name":"火签令"})";
  // Nine fragments are one too few. With the tenth the sect learns the art, and all ten come out
  // of the asker's bag, not out of the sect's store.
  give(he, "火签令碎片", 9);
  refusal(he, kZM_YanXi, ask);
  give(he, "火签令碎片", 1);
  EXPECT_EQ(he.ask(kZM_YanXi, ask)->lq, 1000);
  ASSERT_TRUE(he.ask(kZM_JuanXian, R"({"num":500})")->isSuc);
  EXPECT_EQ(refusal(he, kZM_XueXi, ask), "火签令碎片不足。");
  give(he, "火签令碎片", 3);
  ASSERT_TRUE(he.ask(kZM_XueXi, ask)->isSuc);
  // The first lesson takes one of the three fragments. The next is refused although two are left,
  // because the sect's own level is just 1.
  EXPECT_EQ(countOf(he, "火签令碎片"), 2);
  EXPECT_EQ(refusal(he, kZM_XueXi, ask), "不能超过宗门的技能等级。");
}

TEST_F(Sects, ALessonTakesItsPriceAndKeepsToTheRealm) {
  TestClient& he = joiner("甲", kOpenSect);
  const Text ask = R"({"name":"种植"})";
  // The first lesson costs 20 contribution and 100 stones. Donating 190 of 289 gives 19 points,
  // one too few. Ten more reach 20 but leave 89 stones, and the 11 given later make exactly 100.
  give(he, "灵石", 289);
  ASSERT_TRUE(he.ask(kZM_JuanXian, R"({"num":190})")->isSuc);
  EXPECT_EQ(refusal(he, kZM_XueXi, ask), "宗门贡献不足。");
  ASSERT_TRUE(he.ask(kZM_JuanXian, R"({"num":10})")->isSuc);
  EXPECT_EQ(refusal(he, kZM_XueXi, ask), "灵石不足。");
  give(he, "灵石", 11);
  const Ptr<WS_ZM_XueXiRC> reply = he.ask(kZM_XueXi, ask);
  EXPECT_TRUE(he.pushes(kFreeFlushZM_SK_One).empty());
  EXPECT_EQ(reply->lq, 1980);
  EXPECT_EQ(countOf(he, "灵石"), 0);
  EXPECT_EQ(standing(he).contribution, 0);
  // Spending lowers the contribution he has but not the sum he ever earned.
  EXPECT_EQ(standing(he).contributionEver, 20);

  give(he, "灵石", 9000);
  ASSERT_TRUE(he.ask(kZM_JuanXian, R"({"num":5000})")->isSuc);
  refusal(he, kZM_XueXi, R"({"name":"裁纸刀"})");
  refusal(he, kZM_XueXi, R"({"name":"界碑撞"})");
  // Level 12 is beyond his realm. Once the realm is raised, the same request gets as far as the
  // sect's energy, of which 35 isn't enough.
  seated(he, [](Seat& seat) { seat.player().m_oZM_SK->m_oDic["种植"]->lv = 11; });
  EXPECT_TRUE(refusal(he, kZM_XueXi, ask).has("筑基期"));
  setRealm(he, 2);
  change(kOpenSect, [](sects::Sect& sect) { sect.energy = 35; });
  EXPECT_EQ(refusal(he, kZM_XueXi, ask), "宗门灵气值不足。");
}

TEST_F(Sects, ACompanionLearnsOnlyArtsAndComesByAPush) {
  TestClient& he = joiner("甲", kOpenSect);
  setRealm(he, 2);
  give(he, "灵石", 2000);
  ASSERT_TRUE(he.ask(kZM_JuanXian, R"({"num":1000})")->isSuc);
  const Text ask = R"({"name":"藤杖点名","pd_name":"杜板凳"})";
  // Refused twice, first because the person isn't a companion, then because he has no `m_body`
  // left.
  refusal(he, kZM_XueXi, ask);
  seated(he, [](Seat&) { ManageSave::GI()->AddFriend("杜板凳", 60); });
  ASSERT_TRUE(he.ask(kFreeJoinDW, R"({"n":"杜板凳","a_id":"42450_邀请"})")->isSuc);
  seated(he, [](Seat& seat) { seat.save().m_dicPD_SD["杜板凳"]->m_body = 0; });
  refusal(he, kZM_XueXi, ask);
  seated(he, [](Seat& seat) {
    PD_SD& pupil = *seat.save().m_dicPD_SD["杜板凳"];
    pupil.m_body = 3000;
    // An art with idx -1 at level 3 and with 9 experience. The lesson must begin at level 1 with
    // no experience, and not continue from here.
    const auto forgotten = make<PDWuGongData>("藤杖点名", 3, -1, -1);
    forgotten->exp = 9;
    pupil.m_dicWG.set("武技", forgotten);
  });
  refusal(he, kZM_XueXi, R"({"name":"种植","pd_name":"杜板凳"})");
  for (int lv = 1; lv <= 2; ++lv) {
    ASSERT_TRUE(he.ask(kZM_XueXi, ask)->isSuc);
    const auto pupil = he.pushes(kFreePD_SD_Flush)[0]->l_sd[0]->toPD();
    EXPECT_EQ(pupil->getWGData("藤杖点名")->lsLV, lv);
    EXPECT_EQ(pupil->getWGData("藤杖点名")->exp, 0);
  }
  // The two lessons cost 150 and 60 stones. They come out of the player's purse, though his own
  // level in the art stays 0.
  EXPECT_EQ(countOf(he, "灵石"), 1000 - 150 - 60);
  seated(he, [](Seat& seat) { EXPECT_EQ(sectLessons::levelOf(seat.player(), "藤杖点名"), 0); });
}

TEST_F(Sects, AnErrandStaysUntilItIsDeliveredOrGivenUp) {
  TestClient& he = joiner("甲", kOpenSect);
  // The giver answers only to somebody inside the sect's ground.
  refusal(he, kFreeFB_GetCostN, R"({"id":"150103"})");
  enterGround(he);
  const Ptr<FB_CostN> errand = errandOf(he, kCommonGiver);
  restart();
  EXPECT_EQ(errandOf(he, kCommonGiver)->costName[0], errand->costName[0]);
  // One short of the amount, so this refusal is about the goods. The next uses the asking action
  // to hand in, and neither may use up the errand.
  give(he, errand->costName[0], errand->costNum[0] - 1);
  refusal(he, kFreeFB_RunOne, handIn(kCommonGiver));
  refusal(he, kFreeFB_RunOne, R"({"id":"150103","f_id":"1501"})");
  give(he, errand->costName[0], 1);
  // Taken right before the delivery, so that the differences below are the sect's share of this
  // one errand.
  const sects::Sect before = stored(kOpenSect);
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, handIn(kCommonGiver))->isSuc);
  EXPECT_EQ(countOf(he, errand->costName[0]), 0);
  EXPECT_EQ(countOf(he, "灵石"), 8);
  EXPECT_EQ(standing(he).contribution, 10);
  EXPECT_EQ(stored(kOpenSect).stones, before.stones + 10);
  EXPECT_EQ(stored(kOpenSect).energy, before.energy + 20);
  EXPECT_EQ(stored(kOpenSect).development, before.development + 10);
  EXPECT_EQ(errandOf(he, kCommonGiver)->times, 1);

  // Giving up must bring a different wish. The draw is random, so one try could pass by luck, and
  // fifteen make that unlikely.
  for (int i = 0; i < 15; ++i) {
    const Text wanted = errandOf(he, kCommonGiver)->costName[0];
    ASSERT_TRUE(he.ask(kFreeFB_FangQi, R"({"id":"150104"})")->isSuc);
    EXPECT_NE(errandOf(he, kCommonGiver)->costName[0], wanted);
  }
  refusal(he, kFreeFB_FangQi, R"({"id":"150304"})");
}

TEST_F(Sects, AnErrandTakesFinerPillsAfterThePlainOnes) {
  TestClient& he = joiner("甲", kOpenSect);
  enterGround(he);
  seated(he, [](Seat& seat) {
    // A node of this type leads to the errand of the common giver. Its wish is overwritten through
    // the shared pointer, so the delivery below asks for three pills of a known kind.
    MC_ActionOne_D node;
    node.special_type = "宗门";
    const Ptr<FB_CostN> errand = sects::openErrand(seat, node);
    errand->costName = {"站桩丹"};
    errand->costNum = List<int>{3};
  });
  give(he, "站桩丹", 1);
  give(he, "站桩丹+1", 1, {.level = 2});
  refusal(he, kFreeFB_RunOne, handIn(kCommonGiver));
  // One plain and one finer pill were too few for three. Now there are one plain and three finer:
  // the plain one goes first, then two finer, and one is left.
  give(he, "站桩丹+1", 2, {.level = 2});
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, handIn(kCommonGiver))->isSuc);
  EXPECT_EQ(countOf(he, "站桩丹"), 0);
  EXPECT_EQ(countOf(he, "站桩丹+1"), 1);
}

TEST_F(Sects, TheArmouryTakesTheChosenPieceOrJade) {
  TestClient& he = joiner("甲", kOpenSect);
  enterGround(he);
  const Text wanted = errandOf(he, kArmoury)->costName[0];
  // Makes a new piece, puts it into his bag and returns the delivery that names it by its key.
  const auto withPiece = [&](const Text& name) {
    WS_FreeFB_RunOneC ask;
    ask.id = "150302";
    ask.f_id = "1503";
    seated(he, [&](Seat& seat) {
      const Ptr<GoodsInfoData> piece = bag::newPiece(seat, *LianQi_Ma::GI()->getDByName(name));
      seat.givePiece(piece);
      ask.zb_n = piece->gi_id;
    });
    return ask;
  };
  // Handing in without a choice settles nothing. The reply asks back, naming the wanted piece and
  // the price of three jade instead.
  const Ptr<WS_FreeFB_RunOneRC> question = he.ask(kFreeFB_RunOne, handIn(kArmoury));
  EXPECT_EQ(question->zb_n, wanted);
  EXPECT_EQ(question->tb->tb_num, 3);
  EXPECT_EQ(standing(he).contribution, 0);
  refusal(he, kFreeFB_RunOne, withPiece("遮阳笠"));
  const WS_FreeFB_RunOneC right = withPiece(wanted);
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, right)->isSuc);
  EXPECT_EQ(countOf(he, right.zb_n), 0);

  // Five jade pay for one errand at three, and the two left are too few for the next. With the
  // piece before, two deliveries brought 24 stones each.
  give(he, "一阶灵玉", 5);
  ASSERT_TRUE(he.ask(kFreeFB_RunOne, handIn(kArmoury, ",'is_tb':true"))->isSuc);
  EXPECT_EQ(refusal(he, kFreeFB_RunOne, handIn(kArmoury, ",'is_tb':true")), "一阶灵玉不足。");
  EXPECT_EQ(countOf(he, "灵石"), 48);
}

TEST_F(Sects, AllWaysShareTwentyErrandsADay) {
  TestClient& he = joiner("甲", kOpenSect);
  const auto atOnce = [](int count) { return body("'name':'宗门任务','num':{0}", count); };
  const Dic<Text, int> essence = he.ask(kTS_OneKeyInfo, R"({"name":"宗门任务"})")->dic_wg_avg;
  ASSERT_FALSE(essence.empty());
  seated(he, [&](Seat& seat) {
    // Essence for exactly twelve errands, so thirteen are refused now, and after the ten below two
    // are left for the end of the test.
    for (const auto& [element, amount] : essence) seat.player().m_oLC_D->AddD(element, amount * 12);
  });
  for (const int count : {-1, 0, 13}) refusal(he, kTS_OneKeyComplete, atOnce(count));
  ASSERT_TRUE(he.ask(kTS_OneKeyComplete, atOnce(10))->isSuc);
  EXPECT_EQ(he.pushes(kFreeFlushTS_Com)[0]->com->num, 10);
  EXPECT_EQ(countOf(he, "灵石"), 80);
  enterGround(he);
  runErrand(he, kKitchen);
  // Ten at once and one by hand leave nine of the day's twenty, so nine of the twelve asked for
  // are done. That makes 200 points at 10 each.
  seated(he, [](Seat& seat) { EXPECT_EQ(sects::doErrandsWithoutGoods(seat, 12), 9); });
  EXPECT_EQ(standing(he).contribution, 200);
  give(he, "热茶", 1);
  refusal(he, kFreeFB_RunOne, handIn(kKitchen));
  // He still has essence for two, so this refusal comes from the day's limit.
  refusal(he, kTS_OneKeyComplete, atOnce(1));

  pass(2 * kDay);
  seated(he, [](Seat& seat) {
    // Errands can be booked on an earlier day and count against that one. The first day is full
    // and gives 0, the next gives 20 of 25, and today stays untouched.
    EXPECT_EQ(sects::doErrandsWithoutGoods(seat, 5, now() - 2 * kDay), 0);
    EXPECT_EQ(sects::doErrandsWithoutGoods(seat, 25, now() - kDay), 20);
    EXPECT_EQ(tasks::errandsToday(seat), 0);
  });
  EXPECT_TRUE(he.ask(kTS_OneKeyComplete, atOnce(2))->isSuc);
}

TEST_F(Sects, ResidentsKeepTheirSectsGrowingAndComeToAPlayers) {
  founder();
  int known = 0;
  transact([&] { known = sects::skillsOf(kOpenSect).count(); });
  for (int day = 1; day <= 12; ++day) {
    pass(kDay);
    transact([&] {
      // One resident joins a day beside the founder, up to eight, so the sect has nine members
      // from the eighth day on.
      EXPECT_EQ(int(sects::members(kOwnSect).size()), 1 + std::min(day, 8));
      const sects::Sect sect = sects::needSect(kOpenSect);
      EXPECT_LE(sect.energy, sects::mostEnergy(sect));
      // Both bounds are checked each day, so a sect that starves or overflows in between doesn't
      // slip through.
      EXPECT_GE(sect.energy, sects::mostEnergy(sect) / 2) << "day " << day;
    });
  }
  transact([&] {
    EXPECT_GT(sects::skillsOf(kOpenSect).count(), known);
    EXPECT_GT(sects::needSect(kOpenSect).level, 2);
    EXPECT_EQ(sects::needSect(kOwnSect).level, 1);
  });
}

TEST_F(Sects, TheTablesNameRealSkillsAndGoodsForEveryRealm) {
  transact([] {
    for (const Ptr<sects::ResidentSect>& row : sects::sectNumbers().residentSects) {
      for (const auto& [name, level] : row->skills) {
        const Ptr<ZM_SkillOneD> skill = ZM_Skill_Ma::GI()->getDByName(name);
        // The null test comes first, so a misspelt name in the table fails the check instead of
        // crashing the test.
        EXPECT_TRUE(skill && level <= skill->getMaxLV(row->level)) << name.str();
      }
    }
  });
  TestClient& he = joiner("甲", kOpenSect);
  for (int realm = 1; realm <= 8; ++realm) {
    setRealm(he, realm);
    EXPECT_FALSE(he.ask(kTS_OneKeyInfo, R"({"name":"宗门任务"})")->dic_wg_avg.empty()) << realm;
    seated(he, [&](Seat& seat) {
      for (const char* type : {"宗门", "宗门-普通", "宗门-神兵"}) {
        MC_ActionOne_D node;
        node.special_type = type;
        for (int draw = 0; draw < 30; ++draw) {
          // Without giving up the last errand, openErrand would return it again, and the thirty
          // draws would all look at one good.
          sects::giveUpErrand(seat, node, 9999);
          const Text name = sects::openErrand(seat, node)->costName[0];
          const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(name);
          EXPECT_TRUE(e && e->JJ_Idx <= realm) << name.str();
          // Must hold both ways: the armoury asks for nothing but forgeable pieces, and the other
          // two types never ask for one.
          EXPECT_EQ(bool(LianQi_Ma::GI()->getDByName(name)), node.special_type == "宗门-神兵");
        }
      }
    });
  }
}

TEST(SectLessons, PricesFollowLevelDifficultyAndRate) {
  ZM_SkillOneD skill;
  skill.max_lv = {10, 20};
  skill.hard = List<int>{4};
  skill.is_zm_sp = true;
  // The first lesson starts from level 0 at a rate of 1.5, the other from level 2 at a rate of 1.
  // Fragments follow the level being learnt, so the step to level 3 takes three.
  const sectLessons::Price first = sectLessons::priceOfLesson(skill, 0, 1.5f);
  EXPECT_EQ(std::tuple(first.stones, first.contribution, first.energy), std::tuple(300, 60, 60));
  const sectLessons::Price third = sectLessons::priceOfLesson(skill, 2, 1);
  EXPECT_EQ(std::tuple(third.stones, third.contribution, third.fragments), std::tuple(120, 12, 3));
  // Sect levels outside the table are held to its ends: 0 gets the first limit, 99 the last.
  EXPECT_EQ(skill.getMaxLV(0), 10);
  EXPECT_EQ(skill.getMaxLV(99), 20);
}

}  // namespace
}  // namespace server

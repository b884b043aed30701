// Using goods, the shops and the stone store.
#include <set>

#include "craft/rules/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "server/accounts/cards.h"
#include "server/frame/clock.h"
#include "server/goods/bag.h"
#include "server/goods/shops.h"
#include "server/goods/stone_store.h"
#include "server/server_test.h"
#include "trade/rules/item_use.h"
#include "trade/rules/prices.h"

namespace server {
namespace {

using enum SWBPOneClickType;

// Holds one player and the shorthands for his requests. The methods use and trade fill in a
// request and pass it to answer, which turns the reply into a text that a test can compare in one
// line.
class GoodsTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    he = &play("甲");
  }
  // The parameter bound hides the method of the same name inside this body.
  void give(const Text& name, double count, bool bound = false) {
    seated(*he, [&](Seat& seat) { seat.give(name, count, {.bound = bound}); });
  }
  double has(const Text& name) { return countOf(*he, name); }
  // The bound part of a stack; has counts the whole of it, bound or not.
  double bound(const Text& name) {
    double count = 0;
    seated(*he, [&](Seat& seat) { count = bag::held(seat, name).item->bd_num; });
    return count;
  }
  // Returns the id of this one piece, not the recipe's name. Later requests and counts have to use
  // the id, as in use(装备, sword).
  Text givePiece(const Text& recipe) {
    Text id;
    seated(*he, [&](Seat& seat) {
      const auto piece = bag::newPiece(seat, *LianQi_Ma::GI()->getDByName(recipe));
      seat.givePiece(piece);
      id = piece->gi_id;
    });
    return id;
  }
  // Writes him straight into the save under his own name. Both of his places for arts are filled,
  // the second with the basic attack, which matters when he is given new ones.
  void addCompanion() {
    seated(*he, [](Seat& seat) {
      Ptr<PD_SD> friend_ = New;
      friend_->n = "阿乙";
      friend_->m_body = friend_->m_uXiuZhen = 100;
      friend_->wg1 = "顺手一砖";
      friend_->wg2 = "普攻";
      seat.save().m_dicPD_SD.set(friend_->n, friend_);
    });
  }
  // The first person in the latest push. It needs a push to have arrived, so call it only after a
  // request that changes a companion.
  Ptr<PD_SD> pushedPerson() { return he->pushes(kFreePD_SD_Flush).last()->l_sd[0]; }

  // These two return the refusal, or "" on success. A refusal must change nothing.
  template <class Ask, class Reply>
  Text answer(const Message<Ask, Reply>& message, const Ask& ask) {
    // Taken before the request, so that a refusal which has already written something shows up as
    // a difference.
    const Text before = storedState();
    const auto reply = he->ask(message, ask);
    if (reply->isSuc) return "";
    // Compared inside EXPECT_TRUE, so a failure does not print the whole stored state twice.
    EXPECT_TRUE(storedState() == before);
    // A refusal without a text must not come back as "", which stands for success.
    return reply->tag ? reply->tag : "(no reason)";
  }
  // The tag usually names the person concerned, by default the player himself. For some goods it
  // carries something else, such as the new name for 改名卡 or the chosen elements for 无字天书.
  Text use(SWBPOneClickType kind, const Text& n, const Text& tag = "甲", int count = 1) {
    WS_FreeUseGoodsC ask;
    ask.n = n;
    ask._type = kind;
    ask.tag = tag;
    ask.num = count;
    return answer(kFreeUseGoods, ask);
  }
  // The text with names the shop or, for a gift, the companion. The last parameter is the
  // currency, and a shop is found only under the right one.
  Text trade(SWBPOneClickType kind, const Text& name, const Text& with, int count = 1,
             MarketTypeE shop = MarketTypeE::LingShi) {
    WS_FreeBuyGoods4GameC ask;
    ask.name = name;
    ask.e = kind;
    ask.tagN = with;
    ask.lv = 1;
    ask.num = count;
    ask.m_oType = shop;
    return answer(kFreeBuyGoods4Game, ask);
  }

  TestClient* he = nullptr;
};

TEST_F(GoodsTest, WhatTheClientBooksIsNotPushed) {
  give("回马枪", 3);
  give("排队烧饼", 1);
  EXPECT_EQ(use(学习, "回马枪"), "");
  EXPECT_TRUE(he->pushes(kFreeFlushGoods4Game).empty());
  EXPECT_EQ(use(学习, "回马枪"), "你已经学会该技能。");
  EXPECT_TRUE(he->ask(kBuyOne4Use, R"({"name":"回马枪"})")->isSuc);
  EXPECT_EQ(has("回马枪"), 2);

  const double points = has("行动力");
  EXPECT_EQ(use(使用, "排队烧饼"), "");
  // Using it has its effect but leaves the count at 1. The client then asks with kBuyOne4Use to
  // take it away, and a second such request finds none. The point gained is therefore counted
  // once.
  EXPECT_EQ(has("排队烧饼"), 1);
  EXPECT_TRUE(he->ask(kBuyOne4Use, R"({"name":"排队烧饼"})")->isSuc);
  EXPECT_FALSE(he->ask(kBuyOne4Use, R"({"name":"排队烧饼"})")->isSuc);
  EXPECT_EQ(has("行动力"), points + 1);
}

// Each refusal is also checked by answer to leave the state alone, so one piece of each good is
// enough for the whole list.
TEST_F(GoodsTest, RefusesUsesThatTheBagDoesNotAllow) {
  for (const char* name : {"灵石", "疗伤丹", "五行诀", "铜头精魄", "一阶火灵石", "月卡"})
    give(name, 1);
  give("回马枪碎片", 19);
  const Text high = givePiece("方寸斧");
  EXPECT_EQ(use(使用, "年卡"), "你没有该物品。");
  EXPECT_EQ(use(装备, "灵石"), "这东西不是这么用的。");
  EXPECT_EQ(use(使用, "疗伤丹"), "你的状态已是最佳");
  // At full health the pill is refused; with 1 point left the same request succeeds and uses it
  // up.
  seated(*he, [](Seat& seat) { seat.player().m_uPD_NowHP = 1; });
  EXPECT_EQ(use(使用, "疗伤丹"), "");
  EXPECT_EQ(has("疗伤丹"), 0);
  EXPECT_EQ(use(学习, "五行诀"), "此心法对你来说太过于深奥。");
  EXPECT_EQ(use(参悟, "回马枪碎片"), "回马枪碎片不足。");
  EXPECT_EQ(use(参悟, "回马枪碎片", "路人"), "他不是你的人。");
  EXPECT_EQ(use(升级, "铜头精魄"), "还没有这样天赋，精魄没处喂。");
  EXPECT_EQ(use(分解, "一阶火灵石"), "这东西没法再分解。");
  // He holds one card, so two are too many; a negative count gets a reason of its own.
  EXPECT_EQ(use(使用, "月卡", "甲", 2), "月卡不足。");
  EXPECT_EQ(use(使用, "月卡", "甲", -1), "数量不对。");
  EXPECT_TRUE(use(装备, high).has("方可使用"));
  EXPECT_EQ(use(修复, high), "该装备不需要修复。");
}

TEST_F(GoodsTest, EssencesRaiseATalentAndOnlyTheNeededOnesAreTaken) {
  give("铜头", 1);
  give("铜头精魄", 200);
  EXPECT_EQ(use(学习, "铜头"), "");
  EXPECT_EQ(has("铜头"), 0);
  EXPECT_EQ(use(升级, "铜头精魄", "甲", 2), "");
  EXPECT_EQ(he->pushes(kFreeFlushTF)[0]->tf_d->learn_d->m_oHaveDic["铜头"]->lv, 2);
  EXPECT_EQ(use(升级, "铜头精魄", "甲", 99), "");
  // 2 + 99 = 101 essences were offered, but the talent is full after 95. The other 105 stay in the
  // bag and are refused below.
  EXPECT_EQ(has("铜头精魄"), 200 - 95);
  EXPECT_EQ(use(升级, "铜头精魄"), "这样天赋已经满级，喂不动了。");
}

TEST_F(GoodsTest, RepairFallsBackOnTheNextTier) {
  const Text sword = givePiece("青钢剑");
  // Worn down from the 200 that the repair restores.
  seated(*he, [&](Seat& seat) { bag::held(seat, sword).item->NaiJiu = 130; });
  EXPECT_EQ(use(修复, sword), "一阶补天石不足。");
  // The lower tier is missing, so one stone of the second tier does the repair and is used up.
  give("二阶补天石", 1);
  EXPECT_EQ(use(修复, sword), "");
  EXPECT_EQ(he->pushes(kFreeLS_FlushNJ)[0]->list[0]->nj, 200);
  EXPECT_EQ(has("二阶补天石"), 0);
}

TEST_F(GoodsTest, WhatComesOfBoundGoodsIsBound) {
  give("一阶火灵石", 5);
  give("一阶火灵石", 1, true);
  EXPECT_TRUE(he->ask(kFreeHeCheng, R"({"n":"一阶火灵石","num":3,"isHC":true})")->isSuc);
  EXPECT_EQ(has("二阶火灵石"), 3);
  // Two stones make one of the next tier, so all 6 become 3. The single bound stone binds one
  // product and not the whole batch.
  EXPECT_EQ(bound("二阶火灵石"), 1);
  EXPECT_TRUE(he->ask(kFreeHeCheng, R"({"n":"二阶火灵石","num":2})")->isSuc);
  EXPECT_EQ(has("一阶火灵石"), 3);
  // Each stone splits into 1.5 of the lower tier, and the bound one is taken first. Two therefore
  // give 3, of which 1.5 are bound, and one free stone is left, too few for the last request.
  EXPECT_EQ(bound("一阶火灵石"), 1.5);
  EXPECT_EQ(refusal(*he, kFreeHeCheng, R"({"n":"二阶火灵石","num":2})"), "二阶火灵石不足。");
}

TEST_F(GoodsTest, AVoucherGivesASetOfHisRealmOnly) {
  give("炼气套装", 1);
  give("筑基套装", 1);
  // The first voucher is for a realm he has not reached. The second is for his own, but the piece
  // asked for is not in its set.
  refusal(*he, kFreeDuiHuanED, R"({"f_n":"筑基套装","to_n":"白晶刀","num":1})");
  refusal(*he, kFreeDuiHuanED, R"({"f_n":"炼气套装","to_n":"白晶刀","num":1})");
  EXPECT_TRUE(he->ask(kFreeDuiHuanED, R"({"f_n":"炼气套装","to_n":"铜尺","num":1})")->isSuc);
  std::set<Text> ids;
  for (const auto& push : he->pushes(kFreeFlushGoods4Game)) {
    // For a single piece the name in the push is its id. Collecting the names in a set proves
    // seven different pieces, all of them bound.
    if (push->gid && push->isBD) ids.insert(push->name);
  }
  EXPECT_EQ(ids.size(), 7u);
  EXPECT_EQ(has("炼气套装"), 0);
}

TEST_F(GoodsTest, AHeavenlyBookKeepsToTheChosenElements) {
  give("无字天书", 30);
  // A tag that is no valid choice is a bad request and costs no book.
  EXPECT_EQ(use(使用, "无字天书", "40"), kBadRequest);
  EXPECT_EQ(use(使用, "无字天书", "0", 30), "");
  const auto pushes = he->pushes(kFreeFlushGoods4Game);
  // One push for each of the 30 books, so each draw can be checked on its own.
  EXPECT_EQ(pushes.count(), 30);
  for (const auto& push : pushes) {
    const auto lesson = ME::ManageExplains::GI()->getExplainByName(push->name)->zm_npc_ed_d;
    EXPECT_TRUE(Text("金木水").has(lesson->wh) && lesson->jj_idx == 1) << push->name.str();
  }
}

TEST_F(GoodsTest, ACardAddsItsTimeAndItsEndIsPushed) {
  give("月卡", 2);
  EXPECT_EQ(use(使用, "月卡"), "");
  pass(10 * kDay);
  EXPECT_EQ(use(使用, "月卡"), "");
  // After 10 of 30 days 20 remain, and the second card adds its 30 to them.
  EXPECT_EQ(he->pushes(kFreeFlushKa)[0]->baseC->yk_T->t, 50 * kDay);
  pass(49 * kDay);
  // One day before the end nothing may be pushed; the day after must bring exactly one push.
  EXPECT_TRUE(he->pushes(kFreeFlushBaseC).empty());
  pass(kDay);
  EXPECT_EQ(he->pushes(kFreeFlushBaseC).count(), 1);
  seated(*he, [](Seat& seat) { EXPECT_FALSE(cards::hasAny(seat)); });
}

TEST_F(GoodsTest, RenamingChecksTheNameAndKeepsTheSessionUsable) {
  play("乙");
  give("改名卡", 1);
  give("铜头", 1);
  // A name in use is refused and the card is kept, so the next line can spend it.
  EXPECT_EQ(use(使用, "改名卡", "乙"), kNameTaken);
  EXPECT_EQ(use(使用, "改名卡", "丙"), "");
  EXPECT_EQ(has("改名卡"), 0);
  seated(*he, [](Seat& seat) {
    EXPECT_EQ(seat.nick(), "丙");
    EXPECT_EQ(seat.player().getName(), "丙");
  });
  // The client still goes by the old name during its session, so requests that name 甲 must keep
  // finding him.
  EXPECT_EQ(use(学习, "铜头", "甲"), "");
  EXPECT_TRUE(he->ask(kFreeChangeTF, R"({"pd_name":"甲","tf_name":"铜头","to_idx":"2"})")->isSuc);
}

TEST_F(GoodsTest, ACompanionTakesGiftsAndHandsPiecesBack) {
  addCompanion();
  const Text sword = givePiece("青钢剑");
  give("木剑", 1, true);
  give("回马枪", 2);
  give("回马枪碎片", 3);
  EXPECT_EQ(trade(赠送, "木剑", "路人"), "他不是你的人。");
  EXPECT_EQ(trade(赠送, "木剑", "阿乙"), "");
  EXPECT_TRUE(pushedPerson()->toPD()->isUseEquip("木剑"));
  EXPECT_EQ(has("木剑"), 0);
  EXPECT_EQ(trade(赠送, sword, "阿乙"), "");
  // The sword takes the place of the wooden one, which returns to the giver and is still bound.
  EXPECT_EQ(bound("木剑"), 1);
  EXPECT_EQ(has(sword), 0);
  EXPECT_EQ(use(卸下, sword, "阿乙"), "");
  EXPECT_EQ(use(卸下, sword, "阿乙"), "这件装备没有穿在身上。");
  // Once he wears the sword himself, it can no longer be given away.
  EXPECT_EQ(use(装备, sword), "");
  EXPECT_EQ(trade(赠送, sword, "阿乙"), "该装备在使用中。");

  // Fragments only improve an art that is already known, so the order of these three gifts
  // matters.
  EXPECT_EQ(trade(赠送, "回马枪碎片", "阿乙", 3), "还没有学会这门功法。");
  EXPECT_EQ(trade(赠送, "回马枪", "阿乙"), "");
  EXPECT_EQ(trade(赠送, "回马枪碎片", "阿乙", 3), "");
  EXPECT_EQ(has("回马枪"), 1);
  EXPECT_EQ(has("回马枪碎片"), 0);
  const Ptr<M_PData> pupil = pushedPerson()->toPD();
  EXPECT_EQ(pupil->getWGData("回马枪")->lsLV, 2);
  // Three fragments bring 14 each, 42 in all. The step to level 2 costs 27 of them and leaves 15.
  EXPECT_EQ(pupil->getWGData("回马枪")->exp, 3 * 14 - 27);
  // The new art has replaced the one in the first place.
  EXPECT_FALSE(pupil->getWGData("顺手一砖"));
  give("指尖火", 1);
  EXPECT_EQ(trade(赠送, "指尖火", "阿乙"), "");
  EXPECT_EQ(pushedPerson()->wg2, "指尖火") << "the basic attack leaves its place free";
  give("回马枪碎片", 99);
  EXPECT_EQ(trade(赠送, "回马枪碎片", "阿乙", 99), "");
  // Of the 99 fragments 92 are taken, and the rest stays with the giver.
  EXPECT_EQ(has("回马枪碎片"), 7) << "the art has reached its highest level";
  EXPECT_EQ(use(参悟, "回马枪", "阿乙"), "属性点已达当前境界的上限。");
  // The limit follows the player's own realm: raising his, not the companion's, lets the same
  // request through.
  seated(*he, [](Seat& seat) { seat.player().m_uJJ_Idx = 1; });
  EXPECT_EQ(use(参悟, "回马枪", "阿乙"), "");
  EXPECT_EQ(pushedPerson()->m_oJD->m_uPJ_Num, 1);
}

TEST_F(GoodsTest, AShopSellsOnlyItsOwnListInItsOwnCurrency) {
  give("灵石", 10);
  // Plenty of coins, so the refusals in that currency below cannot be due to a lack of money.
  give("铜钱", 99999);
  EXPECT_EQ(trade(购买, "淬体丹", "三界商人"), "这里不卖该物品。");
  EXPECT_EQ(trade(购买, "淬体丹", "三界商人3", 1, MarketTypeE::Normal), "这里没有这家店。");
  EXPECT_EQ(trade(购买, "淬体丹", "孙大夫", 1, MarketTypeE::Normal), "这里没有这家店。");
  EXPECT_EQ(trade(购买, "灵草种子", "青龙-材料 Lv.1"), "这里没有这家店。");
  EXPECT_EQ(trade(购买, "站桩丹", "三界商人3"), "这里不卖该物品。");  // of the next realm
  EXPECT_EQ(trade(购买, "淬体丹", "三界商人3", 0), "数量不对。");
  // A pill costs one stone: 11 are too many for his 10, while 10 are sold further down and empty
  // the purse.
  EXPECT_EQ(trade(购买, "淬体丹", "三界商人3", 11), "灵石不足。");
  EXPECT_EQ(trade(购买, "奇缘石", "", 1, MarketTypeE::Rank), "积分不足~");
  EXPECT_EQ(trade(出售, "灵石", "三界商人3"), "这里不收该物品。");
  give("虚空石", 1);
  EXPECT_EQ(trade(出售, "虚空石", "三界商人3"), "这里不收，拿去典当。");
  EXPECT_EQ(trade(购买, "淬体丹", "三界商人3", 10), "");
  // Improved pills are held under a name of their own, so selling all of the plain ones must leave
  // these 4.
  seated(*he, [](Seat& seat) { seat.give("淬体丹+2", 4, {.level = 3}); });
  EXPECT_EQ(trade(出售所有, "淬体丹", "三界商人3"), "");
  EXPECT_EQ(has("淬体丹"), 0);
  EXPECT_EQ(has("淬体丹+2"), 4);
  // The ten stones are spent; ten pills sold back at 0.2 each return 2.
  EXPECT_DOUBLE_EQ(has("灵石"), 10 * 0.2);

  EXPECT_FALSE(he->ask(kBuyOne, R"({"name":"淬体丹","num":1})")->isSuc);
  give("仙玉", 5);
  refusal(*he, kBuy4AppStore, R"({"n":"奇缘石"})");
  EXPECT_EQ(he->ask(kBuy4AppStore, R"({"n":"疗伤丹"})")->xy, 3);
}

TEST_F(GoodsTest, DailyStocksRunOutAndComeBack) {
  give("仙玉", 1000);
  // Buys for jade, the currency of both sellers in this test.
  const auto buy = [&](const Text& name, const Text& seller, int count) {
    return trade(购买, name, seller, count, MarketTypeE::XianYu);
  };
  EXPECT_EQ(he->ask(kFreeFS_GetEquipShop)->dic.count(), 1);
  EXPECT_EQ(buy("筑基套装", "装备商城", 1), "这里不卖该物品。");
  EXPECT_EQ(buy("炼气套装", "装备商城", 2), "");
  // One set is left after buying two, so the day's stock was three.
  EXPECT_EQ(he->pushes(kFreeFlushRandShop)[0]->e_d->r_num[0], 1);
  restart();
  // Two are more than the one left, and the restart must not have refilled the shelf.
  EXPECT_EQ(buy("炼气套装", "装备商城", 2), "库存不足。");
  EXPECT_EQ(buy("无字天书1", "三界商人-限量", 1), "今日已经没有货了。");
  pass(3 * kDay);  // Saturday
  EXPECT_EQ(buy("炼气套装", "装备商城", 3), "");
  EXPECT_EQ(buy("无字天书1", "三界商人-限量", 1), "");
  // Five sets and one book cost 80 jade together; the refused requests cost nothing.
  EXPECT_EQ(has("仙玉"), 1000 - 50 - 30);
}

TEST_F(GoodsTest, PavilionPointsGrowByTheWeekUpToTheirCap) {
  give("仙玉", 100);
  const Text book = R"({"n":"天谕之书1","num":1})";
  refusal(*he, kMi_Buy4SXG, R"({"n":"天谕之书8","num":1})");
  refusal(*he, kMi_Buy4SXG, R"({"n":"天谕之书1","num":1,"isSP":true})");
  EXPECT_EQ(he->ask(kMi_Buy4SXG, book)->sxg_d->xc_score, 0);
  EXPECT_EQ(has("仙玉"), 70);
  // He still has 70 jade and the book cost 30, so it is the points that are lacking.
  refusal(*he, kMi_Buy4SXG, book);
  pass(7 * kDay);
  // With isPre the request only reads the points.
  EXPECT_EQ(he->ask(kMi_Buy4SXG, R"({"isPre":true})")->sxg_d->xc_score, 100);
  pass(42 * kDay);
  // Six more weeks at 100 each would make 700, but the points stop at 500.
  EXPECT_EQ(he->ask(kMi_Buy4SXG, R"({"isPre":true})")->sxg_d->xc_score, 500);
}

TEST_F(GoodsTest, RecyclingPaysWholeStonesAsItsCaptionsPromise) {
  const Text herbs = R"({"n":"灵草"})", iron = R"({"n":"陨铁"})";
  give("灵草", 13);
  he->ask(kFreeHuiShou, herbs);
  // Eight herbs went for 6 stones, a rate of four for three. One request need not take every full
  // lot: 5 are left, and the next request takes 4 of them for 3 stones.
  EXPECT_TRUE(has("灵草") == 5 && has("绑定灵石") == 6);
  he->ask(kFreeHuiShou, herbs);
  EXPECT_TRUE(has("灵草") == 1 && has("绑定灵石") == 9);
  // A single herb is worth less than one whole stone and stays in the bag.
  EXPECT_EQ(refusal(*he, kFreeHuiShou, herbs), "灵草太少，换不来一块整的灵石。");
  give("陨铁", 7);
  // Iron goes at two for one, so 6 of the 7 bring 3 stones.
  he->ask(kFreeHuiShou, iron);
  EXPECT_TRUE(has("陨铁") == 1 && has("绑定灵石") == 12);
}

// A set of equipment, a heavenly book and an art pawn for more stones than their jade buys.
TEST_F(GoodsTest, WhatJadeBuysTurnsIntoNoStonesThatShopsTake) {
  // Without this the equipment shop does not sell him 筑基套装, as the test of the daily stocks shows.
  seated(*he, [](Seat& seat) { seat.player().m_uBodyExp = 3000; });
  give("仙玉", 1000);
  // The one good here that was not bought with jade. It pawns for 35 stones, the only free ones
  // that may come out at the end.
  give("黑曜石", 1);
  he->ask(kFreeFS_GetEquipShop);
  EXPECT_EQ(trade(购买, "筑基套装", "装备商城", 1, MarketTypeE::XianYu), "");
  EXPECT_EQ(trade(购买, "无字天书2", "神秘商人2", 1, MarketTypeE::XianYu), "");
  EXPECT_TRUE(he->ask(kMi_Buy4SXG, R"({"n":"火签令","num":5,"isSP":true})")->isSuc);
  EXPECT_TRUE(he->ask(kFreeDuiHuanED, R"({"f_n":"筑基套装","to_n":"白晶刀","num":1})")->isSuc);
  EXPECT_EQ(use(使用, "无字天书2", "0"), "");

  EXPECT_TRUE(he->ask(kMi_Sell4BD_LS, R"({"isPre":true})")->isSuc);
  WS_Mi_Sell4BD_LS_C all;
  // Lists everything in the bag that has a pawn price, with the full count held.
  seated(*he, [&](Seat& seat) {
    for (const auto& [key, item] : seat.player().m_dicGoodsNum) {
      if (prices::pawned(*item, key) <= 0) continue;
      Ptr<WS_Mi_Sell4BD_LS_One> line = New;
      line->name = key;
      line->num = item->num;
      all.dic.set(key, line);
    }
  });
  const double paid = he->ask(kMi_Sell4BD_LS, all)->add_ls;
  EXPECT_GT(paid, 700);
  // Taken before the stones are claimed, so the difference below is what the store paid. Its daily
  // limit is why the claims are repeated day after day.
  const double others = has("绑定灵石");
  while (he->ask(kEC_GetLS, R"({"type":"拍卖"})")->isSuc) pass(kDay);
  EXPECT_EQ(has("灵石"), 35);
  EXPECT_EQ(has("绑定灵石") - others, paid - 35);
}

TEST_F(GoodsTest, PawnedStonesWaitInTheStoreBehindADailyLimit) {
  give("黑曜石", 7);
  give("铜矿", 1);
  // One line asking for more than he holds refuses the whole request; the obsidian stays for the
  // sale below.
  refusal(*he, kMi_Sell4BD_LS, R"({"dic":{"黑曜石":{"num":7},"铜矿":{"num":2}}})");
  refusal(*he, kMi_Sell4BD_LS, R"({"dic":{"黑曜石":{"num":-1}}})");
  // The price sent by the client is ignored: 7 pieces at 35 make 245.
  EXPECT_EQ(he->ask(kMi_Sell4BD_LS, R"({"dic":{"黑曜石":{"num":7,"one_ls":999}}})")->add_ls, 245);
  EXPECT_EQ(has("黑曜石"), 0);
  const Text claim = R"({"type":"拍卖"})";
  EXPECT_TRUE(he->ask(kEC_GetLS, claim)->isSuc);
  // The day's limit is 200, which leaves 45 waiting in the store.
  EXPECT_EQ(has("灵石"), 200);
  restart();
  refusal(*he, kEC_GetLS, claim);

  seated(*he, [](Seat& seat) {
    stoneStore::paySale(seat, 10);
    stoneStore::paySale(seat, 20);
  });
  pass(kDay);
  const auto info = he->ask(kEC_GetInfo);
  // The 45 left over and the two sales of 10 and 20 make 75.
  EXPECT_EQ(info->pm_ls, 75);
  // The average of the two sales. Seven days later they no longer count and it falls to 0.
  EXPECT_EQ(info->jj_zhishu, 15);
  EXPECT_EQ(info->pm_pd_count, 1);
  pass(7 * kDay);
  EXPECT_EQ(he->ask(kEC_GetInfo)->jj_zhishu, 0);
}

TEST_F(GoodsTest, TheStorePaysWholeStonesOfEachKind) {
  const auto pawnOre = [&](double free, double bound) {
    give("铜矿", free);
    give("铜矿", bound, true);
    // The request names only the total, so the first call pawns 1 + 2 = 3 ores.
    he->ask(kMi_Sell4BD_LS, format(R"({"dic":{"铜矿":{"num":{0}}}})", free + bound));
    EXPECT_TRUE(he->ask(kEC_GetLS, R"({"type":"拍卖"})")->isSuc);
  };
  const double others = has("绑定灵石");
  pawnOre(1, 2);  // half a stone each
  EXPECT_EQ(has("灵石"), 1);
  EXPECT_EQ(has("绑定灵石"), others);
  // The first three ores were worth 1.5 stones, of which one was paid. The half left over waits in
  // the store until this ore completes it.
  pawnOre(1, 0);
  EXPECT_EQ(has("灵石"), 1);
  EXPECT_EQ(has("绑定灵石"), others + 1);
}

// The content checks need the daily stocks, so they stand here.

struct Offer {
  Ptr<explainsData> e;
  MarketTypeE currency;
  // For a single piece, counted in the currency above.
  double price;
};

// Collects offers from the fixed sellers, the stock that can turn up in each realm and the
// pavilion. The two content checks below share the list, so a new place of sale has to be added
// here to be covered by them.
std::vector<Offer> offersOfTheUpperWorld() {
  std::vector<Offer> offers;
  const auto add = [&](const Ptr<explainsData>& e, MarketTypeE currency) {
    offers.push_back({e, currency, prices::asked(*e, currency)});
  };
  using enum MarketTypeE;
  for (const auto& [seller, currency] : {std::pair{"三界商人", LingShi},
                                         {"三界商人2", LingShi},
                                         {"三界商人3", LingShi},
                                         {"炼丹童子", LingShi},
                                         {"神秘商人", XianYu},
                                         {"神秘商人2", XianYu},
                                         {"积分商城", Rank}}) {
    const auto goods = ME::ManageExplains::GI()->getExplainBySellerName(seller);
    // A seller whose name matched nothing would add no offers, and the checks that run over them
    // would pass without having looked at anything.
    EXPECT_GE(goods.count(), 6) << seller;
    for (const auto& e : goods) add(e, currency);
  }
  for (int realm = 1; realm <= prices::kHighestRealmOnSale; ++realm) {
    // Fragments are sold for stones, the rest of the daily stock for jade.
    for (const auto& e : shops::possibleStock(realm)) add(e, e->type == "碎片" ? LingShi : XianYu);
  }
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    if (!prices::isInPavilion(*e)) continue;
    offers.push_back({e, XianYu, double(prices::inPavilion(*e, false).jade)});
    // An art is on offer twice, whole and as fragments, each at its own price.
    if (!explainsData::isArt(e->type)) continue;
    offers.push_back({ME::ManageExplains::GI()->getExplainByName(name + "碎片"), XianYu,
                      double(prices::inPavilion(*e, true).jade)});
  }
  return offers;
}

// The most free stones that one piece can be turned into, within so many conversions. For bound
// goods only the shops pay them.
double mostStonesFor(const Text& name, bool isBound, int steps = 8) {
  const auto e = ME::ManageExplains::GI()->getExplainByName(name);
  // What a shop pays for it as it is. The conversions below can only raise this figure.
  double most = prices::paid(e, 1, MarketTypeE::LingShi, SaveDataE::YueKa_FS);
  if (!isBound) most = std::max(most, e->Sell_BD_LS);
  // Composing and splitting undo each other, so without this count the recursion would go round
  // without end.
  if (steps == 0) return most;
  for (const auto& how : {itemUse::composing(*e), itemUse::splitting(*e)}) {
    if (!how) continue;
    // Scaled to one piece. Where two stones make one of the next tier, the product's worth counts
    // half; where one splits into 1.5, the lower tier's worth counts one and a half times.
    most = std::max(most, mostStonesFor(how->to, isBound, steps - 1) * how->gives / how->takes);
  }
  double exchanged = 0;
  for (const auto& one : e->dui_huan_list) {
    // Equipment from an exchange arrives bound, even when the voucher was free.
    const bool isPiece = bool(LianQi_Ma::GI()->getDByName(one->to_n));
    const double stones = one->to_num * mostStonesFor(one->to_n, isBound || isPiece, steps - 1);
    // Entries marked 所有 are all handed out together and add up; of the others he picks one, so the
    // best counts.
    exchanged = one->e == ED_DH_C_TypeE::所有 ? exchanged + stones : std::max(exchanged, stones);
  }
  most = std::max(most, exchanged);
  // A book may turn into any art up to the highest realm on sale, so it is judged by the luckiest
  // draw.
  if (!itemUse::isHeavenlyBook(name)) return most;
  for (const auto& [art, book] : ME::ManageExplains::GI()->getDicExplains()) {
    if (explainsData::isArt(book->type) && book->JJ_Idx <= prices::kHighestRealmOnSale) {
      most = std::max(most, mostStonesFor(art, isBound, steps - 1));
    }
  }
  return most;
}

TEST_F(ServerTest, EveryOfferHasAPriceAndNoRoundOfTradesGainsStones) {
  for (const auto& [e, currency, price] : offersOfTheUpperWorld()) {
    EXPECT_GT(price, 0) << e->name.str();
    EXPECT_LE(e->JJ_Idx, prices::kHighestRealmOnSale) << e->name.str();
    // Rank points are not weighed against stones here; such offers only need a price and a realm
    // within the limit.
    if (currency == MarketTypeE::Rank) continue;
    const bool isForJade = currency == MarketTypeE::XianYu;
    // Jade is first turned into stones. An offer may cost exactly what it brings, but not less.
    EXPECT_GE(isForJade ? price * shops::stonesPerJade() : price,
              mostStonesFor(e->name, isForJade && shops::isBoundWhenBought(*e, currency)))
        << e->name.str();
  }
}

TEST_F(ServerTest, EveryMaterialBlueprintAndFormulaHasASource) {
  // Goods counted as obtainable without being on offer.
  std::set<Text> sources = {"灵石",   "铜矿",   "白晶石", "花岗石",
                            "冰晶石", "方解石", "紫水晶", "珍珠云母"};
  for (const Offer& offer : offersOfTheUpperWorld()) {
    sources.insert(offer.e->name);
    // A seed on sale also makes its plant obtainable: 灵草种子 adds 灵草.
    if (offer.e->type == "种子") sources.insert(offer.e->name.replace("种子", ""));
  }
  // Allows at most two materials for a product, each of which must be among the sources.
  const auto check = [&](const Text& product, const List<Text>& needs) {
    EXPECT_LE(needs.count(), 2) << product.str();
    for (const Text& need : needs)
      EXPECT_TRUE(sources.count(need)) << (product + ": " + need).str();
  };
  for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) {
    check(recipe->name, recipe->MatK);
    check(recipe->name, recipe->QH_K);
    // Beyond its materials each recipe needs its own blueprint and the formula of its realm.
    check(recipe->name, {recipe->name + "图纸", ME::ManageExplains::getBTS_Name(recipe->JJ_Idx)});
  }
  for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
    if (e->type == "丹药" || e->type == "食物") check(name, e->MatK);
    if (e->type == "丹药" && !e->MatK.empty()) {
      EXPECT_GT(e->ShuLian, 0) << name.str();
    }
    // Nothing is made here: naming the essence as its own need simply checks that it is among the
    // sources.
    if (e->type == "精魄" && e->JJ_Idx <= prices::kHighestRealmOnSale) check(name, {name});
  }
}

}  // namespace
}  // namespace server

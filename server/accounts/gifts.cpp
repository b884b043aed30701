// The gift centre: signing in, the card's gift, festivals, videos, and the gifts for joining the
// group and for naming a friend. All claims lie with the account.
#include "server/accounts/gifts.h"

#include <ctime>
#include <utility>

#include "base/number.h"
#include "base/type_of.h"
#include "core/tools.h"
#include "net/protocol/gift_messages.h"
#include "progression/rules/cultivation.h"
#include "promo/rules/sign_in_gifts.h"
#include "server/accounts/cards.h"
#include "server/accounts/privileges.h"
#include "server/call.h"
#include "server/goods/bag.h"

namespace server {
namespace {

// A solar term. It lasts until the next one begins.
struct Festival : Record {
  Text name, text;
  int month = 0, day = 0;
  Dic<Text, int> goods;
  FIELDS(Festival, name, month, day, text, goods)
};

// assets/server/festivals.json, in the order of the calendar.
struct FestivalTable : Record {
  List<Ptr<Festival>> rows;
  FIELDS(FestivalTable, rows)
};

struct GiftClaims : Record {
  int signIns = 0;
  Text lastFestival;  // see `FestivalNow::key`
  bool hasJoinedGroup = false, hasNamedFriend = false;
  FIELDS(GiftClaims, signIns, lastFestival, hasJoinedGroup, hasNamedFriend)
};

const GiftNumbers& giftNumbers() { return numbers<GiftNumbers>("gifts"); }

void needAncestorForGift(const Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS) refuse("这份礼包要回到上界才能领取。");
}

void signIn(Call& c) {
  needAncestorForGift(c);
  c.daily("sign-in").use(1, "今天已经签到过了，零点以后再来。");
  const int day = c.accountRecord<GiftClaims>().signIns++ % signInDays().count();
  const Dic<Text, int>& goods = signInDays()[day]->goods;
  for (const auto& [name, count] : goods) c.give(name, count);
  c.log(format("本轮第{0}次签到：{1}。", day + 1, listOfGoods(goods)));
  c.report("签到");
}

void claimCardGift(Call& c) {
  needAncestorForGift(c);
  if (!cards::hasAny(c)) refuse("你还没有月卡或年卡。商会的神秘商人有售，买来在背包里使用。");
  const int claims = toInt(privileges::levelOf(c)->getV(privilege::kCardClaims));
  c.daily("card gift").use(claims, "今天的月卡礼包已经领完了。");
  const GiftNumbers& n = giftNumbers();
  const int realm = bag::realmServed(c);
  const bool isBody = cultivation::trackOf(c.player().m_sLastXiuLian) == JJEnum::炼体;
  c.give("灵石", n.cardStonesPerRealm * realm);
  c.give((isBody ? n.bodyPills : n.mindPills)[realm - 1], n.cardPills);
}

struct FestivalNow {
  const Festival& festival;
  const Festival& next;
  Text key;  // its name and the year in which it began
};

FestivalNow presentFestival() {
  const List<Ptr<Festival>>& rows = numbers<FestivalTable>("festivals").rows;
  const std::tm date = G_Fun::getDT_ByInt(now());
  int begun = 0;
  for (const Ptr<Festival>& row : rows) {
    if (std::pair(row->month, row->day) <= std::pair(date.tm_mon + 1, date.tm_mday)) ++begun;
  }
  // Before the first one of a year, the last one of the year before still runs.
  const Festival& festival = *rows[(begun + rows.count() - 1) % rows.count()];
  const int year = date.tm_year + 1900 - (begun == 0 ? 1 : 0);
  return {festival, *rows[begun % rows.count()], festival.name + toText(year)};
}

WS_FreeFS_GetJieRiRC answerFestival(Call& c, const WS_FreeFS_GetJieRiC& ask) {
  needAncestorForGift(c);
  const FestivalNow present = presentFestival();
  const Festival& festival = present.festival;
  Text& lastTaken = c.accountRecord<GiftClaims>().lastFestival;
  const bool isTaken = lastTaken == present.key;
  const Text next =
      format("{0}月{1}日是{2}", present.next.month, present.next.day, present.next.name);
  WS_FreeFS_GetJieRiRC reply;
  reply.isPre = ask.isPre;
  if (ask.isPre) {
    reply.s = format("[D9B36A]【{0}】[-]\n{1}\n\n节礼：{2}\n{3}{4}。", festival.name, festival.text,
                     listOfGoods(festival.goods), isTaken ? "你已经领过了。" : "", next);
    return reply;
  }
  if (isTaken) refuse(festival.name + "的礼包已经领过了。" + next + "。");
  lastTaken = present.key;
  for (const auto& [name, count] : festival.goods) {
    c.give(name, count, {.tell = Tell::Silent});
    WS_GM_Add_GiftC gift;
    gift.name = name;
    gift.num = count;
    c.push(kGM_Add_Gift, gift);
  }
  c.report("节日礼物");
  return reply;
}

// The client's word is all the proof there is, so the day's cap is the only check.
WS_Buy4AdsRC payVideo(Call& c) {
  privileges::countVideo(c);
  WS_Buy4AdsRC reply;
  reply.isUnShowBanner = true;
  reply.addTQ = giftNumbers().videoCopper;
  c.giveJade(giftNumbers().videoJade);
  // A trial's own save is deleted at its end.
  const bool isInTrial = c.kind() == SaveDataE::Free_JuQing;
  Seat(c.id(), isInTrial ? SaveDataE::YueKa_FS : c.kind()).giveCopper(reply.addTQ, Tell::Quiet);
  Limit paid = c.daily("video rewards");
  if (paid.used() == 0) Seat(c.id()).give("虚空石", 1);
  paid.add();
  return reply;
}

// The client adds the stones itself. It never shows these gifts' tabs, so only a test can claim
// them.
WS_LiBaoRC giveStonesOnce(Call& c, bool& isTaken, int stones) {
  if (!isTest()) refuse("本服务器没有这份礼包。");
  needAncestorForGift(c);
  if (std::exchange(isTaken, true)) refuse("该礼包只能领取一次");
  WS_LiBaoRC reply;
  reply.g_name = "灵石";
  reply.num = stones;
  c.give(reply.g_name, stones, {.tell = Tell::Silent});
  return reply;
}

WS_LiBaoRC claimGroupGift(Call& c) {
  return giveStonesOnce(c, c.accountRecord<GiftClaims>().hasJoinedGroup, giftNumbers().groupStones);
}

WS_LiBaoRC claimFriendGift(Call& c, const WS_RecommendFriendC& ask) {
  const std::optional<Account> named = Account::named(ask.name);
  if (!named || named->isResident()) refuse("没有叫这个名字的道友。");
  if (named->id() == c.id()) refuse("不能填自己的名字。");
  return giveStonesOnce(c, c.accountRecord<GiftClaims>().hasNamedFriend,
                        giftNumbers().recommendStones);
}

const Feature kGifts("gifts", [] {
  on(kFreeFS_QianDao, signIn);
  on(kFreeFS_GetYueKa, claimCardGift);
  on(kFreeFS_GetJieRi, answerFestival);
  on(kBuy4Ads, payVideo);
  on(kBuy4GetAdsTime, {.needs = Needs::Account}, [](Call&) {});
  on(kJiaQun, {.tipIn = "failedTips"}, claimGroupGift);
  on(kRecommendFriend, {.tipIn = "failedTips"}, claimFriendGift);
});

}  // namespace
}  // namespace server

#include "server/accounts/privileges.h"

#include <climits>

#include "base/number.h"
#include "base/type_of.h"
#include "net/protocol/gift_messages.h"
#include "server/persons/cultivation.h"

namespace server::privileges {
namespace {

constexpr int kVideosPerDay = 20;

struct OtherWorldScore : Record {
  int balance = 0;
  FIELDS(OtherWorldScore, balance)
};

void multiplyByLevel(Account& account, const Text& name, double& rate) {
  static const Dic<Text, Text> lines = {{kCultivationRate, privilege::kCultivation},
                                        {kPointGrowthRate, privilege::kPointGrowth},
                                        {kPointCapRate, privilege::kPointCap},
                                        {kContributionRate, privilege::kContribution}};
  if (const Text line = lines.get(name)) rate *= levelOf(account)->getV(line);
}

// Loading the ancestor's save settles what has grown at the old level's rates.
void settleBeforeNewLevel(Account& account, int jade) {
  const int total = toInt(double(account.jadePaid()) + jade);
  const int level = LeiChongData::GI().getD(total)->lv;
  if (level == levelOf(account)->lv || !account.hasSave(SaveDataE::YueKa_FS)) return;
  const Seat settled(account.id());
  account.log(format("累计得到{0}仙玉，你升到了Vip{1}。特权可向迎新使者打听。", total, level));
}

// Every entry asks for the growth, and so does a player who stays past midnight.
void payDailyExtras(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS) return;
  const Ptr<LeiChongDataOneD> level = levelOf(c);
  const int stones = toInt(level->getV(privilege::kDailyStones));
  const int points = toInt(level->getV(privilege::kDailyScore));
  if (stones + points == 0) return;
  Limit paid = c.daily("privilege extras");
  if (paid.used() > 0) return;
  paid.add();
  c.give("奇缘石", stones);
  giveScore(c, points);
  if (points > 0) c.log(format("Vip{0}特权：你获得了{1}异界积分。", level->lv, points));
}

const Feature kPrivileges("privileges", [] {
  hooks::multiplyRate.add(multiplyByLevel);
  hooks::beforeJadePaid.add(settleBeforeNewLevel);
  hooks::afterCultivation.add(payDailyExtras);
  on(kUI_GetLeiChong, {.needs = Needs::Account}, [](Call& c) {
    WS_UI_GetLeiChongRC reply;
    reply.m_oLC = c.jadePaid();
    return reply;
  });
});

}  // namespace

Ptr<LeiChongDataOneD> levelOf(const Account& account) {
  return LeiChongData::GI().getD(account.jadePaid());
}

double rateOf(Seat& seat, const char* rate) {
  const bool isOtherWorld = seat.kind() == SaveDataE::YueKa_Son || seat.kind() == SaveDataE::Pk_Son;
  return isOtherWorld ? 1 : seat.rate(rate);
}

int score(Account& account) { return account.accountRecord<OtherWorldScore>().balance; }

void giveScore(Account& account, int count) {
  if (count < 0 || count > INT_MAX - score(account)) refuse(kBadRequest);
  account.accountRecord<OtherWorldScore>().balance += count;
}

void takeScore(Account& account, int count) {
  if (count < 0) refuse(kBadRequest);
  if (count > score(account)) refuse("积分不足。");
  account.accountRecord<OtherWorldScore>().balance -= count;
}

void countVideo(Account& account) {
  if (!isTest()) refuse("本服务器不放广告。");
  account.daily("videos").use(kVideosPerDay,
                              format("每天最多看{0}次广告，零点以后再来。", kVideosPerDay));
}

}  // namespace server::privileges

/*
 * Keeps the end times of an account's two cards in its record and works out everything else from
 * them and the present time. Extending a card moves its end and schedules a job for it; when that
 * runs, the client gets the account's state afresh.
 */
#include "server/accounts/cards.h"

#include "base/type_of.h"
#include "net/protocol/state_messages.h"
#include "server/call.h"

namespace server::cards {
namespace {

struct CardEnds : Record {
  int month = 0, year = 0;
  FIELDS(CardEnds, month, year)
};

constexpr const char* kCardEndJob = "card ends";
constexpr int kMostCardDays = 3650;

int& endOf(Account& account, Card card) {
  auto& ends = account.accountRecord<CardEnds>();
  return card == Card::Month ? ends.month : ends.year;
}

const Feature kCards("cards", [] {
  hooks::describeAccount.add([](Account& account, F_BaseC& base) {
    base.yk_T->t = timeLeft(account, Card::Month);
    base.nk_T->t = timeLeft(account, Card::Year);
  });
  // The job changes nothing and sends the state as it is by then, so it is also correct for a card
  // that has been extended meanwhile.
  onJob(kCardEndJob, [](const Job& job) {
    Account account(job.account);
    WS_FreeFlushBaseC_RC push;
    push.isSuc = true;
    push.baseC = account.base();
    account.pushToAccount(kFreeFlushBaseC, push);
  });
});

}  // namespace

int timeLeft(Account& account, Card card) { return std::max(endOf(account, card) - now(), 0); }

bool hasAny(Account& account) {
  return timeLeft(account, Card::Month) > 0 || timeLeft(account, Card::Year) > 0;
}

Text kindOf(Account& account) {
  // The year card wins when both are running.
  if (timeLeft(account, Card::Year) > 0) return "年卡";
  return hasAny(account) ? "月卡" : "无月卡";
}

void extend(Account& account, Card card, int days) {
  const int left = timeLeft(account, card);
  if (left / kDay + days > kMostCardDays) refuse("最多只能续十年。");
  // Days are added to what is left: 3 days left and 30 more end 33 days from now. An expired card
  // has 0 left and starts from now.
  const int end = endOf(account, card) = now() + left + days * kDay;
  schedule(end, {kCardEndJob, account.id(), card == Card::Month ? "month" : "year"});
  WS_FreeFlushKaRC push;
  push.baseC = account.base();
  account.pushToAccount(kFreeFlushKa, push);
}

}  // namespace server::cards

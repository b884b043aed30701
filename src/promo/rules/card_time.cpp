#include "promo/rules/card_time.h"

#include "core/tools.h"
#include "net/protocol/base_records.h"

Text kindOfCard(const F_BaseC& account) {
  const auto runs = [](const Ptr<TimeInfoC>& card) { return card && card->t != 0; };
  return runs(account.nk_T) ? "年卡" : runs(account.yk_T) ? "月卡" : "无月卡";
}

Text cardTimeLeft(const F_BaseC& account) {
  const Text card = kindOfCard(account);
  if (card == "无月卡") return nullptr;
  const double days =
      double((card == "年卡" ? account.nk_T : account.yk_T)->t) / G_Fun::getOneDaySec();
  const Text span = days > 1 ? format("{0:N0}天", days) : format("{0:N1}天", days);
  return card + ":" + span;
}

#include "promo/rules/card_time.h"

#include "core/tools.h"
#include "net/protocol/base_records.h"

Text cardTimeLeft(const F_BaseC& account) {
  const bool hasYearCard = account.nk_T && account.nk_T->t != 0;
  const double days =
      double((hasYearCard ? account.nk_T : account.yk_T)->t) / G_Fun::getOneDaySec();
  if (days == 0) return nullptr;
  const Text span = days > 1 ? format("{0:N0}天", days) : format("{0:N1}天", days);
  return (hasYearCard ? "年卡:" : "月卡:") + span;
}

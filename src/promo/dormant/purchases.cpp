/*
 * Builds a purchase record from the caller's values and the current time, which is written as text
 * with the year first and a 24-hour clock.
 */
#include "promo/dormant/purchases.h"

#include <ctime>

#include "core/tools.h"

Ptr<XY_BuyC> newPurchase(XY_BuyE kind, int amount, const Text& id, const Text& explanation) {
  const std::tm now = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  char time[32];
  std::strftime(time, sizeof time, "%Y/%m/%d %H:%M:%S", &now);
  const Ptr<XY_BuyC> purchase = New;
  purchase->t = time;
  purchase->explain1 = explanation;
  purchase->c_id = id;
  purchase->num = amount;
  purchase->e = kind;
  return purchase;
}

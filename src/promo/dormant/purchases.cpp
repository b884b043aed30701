#include "promo/dormant/purchases.h"

#include <ctime>
#include <utility>

#include "core/tools.h"

XY_BuyC::XY_BuyC(XY_BuyE kind, int amount, Text id, Text explanation)
    : explain1(std::move(explanation)), c_id(std::move(id)), num(amount), e(kind) {
  const std::tm now = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  char text[32];
  std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &now);
  t = text;
}

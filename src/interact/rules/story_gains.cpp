#include "interact/rules/story_gains.h"

#include <algorithm>
#include <cstdlib>

#include "base/number.h"
#include "data/m_pdata.h"

namespace storyGains {

int ofMatch(double his, double mine, float wounded) {
  return std::max(10, toInt((his * double(1.1f) - mine) / 5 * wounded));
}

int ofHelp(const M_PData& helper, int base) {
  const float stance = float(std::abs(helper.m_uLiChang));
  return toInt(float(base) + stance * float(base) / 100);
}

int ofProtection(const M_PData& taker, const M_PData& payer) {
  const double purse = payer.m_uTongQian;
  return toInt(purse / 5 + purse / 5 * std::abs(taker.m_uLiChang) / 100);
}

}  // namespace storyGains

#include "progression/rules/sponsorship.h"

#include <algorithm>

#include "base/number.h"
#include "data/m_pdata.h"

Sponsorship Sponsorship::of(const M_PData& sponsor, const M_PData& companion, JJEnum track,
                            int nth) {
  const float charm = float(std::max(1, sponsor.GetMeiLi()));
  const int aptitude = track == JJEnum::修真 ? companion.m_uX_ZhiZi : companion.m_uB_ZhiZi;
  return {.copper = toInt(1 / (charm / 60) * (float(nth) * 10000)),
          .experience = toInt(float(aptitude) / 100 * float(kExperienceOfAStep) * float(nth))};
}

Text Sponsorship::objection(const M_PData& sponsor) const {
  return sponsor.m_uTongQian < copper ? "所需的金钱不足。" : nullptr;
}

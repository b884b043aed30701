#include "community/rules/apprenticeship.h"

#include <algorithm>

#include "data/explains_data.h"
#include "data/m_pdata.h"
#include "progression/rules/xiu_lian_jing_jie.h"

bool apprenticeship::hasFinished(const M_PData& pupil) {
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  return std::max(realms.realmOf(pupil, JJEnum::炼体)->JJ_Idx,
                  realms.realmOf(pupil, JJEnum::修真)->JJ_Idx) >= kFinalRealm;
}

bool apprenticeship::isGift(const explainsData& goods) {
  return explainsData::isArt(goods.type) && goods.JJ_Idx < kFinalRealm;
}

#include "data/zm_npc_ed_d.h"

#include "base/log.h"
#include "progression/rules/zm_skill_ma.h"

ZM_NPC_ED_D::ZM_NPC_ED_D(Text n, Text type, int br_lv, int jj_idx, Text wh, double Sell_BD_LS,
                         Ptr<ZM_NPC_ED_SW_D> sw_d)
    : n(std::move(n)),
      type(std::move(type)),
      wh(std::move(wh)),
      br_lv(br_lv),
      jj_idx(jj_idx),
      Sell_BD_LS(Sell_BD_LS),
      sw_d(std::move(sw_d)) {
  if (Sell_BD_LS == 0) logError("ZM_NPC_ED_D");
}

int ZM_NPC_ED_D::need_ls(int to_lv) const {
  Ptr<ZM_SkillOneD> skill = ZM_Skill_Ma::GI()->getDByName(n);
  return to_lv * 10 * (skill ? skill->getHard(to_lv - 1) : 1);
}

Text ZM_NPC_ED_D::ToPrintString() const {
  Text out = "";
  int sum = 0;
  for (int lv = 1; lv <= 10; ++lv) {
    out += format("Lv{0}:{1} ", lv, need_ls(lv));
    sum += need_ls(lv);
  }
  return out + format("sum:{0}/{1} min_sw:{2}", sum, sum / 10, sw_d->min_sw);
}

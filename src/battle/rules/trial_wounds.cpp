#include "battle/rules/trial_wounds.h"

#include <cstdlib>

#include "battle/rules/mb_rec_data.h"
#include "data/m_pdata.h"
#include "data/manage_save.h"
#include "progression/rules/tribulation.h"

void bookTrialWounds(SaveData& save, const MB_RecData& ended) {
  const auto kind = SaveDataE(ended.l_s_e);
  if (ended.m_oRecType != MB_RecTypeE::Fuben) return;
  if (kind != SaveDataE::YueKa_FS && kind != SaveDataE::Free_JuQing) return;
  if (std::atoi(ended.sFuBenID.c_str()) >= tribulation::kPartBase) return;
  for (const Ptr<BattleRoleData>& d : ended.m_aryRunRoleD) {
    if (!d->m_bIsLeft) continue;
    if (save.m_oPlayer && save.m_oPlayer->getName() == d->name) {
      save.m_oPlayer->m_uPD_NowHP = std::max(1, d->hp);
      save.m_oPlayer->m_uPD_NowMP = d->mp;
    } else if (Ptr<PD_SD> person = save.m_dicPD_SD.get(d->name)) {
      person->nowSD_HP = std::max(1, d->hp);
      person->nowSD_MP = d->mp;
    }
  }
}

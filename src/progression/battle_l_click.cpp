#include "progression/battle_l_click.h"

#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "ui/main_screen/state_panel.h"

void BattleLClick::OnClick() {
  Ptr<M_PData> shown = ManagePerson::GI()->m_oPlayerPD;
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) {
    const Ptr<M_PData> pd = member->n == n ? member->getPD() : nullptr;
    if (pd) shown = pd;
  }
  Ref<StateMenuManage> status = StateMenuManage::GI();
  ShowPD_FT_Win(status ? status->object() : nullptr, shown);
}

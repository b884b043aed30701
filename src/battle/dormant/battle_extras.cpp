#include "battle/dormant/battle_extras.h"

#include "battle/battle_role_v.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/manager_object.h"
#include "progression/battle_state_menu.h"
#include "ui/dormant/subscriber.h"
#include "ui/scene_tools.h"

void MB_UI::onStart() {
  subscribe(this, NC_Msg::BattleStart, [this] { oLHaveBattle->object()->setActive(false); });
}

void BattleClickBack::onClick() {
  if (const Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Back();
}

void onBattleForcedEnd() {
  // Collected first: a view that is destroyed takes its fighter out of the registry.
  List<Ref<Object>> slots = New;
  for (const auto& [battle, fighters] : ManagerObject::MO().m_dicObjs) {
    for (const auto& [name, fighter] : fighters) {
      if (fighter && fighter->m_oBRV) slots.add(fighter->m_oBRV->object()->parent());
    }
  }
  G_Fun::RemoveListGo(slots);
}

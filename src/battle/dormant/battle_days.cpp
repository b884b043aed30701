// Battles that persons' day actions cause. The clock that would run them is never started.
#include "battle/manager_battle.h"
#include "core/not_built.h"

void ManagerBattle::onStartOneBattle(const Notification&) { notBuilt("battles of the day plan"); }

void ManagerBattle::onStartDayBattle() {
  NC::DC().Post(NC_Msg::endDayBattle, Ref<ManagerBattle>(this));
}

#include "battle/dormant/manager_battle_external.h"

#include "battle/manager_battle.h"
#include "battle/rules/calculate.h"
#include "core/nc.h"
#include "persons/rules/manage_person.h"

Ptr<MB_RecData> ManagerBattle_External::getBattleInitData() {
  Ptr<MB_RecData> rec = New;
  rec->leavesWounds = true;
  rec->isOnlyShow = false;
  rec->isImmediatelyEnd = true;
  rec->bIsBattleHaveView = false;
  rec->bIsBattleLoadThread = false;
  if (ManagerBattle* mb = ManagerBattle::GI().get()) mb->showFight(true);
  rec->sRecBattleName = Text("sRecBattleName") + ++uBattleNum;
  return rec;
}

bool ManagerBattle_External::add(MB_RecData& rec, const Ptr<M_PData>& person, bool isLeft,
                                 int idx) const {
  if (!person || idx > 4) return false;
  Ptr<BattleRoleData> brd = Calculate::getBRD_ByPData(person, true);
  brd->m_bIsLeft = isLeft;
  brd->m_uIdx = idx;
  brd->m_bIsPlayerC = false;  // nobody is asked for a choice
  rec.m_aryRunRoleD.add(brd);
  return true;
}

void ManagerBattle_External::start(const Ptr<MB_RecData>& rec) const {
  NC::DC().Post(NC_Msg::BattleReload, {}, rec);
}

Text ManagerBattle_External::StartPlotBattle(const List<Text>& opponents) {
  ManagePerson& persons = *ManagePerson::GI();
  Ptr<MB_RecData> rec = getBattleInitData();
  rec->bIsPlotBattle = true;
  add(*rec, persons.m_oPlayerPD, true, 0);
  int slot = 0;
  for (const Text& name : opponents) {
    slot += add(*rec, persons.getPDByBattleName(name), false, slot);
  }
  start(rec);
  return "";
}

void ManagerBattle_External::StartRandomBattle() {
  ManagePerson& persons = *ManagePerson::GI();
  Ptr<MB_RecData> rec = getBattleInitData();
  add(*rec, persons.getRandomPersonD(), true, 0);
  add(*rec, persons.getRandomPersonD(), false, 0);
  start(rec);
}

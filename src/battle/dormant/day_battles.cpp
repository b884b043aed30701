#include "battle/dormant/day_battles.h"

#include "base/log.h"
#include "battle/manager_battle.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/dormant/day_clock.h"
#include "core/loom.h"
#include "core/root/dormant/manage_thread.h"
#include "data/player_action.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/subscriber.h"

namespace {

using Side = List<Ptr<M_PData>>;

// A party's slots hold the companions only, so the leader is put before them.
Side partyOf(const Ptr<M_PData>& leader) {
  Side side = {leader};
  for (const Ptr<PDDuiWuData>& slot : leader->getAryDW()) {
    const Ptr<M_PData> member = slot->getPD();
    if (member && !side.has(member)) side.add(member);
  }
  return side;
}

void lineUp(MB_RecData& rec, const Side& side, bool isLeft) {
  for (int i = 0; i < side.count() && i < 5; ++i) {
    const Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(side[i], true);
    fighter->m_bIsLeft = isLeft;
    fighter->m_uIdx = i;
    fighter->m_bIsPlayerC = false;
    rec.m_aryRunRoleD.add(fighter);
  }
}

// The player stands on the left, also when he is the target of somebody else's action.
Side opponentsOfPlayer(M_PData& person, const PlayerAction& action) {
  if (!person.isPlayer()) return {&person};
  Side targets = New;
  for (int id : action.battle_targetID) {
    if (Ptr<M_PData> target = ManagePerson::GI()->getPDByID(toText(id))) targets.add(target);
  }
  return targets;
}

}  // namespace

void DayBattles::onCreate() {
  const auto prepare = [this](const Notification& n) {
    onStartOneBattle(*n.sender.get<Ptr<M_PData>>(), *n.data.get<Ptr<PlayerAction>>());
  };
  NC::DC().AddO({NC_Msg::StartOneBattle, prepare, this});
  subscribe(this, NC_Msg::startDayBattle, [this] { onStartDayBattle(); });
  subscribeTo<Ref<MB_InitAction>>(
      this, NC_Msg::BattleEnd,
      [this](const Ref<MB_InitAction>& battle) { onBattleEnd(battle->oRecData); });
  subscribeTo<Text>(this, NC_Msg::StartOneBattleRec,
                    [this](const Text& name) { onStartOneBattleRec(name); });
  subscribe(this, NC_Msg::Event_ManageStartOver,
            [] { NC::DC().Post(NC_Msg::BattleStart, ManagerBattle::GI()); });
  subscribe(this, NC_Msg::Click_TimeStart, "start",
            [] { NC::DC().Post(NC_Msg::BattleForcedEnd, ManagerBattle::GI()); });
  subscribe(this, NC_Msg::ShowPlotEvent, [] { ManagerBattle::GI()->showFight(false); });
  subscribe(this, NC_Msg::Click_BattleSV, [this] { onClick_BattleSV(); });
  subscribe(this, NC_Msg::BattleForcedEnd, [] {
    for (const Ptr<MB_InitAction>& battle : ManagerBattle::GI()->dicInitAction.values()) {
      if (battle->oRecData->isOnlyShow) battle->battleEnd(false, true);
    }
  });
  subscribeTo<Text>(this, NC_Msg::BattleEnd4TimeOver, [](const Text& name) {
    const Ptr<MB_InitAction> battle = ManagerBattle::GI()->dicInitAction.get(name);
    if (battle) battle->battleEnd(false, false);
  });
}

bool DayBattles::getIsHavePlayerBattle(const M_PData& person, const PlayerAction& action) {
  return person.isPlayer() || action.battle_targetID.has(ManagePerson::GI()->getPlayerID());
}

bool DayBattles::getIsHaveBattlePlace(const M_PData& person, const PlayerAction& action) const {
  const auto isTaken = [&](int id) {
    return dicBattlePlace.has(getBattlePlacekey(id, action.Sel_Condi));
  };
  for (int id : action.battle_targetID) {
    if (isTaken(id)) return true;
  }
  return isTaken(person.id);
}

Ptr<MB_RecData> DayBattles::getRecDataByIDCondi(int id, const Text& condi) const {
  return finished(dicBattlePlace.get(getBattlePlacekey(id, condi)));
}

void DayBattles::onStartOneBattle(M_PData& person, PlayerAction& action) {
  const Ptr<TimeBase> today = DayClock::now();
  const Text name =
      person.getName() + "_" + today->toTimeString() + action.Sel_Condi + "_" + m_uTestNum++;
  action.BattlePlace = name;
  const bool isFought =
      getIsHavePlayerBattle(person, action) && !getIsHaveBattlePlace(person, action);
  dicBattlePlace.tryAdd(getBattlePlacekey(person.id, action.Sel_Condi), name);
  const Side targets = isFought ? opponentsOfPlayer(person, action) : nullptr;
  if (targets.empty()) return;

  const Ptr<MB_RecData> rec = New;
  rec->sRecBattleName = name;
  rec->sRecSelCondi = action.Sel_Condi;
  rec->uDayNum = today->toNumber();
  rec->sPAName = action.name;
  rec->bIsGenPA = action.isGenPA;
  rec->sLeftLeader = action.BattleAttackPD;
  rec->sRightLeader = action.BattleDefPD;
  const Ptr<M_PData>& hero = ManagePerson::GI()->getPlayerD();
  const bool isTeam = action.getBattleType() == PABattleType::队伍;
  if (isTeam && targets.count() > 1) logError("pa.battle_targetID.Length > 1");
  lineUp(*rec, isTeam ? partyOf(hero) : Side{hero}, true);
  lineUp(*rec, isTeam ? partyOf(targets[0]) : targets, false);
  dicBattleOneDayRD.add(name, rec);
}

void DayBattles::onStartDayBattle() {
  if (dicBattleOneDayRD.empty()) return NC::DC().Post(NC_Msg::endDayBattle);
  Loom::QueueOnMainThread([self = Ref<DayBattles>(this)] {
    if (self) self->fightAll();
  });
}

// A battle without a view is decided within its set-up.
void DayBattles::fightAll() {
  ManagerBattle::GI()->showFight(false);
  for (const Ptr<MB_RecData>& rec : dicBattleOneDayRD.values()) {
    ManageThread::StartThread4OneBattle(rec);
  }
  dicBattleOneDayRD.clear();
  NC::DC().Post(NC_Msg::endDayBattle);
}

void DayBattles::onStartOneBattleRec(const Text& name) {
  Ptr<MB_RecData> rec = finished(name);
  if (!rec) rec = ManagerBattle::GI()->dicBattleRecData.get(name);
  if (!rec) return logError(("no record of the battle " + name).str());
  rec->sRecBattleName = name + "_1";
  ManagerBattle::GI()->replay(rec);
}

void DayBattles::onClick_BattleSV() {
  const ManagerBattle& screen = *ManagerBattle::GI();
  const bool waits = (screen.m_oContinueL && screen.m_oContinueL->object()->active()) ||
                     (screen.oPauseBattle && screen.oPauseBattle->active());
  if (!waits) return;
  if (screen.bLastBattleIsPlot) NC::DC().Post(NC_Msg::Goto_BottomMenu, {}, "对话");
  else NC::DC().Post(NC_Msg::Click_Time);
}

void DayBattles::onBattleEnd(const Ptr<MB_RecData>& rec) {
  const Text& name = rec->sRecBattleName;
  if (rec->isOnlyShow || !(rec->bIsPlotBattle || dicBattleOneDayRD.has(name))) return;
  listRecDataRunEnd.set(name, rec);
}

void DayBattles::onDayEnd() {
  dicBattlePlace.clear();
  dicBattleOneDayRD.clear();
  const float today = DayClock::now()->toNumber();
  for (const Text& name : listRecDataRunEnd.keys()) {
    if (listRecDataRunEnd[name]->uDayNum + 1 != today) listRecDataRunEnd.remove(name);
  }
}

#include "battle/manage4battle.h"

#include "activities/huan_jing_ma.h"
#include "activities/rules/illusion.h"
#include "base/log.h"
#include "battle/manager_battle.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "core/kv.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "faction/rules/strongholds.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/party_rules.h"
#include "world/explore_manage.h"

namespace Manage4Battle {
namespace {

using List4Battle = List<Ptr<CharacterBattleData>>;

void add(MB_RecData& rec, const Ptr<M_PData>& person, bool isLeft) {
  int slot = 0;
  for (const Ptr<BattleRoleData>& d : rec.m_aryRunRoleD) slot += d->m_bIsLeft == isLeft;
  if (!person || slot > 4) return;  // the screen has five places a side
  const bool isFirst = isLeft && slot == 0;
  Ptr<BattleRoleData> brd = Calculate::getStoryFighter(person, isFirst);
  if (!isFirst) brd->m_bIsPlayerC = isLeft;  // the player leads his whole party
  if (KV::GI().isTmpTest) {
    brd->m_uBaoJiRate = 100;
    if (!isLeft) brd->hp = 1, brd->m_fSpeed = 0.001f;
  }
  brd->m_bIsLeft = isLeft;
  brd->m_uIdx = slot;
  rec.m_aryRunRoleD.add(brd);
}

Ptr<M_PData> byName(const Text& name) {
  return ManagePerson::GI()->getPDByName(name, true, false, true);
}

// Whether the player's faction holds the city there.
bool isPlayersPlace(const Text& pos) {
  const ExploreManage* map = ExploreManage::GI().get();
  Ptr<ExploreCityPosD_One> city = map ? map->getCityD_ByPos(pos) : nullptr;
  return city && city->getApperatain().has(ManageSave::kPlayerFaction);
}

}  // namespace

void testBattle(const List4Battle& list, const Text& type, const Text& pos) {
  ManagePerson& persons = *ManagePerson::GI();
  List4Battle allies = New, enemies = New;
  for (const Ptr<CharacterBattleData>& d : list) (d->isPlayerTeam ? allies : enemies).add(d);

  Ptr<MB_RecData> rec = New;
  rec->isOnlyShow = true;
  rec->isImmediatelyEnd = false;
  rec->bIsBattleHaveView = true;
  rec->bIsSave = true;
  rec->leavesWounds = true;
  rec->m_dicTeamBuff = New;
  rec->sRecBattleName = "sRecBattleName01";

  List<Ptr<M_PData>> left = New;
  if (type != "被攻击") {
    left.add(persons.m_oPlayerPD);
    if (type != "请教" && !HuanJingMa::isInHJ()) {
      for (const Ptr<PDDuiWuData>& member : persons.m_oPlayerPD->getAryDW()) {
        left.add(member->getPD());
      }
    }
  }
  for (const Ptr<CharacterBattleData>& ally : allies) left.add(byName(ally->name));
  if (left.count() > partyRules::kPlaces) showToast("由于队友过多，临时队友无法加入");
  for (int i = 0; i < left.count() && i < partyRules::kPlaces; ++i) add(*rec, left[i], true);

  for (const Ptr<CharacterBattleData>& enemy : enemies) add(*rec, byName(enemy->name), false);
  for (int i = 0; i < 2 && enemies.empty(); ++i) add(*rec, persons.getRandomPersonD(), false);

  if (type == "进攻据点" || type == "被攻击") {
    rec->addTeamBuff("聚灵阵法", type == "被攻击" || isPlayersPlace(pos),
                     strongholdRules::kDefenceShield, true);
  }
  if (ManagerBattle* mb = ManagerBattle::GI().get()) mb->showFight(true);
  NC::DC().Post(NC_Msg::BattleReload, {}, rec);
}

void DebugRecD(const List<Ptr<BattleRoleData>>& fighters, int step) {
  const Ptr<MB_InitAction> battle = ManagerBattle::GI()->getFirstIA();
  if (!battle) return;
  for (const Ptr<BattleRoleData>& then : fighters) {
    const Text key = then->getD_Name();
    const Ptr<BattleRoleC> c = battle->getRoleDic().get(key);
    if (!c) continue;
    const BattleRoleData& now = *c->m_oBRD;
    const bool isApart =
        then->m_fSpeed != now.m_fSpeed && then->hp != now.hp && then->fActionV != now.fActionV;
    const bool isMpApart = then->mp != now.mp && now.mp != 0 && then->hp != 0;
    if (!isApart && !isMpApart) continue;
    logError(format("DebugRecD Error {0} {1} {2} {3} mp = {4} {5}", step, key, then->fActionV,
                    now.fActionV, then->mp, now.mp)
                 .str());
  }
}

void DebugRecD(const MB_RecData& record) {
  const Ptr<MB_InitAction> battle = ManagerBattle::GI()->getFirstIA();
  if (!battle) return;
  DebugRecD(record.m_aryRunRoleD,
            ManagerBattle::GI()->getRec(battle->oRecData->sRecBattleName)->uNowStep);
}

}  // namespace Manage4Battle

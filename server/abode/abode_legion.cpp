// The disciples of a cave abode, and their aura in fights.
#include <algorithm>

#include "base/number.h"
#include "base/type_of.h"
#include "battle/rules/br_buff.h"
#include "faction/rules/slm_cs.h"
#include "server/abode/abode_state.h"
#include "server/accounts/cards.h"
#include "server/goods/bag.h"

namespace server::abode {
namespace {

// Those recruited leave the stock of people and join group 0 of the legion. abodeOf settles the
// past hours first, so the limit is measured on the present population.
WS_SLM_JT_ZhaoShouRC recruitDisciples(Call& c, const WS_SLM_JT_ZhaoShouC& ask) {
  const int count = bag::checkedCount(ask.num, MapSL_JunTuan::kMostAtOnce);
  const Abode& abode = abodeOf(c);
  if (count > MapSL_JunTuan::getCanZhaoShouNum(*abode.res, cards::kindOf(c), *abode.legion)) {
    // The limit has already failed here; this only picks the reason. Too few idle people is named
    // first, and the cap on disciples covers the rest.
    refuse(count > abode.res->getKongXian() ? "空闲人口不足。" : "弟子最多为人口上限的三分之一。");
  }
  abode.res->AddOne4ResD(SLM_CS::kPeople, -count);
  abode.legion->AddGroup(0, count);
  WS_SLM_JT_ZhaoShouRC reply;
  reply.jt_d = abode.legion;
  reply.res = abode.res;
  return reply;
}

WS_SLM_JT_QianShanRC dismissDisciples(Call& c, const WS_SLM_JT_QianShanC& ask) {
  const int count = bag::checkedCount(ask.num, MapSL_JunTuan::kMostAtOnce);
  WS_SLM_JT_QianShanRC reply;
  reply.jt_d = abodeOf(c).legion;
  const Ptr<MapSL_JunTuanOne> group = reply.jt_d->dicJunTuan.get(toText(ask.jj_idx));
  if (!group || group->num < count) refuse("该境界没有这么多弟子。");
  reply.jt_d->SubGroup(ask.jj_idx, count);
  return reply;
}

WS_SLM_JT_SetJoinBattleRC switchAura(Call& c, const WS_SLM_JT_SetJoinBattleC& ask) {
  WS_SLM_JT_SetJoinBattleRC reply;
  reply.jt_d = abodeOf(c).legion;
  reply.jt_d->isJoinBattle = ask.b;
  return reply;
}

// True pauses, false resumes. abodeOf settles the past hours under the old setting before the flag
// changes. Hourly training sets the same flag when the array can't pay, so false also restarts it
// after that.
WS_SLM_JT_SetAutoFlushRC pauseTraining(Call& c, const WS_SLM_JT_SetAutoFlushC& ask) {
  WS_SLM_JT_SetAutoFlushRC reply;
  reply.jt_d = abodeOf(c).legion;
  reply.jt_d->isUnAutoFlush = ask.b;
  return reply;
}

void shieldTrialFight(fights::Setup& setup) {
  if (setup.type != MB_RecTypeE::Fuben || setup.left.account == 0) return;
  Seat seat(setup.left.account, setup.left.save);
  addAura(seat, setup.left);
}

// A shield that began at 800 and has 600 left gives 0.25, so 25. A missing shield, or one that
// began at zero, gives 0 before the division; the clamp gives 0 for one that has grown.
int percentUsedUp(const Ptr<BR_TeamBuff>& shield) {
  if (!shield || shield->m_uinitZQ <= 0) return 0;
  const double used = 1 - double(shield->m_uZhenQi) / shield->m_uinitZQ;
  return std::clamp(roundToInt(float(100 * used)), 0, 100);
}

void bookDisciplesLosses(Seat& seat, const MB_RecData& fight, bool) {
  const bool isLeft = fight.L_ID == seat.id();
  // The fight's own flag is asked before the abode, so a fight without disciples settles nothing
  // here.
  Abode* abode = (isLeft ? fight.bIsJT_Left : fight.bisJT_Right) ? existingAbodeOf(seat) : nullptr;
  if (!abode) return;
  WS_SLM_JT_ShowZS_WinRC push;
  push.sz_rc = abode->legion->Sub4ZhanShun(percentUsedUp(fight.m_dicTeamBuff.get(isLeft)));
  seat.push(kSLM_JT_ShowZS_Win, push);
}

const Feature kAbodeLegion("abode legion", [] {
  on(kSLM_JT_ZhaoShou, recruitDisciples);
  on(kSLM_JT_QianShan, dismissDisciples);
  on(kSLM_JT_SetJoinBattle, switchAura);
  on(kSLM_JT_SetAutoFlush, pauseTraining);
  hooks::beforeFight.add(shieldTrialFight);
  hooks::afterFight.add(bookDisciplesLosses);
});

}  // namespace

void addAura(Seat& seat, fights::Side& side) {
  const Abode* abode = existingAbodeOf(seat);
  // The flag keeps a second call for the same side from adding the aura twice, while `+=` below
  // keeps a shield that the side already has.
  if (!abode || side.isShieldOfDisciples) return;
  const MapSL_JunTuan& legion = *abode->legion;
  if (legion.dicJunTuan.empty() || !(legion.isJoinBattle || legion.isFlushFirstT())) return;
  side.shield += auraOf(seat, legion);
  side.isShieldOfDisciples = true;
}

}  // namespace server::abode

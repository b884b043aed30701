#include "battle/rules/fight.h"

#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/mb_rec.h"
#include "core/json.h"

namespace {

double healthShareOf(const MB_RecData& rec, bool isLeft) {
  double now = 0, most = 0;
  for (const Ptr<BattleRoleData>& d : rec.m_aryRunRoleD) {
    if (d->m_bIsLeft != isLeft) continue;
    now += d->hp;
    most += d->max_hp;
  }
  return now / most;
}

// Only what travels is copied: no links into the running battle.
template <class T>
Ptr<T> wireCopyOf(const T& record) {
  return G_Fun::getObFromJosn<T>(G_Fun::getObToJosn(record));
}

}  // namespace

Fight::Fight(const Ptr<MB_RecData>& lineUp, uint64_t seed) : chance_(seed) {
  if (const Text fault = lineUp->fault(); !fault.empty()) throw GameError(fault.str());
  if (!lineUp->sRecBattleName) lineUp->sRecBattleName = "fight";
  lineUp->isImmediatelyEnd = lineUp->bIsBattleHaveView = lineUp->bIsNetBattle = false;
  const chance::DrawFrom own(chance_);
  battles_.begin(lineUp);
  battle_ = battles_.getFirstIA();
  battle_->bIsAtOnce = true;
}

bool Fight::isOver() const { return battle_->bIsOver; }

const MB_RecData& Fight::record() const { return *battle_->oRecData; }

int Fight::steps() const {
  if (!record().bIsLoadRecData) return battle_->getNowStep();
  return battles_.getRec(record().sRecBattleName)->uNowStep;
}

const BattleRoleData* Fight::chooser() const {
  return battle_->bIsPlayerTurn ? battle_->chooser->m_oBRD.get() : nullptr;
}

void Fight::advance() {
  if (isOver() || chooser()) return;
  const chance::DrawFrom own(chance_);
  if (!battle_->runToNextTurn()) return timeOut();
  checkStepLimit();
}

Text Fight::refusalOf(const FightChoice& choice) const {
  const BattleRoleData* own = chooser();
  if (!own) return "还没有轮到你出手";
  if (choice.action.empty()) return "";
  const Ptr<BR_BaseAction> action = own->m_oBRDA->m_dicAction.get(choice.action);
  if (!action || action->IsNG()) return "该人物不会这一招";
  if (BR_CanDoActionD why; !action->BR_CanDoAction(&why)) {
    return why.tag.empty() ? Text("无法进行该操作") : why.tag;
  }
  if (action->isTargetSelf) return "";
  const Ptr<BattleRoleC> target = battle_->m_dic_go.get(choice.target);
  const bool isInReach = target && action->getCanToBRD(battle_->mb, nullptr).has(target->m_oBRD);
  return isInReach ? "" : "无法选择该目标";
}

void Fight::choose(const FightChoice& choice) {
  if (const Text why = refusalOf(choice); !why.empty()) throw GameError(why.str());
  const chance::DrawFrom own(chance_);
  BattleRoleC& c = *battle_->chooser;
  if (!choice.action.empty()) {
    c.ChangeNowAction(choice.action);
    const Ptr<BR_BaseAction> action = c.getNowAction();
    action->updateTargetD(&battles_, battle_->m_dic_go.get(choice.target).get(), nullptr);
    action->isBR_BaoJi = choice.isCritical;
  }
  battle_->bIsPlayerTurn = false;
  c.DoAction();
  checkStepLimit();
}

void Fight::finish() {
  while (!isOver()) {
    advance();
    if (chooser()) choose({});
  }
}

void Fight::checkStepLimit() {
  const MB_RecData& rec = record();
  if (isOver() || rec.bIsLoadRecData) return;
  if (rec.maxStep != 0 && steps() >= rec.maxStep) timeOut();
}

void Fight::timeOut() {
  MB_RecData& rec = *battle_->oRecData;
  rec.ChaoShiStep = steps();
  const bool byHealth =
      rec.m_oRecType == MB_RecTypeE::YueZhanPK || rec.m_oRecType == MB_RecTypeE::BiWuPK;
  battle_->battleEnd(byHealth && healthShareOf(rec, true) > healthShareOf(rec, false), false);
}

Ptr<MB_RecData> Fight::snapshot() const {
  const Ptr<MB_RecData> copy = wireCopyOf(record());
  copy->buf_dic = New;
  for (const auto& [key, c] : battle_->m_dic_go) {
    for (const auto& [name, buff] : c->m_dicBuff) {
      copy->buf_dic.need(key).set(name, wireCopyOf(*buff));
    }
  }
  return copy;
}

Ptr<MB_RecData> Fight::recording() const {
  const Ptr<MB_RecData> copy = wireCopyOf(record());
  copy->rewind();
  for (const Ptr<BattleRoleData>& d : copy->m_aryRunRoleD) d->m_bIsPlayerC = false;
  for (const auto& shield : copy->m_dicTeamBuff) shield.value->m_uZhenQi = shield.value->m_uinitZQ;
  return copy;
}

#include "battle/rules/mb_role_do_action.h"

#include "base/log.h"
#include "base/type_of.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "core/json.h"
#include "core/kv.h"
#include "data/ui_fun.h"

void MB_RoleDoAction::init(Battles& mb, const Text& name) {
  r_mb = &mb;
  m_sRecName = name;
}

void MB_RoleDoAction::roleActionEnd(BattleRoleC& c) {
  if (bIsBattleEnd) return;
  try {
    perform(c);
  } catch (const std::exception&) {
    logCaught("action of " + c.m_oBRD->getD_Name().str());
    c.isActionStop = false;
    if (c.m_oInitMB->bIsAtOnce) c.m_oInitMB->battleEnd(false, false);
  }
}

bool MB_RoleDoAction::takeRecorded(BattleRoleC& c, MB_RecData& record) {
  MB_Rec& cursor = *r_mb->getRec(m_sRecName);
  if (record.maxStep != 0) r_mb->showStep(cursor.uNowStep, record.maxStep);
  if (cursor.uNowStep != 0 && cursor.uNowStep == record.ChaoShiStep) {
    r_mb->showTimeOut(*c.m_oInitMB, record.isLeftWin, cursor.uNowStep, record.maxStep);
    return false;
  }
  try {
    if (!record.dicBR.has(cursor.uNowStep)) throw GameError("no result for this step");
    c.m_oBRD->m_oBRDA->setNowAcitonByData(cursor.getRoleAction(*c.m_oBRD, "a_end"));
    return true;
  } catch (const std::exception&) {
    if (record.bIsNetBattle) throw;  // only the server ends it
    // The replay has diverged from the rules and can't go on: end it with the recorded result.
    logCaught("replay of " + m_sRecName.str());
    c.m_oInitMB->battleEnd(record.isLeftWin, false);
    r_mb->showEnd(*c.m_oInitMB);
    return false;
  }
}

void MB_RoleDoAction::perform(BattleRoleC& c) {
  Ptr<MB_RecData> record = c.m_oInitMB->oRecData;
  BattleRoleData& own = *c.m_oBRD;
  bool isReplay = record->bIsLoadRecData;
  if (isReplay && !takeRecorded(c, *record)) return;

  // While hits are applied he may already choose anew, so all of this turn is held here.
  Ptr<BR_BaseAction> action = own.m_oBRDA->m_oNowAction;
  int step = -1;
  if (!isReplay) {
    action->m_sProcessType = "a_end";
    own.save();
    step = record->addToSequenceAction(*action, false, 0);
  }
  action->BR_ActionEnd();
  std::vector<Ptr<BattleRoleData>> targets;
  for (const Ref<BattleRoleData>& d : action->m_aryTargetD) {
    if (!d) continue;
    targets.push_back(d.lock());
    d->m_oBRC->m_bRoleC_IsAtked = true;
  }
  Ptr<BattleResult> result =
      isReplay ? record->dicBR[r_mb->getRec(m_sRecName)->uNowStep - 1] : Ptr<BattleResult>(New);
  for (size_t i = 0; i < targets.size(); ++i) {
    if (!isReplay) result->aryBOR.add(action->getEffectOneRole(*targets[i], true));
    r_mb->m_oMBC->genCalAtk(own, *targets[i], result->aryBOR[int(i)]);
  }
  logGathered(c, action->m_sName, *result);
  for (const Ptr<BattleRoleC>& other : r_mb->getRoles(!c.getIsLeft(), m_sRecName, true)) {
    other->m_bRoleC_IsAtked = false;
  }
  if (!isReplay) {
    result->brStep = step;
    record->addToBR(step, result);
  }
  if (KV::GI().isTmpTest && KV::GI().isAutoTest) compareStep(*record);
  c.isActionStop = false;
  r_mb->announce(NC_Msg::roleActionStart, Ref<MB_RoleDoAction>(this), Ref<BattleRoleC>(&c));
  roleAskNewAction(c);
}

void MB_RoleDoAction::compareStep(const MB_RecData& record) const {
  const int step = r_mb->getRec(m_sRecName)->uNowStep - 1;
  if (const Text* fighters = record.dicStepBattleRoleData.find(toText(step))) {
    r_mb->compareStep(G_Fun::getObFromJosn<List<Ptr<BattleRoleData>>>(*fighters), step);
  }
}

void MB_RoleDoAction::logGathered(BattleRoleC& c, const Text& action, const BattleResult& result) {
  int sum = 0;
  for (const Ptr<BattleOneResult>& one : result.aryBOR) sum += one->sum(RE_Type::聚灵);
  if (sum == 0 || !c.view()) return;
  const Colour grey{100 / 255.f, 100 / 255.f, 100 / 255.f, 1};
  r_mb->addText(UI_Fun::getUILabelString(grey, c.m_oBRD->name + "使用 ") +
                UI_Fun::getUILabelString({1, 235 / 255.f, 4 / 255.f, 1}, action) +
                UI_Fun::getUILabelString(grey, "，为队伍增加了 ") + sum +
                UI_Fun::getUILabelString({0, 1, 1, 1}, " 真气盾"));
}

void MB_RoleDoAction::roleAskNewAction(BattleRoleC& c) {
  Ptr<MB_Rec> cursor = r_mb->getRec(m_sRecName);
  if (!cursor || c.isBattleEnd) return;
  BattleRoleData& own = *c.m_oBRD;
  if (!cursor->m_oData->bIsLoadRecData) {
    Battle_CS_AI_Result choice = own.m_oBRDA->genNowAction(false);
    if (Ptr<BR_BaseAction> action = own.m_oBRDA->m_oNowAction) {
      action->updateTargetD(r_mb, nullptr, choice.to_brd);
    }
  }
  if (c.isBattleEnd) return;
  own.updataNewAction();
  if (Ptr<BR_BaseAction> action = own.m_oBRDA->m_oNowAction) action->BR_ActionStart();
}

#include "battle/rules/battle_role_data_a.h"

#include "base/log.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_role_do_action.h"
#include "battle/rules/mbr_action.h"
#include "core/tools.h"
#include "progression/rules/wu_xing_data.h"

void BattleRoleData_A::init() {
  const Dic<Text, int>& elements = m_oData->m_oPD_WH->m_oDic;
  List<Ptr<PDWuGongData>> arts = m_oData->m_dicPD_WG.values();
  arts.sort(
      [](const Ptr<PDWuGongData>& a, const Ptr<PDWuGongData>& b) { return SortWG(*a, *b) < 0; });
  for (const Ptr<PDWuGongData>& art : arts) addActionByID(art->id, art->idx, art->lsLV, elements);
  addActionByID(kBasicAttack, 4, 1, elements);
  addActionByID(kIdle, kIdle, 1, elements);
  for (const auto& power : m_oData->m_dicPD_NG) {
    addActionByID(power.value->id, power.value->idx, power.value->lsLV, elements);
  }
}

void BattleRoleData_A::addActionByID(float id, int idx, int lv, const Dic<Text, int>& wh_dic) {
  if (idx == -1) return;
  const MBR_Action& all = *Battles::getMBR();
  Ptr<BR_BaseAction> shown = all.getA4Show(id);
  // A new player has "普攻" among his arts, too: the first of a name or slot stays.
  if (!shown || m_dicAction.has(shown->m_sName)) return;
  Dic<int, Ptr<BR_BaseAction>>& slots = shown->IsNG() ? m_DicNG : m_DicWG;
  if (slots.has(idx)) return;
  Ptr<BR_BaseAction> action = all.getA_ByID(id, lv);
  Ptr<WuXingFixC> mastery = WuXingData::GI()->getWH_FixC(wh_dic, nameOf(action->getWXType(0)));
  action->WH_Rate = float(mastery->add_rate) / 100 + 1;
  if (auto* power = dynamic_cast<BR_NG*>(action.get())) power->m_bIsZhuNG = idx == 0;
  slots.add(idx, action);
  action->m_oData = m_oData;
  action->m_uIdx = idx;
  m_dicAction.add(action->m_sName, action);
}

List<Ptr<BR_BaseAction>> BattleRoleData_A::getCanDoActions() const {
  List<Ptr<BR_BaseAction>> out = New;
  for (const auto& e : m_DicWG) {
    if (e.value->BR_CanDoAction(nullptr)) out.add(e.value);
  }
  return out;
}

Battle_CS_AI_Result BattleRoleData_A::genNowAction(bool) {
  List<Ptr<BR_BaseAction>> usable = getCanDoActions();
  const MB_RecData& rec = *m_oData->m_oBRC->m_oInitMB->oRecData;
  const Ptr<Battle_AI>& ai = m_oData->m_bIsLeft ? rec.m_oLeftAI : rec.m_oRightAI;
  Battle_CS_AI_Result result = Battle_CS::getBR4_AI(usable, ai, *m_oData);
  if (result.br) {
    m_oNowAction = result.br;
    updataBaoJi();
    return result;
  }
  // Chance, too, keeps to a healer's threshold.
  usable.removeIf([&](const Ptr<BR_BaseAction>& a) {
    const Ptr<Battle_OneAI> rule = Battle_CS::thresholdRule(ai, *m_oData, *a);
    return rule && !Battle_CS::pick(rule, *a, *m_oData);
  });
  auto dropFirst = [&](const char* name) {
    if (usable.count() < 2) return;
    for (int i = 0; i < usable.count(); ++i) {
      if (usable[i]->m_sName == name) return usable.removeAt(i);
    }
  };
  dropFirst("待机");
  dropFirst("普攻");
  if (usable.empty()) return result;
  m_oNowAction = usable[chance::next(0, usable.count())];
  if (m_oData->m_oBRC && m_oData->m_bIsPlayerC && m_oData->m_uIdx == 0) {
    for (const Ptr<BR_BaseAction>& a : usable) {
      if (a->m_sName == m_oData->m_oBRC->m_oInitMB->mb->lastChosenAction()) m_oNowAction = a;
    }
  }
  if (const Ptr<Battle_OneAI> rule = Battle_CS::thresholdRule(ai, *m_oData, *m_oNowAction)) {
    result = {m_oNowAction, Battle_CS::pick(rule, *m_oNowAction, *m_oData)};
  }
  updataBaoJi();
  return result;
}

void BattleRoleData_A::ChangeNowAction(const Text& s) {
  if (m_oNowAction) m_oNowAction->m_aryTargetD = nullptr;
  for (const Ptr<BR_BaseAction>& a : getCanDoActions()) {
    if (a->m_sName != s) continue;
    m_oNowAction = a;
    updataBaoJi();
    return;
  }
  logError(("ChangeNowAction Error " + s).str());
}

void BattleRoleData_A::updataBaoJi() {
  int rate = m_oNowAction->isMoFaAction ? m_oData->m_uMoFaBaoJiRate : m_oData->m_uBaoJiRate;
  m_oNowAction->isBR_BaoJi = G_Fun::getIsRandIn(rate, 100);
}

void BattleRoleData_A::flushNG(bool isOnlyFlushSpeed, const BattleRoleData* addData) {
  BattleRoleC& c = *m_oData->m_oBRC;
  if (c.isBattleEnd) return;
  if (!isOnlyFlushSpeed) {
    int before = m_oData->hp;
    m_oData->SetHP(m_oData->hp + m_oData->per_hp_add);
    m_oData->SetMP(m_oData->mp + m_oData->per_mp_add);
    if (FighterView* v = c.view()) {
      if (m_oData->hp != before) v->showNG_Lable(m_oData->hp - before);
      if (m_oData->per_mp_add > 0) v->showNG_MPLable(m_oData->per_mp_add);
    }
    c.updateHP();
    c.updateMP();
  }
  if (addData) m_oData->setBRDSpeed(addData->m_fSpeed);
}

void BattleRoleData_A::subNG_LV(int v) {
  for (const auto& e : m_DicNG) {
    if (auto* power = dynamic_cast<BR_NG*>(e.value.get())) power->sub_NG_LV(v);
  }
  flushNG(true, nullptr);
}

List<Ptr<BattleRoleData>> BattleRoleData_A::getNG_BRD() const {
  List<Ptr<BattleRoleData>> out = New;
  for (const auto& e : m_DicNG) {
    if (auto* power = dynamic_cast<BR_NG*>(e.value.get())) out.add(power->getAddBRD());
  }
  return out;
}

void BattleRoleData_A::updataTargetD(const BattleRoleData& dead) {
  if (!m_oNowAction || !m_oNowAction->m_aryTargetD) return;
  List<Ref<BattleRoleData>>& targets = m_oNowAction->m_aryTargetD;
  for (int i = 0; i < targets.count(); ++i) {
    if (targets[i].get() == &dead) {
      targets.removeAt(i);
      break;
    }
  }
  if (!targets.empty()) return;
  try {
    BattleRoleC& c = *m_oData->m_oBRC;
    c.m_oInitMB->m_oRoleDo->roleAskNewAction(c);
  } catch (const std::exception& e) {
    logCaught((Text(e.what()) + " " + m_oData->getD_Name()).str());
  }
}

Ptr<BR_BaseAction> BattleRoleData_A::getNGByName(const Text& name) const {
  for (const auto& e : m_DicNG) {
    if (e.value->m_sName == name) return e.value;
  }
  return nullptr;
}

void BattleRoleData_A::save() {
  if (m_oNowAction) m_oNowAction->save();
}

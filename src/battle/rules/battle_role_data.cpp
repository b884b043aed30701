#include "battle/rules/battle_role_data.h"

#include "base/log.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/copy.h"
#include "core/kv.h"
#include "core/session.h"
#include "data/m_pdata.h"
#include "persons/rules/manage_person.h"

namespace {

// The person behind a fighter, when the battle wounds him; a replay never does.
Ptr<M_PData> personOf(const BattleRoleData& d) {
  const MB_RecData& rec = *d.m_oBRC->m_oInitMB->oRecData;
  if (!rec.leavesWounds || rec.bIsLoadRecData) return nullptr;
  return ManagePerson::GI()->getPDByName(d.name, false, false, true);
}

}  // namespace

Text BattleRoleData::getD_Name() const {
  return Text(name.str() + (m_bIsLeft ? "_l_" : "_r_") + std::to_string(m_uIdx));
}

Text BattleRoleData::getNickName() const {
  if (m_sNickName) return m_sNickName;
  if (Session::isStory() && m_bIsPlayerC && m_uIdx == 0 && Session::m_sNickName) {
    return Session::m_sNickName;
  }
  return name;
}

int BattleRoleData::getFT() {
  if (uFT == 0) uFT = Calculate::getBattleFT(*this, -1);
  return uFT;
}

int BattleRoleData::getSpeed4Show() const { return toInt(m_fSpeed * 10000); }

int BattleRoleData::GetWH(const Text& element) const {
  int v = m_oPD_WH->m_oDic.get(element);
  return v == 0 ? 1 : v;
}

Ptr<LearnSkillOneD> BattleRoleData::getTF4Name(const Text& n) const {
  for (const auto& e : m_oTF_Dic) {
    if (e.value->name == n) return e.value;
  }
  return nullptr;
}

Ptr<BR_TeamBuff> BattleRoleData::getTeamBuff() const {
  const BattleRoleC* c = m_oBRC.get();
  return c && c->m_oInitMB ? c->m_oInitMB->oRecData->m_dicTeamBuff.get(m_bIsLeft) : nullptr;
}

void BattleRoleData::SetHP(int value) {
  if (value == hp) return;
  hp = std::max(std::min(value, max_hp), 0);
  if (Ptr<M_PData> person = personOf(*this)) person->m_uPD_NowHP = hp;
  if (hp < 1 && !isDead) {
    isDead = true;
    m_oBRC->updateMP();
    m_oBRC->isActionStop = true;
    m_oBRC->m_oInitMB->onBR_Dead(*this);
  }
}

void BattleRoleData::SetMP(int value) {
  if (value == mp) return;
  mp = std::max(std::min(value, max_mp), 0);
  if (Ptr<M_PData> person = personOf(*this)) person->m_uPD_NowMP = mp;
  m_oBRC->updateMP();
}

void BattleRoleData::setIsDead(bool b) {
  isDead = b;
  if (b) return;
  m_oBRC->isActionStop = false;
  if (!getIsDead()) m_oBRC->updateMP();
}

void BattleRoleData::setBRDSpeed(float f) {
  if (f == m_fSpeed) return;
  if (KV::GI().bIsShowBattleLog) {
    logDebug((Text("<color=yellow>setBRDSpeed ") + f + " " + getD_Name() + "(</color> ").str());
  }
  m_fSpeed = f;
}

void BattleRoleData::addBRD(const Ptr<BattleRoleData>& to) {
  if (!to) return;
  hp = max_hp = hp + to->hp;
  mp = max_mp = mp + to->mp;
  body_atk += to->body_atk;
  body_def += to->body_def;
  mofa_atk += to->mofa_atk;
  mofa_def += to->mofa_def;
  per_hp_add += to->per_hp_add;
  per_mp_add += to->per_mp_add;
  m_uBaoJiAddRate += to->m_uBaoJiAddRate;
  m_uMofaBaoJiAddRate += to->m_uMofaBaoJiAddRate;
  m_uBaoJiRate += to->m_uBaoJiRate;
  m_uMoFaBaoJiRate += to->m_uMoFaBaoJiRate;
  m_uProtectRate += to->m_uProtectRate;
  ShenShiQD += to->ShenShiQD;
  ShenShiQD_FY += to->ShenShiQD_FY;
  setBRDSpeed(to->m_fSpeed + m_fSpeed);
  uFT = Calculate::getBattleFT(*this, -1);
}

Ptr<BattleRoleData> BattleRoleData::op_Multiply(const BattleRoleData& from, float rate) {
  Ptr<BattleRoleData> out = New;
  auto scaled = [&](int BattleRoleData::*field) {
    (*out).*field = roundToInt(float(from.*field) * rate);
  };
  for (auto field :
       {&BattleRoleData::hp, &BattleRoleData::mp, &BattleRoleData::max_hp, &BattleRoleData::max_mp,
        &BattleRoleData::body_atk, &BattleRoleData::body_def, &BattleRoleData::mofa_atk,
        &BattleRoleData::mofa_def, &BattleRoleData::per_hp_add, &BattleRoleData::per_mp_add,
        &BattleRoleData::m_uXinJing}) {
    scaled(field);
  }
  out->m_uBaoJiAddRate = from.m_uBaoJiAddRate;
  out->m_uMofaBaoJiAddRate = from.m_uMofaBaoJiAddRate;
  out->m_uBaoJiRate = from.m_uBaoJiRate;
  out->m_uMoFaBaoJiRate = from.m_uMoFaBaoJiRate;
  out->m_uProtectRate = from.m_uProtectRate;
  out->ShenShiQD = from.ShenShiQD;
  out->ShenShiQD_FY = from.ShenShiQD_FY;
  out->m_fSpeed = from.m_fSpeed * rate;
  out->uFT = Calculate::getBattleFT(*out, -1);
  return out;
}

BattleRoleData& BattleRoleData::copyFrom(const BattleRoleData& from) {
  body_atk = from.body_atk;
  body_def = from.body_def;
  mofa_atk = from.mofa_atk;
  mofa_def = from.mofa_def;
  m_uXinJing = from.m_uXinJing;
  ShenShiQD = from.ShenShiQD;
  ShenShiQD_FY = from.ShenShiQD_FY;
  setBRDSpeed(from.m_fSpeed);
  return *this;
}

void BattleRoleData::Clear() {
  hp = body_atk = body_def = mofa_atk = mofa_def = max_hp = mp = max_mp = m_uID = 0;
  m_fSpeed = 0;
  name = "";
}

void BattleRoleData::setWG(const M_PData& data) {
  auto take = [&](const Dic<Text, Text>& names, Dic<Text, Ptr<PDWuGongData>>& to) {
    for (const auto& e : names) {
      if (Ptr<PDWuGongData> art = data.getWGData(e.key)) {
        to.set(e.key, art);
      } else {
        logError("setWG null");
      }
    }
  };
  take(data.m_dicPD_WG, m_dicPD_WG);
  take(data.m_dicPD_NG, m_dicPD_NG);
}

void BattleRoleData::init() {
  m_oBRDA = make<BattleRoleData_A>(Ref<BattleRoleData>(this));
  m_oBRDA->init();
}

Ptr<BattleRoleData> BattleRoleData::clone() const { return make<BattleRoleData>(*this); }

Ptr<BattleRoleData> BattleRoleData::DeepClone() const {
  return G_Fun::copyOf(*this).as<BattleRoleData>();
}

void BattleRoleData::load(const BattleRoleData& data) {
  CloneHelper::Copy(*this, data);
  m_oBRC->reLoadData(data);
}

void BattleRoleData::save() { m_oBRDA->save(); }

void BattleRoleData::updataNewAction() {
  if (m_oBRC) m_oBRC->updateNewAction();
}

void BattleRoleData::onBR_Dead(BattleRoleData& e) {
  (void)e;
  m_oBRC->isActionStop = true;
  m_oBRC->m_oInitMB->onBR_Dead(*this);
}

// A person's growth, standing and strength.
#include <algorithm>

#include "base/log.h"
#include "base/number.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "core/loom.h"
#include "data/m_pdata.h"
#include "data/manage_save.h"
#include "progression/rules/tian_fu_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"

template <class T>
void M_PData::show(const char* key, T value) {
  if (!view()) return;
  Ref<Counted> shown = m_oCPD;
  Loom::QueueOnMainThread(
      [shown, key, value] {
        if (auto* v = dynamic_cast<PersonView*>(shown.get())) v->updateLabel(key, toText(value));
      },
      1);
}

void M_PData::setBodyExp(double v) {
  if (v == m_uBodyExp) return;
  m_uBodyExp = v;
  show("m_uBodyExp", v);
}

void M_PData::setXiuZhenExp(double v) {
  if (v == m_uXiuZhenExp) return;
  m_uXiuZhenExp = v;
  show("m_uXiuZhenExp", v);
}

void M_PData::setSpar(int v) {
  m_uSpar = v;
  show("m_uSpar", v);
}

void M_PData::setBodyZhiZi(int v) {
  m_uB_ZhiZi = v;
  show("ZhiZi", v);
}

void M_PData::setYiLi(int v) { show("YiLi", v); }

void M_PData::setJiaZu(int v) { show("JiaZu", v); }

void M_PData::AddBodyExp(double v) {
  setBodyExp(m_uBodyExp + v);
  if (!m_bIsPlayer) ManageSave::GI()->SaveXiuLian(getName(), JJEnum::炼体, m_uBodyExp);
}

void M_PData::AddXiuZhenExp(double v) {
  setXiuZhenExp(m_uXiuZhenExp + v);
  if (!m_bIsPlayer) ManageSave::GI()->SaveXiuLian(getName(), JJEnum::修真, m_uXiuZhenExp);
}

int M_PData::getXingDongLi() const { return toInt(m_uXingDongLi); }

bool M_PData::subXingDongLi() {
  if (m_uXingDongLi <= 0) return false;
  m_uXingDongLi -= 1;
  return true;
}

void M_PData::setXJ(int v) { m_uXinJing = std::clamp(v, -100, 100); }

void M_PData::setLiChang(int v) {
  m_uLiChang = v;
  if (m_bIsPlayer) ManageSave::GI()->SetLiChang(v);
}

int M_PData::getYaoQingNum(int meiLi) const {
  double price = (m_uBodyExp + m_uXiuZhenExp) * 500 * m_uB_ZhiZi * m_uX_ZhiZi / 10000 * 0.8f;
  float discount = 1 / (float(meiLi) / 60);
  return toInt(price * discount);
}

int M_PData::JD_getAdd() const {
  int sum = 0;
  for (const auto& [name, points] : m_oJD->m_oDicJD) sum += points;
  return sum;
}

int M_PData::JD_getMax() const {
  return 3 * std::min(m_uJJ_Idx, XiuLianJingJie::GI()->getMax()->sub_jj - 18);
}

bool M_PData::JD_addPJ_Num(int n) {
  if (m_oJD->m_uPJ_Num + n > JD_getMax()) return false;
  m_oJD->m_uPJ_Num += n;
  return true;
}

bool M_PData::JD_isCanAdd(const Text&, int d) const {
  return JD_getAdd() + d <= std::min(JD_getMax(), m_oJD->m_uPJ_Num);
}

int M_PData::JD_getPD(const Text& s) const {
  int64_t sum = int64_t(m_uJJ_Idx) + JD_get(s);
  for (const auto& [slot, name] : m_oTF_D->learn_d->m_oIdxDic) {
    Ptr<TianFuDataOneD> talent = TianFuData::GI()->getDByName(name);
    Ptr<LearnSkillOneD> learned = m_oTF_D->learn_d->m_oHaveDic.get(name);
    if (!talent || !learned) continue;
    for (int i = 0; i < talent->AddK.count(); ++i) {
      if (talent->AddK[i] == s) sum += toInt(talent->AddV[i] * float(learned->lv));
    }
  }
  // The figures of a fighter multiply this, and it may have come from the network.
  constexpr int64_t kMostPoints = 100000;
  return int(std::clamp(sum, -kMostPoints, kMostPoints));
}

int M_PData::getZM_SK_LV(const Text& n) const {
  Ptr<ZM_SkillC> skill = m_oZM_SK->m_oDic.get(n);
  return skill ? skill->lv : 0;
}

int M_PData::getBaseFT() { return uFT = Calculate::getBattleFT(*this); }

int M_PData::getSumFT(bool isReForceCal) {
  if (m_uSumFT == 0 || isReForceCal) m_uSumFT = Calculate::getBRD_ByPData(this, true)->getFT();
  return m_uSumFT;
}

int M_PData::getTeamFT() {
  int sum = getSumFT(true);
  for (const Ptr<PDDuiWuData>& member : getAryDW()) {
    if (Ptr<M_PData> pd = member->getPD()) sum += Calculate::getBRD_ByPData(pd, true)->getFT();
  }
  return sum;
}

int M_PData::getWG_FT() {
  Ptr<BattleRoleData> fighter = Calculate::getBRD_ByPData(this, true);
  int sum = 0;
  for (const auto& [name, action] : fighter->getAction()->getActions()) {
    if (action->fA_ID != BattleRoleData_A::kBasicAttack) {
      sum += Calculate::getBattleFT4WG(*fighter, *action);
    }
  }
  return sum;
}

void M_PData::printM_PData() {
  logInfo("Name " + getName());
  logInfo(Text("FT ") + getBaseFT());
  logInfo(Text("BodyExp ") + m_uBodyExp);
  logInfo(Text("Energy ") + 0);
  logInfo(Text("JiaZu ") + getJiaZu());
  logInfo(Text("Spar ") + m_uSpar);
  logInfo(Text("XiuZhenExp ") + m_uXiuZhenExp);
  logInfo(Text("YiLi ") + getYiLi());
  logInfo(Text("ZhiZi ") + m_uB_ZhiZi);
}

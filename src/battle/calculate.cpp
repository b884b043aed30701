// Combat power, damage and the five elements; the way from a person to a fighter stands in
// calculate_person.cpp.
#include "battle/calculate.h"

#include "base/log.h"
#include "battle/battle_role_c.h"
#include "battle/battle_role_data_a.h"

namespace Calculate {
namespace {

// Which element overcomes, feeds and is overcome by which.
Dic<BR_WXType, BR_WXType> kz_Dic, xs_Dic, bkz_Dic;

BR_WXType lookUp(const Dic<BR_WXType, BR_WXType>& table, BR_WXType e) {
  const BR_WXType* found = table.find(e);
  return found ? *found : BR_WXType::无;
}

struct Net {
  int body, mofa;
};
Net attackAboveDefence(const BattleRoleData& atk, const BattleRoleData& def) {
  return {std::max(0, atk.body_atk - getBodyDefFix(atk, def)),
          std::max(0, atk.mofa_atk - getMoFaDefFix(atk, def))};
}

int defence(int penetration, int def) {
  return std::max(0, toInt((1 - float(penetration) / 100) * float(def)));
}

}  // namespace

void init() {
  if (!kz_Dic.empty()) return;
  using enum BR_WXType;
  kz_Dic = {{金, 木}, {木, 土}, {水, 火}, {火, 金}, {土, 水}};
  xs_Dic = {{金, 水}, {木, 火}, {水, 木}, {火, 土}, {土, 金}};
  for (auto& e : kz_Dic) bkz_Dic.add(e.value, e.key);
}

BR_WXType getKZ(BR_WXType e) { return lookUp(kz_Dic, e); }
BR_WXType getXS(BR_WXType e) { return lookUp(xs_Dic, e); }
BR_WXType getBKZ(BR_WXType e) { return lookUp(bkz_Dic, e); }

BattleRoleData& scratch() {
  static Ptr<BattleRoleData> m_oCalBRD = New;
  return *m_oCalBRD;
}

int getBattleFT(const BattleRoleData& d, float _speed, const Text& tag) {
  float s = _speed == -1 ? d.m_fSpeed : _speed;
  int mpTerm = d.max_mp + 3 * d.per_mp_add;
  int hpTerm = d.max_hp + 3 * d.per_hp_add;
  float control = 1;
  int bestBody = 0, bestMofa = 0, bestDrainMP = 0, bestDrainHP = 0, bestHeal = 0;

  if (d.m_oBRDA) {
    float gM0 = float(d.m_uMoFaBaoJiRate) / 100 * (float(d.m_uMofaBaoJiAddRate) / 100 + 1.2f);
    float gB = 1 + float(d.m_uBaoJiRate) / 100 * (float(d.m_uBaoJiAddRate) / 100 + 1.2f);
    float gM = 1 + gM0;
    for (auto& entry : d.m_oBRDA->m_dicAction) {
      const BR_BaseAction& a = *entry.value;
      float more = float(a.getTargetNum() - 1);
      float t = 1 + more * 0.5f;
      float body = a.BodyAtk_MofaRate() * float(d.body_atk) + a.BodyAtk_BodyRate() * float(d.body_atk);
      float mofa = a.MofaAtk_MofaRate() * float(d.mofa_atk) + a.MofaAtk_BodyRate() * float(d.mofa_atk);
      int bodyHit = roundToInt(t * gB * body), mofaHit = roundToInt(t * gM * mofa);
      if (bodyHit + mofaHit > bestBody + bestMofa) {
        bestBody = bodyHit;
        bestMofa = mofaHit;
      }
      if (a.Buff_YunXuanRate() > 0) control = (1.11f + more * 0.11f) * a.Buff_YunXuanRate();
      float drainMP = gM0 * (gB * body * a.AbsorbBodyMPRate() + gM * mofa * a.AbsorbMPMofaRate());
      if (drainMP > float(bestDrainMP)) bestDrainMP = roundToInt(drainMP);
      float drainHP = gB * body * a.AbsorbHPBodyRate() + gM * mofa * a.AbsorbHPMofaRate();
      if (drainHP > float(bestDrainHP)) bestDrainHP = roundToInt(drainHP);
      float heal = t * (a.AddHp_MofaRate() * float(d.mofa_atk) + a.AddHp_BodyRate() * float(d.body_atk));
      if (heal > float(bestHeal)) bestHeal = roundToInt(heal);
      float team = a.getTeamBuffQiangDu() * float(d.mofa_atk);
      if (team > float(bestHeal)) bestHeal = roundToInt(team * 1.2f);
      if (a.is_revive) hpTerm += roundToInt(heal * 3);
      if (a.is_un_controll) hpTerm += roundToInt(heal * 3);
      hpTerm += roundToInt(a.getMofaFixAtkRate() * float(d.max_mp) * 0.5f +
                           a.getBodyFixAtkRate() * float(d.max_mp) * 0.5f);
    }
  }
  if (d.jj_Base != 0) {
    control *= std::max(std::min(1.11f, float(d.ShenShiQD) / float(d.jj_Base)),
                        std::min(1.11f, float(d.ShenShiQD_FY) / float(d.jj_Base)));
  }
  hpTerm += bestHeal + roundToInt(float(bestDrainHP) * 1.5f) +
            2 * (roundToInt(float(bestDrainMP) * 1.5f) + mpTerm);
  float p = float(d.m_uProtectRate) / 200 + 1;
  float sum = float(bestBody + bestMofa + hpTerm) + 2 * float(d.body_def) * p + p * 2 * float(d.mofa_def);
  int ft = roundToInt(control * (s * sum * 8));
  if (tag) logDebug((tag + " " + d.name + " " + ft).str());
  return ft;
}

int getBattleFT(M_PData& d) {
  BattleRoleData& brd = scratch();
  brd.Clear();
  brd.m_oBRDA = nullptr;
  setBRD(brd, d);
  int ft = getBattleFT(brd, -1);
  brd.Clear();
  return ft;
}

int getBattleFT4WG(const BattleRoleData& d, const BR_BaseAction& a) {
  const BattleRoleData* stats = &d;
  Ptr<BattleRoleData> bonus;
  int base = 0, mp = a.getAddMP(&d);
  float body = a.BodyAtk_MofaRate() + a.BodyAtk_BodyRate();
  float mofa = a.MofaAtk_MofaRate() + a.MofaAtk_BodyRate();
  if (auto* ng = dynamic_cast<const BR_NG*>(&a)) {
    Ptr<BattleRoleData> added = ng->getAddBRD();
    bonus = New;
    bonus->m_fSpeed = d.m_fSpeed;
    bonus->addBRD(added);
    stats = bonus.get();
    mp = toInt(std::max(1.f, a.getBodyFixAtkRate() + a.getMofaFixAtkRate()) * float(mp));
    body += 2;
    mofa += 2;
    if (added) base = getBattleFT(d, added->m_fSpeed);
  }
  int bodyPart = toInt((body + (a.getAbsorbBodyMPRate() + a.getAbsorbHPBodyRate())) *
                       float(stats->body_atk));
  int mofaPart = toInt((mofa + (a.getAbsorbHPMofaRate() + a.getAbsorbMPMofaRate())) *
                       float(stats->mofa_atk));
  int heal = a.getAddHP(stats);
  return toInt(float(base) + stats->m_fSpeed * float(mp + bodyPart + mofaPart + heal) * 10) *
         a.getTargetNum();
}

int getBodyDefFix(const BattleRoleData& atk, const BattleRoleData& def) {
  return defence(atk.m_uBodyAtk_PenetrateRate, def.body_def);
}

int getMoFaDefFix(const BattleRoleData& atk, const BattleRoleData& def) {
  return defence(atk.m_uMofaAtk_PenetrateRate, def.mofa_def);
}

int getNG_SubLV(const BattleRoleData&, const BattleRoleData&, const BR_BaseAction& action) {
  return action.m_uSubNG_LV;
}

int getBodyAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
               BattleOneResult* result, float rate, bool isTeamBuff) {
  Net net = attackAboveDefence(atk, def);
  int v = roundToInt(float(roundToInt(action.BodyAtk_BodyRate() * float(net.body)) +
                           roundToInt(action.BodyAtk_MofaRate() * float(net.mofa))) * rate);
  return std::max(getFixBodyAtkValue(v, atk, def, action, result, isTeamBuff), 1);
}

int getMofaAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
               BattleOneResult* result, float rate, bool isTeamBuff) {
  Net net = attackAboveDefence(atk, def);
  int v = roundToInt(float(roundToInt(action.MofaAtk_BodyRate() * float(net.body)) +
                           roundToInt(action.MofaAtk_MofaRate() * float(net.mofa))) * rate);
  v = getFixMofaAtkValue(v, atk, def, action, result, isTeamBuff);
  bool isMagic = action.MofaAtk_BodyRate() > 0 || action.MofaAtk_MofaRate() > 0;
  return v <= 0 && isMagic ? 1 : v;
}

int getFixBodyAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff) {
  if (isTeamBuff) {
    if (auto shield = def.getTeamBuff()) v = shield->getFixValue(v, result, true);
  }
  if (!def.m_oBRDA) return v;
  for (auto& e : def.m_oBRDA->m_dicAction) {
    v = e.value->getFixBodyAtkValue(v, result, atk, def, action);
  }
  return v;
}

int getFixMofaAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff) {
  if (isTeamBuff) {
    if (auto shield = def.getTeamBuff()) v = shield->getFixValue(v, result, false);
  }
  if (!def.m_oBRDA) return v;
  for (auto& e : def.m_oBRDA->m_dicAction) {
    v = e.value->getFixMofaAtkValue(v, result, atk, def, action);
  }
  return v;
}

}  // namespace Calculate

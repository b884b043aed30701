// Combat power, damage and the five elements; the way from a person to a fighter stands in
// calculate_person.cpp.
#include "battle/rules/calculate.h"

#include "base/log.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/br_buff.h"

namespace Calculate {
namespace {

// Which element overcomes, feeds and is overcome by which.
Dic<BR_WXType, BR_WXType> kz_Dic, xs_Dic, bkz_Dic;  // the program's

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

// What the shield of his side and his inner powers leave of a hit, of the body or of magic.
int absorbed(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
             BattleOneResult* result, bool isTeamBuff, bool isBody) {
  const Ptr<BR_TeamBuff> shield = isTeamBuff ? def.getTeamBuff() : nullptr;
  if (shield) v = shield->getFixValue(v, result, isBody);
  if (!def.m_oBRDA) return v;
  for (const auto& [name, own] : def.m_oBRDA->m_dicAction) {
    v = isBody ? own->getFixBodyAtkValue(v, result, atk, def, action)
               : own->getFixMofaAtkValue(v, result, atk, def, action);
  }
  return v;
}

int defence(int penetration, int def) {
  return std::max(0, toInt((1 - float(penetration) / 100) * float(def)));
}

// The best that a fighter's actions can do, each kind by itself.
struct Ability {
  int body = 0, mofa = 0;  // of the one that hurts most
  int drainMP = 0, drainHP = 0, heal = 0;
  int endurance = 0;  // of all together
  float control = 1;
};

Ability abilityOf(const BattleRoleData& d) {
  Ability best;
  if (!d.m_oBRDA) return best;
  // How much critical hits add on average.
  const float mofaLuck =
      float(d.m_uMoFaBaoJiRate) / 100 * (float(d.m_uMofaBaoJiAddRate) / 100 + 1.2f);
  const float bodyGain = 1 + float(d.m_uBaoJiRate) / 100 * (float(d.m_uBaoJiAddRate) / 100 + 1.2f);
  const float mofaGain = 1 + mofaLuck;
  const float bodyAtk = float(d.body_atk), mofaAtk = float(d.mofa_atk), qi = float(d.max_mp);
  for (const auto& [name, action] : d.m_oBRDA->m_dicAction) {
    const BR_BaseAction& a = *action;
    const float more = float(a.getTargetNum() - 1), targets = 1 + more * 0.5f;
    const float body = a.BodyAtk_MofaRate() * bodyAtk + a.BodyAtk_BodyRate() * bodyAtk;
    const float mofa = a.MofaAtk_MofaRate() * mofaAtk + a.MofaAtk_BodyRate() * mofaAtk;
    const int bodyHit = roundToInt(targets * bodyGain * body);
    const int mofaHit = roundToInt(targets * mofaGain * mofa);
    if (bodyHit + mofaHit > best.body + best.mofa) {
      best.body = bodyHit;
      best.mofa = mofaHit;
    }
    const auto raise = [](int& most, float value, float rate = 1) {
      if (value > float(most)) most = roundToInt(value * rate);
    };
    raise(best.drainMP, mofaLuck * (bodyGain * body * a.AbsorbBodyMPRate() +
                                    mofaGain * mofa * a.AbsorbMPMofaRate()));
    raise(best.drainHP,
          bodyGain * body * a.AbsorbHPBodyRate() + mofaGain * mofa * a.AbsorbHPMofaRate());
    const float heal = targets * (a.AddHp_MofaRate() * mofaAtk + a.AddHp_BodyRate() * bodyAtk);
    raise(best.heal, heal);
    raise(best.heal, a.getTeamBuffQiangDu() * mofaAtk, 1.2f);
    if (a.Buff_YunXuanRate() > 0) best.control = (1.11f + more * 0.11f) * a.Buff_YunXuanRate();
    if (a.is_revive) best.endurance += roundToInt(heal * 3);
    if (a.is_un_controll) best.endurance += roundToInt(heal * 3);
    best.endurance +=
        roundToInt(a.getMofaFixAtkRate() * qi * 0.5f + a.getBodyFixAtkRate() * qi * 0.5f);
  }
  return best;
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
  static Ptr<BattleRoleData> m_oCalBRD = New;  // the program's
  return *m_oCalBRD;
}

int getBattleFT(const BattleRoleData& d, float _speed, const Text& tag) {
  const float s = _speed == -1 ? d.m_fSpeed : _speed;
  const Ability can = abilityOf(d);
  float control = can.control;
  if (d.jj_Base != 0) {
    control *= std::max(std::min(1.11f, float(d.ShenShiQD) / float(d.jj_Base)),
                        std::min(1.11f, float(d.ShenShiQD_FY) / float(d.jj_Base)));
  }
  const int mp = d.max_mp + 3 * d.per_mp_add + roundToInt(float(can.drainMP) * 1.5f);
  const int hp = d.max_hp + 3 * d.per_hp_add + can.endurance + can.heal +
                 roundToInt(float(can.drainHP) * 1.5f);
  const float p = float(d.m_uProtectRate) / 200 + 1;
  const float sum = float(can.body + can.mofa + hp + 2 * mp) + 2 * float(d.body_def) * p +
                    p * 2 * float(d.mofa_def);
  const int ft = roundToInt(control * (s * sum * 8));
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
  int bodyPart =
      toInt((body + (a.getAbsorbBodyMPRate() + a.getAbsorbHPBodyRate())) * float(stats->body_atk));
  int mofaPart =
      toInt((mofa + (a.getAbsorbHPMofaRate() + a.getAbsorbMPMofaRate())) * float(stats->mofa_atk));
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
                           roundToInt(action.BodyAtk_MofaRate() * float(net.mofa))) *
                     rate);
  return std::max(getFixBodyAtkValue(v, atk, def, action, result, isTeamBuff), 1);
}

int getMofaAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
               BattleOneResult* result, float rate, bool isTeamBuff) {
  Net net = attackAboveDefence(atk, def);
  int v = roundToInt(float(roundToInt(action.MofaAtk_BodyRate() * float(net.body)) +
                           roundToInt(action.MofaAtk_MofaRate() * float(net.mofa))) *
                     rate);
  v = getFixMofaAtkValue(v, atk, def, action, result, isTeamBuff);
  bool isMagic = action.MofaAtk_BodyRate() > 0 || action.MofaAtk_MofaRate() > 0;
  return v <= 0 && isMagic ? 1 : v;
}

int getFixBodyAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff) {
  return absorbed(v, atk, def, action, result, isTeamBuff, true);
}

int getFixMofaAtkValue(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& action,
                       BattleOneResult* result, bool isTeamBuff) {
  return absorbed(v, atk, def, action, result, isTeamBuff, false);
}

}  // namespace Calculate

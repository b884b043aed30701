#include "battle/rules/br_base_action.h"

#include "base/log.h"
#include "battle/rules/battle_result.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battles.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/random.h"
#include "data/key_value.h"
#include "data/manage_wu_gong.h"
#include "data/tag_colours.h"

namespace {

const Colour kOrange{1, 0.5176471f, 0, 1}, kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1};

// Distinct elements in the order they were drawn; the list loses them.
List<Ref<BattleRoleData>> draw(List<Ref<BattleRoleData>> from, int count) {
  List<Ref<BattleRoleData>> out = New;
  while (count-- > 0) {
    int i = chance::next(0, from.count());
    out.add(from[i]);
    from.removeAt(i);
  }
  return out;
}

}  // namespace

BR_BaseAction::BR_BaseAction() { init4New(); }

void BR_BaseAction::init4New() { m_oNameColor = Colour{1, 1, 1, 1}; }

Ptr<BR_BaseAction> BR_BaseAction::clone() const {
  auto copy = make<BR_BaseAction>(*this);
  copy->m_aryTargetD_Name = m_aryTargetD_Name.copy();
  copy->m_aryTargetD = m_aryTargetD.copy();
  return copy;
}

int BR_BaseAction::stateOfMind() const {
  const BattleRoleData* d = m_oData.get();
  return d ? d->m_uXinJing : uXinJing;
}

float BR_BaseAction::getLV_Rate(bool isNG) const {
  float step = isNG ? 0.1f : 0.05f;
  float level = 1 + step * float(uLV - 1);
  return float(double(level) * double(WH_Rate));
}

float BR_BaseAction::Buff_YunXuanRate() const {
  return m_fBuff_YunXuanRate == 0 ? 0 : m_fBuff_YunXuanRate + float(uLV) * 0.005f;
}

float BR_BaseAction::AbsorbHPBodyRate() const {
  return m_fAbsorbHPBodyRate * std::max(0.5f - float(stateOfMind()) / 100, 0.f);
}
float BR_BaseAction::AbsorbHPMofaRate() const {
  return m_fAbsorbHPMofaRate * std::max(0.5f - float(stateOfMind()) / 100, 0.f);
}
float BR_BaseAction::AbsorbBodyMPRate() const {
  return m_fAbsorbBodyMPRate * std::max(0.5f + float(stateOfMind()) / 100, 0.f);
}
float BR_BaseAction::AbsorbMPMofaRate() const {
  return m_fAbsorbMPMofaRate * std::max(0.5f + float(stateOfMind()) / 100, 0.f);
}

int BR_BaseAction::getAddHP(const BattleRoleData* d) const {
  if (!d) d = &*m_oData;
  return toInt(AddHp_BodyRate() * float(d->body_atk)) +
         toInt(AddHp_MofaRate() * float(d->mofa_atk));
}

int BR_BaseAction::getAddMP(const BattleRoleData* d) const {
  if (!d) d = &*m_oData;
  return toInt(m_fAddMp_MaxRate * float(d->max_mp));
}

BR_WXType BR_BaseAction::getWXType(int i) const {
  return eWX_Type.empty() ? BR_WXType::无 : BR_WXType(eWX_Type[i]);
}

int BR_BaseAction::getNextLvExp(int cur_lv) const {
  return cur_lv >= 1 && m_uLvExp.count() >= cur_lv ? m_uLvExp[cur_lv - 1] : -1;
}

Ptr<BR_BaseAction> BR_BaseAction::getBR4PerLV() const {
  return getBR4Gen(ManageWuGong::GI()->getWGByID_LV(toText(fA_ID), BR_BALVType::平时每级));
}

Ptr<BR_BaseAction> BR_BaseAction::getBR4BattlePerLV() const {
  return getBR4Gen(ManageWuGong::GI()->getWGByID_LV(toText(fA_ID), BR_BALVType::战时每级));
}

Ptr<BR_BaseAction> BR_BaseAction::getBR4Gen(const Ptr<BR_BaseAction>& row) const {
  if (!row) return nullptr;
  Ptr<BR_BaseAction> copy = row->clone();
  copy->m_oData = m_oData;
  auto* own = dynamic_cast<const BR_NG*>(this);
  if (auto* ng = dynamic_cast<BR_NG*>(copy.get()); ng && own) ng->m_bIsZhuNG = own->m_bIsZhuNG;
  return copy;
}

bool BR_BaseAction::canRevive() const {
  return is_revive && isTargetSameTeam && m_oData->m_oBRC->m_oInitMB->oRecData->hasOnlineRules();
}

List<Ref<BattleRoleData>> BR_BaseAction::getCanToBRD(Battles* mb, const BattleRoleC* c) const {
  const BattleRoleC& own = *m_oData->m_oBRC;
  List<Ref<BattleRoleData>> out = New;
  bool side = own.getIsLeft() == isTargetSameTeam;
  const bool takesFallen = canRevive();
  for (Ptr<BattleRoleC>& r : mb->getRoles(side, own.m_sRecName, !takesFallen)) {
    if (r.get() != c && own.isCanDoToBRC(*r).isNone()) out.add(r->m_oBRD);
  }
  return out;
}

void BR_BaseAction::updateTargetD(Battles* mb, const BattleRoleC* c,
                                  const Ref<BattleRoleData>& to_brd) {
  if (isTargetSelf) {
    m_aryTargetD = {m_oData};
    return;
  }
  if (uTargetNum == 0) {
    logError("updateTargetD uTargetNum == 0");
    return;
  }
  List<Ref<BattleRoleData>> can = getCanToBRD(mb, c);
  List<Ref<BattleRoleData>> chosen =
      draw(can, std::min(can.count(), c ? uTargetNum - 1 : uTargetNum));
  if (to_brd && !chosen.has(to_brd)) {
    if (chosen.empty()) {
      chosen.add(to_brd);
    } else {
      chosen[0] = to_brd;
    }
  }
  if (c) chosen.add(c->m_oBRD);
  m_aryTargetD = chosen;
}

void BR_BaseAction::setTargetD_ByData(const List<Text>& keys) {
  m_aryTargetD = New;
  const MB_InitAction& battle = *m_oData->m_oBRC->m_oInitMB;
  for (const Text& key : keys) m_aryTargetD.add(battle.getBR(key)->m_oBRD);
}

void BR_BaseAction::save() {
  m_aryTargetD_Name = getTargetD_Name();
  m_sRoleD_Name = m_oData->getD_Name();
}

List<Text> BR_BaseAction::getTargetD_Name() const {
  List<Text> out = New;
  for (const Ref<BattleRoleData>& d : m_aryTargetD) {
    if (d) out.add(d->getD_Name());
  }
  return out;
}

bool BR_BaseAction::BR_CanDoAction(BR_CanDoActionD* ret_d) const {
  const BattleRoleC& own = *m_oData->m_oBRC;
  bool canAim = m_sName == "待机";
  Text reason = "";
  if (!canAim) {
    bool side = own.getIsLeft() == isTargetSameTeam;
    for (Ptr<BattleRoleC>& r : own.m_oInitMB->mb->getRoles(side, own.m_sRecName, true)) {
      Text why = own.isCanDoToBRC(*r);
      if (why.isNone()) {
        canAim = true;
        break;
      }
      reason = why;
    }
  }
  bool canPay = m_oData->mp >= m_uSubMp;
  if (ret_d) {
    if (!canPay) ret_d->tag = "该人物真气值不足！";
    if (!canAim) ret_d->tag = reason;
  }
  return canPay && canAim;
}

void BR_BaseAction::BR_ActionEnd() {
  if (m_uSubMp > 0) m_oData->SetMP(std::max(m_oData->mp - m_uSubMp, 0));
}

List<Ptr<KeyValueO>> BR_BaseAction::getAddValueS(bool isCheckTarget) const {
  List<Ptr<KeyValueO>> rows = New;
  auto row = [&](const char* key, Text value, Colour colour) {
    rows.add(make<KeyValueO>(key, std::move(value), colour));
  };
  auto tag = [](const char* key) { return tagColours.get(key); };

  if (isCheckTarget) {
    if (uTargetNum > 0) {
      row("目标", Text(isTargetSameTeam ? "我方" : "敌方") + uTargetNum + "人", kOrange);
    } else if (isTargetSelf) {
      row("目标", "自己", kOrange);
    }
  }
  // A template has no fighter: it shows what an empty one would do.
  BattleRoleData& nobody = Calculate::scratch();
  BattleRoleData& own = m_oData ? *m_oData : nobody;
  auto& self = const_cast<BR_BaseAction&>(*this);
  int body = Calculate::getBodyAtk(own, nobody, self, nullptr, 1, true);
  int mofa = Calculate::getMofaAtk(own, nobody, self, nullptr, 1, true);
  if (m_fBodyAtk_BodyRate > 0 || m_fBodyAtk_MofaRate > 0) row("物伤", toText(body), tag("物伤"));
  if (m_fMofaAtk_BodyRate > 0 || m_fMofaAtk_MofaRate > 0) row("魔伤", toText(mofa), tag("魔伤"));
  if (m_fAddHp_BodyRate > 0 || m_fAddHp_MofaRate > 0) {
    row(IsNG() ? "回复生命" : "治疗", toText(getAddHP(&own)), kRed);
  }
  if (AbsorbHPBodyRate() > 0) {
    row("物理吸血", toText(toInt(AbsorbHPBodyRate() * float(body))), tag("物伤"));
  }
  if (AbsorbHPMofaRate() > 0) {
    row("魔法吸血", toText(toInt(AbsorbHPMofaRate() * float(mofa))), tag("魔伤"));
  }
  if (m_fAddMp_MaxRate > 0) row("回复真气", toText(getAddMP(&own)), kGreen);
  if (m_fBodyFixAtkRate > 0) {
    row("物伤减免", format("{0:F1}", getBodyFixAtkRate()), tag("物伤"));
  }
  if (m_fMofaFixAtkRate > 0) {
    row("魔伤减免", format("{0:F1}", getMofaFixAtkRate()), tag("魔伤"));
  }
  addBonusRows(rows);
  nobody.Clear();
  return rows;
}

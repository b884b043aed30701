// One blow on the screen: what leaves the attacker, the slash, and the numbers.
#include "base/log.h"
#include "battle/attack_effects.h"
#include "battle/battle_role_v.h"
#include "battle/manager_battle_label.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "engine/tween.h"

namespace {

Text coloured(const char* code, int v, bool plus) {
  return Text(std::string("[") + code + "]" + (plus ? "+" : "") + std::to_string(v) + "[-]");
}

constexpr float kHand = 18;             // where blows and spells land: at the seals
constexpr float kRaised = 64;           // where a sword starts its flight
constexpr float kGathers = 96;          // and a spell
constexpr float kWaitingSword = 0.46f;  // its scale while it lies ready beside the seal

// Who knows an art of tooth and claw uses no blade.
bool isBeast(const BattleRoleData& fighter) {
  for (const Ptr<BR_BaseAction>& art : fighter.m_oBRDA->getAllActions()) {
    for (const char* one : {"扑咬", "毒牙", "熊抱"}) {
      if (art->m_sName == one) return true;
    }
  }
  return false;
}

// A push in the direction of the blow, and back.
void shake(Object* o, float by, float y = 0) {
  o->setPosition({by, y});
  Tween::position(o, {0, y}, 0.25f);
}

}  // namespace

Text BattleRoleV::getBodyS(int v) {
  if (v == 0) return "";
  return v < 0 ? coloured("ff0000", v, false)
               : coloured(KV::GI().isNewBattleUI ? "299C18" : "00ff00", v, true);
}
Text BattleRoleV::getMofaS(int v) { return v == 0 ? Text("") : coloured("ff00ff", v, false); }
Text BattleRoleV::getAddMpS(int v) {
  return v == 0 ? Text("") : coloured(KV::GI().isNewBattleUI ? "0000FF" : "00ffff", v, true);
}

void BattleRoleV::RemoveShowAction() {
  setActing(false);
  if (m_oShowActionGO) m_oShowActionGO->destroy();
}

void BattleRoleV::NewStartAtkAction(BattleRoleV* target, Callback endCB, bool isMofaAtk,
                                    bool isMove) {
  if (!isMove && m_oBRC->m_oBRD->m_bIsPlayerC) logDebug("NewStartAtkAction");
  if (m_oNoMoveActionGO) m_oNoMoveActionGO->destroy();
  bool left = isLeft();
  setActing(true);
  if (isMove) {
    delay(KV::GI().m_fBattleRate * 0.5f, [this, left] { shake(object(), left ? 24.f : -24.f); });
    delay(0.9f, [this] { setActing(false); });
  }

  Ptr<BR_BaseAction> action = m_oBRC->getNowAction();
  if (isMove && action && m_oSkillL && !m_oSLH_Clone) {
    // His panel names what comes next already.
    m_oSkillL->setText(action->m_sName);
    m_oSkillL->object()->alpha = 1;
    Tween::alpha(m_oSkillL->object(), 0, 1.1f)->ease = Tween::EaseIn;
  }

  Object* o = effect(isMofaAtk ? m_oMoFaShow : m_oSwordMoveGO);
  m_oShowActionGO = o;
  if (isMofaAtk) {
    auto& spell = o->need<MoFaShow>();
    spell.setShowEndCB(std::move(endCB));
    o->setPosition(slotPlace() + Vec2{left ? 245.f : 0.f, kGathers});
    if (action) spell.init(*action);
    if (isMove) {
      spell.setMoveToPos(target->slotPlace() + Vec2{left ? 0.f : 245.f, kHand});
      spell.StartShow();
    }
  } else {
    auto& sword = o->need<SwordMoveAni>();
    o->need<BladeShape>().isClaws = isBeast(*m_oBRC->m_oBRD);
    sword.setShowEndCB(std::move(endCB));
    float way = left ? 1 : -1;
    if (isMove) {
      o->setScale({way, 1});
      o->setPosition(slotPlace() + Vec2{left ? 222.f : 23.f, kRaised});
      sword.moveToPos(target->slotPlace() + (left ? m_vAtkedLeftPos : m_vAtkedRightPos), 0.25f);
    } else {
      const Vec2 size{way * kWaitingSword, kWaitingSword * 1.5f};
      o->setScale(size);
      o->setPosition(slotPlace() + Vec2{left ? 170.f : 75.f, 39});
      sword.SetTweenScale(size * 0.9f, size * 1.1f, 1);
    }
  }
  if (!isMove) m_oNoMoveActionGO = o;
}

void BattleRoleV::NewAtkedAction(int body, int mofa, int addMP, BattleRoleV& attacker) {
  Manage::playerMusic("击中");
  bool fromLeft = attacker.isLeft();
  Object* o = Object::copy(fromLeft ? m_oLeftSwordGO : m_oRightSwordGO, object());
  o->setPosition({fromLeft ? 0.f : 245.f, kHand});
  if (!fromLeft) o->setScale({-1, 1});
  Object::copy(m_oSparksGO, object())->setPosition(o->position());
  o->need<SwordAtkAni>().setShowEndCB(
      [self = Ref<BattleRoleV>(this), from = Ref<BattleRoleV>(&attacker), body, mofa, addMP] {
        if (self && from) self->NewAtkedShowLable(body, mofa, addMP, *from, true);
      });
}

void BattleRoleV::feel(int damage, BattleAtkLabel& numbers, bool fromLeft) {
  // From a scratch to half of all he has.
  float weight = std::min(1.f, 2 * float(damage) / float(std::max(m_oBRC->m_oBRD->max_hp, 1)));
  float size = 1.2f + 0.5f * weight, way = fromLeft ? 1 : -1;
  numbers.object()->setScale({size * 1.8f, size * 1.8f});
  Tween::scale(numbers.object(), {size, size}, 0.18f);
  if (damage == 0) return;
  shake(object(), way * (10 + 26 * weight));
  Object* field = slot()->parent();
  if (weight > 0.6f && field) shake(field, way * 16, field->position().y);
}

void BattleRoleV::NewAtkedShowLable(int body, int mofa, int addMP, BattleRoleV& attacker,
                                    bool isMainAtk) {
  bool isGain = addMP >= 1 || body >= 1;
  if (isGain && m_oAbsorbL) {
    m_oAbsorbL->SetD(body, mofa, addMP);
    return;
  }
  BattleAtkLabel* label =
      ManagerBattleLabel::GI()->getOneBAL(m_oBRC->m_oBRD->getD_Name(), object());
  if (isGain) m_oAbsorbL = label;
  label->SetD(body, mofa, addMP);
  Label& own = *label->getUILabel();
  own.setText("");
  own.setGradient({1, 1, 1, 1}, attacker.roleColour());
  label->m_oValueL->object()->setPosition({own.printedWidth(), 0});
  label->startMove(m_oBRC->m_oInitMB.get(), isLeft(), 2, 10, isMainAtk);
  feel(std::max(0, -body) + std::max(0, -mofa), *label, attacker.isLeft());
  m_oBRC->updateHP();
  if (m_oBRC->m_oInitMB->oRecData->bIsNetBattle) m_oBRC->updateMP();
}

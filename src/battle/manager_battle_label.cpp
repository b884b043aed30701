#include "battle/manager_battle_label.h"

#include "battle/battle_role_v.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "engine/tween.h"

Ptr<ManagerBattleLabel> ManagerBattleLabel::m_sManagerBattleLabel;

void BattleAtkLabel::SetD(int body, int mofa, int addMP) {
  m_uBody_v += body;
  m_uMofa_v += mofa;
  m_uAddMP += addMP;
  m_oValueL->setText(BattleRoleV::getBodyS(m_uBody_v) + BattleRoleV::getMofaS(m_uMofa_v) +
                     BattleRoleV::getAddMpS(m_uAddMP));
}

void BattleAtkLabel::startMove(MB_InitAction* battle, bool isLeft, int idx, float fixX,
                               bool isMain) {
  m_oInitMB = battle;
  isMainAtk = isMain;
  Label& own = *getUILabel();
  int size = int(own.size);
  float y = float(4 * size + 20 - idx * size), x0 = fixX - 10;
  float width = own.printedWidth() + m_oValueL->printedWidth();
  Vec2 from{isLeft ? 185 - width - x0 : x0, y};
  float seconds = 1 / KV::GI().fBattleTimeScale;
  object()->setPosition(from);
  Tween::position(object(), from + Vec2{isLeft ? -70.f : 70.f, 0}, seconds);
  object()->alpha = 1;
  Tween::alpha(object(), 0, seconds)->ease = Tween::EaseIn;
  if (!isPending("moveEnd"))
    delay(
        seconds, [this] { moveEnd(); }, "moveEnd");
}

void ManagerBattleLabel::start(const Ptr<ManagerBattleLabel>& one, const Ptr<Template>& label) {
  m_sManagerBattleLabel = one;
  one->m_oBattleAtkLabelPreb = label;
}

BattleAtkLabel* ManagerBattleLabel::getOneBAL(const Text& tag, Object* parent) {
  for (const Text& key : dicBAL.keys()) {
    if (!dicBAL[key]) dicBAL.remove(key);
  }
  if (const Ref<BattleAtkLabel>* known = dicBAL.find(tag)) return known->get();
  auto* label = &Object::copy(m_oBattleAtkLabelPreb, parent)->need<BattleAtkLabel>();
  dicBAL.set(tag, label);
  return label;
}

#pragma once
#include "core/nc.h"
#include "engine/widget.h"

class MB_InitAction;

// Numbers that float up from a fighter and fade. Values that come while it floats join it.
class BattleAtkLabel : public Component {
 public:
  Ref<Label> m_oValueL;
  Ref<MB_InitAction> m_oInitMB;
  bool isMainAtk = false;
  int m_uBody_v = 0, m_uMofa_v = 0, m_uAddMP = 0;

  void SetD(int body, int mofa, int addMP);
  // Lets it drift away from the fighter's middle: to the left on the left side.
  void startMove(MB_InitAction* battle, bool isLeft, int idx, float fixX, bool isMain);
  Label* getUILabel() const { return object()->get<Label>(); }
  void moveEnd() { object()->destroy(); }
  COMPONENT(BattleAtkLabel, m_oValueL)
};

// Keeps one floating number for each fighter.
class ManagerBattleLabel : public Counted {
 public:
  static const Ptr<ManagerBattleLabel>& GI() { return m_sManagerBattleLabel; }
  static void start(const Ptr<ManagerBattleLabel>& one, const Ptr<Template>& label);
  // The number that floats under this key, or a new one below `parent`.
  BattleAtkLabel* getOneBAL(const Text& tag, Object* parent);

 private:
  static Ptr<ManagerBattleLabel> m_sManagerBattleLabel;  // the program's
  Ptr<Template> m_oBattleAtkLabelPreb;
  Dic<Text, Ref<BattleAtkLabel>> dicBAL = New;
};

#pragma once
#include "battle/rules/br_base_action.h"
#include "engine/widget.h"

// The button of one thing that the player's fighter can do.
class ActionBtn : public Component {
 public:
  Ref<Label> m_oL, m_oCostL;
  Ref<Sprite> m_oTileS, m_oBackS;
  Ref<BattleRoleC> m_oC;
  bool m_bCan = false;
  BR_CanDoActionD br_can_d;

  void setL(const BR_BaseAction& action, const Ref<BattleRoleC>& c);
  // The button of the action that comes next breathes.
  void UpdateTS();
  void onClick() override;
  COMPONENT(ActionBtn, m_oL, m_oCostL, m_oTileS, m_oBackS)

 private:
  void choose();
};

// Back from choosing a target.
class ActionBackBtn : public Component {
 public:
  void onClick() override;
  COMPONENT(ActionBackBtn)
};

// Closes the end panel.
class BattleEndBtn : public Component {
 public:
  void onClick() override;
  COMPONENT(BattleEndBtn)
};

// A double tap on the place of the fight, while nobody fights there.
class BattleSV_Click : public Component {
 public:
  void onDoubleClick() override;
  COMPONENT(BattleSV_Click)
};

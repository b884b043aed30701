#pragma once
#include "engine/controls.h"
#include "interact/mc_action.h"

class CharacterWin;

// A button of the interaction popup: what can be done, and what it costs.
class ActionBtnClick : public Component {
 public:
  // Fills it. `to` is the step behind it, none when there is none.
  void show(const Text& caption, const Ptr<MC_ActionOne_D>& to);
  void setIdx(int i) { m_uIdx = i; }
  void setZX_S(const Text& s) { zx_s = s; }
  Label* getL() const;
  void SetLabelCol(const Colour& c) { getL()->setColour(c); }
  void setSize(float width, float height);
  // Sends the press to whom it concerns: the feature that asks a question, the game server, or the
  // popup itself.
  void onClick() override;

  int m_uIdx = 0;
  Text m_sRunID;  // the step that the server has been asked for
  Text zx_s;      // the stance action of such a button
  Ref<Label> m_oCostL;
  COMPONENT(ActionBtnClick, m_oCostL)

 private:
  void layOut();
};

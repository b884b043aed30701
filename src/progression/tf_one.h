#pragma once
#include "engine/widget.h"
#include "ui/btn_c.h"

class M_PData;

// One of a person's three places for talents, on his panel.
class TF_One : public Component {
 public:
  // `tf` is the talent in the place, or none.
  void setD(const Text& text, int slot, const Text& tf, const Ptr<M_PData>& _pd,
            const Text& stateType, int level);
  // Explains the talent that is there; any other one beside a label.
  void CB();
  void CB4L(const Label& l, const Text& name);
  // Asks for another talent in this place.
  void Change();

  Ref<Label> m_oN, m_oKey;
  Ref<BtnC> m_oNameC, m_oChange;
  Ptr<M_PData> pd;
  Text n, idx, m_sType;
  int lv = 1;
  COMPONENT(TF_One, m_oN, m_oKey, m_oNameC, m_oChange)
};

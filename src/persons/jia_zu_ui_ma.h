#pragma once
#include "data/pd_sd.h"
#include "ui/widgets/row_list.h"

// The family window: the wives or the children, also those who have moved to the cave abode.
class JiaZuUI_Ma : public Component {
 public:
  // None while it isn't open.
  NEWEST(JiaZuUI_Ma, m_sJiaZuUI_Ma)

  // Reads the list from the save again.
  void Init();
  // Shows wives or children.
  void ChangeE(PD_SD_E _e);
  void Remove();
  PD_SD_E kindShown() const { return e; }

  Ref<Label> m_oTitle, m_oNoBodyL, m_oChangeNameL;
  Ref<RowList> m_oList;

  COMPONENT(JiaZuUI_Ma, m_oTitle, m_oNoBodyL, m_oChangeNameL, m_oList)

 private:
  void FlushTitle();

  PD_SD_E e = PD_SD_E::PD_Wife;
};

// Opens a member's popup when his row is tapped.
class JiaZuOneC : public Component {
 public:
  void SetD(const Text& n) { pd_name = n; }
  void onClick() override;
  COMPONENT(JiaZuOneC)

 private:
  Text pd_name;
};

// One member, with his aptitudes and his charm.
class JiaZuOne : public Component {
 public:
  void setD(const Text& n);

  Ref<Sprite> m_oSeal;
  Ref<Label> m_oNameL, m_oB_L, m_oX_L, m_oLianDanL, m_oLianQiL, m_oMeiLi;
  COMPONENT(JiaZuOne, m_oSeal, m_oNameL, m_oB_L, m_oX_L, m_oLianDanL, m_oLianQiL, m_oMeiLi)
};

// The button that switches between wives and children.
class JiaZuChangeMode : public Component {
 public:
  void onClick() override;
  COMPONENT(JiaZuChangeMode)
};

class JiaZuClose : public Component {
 public:
  void onClick() override;
  COMPONENT(JiaZuClose)
};

void ShowJZ_Win();

#pragma once
#include "activities/trial_popup.h"
#include "ui/btn_c.h"

struct FuBenOne_D;

// A row of the trial window. A tap opens the trial's details.
class LiLianOne : public Component {
 public:
  void SetD(const Ptr<FuBenOne_D>& trial);
  // The description of a trial with its costs and rewards.
  static Text getFB_S(const FuBenOne_D& trial);

  Ref<Label> m_oNameL, m_oJinJieL;
  Ref<Sprite> m_oTile;
  COMPONENT(LiLianOne, m_oNameL, m_oJinJieL, m_oTile)
};

// The window of the trials that belong to no group; `ShowLiLianwin` opens it.
class LiLianWin : public TrialListWin {
 public:
  void Init();

  COMPONENT_OF(LiLianWin, TrialListWin)
};

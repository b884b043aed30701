#pragma once
#include "engine/controls.h"

struct FuBenOne_D;

// A trial in the home screen's panel. A tap opens its popup.
class WoFangLiLianOne : public Component {
 public:
  // `d` is a copy of the trial's row that carries the player's target and rate.
  void SetD(const Ptr<FuBenOne_D>& d, bool isEnd);
  const Ptr<FuBenOne_D>& getD() const { return m_oD; }

  Ref<Sprite> icon;
  Ref<Label> m_oName, m_oExp;
  void onClick() override;
  COMPONENT(WoFangLiLianOne, icon, m_oName, m_oExp)

 private:
  Ptr<FuBenOne_D> m_oD;
};

#pragma once
#include "data/player_action.h"
#include "engine/controls.h"

// One part of a person's day: what he does then, and how far he has come with it.
class SliderLabel : public Component {
 public:
  // What is made for sale is marked.
  void setTitle(const Text& s, PASelType type);
  void setNowAction(const Ptr<PlayerAction>& pa);
  // `v` of `sum` is done; −1: nothing can be.
  void updataByHero(float v, int sum, bool isFlushL);
  void setDayTitle(const Text& s);
  Text getDayTitle() const;

  float s_value = 0;
  Ref<Object> m_oLable, m_oSlider, m_oDayTitle;
  Ref<Label> m_lTitleType, m_oTitleLabel;
  Ref<PlayerAction> m_pPA;
  void onStart() override;
  COMPONENT(SliderLabel, m_oDayTitle, m_lTitleType)
};

#pragma once
#include "story/dormant/tutorial_data.h"
#include "ui/nc_parent.h"

// The tutorial's layer over the screen: a text that is typed, or an arrow at a button.
class BT_Panel : public NC_Parent {
 public:
  // Posts `Tutorial_OnePlotShowEnd` when the text stands; a tap on the background hurries it.
  void ShowPlot(const Text& text, const TutorialOneData& step);
  // Points at a widget of a size, whose object lies at `position` in the scene.
  void ShowBtn(Vec2 position, Vec2 size, ArrowDirectionE direction, const Widget* widget);
  // The background takes the touches either way.
  void setBGShow(bool isShown) { m_oBGSprite->alpha = isShown ? 1 : 0; }

  Ref<Sprite> m_oBGSprite, m_oPlotS;
  Ref<Label> m_oPlotL;
  Ref<Typewriter> m_oPlotE;
  Ref<ArrowAni> m_oArrowGo;

  void onCreate() override;
  COMPONENT(BT_Panel, m_oBGSprite, m_oPlotS, m_oPlotL, m_oPlotE, m_oArrowGo)
};

// On the layer's background: posts `Tutorial_OneClick_BG`.
class BT_Click_BG : public Component {
 public:
  void onClick() override;
  COMPONENT(BT_Click_BG)
};

// On the likeness of a button that the tutorial shows: hands the press to the button itself, and
// posts `Tutorial_OneClick`.
class BT_Click : public Component {
 public:
  Text tag;
  bool isDoubleClick = false;  // single clicks don't count
  Ref<Object> original;

  void onClick() override;
  void onDoubleClick() override;
  COMPONENT(BT_Click, tag, isDoubleClick)

 private:
  void press();
};

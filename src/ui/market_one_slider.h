#pragma once
#include "engine/controls.h"

// Chooses a quantity with a slider. It sits on the slider's child "Label", which shows the number.
class MarketOneSlider : public Component {
 public:
  Slider* sli() const;
  // The object that is shown and hidden: the slider.
  Object* getP() const { return object()->parent(); }
  // The chosen number, from 1 to the largest.
  int getNum() const { return m_uNum; }
  void SetMax(int num);
  // The unit behind the number; none: "个".
  void setShowNumS(const Text& s);
  // Tells behind the number what so many cost.
  void setPrice(double each, const Text& currency);
  // Moves the slider to so many percent; 0 means 10. The player's usual place is forgotten.
  void SetNum(int num);
  void Show() { getP()->setActive(true); }
  void Hide();

  int m_uNum = 1;
  int maxNum = 0;  // 0: 99
  Text m_sShowNumS;

  void onCreate() override;
  COMPONENT(MarketOneSlider, maxNum, m_sShowNumS)

 private:
  void count();
  bool isSetNum = false;
  double price_ = 0;
  Text currency_;
};

/*
 * Shows one action of the day: setNowAction chooses the title and sale mark, updataByHero the bar,
 * the count and its colour.
 */
#include "ui/dormant/slider_label.h"

#include <cmath>

#include "base/number.h"
#include "data/ui_fun.h"

void SliderLabel::onStart() {
  m_oLable = object()->find("Label");
  m_oSlider = object()->find("Slider");
  m_oTitleLabel = object()->find("TitleLabel")->get<Label>();
  // Needs the title label found just above; other callers of setTitle likewise have to come after
  // onStart.
  setTitle("无", PASelType::自用);
}

void SliderLabel::setTitle(const Text& s, PASelType type) {
  m_oTitleLabel->setText(s);
  const bool isForSale = type == PASelType::出售;
  m_lTitleType->setText(isForSale ? "卖" : "");
  // Measured after the title's text is set: a title 120 wide puts the mark at 114.
  if (isForSale) m_lTitleType->object()->setX(m_oTitleLabel->printedWidth() - 6);
}

void SliderLabel::setNowAction(const Ptr<PlayerAction>& pa) {
  m_pPA = pa.get();
  if (pa) setTitle(pa->getName(), pa->uSelType);
  else setTitle("无", PASelType::自用);
}

void SliderLabel::updataByHero(float v, int sum, bool isFlushL) {
  s_value = v;
  auto& label = m_oLable->need<Label>();
  if (isFlushL) label.setText(toText(toInt(std::floor(v))) + "/" + sum);
  const bool can = v != -1;
  // The bar keeps the fraction that the text drops: 2.7 of 5 reads "2/5" but fills 0.54. A `sum`
  // of 0 gives an empty bar instead of a division by zero.
  m_oSlider->need<ProgressBar>().setValue(can && sum != 0 ? v / float(sum) : 0);
  label.setColour(can && isFlushL ? UI_Fun::white : UI_Fun::red);
}

void SliderLabel::setDayTitle(const Text& s) { m_oDayTitle->need<Label>().setText(s); }
Text SliderLabel::getDayTitle() const { return m_oDayTitle->need<Label>().text(); }

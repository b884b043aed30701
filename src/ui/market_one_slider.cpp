#include "ui/market_one_slider.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "data/manage_setting.h"

namespace {
constexpr const char* kPlace = "MarketOneSlider";
}

Slider* MarketOneSlider::sli() const { return getP()->get<Slider>(); }

void MarketOneSlider::onCreate() {
  Slider* slider = sli();
  if (!slider) return;
  int place = MS::ManageSetting::GI().GetInt(kPlace);
  slider->setValue(place == 0 ? 0.1f : float(place) / 100);
  count();
  slider->changed.add([self = Ref<MarketOneSlider>(this)] {
    if (!self) return;
    self->count();
    if (!self->isSetNum && touch::isDown()) {
      MS::ManageSetting::GI().SetInt(kPlace, self->m_uNum);
    }
  });
}

void MarketOneSlider::count() {
  int most = maxNum == 0 ? 99 : maxNum;
  Slider* slider = sli();
  int n = slider ? toInt(std::ceil(slider->value * float(most))) : 1;
  m_uNum = std::clamp(n, 1, std::max(most, 1));
  if (auto* label = object()->get<Label>()) {
    const Text cost = currency_ ? "，共" + toText(price_ * m_uNum) + currency_ : Text("");
    label->setText(toText(m_uNum) + (m_sShowNumS.isNone() ? Text("个") : m_sShowNumS) + cost);
  }
}

void MarketOneSlider::SetMax(int num) {
  maxNum = num;
  count();
}

void MarketOneSlider::setShowNumS(const Text& s) {
  m_sShowNumS = s;
  count();
}

void MarketOneSlider::setPrice(double each, const Text& currency) {
  price_ = each;
  currency_ = currency;
  count();
}

void MarketOneSlider::SetNum(int num) {
  isSetNum = true;
  if (Slider* slider = sli()) slider->setValue(num == 0 ? 0.1f : float(num) / 100);
  count();
}

void MarketOneSlider::Hide() {
  m_uNum = 1;
  getP()->setActive(false);
}

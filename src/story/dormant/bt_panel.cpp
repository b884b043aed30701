#include "story/dormant/bt_panel.h"

#include "ui/dormant/subscriber.h"

void BT_Panel::onCreate() {
  subscribe(this, NC_Msg::Tutorial_OneClick_BG, [this] { m_oPlotE->finish(); });
}

void BT_Panel::ShowPlot(const Text& text, const TutorialOneData& step) {
  constexpr float kMargin = 28;
  logInfo("ShowPlot " + text);
  m_oArrowGo->hide();
  m_oPlotS->object()->setActive(true);
  m_oPlotL->setText(text);
  m_oPlotS->height = m_oPlotL->printedHeight() + 2 * kMargin;
  m_oPlotS->object()->setY(step.contentPosY != 0 ? float(step.contentPosY) : m_oPlotS->height / 2);
  m_oPlotE->finished.set(
      [this] { NC::DC().Post(NC_Msg::Tutorial_OnePlotShowEnd, Ref<BT_Panel>(this)); });
  m_oPlotE->restart();
}

void BT_Panel::ShowBtn(Vec2 position, Vec2 size, ArrowDirectionE direction, const Widget* widget) {
  logInfo(format("ShowBtn {0} {1} {2}", position.x, position.y, widget->object()->name));
  m_oArrowGo->show();
  m_oArrowGo->LookAtGo(position, size, direction, widget);
}

void BT_Click_BG::onClick() {
  NC::DC().Post(NC_Msg::Tutorial_OneClick_BG, Ref<BT_Click_BG>(this), object()->tag);
}

void BT_Click::onClick() {
  if (!isDoubleClick) press();
}

void BT_Click::onDoubleClick() {
  if (isDoubleClick) press();
}

void BT_Click::press() {
  if (original) {
    for (const Ptr<Component>& listener : std::vector(original->components())) listener->onClick();
  }
  NC::DC().Post(NC_Msg::Tutorial_OneClick, Ref<BT_Click>(this), tag);
}

/*
 * Keeps a status bar and a list of dates current from notifications. Both subscribe in `onStart`,
 * passing themselves as the owner. The list also listens to its scroll view: at the start, after a
 * drag and whenever it comes to rest elsewhere, the date nearest to the middle is named in the
 * label and scrolled there.
 */
#include "ui/dormant/date_page.h"

#include <cmath>

#include "ui/dormant/drag.h"

void UpMenu::onStart() {
  // `setTimeSprite` scales this stored width and not the current one, so repeated calls don't
  // shrink the bar further: 150 at 0.25 gives 37.
  uStartTS_Height = oTimeSprite->width;
  NC::DC().AddO({NC_Msg::onEnterPage, [this](const Notification& n) { onEnterPage(n); }, this});
  NC::DC().AddO({NC_Msg::onUpdateRank, [this](const Notification& n) { onUpdateRank(n); }, this});
}

void UpMenu::onEnterPage(const Notification& n) {
  // Data that isn't text counts as an empty page name, which shows the texts.
  const Text page = n.data.is<Text>() ? n.data.get<Text>() : Text();
  const bool isShown = page != "对话" && page != "战斗" && page != "世界";
  oTimeLabel->object()->setActive(isShown);
  oRankLabel->object()->setActive(isShown);
}

void UpMenu::onUpdateRank(const Notification& n) {
  const Text rank = n.data.is<Text>() ? n.data.get<Text>() : toText(n.data.get<int>());
  oRankLabel->setText("地区第" + rank + "名");
}

void UpMenu::setTimeLable(const Text& s) {
  oTimeLabel->setText(s);
  oTimeSprite->object()->setX(oTimeLabel->printedWidth() + 7);
}

void UpMenu::setTimeSprite(float v) { oTimeSprite->width = std::trunc(uStartTS_Height * v); }

void View_Calendar::onStart() {
  if (auto* drag = object()->get<M_UIDragScrollView>()) mSV = drag->scrollView;
  if (!mSV) mSV = object()->above<ScrollView>();
  NC::DC().AddO(
      {NC_Msg::SpringPanelFinish, [this](const Notification& n) { OnSpringPanelFinish(n); }, this});
  if (!mSV) return;
  // The scroll view keeps this listener and may outlive the component, hence the guarded
  // reference.
  mSV->onDragFinished.add([self = Ref<View_Calendar>(this)] {
    if (self) self->recentre();
  });
  recentre();
}

void View_Calendar::OnSpringPanelFinish(const Notification& n) {
  // Other scroll views may send this message too; only the one of this list counts.
  if (!mSV || !n.sender.is<Ref<Object>>() || !(n.sender.get<Ref<Object>>() == mSV->object()))
    return;
  const Vec2 at{std::ceil(mSV->offset().x), std::ceil(mSV->offset().y)};
  // Recentring moves the list and may bring this message again; an unchanged place ends the
  // circle.
  if (at == prePos) return;
  prePos = at;
  recentre();
}

void View_Calendar::recentre() {
  const Vec2 middle = mSV->object()->worldPosition();
  Ref<Object> nearest;
  float least = 0;
  for (const Ref<Object>& date : wrap->children()) {
    const Vec2 away = date->worldPosition() - middle;
    const float distance = std::hypot(away.x, away.y);
    if (nearest && distance >= least) continue;
    nearest = date;
    least = distance;
  }
  if (!nearest) return;
  mSelData->setText(nearest->name);
  mSV->centreOn(nearest.get());
}

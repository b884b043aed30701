/*
 * Keeps captions, marker and page notifications in step with a scroll view. Control runs in a
 * circle: a press or a posted page name makes BottomMenuLC move the view, ScrollViewEvent passes
 * the movement on, and MenuWrapContent works out the page from the offset, recolours the captions,
 * slides the marker and posts which page was left and entered. Offsets fall by 640 for each
 * further page. The lists of names and captions that all this relies on are filled by reset, so a
 * change of pages shows only after another reset.
 */
#include "ui/dormant/page_menu.h"

#include <algorithm>
#include <cmath>

#include "ui/dormant/tutorial_target.h"
#include "ui/scene_tools.h"

void MenuWrapContent::readPages() {
  m_aryMenuName.clear();
  if (!wrapContent) return;
  for (const Ref<Object>& child : wrapContent->children()) {
    const Object* choices = uType == 0 ? nullptr : child->find("table_TaskSel");
    const bool counts = uType == 0 ? child->activeInTree() : choices && choices->childCount() > 0;
    if (counts) m_aryMenuName.add(child->name);
  }
}

void MenuWrapContent::reset() {
  G_Fun::RemoveListGo(m_aryLabel);
  m_uNowPage = 0;
  readPages();
  // Without pages, enterPage would index an empty list and the widths below would divide by zero.
  if (m_aryMenuName.empty()) return;
  if (uType == 0) enterPage();
  page = m_aryMenuName.count();
  if (pageMenu) pageMenu->need<Sprite>().width = float(kPageWidth / page);
  if (!bottomMenuL) return;
  for (int i = 0; i < page; ++i) makeCaption(i);
  updataPageL(m_uNowPage);
}

void MenuWrapContent::makeCaption(int i) {
  Object* caption = Object::copy(bottomMenuL, object());
  caption->name = m_aryMenuName[i];
  auto& label = caption->need<Label>();
  label.setText(caption->name);
  Sprite* marker = pageMenu ? pageMenu->get<Sprite>() : nullptr;
  const float width = marker ? marker->width : float(kPageWidth / page);
  const float height = marker ? marker->height : label.height;
  // Centres the caption in its share of the page width, counted from the middle and in whole
  // numbers. Three pages give x -214, -1 and 212.
  caption->setPosition({float(kPageWidth / (2 * page) + i * kPageWidth / page - kPageWidth / 2),
                        float(int(height) / 2)});
  caption->getOrAdd<TouchArea>()->size = {width, height};
  auto* button = caption->getOrAdd<BottomMenuLC>();
  button->uPage = i;
  if (ScrollView* view = wrapContent->above<ScrollView>()) {
    button->mSV = view;
    button->sve = view->object()->get<ScrollViewEvent>();
  }
  m_aryLabel.add(&label);
  if (uType != 0) return;
  auto* target = caption->add<BT_Click_StartEnd>();
  target->setTag("主界面_" + label.text());
  target->setClickGo(&label);
  if (marker) target->AddGo(marker);
}

void MenuWrapContent::enterPage() {
  const Ref<MenuWrapContent> self = this;
  // Entering the same page again posts its leaving and entering once more. onSV_MoveEnd does this
  // even if onSV_Move has just announced the page.
  if (m_sPreEnterPage) NC::DC().Post(NC_Msg::onLeftPage, self, m_sPreEnterPage);
  const Text name = m_aryMenuName[m_uNowPage];
  NC::DC().Post(uType == 0 ? NC_Msg::onEnterPage : NC_Msg::onEnterTaskPage, self, name);
  m_sPreEnterPage = name;
}

void MenuWrapContent::updataPageL(int tagPage) {
  for (int i = 0; i < m_aryLabel.count(); ++i) {
    m_aryLabel[i]->setColour(i == tagPage ? Colour{0, 0, 0, 1} : Colour{1, 1, 1, 1});
  }
}

void MenuWrapContent::placeMarker(float x) {
  if (pageMenu) pageMenu->setPosition({x - float(kPageWidth) / 2, 0});
}

void MenuWrapContent::onSV_Move(const ScrollView& view) {
  // The offset is negative on later pages: -300 gives 620 / 640, page 0, and -330 gives 650 / 640,
  // page 1.
  const float x = view.offset().x;
  // The next page begins when half of it can be seen.
  m_uNowPage = int(std::fabs(x - float(kPageWidth) / 2)) / kPageWidth;
  updataPageL(m_uNowPage);
  // m_uPrePage begins at -1, so the first movement announces a page even if it is still page 0.
  if (m_uNowPage != m_uPrePage && m_uNowPage < m_aryMenuName.count()) enterPage();
  m_uPrePage = m_uNowPage;
  if (page <= 1 || !pageMenu) return;
  // A single page has returned already, as `way` would be 0 and is divided by below. With three
  // pages and a marker 213 wide, `way` is 1280, and offset -640 moves the marker 213.5 from the
  // left edge, half of its 427.
  const float way = float((page - 1) * kPageWidth);
  const float gone = x > 1 ? 0 : std::min(std::fabs(std::floor(x)), way);
  placeMarker(gone * (float(kPageWidth) - pageMenu->need<Sprite>().width) / way);
}

void MenuWrapContent::onSV_MoveEnd(const ScrollView& view) {
  const float x = std::fabs(view.offset().x), beyond = std::fmod(x, float(kPageWidth));
  const bool isAtPage = beyond > kPageWidth - 10 || beyond < 10;
  // Rounds only within 10 of a page's place: 1275 becomes page 2, where cutting off would give 1.
  // Further away it cuts off, so 900 is page 1.
  m_uNowPage = isAtPage ? int(std::lround(x / kPageWidth)) : int(x) / kPageWidth;
  if (m_uNowPage < m_aryMenuName.count()) enterPage();
}

void BottomMenu::onStart() {
  // Runs first, so the opening page's onEnterPage is posted before this menu listens for it.
  MenuWrapContent::onStart();
  NC::DC().AddO(
      {NC_Msg::MainMenu_Event, [this](const Notification& n) { onMainMenu_Event(n); }, this});
  NC::DC().AddO({NC_Msg::onEnterPage, [this](const Notification& n) { onEnterPage(n); }, this});
}

void BottomMenu::onEnterPage(const Notification& n) {
  object()->setActive(n.data.get<Text>() != "对话");
}

void BottomMenu::onMainMenu_Event(const Notification& n) {
  const Text jump = "底部背景跳转_", event = n.data.get<Text>();
  if (!event.has(jump)) return;
  const int to = m_aryMenuName.indexOf(event.sub(jump.length()));
  if (to < 0) return;
  // Only the marker and the caption colours jump; the view and m_uNowPage stay as they are.
  placeMarker(float(kPageWidth * to / m_aryMenuName.count()));
  updataPageL(to);
}

void BottomMenuLC::onStart() {
  NC::DC().AddO(
      {NC_Msg::Goto_BottomMenu, [this](const Notification& n) { onGoto_BottomMenu(n); }, this});
  NC::DC().AddO(
      {NC_Msg::MainMenu_Event, [this](const Notification& n) { onMainMenu_Event(n); }, this});
  if (object()->need<Label>().text() == "个人") {
    NC::DC().AddO(
        {NC_Msg::Event_ManageStartOver, [this](const Notification&) { OnClickByUser(); }, this});
  }
}

void BottomMenuLC::onClick() {
  // The lock holds back presses only; the notification handlers call OnClickByUser directly.
  if (isClick) OnClickByUser();
}

void BottomMenuLC::onGoto_BottomMenu(const Notification& n) {
  if (n.data.get<Text>() == object()->need<Label>().text()) OnClickByUser();
}

void BottomMenuLC::onMainMenu_Event(const Notification& n) {
  const Text event = n.data.get<Text>();
  if (event == "禁止底部按钮") isClick = false;
  if (event == "开启底部按钮") isClick = true;
}

void BottomMenuLC::OnClickByUser() {
  if (!mSV) return;
  const Vec2 to{-float(uPage * MenuWrapContent::kPageWidth), 0};
  if (!mSV->enabled) {  // a view that is locked against dragging doesn't spring either
    mSV->setOffset(to);
    return onSVFinish();
  }
  mSV->springTo(
      to,
      [self = Ref<BottomMenuLC>(this)] {
        if (self) self->onSVFinish();
      },
      20);
  // Lets onUpdate report the offset each frame while the view springs, until onSVFinish ends it.
  if (sve) sve->mUpdateCheck = true;
}

void BottomMenuLC::onSVFinish() {
  if (!sve) return;
  // One last report, so that marker and captions match the final offset.
  sve->onMove();
  sve->mUpdateCheck = false;
}

void ScrollViewEvent::onStart() {
  mSV = object()->get<ScrollView>();
  // The sender's type is tested before it is read, and springs of other objects are ignored.
  const auto isMine = [this](const Notification& n) {
    return n.sender.is<Ref<Object>>() && n.sender.get<Ref<Object>>() == object();
  };
  NC::DC().AddO({NC_Msg::SpringPanelBegin,
                 [this, isMine](const Notification& n) {
                   if (isMine(n)) mUpdateCheck = true;
                 },
                 this});
  NC::DC().AddO({NC_Msg::SpringPanelFinish,
                 [this, isMine](const Notification& n) {
                   if (!isMine(n)) return;
                   mUpdateCheck = false;
                   onMove();
                   onMoveEnd();
                 },
                 this});
  if (!mSV) return;
  // The listeners are kept by the view, so they check a reference to this component before using
  // it.
  const Ref<ScrollViewEvent> self = this;
  const auto move = [self] {
    if (self) self->onMove();
  };
  for (Listeners<>* event :
       {&mSV->onDragged, &mSV->onMomentum, &mSV->onDragFinished, &mSV->onStopped}) {
    event->add(move);
  }
  mSV->onStopped.add([self] {
    if (self) self->onMoveEnd();
  });
}

void ScrollViewEvent::onUpdate() {
  if (mUpdateCheck) onMove();
}

void ScrollViewEvent::onMove() {
  if (mBM && mSV) mBM->onSV_Move(*mSV);
}

void ScrollViewEvent::onMoveEnd() {
  if (mBM && mSV) mBM->onSV_MoveEnd(*mSV);
}

/*
 * Turns bus notifications into windows copied from templates, and keeps references to those that
 * may exist only once. Centre messages run in a circle: showing one raises a count and dims the
 * centre window, an AniEndDel of type "LabelCenter" fades its object and posts the end, and that
 * post lowers the count until the window is bright again. Each shown message therefore needs
 * exactly one end posted.
 */
#include "ui/dormant/manage_win.h"

#include "engine/tween.h"
#include "ui/ui_manage.h"

void ManageWin::onCreate() {
  using Handler = void (ManageWin::*)(const Notification&);
  constexpr std::pair<NC_Msg, Handler> kHandlers[] = {
      {NC_Msg::Click_TimeStart, &ManageWin::onClick_TimeStart},
      {NC_Msg::Show_LabelCenter, &ManageWin::onShow_LabelCenter},
      {NC_Msg::Show_PersonInfoWin, &ManageWin::onShow_PersonInfoWin},
      {NC_Msg::Del_LabelCenter, &ManageWin::onDel_LabelCenter},
      {NC_Msg::MainSV_Event, &ManageWin::onMainSV_Event},
  };
  for (const auto& entry : kHandlers) {
    NC::DC().AddO({entry.first,
                   [this, handler = entry.second](const Notification& n) { (this->*handler)(n); },
                   this});
  }
}

Object* ManageWin::makeAt(const Ptr<Template>& from, Object* parent, Vec2 place) {
  Object* made = Object::copy(from, parent);
  made->setPosition(place);
  return made;
}

Object* ManageWin::theOne(Ref<Object>& window, const Ptr<Template>& from, float x) {
  if (!window) window = makeAt(from, m_oUI_Root.get(), {x, 0});
  return window.get();
}

WinClickShow* ManageWin::getWinBaseClickPopups(WinClickShow::ClickType cb, Vec2 pos, Vec2 size,
                                               const List<SWBPOneClickType>& kinds,
                                               const Text& title, const Text& content) {
  // The explanation goes together with its parent object, before the reference to it is
  // overwritten below.
  if (m_oWinBasePopups) m_oWinBasePopups->object()->parent()->destroy();
  m_oWinBasePopups = UIManage::GI()->ShowExplain(pos, size, title, content,
                                                 {.kinds = kinds, .pressed = std::move(cb)});
  return m_oWinBasePopups.get();
}

void ManageWin::getWinOKClickPopups(const Text& title, const Text& content, Vec2 pos, Vec2 size) {
  getWinBaseClickPopups(
      [self = Ref<ManageWin>(this)](SWBPOneClickType type, WinClickShow*) {
        if (self) self->ClickType(type);
      },
      pos, size, {SWBPOneClickType::确定}, title, content);
}

void ManageWin::ClickType(SWBPOneClickType type) {
  if (type == SWBPOneClickType::确定 && m_oWinBasePopups) m_oWinBasePopups->Close();
}

void ManageWin::onShow_LabelCenter(const Notification& n) {
  Object* message = Object::copy(m_CloneLabelCenter, m_oUI_Root.get());
  message->find("Label")->need<Label>().setText(n.data.get<Ptr<Show_LabelCenterData>>()->sValue);
  ++uShowLabelCenterNum;
  if (oCenterWin) oCenterWin->alpha = 0.1f;
}

void ManageWin::onDel_LabelCenter(const Notification&) {
  // Compares the count before lowering it, so only the step from 1 to 0 restores the window. With
  // two messages showing, the first end makes 2 into 1 and the window stays dim.
  if (uShowLabelCenterNum-- == 1 && oCenterWin) oCenterWin->alpha = 1;
}

void AniEndDel::onStart() {
  // Waits 1.5 seconds and then fades for 0.5, so the object goes about two seconds after its
  // start.
  Tween::alpha(object(), 0, 0.5f, [this] { AniEnd(); })->startDelay = 1.5f;
}

void AniEndDel::AniEnd() {
  // Posted before the destruction, while the sender is still there for the handlers.
  if (sType == "LabelCenter") NC::DC().Post(NC_Msg::Del_LabelCenter, Ref<AniEndDel>(this));
  object()->destroy();
}

void ManageWin::onClick_TimeStart(const Notification& n) {
  Object* sign = Object::copy(m_Clone, m_oUI_Root.get());
  // With any other text the copy keeps the picture of its template.
  if (n.data.get<Text>() == "pause") sign->need<Sprite>().setSprite(uiS_TimePause);
}

void ManageWin::onShow_PersonInfoWin(const Notification&) {
  if (m_oPersonInfoWin) return;
  // Placed inside the ranking window if there is one, otherwise directly under the root.
  Object* parent = m_oRankSV ? m_oRankSV.get() : m_oUI_Root.get();
  m_oPersonInfoWin = makeAt(m_oPersonInfoClone, parent, {0, 115});
  Object* list = m_oPersonInfoWin->find("Window Panel/PersonInfoSV");
  m_oTablePersonInfo = makeAt(m_oTablePersonInfoClone, list, {0, 380});
  list->need<ScrollView>().resetPosition();
  // Out of sight until its table has been filled.
  m_oPersonInfoWin->alpha = 0;
  // The window may be destroyed within these 0.05 seconds, hence the check before it is touched.
  delay(0.05f, [window = m_oPersonInfoWin] {
    if (window) window->alpha = 1;
  });
}

void ManageWin::onMainSV_Event(const Notification& n) {
  if (!m_oMainSV) return;
  const Text event = n.data.get<Text>();
  if (event == "禁止SV") m_oMainSV->enabled = false;
  if (event == "开启SV") m_oMainSV->enabled = true;
}

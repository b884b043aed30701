#include "story/dormant/manage_tutorial.h"

#include "core/kv.h"
#include "data/ui_fun.h"
#include "story/dormant/bt_panel.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/subscriber.h"

namespace MT {
namespace {

template <class Kind>
Kind& copyLook(const Kind& from, Object& to) {
  Kind& copy = *to.add<Kind>();
  copy.setSize(from.width, from.height);
  copy.pivot = from.pivot;
  copy.depth = from.depth;
  copy.colour = from.colour;
  copy.alpha = from.alpha;
  return copy;
}

// What an object and those below it look like now, at the same place, without what they do.
Object* makeLikeness(const Object& from, Object* parent) {
  Object* made = Object::create(from.name, parent);
  made->setWorldPosition(from.worldPosition());
  if (const auto* sprite = from.get<Sprite>()) copyLook(*sprite, *made).setSprite(sprite->sprite);
  if (const auto* label = from.get<Label>()) {
    Label& copy = copyLook(*label, *made);
    copy.size = label->size;
    copy.bold = label->bold;
    copy.align = label->align;
    copy.overflow = label->overflow;
    copy.setText(label->text());
  }
  for (const Ref<Object>& child : from.children()) {
    if (child->active()) makeLikeness(*child, made);
  }
  return made;
}

}  // namespace

void ManageTutorial::onCreate() {
  const auto onState = [this](NC_Msg message, TutorialState from, TutorialState to) {
    subscribe(this, message, [=, this] {
      if (m_eState == from) m_eState = to;
    });
  };
  subscribeTo<Ptr<TutorialMsg>>(this, NC_Msg::Tutorial_OneStartEnd,
                                [this](const auto& target) { onTutorial_OneStartEnd(target); });
  subscribeTo<Text>(this, NC_Msg::Tutorial_OneClick,
                    [this](const Text& tag) { onTutorial_OneClick(tag); });
  onState(NC_Msg::Tutorial_OneClick_BG, TutorialState::WaitingPlotClick, TutorialState::Default);
  onState(NC_Msg::Tutorial_OnePlotShowEnd, TutorialState::WaitingPlotShowEnd,
          TutorialState::WaitingPlotClick);
  subscribe(this, NC_Msg::Tutorial_OneEventEnd, "人物属性确定", [this] {
    if (m_eState != TutorialState::WaitingEvent) return;
    ++uStep;
    m_eState = TutorialState::Default;
    CheckTutorial();
  });
  subscribe(this, NC_Msg::Event_ManageStartOver, [this] {
    if (KV::GI().bIsShowTutorial) StartTutorial();
  });
  m_listData = TutorialData::GI().oTutorialDataD->data.values();
}

void ManageTutorial::StartTutorial() {
  cancelAll();
  repeat(0.01f, 0.1f, [this] { CheckTutorial(); });
}

void ManageTutorial::post(NC_Msg message, const Text& text) {
  NC::DC().Post(message, Ref<ManageTutorial>(this), text);
}

void ManageTutorial::CheckTutorial() {
  if (m_eState != TutorialState::Default) return;
  if (uStep >= m_listData.count()) return end();
  const TutorialOneData& step = *m_listData[uStep];
  if (step.eventE != TutorialEventE::Default) return GoToEvent(step);
  auto& layer = ManageWin::GI()->getWinTutorial()->need<BT_Panel>();
  layer.object()->setActive(true);
  if (step.type != TutorialOneDataE::对话) return showButton(step, layer);
  layer.ShowPlot(step.content, step);
  layer.setBGShow(!step.isUnShowBG);
  ++uStep;
  m_eState = TutorialState::WaitingPlotShowEnd;
}

void ManageTutorial::showButton(const TutorialOneData& step, BT_Panel& layer) {
  if (!step.btn_name) return logError(format("data.btn_name Error {0} id = {1}", uStep, step.id));
  const Ptr<TutorialMsg> target = m_dicInitGoMsg.get(step.btn_name);
  if (!target || !target->OriginalGo) return logInfo("CheckTutorial None Tag = " + step.btn_name);

  const Widget& button = *target->OriginalGo->need<BT_Click_StartEnd>().m_oClickGo;
  Object* copy = Object::create(step.btn_name, ManageWin::GI()->getWinTutorialItemsParent());
  target->CloneGo = copy;
  Vec2 size = target->size;
  for (const Ref<Widget>& added : target->m_listAddGo) {
    makeLikeness(*added->object(), copy);
    size = {added->width, added->height};
  }
  makeLikeness(*target->OriginalGo, copy);

  Object* area = Object::create("press", copy);
  area->setWorldPosition(button.worldBounds().centre());
  area->add<TouchArea>()->size = size;
  BT_Click& click = *area->add<BT_Click>();
  click.tag = step.btn_name;
  click.isDoubleClick = step.type == TutorialOneDataE::双击按钮;
  click.original = button.object();

  layer.setBGShow(!step.isUnShowBG);
  layer.ShowBtn(button.object()->worldPosition(), size, step.eArrowDirection, &button);
  ++uStep;
  m_eState = TutorialState::WaitingClick;
}

void ManageTutorial::GoToEvent(const TutorialOneData& step) {
  if (step.eventE == TutorialEventE::ChoosePlayer_WaitEnd) return;
  if (step.eventE == TutorialEventE::ChoosePlayer_JumpTo) {
    if (const Ref<Object> layer = ManageWin::GI()->m_oWinTutorial) layer->setActive(false);
    post(NC_Msg::MainSV_Event, "禁止SV");
    post(NC_Msg::MainMenu_Event, "禁止底部按钮");
    post(NC_Msg::Goto_BottomMenu, "对话");
    post(NC_Msg::ShowPlotEvent, "config_plot_3");
    logInfo(format("<color=yellow>ChoosePlayer_JumpTo {0}(</color>", uStep));
    m_eState = TutorialState::WaitingEvent;
  } else if (!step.eventTag) {
    return logError("string.IsNullOrEmpty(tag))");
  } else {
    const bool isJump = step.eventE == TutorialEventE::BottomMenu_BG_JumpTo;
    post(NC_Msg::MainMenu_Event, isJump ? "底部背景跳转_" + step.eventTag : step.eventTag);
  }
  ++uStep;
}

void ManageTutorial::onTutorial_OneStartEnd(const Ptr<TutorialMsg>& target) {
  // The first button of a tag counts for as long as it exists.
  const Ptr<TutorialMsg> known = m_dicInitGoMsg.get(target->tag);
  if (!known || !(known->OriginalGo || known->CloneGo)) m_dicInitGoMsg.set(target->tag, target);
  logInfo(UI_Fun::getColorL4Debug(UI_Fun::yellow, "onTutorial_OneStartEnd " + target->tag));
}

void ManageTutorial::onTutorial_OneClick(const Text& tag) {
  const Ptr<TutorialMsg> target = m_dicInitGoMsg.get(tag);
  if (target && target->CloneGo) target->CloneGo->destroy();
  logInfo("onTutorial_OneClick " + tag);
  if (m_eState != TutorialState::WaitingClick) return;
  m_eState = TutorialState::Default;
  CheckTutorial();
}

void ManageTutorial::end() {
  cancelAll();
  if (const Ref<Object> layer = ManageWin::GI()->m_oWinTutorial) layer->destroy();
  post(NC_Msg::MainSV_Event, "开启SV");
  post(NC_Msg::MainMenu_Event, "开启底部按钮");
  logInfo(UI_Fun::getColorL4Debug(UI_Fun::red, "CheckTutorial End"));
}

}  // namespace MT

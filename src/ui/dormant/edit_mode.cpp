/*
 * Gathers the scene's EditMode components into one list, applies their visibility, and posts
 * InitGameMsg once, when the check made at a component's start finds none disabled or inactive.
 */
#include "ui/dormant/edit_mode.h"

#include "core/nc.h"
#include "engine/scene.h"

void EditMode::onCreate() {
  if (isMoveHidePos4Start) object()->setPosition({-1000, 0});
  object()->setActive(isShowInRun);
}

void EditMode::onStart() {
  if (Ref<EditModeManage> manage = EditModeManage::GI()) manage->onEnableEdit();
}

void EditModeManage::onCreate() {
  for (EditMode* one : Scene::GI().root()->all<EditMode>()) {
    list_Edit.add(one);
    one->object()->setActive(one->isShowInRun);
  }
}

void EditModeManage::onEnableEdit() {
  if (isInitEnd) return;
  for (const Ref<EditMode>& one : list_Edit) {
    // A dead reference is passed over, but one live entry that is off ends the check until the
    // next onStart.
    if (one && !(one->enabled && one->object()->activeInTree())) return;
  }
  isInitEnd = true;
  NC::DC().Post(NC_Msg::InitGameMsg, Ref<EditModeManage>(this), "isAllEditEnable");
}

void EditorValueL::onStart() {
  if (Object* above = object()->parent()) {
    if (auto* label = above->get<Label>()) object()->setPosition({label->printed().right(), 0});
  }
}

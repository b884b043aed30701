#pragma once
#include "engine/widget.h"

// An object that isn't shown in the running game, or starts out of sight.
class EditMode : public Component {
 public:
  bool isShowInRun = true;
  bool isMoveHidePos4Start = false;
  void onCreate() override;
  void onStart() override;
  COMPONENT(EditMode, isShowInRun, isMoveHidePos4Start)
};

// Knows all such objects of the scene, and tells the start-up once every one of them is in place.
class EditModeManage : public Component {
 public:
  NEWEST(EditModeManage, m_sEditModeManage)
  void onEnableEdit();
  void onCreate() override;
  void onEnable() override { m_sEditModeManage = this; }
  List<Ref<EditMode>> list_Edit = New;
  COMPONENT(EditModeManage)

 private:
  bool isInitEnd = false;
};

// Stands at the right end of the label above it.
class EditorValueL : public Component {
 public:
  void onStart() override;
  COMPONENT(EditorValueL)
};

// A colour for whoever lists the scene's objects. The game itself doesn't show it.
class HierarchyLableColor : public Component {
 public:
  Colour m_oColor;
  COMPONENT(HierarchyLableColor, m_oColor)
};

namespace G_Fun {
inline void addHierarchyLableColor(Object& _go, Colour _c) {
  _go.getOrAdd<HierarchyLableColor>()->m_oColor = _c;
}
}  // namespace G_Fun

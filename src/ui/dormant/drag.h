#pragma once
#include "engine/controls.h"

// Drags an object with the pointer: a map below its window. It glides on, comes back when its end
// leaves the panel, and can be centred on a point.
class M_UIDragObject : public Component {
 public:
  enum DragEffect { None, Momentum, MomentumAndSpring };

  Ref<Object> target;       // what is moved
  Ref<Panel> panelRegion;   // where it has to stay; found above the target when it isn't set
  Ref<Widget> contentRect;  // its extent; all that is below the target when it isn't set
  Vec2 scrollMomentum;      // how a step of the wheel moves it
  bool restrictWithinPanel = false;
  int dragEffect = MomentumAndSpring;
  float momentumAmount = 35;
  Vec2 scale{1, 1};  // part of the drag that counts along each axis

  void CancelMovement();
  void CancelSpring() { springing_ = false; }
  // Brings the point that lies at `v`, counted from the target's place, to the screen's middle.
  void SetPos(Vec2 v);

  void onPress(bool down) override;
  void onDrag(Vec2 distance) override;
  void onWheel(float steps) override;
  void onLateUpdate() override;
  bool wantsDrag(Vec2) const override { return true; }
  COMPONENT(M_UIDragObject, target, panelRegion, contentRect, scrollMomentum, restrictWithinPanel,
            dragEffect, momentumAmount, scale)

 private:
  void Move(Vec2 distance);
  // How far it has to move to lie in its panel again.
  Vec2 back();
  // Brings it back, at once or by a spring; says whether it had to move.
  bool constrain(bool atOnce);
  Vec2 momentum_, scroll_;
  bool pressed_ = false, springing_ = false;
  bool isDragStarted_ = false;  // the drag's first step has passed
};

// The direction of a gesture: its first step decides, until the finger leaves.
struct DragDirection {
  Text touch_type = "";  // "h", "v", or not yet known
  // The step without its part across the direction.
  Vec2 along(Vec2 step);
  void end() { touch_type = ""; }
};

class M_UIDSV_ByUser;

// Sits on a row and hands its drags to the list around it, when they go the list's way; and every
// drag to a relay, which moves lists of the other direction.
class M_UIDragScrollView : public Component {
 public:
  Ref<ScrollView> scrollView;  // the nearest one above when it isn't set
  Ref<M_UIDSV_ByUser> uiDragScrollView;
  bool isHorizontal = true;

  void onStart() override;
  void onPress(bool down) override;
  void onDrag(Vec2 distance) override;
  void onDragEnd() override;
  bool wantsDrag(Vec2) const override { return true; }
  COMPONENT(M_UIDragScrollView, scrollView, uiDragScrollView, isHorizontal)

 private:
  DragDirection direction_;
};

// Receives those drags and moves its lists whose direction fits.
class M_UIDSV_ByUser : public Component {
 public:
  Ref<ScrollView> scrollView;
  bool isHorizontal = false;
  List<Ref<ScrollView>> m_arryH_SV = New;
  List<bool> m_arryHorizontal = New;  // for each of them, whether it moves to the sides

  void OnDragByUser(Vec2 distance);
  void OnDragEndByUser();
  void onStart() override;
  void onPress(bool down) override;
  void onWheel(float steps) override;
  COMPONENT(M_UIDSV_ByUser, scrollView, isHorizontal, m_arryH_SV, m_arryHorizontal)

 private:
  bool fits(int i) const;
  DragDirection direction_;
};

#pragma once
#include <cmath>

#include "engine/controls.h"

// The small things around the map.

// Who moves less than that has slipped on a place or a button.
constexpr float kShortestMapDrag = 40;

// A drag or the wheel pans the map, which comes to rest at whole places; a double tap brings the
// player's place to the middle again. It lies under all cells and hears of drags that begin on
// them, too.
class MapTouch : public Component {
 public:
  NEWEST(MapTouch, m_sMapTouch)

  Ref<Object> target;  // what a drag moves
  void onDrag(Vec2 distance) override;
  void onDragEnd() override;
  void onWheel(float steps) override;
  void onDoubleClick() override;
  // Only a map that doesn't fit the view takes drags.
  bool wantsDrag(Vec2 way) const override;
  COMPONENT(MapTouch, target)

 private:
  bool canMove() const;
  // Slides to the nearest whole places.
  void rest(Vec2 at);
};

// Shows a long text where the persons stand; a tap brings them back.
class MapTextWin : public Component {
 public:
  NEWEST(MapTextWin, m_sMapTextWin)

  void SetEnable(bool b) { object()->setActive(b); }
  void SetText(const Text& s) { m_oL->setText(s); }
  void FlushPos();
  void onClick() override;

  Ref<Label> m_oL;
  COMPONENT(MapTextWin, m_oL)
};

// A window with the whole map, as it was when it opened. What is too large for it can be dragged.
class MapMa : public Component {
 public:
  NEWEST(MapMa, m_MapMa)

  void Show();
  // Brings the player's place to the middle.
  void test();
  void Clear() { m_oDrag->destroyChildren(); }
  void Close() { object()->destroy(); }
  void onDrag(Vec2 distance) override { moveTo(m_oDrag->position() + distance); }
  void onWheel(float steps) override { onDrag({0, steps * -90}); }
  bool wantsDrag(Vec2 way) const override {
    return reach_.x + reach_.y > 0 && std::hypot(way.x, way.y) > kShortestMapDrag;
  }

  Ref<Panel> m_oT;
  Ref<Object> m_oDrag, m_oMode;
  COMPONENT(MapMa, m_oT, m_oDrag, m_oMode)

 private:
  // Puts the map there, or as near as it still fills the view.
  void moveTo(Vec2 place);
  Vec2 middle_, reach_;  // where it stands in the middle, and how far it may leave that
};

class MapClose : public Component {
 public:
  void onClick() override;
  COMPONENT(MapClose)
};

// Shows on the cities their owners, or their names again.
class MapChangeMode : public Component {
 public:
  void UpdateL();
  void onCreate() override;
  void onClick() override;

  Ref<Label> m_oL;
  COMPONENT(MapChangeMode, m_oL)
};

// Opens the whole map in a window.
MapMa* ShowMap();

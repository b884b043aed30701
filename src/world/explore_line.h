#pragma once
#include "engine/widget.h"

// A line between two places.
class ExploreLine : public Component {
 public:
  void setSel() { paint(palette::gold); }
  void setUnSel() { paint(rgb(0x5F7A6E)); }
  COMPONENT(ExploreLine)

 private:
  void paint(const Colour& c) {
    if (Sprite* sprite = object()->below<Sprite>()) sprite->colour = c;
  }
};

// The way from one place to its neighbour. The way back is a link of its own over the same line.
struct ExplorePosClass : Record {
  Vec2 fromPos, toPos;
  Ref<ExploreLine> m_oLineGO;  // none when the cells touch
  FIELDS(ExplorePosClass, fromPos, toPos, m_oLineGO)
};

#pragma once
#include "engine/component.h"

class ExploreKuangClick;

// The layer that holds the cells and lines of the map. It slides so that the player's place lies in
// the middle of the view, or as near to it as the edge of the map allows.
class ExploreMap : public Component {
 public:
  // Brings a cell to the middle: at once, or sliding, with `a` when it has arrived. A `time` of 0
  // is the usual one.
  void LookAtGo(ExploreKuangClick* cell, bool isAni, std::function<void()> a, float delay,
                float time);
  // Where the layer lies when that cell is as near to the middle as can be.
  Vec2 placeFor(const ExploreKuangClick& cell) const;
  // The nearest place for the layer with which the map fills the view: whole rows and columns of
  // it. A smaller map stands in the middle.
  Vec2 inView(Vec2 place) const;
  void ForceStopAni();
  bool isAni() const { return isStartAni; }
  bool isRunPosMove() const;

  float initMoveTime = 0.35f;
  COMPONENT(ExploreMap, initMoveTime)

 private:
  void end();
  void forward(const Text& cell);
  std::function<void()> m_oEndCB;
  Ref<ExploreKuangClick> m_oKuang;  // the cell last brought to the middle
  bool isStartAni = false;
};

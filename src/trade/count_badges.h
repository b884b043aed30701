#pragma once
#include <functional>

#include "engine/widget.h"

// A small badge with a count; there is none for 0. Its number is the child "l".
class NumQuanOne : public Component {
 public:
  void SetNum(int num);
  int GetNum() const { return n; }

  int n = 0;
  COMPONENT(NumQuanOne)
};

// A category of goods, with a badge that counts them. Its object's name says which one.
class BuySellTypeC : public Component {
 public:
  void init(int num);
  const Text& getN() const { return object()->name; }
  void onClick() override;

  // Set by the window that the tab stands in; a press calls it with the category.
  std::function<void(const Text&)> Sel;
  Ref<Sprite> m_oNumSp;
  Ref<Label> m_oL;
  COMPONENT(BuySellTypeC)
};

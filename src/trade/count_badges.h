#pragma once
#include <functional>

#include "engine/widget.h"

// A small circle with a count; there is none for 0. Its number is the child "l".
class NumQuanOne : public Component {
 public:
  void SetNum(int num);
  int GetNum() const { return n; }

  int n = 0;
  COMPONENT(NumQuanOne)
};

// A category of goods, with a red badge that counts them. The child "Name" says which one.
class BuySellTypeC : public Component {
 public:
  void init(int num);
  const Text& getN() const;
  void onClick() override;

  // Set by the window that the tab stands in; a press calls it with the category.
  std::function<void(const Text&)> Sel;
  Ref<Sprite> m_oNumSp;
  Ref<Label> m_oL;
  COMPONENT(BuySellTypeC)
};

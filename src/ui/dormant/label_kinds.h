#pragma once
#include "engine/widget.h"

// Registers the label's colour for words, so that texts show them in it.
class LabelKeyColor : public Component {
 public:
  List<Text> keys = New;
  void onStart() override;
  COMPONENT(LabelKeyColor, keys)
};

// A caption with its value: the value is the child named like the caption with a "V" behind, and
// stands right of it.
class LabelHeroKV : public Component {
 public:
  Ref<Label> m_oLable, m_oLableV;
  bool isFixVPos = true;
  void onStart() override;
  COMPONENT(LabelHeroKV, isFixVPos)
};

// A player's name that can be touched: `Click_PlayerLabel` tells who.
class LabelPlayerClick : public Component {
 public:
  void onClick() override;
  COMPONENT(LabelPlayerClick)
};

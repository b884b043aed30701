#pragma once
#include "engine/widget.h"

// Small components that make a label do more than show its text.

// A caption that explains itself when touched; a small mark says so.
class LabelClickTips : public Component {
 public:
  Ptr<Template> m_oLabel;
  void onStart() override;
  void onClick() override;
  COMPONENT(LabelClickTips, m_oLabel)
};

// The charm label: a touch explains charm.
class MeiLiC : public Component {
 public:
  void onClick() override;
  COMPONENT(MeiLiC)
};

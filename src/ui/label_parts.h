#pragma once
#include "engine/widget.h"

// Small parts that make a label do more than show its text.

// Shows a tab as the chosen one of several, with a green caption, or as one of the others, with a
// grey one.
void markTab(Object& tab, bool isChosen);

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

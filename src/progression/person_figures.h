#pragma once
#include "data/jj_enum.h"
#include "engine/controls.h"

class M_PData;

// A figure on a person's panel. Its object is named after it, and a touch explains what the figure
// does and what it is made of.
class PersonFigure : public Component {
 public:
  void onClick() override;
  COMPONENT(PersonFigure)
};

// How far a person has come on one track: his realm, the way to the next one, and his aptitude.
class PersonTrack : public Component {
 public:
  void show(const M_PData& pd, JJEnum track);

  Ref<Label> m_oRealm, m_oExp, m_oZhiZi;
  Ref<ProgressBar> m_oBar;
  COMPONENT(PersonTrack, m_oRealm, m_oExp, m_oZhiZi, m_oBar)
};

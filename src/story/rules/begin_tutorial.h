#pragma once
#include "base/fields.h"

// One page of a guide to the game.
struct BeginTutorialOneD : Record {
  Text id, content, title;
  Text type;    // the guide: "入门教程" or "进阶教程"
  int idx = 0;  // its place there
  FIELDS(BeginTutorialOneD, id, content, title, type, idx)
};

// The pages of all guides.
class BeginTutorial : public Counted {
 public:
  static const Ptr<BeginTutorial>& GI();
  void Init();
  const Dic<Text, Ptr<BeginTutorialOneD>>& getD() const { return m_oData->data; }
  Ptr<BeginTutorialOneD> getD4ID(const Text& id) const { return m_oData->data[id]; }

  struct BeginTutorialD : Record {
    Dic<Text, Ptr<BeginTutorialOneD>> data = New;
    FIELDS(BeginTutorialD, data)
  };
  Ptr<BeginTutorialD> m_oData = New;
};

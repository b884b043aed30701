#include "story/rules/begin_tutorial.h"

#include "data/game_data_load.h"

const Ptr<BeginTutorial>& BeginTutorial::GI() {
  static const Ptr<BeginTutorial> one = New;
  return one;
}

void BeginTutorial::Init() {
  m_oData = G_Fun::loadTable<BeginTutorialD>("/General/config_begin_tutorial.json");
}

#pragma once
#include "data/save_data.h"
#include "engine/widget.h"
#include "ui/nc_parent.h"

// Pieces of the battle screen that no template uses.

// Hides a label that announces a battle once battles start.
class MB_UI : public NC_Parent {
 public:
  Ref<Label> oLHaveBattle;
  void onStart() override;
  COMPONENT(MB_UI, oLHaveBattle)
};

// Steps back in the person panel, as its close button does.
class BattleClickBack : public Component {
 public:
  void onClick() override;
  COMPONENT(BattleClickBack)
};

// The end of a legion's (军团) battle; no message carries it.
struct BattleEnd_JunTuanC : Record {
  int id = 0;
  int zs = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(BattleEnd_JunTuanC, id, zs, s_e)
};

// Destroys the slot of every registered fighter that has a view.
void onBattleForcedEnd();

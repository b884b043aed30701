#pragma once
// Opponents that no table lists: they are made to match an ordinary player of some stage.
#include "battle/rules/battle_role_data.h"

namespace server {

struct StageFighter {
  Text name;
  double experience = 0;  // on both tracks
  double gear = 1;        // his share of the realm's plain equipment
  List<Text> arts;        // none for those of a resident of his stage
};

// He has two thirds of the points that his stage allows, and full health. Needs a seat.
Ptr<BattleRoleData> makeStageFighter(const StageFighter& wanted);

// Multiplies health, attack and defence.
void scaleFighter(BattleRoleData& fighter, double factor);

}  // namespace server

#pragma once
#include "battle/rules/character_battle_data.h"

// A line-up that waits for its battle, while the player looks at it.
struct PostCB_Data : Record {
  List<Ptr<CharacterBattleData>> listCBD = New;
  Text resultTo;  // the interaction after the battle
  Text from_id;   // the one that began it
  Text d_type;    // "进攻" or "围攻" when a stronghold's defenders are shown
  FIELDS(PostCB_Data, listCBD, resultTo, from_id, d_type)
};

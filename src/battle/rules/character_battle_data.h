#pragma once
#include "base/fields.h"

class MC_ActionOne_D;

// One fighter of a battle that begins from an interaction.
struct CharacterBattleData : Record {
  bool isPlayerTeam = false;  // fights on the player's side
  Text name;
  CharacterBattleData() = default;
  CharacterBattleData(Text n, bool withPlayer) : isPlayerTeam(withPlayer), name(std::move(n)) {}
  FIELDS(CharacterBattleData, isPlayerTeam, name)
  Ptr<MC_ActionOne_D> m_oData;  // the node that led to the battle
};

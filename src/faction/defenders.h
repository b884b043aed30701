#pragma once
// The line-up of a city's defenders, from which an attack begins.
#include "interact/rules/character_one_d.h"
#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"

// The press of a popup's button that has asked for the defenders.
struct Battle4CW {
  Ptr<MC_ActionOne_D> d;            // the node of the fight
  Ptr<MC_ActionOne_D> m_MCA_One_D;  // the node whose button leads to it
  int idx = 0;                      // that button
  Ptr<ExplorePosC_One_D> m_oCOD;    // the popup's entry on the map
  Ptr<CharacterOne_D> m_oC_D;       // what the popup shows
};

namespace MWS_Battle {

// Fetch the defenders of a held place, or those of a besieged seat, and show them.
void WS_FreeGetB_GetDefend(const Text& pos, const Battle4CW& cw);
void WS_FreeGetB_WeiGongGetDef(const Text& pos, const Battle4CW& cw);
// Shows the line-up. With `isNet` a tap on a name fetches that person.
void B_GetDefend(const List<Text>& def, const Battle4CW& cw, bool isNet, bool isWeiGong);
// Fetches a defender and shows him; `type` is the line-up's "进攻" or "围攻".
void WS_FreeGetB_GetPD(const Text& pos, const Text& name, const Text& type);

}  // namespace MWS_Battle

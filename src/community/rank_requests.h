#pragma once
#include "engine/component.h"

class BattleRoleData;
struct WS_FreeRK_One_PD_InfoRC;

// Which of a player's cards is wanted.
struct CardChoice {
  Text sd_name = {};  // one of his companions, in place of himself
  bool isJB = false;  // the report form (举报)
  bool isYJ = false;  // his descendant in the other world
};

// The rankings by combat power and of the sects, and the cards of other players. Each reply opens
// or refreshes a window.
namespace F_Rank_Ma {

// With `isInit` the player's own place comes too.
void WS_FreeRK_FT_List(int page, bool isInit);
void WS_Free_GetZM_Rank(int page);

// Fetches a player's card. It opens above all open windows.
void WS_FreeRK_One_PD_Info(int id, const CardChoice& choice = {});
void ShowPD_RC(const Ptr<WS_FreeRK_One_PD_InfoRC>& rc);
// The card of a fighter, from his battle values.
void ShowPD_FT_4Battle(const Ptr<BattleRoleData>& brd);

}  // namespace F_Rank_Ma

// The ranking by spirit stones.
namespace LS_Rank_Ma {

void WS_Free_GetLS_Rank(int page, bool isInit);

}  // namespace LS_Rank_Ma

// A row, or a part of one, whose tap opens a player's card.
class F_FT_Rank_OneC : public Component {
 public:
  void onClick() override { F_Rank_Ma::WS_FreeRK_One_PD_Info(id); }
  int id = 0;
  COMPONENT(F_FT_Rank_OneC)
};

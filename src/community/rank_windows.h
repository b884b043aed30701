#pragma once
// The rankings by combat power, by spirit stones and of the sects.
#include "community/rank_requests.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct LS_RankMsg;
struct WS_Free_GetLS_RankRC;
struct WS_Free_GetZM_RankOne;
struct WS_Free_GetZM_RankRC;
struct WS_FreeRK_FT_ListRC;
struct WS_FreeRK_FT_OneC;

// The ranking by combat power.
class F_Rank_UI_Ma : public TopWinTitleWin {
 public:
  NEWEST(F_Rank_UI_Ma, m_sF_Rank_UI_Ma)

  void Init(const WS_FreeRK_FT_ListRC& rc) { Flush(rc); }
  void Flush(const WS_FreeRK_FT_ListRC& rc);
  void Next(bool isN);
  COMPONENT_OF(F_Rank_UI_Ma, TopWinTitleWin)

 private:
  int rank = 0;  // the player's place, from the last reply that had one
};

class F_FT_Rank_One : public Component {
 public:
  void setD(const WS_FreeRK_FT_OneC& one);
  Ref<Label> m_oNameL, m_oJJ_L, m_oFT_L;  // place and name; realms; combat power
  COMPONENT(F_FT_Rank_One, m_oNameL, m_oJJ_L, m_oFT_L)
};

// The ranking by spirit stones, or that of the sects.
class LS_Rank_UI_Ma : public TopWinTitleWin {
 public:
  NEWEST(LS_Rank_UI_Ma, m_sBW_Rank_UI_Ma)

  void Init(const WS_Free_GetLS_RankRC& rc);
  void Flush(const WS_Free_GetLS_RankRC& rc);
  void InitZM(const WS_Free_GetZM_RankRC& rc);
  // From now on the window pages the sects.
  void FlushZM(const WS_Free_GetZM_RankRC& rc);
  // Opens the list of the sect war.
  void ZM_B();
  void Next(bool isN);

  Ref<Label> m_oLS_Num;  // the heading of the last column
  Ref<BtnC> m_oZM_Battle;
  COMPONENT_OF(LS_Rank_UI_Ma, TopWinTitleWin, m_oLS_Num, m_oZM_Battle)

 private:
  bool showsSects_ = false;
};

// A row of either view. A tap opens the player's card or the sect's window.
class LS_Rank_One : public Component {
 public:
  void setD(const LS_RankMsg& msg);
  void setZM_D(const WS_Free_GetZM_RankOne& c, int idx);
  void onClick() override;

  Ref<Label> m_oNameL, m_oJJ_L, m_oFT_L;  // place and name; stones or skills; combat power
  COMPONENT(LS_Rank_One, m_oNameL, m_oJJ_L, m_oFT_L)

 private:
  int id = 0, zm_id = 0;
};

// Open the ranking by combat power, by spirit stones and of the sects at the page of a reply.
void ShowF_RankWin(const WS_FreeRK_FT_ListRC& rc);
void ShowLS_RankWin(const WS_Free_GetLS_RankRC& rc);
void ShowZM_RankWin(const WS_Free_GetZM_RankRC& rc);
// Opens the ranking by combat power without rows; turning the page fetches the first ones.
void ShowF_RankZongM();

// The place before the first row of a page of ten; safe for any page from the network.
int placesBeforePage(int page);

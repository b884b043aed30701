#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_DR_GetListRC;
struct WS_DR_GetListRC_One;

// The weekly lists of mining, planting, pill-making and refining ("日常").
class DayRankUI_Ma : public TopWinTitleWin {
 public:
  NEWEST(DayRankUI_Ma, m_sDayRankUI_Ma)

  // Opens on the tab that was chosen last.
  void Init(const WS_DR_GetListRC& rc);
  void Flush(const WS_DR_GetListRC& rc);
  // Chooses an activity's tab, and asks for its first page.
  void selType(const Text& s);
  void Next(bool isN);
  // Explains the rules (规则).
  void GZ();

  Ref<Label> m_oNoneL;         // shown on an empty page
  List<Ref<BtnC>> tabs = New;  // each named after its activity
  Ref<BtnC> m_oNext, m_oPre, m_oGuiZe, m_oShop;
  COMPONENT_OF(DayRankUI_Ma, TopWinTitleWin, m_oNoneL, tabs, m_oNext, m_oPre, m_oGuiZe, m_oShop)

 private:
  Text type;
};

// A row, with what its place earns.
class DayRankOne : public Component {
 public:
  void setD(const WS_DR_GetListRC_One& one, int rank);
  Ref<Label> m_oNameL, m_oFT_L, m_oJL_L;  // place and name; score; reward
  COMPONENT(DayRankOne, m_oNameL, m_oFT_L, m_oJL_L)
};

// Fetches a page of an activity's list, with the player's standing if `isInit`; the reply opens or
// refreshes the window.
void WS_FreeDay_RankList(int page, bool isInit, const Text& type);
// Opens the window with the page of a reply.
void ShowDayRankWin(const WS_DR_GetListRC& rc);

#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct BiWuRankMsg;
struct WS_FreePK_GetBiWuRankRC;

// One row of a contest's list: a contestant, or a sect. A tap opens his fights, or its members.
class BW_FT_Rank_One : public Component {
 public:
  // `sum` is the number of rows in the whole list `idx`.
  void setD(const BiWuRankMsg& row, int idx, int sum, bool isXK_Score);
  // Shows the wins and losses, or else the reward.
  void Change(bool showsResults);

  Ref<Label> m_oNameL, m_oFT_L;  // place and name; power
  Ref<Label> m_oJJ_L, m_oJL_L;   // wins and losses; reward
  COMPONENT(BW_FT_Rank_One, m_oNameL, m_oFT_L, m_oJJ_L, m_oJL_L)
};

// The rank list of a contest, page by page.
class BW_Rank_UI_Ma : public TopWinTitleWin {
 public:
  // The open one; of a sect's members over the list of sects, the upper one.
  static Ref<BW_Rank_UI_Ma> GI() { return m_sBW_Rank_UI_Ma; }

  void Init(const WS_FreePK_GetBiWuRankRC& rc);
  void Flush(const WS_FreePK_GetBiWuRankRC& rc);
  // Whether the reply belongs into a window of its own, over this one.
  bool needsOwnWindow(const WS_FreePK_GetBiWuRankRC& rc) const;
  void Remove() override;

  // Turns to the tier with this name.
  void SetIdx(const Text& s);
  void Next(bool isN);
  // Turns to the page with the player's place.
  void TiaoZhuan();
  // Switches between results and rewards.
  void Change();

  Ref<Label> m_oShengChangL, m_oFT_L;  // headings of the last two columns
  Ref<Label> m_oNumL;                  // which contest it is
  Ref<Label> m_oChangeL, m_oChangeL2;  // captions of the switch
  Ref<Object> m_oChangJL1;             // the switch in the lists with a standing
  Ref<Object> m_oChangJL2;             // and in the sect war
  List<Ref<Object>> m_oTiers = New;    // tabs, named after their tiers
  Ref<Object> m_oHint;                 // stands in their place in a list without tiers
  Ref<Object> m_oTiaoZhuan, m_oNone;
  COMPONENT_OF(BW_Rank_UI_Ma, TopWinTitleWin, m_oShengChangL, m_oFT_L, m_oNumL, m_oChangeL,
               m_oChangeL2, m_oChangJL1, m_oChangJL2, m_oTiers, m_oHint, m_oTiaoZhuan, m_oNone)

 private:
  void flushHead(const Text& sectName);
  void FlushUI();
  void FlushBtn(const Text& s);
  bool showsResults() const { return type == "战果"; }

  static inline Ref<BW_Rank_UI_Ma> m_sBW_Rank_UI_Ma;
  Ref<BW_Rank_UI_Ma> below_;  // the list of sects under a list of members
  int m_oIdx = 0, zm_id = 0;  // what it shows
  int rank = -1, sum = 0, WinT = 0;
  Text type = "战果";  // or "奖励"
};

// Shows a page in the open window, or in a new one.
void ShowBW_RankWin(const WS_FreePK_GetBiWuRankRC& rc);

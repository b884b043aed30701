#pragma once
// The small windows of the contests: a contestant's fights, the debate's line-up and the queue.
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct BattleRecC;
struct WS_FreePK_BiWuPiPaiTimeRC;
struct WS_FreePK_GetBiWuZJ_RC;
struct WS_LD_PD_ListRC;

// One fight; a tap replays it.
class ZJ_FT_Rank_One : public Component {
 public:
  // The contestant `nick` is shown on the left, on whichever side he stood. `jj_idx` is the list.
  void setD(const BattleRecC& c, const Text& nick, int jj_idx);

  Ref<Label> m_oNameL, m_oJJ_L;  // the left and the right side
  Ref<Label> m_oResultL;
  COMPONENT(ZJ_FT_Rank_One, m_oNameL, m_oJJ_L, m_oResultL)
};

// The fights of one contestant.
class ZJ_Rank_UI_Ma : public TopWinTitleWin {
 public:
  NEWEST(ZJ_Rank_UI_Ma, m_sBW_Rank_UI_Ma)
  void Flush(const WS_FreePK_GetBiWuZJ_RC& rc);
  void Next(bool isN);
  int getID() const { return id; }
  COMPONENT_OF(ZJ_Rank_UI_Ma, TopWinTitleWin)

 private:
  int id = 0;
  Text nick;
};

// One debater; his button opens his panel.
class BW_LD_SettingOne : public Component {
 public:
  // `idx` counts from 1.
  void Init(const Text& name, bool isSet, int idx);

  Ref<Label> m_oNameL, m_oSettingL;
  Ref<BtnC> m_oC;
  COMPONENT(BW_LD_SettingOne, m_oNameL, m_oSettingL, m_oC)
};

// The persons whom the player sends to the debate.
class BW_LD_Setting : public TopWinTitleWin {
 public:
  NEWEST(BW_LD_Setting, m_oBW_LD_Setting)
  void Reset(const WS_LD_PD_ListRC& rc);
  COMPONENT_OF(BW_LD_Setting, TopWinTitleWin)
};

// Counts the seconds in the queue and polls the server, until the fight begins. Closing it sends
// nothing: the server drops whoever has stopped polling.
class BW_PiPei_UI_Ma : public TopWinTitleWin {
 public:
  NEWEST(BW_PiPei_UI_Ma, m_sBW_PiPei_UI_Ma)
  // `isInit` starts the clock.
  void Flush(const WS_FreePK_BiWuPiPaiTimeRC& rc, bool isInit);

  Ref<Label> m_oTimeL;
  COMPONENT_OF(BW_PiPei_UI_Ma, TopWinTitleWin, m_oTimeL)

 private:
  void TimeAgain();

  int time = 0;
};

// Each shows a reply in its open window, or in a new one.
void ShowZJ_RankWin(const WS_FreePK_GetBiWuZJ_RC& rc);
void ShowLD_Setting(const WS_LD_PD_ListRC& rc);
void ShowPiPeiWin(const WS_FreePK_BiWuPiPaiTimeRC& rc);

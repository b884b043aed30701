#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The window in which the player posts a duel appointment (约战), or withdraws his open one.
class TiaoZhanMa : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(TiaoZhanMa, m_sTiaoZhanMa)

  // `rank` is his place by power, 0 for none.
  void Init(int ft, int rank, int waitSeconds);
  // Shows for how many seconds his appointment is still open; 0 when he has none.
  void Flush(int t);
  // Both ask first.
  void StartClick();
  void QuXiaoClick();

  Ref<Label> m_oZhanLiL, m_oRankL, m_oLS_L;  // power, place, stones
  Ref<Label> m_oTimeL;                       // its parent is shown only while he waits
  Ref<BtnC> m_oStart, m_oRules;
  Ref<CheckBox> m_oLD;  // a debate
  int waitT = 0;
  COMPONENT_OF(TiaoZhanMa, TopWinBase, m_oZhanLiL, m_oRankL, m_oLS_L, m_oTimeL, m_oStart, m_oRules,
               m_oLD)

 private:
  void post();
  void withdraw();
  void showRules();
};

TiaoZhanMa* ShowYueZhanWin(int ft, int rank, int waitSeconds);

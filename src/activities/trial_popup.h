#pragma once
#include "interact/character_manage.h"
#include "ui/top_win_base.h"

struct FuBenOne_D;

// Opens the popup that describes a trial and offers what its mode allows. Nothing opens over
// another popup.
void ShowTrialPopup(const Ptr<FuBenOne_D>& trial, CW_TypeEnum mode);

// A window that lists trials. It lies among the popups, so that those of its rows open above it.
class TrialListWin : public TopWinTitleWin {
 public:
  void onStart() override;
  COMPONENT_OF(TrialListWin, TopWinTitleWin)
};

#pragma once
#include "craft/craft_win.h"

// The window in which pills are made (炼丹).
class LianDanUI : public CraftWin {
 public:
  void init();
  // Shows the recipes of a kind, and remembers it for the next time.
  void SetUIType(const Text& s);
  void SelDanFang(const Text& n);
  // Asks the server to make the chosen pill.
  void LianDan();
  COMPONENT_OF(LianDanUI, CraftWin)

 private:
  void FlushYaoUI();
  void initDF();
};

void ShowLianDan();

#pragma once
#include "craft/craft_win.h"

// The window in which refined equipment is strengthened (强化).
class LQ_QiangHuaMa : public CraftWin {
 public:
  // The bag must hold such a piece.
  void init();
  // Shows the pieces of a kind; the chosen one stays.
  void SetList(const Text& type);
  void Sel(const Text& n);
  // Asks the server to strengthen the chosen piece.
  void QH();

  Ref<Label> m_oNowGongXiao_L, m_oNextGongXiao_L, m_oQH_LX, m_oLV;  // the last two: kind, level
  COMPONENT_OF(LQ_QiangHuaMa, CraftWin, m_oNowGongXiao_L, m_oNextGongXiao_L, m_oQH_LX, m_oLV)

 private:
  void FlushUI();
  void initDF();
};

// Opens it, or says that there is nothing to strengthen.
void ShowQiangHua();

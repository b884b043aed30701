#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// A window with a title around one page, which other windows can take in as well.
class PageWin : public TopWinBase {
 public:
  Ref<Label> m_oTitleL;
  Ref<BtnC> m_oBack;
  void onCreate() override {
    m_oBack->setCB([this] { Remove(); });
  }
  COMPONENT_OF(PageWin, TopWinBase, m_oTitleL, m_oBack)
};

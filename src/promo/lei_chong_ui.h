#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct LeiChongDataOneD;

// The page of one Vip level.
class LeiChongUI_One : public Component {
 public:
  void SetD(const LeiChongDataOneD& row);
  Ref<Label> m_oL, m_oValueL;
  COMPONENT(LeiChongUI_One, m_oL, m_oValueL)
};

// The player's way to the next Vip level, and the privileges of all levels, a page for each.
class LeiChongUI : public TopWinBase {
 public:
  NEWEST(LeiChongUI, m_sLeiChongUI)
  // `total`: all the jade that he has ever got.
  void init(int total);
  // Slides to the page of a level; one that doesn't exist is ignored.
  void toPage(int page);

  Ptr<Template> m_oOne;
  Ref<Object> m_oSV_P;  // the pages' parent
  Ref<ScrollView> m_oSV;
  Ref<BtnC> m_oLeft, m_oRight, m_oHelpC;
  Ref<Label> m_oPreL, m_oAftL, m_oProgressL;  // his level, the next one, "total/needed"
  Ref<ProgressBar> m_oProgressBG;
  COMPONENT_OF(LeiChongUI, TopWinBase, m_oOne, m_oSV_P, m_oSV, m_oLeft, m_oRight, m_oHelpC, m_oPreL,
               m_oAftL, m_oProgressL, m_oProgressBG)

 private:
  // Returns the level.
  int showProgress(int total);
  void arriveAt(int page);
  void Help();

  int m_oNowPage = 0, m_u_max_page = 0;
};

LeiChongUI* ShowLeiChong(int total);

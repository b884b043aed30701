#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The gift centre: tabs, each with a panel that explains its gift and holds its controls.
class GiftMa : public TopWinBase {
 public:
  NEWEST(GiftMa, m_sGiftMa)
  // Whether a gift centre is open and shows the panel "天降".
  static bool isInAds();

  // A tab was tapped. That of the festival is selected only when its text has come.
  void ClickOne(Object* tab);
  // Selects a tab: shows its panel and names it in the title.
  void ClickOne2(Object* tab);
  void Close() { Remove(); }
  // Shows one of the tabs that the window always hides; for scripts.
  void revealTab(const Text& key);

  void onStart() override;

  // The tabs: review, sponsor, recommend, join the group, advice, video, sign-in, invitation, month
  // card, festival. Each is placed by its parent.
  Ref<Object> m_oHaoPing, m_oZanZhu, m_oTuiJian, m_oJiaQun, m_oGoneLue, m_oTianJiang, m_oQianDao,
      m_oTiYan, m_oYueKa, m_oJieRi;
  // Their panels; the text of each is its child "l".
  Ref<Object> m_oHaoPingL, m_oZanZhuL, m_oTuiJianL, m_oJiaQunL, m_oGongLueL, m_oTianJiangL,
      m_oQianDaoL, m_oTiYanL, m_oYuekaL, m_oJieRiL;
  Ref<Object> m_oTitle;
  Ref<BtnC> m_oYueKaC, m_oJieRiC, m_oDHM_C;  // the two claims; the redeem code
  COMPONENT_OF(GiftMa, TopWinBase, m_oHaoPing, m_oZanZhu, m_oTuiJian, m_oJiaQun, m_oGoneLue,
               m_oTianJiang, m_oQianDao, m_oTiYan, m_oYueKa, m_oJieRi, m_oHaoPingL, m_oZanZhuL,
               m_oTuiJianL, m_oJiaQunL, m_oGongLueL, m_oTianJiangL, m_oQianDaoL, m_oTiYanL,
               m_oYuekaL, m_oJieRiL, m_oTitle, m_oYueKaC, m_oJieRiC, m_oDHM_C)

 private:
  void chooseTabs();
  void placeTabs();
  void fillPanels();
  void showGroupNumber(const Text& number);
  void askFestival(bool isPre);
  static void ShowYQM_Win();

  Dic<Text, Ref<Object>> dicGo, dicExplainGo;  // tabs and panels by key, in the order of layout
  Text groupText_;                             // of the panel "加群", with {0} for the number
};

// On each tab.
class GiftOneClick : public Component {
 public:
  void onClick() override;
  COMPONENT(GiftOneClick)
};

class GiftClose : public Component {
 public:
  void onCreate() override;
  void onClick() override;
  COMPONENT(GiftClose)
};

GiftMa* ShowGiftWin();

#pragma once
// The windows that show where to pay, outside the game. Their pictures are deployment files:
// assets/images/pay_alipay.png and pay_wechat.png. Without them the windows say that the game takes
// no money, and no button leads to the sponsor window.
#include "ui/top_win_base.h"

// What both windows have.
class PaymentWin : public TopWinBase {
 public:
  // 0 shows the Alipay picture, any other kind that of WeChat.
  void ClickType(int kind);

  Ref<Object> m_oWeiXin, m_oZhiFuBao;
  Ref<Object> m_oPictures,
      m_oNoPayments;  // the pictures with their buttons; the text in their place
  Ref<Label> m_oID;
  void onStart() override;
  COMPONENT_OF(PaymentWin, TopWinBase, m_oWeiXin, m_oZhiFuBao, m_oPictures, m_oNoPayments, m_oID)
};

// For sponsors (赞助).
class ZanZhuWin : public PaymentWin {
 public:
  NEWEST(ZanZhuWin, m_sZanZhuWin)
  void onStart() override;
  COMPONENT_OF(ZanZhuWin, PaymentWin)
};

// For buying jade (充值).
class ChongZhiWin : public PaymentWin {
 public:
  NEWEST(ChongZhiWin, m_sChongZhiWin)
  COMPONENT_OF(ChongZhiWin, PaymentWin)
};

// Choose the picture of their window.
class ZanZhuTypeClick : public Component {
 public:
  int uType = 0;
  void onClick() override { object()->above<PaymentWin>()->ClickType(uType); }
  COMPONENT(ZanZhuTypeClick, uType)
};
class ChongZhiTypeClick : public ZanZhuTypeClick {
  COMPONENT_OF(ChongZhiTypeClick, ZanZhuTypeClick)
};

// Closes its window.
class ZanZhuCancel : public Component {
 public:
  void onClick() override { object()->above<PaymentWin>()->Remove(); }
  COMPONENT(ZanZhuCancel)
};

// Open the sponsor window: from the gift centre, and from the end of a chapter.
class ZanZhu : public Component {
 public:
  void onCreate() override;
  void onClick() override;
  COMPONENT(ZanZhu)
};
class GameEndZanZhu : public ZanZhu {
  COMPONENT_OF(GameEndZanZhu, ZanZhu)
};

ZanZhuWin* ShowZanZhu();
ChongZhiWin* ShowChongZhiWin();

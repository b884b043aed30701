#pragma once
#include "net/protocol/auction_messages.h"
#include "trade/auction/lot_views.h"
#include "ui/top_win_base.h"

// One lot with the history of its bids. Here the player bids on it and watches it.
class PM_UI_Detail_Ma : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(PM_UI_Detail_Ma, m_sPM_UI_Detail_Ma)

  // The reply's lot must have passed `auctionRules::describe`.
  void Init(const WS_FreePM_GID_BuyOneRC& rc);
  void FlushUI(const WS_FreePM_GID_BuyOneRC& rc);
  int getPM_ID() const { return lot_->pm_id; }
  // Shows whether he watches the lot, and tells an open watch list.
  void SetGZ(bool _isGZ);

  Ref<BtnC> bidButton, m_GZ;
  Ref<PM_OneGidDetail> m_oOneGid;
  Ref<Label> m_LS, m_oPrice, m_oOwner, m_oTime;
  Ref<Label> m_oJieDuanL;  // the stage
  Ref<Label> m_NaiJiu;     // durability, or the number of pieces
  Ref<TextInput> m_oInputL;
  Ref<TextList> m_oListText;
  COMPONENT_OF(PM_UI_Detail_Ma, TopWinBase, bidButton, m_GZ, m_oOneGid, m_LS, m_oPrice, m_oOwner,
               m_oTime, m_oJieDuanL, m_NaiJiu, m_oInputL, m_oListText)

 private:
  void showHistory(const WS_FreePM_GID_BuyOneRC& rc);
  // The opening (`isInit`) or a bid.
  void AddOne(int t, const Text& name, int num, bool isInit);
  // Ask before bidding, and before watching or unwatching.
  void JP();
  void GZ();

  Ptr<PaiMaiMsgC> lot_;
  bool isGZ = true;
  bool isGoumaiJieDuan = false;  // the buying stage of an instant trade
};

// The window `from` hides meanwhile.
void ShowPM_Detail(const WS_FreePM_GID_BuyOneRC& rc, Object* from);

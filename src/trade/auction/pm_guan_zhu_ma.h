#pragma once
#include "net/protocol/auction_messages.h"
#include "trade/auction/lot_views.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

// The lots that the player watches (关注): the server's last list, less those that he has unwatched
// since.
class PM_GuanZhuMa : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(PM_GuanZhuMa, m_sPM_GuanZhuMa)

  void Init(const WS_FreePM_GuanZhuListRC& rc);
  // The detail window reports whether a lot is watched.
  void GZ(int pm_id, bool gz);

  Ref<BtnC> m_oQX;  // drops the ended lots
  Ref<PM_OneGidDetail> m_oP;
  Ref<Object> m_oLieBiaoP;  // the list with its headings
  Ref<Object> m_oEmpty;     // shown in its place
  Ref<RowList> m_oSV;
  Ref<Label> m_oLS_N, m_oGZ_L;  // his stones; how many more he may watch
  COMPONENT_OF(PM_GuanZhuMa, TopWinBase, m_oQX, m_oP, m_oLieBiaoP, m_oEmpty, m_oSV, m_oLS_N,
               m_oGZ_L)

 private:
  void Flush(const WS_FreePM_GuanZhuListRC& rc);
  void showRows();
  void QX();
  void QX_OK();

  List<Ptr<PaiMaiMsgC>> lots_;
  List<Text> sellers_;
  List<int> unGZ_List = New;
};

void ShowPM_GuanZhu(const WS_FreePM_GuanZhuListRC& rc);

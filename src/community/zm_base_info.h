#pragma once
#include "community/rank_requests.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_ZM_AllPD_One;
struct WS_ZM_AllPD_RC;
struct ZM_BaseInfoRC;
struct ZM_PD_BaseC;

// A players' sect in three tabs: its posts, its figures, and all its members by pages. The rows of
// `TopWinTitleWin` are the members.
class ZM_BaseInfo : public TopWinTitleWin {
 public:
  NEWEST(ZM_BaseInfo, m_sZZ_BaseInfo)

  void init(const ZM_BaseInfoRC& rc, int min_ft);
  // Shows the tab whose button has this tag.
  void Sel(const Text& tag);
  void NextPage(bool isNext);
  // Returns from the members to the posts.
  void PD_Back();
  // Takes an expelled member off the page, his post and the count.
  void SubOneID(int id);

  Ref<Object> m_oHX_Go, m_oBaseGo, m_oAllPD_Go;  // the tabs: posts, figures, members
  Ref<Object> m_oDownGo;                         // the bar of their buttons
  List<Ref<BtnC>> m_oTabs = New;
  // The figures; each shows its object's name as its caption.
  Ref<Label> m_oZZ_NameL, m_oID, m_oLS, m_oLQ, m_oSumPD, m_oLV, m_oWuDao, m_oFaZhanDuL;
  Ref<Label> m_oMin_FT_L;
  Ref<Label> m_oFT_L;  // the heading of the members' power
  Ref<Object> m_oPosts;
  Ptr<Template> m_oPostOne;
  COMPONENT_OF(ZM_BaseInfo, TopWinTitleWin, m_oHX_Go, m_oBaseGo, m_oAllPD_Go, m_oDownGo, m_oTabs,
               m_oZZ_NameL, m_oID, m_oLS, m_oLQ, m_oSumPD, m_oLV, m_oWuDao, m_oFaZhanDuL,
               m_oMin_FT_L, m_oFT_L, m_oPosts, m_oPostOne)

 private:
  // The posts and how many members there are.
  void showPeople();
  void askForPage(int page);
  void FlushAllPD();

  Ptr<ZM_BaseInfoRC> sect_;
  Ptr<WS_ZM_AllPD_RC> m_oAllRC;
};

// A post and its holder.
class ZM_BI_One : public Component {
 public:
  void setD(const ZM_PD_BaseC& slot);
  Ref<Label> m_oName, m_oFT, m_oDW;
  Ref<F_FT_Rank_OneC> oneC;  // shows his card
  COMPONENT(ZM_BI_One, m_oName, m_oFT, m_oDW, oneC)
};

// A member. The leader also sees when he was last here, and may expel him.
class ZM_PD_One : public Component {
 public:
  void setD(const WS_ZM_AllPD_One& member, bool isZongZhu);
  Ref<Label> m_oName, m_oFT, m_oGX;
  Ref<F_FT_Rank_OneC> oneC;
  Ref<BtnC> m_oZhuChu;
  COMPONENT(ZM_PD_One, m_oName, m_oFT, m_oGX, oneC, m_oZhuChu)
};

ZM_BaseInfo* ShowZongMen(const ZM_BaseInfoRC& rc, int min_ft);

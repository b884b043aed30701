#pragma once
#include "trade/auction/lot_views.h"
#include "trade/auction/pm_find_d.h"
#include "trade/count_badges.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

// A category of the browse window; its object's name says which one.
class PM_BuyTypeC : public Component {
 public:
  const Text& Type() const { return object()->name; }
  void onClick() override;

  Ref<NumQuanOne> nq;
  COMPONENT(PM_BuyTypeC, nq)
};

// The auction's main window. It shows one of three things: the lots of a category, paged here; the
// lots of one name, paged by the server; or the search.
class PM_UI_BuyMa : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(PM_UI_BuyMa, m_sPM_UI_BuyMa)

  void Init(const WS_FreePM_BaseTypeRC& rc);
  // Shows the counts; after a search it also asks for the first category that has lots.
  void FlushBase(const WS_FreePM_BaseTypeRC& rc, bool isFlush4FindD);
  // Marks the chosen category; an empty one marks none.
  void PM_GID_Type(const Text& type);
  // Show a category's lots, and a page of one name's.
  void PM_GID_Type(const WS_FreePM_GID_TypeRC& rc);
  void WS_FreePM_GID_Name(const WS_FreePM_GID_NameRC& rc);

  // For the search rows: the first row's key has changed; the name can be typed.
  void ChooseFind1(const Text& type);
  void ShowGoodNameInput(bool b);
  // The last search that found something, which holds for every category; none before the first.
  const Ptr<WS_FreePM_GID_Type4Find>& getFindD() const { return m_oFindD; }
  void setFindD(const Ptr<WS_FreePM_GID_Type4Find>& findD) { m_oFindD = findD; }

  Ref<BtnC> m_oPrevious, m_oNext;
  Ref<BtnC> m_oCustomize, m_oCustomizeCheck;  // opens the search; runs it
  List<Ref<PM_BuyTypeC>> tabs = New;
  Ref<Object> m_oGoodListP, m_oCustomizeP;  // the list; the search
  Ref<Object> m_oFanYeGo, m_oMoneyGo;       // paging; price bounds
  Ref<PM_OneGidDetail> card;
  Ref<Label> m_oPageNum, m_oLS_Num, m_oNoHaveL;
  Ref<Label> m_oXiaoGuoL;               // heading of the third column
  Ref<CheckBox> m_oCheck, m_oJS_Check;  // only set pieces; only instant trades
  Ref<TextInput> m_MinL, m_MaxL, m_oGoodsName;
  Ref<RowList> m_oSV;
  Ref<PM_UI_BuyMa_FindOne> m_oPM_Ui_FindOne1, m_oPM_Ui_FindOne2;
  COMPONENT_OF(PM_UI_BuyMa, TopWinBase, m_oPrevious, m_oNext, m_oCustomize, m_oCustomizeCheck, tabs,
               m_oGoodListP, m_oCustomizeP, m_oFanYeGo, m_oMoneyGo, card, m_oPageNum, m_oLS_Num,
               m_oNoHaveL, m_oXiaoGuoL, m_oCheck, m_oJS_Check, m_MinL, m_MaxL, m_oGoodsName, m_oSV,
               m_oPM_Ui_FindOne1, m_oPM_Ui_FindOne2)

 private:
  // Keeps the lots that can be described, the dearest first, and shows them.
  void showList(const List<Ptr<PaiMaiMsgC>>& list, int page);
  void showPage(int page);
  void NextPage(bool isAft);
  int lastPage() const;  // of a category, whose lots are all here
  void ClickName4WS(const Text& n);
  void askForNamePage(int page);
  void filterChanged();

  void Customize();
  void ShowCustomize(bool b);
  // Looks the typed name up; `isInput` when the player has submitted it.
  void GoodsNameInputEnd2(bool isInput);
  void CustomizeBack_Check();

  List<Ptr<PaiMaiMsgC>> lots_ = New;
  bool bIsInit = true;  // a category's list, not a name's
  int nowPage = 1;
  int min = 0, max = 0;
  Text m_oNowN;
  PM_FindD m_oPM_FindD;
  Ptr<WS_FreePM_GID_Type4Find> m_oFindD;
};

void ShowJingPai(const WS_FreePM_BaseTypeRC& rc);

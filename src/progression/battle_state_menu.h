#pragma once
#include "progression/battle_state_elements.h"
#include "progression/battle_state_points.h"
#include "progression/person_figures.h"
#include "progression/tf_one.h"
#include "trade/bag_l_click.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

class M_PData;

// The panel of one person of the player's side: what he is worth in a fight, what he wears, his
// talents and his arts. Its pages are named "切换基础", "切换功法", "切换加点", "战斗属性" and
// "查看五行".
class BattleStateMenu : public TopWinBase {
 public:
  // The open panel, or none; there is never a second one.
  NEWEST(BattleStateMenu, m_sBattleStateMenu)

  // Fills it for a person. `type` "论道" is for the persons of a debate.
  void Init(const Ptr<M_PData>& pd, const Text& type);
  // Who is shown: a trial copy while points are pending. Changes belong on `getOwnPD`.
  const Ptr<M_PData>& getPD() const { return m_oPD; }
  const Ptr<M_PData>& getOwnPD() const { return m_oPD_O ? m_oPD_O : m_oPD; }
  bool isDebate() const { return m_sStateType == "论道"; }
  const Text& getStateType() const { return m_sStateType; }
  // Shows everything as it is now. Whoever changes the person calls it.
  void Flush();
  // Shows a page, and remembers it with `isSet`; an empty name shows the present one again.
  void FlushType(const Text& toS, bool isSet);
  // Goes on to the next page of the round.
  void ChangeGF();
  Text getNextGF() const;
  // Shows one kind of the player's goods.
  void ChangeBag(const Text& s);
  bool isType(const Text& g_type) const;
  // Explains what is worn in a place, or the art that a label names.
  void ClickZB(const Text& type, const Label& l, const Text& textL);
  // Shows the talents, or the values again.
  void TF();
  void initTF();
  // Closes it; in a debate only when the person is ready, or the player insists.
  void Back() override;

  // The filters of the list of arts.
  void FlushWG();
  int getWG_JJ() const;   // the realm, or −1 for all
  Text getGF_DJ() const;  // the grade, "所有" for all

  // Fill the labels of any sheet about a person. The six are: body attack, body defence, spell
  // attack, spell defence, speed, combat power.
  static void FlushBattleLabel4All(const List<Ref<Label>>& six, const Ptr<M_PData>& pd);
  static void FlushZB_Label(const Dic<Text, Ref<Label>>& labels, const Ptr<M_PData>& pd);
  static void flushZB(const Text& slot, Label& label, const Ptr<M_PData>& pd);

  Ref<Label> m_oNameL, m_oQieGF_L;
  Ref<Sprite> m_oSeal;
  Ref<PersonTrack> m_oBody, m_oSpirit;
  Ref<ProgressBar> m_oHp, m_oMp;  // each with its text in the child "V"
  Ref<Label> m_oFT_L, m_oWuAtkL, m_oWuDefL, m_oMoAtkL, m_oMoDefL, m_oSpeedL;
  Ref<Label> m_oWuQiL, m_oKaiJiaL, m_oXieZiL, m_oTouKuiL, m_oShiPinL, m_oLinWuL;
  Ref<Label> m_oWuJiL, m_oFaShuL, m_oNG1_L, m_oNG2_L;
  Ref<Label> m_oHP_Per_Add, m_oMP_Per_Add, m_oWuBaoRate, m_oFaBaoRate, m_oWuBaoSH, m_oFaBaoSH,
      m_oBodyDG, m_oShenShi_GJ, m_oShenShi_FY, m_oBodyLianJiRate, m_oMoFaLianJiRate,
      m_oWuJiThoughRate, m_oBodyChuanRate, m_oMoFaChuanRate;
  Ref<Object> m_oFT_P, m_oDownGo, m_oBattleGo, m_oGF_P;  // what the pages consist of
  Ref<BattleStatePoints> m_oJiaDianGo;
  Ref<BattleStateElements> m_oWH_Go;
  Ref<Object> m_oBattleBaseP, m_oTF_P;  // the values, and the talents in their place
  Ref<RowList> m_oSV;                   // the player's goods …
  Ref<Object> m_oNoGoods;               // … or that there are none
  Ref<BtnC> m_oBaseC, m_BF_C, m_oEquipC, m_oBattleC, m_oWuHangC, m_oTF_C, m_oGF_AI;
  Ref<DropDown> m_oDJ_PopList, m_oJJ_PopList;
  List<Ref<BtnC>> m_listBagType = New;  // the kinds of goods; each object is named after its kind
  List<Ref<TF_One>> ListTF_Go = New;

  Ptr<M_PData> m_oPD;
  Ptr<M_PData> m_oPD_O;  // the person himself, while `m_oPD` is a copy to try things on
  Text m_sGF_Type = "切换基础", m_sNowType = "武器", m_sStateType = "";
  List<Text> m_oGF_List = New, list_jj = New;
  Dic<Text, Ref<BtnC>> dicBtnC = New;                // page → its tab
  Dic<Text, List<Ref<Object>>> dicTypeListGo = New;  // page → what it shows

  COMPONENT_OF(BattleStateMenu, TopWinBase, m_oNameL, m_oQieGF_L, m_oSeal, m_oBody, m_oSpirit,
               m_oHp, m_oMp, m_oFT_L, m_oWuAtkL, m_oWuDefL, m_oMoAtkL, m_oMoDefL, m_oSpeedL,
               m_oWuQiL, m_oKaiJiaL, m_oXieZiL, m_oTouKuiL, m_oShiPinL, m_oLinWuL, m_oWuJiL,
               m_oFaShuL, m_oNG1_L, m_oNG2_L, m_oHP_Per_Add, m_oMP_Per_Add, m_oWuBaoRate,
               m_oFaBaoRate, m_oWuBaoSH, m_oFaBaoSH, m_oBodyDG, m_oShenShi_GJ, m_oShenShi_FY,
               m_oBodyLianJiRate, m_oMoFaLianJiRate, m_oWuJiThoughRate, m_oBodyChuanRate,
               m_oMoFaChuanRate, m_oFT_P, m_oDownGo, m_oBattleGo, m_oGF_P, m_oBattleBaseP, m_oTF_P,
               m_oSV, m_oNoGoods, m_oBaseC, m_BF_C, m_oEquipC, m_oBattleC, m_oWuHangC, m_oTF_C,
               m_oDJ_PopList, m_oJJ_PopList, m_listBagType, ListTF_Go, m_oJiaDianGo, m_oWH_Go,
               m_oGF_AI)

 private:
  void initButtons();
  void initPages();
  void initFilters();
  // Looks the person up anew, and makes the trial copy with the pending points.
  void renewPerson();
  void close();
  void FlushGF();
  void FlushBattleLabel();
  void FlushBag();
  void showWorn(Sprite& tile, const Text& slot) const;
  Dic<Text, Ref<Label>> equipmentLabels() const;
};

// Opens the panel for a person (none: the player), unless it is open already.
BattleStateMenu* ShowPD_FT_Win(Object* from, const Ptr<M_PData>& pd, const Text& type = "");

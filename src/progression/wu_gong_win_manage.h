#pragma once
#include "ui/btn_c.h"
#include "ui/widgets/row_list.h"

class M_PData;
class WuGongTypeClick;

// The player's martial arts, kind by kind, and which of them he takes into a fight. It is the page
// "技能" of the status panel.
class WuGongWinManage : public Component {
 public:
  // The open page, or none.
  NEWEST(WuGongWinManage, m_sWuGongWinManage)
  const Text& getNowType() const { return m_sNowType; }
  // Lists the arts of a kind: "武技", "法术", "内功" or "心法".
  void SelClick(const Text& kind);

  Ref<RowList> m_oP;
  Ref<Object> m_oEmpty;
  Ref<Label> m_oFightL;  // the arts for the next fight …
  Ref<BtnC> m_oFightC;   // … and the way to the panel where they are chosen
  List<Ref<WuGongTypeClick>> m_listWG_Type_Click = New;
  Text m_sNowType = "武技";
  void onCreate() override;
  void onEnable() override { SelClick(m_sNowType); }
  COMPONENT(WuGongWinManage, m_oP, m_oEmpty, m_oFightL, m_oFightC, m_listWG_Type_Click)

 private:
  void showFightArts(const M_PData& player);
};

// A tab for a kind of arts; its object is named after the kind.
class WuGongTypeClick : public Component {
 public:
  bool isB = false;  // stands on a person's panel
  void onClick() override;
  COMPONENT(WuGongTypeClick, isB)
};

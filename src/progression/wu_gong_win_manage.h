#pragma once
#include "engine/controls.h"
#include "ui/widgets/row_list.h"

class WuGongTypeClick;

// The player's martial arts, kind by kind. It is a page: other windows take it in
// (assets/scenes/arts_page.xml), and `showWindow("ShowArts")` opens it alone.
class WuGongWinManage : public Component {
 public:
  // The open page, or none.
  static Ref<WuGongWinManage> GI() { return m_sWuGongWinManage; }
  static inline Ref<WuGongWinManage> m_sWuGongWinManage;
  const Text& getNowType() const { return m_sNowType; }
  // Lists the arts of a kind: "武技", "法术", "内功" or "心法".
  void SelClick(const Text& kind);

  Ref<RowList> m_oP;
  Ref<Object> m_oEmpty;
  List<Ref<WuGongTypeClick>> m_listWG_Type_Click = New;
  Text m_sNowType = "武技";
  void onCreate() override { m_sWuGongWinManage = this; }
  void onEnable() override { SelClick(m_sNowType); }
  COMPONENT(WuGongWinManage, m_oP, m_oEmpty, m_listWG_Type_Click)
};

// A tab for a kind of arts; its object is named after the kind.
class WuGongTypeClick : public Component {
 public:
  bool isB = false;  // stands on a person's panel
  void onClick() override;
  COMPONENT(WuGongTypeClick, isB)
};

#pragma once
#include "engine/controls.h"
#include "progression/wu_gong_win_manage.h"

class B_S_WG_Change;
class M_PData;
struct PDWuGongData;

// The arts on a person's panel: what he knows, kind by kind, and what he takes into a fight. With a
// place chosen above, a touched art goes into it.
class BattleStateMenuWG : public Component {
 public:
  // The one of the open panel, or none.
  NEWEST(BattleStateMenuWG, m_sBattleStateMenuWG)

  void init();
  const Text& getNowType() const { return m_sNowType; }
  // Lists the arts of a kind that pass the panel's filters: those in use first, then by realm.
  void SelClick(const Text& s);
  // Shows which art is in which place.
  void FlushSetWG();
  // Chooses a place, or leaves it when it was chosen.
  void SelWG(B_S_WG_Change* wg);
  bool isSelWG() const { return bool(m_oSelWG); }
  // Whether an art can go into such a place, and whether it is in the chosen one.
  static bool canTake(const Text& s);
  bool isIn(const PDWuGongData& art) const;
  // Puts an art into the chosen place, or in the story takes it out when it is there.
  void isChangeWG(const Text& s);
  // Puts a person's art into the place `idx`, as it is numbered on the wire.
  static void ChangeWG_Fun(M_PData& pd, const Text& s, int idx);
  // Saves a companion's arts, and refreshes the panel at the kind of the art `s`.
  void finishChange(const Text& s);

  Ref<RowList> m_oP;
  Ref<Object> m_oEmpty;
  List<Ref<WuGongTypeClick>> m_listWG_Type_Click = New;
  List<Ref<B_S_WG_Change>> m_oListWG_Set = New;
  Text m_sNowType = "武技";
  Ref<B_S_WG_Change> m_oSelWG;
  COMPONENT(BattleStateMenuWG, m_oP, m_oEmpty, m_listWG_Type_Click, m_oListWG_Set)
};

// A place for an art; its object is named "技能1", "技能2" …
class B_S_WG_Change : public Component {
 public:
  int getIdx() const;
  void SetL(const Text& s) { m_oL->setText(s); }
  void onClick() override;
  Ref<Label> m_oL;
  bool isPG = false;  // the place of the basic attack
  COMPONENT(B_S_WG_Change, m_oL, isPG)
};

#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// A skill, or a kind of arts, in the list of a `SectSkillWin`.
class ZM_WuDaoOne : public Component {
 public:
  // A name of the catalogue shows its colour and element, and explains itself on a tap.
  void setD(const Text& name, const Text& progress, const Text& lv);
  // What the select button selects, where that isn't the name.
  void SetBtnD(const Text& name) { m_oSelect->setD(name); }
  // Marks the skill that the sect studies: it can be cancelled, and not selected.
  void ShowYX(bool isStudied);

  Ref<Label> m_oName, m_oPropress, m_oLV;
  Ref<BtnC> m_oSelect, m_oCancel;
  COMPONENT(ZM_WuDaoOne, m_oName, m_oPropress, m_oLV, m_oSelect, m_oCancel)
};

// What the windows in which a sect teaches have in common. There are three views: a tab's list, the
// arts of one kind under their filters, and the panel of one skill. The layout is
// progression/sect_skills, whose buttons act on the open window by their tags.
class SectSkillWin : public TopWinTitleWin {
 public:
  // Shows a tab or a kind of arts. `grade` is "人阶", "地阶", "天阶", "所有" or none. False when
  // the window has refused the list and stays as it is.
  bool Sel(const Text& type, const Text& grade = {});
  // Opens a kind of arts, or the panel of a skill.
  void SelSkill(const Text& name);
  // The button of the skill's panel.
  virtual void YanXi() = 0;
  // The ways back: from the skill's panel, from a kind of arts, and one step from anywhere.
  void YanXiBack() { Sel(m_sSelType, m_oDengJieName); }
  void BattleBack() { Sel("战斗"); }
  void Back() override;

  Ref<Object> m_oDownGo;  // the bar of the tabs
  List<Ref<BtnC>> m_oTabs = New;
  Ref<Object> m_oFilterGo;
  List<Ref<BtnC>> listGF_Btn = New;  // named after their grades; "所有" is the last
  Ref<DropDown> m_oDJ_PopList, m_oJJ_PopList;
  Ref<Label> m_oNameHead, m_oPropressHead, m_oLVHead;
  Ref<Object> m_oSkillGo, m_oCostGo;
  Ref<Label> m_oSkillL, m_oJJ_L, m_oExplainL, m_oHardL, m_oSP_L;  // "SP": the fragments
  Ref<Label> m_oCostLS, m_oCostGX, m_oRateL;
  Ref<Label> m_oNeedFriendL, m_oNeedSW_L;  // what an old sect asks; "SW": reputation
  Ref<Object> m_oYanXiBtn;
  FIELDS_OF(SectSkillWin, TopWinTitleWin, m_oDownGo, m_oTabs, m_oFilterGo, listGF_Btn,
            m_oDJ_PopList, m_oJJ_PopList, m_oNameHead, m_oPropressHead, m_oLVHead, m_oSkillGo,
            m_oCostGo, m_oSkillL, m_oJJ_L, m_oExplainL, m_oHardL, m_oSP_L, m_oCostLS, m_oCostGX,
            m_oRateL, m_oNeedFriendL, m_oNeedSW_L, m_oYanXiBtn)

 protected:
  // Wires the buttons, and offers these major realms in the filter.
  void setUp(int lowestRealm, int highestRealm);
  // The major realm that the filter shows; −1 for all.
  int chosenRealm() const { return realms_.get(m_oJJ_PopList->value()); }
  // May refuse a list, and tell the player why.
  virtual bool canList(const Text& /*type*/, const Text& /*grade*/) { return true; }
  // Makes the rows of `m_sSelType` that pass `m_oDengJieName` and `m_uSelIdx`.
  virtual void fillRows() = 0;
  // Fills the panel for `m_sYanXi`.
  virtual void fillSkill() = 0;

  Text m_sSelType;      // the list shown
  Text m_oDengJieName;  // its grade filter
  int m_uSelIdx = -1;   // its realm filter; −1 for all
  Text m_sYanXi;        // the skill selected

 private:
  void applyFilters();
  Dic<Text, int> realms_ = New;   // the entries of the realm filter
  Text gradeEntry_, realmEntry_;  // the entries in force
};

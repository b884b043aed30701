#pragma once
#include "base/listeners.h"
#include "data/person_records.h"
#include "engine/template.h"
#include "progression/battle_l_click.h"
#include "ui/btn_c.h"

class DuiWuPDClick;

// Opens and closes the status panel, which lies over the map below the top bar.
class CStateManage : public Component {
 public:
  // None before the main screen has started.
  static Ref<CStateManage> GI() { return m_sCStateManage; }
  static inline Ref<CStateManage> m_sCStateManage;

  // Opens the panel, or closes the open one. Refuses with a toast in the void between the worlds.
  void Show();
  // Opens it at one of its pages; closes it when it shows that page already.
  void ShowPage(const Text& tab);
  void Remove();
  void end();
  // Signals for screens that hide while the panel is open.
  static inline Listeners<> opened, closed;

  Ptr<Template> m_oStateGo;
  Ref<Object> m_oP;
  Ref<Label> m_oTopStateL;
  Ref<Object> m_oStateGoC;  // the open panel

  void onStart() override;
  COMPONENT(CStateManage, m_oStateGo, m_oP, m_oTopStateL)
};

// The status panel: the player's name, his party, and pages under tabs: "状态", "背包", "技能" and
// "设置". A page's parent is named after its tab.
class StateMenuManage : public Component {
 public:
  static Ref<StateMenuManage> GI() { return m_sStateMenuManage; }
  static inline Ref<StateMenuManage> m_sStateMenuManage;

  // Shows the page of a tab, and remembers it.
  void OnMyClick(const Text& tab);
  const Text& getNowTab() const { return tab_; }
  // The tab's label of that name; none when there is none.
  Object* getListL(const Text& name) const;

  void initDW();
  void flushName();
  // Lists the player and his companions anew.
  void FlushDW();
  // Each shows a panel in place of the first page, and brings that back.
  void ShowDuiWuP() { replaceFirst(m_oDuiWuP, true); }
  void DuiWuClickBack() { replaceFirst(m_oDuiWuP, false); }
  void ShowBattleP() { replaceFirst(m_oBattleP, true); }
  void BattleClickBack() { replaceFirst(m_oBattleP, false); }

  // Lets the player of the online world wear another of his titles.
  void ChangeCH_CB();
  void SWD_ClickCB(const Text& n, Label* label);
  void SWD_CB(const Text& d);
  void OtherSkillCB();

  List<Ref<Object>> ListMenuGo = New;
  List<Ref<Label>> ListMenuL = New;  // the tabs, in the same order
  Ref<Object> m_oDuiWuP, m_oBattleP, m_oBagXL_Go;
  List<Ref<Object>> m_oZT_P = New;  // hold the party's rows: on the status page and on its own
  Ref<BtnC> m_oOtherSkills, m_oChangeCH;
  Ptr<Template> m_oDuiWuPDClick;
  Ref<Sprite> m_oTouXiangSp;
  Ref<Label> m_oName;
  List<Ref<DuiWuPDClick>> listDWPDClick = New;
  Text firstTab;  // asked for by whoever opened the panel

  void onStart() override;
  COMPONENT(StateMenuManage, ListMenuGo, ListMenuL, m_oDuiWuP, m_oBattleP, m_oZT_P, m_oBagXL_Go,
            m_oOtherSkills, m_oChangeCH, m_oDuiWuPDClick, m_oTouXiangSp, m_oName)

 private:
  void replaceFirst(const Ref<Object>& panel, bool on);
  Text tab_;
};

// A tab of the panel: its object is named after the page, with an "L" behind.
class StateTab : public Component {
 public:
  void onClick() override;
  COMPONENT(StateTab)
};

// Opens the panel at a page, from the menu of the main screen.
class OpensStatePage : public Component {
 public:
  Text page;
  void onClick() override;
  COMPONENT(OpensStatePage, page)
};

// The page "状态": the player's values. Each caption has its value in the child "V".
class StateMenu : public Component {
 public:
  static Ref<StateMenu> GI() { return m_sStateMenu; }
  static inline Ref<StateMenu> m_sStateMenu;
  void FlushUI();

  Ref<Label> m_oHp, m_oMp, m_oLianTi, m_oXiuZhen, m_oTongQian, m_oXingDongLi, m_oEMingL, m_oB_ZZ_L,
      m_oX_ZZ_L, m_oXinJingL, m_oMeiLiL, m_oLianDanL, m_oLianQiL;
  int hpW = 0, mpW = 0;

  void onStart() override;
  COMPONENT(StateMenu, m_oHp, m_oMp, m_oLianTi, m_oXiuZhen, m_oTongQian, m_oXingDongLi, m_oEMingL,
            m_oB_ZZ_L, m_oX_ZZ_L, m_oXinJingL, m_oMeiLiL, m_oLianDanL, m_oLianQiL)
};

// Closes the panel: its ground and its cross.
class StateBGClick : public Component {
 public:
  void onCreate() override;
  void onClick() override;
  COMPONENT(StateBGClick)
};

// Open the party's page, and go back from it.
class DuiWuClick : public Component {
 public:
  void onClick() override { object()->above<StateMenuManage>()->ShowDuiWuP(); }
  COMPONENT(DuiWuClick)
};
class DuiWuBack : public Component {
 public:
  void onClick() override { object()->above<StateMenuManage>()->DuiWuClickBack(); }
  COMPONENT(DuiWuBack)
};

// The party's button for a match, which only says that there is none yet.
class DuiZhanC : public Component {
 public:
  void onClick() override;
  COMPONENT(DuiZhanC)
};

// One person of the party. A tap deals with him; the button beside his name
// shows how he fights.
class DuiWuPDClick : public Component {
 public:
  void setNameAndJingJie(const Text& name, std::function<Text()> realm);
  Ref<Label> m_oNameL, m_oJingJieL;
  Ref<Sprite> seal;
  Ref<BattleLClick> b_c;
  void onClick() override;
  COMPONENT(DuiWuPDClick, m_oNameL, m_oJingJieL, seal, b_c)
};

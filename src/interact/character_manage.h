#pragma once
#include "base/any.h"
#include "engine/template.h"
#include "interact/rules/character_one_d.h"
#include "interact/rules/character_registry.h"
#include "interact/rules/manage_character_action.h"

// What the popup is about; it decides with which step it begins.
ENUM(CW_TypeEnum, Default, 仅返回, 队友, 仅遣散, 驻守, 攻陷, 改名, 隐居, 副本, 拿灵石, 挑战,
     战斗信息, 探寻灵石, free_队友, free_me_队友, free_赠送物品, 种植, 宗门创建, 宗门加入, 捐献,
     比武, 子窗口, 奇遇, 举报, 宗门战力要求, 挂机, 挂机奖励, 副本失败, 副本通过, 人物副本,
     人物副本_提升, 虚空之巅, 战斗信息_战斗中)

// How a caller wants the popup's buttons.
struct C_WinSetting {
  Text btn_direction;     // "d2u": a column from below
  bool click_sv = false;  // the text can be touched
  bool fixBtnW = false;   // all half as wide, or as the widest caption needs
  int btnL_Size = 0, btnH = 0, add_btnH = 0;
};

// What a popup of `CharacterManage::ShowCharacterWin` can have beside whom it is about.
struct PopupOptions {
  bool isAdd = false;          // may open over another popup
  Ptr<ExplorePosC_One_D> COD;  // the map's entry of the person or place
  bool isBattleShow = false;   // belongs to the fight and doesn't wait for its end
  CW_TypeEnum type = CW_TypeEnum::Default;
  Any cbd;                   // what the mode, or the one who answers, needs to know
  int fixY = 0;              // where the popup comes to rest
  bool isCanClickBG = true;  // a tap beside it closes it
  bool isNet = false;        // the server told about the person
  bool isHjCheck = false;    // looks among the persons of the illusion realm, too
  bool isAniShow = true;     // slides in
  C_WinSetting c_setting;
};

// The persons and places of the present map, and the popups in which the player deals with them.
// Popups lie on a stack: one that opens over another hides it until it closes.
class CharacterManage : public Component, public CharacterRegistry {
 public:
  // None before the game's scene is there.
  NEWEST(CharacterManage, m_oManageCharacter)

  // Opens a popup. None when one is open and `isAdd` doesn't allow another, when there is nothing
  // to show, when the popup is already over, or when it waits for the end of a fight.
  Ref<CharacterWin> ShowCharacterWin(const Ptr<CharacterOne_D>& _d,
                                     const PopupOptions& options = {});
  // Takes the top popup away at once, or lets it slide out.
  void RemoveCharacterWin();
  void StartRemoveCharacterWin();
  void RemoveAllCharacterWin();
  // Hides the whole stack around a window of another kind, and brings it back as it was.
  void ShowAllWin(bool b);
  // Takes a popup off the stack and shows the one below: it calls this itself when it is over.
  void removeWin(CharacterWin& win);
  // Ends the slide of those that are closing, so that the top one is one the player can use.
  void finishClosing();

  // The top popup, none when there is none, and what it is about. The others need an open one.
  Ref<CharacterWin> getTopWin() const { return m_oListC_Win.get(m_oListC_Win.count() - 1); }
  List<Ref<CharacterWin>> getWinList() const { return m_oListC_Win.copy(); }
  Ptr<MC_ActionOne_D> getNowOneD() const;
  Ptr<ExplorePosC_One_D> getPosD() const;
  CW_TypeEnum getE() const;
  // The step to which a button of the top popup leads; none when there is none.
  Ptr<MC_ActionOne_D> getOneD(int idx) const;
  // Answers a question with a button of the top popup; false when it is no question.
  bool Click4COD(int idx);
  // Press a button of the top popup; the second with another step behind it.
  void ClickAction(int idx);
  void ClickAction4Text(int idx, const Text& text);
  // Forgets what the server told about persons, once no popup needs it.
  void CheckNet();
  // Note that a banner is shown now, or that none was.
  void UpdateAds();
  void ResetAdsT() { lastLoadAdsT = 0; }

  void onCreate() override;
  void onDestroy() override;

  Ptr<Template> m_oCharacterWin;
  Ref<Object> m_oCharacterWinParent;
  List<Ref<CharacterWin>> m_oListC_Win = New;  // the top one last
  int lastLoadAdsT = 0;                        // when a banner was last shown
  COMPONENT(CharacterManage, m_oCharacterWin, m_oCharacterWinParent)
};

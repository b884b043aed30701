#pragma once
#include <optional>

#include "engine/controls.h"
#include "interact/character_manage.h"
#include "interact/character_win_input.h"

class ActionBtnClick;
class M_PData;
struct CharacterBattleData;
struct ExploreCityPosD_One;
struct FuBenOne_D;
struct PostCB_Data;

// The dark ground behind a popup. A tap closes the popup, once it has arrived; so does going back.
class CharacterBGClick : public Component {
 public:
  void setCanClick(bool b) { isClick = b; }
  void SetUserSetCanClick(bool b) { isUserSetCanClick = b; }
  void onClick() override;
  bool isClick = false, isUserSetCanClick = true;
  COMPONENT(CharacterBGClick)
};

// The popup in which the player deals with a person or a place: who it is, what he says, and a
// button for each thing that can be done. A press runs the step behind the button.
class CharacterWin : public Component {
 public:
  // Its life, driven by CharacterManage.

  // Fills it, once.
  void setD(const Ptr<CharacterOne_D>& _d, const PopupOptions& options);
  // Slides in, or is there at once.
  void startShow(Object* _p, int fixY, bool isAniShow = true);
  void ShowOneEnd();
  // Closes it, once: it slides out, or is gone at once.
  void startRemove(bool isAtOnce = false);
  void RemoveEnd();
  // Closes it as the player does, whatever has opened over it meanwhile.
  void close();
  // The same, unless a fight decides when it closes.
  void closeUnlessFighting();
  bool isClosing() const { return closing_; }
  // Starts the quick battle that the player wants everywhere, when there is one.
  void FastBattle();
  void AddEnd() { FastBattle(); }

  const Text& getCharacterName() const { return title_; }
  const Any& getPostD() const { return m_oPostData; }
  const Ptr<CharacterOne_D>& getCOD() const { return m_oC_D; }
  const Ptr<MC_ActionOne_D>& getMCA_OneD() const { return m_MCA_One_D; }
  const Ptr<ExplorePosC_One_D>& getPosD() const { return m_oCOD; }
  // The key of the cell on which the person stands; empty when he stands on none.
  Text cellKey() const;
  CW_TypeEnum getE() const { return m_oE_Type; }
  List<Ref<ActionBtnClick>> getBtnList() const { return list_b.copy(); }
  void setInputS(const Text& s) { m_sInput = s; }
  const Text& getInputS() const { return m_sInput; }
  void SetFriendL(const Text& s);
  void SetMoneyL(const Text& s);
  // Shows what the buttons cost now.
  void showPrices();
  // Shows what a press has brought, when the popup stays open, and the prices of now.
  void tell(const List<Text>& lines);
  // Shows the friendship as it is now.
  void updataFriend();
  // The popups that a feature has linked, back to the first of them.
  void SetPreWin(const Ref<CharacterWin>& win) { m_oPreWin = win; }
  const Ref<CharacterWin>& GetPreWin() const { return m_oPreWin; }
  Ref<CharacterWin> GetLastPreWin();
  // The sheet with a person's values, in place of his description.
  void ShowState(bool isShow, const Text& type);
  bool isStateShown() const { return bool(m_oStateGoClone); }
  void updateStateGo();

  ActionBtnClick* addBtn(const Text& s, int idx, int sum, const C_WinSetting& c_setting = {},
                         const Text& zx_s = {});
  // Takes a button's text and target off the step that is shown.
  void removeMCA(const Ptr<MC_ActionOne_D>& one, const Text& s);

  // The node of the tables that a popup of this mode is built from; none for a mode without one.
  static Ptr<MC_ActionOne_D> fixedStep(const ManageCharacterAction& steps, CW_TypeEnum type);

  static Text getHpS(float now, float max);
  static Text getMpS(float now, float max);
  static Text getLiChangS(int num);
  Text getXingGeString(const Text& pre, const Ptr<M_PData>& _d) const;
  // The invitation code of the day.
  static Text getYanZhengMaS();
  // A notice whose OK button opens the page of the players' group. Nothing in the game shows it.
  static void ShowXY4Ios();

  // Runs the step behind a button, or the one with the id `text_a`. With `isCheck` nothing happens
  // while the popup slides.
  void ClickAction(int idx, bool isCheck = true, const Text& text_a = {});
  // The same for a step that the game server has run: this device follows without checks of its
  // own.
  void runConfirmed(int idx, const Text& text_a = {});
  // Books such a step after its popup has closed.
  static void runConfirmedUnseen(const Ptr<MC_ActionOne_D>& to, const Text& person);
  // Each says true when the press must go no further.
  bool Check4RoleName(int idx);
  bool Check4RunPos(int idx) const;
  bool CheckDW(const Ptr<MC_ActionOne_D>& d, const Ptr<MC_ActionOne_D>& to_d);
  bool CheckCost(const Ptr<MC_ActionOne_D>& d);

  // Does what one reward entry of a step says; the first one grants all that the step gives.
  void getReward(const Text& name, float num, int idx, const Ptr<MC_ActionOne_D>& d, int getOneIdx);
  // Runs a dungeon's word where no popup is open.
  static void getReward4FB(const Text& name, const Ptr<FuBenOne_D>& fb_d,
                           const Ptr<CharacterOne_D>& m_cod, const Ptr<MC_ActionOne_D>& mca);
  // What a step calls before its rewards.
  static void getReward4A_CB(const Text& name, const Ptr<MC_ActionOne_D>& d, int idx);
  // Starts the fight of a word; an attack in the online world asks first.
  void beginFight(int idx, const Ptr<MC_ActionOne_D>& d, const Text& name);
  void GetReward4Battle(int idx, const Ptr<MC_ActionOne_D>& d, const Text& name);
  List<Ptr<CharacterBattleData>> getBattleData(const Ptr<MC_ActionOne_D>& _d, bool isAdd) const;
  void Du();
  void GoToChunZhuang();
  void GoToQinJia();

  Ref<Label> m_oLabel, m_oNameLabel, m_oFriendL, m_oRoleNumL, m_oMoneyL, m_oLiChangL, m_oSpeakL;
  Ref<CharacterBGClick> m_oBGClick;
  Ptr<Template> m_oActionBtnGo, m_oStateGo;
  Ref<CharacterWinInput> m_oInput;
  Ref<Sprite> m_oTouXiangSp, m_oFrame;
  Ref<ScrollView> m_oTextSV, m_oBtnSV;
  Ref<Object> m_oHead, m_oBtnParent;
  COMPONENT(CharacterWin, m_oLabel, m_oNameLabel, m_oFriendL, m_oRoleNumL, m_oMoneyL, m_oLiChangL,
            m_oSpeakL, m_oBGClick, m_oActionBtnGo, m_oStateGo, m_oInput, m_oTouXiangSp, m_oFrame,
            m_oTextSV, m_oBtnSV, m_oHead, m_oBtnParent)
  // True while the words before a fight are being read.
  bool isChallenging() const { return hasChallenged_; }

 private:
  // Lets the player read the words of a fight's node, then begins the fight, which would cover
  // them. False when there are none.
  bool challenge(int idx, const Ptr<MC_ActionOne_D>& to);
  bool hasChallenged_ = false;

  // What the filling works out about whom it shows.
  struct Shown {
    Ptr<ExploreCityPosD_One> city;  // the one at a place
    double friendship = 0;
  };
  // Finds the step with which it begins.
  void getMCA(double f);
  // Shows the step from now on in a copy, whose buttons may change.
  void takeCopy();
  // Takes off what this city or this person doesn't allow.
  void dropButtons(const Shown& shown);
  // Whoever walks with the player already isn't asked to.
  void dropInvitations();
  Shown setRoleInfo(bool isCheckHJ);
  double showPerson(bool isCheckHJ);
  // With what a like mind adds.
  double friendship() const;
  Ptr<ExploreCityPosD_One> showPlace(bool isCheckHJ);
  void SetCityS(const ExploreCityPosD_One& city);
  void setRoleInfoZZ();
  void showDungeon();
  void showUpkeep();
  void showSubWindow();
  Text companions(const Text& pronoun) const;
  void showCounts(const Shown& shown);
  void showModeExtras();
  void makeButtons(const C_WinSetting& c_setting);
  void setD4BattleInfo();
  void showSpeech();
  // Gives each part the room it needs.
  void layOut();
  void layOutHead();
  void setTitle(const Text& s);
  void setCount(const Text& s);
  static void payCopper(const MC_ActionOne_D& d, const Text& person);
  // Whether the player can't fight any more; he is told.
  static bool isTooWeak();
  // Whether the city to be attacked lies beyond the player's own ones; he is told.
  bool isOutOfReach(const MC_ActionOne_D& to) const;
  // Shows who fights on both sides, when there are more than two; false when there aren't.
  bool showLineUp(int idx, const Ptr<MC_ActionOne_D>& d);
  void showDefenders(int idx, const Ptr<MC_ActionOne_D>& d, bool isWeiGong);

  Ref<CharacterWin> m_oPreWin;
  Ref<Object> m_oStateGoClone;  // the sheet, while it is shown
  Ptr<PostCB_Data> m_oPCBD;     // the line-up of a battle to come
  Ptr<CharacterOne_D> m_oC_D;
  Ptr<ExplorePosC_One_D> m_oCOD;
  Ptr<MC_ActionOne_D> m_MCA_One_D;
  Any m_oPostData;
  CW_TypeEnum m_oE_Type = CW_TypeEnum::Default;
  List<Text> listRoleBattleName = New;
  List<Ref<ActionBtnClick>> list_b = New;
  Text title_ = "", m_sInput = "";
  int m_uBtnNum = 0;
  std::optional<int> stance_;  // the person's, where it counts for the friendship
  bool isNet = false, isAniShow = true;
  bool isFastBattle = false;
  bool isRemoveWin = false;  // a battle decides when it closes
  bool closing_ = false;
  bool isConfirmed_ = false;  // the server has run the step that is running here
  bool isCounted_ = false;    // somebody has said how many there are
};

#pragma once
#include "engine/controls.h"
#include "engine/template.h"
#include "net/login/login4_user_name.h"
#include "ui/btn_c.h"
#include "ui/confirm_win.h"

class FreeModeC;
class StartClick;

// The start screen: story, played on this machine, or the online world. For the second it shows in
// turn the login panel, the regions, the nickname panel and the entry into the upper world.
class StartMenu : public Component {
 public:
  NEWEST(StartMenu, m_sStartMenu)
  // The program's: the player came back from a game, and nothing is chosen for him this time.
  static inline bool isReLogin = false;
  // The program's: the remembered account and region are taken without asking.
  static inline bool isAutoLogin4Save = false;

  void SetShowPlot(bool showNick, bool isHaveFreeSD);
  // Starts the story.
  void JuQingClick();
  // The online button: makes sure of a server and warns once; then the login panel.
  void PreMulPlayerModeCB();
  void MulPlayerModeCB();
  void BackModeChoose() { setIsPreModeShow(true); }
  // Shows the choice of modes, or the login panel.
  void setIsPreModeShow(bool b);
  // Shows the outside logins in place of name and password, or the reverse.
  void ShowThirdP(bool b);
  void AppStoreLogin();
  // Shows the password, or masks it again.
  void ShowPwd();
  // Stores the box "自动登录".
  void Check();
  // Opens the list of regions (`isSever`) or of accounts, or closes it.
  void ShowHis(bool b, bool isSever);
  void RemoveHis();
  // Shows the story button and the entry into the upper world, which then presses itself.
  void ShowBtns(bool b);
  // Moves the screen out of view, and back.
  void SetVisible(bool isShow);
  void Remove() { object()->destroy(); }

  Ref<StartClick> m_oJuQingClick;
  Ref<Login4UserName> m_oLoginUserClick;
  Ref<FreeModeC> m_oFreeGo;
  Ref<BtnC> m_oPreMulPlayerMode, m_oBackModeChoose, m_oSetting, m_oLog;
  Ref<Object> 剧情或多人P, 登录框_P, nicknamePanel;        // choice of modes; login
  Ref<Object> m_oInputP, m_oNormalLoginP, m_oThirdLoginP;  // parts of the login panel
  Ref<TextInput> accountInput, m_oPwdInput, nicknameInput;
  Ref<LoginClick> nicknameButton;
  Ref<BtnC> m_oShowPwd, thirdLogin, m_oThirdLoginBack, m_oQQ_Login, m_oAppStoreLogin;
  Ref<CheckBox> m_oAutoLogin;
  Ptr<Template> m_oHis;
  Ref<Label> m_oVersion;
  Ref<Object> m_oP, m_oPlot;  // what fades, and the opening text of a new game

  void onCreate() override;
  bool onBack() override;
  COMPONENT(StartMenu, m_oJuQingClick, m_oLoginUserClick, m_oFreeGo, m_oPreMulPlayerMode,
            m_oBackModeChoose, m_oSetting, m_oLog, 剧情或多人P, 登录框_P, nicknamePanel, m_oInputP,
            m_oNormalLoginP, m_oThirdLoginP, accountInput, m_oPwdInput, nicknameInput,
            nicknameButton, m_oShowPwd, thirdLogin, m_oThirdLoginBack, m_oQQ_Login,
            m_oAppStoreLogin, m_oAutoLogin, m_oHis, m_oVersion, m_oP, m_oPlot)

 private:
  void bindLogin();
  Ref<Object> m_oHisClone;
};

// The entry into the upper world. It presses itself when it is first shown.
class FreeModeC : public Component {
 public:
  void SetClick(bool b) { isClick = b; }
  bool isClick = true;  // off once the story has been started
  void onStart() override { onClick(); }
  void onClick() override;
  COMPONENT(FreeModeC)
};

// The button of the story. It lets the player choose among several saves, loads one, and shows the
// opening text of a new game.
class StartClick : public Component {
 public:
  static Ref<StartClick> GI() { return m_sStartClick; }
  void Click();
  void ClickStart();
  // The save to be played; its choice starts the game.
  void SetSDName(const Text& s);
  void SetShowPlot(bool showNick) { isShowNick = showNick; }
  // The save is loaded: the screen fades.
  void Next();
  void end();

  bool click = false, canClick = false, isShowPlot = true, isShowNick = false;
  Text m_oSD_Name;
  void onStart() override;
  void onClick() override;
  COMPONENT(StartClick)

 private:
  static inline Ref<StartClick> m_sStartClick;
};

// The opening text of a new game, written out character by character.
class StartPlot : public ContinuePlot {
 public:
  void onCreate() override;
  void onStart() override;
  COMPONENT_OF(StartPlot, ContinuePlot)
};

// Its button: first completes the text, then leads into the game.
class StartPlotClick : public Component {
 public:
  bool click = false;
  void onClick() override;
  COMPONENT(StartPlotClick)
};

StartMenu* ShowStartWin(bool showNick, bool isHaveFreeSD);

#pragma once
#include "engine/controls.h"

class LoginClick;
struct WS_Login4UserNameRC;
struct WS_Login4VerifyC;
struct WS_Login4VerifyRC;

// The login button of the start screen. It logs the account in over HTTP (login4_user_name.cpp)
// and, once a region's socket is open, shows the ticket there (login_verify.cpp). The second half
// is static: a change of port verifies again when the start screen is long gone.
class Login4UserName : public Component {
 public:
  // Fills the inputs with the last account; after "重连" it also logs in.
  void SetShowPlot(bool showNick, bool isHaveFreeSD);
  // Logs in with the name and password of the inputs.
  void OnClick();
  // Sends the login request; `qq_uid` is an outside identity, or none.
  void login(const Text& qq_uid);
  void TestLogin() { login(nullptr); }
  void SetUserAndPwd(const Text& user, const Text& pwd);

  // Logins with an outside identity: the social service, and an app-store account.
  void Authorize4QQ();
  void AuthorizeCB(const Text& data);
  void AuthorizeAppStore(const Text& uid);
  void loginThird();

  // Shows the update notice once for each version, then runs `a`.
  static void CheckShowUpate(std::function<void()> a);
  static Ptr<WS_Login4VerifyC> getVC();
  static void setVC(const Ptr<WS_Login4VerifyC>& vc);

  // Shows the ticket on the socket that has just opened.
  static void WS_Login4Verify();
  // The same for a closed region, which is first merged into region "1".
  static void WS_HeBing() { WS_HeBingPre(false); }
  static void WS_HeBingOK() { WS_HeBingPre(true); }
  // Enters the descendant's world.
  static void GetSD();
  // Offers the score that waits in the other world. When there is none, the type "进入" enters that
  // world and any other runs `leave_a`.
  static void isNeedLQ_JL(const Text& type, std::function<void()> leave_a);

  static inline Text m_sUserName;            // the account's name
  static Ptr<WS_Login4VerifyC> m_oVC;        // the account's ticket
  static Ptr<WS_Login4VerifyC> m_oChangeVC;  // the account's for the other-world server, if any

  Ref<TextInput> m_oUserL, m_oPwdL;
  Ref<Object> m_oParent;     // the login panel
  Ref<Object> m_oLoginP;     // the nickname panel …
  Ref<LoginClick> m_oLogin;  // … and its button
  bool isQQ = false;         // the button starts the social login
  bool isShowNick = false, isHaveFreeSD = false;

  void onClick() override { OnClick(); }
  COMPONENT(Login4UserName, isQQ)

 private:
  void WS_Login4UserNameFun(const Ptr<WS_Login4UserNameRC>& reply);
  void finishLogin(const WS_Login4UserNameRC& reply);
  // Asks whether an account is bound to the identity.
  void probe(const Text& uid, std::function<void(bool isHave)> done);

  static void WS_HeBingPre(bool isHB);
  static void verified(const WS_Login4VerifyRC& reply);
  static void loginEnd();
  void ShowRoom();

  static Ptr<WS_Login4VerifyRC> m_oVC_R;        // the connection's verify reply
  Text m_sQQ_Authorize, m_oAppStore_Authorize;  // kept in memory only
};

// The button of the nickname panel.
class LoginClick : public Component {
 public:
  // `a` runs when the nickname is registered.
  void SetCB(std::function<void()> a);
  void SetVC(const Ptr<WS_Login4VerifyC>& vc);
  void OnClick();

  Ref<TextInput> m_oInput;
  void onClick() override { OnClick(); }
  COMPONENT(LoginClick)

 private:
  std::function<void()> m_oA;
  Ptr<WS_Login4VerifyC> m_oVC;
};

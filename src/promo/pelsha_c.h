#pragma once
#include <functional>
#include <utility>

#include "engine/component.h"

struct SocialResult;

// The gateway to the platform's sharing and outside logins. Without the service each operation
// only says so. What fails or is cancelled reaches no callback.
class Pelsha_C : public Component {
 public:
  using Callback = std::function<void(const Text&)>;

  NEWEST(Pelsha_C, m_sPelsha_C)
  // Authorises a QQ account; `cb` gets the result as JSON: see QQ_LoginData.
  static void Authorize(Callback cb);
  // Signs in with an app-store account; `cb` gets its id, which is never empty.
  static void SignInWithStore(Callback cb);
  // Shares the game's card, or an invitation with the player's code.
  static void Share4JQ(Callback done);
  static void Share(Callback done, const Text& code);

  void SetCB(Callback cb) { m_oAuthorizeCB = std::move(cb); }
  // Called by the platform's native side when it has completed a QQ login.
  void LoginSuccess4QQ(const Text& openid);

  Text m_oIcon;  // the seal that is shared as the picture
  COMPONENT(Pelsha_C, m_oIcon)

 private:
  static void share(Callback done, const Text& title, const Text& text);
  void onAuthorized(const SocialResult& result);
  void onShared(const SocialResult& result);

  Callback m_oAuthorizeCB, m_oShareCB;
};

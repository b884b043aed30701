#pragma once
#include <functional>
#include <memory>

#include "base/dic.h"
#include "base/platform.h"
#include "base/text.h"

// Services of the operating system.
namespace platform {

Text clipboard();
void setClipboard(const Text& text);
// Opens a web page in the browser. Only http and https; anything else is refused and logged.
bool openPage(const Text& url);

}  // namespace platform

// Services of a phone. Each base class is the desktop's implementation; tests replace it.

// Rewarded videos.
struct Adverts {
  enum class Network { None, Carrier, LocalArea };
  // Called on the service's own threads.
  struct Reports {
    std::function<void()> playStarted;
    std::function<void(bool isRewarded)> closed;
    std::function<void(const Text& message)> playFailed;
    // Everything else: loading, bidding, clicks, the end of the film.
    std::function<void(const Text& event)> other;
  };

  virtual ~Adverts() = default;
  virtual bool available() { return false; }
  virtual Network network() { return Network::None; }
  virtual void setDebugLog(bool /*on*/) {}
  // `started` is called on any thread.
  virtual void start(const Text& /*appId*/, const Text& /*appKey*/,
                     std::function<void(bool isSuccess)> /*started*/) {}
  virtual void setListener(Reports /*reports*/) {}
  // Keeps a video of this placement loaded from now on.
  virtual void loadAutomatically(const Text& /*placement*/) {}
  virtual void show(const Text& /*placement*/) {}
};

// The answer to a share or an outside login. It comes on the main thread.
struct SocialResult {
  enum class State { Begin, Success, Failure, Cancel, BeginUpload };
  State state = State::Begin;
  Dic<Text, Text> table;  // the identity of a login; "stack" and "msg" of a failure
};
using SocialHandler = std::function<void(const SocialResult&)>;

struct Sharing {
  struct Card {
    Text title, text, titleUrl, imagePath;
  };
  virtual ~Sharing() = default;
  virtual bool available() { return false; }
  // Shares an app card to QQ.
  virtual void share(const Card& /*card*/, SocialHandler /*done*/) {}
};

struct OutsideLogin {
  virtual ~OutsideLogin() = default;
  virtual bool available() { return false; }
  // Authorises a QQ account.
  virtual void authorize(SocialHandler /*done*/) {}
  // Signs in with an app-store account. The id is empty when that fails or is cancelled.
  virtual void signInWithStore(std::function<void(const Text& userId)> /*done*/) {}
};

// Real-name identification and play-time limits for minors.
struct PlayTimeLimits {
  struct Setup {
    Text clientId;
    bool limitsPlayTime = true, limitsPayments = false, allowsAccountSwitch = false;
    // Both are called on the main thread.
    std::function<void(int code)> result;
    std::function<void(const Text& message)> error;
  };
  static constexpr int kAdmitted = 500;

  virtual ~PlayTimeLimits() = default;
  virtual bool available() { return false; }
  virtual void start(Setup /*setup*/) {}
  virtual void check(const Text& /*userId*/) {}
  virtual void enterGame() {}
};

Adverts& adverts();
Sharing& sharing();
OutsideLogin& outsideLogin();
PlayTimeLimits& playTimeLimits();
// Replace an implementation; null restores the desktop's.
void setAdverts(std::unique_ptr<Adverts>);
void setSharing(std::unique_ptr<Sharing>);
void setOutsideLogin(std::unique_ptr<OutsideLogin>);
void setPlayTimeLimits(std::unique_ptr<PlayTimeLimits>);

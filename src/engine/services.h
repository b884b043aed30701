#pragma once
#include <functional>
#include <memory>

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
struct Adverts {
  virtual ~Adverts() = default;
  virtual bool available() { return false; }
  // Shows a rewarded video; `done` is told whether it was watched to the end.
  virtual void show(std::function<void(bool watched)> done) { done(false); }
};
struct Sharing {
  virtual ~Sharing() = default;
  virtual bool available() { return false; }
  virtual void share(const Text& /*title*/, const Text& /*picture*/,
                     std::function<void(bool shared)> done) {
    done(false);
  }
};
struct OutsideLogin {
  virtual ~OutsideLogin() = default;
  virtual bool available() { return false; }
  virtual void login(const Text& /*kind*/, std::function<void(const Text& identity)> done) {
    done({});
  }
};
struct PlayTimeLimits {
  virtual ~PlayTimeLimits() = default;
  virtual void start(std::function<void(bool mayPlay)> done) { done(true); }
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

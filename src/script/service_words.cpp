// Script words that give the game a phone's services, and choose how they answer from then on.
//
//   adverts watched   a video plays for a second and earns its reward. Other outcomes:
//           early     it is closed without the reward
//           never     it doesn't start
//           fails     it starts and fails
//           abrupt    it is closed with the reward, and its start isn't reported
//           late      the same, but only after the time-out
//           offline   there is no network
//   sharing succeeds|fails|cancelled
//   identity 名字      the outside logins answer with this identity
//   identity native 名字   QQ answers through the platform's native side
//   identity fails|cancelled
//   gate 500          starts the game anew; the check of name and age answers this code
#include <memory>
#include <string_view>
#include <thread>
#include <utility>

#include "core/root/manage.h"
#include "core/tools.h"
#include "engine/script.h"
#include "engine/services.h"
#include "promo/manage_ads.h"
#include "promo/pelsha_c.h"

namespace {

class ScriptedAdverts : public Adverts {
 public:
  explicit ScriptedAdverts(Text outcome) : outcome_(std::move(outcome)) {}
  bool available() override { return true; }
  Network network() override { return outcome_ == "offline" ? Network::None : Network::LocalArea; }
  void start(const Text&, const Text&, std::function<void(bool)> started) override {
    started(true);
  }
  void setListener(Reports reports) override { reports_ = std::move(reports); }

  void show(const Text&) override {
    const auto close = [closed = reports_.closed, isRewarded = outcome_ != "early"] {
      closed(isRewarded);
    };
    if (outcome_ == "never") return;
    if (outcome_ == "abrupt") return report(1, close);
    if (outcome_ == "late") return report(3.5f, close);
    report(0.1f, reports_.playStarted);
    if (outcome_ == "fails") report(1, [failed = reports_.playFailed] { failed("scripted"); });
    else report(1, close);
  }

 private:
  // On another thread, as a real service does, but at a fixed moment of the game's clock.
  static void report(float seconds, std::function<void()> action) {
    Zq_RewardVideo::GI()->delay(seconds, [action] { std::thread(action).join(); });
  }

  Text outcome_;
  Reports reports_;
};

SocialResult::State scriptedState(const Text& outcome) {
  if (outcome == "fails") return SocialResult::State::Failure;
  return outcome == "cancelled" ? SocialResult::State::Cancel : SocialResult::State::Success;
}

class ScriptedSharing : public Sharing {
 public:
  explicit ScriptedSharing(const Text& outcome) : state_(scriptedState(outcome)) {}
  bool available() override { return true; }
  void share(const Card&, SocialHandler done) override { done({state_, New}); }

 private:
  SocialResult::State state_;
};

// Signs in as the same person with every service.
class ScriptedOutsideLogin : public OutsideLogin {
 public:
  explicit ScriptedOutsideLogin(const Text& words)
      : isNative_(words.str().starts_with(kNative)),
        name_(isNative_ ? Text(words.str().substr(kNative.size())) : words),
        state_(scriptedState(words)) {}
  bool available() override { return true; }
  void authorize(SocialHandler done) override {
    if (isNative_) return Pelsha_C::GI()->LoginSuccess4QQ(name_);
    done({state_, {{"userID", name_}, {"nickname", name_}}});
  }
  void signInWithStore(std::function<void(const Text&)> done) override {
    done(state_ == SocialResult::State::Success ? name_ : Text(""));
  }

 private:
  static constexpr std::string_view kNative = "native ";
  bool isNative_;
  Text name_;
  SocialResult::State state_;
};

class ScriptedGate : public PlayTimeLimits {
 public:
  explicit ScriptedGate(int code) : code_(code) {}
  bool available() override { return true; }
  void start(Setup setup) override { setup_ = std::move(setup); }
  void check(const Text&) override { setup_.result(code_); }

 private:
  int code_;
  Setup setup_;
};

void useAdverts(ScriptPlayer&, const Text& outcome) {
  const List<Text> outcomes = {"watched", "early", "never", "fails", "abrupt", "late", "offline"};
  if (!outcomes.has(outcome)) throw ScriptFault("no such outcome of a video: " + outcome.str());
  setAdverts(std::make_unique<ScriptedAdverts>(outcome));
  if (const Ref<Zq_RewardVideo> wrapper = Zq_RewardVideo::GI()) wrapper->startService();
}

void useSharing(ScriptPlayer&, const Text& outcome) {
  setSharing(std::make_unique<ScriptedSharing>(outcome));
}

void useIdentity(ScriptPlayer&, const Text& words) {
  setOutsideLogin(std::make_unique<ScriptedOutsideLogin>(words));
}

void useGate(ScriptPlayer& player, const Text& code) {
  setPlayTimeLimits(std::make_unique<ScriptedGate>(G_Fun::String2Int(code)));
  Manage::LoginAgain();
  player.wait(1);
}

const bool serviceWordsKnown =
    registerScriptWord("adverts", useAdverts) && registerScriptWord("sharing", useSharing) &&
    registerScriptWord("identity", useIdentity) && registerScriptWord("gate", useGate);

}  // namespace

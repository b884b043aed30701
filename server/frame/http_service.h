#pragma once
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>

#include "base/text.h"

struct WS_Login4UserNameRC;

namespace server {

struct HttpAnswer {
  int status = 200;
  Text body;
};

// The id of the closed region that is listed under --test.
inline constexpr const char* kClosedTestRegion = "2";

// What the HTTP port answers: the version check, the login and two small services.
class HttpService {
 public:
  using Done = std::function<void(const HttpAnswer&)>;
  // Runs `work` off the game thread, and afterwards `then` on it. One at a time.
  using RunAside = std::function<void(std::function<void()> work, std::function<void()> then)>;

  struct Options {
    Text key;  // of the message cipher
    int regionPort = 0, otherPort = 0;
    RunAside runAside;
  };
  explicit HttpService(Options options) : options_(std::move(options)) {}

  // Calls `done` once: at once, or when a password has been hashed.
  void answer(const Text& target, const Text& address, const Done& done);

 private:
  // Counts what happens within a while after the first time, by a key.
  class Tally {
   public:
    int count(const Text& key) const;
    void add(const Text& key, int seconds);
    void forget(const Text& key) { entries_.erase(key); }

   private:
    struct Entry {
      int count = 0, until = 0;
    };
    std::map<Text, Entry> entries_;
  };
  struct Login;

  void beginLogin(const Text& query, const Text& address, const Done& done);
  void checkTries(const Login& login) const;
  void countNewAccount(const Text& address);
  void warnOfOtherKeys(const Text& address);
  int accountByPassword(const Login& login, WS_Login4UserNameRC& reply);
  void enqueue(const std::shared_ptr<Login>& login);
  void hashNextPassword();
  void finishLogin(const Login& login);
  Text regionList() const;

  Options options_;
  Tally wrongPasswords_, newAccounts_, unreadable_;
  // The logins whose passwords are still to be hashed, by address. The first address is next, and
  // then goes to the end.
  std::list<std::deque<std::shared_ptr<Login>>> queue_;
  bool isHashing_ = false;
};

}  // namespace server

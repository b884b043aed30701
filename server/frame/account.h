#pragma once
#include <optional>
#include <vector>

#include "data/save_data.h"
#include "net/protocol/message.h"

struct F_BaseC;

namespace server {

// How a change reaches the client.
enum class Tell {
  Shown,   // pushed, and the player reads of it
  Quiet,   // pushed without a message
  Silent,  // not pushed: the client books it by itself
};

// How often something has been done in the present day.
class Limit {
 public:
  explicit Limit(int& used) : used_(used) {}
  int used() const { return used_; }
  int left(int most) const { return std::max(most - used_, 0); }
  // Counts `count` more, or refuses with the tip when that would pass `most`.
  void use(int most, const Text& tip, int count = 1);
  void add(int count = 1) { used_ += count; }

 private:
  int& used_;
};

// A player, online or not, without any of his saves. It is only his id: make one wherever needed.
// What it returns by reference is valid until the transaction ends.
class Account {
 public:
  explicit Account(int id) : id_(id) {}
  // The account with an id or nickname that came from a client.
  static std::optional<Account> find(int id);
  static std::optional<Account> named(const Text& nick);
  // Makes an account that nobody can log in to.
  static Account createResident(const Text& nick);
  // Everybody with a session, by id.
  static std::vector<Account> online();

  int id() const { return id_; }
  // None until he has chosen one.
  Text nick() const;
  // Sets the nickname unchecked: see `checkNickname`. His saves keep the name they have.
  void setNick(const Text& nick);
  bool isResident() const;
  bool isOnline() const;

  // The save that his session plays; none while he is offline or hasn't entered one.
  std::optional<SaveDataE> currentSave() const;
  bool hasSave(SaveDataE kind) const;
  // Stores a new save that stands on a part of chapter 100, and sets its kind, id and date. It
  // needs `m_oPlayer`. An account has one save of each kind: a second one throws.
  void createSave(SaveDataE kind, SaveData& save, int part);
  // Deletes a save and the records beside it. It must not be seated.
  void deleteSave(SaveDataE kind);

  // A feature's record beside the account: new at first use, and written at the commit if it has
  // changed. It is filed under its type's name. JSON drops a 0, so let every number start as 0.
  // Declare it in a header, or include "base/type_of.h" in the source that declares it.
  template <class R>
  R& accountRecord() {
    return static_cast<R&>(accountRecord(R::typeInfo()));
  }

  int jade() const;
  // All jade that he has ever been paid; spending leaves it as it is.
  int jadePaid() const;
  void giveJade(int count, Tell tell = Tell::Shown);
  // Refuses when he has too little.
  void takeJade(int count, Tell tell = Tell::Shown);
  // Jade and cards, as the client keeps them.
  Ptr<F_BaseC> base();

  // `c.daily("transmute").use(20, "今日次数已用完。")`
  Limit daily(const Text& name);
  // 1, times what his privileges make of the rate with this name: see `hooks::multiplyRate`.
  double rate(const Text& name);

  // Pushes to his session after the commit, whatever he plays; nothing happens while he is offline.
  template <class Body>
  void pushToAccount(const Push<Body>& push, const Body& body) {
    pushToAccount(push.id, body);
  }
  void pushToAccount(WS_Enum id, const Record& body);
  // A toast, or a line of his narrative log.
  void toast(const Text& text);
  void log(const Text& line);

 protected:
  int id_;

 private:
  Record& accountRecord(const RecordType& type);
};

// Refuses a name with anything but letters, digits and Chinese characters.
void checkNameCharacters(const Text& name);
// Whether a player or a person of the tables bears the name, or it is reserved.
bool isNameTaken(const Text& name);
// Refuses a nickname that is malformed, reserved or taken.
void checkNickname(const Text& nick);
inline constexpr const char* kNameTaken = "已经存在该名称。";

}  // namespace server

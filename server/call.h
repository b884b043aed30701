#pragma once
// All that a feature of the server needs. A feature is one file in server/ that registers itself:
//
//   namespace server {
//   namespace {
//
//   const Feature kTasks("tasks", [] {
//     on(kCompleteTask, [](Call& c, const WS_TA_CompleteC& ask) {
//       const auto& task = readyTask(c, ask.n);  // or refuses, with a tip
//       c.give(task.addkey, task.addValue);      // books and pushes
//     });
//   });
//
// One request is one transaction. Pushes, then the reply, leave after the commit; a refusal or an
// exception rolls everything back. A `Call` is the caller's `Seat`, and a `Seat` is an `Account`:
// read frame/seat.h and frame/account.h for what they can do.
#include <functional>

#include "server/frame/clock.h"
#include "server/frame/hooks.h"
#include "server/frame/jobs.h"
#include "server/frame/refusal.h"
#include "server/frame/seat.h"
#include "server/frame/sql.h"
#include "server/frame/world.h"

struct WS_Login4VerifyC;

namespace server {

class Connection;

// Runs `setUp` once at start-up, after the tables are read: it registers handlers, jobs, hooks and
// SQL tables. Features are set up in the order of their names.
struct Feature {
  Feature(const char* name, void (*setUp)());
};

// The two WebSocket ports.
enum class Port { Region, Other };

// One request in progress, and the seat of the player who sent it.
class Call : public Seat {
 public:
  explicit Call(Connection& from);

  Port port() const;
  // Whether the session has entered a save. Only handlers that don't need one have to ask.
  bool isPlaying() const;
  // Makes a save of the account the session's current one, and seats it. The client must get it
  // whole in this reply, so nothing of it is pushed: call `saveText` after the last change.
  void enter(SaveDataE kind);
  // Enters the save `Free_JuQing` while the client keeps the present one aside. What that one gains
  // meanwhile is pushed after the reply in which `leaveTrialSave` returns to it.
  void enterTrialSave();
  void leaveTrialSave();

  // The record with which this session was admitted. It serves on both ports.
  Ptr<WS_Login4VerifyC> ticket() const;
  // A record that lasts as long as the connection. It isn't stored, and isn't rolled back.
  template <class R>
  R& sessionRecord() {
    return static_cast<R&>(sessionRecord(R::typeInfo()));
  }

  // Gives the fields that a refusal of this request will carry, wherever it is thrown.
  template <class Reply>
  void refusalCarries(const Reply& fields) {
    refusalFields = Ptr<Record>(new Reply(fields));
  }
  // Answers with a refusal but commits, for a failed try that must be counted. Return after it.
  void failAndCommit(const Text& tip) { failure = tip; }

  // For the frame.
  Connection& connection;
  Ptr<Record> refusalFields;
  Text failure;

 private:
  Record& sessionRecord(const RecordType& type);
};

// What a session must have reached before a request is accepted.
enum class Needs {
  Nothing,  // not even a ticket
  Ticket,   // possibly no nickname yet
  Account,  // a nickname; a current save is loaded only when the handler asks for it
  Save,     // a current save; it is seated before the handler runs
};

struct Handling {
  Needs needs = Needs::Save;
  // A text field of the reply that carries a refusal's tip, besides `tips`. A reply that has
  // neither is preceded by the tip as a toast.
  const char* tipIn = nullptr;
};

// A handler without its types; `on` makes it.
struct Handler {
  const RecordType *ask, *reply;
  Handling handling;
  std::function<Ptr<Record>(Call&, const Record& ask)> run;
};
void addHandler(WS_Enum id, Handler handler);

// Handles a request. `handler` takes `(Call&, const Ask&)`, or `(Call&)` alone, and returns the
// reply, by value or as a Ptr, or nothing. The frame sets `isSuc` where the reply has it.
template <class Ask, class Reply, class F>
void on(const Message<Ask, Reply>& message, Handling handling, F handler) {
  auto run = [handler](Call& c, [[maybe_unused]] const Record& ask) -> Ptr<Record> {
    auto handle = [&]() -> decltype(auto) {
      if constexpr (std::is_invocable_v<F, Call&>) return handler(c);
      else return handler(c, static_cast<const Ask&>(ask));
    };
    using Result = std::remove_cvref_t<decltype(handle())>;
    if constexpr (std::is_void_v<Result>) {
      handle();
      return nullptr;
    } else if constexpr (std::is_same_v<Result, Ptr<Reply>>) {
      return handle();
    } else {
      static_assert(std::is_same_v<Result, Reply>, "the handler returns another message's reply");
      return new Reply(handle());
    }
  };
  addHandler(message.id, {&Ask::typeInfo(), &Reply::typeInfo(), handling, run});
}
template <class Ask, class Reply, class F>
void on(const Message<Ask, Reply>& message, F handler) {
  on(message, Handling{}, std::move(handler));
}

// Adds the script line `server WORD …`, which only a server under --test obeys. It runs as one
// transaction for the account of the game that plays the script. A text that it returns is printed.
void onTestOrder(const char* word, std::function<Text(Account&, const Text& rest)> order);

}  // namespace server

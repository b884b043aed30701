// Sessions, and the road of one request.
#include "server/frame/connection.h"

#include "base/log.h"
#include "net/protocol/frames.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/state_messages.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

// Holds the admitted connections by account without owning them, so a connection must take itself
// out before it dies.
std::map<int, Connection*> sessions;
// Waits for `reportEndedSessions`, because a session may end in the midst of a transaction and the
// listeners need one of their own.
std::vector<int> endedSessions;

// Made at first use, so a feature that registers during static initialisation finds the map ready.
std::map<WS_Enum, Handler>& handlers() {
  static std::map<WS_Enum, Handler> all;
  return all;
}

// What answers an id that is no request.
Handler missingHandler(WS_Enum id) {
  const MessageInfo* known = findMessage(id);
  // A known request without a handler is refused in its own reply type; a push or an unknown id
  // gets the plain `WS_NormalRC`.
  return {&NoBody::typeInfo(),
          known && !known->isPush() ? &known->reply() : &WS_NormalRC::typeInfo(),
          {.needs = Needs::Ticket},
          [](Call&, const Record&) -> Ptr<Record> { refuse(kBadRequest); }};
}

// False when the record has no such field.
template <class T>
bool setField(Record& record, const char* name, Type::Kind kind, const T& value) {
  const Field* field = record.recordType().find(name);
  // The write below goes through an untyped pointer, so a field of another kind must be turned
  // away here.
  if (!field || field->type->kind != kind) return false;
  // The cast to void* gives the start of the whole derived object, from which the field's offset
  // counts.
  field->type->assign(static_cast<char*>(dynamic_cast<void*>(&record)) + field->offset, &value);
  return true;
}

Text toastEnvelope(const Text& text) {
  WS_FreeFlushTextChatRC toast;
  toast.text = text;
  toast.type = 1;
  return frames::envelope(kFreeFlushTextChat.id, 0, frames::body(toast));
}

void addReply(List<Text>& out, const WS_Msg& request, const Record& reply) {
  out.add(frames::envelope(request.eTag, request.tag, frames::body(reply)));
}

// The tip goes into `tips` and into the field that the handler names, as far as the reply has
// them. If neither can hold it, a toast ahead of the reply carries it, so the player still reads
// the reason.
void addRefusal(List<Text>& out, const WS_Msg& request, const Handler& handler,
                const Refusal& refusal) {
  const Ptr<Record> reply = refusal.fields ? refusal.fields : Ptr<Record>(handler.reply->create());
  setField(*reply, "isSuc", Type::Bool, false);
  bool isTold = setField(*reply, "tips", Type::String, refusal.tip);
  if (const char* field = handler.handling.tipIn) {
    isTold |= setField(*reply, field, Type::String, refusal.tip);
  }
  if (!isTold && refusal.tip) out.add(toastEnvelope(refusal.tip));
  addReply(out, request, *reply);
}

// Needs build on each other: a handler that asks for a save is also checked for a ticket and a
// name, in that order.
void checkNeeds(Call& c, Needs needs) {
  if (needs >= Needs::Ticket && c.id() == 0) refuse("请先登录。");
  if (needs >= Needs::Account && c.nick().isNone()) refuse("请先取一个名字。");
  if (needs >= Needs::Save) c.save();
}

Ptr<Record> readAsk(const WS_Msg& request, const RecordType& type) {
  try {
    return frames::readBody(request.data, type);
  } catch (const std::exception&) {
    // Turns an unreadable body into an ordinary refusal, which `handle` answers without logging a
    // server error.
    refuse(kBadRequest);
  }
}

}  // namespace

void addHandler(WS_Enum id, Handler handler) {
  // `try_emplace` keeps the first handler, so a second one for the same id shows up as an error
  // instead of replacing it.
  if (!handlers().try_emplace(id, std::move(handler)).second) {
    throw GameError("two handlers for " + nameOf(id).str());
  }
}

bool hasHandler(WS_Enum id) { return handlers().contains(id); }

Connection* sessionOf(int account) {
  const auto found = sessions.find(account);
  return found == sessions.end() ? nullptr : found->second;
}

std::vector<int> onlineAccounts() {
  std::vector<int> ids;
  for (const auto& [id, session] : sessions) ids.push_back(id);
  return ids;
}

void reportEndedSessions() {
  while (!endedSessions.empty()) {
    Account account(endedSessions.back());
    // Taken off the list before the listeners run, so one that throws is logged and not repeated,
    // and the remaining sessions still get their turn.
    endedSessions.pop_back();
    try {
      transact([&] { hooks::afterLeave(account); });
    } catch (...) {
      logCaught("end of a session");
    }
  }
}

Connection::~Connection() {
  // A connection that has been replaced must not remove its successor's entry.
  if (sessionOf(state.account) == this) sessions.erase(state.account);
}

void Connection::admit() {
  Connection* earlier = sessionOf(state.account);
  // The new session takes the entry before the earlier one ends. `end` then finds that the entry
  // isn't its own, and neither erases it nor reports the account as having left.
  sessions[state.account] = this;
  if (earlier && earlier != this) earlier->end();
}

void Connection::end(const Text& notice) {
  if (hasEnded_) return;
  if (notice) send({toastEnvelope(notice)});
  // Set before `disconnect`, so a further call to `end` from there does nothing.
  hasEnded_ = true;
  if (sessionOf(state.account) == this) {
    sessions.erase(state.account);
    endedSessions.push_back(state.account);
  }
  disconnect();
}

// Returns the caller's pushes and the reply.
List<Text> Connection::carryOut(const WS_Msg& request, const Handler& handler,
                                Ptr<Record>& refusalFields) {
  // Without the commit below, an exception leaves through this object's destructor, and no pushes
  // are delivered.
  Transaction transaction;
  List<Text> answer = New;
  {
    Call call(*this);
    Ptr<Record> reply;
    try {
      checkNeeds(call, handler.handling.needs);
      reply = handler.run(call, *readAsk(request, *handler.ask));
    } catch (...) {
      // The call dies as the exception passes, so the fields it prepared for the refusal are
      // handed out first.
      refusalFields = call.refusalFields;
      throw;
    }
    // A handler that sets `failure` and returns is answered as refused, yet its changes are
    // committed. One that throws never reaches the commit.
    if (!call.failure.isNone()) {
      addRefusal(answer, request, handler, {call.failure, reply ? reply : call.refusalFields});
    } else {
      if (!reply) reply = handler.reply->create();
      setField(*reply, "isSuc", Type::Bool, true);
      addReply(answer, request, *reply);
    }
    transaction.commit();
  }
  // Follows the commit, so nobody hears of changes that were not kept. The caller's own pushes
  // come before his reply.
  List<Text> out = transaction.deliver(state.account);
  out.addAll(answer);
  return out;
}

void Connection::handle(const WS_Msg& request) {
  if (hasEnded_) return;
  const auto found = handlers().find(request.eTag);
  const Handler handler = found != handlers().end() ? found->second : missingHandler(request.eTag);
  // Handlers change the session's state directly, outside the transaction, so both catch blocks
  // must put it back by hand.
  const State before = state;
  Ptr<Record> refusalFields;
  List<Text> out;
  try {
    out = carryOut(request, handler, refusalFields);
  } catch (const Refusal& refusal) {
    state = before;
    addRefusal(out, request, handler,
               {refusal.tip, refusal.fields ? refusal.fields : refusalFields});
  } catch (...) {
    state = before;
    logCaught(nameOf(request.eTag));
    addRefusal(out, request, handler, {"服务器出错了，请稍后再试。", refusalFields});
  }
  state.isEntering = false;
  // Pushes held back during a trial follow the reply, because that reply first brings the client
  // back to the save they concern. After a refusal the flag is restored to false, and they go on
  // waiting.
  if (std::exchange(state.isReturning, false)) {
    for (const Text& push : std::exchange(state.heldPushes, {})) out.add(push);
    state.aside.reset();
  }
  send(out);
}

Call::Call(Connection& from)
    : Seat(Later{}, from.state.account, from.state.save), connection(from) {}

Port Call::port() const { return connection.port; }
bool Call::isPlaying() const { return connection.state.save.has_value(); }

void Call::enter(SaveDataE kind) {
  Connection::State& state = connection.state;
  state.save = kind;
  // Entering a save in this way gives up a trial's way back, along with the pushes held for it.
  state.aside.reset();
  state.heldPushes.clear();
  state.isEntering = true;
  switchTo(kind);
}

void Call::enterTrialSave() {
  Connection::State& state = connection.state;
  // Kept if already set: entering again during a trial would otherwise overwrite the way back with
  // the trial's own save.
  if (!state.aside) state.aside = kind();
  state.save = SaveDataE::Free_JuQing;
  state.isEntering = true;
  switchTo(*state.save);
}

void Call::leaveTrialSave() {
  Connection::State& state = connection.state;
  if (!state.aside) refuse("你不在历练中。");
  state.save = state.aside;
  // `aside` stays set for now; `handle` clears it once the reply is ready.
  state.isReturning = true;
  switchTo(*state.save);
}

Ptr<WS_Login4VerifyC> Call::ticket() const {
  Ptr<WS_Login4VerifyC> ticket = New;
  ticket->id = connection.state.account;
  ticket->key = connection.state.ticket;
  return ticket;
}

Record& Call::sessionRecord(const RecordType& type) {
  // Filed by the type's address and kept as long as the connection. `handle` restores just
  // `state`, so a refused request doesn't undo changes made here.
  Ptr<Record>& record = connection.records[&type];
  if (!record) record = type.create();
  return *record;
}

}  // namespace server

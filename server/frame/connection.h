#pragma once
#include <map>

#include "server/call.h"

struct WS_Msg;

namespace server {

// One WebSocket client, and its session once it has shown a ticket. The listeners and the tests
// derive from it and say how envelopes travel.
class Connection {
 public:
  Connection(Port port, Text address) : port(port), address(std::move(address)) {}
  virtual ~Connection();
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;

  // Runs one request as a transaction, and answers it in every case.
  void handle(const WS_Msg& request);
  // Makes this the one session of `state.account`, and ends an earlier one.
  void admit();
  // Ends the session and closes the connection; a `notice` is shown to the player first.
  void end(const Text& notice = {});
  bool hasEnded() const { return hasEnded_; }

  // Sends envelopes that the client handles in their order.
  virtual void send(const List<Text>& envelopes) = 0;

  // What a refused request leaves unchanged.
  struct State {
    int account = 0;  // 0 before the ticket
    Text ticket;
    std::optional<SaveDataE> save;   // the current one
    std::optional<SaveDataE> aside;  // what the client keeps while it plays a trial's save
    std::vector<Text> heldPushes;    // for that one
    bool isEntering = false;         // the reply brings the whole save
    bool isReturning = false;        // the reply brings the client back to `aside`
  };

  const Port port;
  const Text address;
  State state;
  std::map<const RecordType*, Ptr<Record>> records;

 private:
  virtual void disconnect() = 0;
  List<Text> carryOut(const WS_Msg& request, const Handler& handler, Ptr<Record>& refusalFields);

  bool hasEnded_ = false;
};

// Whether a feature answers requests of this id.
bool hasHandler(WS_Enum id);
// An account's session; null while it is offline.
Connection* sessionOf(int account);
// The accounts that have one, by id.
std::vector<int> onlineAccounts();
// Runs `hooks::afterLeave` for the sessions that have ended. Call it outside any transaction.
void reportEndedSessions();

}  // namespace server

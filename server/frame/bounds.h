#pragma once
#include "server/frame/world.h"

namespace server {

// What protects the server from its clients: assets/server/bounds.json. Of the bounds for one
// address only `connectionsFromThisMachine` and `wrongPasswords` hold for this machine's own.
struct Bounds : Record {
  int connections = 0, connectionsPerAddress = 0;
  int connectionsFromThisMachine = 0;  // a program here that opens idle ones shuts nobody out
  int secondsForHttp = 0;              // to send a request and read the answer
  int secondsUntilTicket = 0;          // then a socket that has shown none is closed
  int frameBytesBeforeTicket = 0;      // afterwards `frames::kMaxClientFrame`
  int sendQueueBytes = 0;              // a client that lets more pile up is dropped
  double requestsPerSecond = 0;        // a faster player waits
  double requestBurst = 0;             // so many may come at once
  int bytesPerRequest = 0;             // a large frame counts as several more
  int waitingLoginsPerAddress = 0;     // whose passwords are still to be hashed
  int wrongPasswords = 0;              // for one name from one address, in `lockSeconds`
  int wrongPasswordsPerAddress = 0;    // for all names
  int lockSeconds = 0;
  int newAccountsPerHour = 0;  // from one address
  FIELDS(Bounds, connections, connectionsPerAddress, connectionsFromThisMachine, secondsForHttp,
         secondsUntilTicket, frameBytesBeforeTicket, sendQueueBytes, requestsPerSecond,
         requestBurst, bytesPerRequest, waitingLoginsPerAddress, wrongPasswords,
         wrongPasswordsPerAddress, lockSeconds, newAccountsPerHour)
};

inline const Bounds& bounds() { return numbers<Bounds>("bounds"); }

inline bool isThisMachine(const Text& address) {
  return address.startsWith("127.") || address == "::1";
}

}  // namespace server

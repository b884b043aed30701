#pragma once
#include <memory>

#include "core/child_process.h"
#include "net/protocol/cipher_keys.h"
#include "net/protocol/frames.h"

struct WS_Login4UserNameRC;
struct WS_Login4VerifyC;

// The real lumvael-server and a blocking client of it, for tests and benchmarks.
namespace server {

// A server on free ports. Its keys become this process's deployment values.
class ServerProcess {
 public:
  enum Mode { ByHand, UnderTest };
  // Throws when it doesn't come up.
  ServerProcess(const Text& folder, Mode mode);
  ~ServerProcess();
  // An order of server/process/test_control.h; throws unless it is obeyed.
  void order(const Text& line);

  ChildProcess process;
  Ptr<CipherKeys> keys;
  int httpPort = 0, regionPort = 0, otherPort = 0;
};

// Whatever finds the connection closed throws.
class RemoteClient {
 public:
  // Connects to the region, without logging in.
  explicit RemoteClient(const ServerProcess& server, const char* path = "/Chat");
  ~RemoteClient();

  // Logs in as the player with this nickname, who is made at the first time, and enters the upper
  // world. Returns the save's JSON.
  Text enter(const Text& nick);
  // The first two steps of that. Another client can show the same ticket.
  Ptr<WS_Login4UserNameRC> logIn(const Text& nick);
  void show(const WS_Login4VerifyC& ticket);
  int id() const { return id_; }

  template <class Ask, class Reply>
  Ptr<Reply> ask(const Message<Ask, Reply>& message, const Text& json = "{}") {
    return frames::readBody<Reply>(askRaw(message.id, json));
  }
  // Returns the reply's JSON; pushes are skipped.
  Text askRaw(WS_Enum id, const Text& json);
  void sendFrame(const Text& frame);

 private:
  struct Stream;
  const ServerProcess& server_;
  std::unique_ptr<Stream> stream_;
  int id_ = 0, lastTag_ = 0;
};

}  // namespace server

#pragma once
#include <deque>
#include <set>
#include <string>
#include <vector>

#include "net/protocol/nonsense.h"
#include "server/frame/connection.h"

namespace server {

// What a test makes go wrong on a link.
struct Fault {
  enum Kind { DropBeforeCommit, DropAfterCommit, Garbage, Silence, Unheard, Flood } kind;
  std::optional<WS_Enum> request;  // which request meets it; the next one by default
};

// A reply of nonsense in place of the answer to the next request with this id, on any link. Until
// then every other id is logged once, so that a test learns what a script sends.
struct NonsenseReply {
  WS_Enum request;
  Nonsense kind;
  std::set<WS_Enum> passed;
};

// A connection whose messages travel as enciphered frames. The listener derives the socket from it.
class Link : public Connection {
 public:
  // What all links share.
  struct Settings {
    Text key;
    // Set in lock-step: frames are held until `handleHeldFrames`, and this hears of each frame and
    // of each link that closes.
    std::function<void()> onChange;
  };
  static inline Settings settings;

  Link(Port port, Text address, int remotePort);
  ~Link() override;
  // The open link whose client uses this local port; null when there is none.
  static Link* fromRemotePort(int port);

  // Takes a frame and returns its requests, for `answer`; in lock-step it is held instead. One
  // that can't be read ends the link.
  std::vector<Ptr<WS_Msg>> receive(std::string frame);
  void answer(const WS_Msg& request);
  void handleHeldFrames();
  void send(const List<Text>& envelopes) override;
  long framesReceived() const { return received_; }
  long framesSent() const { return sent_; }

  // Drops, garbage and floods happen at once unless they name a request.
  void inject(const Fault& fault);
  static void inject(NonsenseReply reply) { nonsense_ = std::move(reply); }

 private:
  virtual void write(std::string frame) = 0;
  std::vector<Ptr<WS_Msg>> requestsOf(const Text& frame);
  void sendFrame(const Text& frame);
  void strike(Fault::Kind kind, const WS_Msg* request);
  bool answersWithNonsense(const WS_Msg& request);

  const int remotePort_;
  long received_ = 0, sent_ = 0;
  std::deque<Text> held_;
  std::optional<Fault> fault_;
  bool isMute_ = false;
  static inline std::optional<NonsenseReply> nonsense_;
};

}  // namespace server

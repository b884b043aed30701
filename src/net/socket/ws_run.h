#pragma once
#include <chrono>
#include <map>
#include <memory>
#include <mutex>

#include "base/list.h"
#include "net/socket/traffic.h"

class WebSocket;
enum class WS_Enum : int;
struct WS_Msg;

// The one connection to the game server. It tags and enciphers requests, and hands each envelope
// that comes to the push handler of its id, or else to the callback of its tag. Features don't
// use it directly: see net/request.h.
//
// The socket's thread unpacks the frames; the main-thread queue is the receive queue. So every
// callback runs on the main thread, in the order of arrival. Every operation may be called on any
// thread. Tags and push handlers last for the whole run.
class WS_Run {
 public:
  using Callback = std::function<void(const Text& data)>;
  static WS_Run& GI();

  // Connects to `KV::m_sPort` of the server's host. An earlier connection ends silently.
  void Start();
  // Ends the connection silently, without opening another. What it still brings is dropped.
  void ReConnect();
  // The same at the program's end; waits a moment for the goodbye to leave.
  void Quit();
  // False at once while connecting.
  bool getIsConnected() const { return traffic().isOpen; }
  Traffic traffic() const;

  // The socket has opened; it was lost, never opened, or brought something that is no envelope.
  // Set on the main thread, before `Start`.
  std::function<void()> onConnected, onLost;

  // Sets the one handler of a push. A second one for the same id throws.
  void AddEnumCB(WS_Enum id, Callback handler);
  // Sends `data`, a record as JSON text, or with `isSend` false keeps it for `PostListMsg`.
  void WS_Post(const Text& data, WS_Enum e, Callback a, bool isSend);
  // Sends the kept requests as one batch.
  void PostListMsg();
  // Dispatches one envelope, on the main thread. Throws when its record can't be read.
  void doMsg(const WS_Msg& msg);

 private:
  void OnMessage(int connection, const Text& frame, const Text& key);
  void dispatch(const WS_Msg& msg);
  // Queues a step that is skipped when the client has left that connection by then.
  void queueFor(int connection, std::function<void()> step);
  void queueLoss(int connection);

  mutable std::mutex lock_;
  std::shared_ptr<WebSocket> m_oWS;
  int connection_ = 0;            // grows whenever the client leaves a connection
  int uID = 0;                    // the next tag
  std::map<int, Callback> dicCB;  // requests that wait for their reply, by tag
  std::map<WS_Enum, Callback> dicEnumCB;
  List<Text> postList;  // the frames kept for the next batch
  std::chrono::steady_clock::time_point lastPost_;
};

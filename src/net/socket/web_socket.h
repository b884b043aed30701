#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "net/socket/traffic.h"

// One WebSocket connection, on a thread of its own. It is never opened a second time.
class WebSocket {
 public:
  struct Options {
    std::string host, port, path, origin;
    size_t largestFrame = 0;  // a larger one ends the connection
    bool pings = false;       // a ping that stays unanswered ends the connection
  };
  // Called on the socket's thread, one at a time and in order. `opened` and `lost` run under the
  // socket's lock: they may only queue work. `lost` also follows a connection that never opened.
  struct Events {
    std::function<void()> opened;
    std::function<void(std::string frame)> received;
    std::function<void(const std::string& reason)> lost;
  };

  // Begins to connect.
  WebSocket(Options options, Events events);
  ~WebSocket() { close(); }

  // Sends a text frame; it is dropped unless the socket is open. Never blocks.
  void send(std::string frame);
  // Ends the connection after what was sent, without `lost`. Never blocks.
  void close();
  // Waits for the thread to end; false when the time ran out.
  bool waitUntilEnded(std::chrono::milliseconds most);
  Traffic traffic() const;

 private:
  class Connection;
  std::shared_ptr<Connection> connection_;  // shared with the thread
};

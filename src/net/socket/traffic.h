#pragma once

// The state of one socket. A script that runs in lock-step with the server waits on it.
struct Traffic {
  bool isConnecting = false, isOpen = false;  // each changes together with its queued event
  int localPort = 0;
  long sent = 0;     // frames handed to the socket
  long handled = 0;  // frames received and passed on, also unreadable ones
};

// That of the current socket; all zero without one. Callable on any thread.
Traffic socketTraffic();

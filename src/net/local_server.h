#pragma once
#include <functional>
#include <vector>

#include "base/text.h"

class ChildProcess;
struct CipherKeys;

// The server that a game without a configured address starts for itself: on free loopback ports,
// with random keys and its data in server/ of the data folder. It ends with the game.
namespace localServer {

// Makes sure that the game has a server: the configured one, or else its own. When that can't
// start, a toast says so, no address is set and the answer is false.
bool start();
// Starts the game's own server again if it has died. Call it before an HTTP request.
void revive();
void stop();

// For scripts.

// Replaces how `start` and `revive` bring the server up. `launcher` throws when it can't.
void setLauncher(std::function<void()> launcher);
// Starts the process unless it runs, and returns whether it did. Throws when it can't.
bool launch(const std::vector<Text>& moreArguments);
// Null while none has been started, and after `stop`.
ChildProcess* process();
// Makes these the run's deployment values.
void use(const Text& address, const CipherKeys& keys);

}  // namespace localServer

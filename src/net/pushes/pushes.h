#pragma once
// The server's pushes that no feature handles itself lie in this folder:
//   state_pushes.cpp   one part of the player's state is replaced
//   gain_pushes.cpp    gains and losses that the player is told about
//   world_pushes.cpp   persons, cities, rankings and auctions

#include "net/request.h"
#include "persons/rules/manage_person.h"

// The player's record while a game of the online world is loaded, else none.
Ptr<M_PData> onlinePlayer();

// As `onPush`, for a push that changes the running game: `handler` gets the player and the body.
// Without a player the push is dropped.
template <class Body, class Handler>
PushHandler onGamePush(Push<Body> push, Handler handler) {
  return onPush(push, [handler](const Body& body) {
    if (const Ptr<M_PData> self = onlinePlayer()) handler(*self, body);
  });
}

// Runs `action` once, so many seconds after the last call with this name.
void afterLastCall(const Text& name, float seconds, std::function<void()> action);

// Puts a gift into the player's bag, and tells him.
void WS_GM_Add_GiftFun(const Text& name, double num);

// Optional hook, asked with the text of each gain of goods that is shown. True: an advert waits for
// its reward and shows that text itself.
inline std::function<bool(const Text& message)> takeAsAdvertReward;

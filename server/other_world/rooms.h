#pragma once
// The rooms of the other world, and who is in them. A room starts with its first player, takes
// players for two days and ends after seven; it is deleted when its last player has left.
//
// A player is a member of one room at most, and plays there on his save `YueKa_Son`. Six residents
// join every room when it starts; they have no such save, and may be in several rooms at once.
//
// The save is deleted when he leaves or ascends. Ascension changes the ancestor's save in place
// (ascension.cpp). Stones and score wait outside both saves.
//
// `Room` and `Member` are copies of their rows: change them through the operations here.
#include <optional>
#include <vector>

#include "core/online_parts.h"
#include "data/camps.h"
#include "server/call.h"
#include "server/community/chat.h"

struct WS_GetFreeSaveDataRC;

namespace server::rooms {

inline constexpr SaveDataE kDescendant = SaveDataE::YueKa_Son;
using camps::kEvil, camps::kIndependent, camps::kRighteous;
using onlinePart::kFamilySeat;

struct Room {
  bool hasStarted() const { return startTime != 0; }
  int endTime() const;

  int id = 0;
  int realm = 0;      // the major realm, 2 for 筑基
  int startTime = 0;  // 0 while it waits for its first player
  bool isOver = false;
};

struct Member {
  // Whether he still takes part: he hasn't fallen or ascended, and the room runs.
  bool isInGame() const;

  int room = 0, account = 0;
  int camp = 0;
  Text seat;  // the cell of part 2 at which he founded his faction, as a key
  bool isEnded = false, isAscended = false;
  double score = 0;
  bool isScorePaid = false;
};

// The room with this id, which may come from a client.
std::optional<Room> find(int id);
// The same for a room that is known to exist.
Room get(int id);
// In the order of their joining, the residents first.
std::vector<Member> members(int room);
std::optional<Member> member(int room, int account);
// A player's place in his room.
std::optional<Member> memberOf(const Account& player);
// The same for a handler that serves only descendants; it refuses on any other save.
Member needMember(Seat& seat);
// The members whose session plays their descendant right now: those who may get pushes of the room.
std::vector<Account> playing(int room);

void setCamp(const Member& member, int camp);
// Ends his game: he keeps his row, save and score, and his cultivation stops.
void endGame(const Member& member);
void addScore(const Member& member, double score);
// Puts element stones aside for his ancestor, who fetches them with 1004. Fractions add up.
// Residents get nothing.
void keepStones(const Member& member, const Text& name, double count);

// Writes a line to the chat tab of a member's camp. An independent faction has none.
void tellCamp(const Member& member, const Text& news);
// The room's `World`, `SystemE`, `ZhengYi` or `XieE`; a member's own `JiaZu`.
chat::Channel channel(int room, ChatMode mode);
chat::Channel familyChannel(const Member& member);

}  // namespace server::rooms

namespace server::hooks {

// A room has got its start time. It has no members yet.
inline Listeners<const rooms::Room&> afterRoomStarted;
// Adds the seats that a newcomer of a camp may still get in a started room, the best first.
inline Listeners<const rooms::Room&, int, List<Text>&> listFreeSeats;
// A resident or player has joined at his seat. A player's save exists.
inline Listeners<const rooms::Room&, const rooms::Member&> afterRoomJoined;
// A member is about to leave (301) or ascend: the place to free what he holds. His save still
// exists. It runs once for a member, also when his game or the room has ended.
inline Listeners<const rooms::Room&, const rooms::Member&> beforeRoomLeft;
// The room's time is up; `isOver` is set afterwards.
inline Listeners<const rooms::Room&> beforeRoomEnds;
// The room is about to be deleted, and with it whatever is stored under its id.
inline Listeners<const rooms::Room&> beforeRoomDeleted;

// Scores or kept stones of a started room are about to be read: book what has accrued.
inline Listeners<const rooms::Room&> settleRoom;
// Sets how many places a member holds.
inline Listeners<const rooms::Member&, int&> countPlaces;
// Adds the elements of a room's veins, also before it has started.
inline Listeners<const rooms::Room&, List<Text>&> listRoomElements;
// Adds `CityD` and `resD` to the reply of 400. The descendant is seated, and his save is written
// into the reply afterwards.
inline Listeners<Call&, const rooms::Room&, WS_GetFreeSaveDataRC&> describeRoom;

}  // namespace server::hooks

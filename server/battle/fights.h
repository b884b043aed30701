#pragma once
// Fights that the server runs. A feature says who fights and names what follows:
//
//   fights::onEnd("tower", [](const fights::Ending& end) {     // while it is set up
//     if (end.record.isLeftWin) Seat(end.left).give("灵石", 10);
//   });
//
//   fights::startByPush({.left = fights::partyOf(c),           // in a handler or a job
//                        .right = fights::personsOf(c, {"塔灵"}),
//                        .outcome = "tower"});
//
// Line-up, seed and choices are stored and run again for every step, so a fight survives a
// reconnect and a restart. It goes on while its players are away: a missed turn falls to the battle
// rules, and the chat keeps for them how it ended.
//
// A client that has got a record gets no actions until it asks for the state (2); the fight waits
// for that, or sends what was missed. A fight that has ended stays for an hour: a client that hears
// nothing for six seconds asks for its state and is told the end. No node runs on a save until its
// fight is booked.
#include "battle/rules/mb_rec_data.h"
#include "server/call.h"

namespace server::fights {

struct Side {
  List<Ptr<BattleRoleData>> fighters = New;  // one to five, in slot order
  Ptr<Battle_AI> rules;                      // their battle rules; may be none
  int account = 0;                           // the player who is shown the fight; 0 for nobody
  SaveDataE save = SaveDataE::YueKa_FS;      // where he has to be to see it
  bool isSteered = true;                     // he chooses the actions of this side
  int shield = 0;                            // strength of the team buff "聚灵阵法"
  bool isShieldOfDisciples = false;          // the log says so
};

// A player with his companions and battle rules, at full health unless `withWounds`.
Side partyOf(Seat& seat, bool withWounds = false);
// The same as a team that fights without him, such as that of somebody who is challenged.
Side storedTeamOf(Seat& seat);
// Persons as the seat's map knows them, at full health. An unknown name is logged and left out.
Side personsOf(Seat& seat, const List<Text>& names);

struct Setup {
  Side left, right;
  // `Fuben` leaves the left side's wounds in its save, as the client does. `YueZhanPK` and `BiWuPK`
  // give a time-out to the healthier side, all others to the right one.
  MB_RecTypeE type = MB_RecTypeE::Default;
  Text outcome;  // the name of an `onEnd` handler; none for no handler
  Text data;     // whatever that handler needs
  // For a node's fight: the client runs the `battleEndTo` of `toNode` when it ends.
  Text fromNode, toNode;
  bool isFast = false;    // the client closes a won trial fight by itself
  bool usesPill = false;  // the player has asked to use his tribulation pills
  // Nobody steers, and the end is booked at the start; the players then only watch it.
  bool isBookedAtOnce = false;
};

// A client shows the last blow for so long: news of the outcome waits for that.
inline constexpr double kLastBlowSeconds = 2;

// Starts a fight, and returns the record for the reply that shows it. Refuses when one of its
// players is in another fight.
Ptr<MB_RecData> start(Setup setup);
// Starts a fight and shows it to its players by push 1601; `pk_c` travels with it.
void startByPush(Setup setup, const Text& pk_c = {});
// Fights it out and books the end at once, without showing it. Returns the record that replays it.
Ptr<MB_RecData> decide(Setup setup);

struct Ending {
  const MB_RecData& record;  // the winner, and the fighters and shields as they are at the end
  Ptr<MB_RecData> replay;    // the record that replays it
  int left, right;           // the accounts of the two sides
  SaveDataE leftSave, rightSave;
  Text data;
};
// Says what follows the fights with this `outcome`. It runs once, in the transaction of the last
// action, whether the players are online or not, and must not refuse. `hooks::afterFight` follows.
void onEnd(const char* outcome, std::function<void(const Ending&)> book);

bool isFighting(const Account& account);
// Whether a fight runs on the seat's save whose end isn't booked yet.
bool awaitsOutcome(Seat& seat);
// The `rec_data` of an entry: the fight that runs on the seat's save, or none. The fight then waits
// for the client to show it.
Ptr<MB_RecData> runningRecord(Seat& seat);

}  // namespace server::fights

namespace server::hooks {

// A fight is about to start: a listener may change its fighters, shields and type, or refuse.
inline Listeners<fights::Setup&> beforeFight;

}  // namespace server::hooks

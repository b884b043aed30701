#pragma once
// Fights between accounts, players or residents, on top of server/battle/fights.h:
//
//   versus::onEnd("contest", [](const versus::Result& r) { … });        // while it is set up
//   versus::start({.left = c.id(), .right = rival, .type = MB_RecTypeE::BiWuPK,
//                  .outcome = "contest", .keepsReplay = true});
//
// Everybody fights with his ancestor's party, at full health, and nobody is wounded. Replays are
// kept whole for two weeks, so a change of the tables doesn't alter them.
#include "server/battle/fights.h"

namespace server::versus {

// What the lists know of an ancestor without loading his save. It is noted whenever that save is
// written, in the table `standings (account, power, stones, body_exp, exp)`. The indexes
// `(power DESC, account)` and `(stones DESC, account)` give the order of the rankings.
struct Standing {
  int account = 0;
  int power = 0;  // of his team
  int stones = 0;
  int bodyExp = 0, exp = 0;
};
// For a save that has just been created; later changes are noted by themselves.
void noteStanding(Seat& seat);
// All 0 for an account without an ancestor.
Standing standingOf(int account);
// His place by power, from 1; 0 without an ancestor.
int powerRankOf(int account);

// An ancestor's party with its battle rules, to fight without him.
fights::Side storedTeamOf(int account);
int powerOf(const fights::Side& side);

// Why a player can't be drawn into a fight now, as a tip for himself: he is offline, in another
// fight, in a trial or in a room. Empty when he can.
Text whyBusy(const Account& account);

struct Bout {
  int left = 0, right = 0;   // accounts
  bool isRightLive = false;  // the right one is shown the fight too, and steers his side
  MB_RecTypeE type = MB_RecTypeE::PK;
  Text outcome;  // the name of an `onEnd` handler; none for no handler
  Text data;     // whatever that handler needs
  bool keepsReplay = false;
  bool isDebate = false;  // both send their debaters: see `hooks::lineUpDebaters`
  // Optional. Changes each side before the fight, for a team buff: `side.shield = 500;`
  std::function<void(const Account& owner, fights::Side& side)> prepare;
};

// Starts a live fight and shows it by push 1601. Refuses when one of its players is busy.
void start(const Bout& bout);
// The same without the push, for a reply that carries the record.
Ptr<MB_RecData> startForReply(const Bout& bout);

struct Result {
  int left = 0, right = 0;  // accounts, also of stored teams
  int leftPower = 0, rightPower = 0;
  bool isLeftWin = false;
  int replay = 0;  // the id of the kept record; 0 without `keepsReplay`
  Text data;
};
// Says what follows the bouts with this `outcome`. It runs once, whether the players are online or
// not, and must not refuse.
void onEnd(const char* outcome, std::function<void(const Result&)> book);

// Two stored teams fight it out at once; the `outcome` is booked before it returns.
Result decide(const Bout& bout);

inline constexpr int kReplaySeconds = 14 * kDay;
// Keeps a record that replays a fight, for so long. Clients fetch it by the id that is returned:
// as `save_id` of 1804, and as the text `id` of 500.
int keepReplay(const MB_RecData& replay);
// None when there is no such record, or no longer.
Ptr<MB_RecData> keptReplay(int id);

}  // namespace server::versus

namespace server::hooks {

// Fills in the `fighters` and `rules` of an account's debaters.
inline Listeners<Account&, fights::Side&> lineUpDebaters;

}  // namespace server::hooks

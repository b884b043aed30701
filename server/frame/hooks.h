#pragma once
#include "base/listeners.h"
#include "base/text.h"

struct F_BaseC;
struct MB_RecData;
class MC_ActionOne_D;
struct Mirror;

namespace server {

class Account;
class Call;
class Seat;

// Something that a player has done and that tasks and scores may count.
struct Deed {
  Text name;
  double count = 1;
  Text subject;  // with what or whom; may be none
};

// How features hear of each other. One adds a listener while it is set up,
// `hooks::afterFight.add([](Seat& seat, const MB_RecData& fight, bool isWon) { … });`
// and another calls them all, `hooks::afterFight(c, *fight, isWon);`, within its transaction.
namespace hooks {

// The server has opened its database, at every start.
inline Listeners<> atStart;
// A day of the server's time zone begins. Days that the server missed are made up in order.
inline Listeners<> atMidnight;

// A session has shown its ticket, or has ended.
inline Listeners<Account&> afterVerify, afterLeave;
// Adds the cards to an account's base record.
inline Listeners<Account&, F_BaseC&> describeAccount;
// So much jade is about to be paid to an account.
inline Listeners<Account&, int> beforeJadePaid;
// Multiplies a rate that `Account::rate` is asked for.
inline Listeners<Account&, const Text&, double&> multiplyRate;

// A save has been loaded, once in a transaction: the place to settle what grows with time.
inline Listeners<Seat&> afterSaveLoaded;
// The rules have turned to this save, possibly back from another: the place to install what a
// feature keeps in a global of the rules.
inline Listeners<Seat&> whenSeated;
// A save has changed and was written. Listeners may change records and tables, but no save.
inline Listeners<Seat&> afterSaveWritten;

// Another person takes the player's place in this save, under the same name. Each feature forgets
// what belonged to the former one; his successor's own values are copied in afterwards.
inline Listeners<Seat&> beforeSuccession;

// Idle cultivation has been settled on the client's request.
inline Listeners<Call&> afterCultivation;
// A node has been run for a player.
inline Listeners<Seat&, const MC_ActionOne_D&> afterNode;
// A fight has ended; called for each player in it, with whether he has won.
inline Listeners<Seat&, const MB_RecData&, bool> afterFight;
// See `Seat::report`.
inline Listeners<Seat&, const Deed&> onDeed;

// Adds the server's side of values that the client must agree with: see data/mirror.h.
inline Listeners<Seat&, Mirror&> describeMirror;

}  // namespace hooks
}  // namespace server

#pragma once
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "core/random.h"

// What a player has his fighter do in one turn.
struct FightChoice : Record {
  Text action;  // its name; none leaves the turn to the fighter's battle rules
  Text target;  // a fighter key
  bool isCritical = false;
  FIELDS(FightChoice, action, target, isCritical)
};

// A fight that nobody watches, stepped by calls. It has its own chance and shares nothing with the
// game or with other fights, so the same line-up, seed and choices always give the same fight.
//
//   Fight fight(lineUp, seed);
//   while (!fight.isOver()) {
//     fight.advance();
//     if (fight.chooser()) fight.choose(...);
//   }
class Fight {
 public:
  // Takes the record over, and throws when it has a `fault()`. Fighters with `m_bIsPlayerC` wait
  // for choices. `maxStep`, unless 0, limits the number of actions. A `recording()` is replayed.
  Fight(const Ptr<MB_RecData>& lineUp, uint64_t seed);
  Fight(const Fight&) = delete;
  Fight& operator=(const Fight&) = delete;

  // Runs until one more action is done, or a fighter waits for a choice.
  void advance();
  // The fighter who waits for a choice, or none.
  const BattleRoleData* chooser() const;
  // Why the waiting fighter can't do this, as a tip; empty when he can.
  Text refusalOf(const FightChoice& choice) const;
  // The waiting fighter acts. Throws when the choice is refused.
  void choose(const FightChoice& choice);
  // Runs to the end, leaving every choice to the battle rules.
  void finish();

  bool isOver() const;
  // Whether it ended at the step limit. Then the right side wins; in a duel or contest the side
  // with the larger share of health.
  bool isTimedOut() const { return record().ChaoShiStep != 0 && isOver(); }
  // The number of actions done.
  int steps() const;
  // The fighters as they are now, every action with its result, and in the end the winner.
  const MB_RecData& record() const;
  // A copy of the record with the fighters' states, from which a client joins the fight.
  Ptr<MB_RecData> snapshot() const;
  // A copy of the record that replays the fight from its start.
  Ptr<MB_RecData> recording() const;

 private:
  void checkStepLimit();
  void timeOut();

  chance::Generator chance_;
  Battles battles_;
  Ptr<MB_InitAction> battle_;
};

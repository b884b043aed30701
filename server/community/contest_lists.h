#pragma once
// The rank lists of the weekly contests: who has entered, who has fought whom, and the places.
// A list is named by its week and its index; community/rules/contest_rules.h tells the indexes.
//
// It is made when somebody first needs it: its residents enter and fight their ten fights then, for
// real. A player's fight with a resident counts for the player alone.
#include <optional>
#include <vector>

#include "server/call.h"

namespace server::contests {

// The residents who enter one list: so many, spread evenly over these realms.
struct ResidentField : Record {
  int idx = 0, lowestRealm = 0, highestRealm = 0, count = 0;
  FIELDS(ResidentField, idx, lowestRealm, highestRealm, count)
};

// assets/server/contests.json
struct ContestNumbers : Record {
  int fights = 0;           // for each contestant and week
  int queueSeconds = 0;     // who hasn't polled for so long has left the queue
  int summitEntries = 0;    // a day
  List<int> sectWarStones;  // by place
  List<Ptr<ResidentField>> residents;
  FIELDS(ContestNumbers, fights, queueSeconds, summitEntries, sectWarStones, residents)
};
inline const ContestNumbers& contestNumbers() { return numbers<ContestNumbers>("contests"); }

// A contestant in one list.
struct Entry {
  int fights() const { return wins + losses; }

  int id = 0, week = 0, idx = 0, account = 0;
  int wins = 0, losses = 0;
  int power = 0;   // in his last fight
  int daoAge = 0;  // in game years, when he entered
  int sect = 0;    // for which he fights in the sect war
  Text post;
};

// A sect in the war, with the sums of its members.
struct WarringSect {
  // A member's part of the sect's stones.
  int shareOf(const Entry& member) const;

  int id = 0;
  Text name;
  int wins = 0, losses = 0, power = 0;
  int stones = 0;  // what its place earns
};

bool isList(int idx);
// Makes this week's list at its first use: the residents enter and fight among themselves. That
// takes long, so refuse afterwards with `failAndCommit`, or each refused try does it again.
void openList(int idx);

// The contestants, the best first.
std::vector<Entry> ranked(int week, int idx);
std::vector<WarringSect> rankedSects(int week);
// Somebody's entries of this week.
std::vector<Entry> entriesOf(int account);
std::optional<Entry> entryById(int id);

// Enters an account, or a sect, in this week's open list.
Entry enter(const Account& account, int idx);
void enterSect(int sect);
bool isSectEntered(int sect);

// Starts a live fight. A resident, who has had his fights, stands on the right and books nothing.
void startFight(const Entry& left, const Entry& right);
int runningFights(int week, int idx);

}  // namespace server::contests

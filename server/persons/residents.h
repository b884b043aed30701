#pragma once
// The residents (老住户): accounts made from assets/server/residents.json, with real ancestor
// saves, that nobody can log in to. They fill rankings, sects, rooms and the auction by the same
// rules as players, and never chat. A row added to the table moves in at the next start.
#include <vector>

#include "server/call.h"

namespace server {

// One row of the table.
struct Resident : Record {
  // The name with the mark, which no player's nickname can have.
  Text nick() const { return name + "·住户"; }
  // The major realm of his better track, from 1.
  int realm() const { return (std::max(stage, bodyStage) - 1) / 9 + 1; }

  Text name;
  bool isFemale = false;
  int stage = 0, bodyStage = 0;  // on the two tracks, nine to a realm
  int aptitude = 0;
  List<Text> arts;  // all equipped, so at most one of each kind
  int artLevel = 0;
  FIELDS(Resident, name, isFemale, stage, bodyStage, aptitude, arts, artLevel)
};

struct ResidentTable : Record {
  List<Ptr<Resident>> rows;  // the weakest first
  FIELDS(ResidentTable, rows)
};

// The residents of these realms, in the table's order. No save is loaded.
std::vector<Account> residents(int lowestRealm = 1, int highestRealm = 9);
// Null for a player.
const Resident* residentRow(const Account& account);

// Gives every resident what a feature wants him to have. Call it while the feature is set up.
// `furnish` runs once for each resident and `step`, also in a database that is older than the step.
//
//   furnishResidents("talents", [](Seat& seat, const Resident& row) { … });
void furnishResidents(const char* step, std::function<void(Seat&, const Resident&)> furnish);

namespace hooks {
// At every start, once all residents are there and furnished.
inline Listeners<> afterResidents;
}  // namespace hooks

}  // namespace server

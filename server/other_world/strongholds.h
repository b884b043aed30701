#pragma once
// The map of a room: 11 × 11 places, who holds them, and the seats of the factions.
//
//   strongholds.cpp            the stored map; founding, changing hands, freeing
//   stronghold_attacks.cpp     defenders, attacks and sieges (403, 501 to 504), 法尊
//   stronghold_yield.cpp       copper, stones, veins and score (600 to 602)
//   stronghold_residents.cpp   the residents' attacks
//
// An attack is booked when it starts and only then played out, so two never meet. Yield is settled
// for the whole room before a holder or a camp changes, and whenever somebody asks.
#include <map>

#include "faction/rules/strongholds.h"
#include "server/battle/fights.h"
#include "server/other_world/rooms.h"

namespace server::strongholds {

struct CityRow : Record {
  Text name;
  List<int> pos;
  int population = 0, prosperity = 0;
  int stones = 0;  // its stock, for each major realm of the room
  FIELDS(CityRow, name, pos, population, prosperity, stones)
};

struct VeinRow : Record {
  List<int> pos;
  int element = 0;  // counted from the room's first element
  int stonesADay = 0;
  FIELDS(VeinRow, pos, element, stonesADay)
};

struct MineRow : Record {
  Text name;
  List<int> pos;
  int copper = 0;
  FIELDS(MineRow, name, pos, copper)
};

// assets/server/strongholds.json
struct MapNumbers : Record {
  int radius = 0;
  Ptr<CityRow> village;  // every cell without a city
  List<Ptr<CityRow>> cities;
  List<List<int>> righteousSeats, evilSeats;  // in the order in which they are given out
  List<Ptr<VeinRow>> veins;
  List<Ptr<MineRow>> mines;
  List<Text> elements;
  int villageScore = 0, cityScore = 0;  // a day; also their weights in a camp's veins
  double shareDugADay = 0;              // of a city's first stock
  double shareOfADig = 0;               // of the stock that is left
  List<int> residentRestHours;          // the least and the most between two attacks
  double lawgiverStrength = 0;          // 法尊, beside somebody who can ascend
  FIELDS(MapNumbers, radius, village, cities, righteousSeats, evilSeats, veins, mines, elements,
         villageScore, cityScore, shareDugADay, shareOfADig, residentRestHours, lawgiverStrength)
};
const MapNumbers& mapNumbers();

// What a cell is in every room.
struct Site {
  bool isCity() const { return city != mapNumbers().village; }

  int x = 0, y = 0;
  Ptr<CityRow> city;
  Ptr<VeinRow> vein;
  Ptr<MineRow> mine;
  bool isSeat = false;
};
const std::map<Text, Site>& sites();

// A cell of one room. It is a copy of its row: see `store`.
struct Place {
  const Site& site() const { return sites().at(cell); }
  // Whether it is the seat of a faction that is still in the game.
  bool isLivingSeat() const { return founder != 0 && !isEnded; }
  int truceEnd() const { return truceStart + strongholdRules::kTruceSeconds; }

  int room = 0;
  Text cell;
  int holder = 0;    // an account; 0 for nobody
  double stock = 0;  // the spirit stones of a city, or the copper of a mine
  int founder = 0;   // of a seat
  int truceStart = 0;
  bool hasFallen = false, isEnded = false;
};

// All places of a room, by cell.
using Places = std::map<Text, Place>;
Places placesOf(int room);
std::vector<Place> placesHeldBy(const rooms::Member& member);
// Refuses a cell that the map doesn't have.
Place placeAt(int room, const Text& cell);
void store(const Place& place);

// Stores a place with a new holder, 0 for nobody, and tells the room. Settle the yield first.
void handOver(Place place, int holder);
// Ends a member's seat and frees what he holds.
void dissolve(const rooms::Member& member);

// The name of the stones that a vein gives in a room.
Text stoneOf(const rooms::Room& room, const VeinRow& vein);
// The save with which a member fights: a resident has only his ancestor.
SaveDataE saveOf(int account);
// The caller as a member whose game runs; refuses otherwise.
rooms::Member needMemberInGame(Call& c);

// stronghold_yield.cpp

// Books what the room's places have yielded until now. Call it before a holder or a camp changes.
void settleYield(const rooms::Room& room);

// stronghold_attacks.cpp

// What a member may attack on the map as it is now.
class Front {
 public:
  explicit Front(const rooms::Member& attacker);
  const Places& places() const { return places_; }
  // Why he can't attack or besiege a place, as a tip; empty when he can.
  Text objection(const Place& place, bool isSiege) const;

 private:
  bool isOwnSide(int account) const;

  rooms::Member attacker_;
  std::map<int, int> camps_;  // by account
  Places places_;
  std::set<Text> inReach_;
};

// Who would defend a place. Somebody must be seated.
fights::Side defendersOf(Seat& attacker, const Place& place, bool isSiege);
// The fight for a place, unchecked; its end books the result.
fights::Setup assaultOn(Seat& attacker, const Place& place, bool isSiege);
// Whether a player has attacked a resident's place in his present room.
bool hasProvokedResidents(Account player);

}  // namespace server::strongholds

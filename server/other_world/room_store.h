#pragma once
// What the files of the rooms share. Other features need only server/other_world/rooms.h.
#include "data/pd_sd.h"
#include "server/other_world/rooms.h"

namespace server::rooms {

// What sets the rooms of one realm apart.
struct RoomKind : Record {
  int realm = 0;
  double rate = 0;  // multiplies cultivation
  // The major realm that the ancestor needs; without it one week would skip a month of his own way.
  int ancestorsRealm = 0;
  FIELDS(RoomKind, realm, rate, ancestorsRealm)
};

// assets/server/rooms.json
struct RoomNumbers : Record {
  List<Ptr<RoomKind>> kinds;
  int openDays = 0, days = 0;
  int residentsPerCamp = 0;
  int searchesPerJade = 0;
  int leastGift = 0, mostGift = 0;  // a candidate's aptitudes and charm
  int experience = 0;               // on both tracks
  int copper = 0, actionPoints = 0;
  List<Text> surnames, givenNames;
  FIELDS(RoomNumbers, kinds, openDays, days, residentsPerCamp, searchesPerJade, leastGift, mostGift,
         experience, copper, actionPoints, surnames, givenNames)
};
const RoomNumbers& roomNumbers();
const RoomKind& kindOf(const Room& room);

// The element stones that wait for a player's ancestor.
struct KeptStones : Record {
  Dic<Text, double> counts = New;
  FIELDS(KeptStones, counts)
};

// The room of a realm that takes players; one is opened when there is none.
Room openRoom(int realm);
// Makes a player a member, with a new save of this person. Refuses when the room takes nobody or
// he is in one already.
Member join(Account& player, int room, int camp, const PD_SD& person);
// Frees what a member holds and deletes his descendant. His row stays, marked as ascended.
// Returns the deleted save, which must not be seated.
Ptr<SaveData> retire(const Member& member);
// Takes a player out of his room, with all that he hasn't fetched.
void leave(const Member& member);
void markScorePaid(const Member& member);

// A new candidate, named like none of `others`.
Ptr<PD_SD> drawCandidate(const List<Ptr<PD_SD>>& others = {});
// The candidate of this name; all of the player's candidates go. Refuses when he has none such.
Ptr<PD_SD> takeCandidate(Account& player, const Text& name);
// Keeps the sons of a descendant whose save is about to go, for 418.
void rememberSons(Account& player, const SaveData& save);

}  // namespace server::rooms

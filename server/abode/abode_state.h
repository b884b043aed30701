#pragma once
// What the files of the cave abode share. Other features need only server/abode/abode.h.
#include "net/protocol/abode_messages.h"
#include "server/abode/abode.h"

namespace server::abode {

// Somebody whose abilities go with his story.
struct KnownPerson : Record {
  int za_wu = 0, ls = 0, zongmen = 0, research = 0;
  int age = 0;
  FIELDS(KnownPerson, za_wu, ls, zongmen, research, age)
};

// assets/server/abode.json. A list of two numbers is a range with both its ends.
struct AbodeNumbers : Record {
  Ptr<DB_Free4MapRes> start;   // a new abode
  int experiencePerStone = 0;  // from the array, on each track
  int stonesPerHour = 0;       // that the array burns for each of its levels
  int mostInvited = 0;
  List<int> ability, age, yearsLeft;
  Dic<Text, Ptr<KnownPerson>> persons;
  FIELDS(AbodeNumbers, start, experiencePerStone, stonesPerHour, mostInvited, ability, age,
         yearsLeft, persons)
};
const AbodeNumbers& abodeNumbers();

// It lies beside the save. The subordinates are persons of the save itself.
struct Abode : Record {
  Ptr<DB_Free4MapRes> res;  // none until the abode is founded
  Ptr<DB_JLZ_D> array = New;
  Ptr<MapSL_JunTuan> legion = New;
  Ptr<WS_SLM_GetDF_ResRC> report = New;  // what 3612 hasn't handed over yet
  double arrayGain = 0;                  // experience that 406 hasn't named yet
  FIELDS(Abode, res, array, legion, report, arrayGain)
};

// The seat's abode, settled. The first founds it if need be, and refuses on a trial's own save; the
// second returns null when there is none.
Abode& abodeOf(Seat& seat);
Abode* existingAbodeOf(Seat& seat);
// Ends the upgrades that are due at a time.
void finishUpgrades(Abode& abode, int time);
// Takes workers off the buildings until no more are assigned than live.
void releaseMissingWorkers(DB_Free4MapRes& res);
// All caps of the seat's abode.
Dic<Text, int> capsOf(Seat& seat, const DB_Free4MapRes& res);
// The strength of the shield that the seat's disciples would give him.
int auraOf(Seat& seat, const MapSL_JunTuan& legion);

// Removes the subordinates whose life has ended by a time, and notes them in the report.
void buryTheDead(Seat& seat, Abode& abode, int time);

}  // namespace server::abode

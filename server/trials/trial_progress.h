#pragma once
// What the files of the trials share. Other features need only server/trials/trials.h.
#include "net/protocol/entry_messages.h"
#include "net/protocol/home_messages.h"
#include "server/trials/trials.h"

namespace server::trials {

// assets/server/trials.json
struct TrialNumbers : Record {
  int entriesPerCheck = 0, checkStones = 0;  // the check code, and what the right one pays
  int freeSweeps = 0, mostSweeps = 0;        // a day; at once
  int breakPercent = 0;                      // of a shovel, for each dig
  int goodsPerJade = 0;                      // that one 灵玉 stands for in a gift
  int errandsADay = 0;                       // for one person who pays in stones
  int giveUps = 0;                   // of an errand in a day, where its node names no number
  int mostTurns = 0, leastRate = 0;  // of a companion's trial
  int eventPuzzleGrade = 0;
  Dic<Text, List<Text>> sights = New;  // on a sweep, by trial
  FIELDS(TrialNumbers, entriesPerCheck, checkStones, freeSweeps, mostSweeps, breakPercent,
         goodsPerJade, errandsADay, giveUps, mostTurns, leastRate, eventPuzzleGrade, sights)
};
const TrialNumbers& trialNumbers();

// What outlasts a run. It lies beside the world save, also while a companion's save is played.
struct TrialProgress : Record {
  FB_WS_D& of(const Text& id);

  Dic<Text, Ptr<FB_WS_D>> trials = New;  // by id
  Dic<Text, bool> takenOnce = New;       // arts and talent books that have dropped
  Text training;                         // the trial of the automatic training
  int trainingSince = 0;
  Text person;             // whose trials the home screen lists
  int checkCode = 0;       // waits to be typed back
  bool isChecked = false;  // it has been, for the next entry
  FIELDS(TrialProgress, trials, takenOnce, training, trainingSince, person, checkCode, isChecked)
};
TrialProgress& progressOf(Seat& seat);

// Puts the player on the entrance of a map of his run.
void moveToEntrance(Seat& seat, const Text& id);
// The nodes that he has run on his present map, as the client replays them.
Dic<Text, bool> nodesRunHere(Seat& seat);
// Pays one entry of a row's rewards.
void giveReward(Seat& seat, const Text& name, double count);
// The name under which a drop is paid: the trial's target, itself, or none for what drops only once
// and has. Books that it has dropped.
Text dropFor(Seat& seat, const Text& trial, const Text& name);

// Adds training, targets and clears to the reply of 3302.
void describeHome(Seat& seat, WS_TA_WoShiBaseRC& reply);

// A companion's trial is played on a save of its own, which holds its run.

// Turns the session back to the ancestor, and deletes that save.
void leaveCompanionSave(Call& c);
// Adds such a run that was interrupted to the reply of 419, and turns the session to it.
void resumeCompanionRun(Call& c, WS_FreeInitSD_EndRC& reply);

}  // namespace server::trials

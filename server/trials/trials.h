#pragma once
// Runs of trials: 651 begins one, 653 ends it. A player has one at a time, stored beside his save
// with its maps and the nodes that he has run, and it comes back when he enters the game again.
//
// A row of config_fuben.json needs no code. A feature with rules of its own adds a kind of run:
//
//   trials::addKind({.name = "tribulation",                  // while it is set up
//                    .owns = [](const Text& id) { return isTribulation(id); },
//                    .begin = [](Call& c, trials::Run& run) {
//                      if (!isAtCap(c)) refuse("……");
//                      run.maps.set(run.id, makeMap(run.id));
//                    }});
//
// What else it has to remember goes into a record of its own, which `begin` resets.
#include "net/protocol/instance_records.h"
#include "server/call.h"

namespace server::trials {

struct Run : Record {
  Text id;    // the trial entered; none while there is no run
  Text kind;  // the name of its `Kind`; none for a plain row
  // Generated maps by their part. They go to the client, and `Seat::map` reads them as it does.
  Dic<Text, Ptr<GenMapSaveGo>> maps = New;
  Ptr<MC_Action_D> mca;  // a table of nodes in place of the part's file; may be none
  Dic<Text, List<Text>> nodesRun = New;  // by part; the client replays their `posTo`
  bool isCleared = false;                // "副本结束" has been run
  FIELDS(Run, id, kind, maps, mca, nodesRun, isCleared)
};

struct Kind {
  const char* name = nullptr;
  // Whether a trial is of this kind. The id comes from the client and need not have a row; without
  // one it must be a number, which is the part, entered at (0, 0).
  std::function<bool(const Text& id)> owns;
  // Admits the player or refuses, takes the costs and fills in the maps; `run.id` is set, and he
  // still stands at home. It replaces `admitByRow`, which it may call.
  std::function<void(Call&, Run&)> begin;
  // Optional. Adds to what the client gets, on entering and on every return: `hjD`.
  std::function<void(Seat&, WS_SaveFB_C&)> describe;
  // Optional. The run ends, cleared or not; the player is still on its map. Must not refuse.
  std::function<void(Seat&, const Run&)> end;
  // For what can be entered for nothing. Such entries don't count towards a check code, which pays.
  bool skipsCheckCode = false;
};
// Call it while the feature is set up.
void addKind(Kind kind);
// The kind of the daily walk among mortals.
inline constexpr const char* kWalk = "walk";

// The seat's run; null while there is none.
Run* runOf(Seat& seat);
// The same for a handler that works only inside a run of this kind; it refuses elsewhere.
Run& needRun(Seat& seat, const char* kind);

// The row of an id from a client; refuses when there is none.
const FuBenOne_D& rowOf(const Text& id);
// What a plain row asks: checks `pre_id`, `loop` and `isDayOne`, and takes the costs.
void admitByRow(Call& c, const FuBenOne_D& row);
// Takes a row's costs so many times. Those with a `costType` other than 0 need only be owned.
void takeCosts(Seat& seat, const FuBenOne_D& row, int times = 1);
// Whether he has ever cleared the trial.
bool isCleared(Seat& seat, const Text& id);
// What "副本结束" does: marks the run and its trial cleared, and reports the deed "历练".
void markCleared(Seat& seat);

// The `fb_c` of an entry: the run that the seat's save is in, or none.
Ptr<WS_SaveFB_C> sceneOf(Seat& seat);

}  // namespace server::trials

namespace server::hooks {

// A run has ended and the player is at home again.
inline Listeners<Seat&, const trials::Run&> afterTrialLeft;

}  // namespace server::hooks

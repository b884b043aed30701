#pragma once
#include "world/rules/fu_ben.h"
#include "world/rules/map_additions.h"

// The trials of the online world: entering, digging and leaving, and the maps that the server makes
// for them.
class LiLianMa : public SentMaps {
 public:
  // Asks the server to let the player in, and moves him there.
  static void EnterFuBen4ID(const Text& id);
  static void EnterFuBen(const FuBenOne_D& row) { EnterFuBen4ID(row.id); }
  // Tells the player that the trial is cleared.
  static void FuBenEnd();
  // The player has left his camp in the other world: offers to enter the game anew.
  static void YJ_DuLi();
  // Ends the run, whatever the server answers, and returns to where it was entered from.
  static void Leave();
  static void BackToMazeStart();

  // Asks the server for what a dig at place `s` brings, for the step `id`, and shows it.
  static void Grub(const Text& s, const Text& id);
  // Asks what the cave abode has produced, and shows it.
  static void WS_SLM_GetDF_Info();

  // The player has entered the present trial from his room, or from the list of trials. A trial may
  // begin and end with a change of saves.
  static inline bool isEnterWS = false;
  static inline bool isEnterFB = false;
  ENDS_WITH(Game, isEnterWS, isEnterFB);
};

// Opens the window of the trials that belong to no group.
void ShowLiLianwin();

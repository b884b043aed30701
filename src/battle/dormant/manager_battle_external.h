#pragma once
#include "battle/rules/mb_rec_data.h"

// Starts the battles of the story, and fights between two persons met at random. Nobody controls
// them: they are decided at once.
class ManagerBattle_External : public Counted {
 public:
  int uBattleNum = 0;  // records made so far

  Ptr<MB_RecData> getBattleInitData();
  // The player against the persons of a line of the story, by their battle names.
  Text StartPlotBattle(const List<Text>& opponents);
  void StartRandomBattle();

 private:
  // Adds a person in a slot; false when there is nobody, or no such slot.
  bool add(MB_RecData& rec, const Ptr<M_PData>& person, bool isLeft, int idx) const;
  void start(const Ptr<MB_RecData>& rec) const;
};

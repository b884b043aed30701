#pragma once
#include "battle/rules/mb_rec_data.h"

class Battles;

// Leads through a record while it is watched again: gives each fighter his next action, and checks
// that the fight went as it did then.
class MB_Rec : public Counted {
 public:
  Battles* mb = nullptr;
  Ptr<MB_RecData> m_oData = New;
  bool bIsBattleEnd = false;
  int uNowStep = -1;

  void init(Battles& manager) { mb = &manager; }
  // Takes a record and sets its battle up.
  void ReloadData(const Ptr<MB_RecData>& record);
  void reLoad();
  // What the fighter did next. Throws when the record tells of somebody or something else; a
  // network battle only logs that, and takes over the health that the server names.
  Ptr<BR_BaseAction> getRoleAction(BattleRoleData& brd, const Text& type);
  int getNowStep() const { return uNowStep; }
  void SetNowStep(int v) { uNowStep = v; }
  const Ptr<MB_RecData>& getDRec() const { return m_oData; }
  // Finished records are not kept.
  void save() {}
};

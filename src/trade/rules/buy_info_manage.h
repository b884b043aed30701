#pragma once
#include "persons/rules/manage_person.h"

// What was bought or given to the player outside his saved games, kept on this device: when a game
// is loaded, it gets back what that game hasn't used yet.
class BuyInfoManage {
 public:
  static inline Ptr<BuyInfo> m_sBuyInfo = New;  // the device's

  // Reads the ledger. What can't be read is kept aside, and an empty ledger begins.
  static Ptr<BuyInfo> Load();
  static void Save();
  // Credits so many pieces, or takes some off when `num` is negative, and keeps that.
  static void FixBI(const Text& n, int num);
};

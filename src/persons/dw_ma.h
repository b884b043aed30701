#pragma once
#include "base/fields.h"
#include "base/listeners.h"

class MC_ActionOne_D;

// Takes companions into the player's party, and lets them go. Online the server decides.
class DW_Ma : public Counted {
 public:
  static Ptr<DW_Ma> GI();
  // Invites somebody; `one` is the action of the talk in which it happened.
  void JoinDW(const Text& name, const Ptr<MC_ActionOne_D>& one);
  void JoinOK();
  void JoinDW4Net(const Text& name);
  // Whether nobody else can come along; the player is told.
  bool isFull() const;
  // Dismisses a companion.
  void LeftDW(const Text& name);
  void LeftDW4Net(const Text& name);

  // The party has changed: open windows show it anew.
  static inline Listeners<> changed;

  Text m_sYaoQingN;  // who is being invited
  Ptr<MC_ActionOne_D> m_oOne;
};

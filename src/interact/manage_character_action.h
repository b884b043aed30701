#pragma once
#include "interact/mc_action.h"
#include "world/explore_pos.h"

// What can be done with the persons of the present map.
class ManageCharacterAction : public Counted {
 public:
  // None before a map was entered.
  static const Ptr<ManageCharacterAction>& GI() { return m_oManageCharacterAction; }
  static inline Ptr<ManageCharacterAction> m_oManageCharacterAction;

  // Reads the table of a map; `initOver` finishes it once the map's persons have their places.
  void init(const Text& fileName);
  void initOver();
  void ResetFirstShow();
  Ptr<MC_ActionOne_D> getActionByID(const Text& id, bool isAllowNull = false) const;

  // The step with which a person begins: one whose conditions all hold, or else the one for the
  // player's friendship with him. None when there is no such step.
  Ptr<MC_ActionOne_D> getPriorityAction(const Text& name, const Ptr<ExplorePosC_One_D>& _d) const;
  Ptr<MC_ActionOne_D> getActionByNameFriend(const Text& name, int f) const;

  // Story flags "副本_…" of the saved game.
  void AddFuBenCondi(const Text& s);
  void RemoveFuBenCondi(const Text& s);
  List<Text> getListFuBenCondi() const;

  Ptr<MC_Action_D> m_oData;
};

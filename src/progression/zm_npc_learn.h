#pragma once
#include "progression/sect_skill_win.h"

struct DB_ZM_NPC_D;
struct WS_ZM_NPC_GetD_RC;
struct explainsData;

// The arts that an officer of the player's old sect teaches, and their lessons.
class ZM_NPC_Learn : public SectSkillWin {
 public:
  // `zw` is the officer's post.
  void init(const WS_ZM_NPC_GetD_RC& rc, const Text& zw);
  void YanXi() override;

  Ref<Label> m_oFriendL;
  COMPONENT_OF(ZM_NPC_Learn, SectSkillWin, m_oFriendL)

 private:
  bool canList(const Text& type, const Text& grade) override;
  void fillRows() override;
  void fillSkill() override;
  void flushStanding();
  // What he teaches of a kind and grade, within the realm filter.
  List<Ptr<explainsData>> getNPC_ZM_ED_List(const Text& grade, const Text& kind) const;
  void XueXiOK(const Text& art);

  Ptr<DB_ZM_NPC_D> friendships_;  // as the opening reply had them, less what lessons have cost
  Text m_sNPC_ZW;
};

ZM_NPC_Learn* ShowZM_NPC_LearnWin(Object* from, const WS_ZM_NPC_GetD_RC& rc, const Text& zw);

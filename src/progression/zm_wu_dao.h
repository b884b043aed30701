#pragma once
#include "progression/sect_skill_win.h"

class M_PData;
struct WS_ZM_WuDaoListRC;
struct WS_ZM_YanXiC;
struct ZM_SkillC;
struct ZM_SkillOneD;

// The skills of a players' sect. With `isLearn` a person takes lessons in them; else the sect
// learns new ones and chooses which one it studies.
class ZM_WuDao : public SectSkillWin {
 public:
  // `pd_name` is the learner: a companion, or the player when it is none or his own.
  void init(const Ptr<WS_ZM_WuDaoListRC>& rc, const Text& pd_name);
  void YanXi() override;
  COMPONENT_OF(ZM_WuDao, SectSkillWin)

 private:
  void fillRows() override;
  void fillSkill() override;
  void fillRow(ZM_WuDaoOne& row, const ZM_SkillOneD& skill);
  void fillKindRow(ZM_WuDaoOne& row, const Text& kind);
  void flushLS();
  // The row with the caps that hold here, and the level and progress to show for it.
  Ptr<ZM_SkillOneD> capped(const ZM_SkillOneD& skill) const;
  ZM_SkillC standingIn(const Text& name) const;

  void confirmLesson(const ZM_SkillOneD& skill);
  void XueXiOK(const Text& name);
  void YX_Cancel();
  void sendStudy(const WS_ZM_YanXiC& ask);

  Ptr<WS_ZM_WuDaoListRC> m_oRC;  // the sect, kept up to date by the replies
  Ptr<M_PData> m_oPD;            // the player himself, or a copy of a companion
};

ZM_WuDao* ShowWuDao(const Ptr<WS_ZM_WuDaoListRC>& rc, const Text& pd_name);

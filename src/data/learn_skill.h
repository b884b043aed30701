#pragma once
#include "base/fields.h"

// One talent that a person has learned.
struct LearnSkillOneD : Record {
  LearnSkillOneD() = default;
  LearnSkillOneD(Text n, Text slot, int level, int experience)
      : name(std::move(n)), idx(std::move(slot)), lv(level), exp(experience) {}

  Ptr<LearnSkillOneD> Clone() const { return make<LearnSkillOneD>(*this); }

  Text name;
  Text idx;  // the slot it was learned into; "-1" for none
  int lv = 0;
  int exp = 0;
  FIELDS(LearnSkillOneD, name, idx, lv, exp)
};

// The talents of a person: those he has learned, and those in use.
struct LearnSkill : Record {
  // Learns a talent unless it is known, and puts it into the slot unless that is "-1".
  void LearnOne4LV(const Text& idx, const Text& name, int lv);
  // Puts a learned talent into a slot; it leaves the slot where it was.
  void QieHuan(const Text& idx, const Text& name);

  Dic<Text, Text> m_oIdxDic = New;                  // slot → talent in use
  Dic<Text, Ptr<LearnSkillOneD>> m_oHaveDic = New;  // talent → what is known of it
  FIELDS(LearnSkill, m_oIdxDic, m_oHaveDic)
};

// A person's progress in one skill of the sect.
struct ZM_SkillC : Record {
  Ptr<ZM_SkillC> Clone() const { return make<ZM_SkillC>(*this); }

  Text name;
  int propress = 0;  // points gathered in the current level
  int lv = 0;        // 0: not learned
  FIELDS(ZM_SkillC, name, propress, lv)
};

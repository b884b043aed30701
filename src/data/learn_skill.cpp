#include "data/learn_skill.h"

void LearnSkill::LearnOne4LV(const Text& idx, const Text& name, int lv) {
  m_oHaveDic.tryAdd(name, make<LearnSkillOneD>(name, idx, lv, 0));
  if (!(idx == "-1")) QieHuan(idx, name);
}

void LearnSkill::QieHuan(const Text& idx, const Text& name) {
  if (!m_oHaveDic.has(name)) throw GameError("talent not learned: " + name.str());
  for (auto& slot : m_oIdxDic) {
    if (slot.value == name) {
      m_oIdxDic.remove(slot.key);
      break;
    }
  }
  m_oIdxDic.remove(idx);
  m_oIdxDic.set(idx, name);
}

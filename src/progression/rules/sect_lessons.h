#pragma once
#include "base/ptr.h"
#include "base/text.h"

class M_PData;
struct explainsData;
struct ZM_SkillC;
struct ZM_SkillOneD;

// What it costs to learn the skills of a players' sect, and what a lesson changes.
namespace sectLessons {

// No lesson raises an art beyond this level.
inline constexpr int kHighestTaught = 10;

struct Price {
  int stones = 0;
  int contribution = 0;
  int energy = 0;     // the sect's 灵气
  int fragments = 0;  // of the skill, from the bag of whoever asks
};
// A lesson for somebody at level `lv`; the stones are his own.
Price priceOfLesson(const ZM_SkillOneD& skill, int lv, float rate);
// What a sect pays to learn a skill; the stones are the sect's.
Price priceForSect(const ZM_SkillOneD& skill);

// The level of his art of that name, else of his skill; 0 when he has neither.
int levelOf(const M_PData& pd, const Text& name);
// The major realm that a lesson asks for: that of the player's band in the skill, or of the art.
int realmNeeded(const ZM_SkillOneD& skill, const M_PData& player);

// Why his sect, which knows the skill as `known`, can't teach it to the learner, whatever he pays.
Text objectionToLesson(const ZM_SkillOneD& skill, const Ptr<ZM_SkillC>& known,
                       const M_PData& learner, const M_PData& player);
// Why an officer of an old sect, his friend so far, won't teach an art to the pupil.
Text objectionToOfficersLesson(const explainsData& art, const M_PData& pupil, int friendship);

// Raises the skill by a level, and the art of that name with it.
void bookLesson(M_PData& pd, const Text& name);
// Raises an art by a level, or teaches it. A name that is no art changes nothing.
void teachArt(M_PData& pd, const Text& name);

}  // namespace sectLessons

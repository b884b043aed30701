// Life skills grow by the deeds that features report.
#include "base/type_of.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/zm_skill_ma.h"
#include "server/call.h"

namespace server::lifeSkills {
namespace {

struct LifeSkillNumbers : Record {
  int progressPerDeed = 0;
  int highestLevel = 0;  // that deeds alone lead to
  Dic<Text, Text> skillOfDeed = New;
  FIELDS(LifeSkillNumbers, progressPerDeed, highestLevel, skillOfDeed)
};

const LifeSkillNumbers& lifeSkillNumbers() { return numbers<LifeSkillNumbers>("life_skills"); }

void practiseLifeSkill(Seat& seat, const Text& name) {
  const LifeSkillNumbers& n = lifeSkillNumbers();
  if (seat.player().getZM_SK_LV(name) >= n.highestLevel) return;
  Ptr<ZM_SkillC>& skill = seat.player().m_oZM_SK->m_oDic.need(name);
  if (!skill) skill = New;
  skill->name = name;
  skill->propress += n.progressPerDeed;
  if (const int step = ZM_Skill_Ma::GI()->getDByName(name)->getMaxExp(skill->lv);
      skill->propress >= step) {
    skill->propress -= step;
    ++skill->lv;
    seat.log(format("你的{0}升到了{1}级。", name, skill->lv));
  }
  WS_FreeFlushZM_SK_OneRC body;
  body.isSuc = true;
  body.c = skill;
  seat.push(kFreeFlushZM_SK_One, body);
}

void bookLifeDeed(Seat& seat, const Deed& deed) {
  const Text skill = lifeSkillNumbers().skillOfDeed.get(deed.name);
  if (skill) practiseLifeSkill(seat, skill);
}

const Feature kLifeSkills("life skills", [] { hooks::onDeed.add(bookLifeDeed); });

}  // namespace

}  // namespace server::lifeSkills

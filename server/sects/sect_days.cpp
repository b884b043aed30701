// What happens in the sects without a player: the residents' three, and every midnight.

#include "progression/rules/sect_lessons.h"
#include "progression/rules/zm_skill_ma.h"
#include "server/battle/versus.h"
#include "server/persons/residents.h"
#include "server/sects/sect_store.h"

namespace server::sects {
namespace {

Account residentNamed(const Text& name) {
  Resident row;
  row.name = name;
  const std::optional<Account> account = Account::named(row.nick());
  if (!account) throw GameError("sects.json names no resident: " + name.str());
  return *account;
}

void foundResidentSects() {
  for (const Ptr<ResidentSect>& row : sectNumbers().residentSects) {
    if (find(row->id)) continue;
    Sect sect = found(row->name, residentNamed(row->members.first()), row->id);
    for (int i = 1; i < row->members.count(); ++i) {
      admit(sect.id, residentNamed(row->members[i]),
            i < row->posts ? ZM_PD_BaseC::getS(i) : Text());
    }
    for (const auto& [name, level] : row->skills) {
      ZM_SkillC skill;
      skill.name = name;
      skill.lv = level;
      storeSkill(sect.id, skill);
    }
    sect.level = row->level;
    sect.leastPower = row->leastPower;
    sect.energy = mostEnergy(sect) / 2;
    store(sect);
  }
}

// At the cap of the sect's band the study waits for an enlargement.
void advanceStudy(const Sect& sect) {
  const Ptr<ZM_SkillC> skill = sect.study ? skillsOf(sect.id).get(sect.study) : nullptr;
  const Ptr<ZM_SkillOneD> row = skill ? ZM_Skill_Ma::GI()->getDByName(skill->name) : nullptr;
  if (!row) return;
  const SectNumbers& n = sectNumbers();
  const int cap = row->getMaxLV(sect.level);
  skill->propress += sect.level * n.studyPerLevel + sect.errandsToday * n.studyPerErrand;
  while (skill->lv < cap && skill->propress >= row->getMaxExp(skill->lv)) {
    skill->propress -= row->getMaxExp(skill->lv++);
  }
  if (skill->lv >= cap) skill->propress = 0;
  storeSkill(sect.id, *skill);
}

// The cheapest skill that the sect lacks and that takes no fragments; none when there is none.
Ptr<ZM_SkillOneD> nextSkillToLearn(const Sect& sect) {
  const Dic<Text, Ptr<ZM_SkillC>> known = skillsOf(sect.id);
  Ptr<ZM_SkillOneD> next;
  for (const auto& [name, row] : ZM_Skill_Ma::GI()->m_oData->name_data) {
    if (known.has(name) || row->type == "战斗" || row->is_zm_sp) continue;
    if (!next || row->hard.first() < next->hard.first()) next = row;
  }
  return next;
}

// The skill of the lowest level that can still rise; none when all are at their caps.
Text nextSkillToStudy(const Sect& sect) {
  Ptr<ZM_SkillC> next;
  for (const auto& [name, skill] : skillsOf(sect.id)) {
    const Ptr<ZM_SkillOneD> row = ZM_Skill_Ma::GI()->getDByName(name);
    if (!row || skill->lv >= row->getMaxLV(sect.level)) continue;
    if (!next || skill->lv < next->lv) next = skill;
  }
  return next ? next->name : Text();
}

// A resident leader learns skills until there are enough for the level, and then saves for the
// next. He leaves half of the 灵气 that the sect can hold for his members' lessons.
void leadAsResident(Sect& sect) {
  tryToEnlarge(sect);
  const bool isSaving = skillsOf(sect.id).count() >= sect.level * sectNumbers().skillsPerLevel;
  if (const Ptr<ZM_SkillOneD> row = isSaving ? nullptr : nextSkillToLearn(sect)) {
    const sectLessons::Price price = sectLessons::priceForSect(*row);
    const bool isSpare =
        sect.stones >= price.stones && sect.energy - price.energy >= mostEnergy(sect) / 2;
    if (isSpare) learnSkill(sect, *row);
  }
  sect.study = nextSkillToStudy(sect);
}

// The weakest who may join does.
void admitFreeResident(const Sect& sect) {
  for (const Account& resident : residents()) {
    // His team's power is known without loading his save, and is no less than his own.
    if (sectOf(resident) != 0 || versus::standingOf(resident.id()).power <= sect.leastPower)
      continue;
    Seat seat(resident.id());
    if (objectionToJoining(sect, seat)) continue;
    return admit(sect.id, resident);
  }
}

void passSectMidnight(Sect& sect) {
  const SectNumbers& n = sectNumbers();
  int residentCount = 0;
  bool isLedByResident = false;
  for (Member& member : members(sect.id)) {
    if (!Account(member.account).isResident()) continue;
    ++residentCount;
    isLedByResident |= member.post == sectPosts::kLeader;
    addContribution(member, n.errandsPerResident * n.errandContribution);
    store(member);
  }
  addErrands(sect, residentCount * n.errandsPerResident);
  advanceStudy(sect);
  sect.errandsToday = 0;
  if (isLedByResident) leadAsResident(sect);
  else if (residentCount < n.mostResidents) admitFreeResident(sect);
  store(sect);
}

const Feature kSectDays("sect days", [] {
  hooks::afterResidents.add(foundResidentSects);
  hooks::atMidnight.add([] {
    sql("DELETE FROM sect_bans WHERE until <= ?", now());
    for (Sect& sect : allSects()) passSectMidnight(sect);
  });
});

}  // namespace
}  // namespace server::sects

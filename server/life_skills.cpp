#include "server/life_skills.h"

#include "base/number.h"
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
  List<Text> scoredDeeds = New;
  FIELDS(LifeSkillNumbers, progressPerDeed, highestLevel, skillOfDeed, scoredDeeds)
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
  const LifeSkillNumbers& n = lifeSkillNumbers();
  if (const Text skill = n.skillOfDeed.get(deed.name)) practiseLifeSkill(seat, skill);
  if (!n.scoredDeeds.has(deed.name)) return;
  sql("INSERT INTO life_scores (week, deed, account, score) VALUES (?, ?, ?, ?) "
      "ON CONFLICT (week, deed, account) DO UPDATE SET score = score + excluded.score",
      thisWeek(), deed.name, seat.id(), toInt(deed.count));
}

const Feature kLifeSkills("life skills", [] {
  schema("life skills", {"CREATE TABLE life_scores (week INTEGER, deed TEXT, account INTEGER, "
                         "score INTEGER, PRIMARY KEY (week, deed, account))"});
  hooks::onDeed.add(bookLifeDeed);
});

}  // namespace

int weeklyScore(int account, const Text& deed, int week) {
  return sqlNumber("SELECT score FROM life_scores WHERE week = ? AND deed = ? AND account = ?",
                   week, deed, account);
}

}  // namespace server::lifeSkills

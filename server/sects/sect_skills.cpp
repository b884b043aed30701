// The skills of a players' sect: what it learns and studies, and its lessons.
#include "data/manage_wu_gong.h"
#include "data/pd_sd.h"
#include "net/protocol/sect_messages.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/sect_lessons.h"
#include "progression/rules/zm_skill_ma.h"
#include "server/accounts/rename.h"
#include "server/persons/companion_goods.h"
#include "server/persons/party.h"
#include "server/sects/sect_store.h"

namespace server::sects {
namespace {

constexpr float kLessonRate = 1;

// The rows of type "战斗" only group the arts.
const ZM_SkillOneD& sectSkillNamed(const Text& name) {
  const Ptr<ZM_SkillOneD> row = name ? ZM_Skill_Ma::GI()->getDByName(name) : nullptr;
  if (!row || row->type == "战斗") refuse("没有这个技能。");
  return *row;
}

WS_ZM_WuDaoListRC listSectSkills(Call& c, const WS_ZM_WuDaoListC& ask) {
  const Member member = needMember(c);
  const Sect sect = needSect(member.sect);
  WS_ZM_WuDaoListRC reply;
  reply.dic = skillsOf(sect.id);
  reply.ls = sect.stones;
  reply.lq = sect.energy;
  reply.max_lq = mostEnergy(sect);
  reply.lv = sect.level;
  reply.yx_name = sect.study;
  reply.gx = member.contribution;
  reply.isLearn = ask.isLearn;
  reply.rate = kLessonRate;
  return reply;
}

WS_ZM_YanXiRC chooseStudy(Call& c, const WS_ZM_YanXiC& ask) {
  Sect sect = needSect(needInCharge(c).sect);
  WS_ZM_YanXiRC reply;
  if (ask.isQX) {
    reply.isQX = true;
    sect.study = {};
  } else if (const ZM_SkillOneD& row = sectSkillNamed(ask.name);
             const Ptr<ZM_SkillC> known = skillsOf(sect.id).get(row.name)) {
    if (known->lv >= row.getMaxLV(sect.level)) refuse("该技能已经研习到了上限。");
    sect.study = row.name;
  } else {
    reply.isFlush = true;
    learnSkill(sect, row);
    c.take(row.name + "碎片", sectLessons::priceForSect(row).fragments);
  }
  store(sect);
  reply.ls = sect.stones;
  reply.lq = sect.energy;
  return reply;
}

// He keeps fighting with the arts that he has; a new one waits to be taken up.
void teachCompanion(Call& c, const Ptr<PD_SD>& companion, const Text& art, int lv) {
  if (lv > 0) personGrowth::raiseArt(*companion, art);
  else personGrowth::storeArt(*companion, PDWuGongData(art, 1, -1, -1));
  companionGoods::pushPerson(c, companion);
}

// The client books the player's own lesson on the reply.
WS_ZM_XueXiRC takeLesson(Call& c, const WS_ZM_XueXiC& ask) {
  Member member = needMember(c);
  Sect sect = needSect(member.sect);
  const ZM_SkillOneD& row = sectSkillNamed(ask.name);
  const bool isArt = bool(ManageWuGong::GI()->getBRByName(row.name));
  const Ptr<PD_SD> companion =
      namesPlayer(c, ask.pd_name) ? nullptr : party::member(c, ask.pd_name);
  if (companion && !isArt) refuse("队友只能学习功法。");

  const Ptr<M_PData> learner = companion ? companion->toPD() : Ptr<M_PData>(&c.player());
  const int lv = sectLessons::levelOf(*learner, row.name);
  if (const Text why = sectLessons::objectionToLesson(row, skillsOf(sect.id).get(row.name),
                                                      *learner, c.player())) {
    refuse(why);
  }

  const sectLessons::Price price = sectLessons::priceOfLesson(row, lv, kLessonRate);
  if (member.contribution < price.contribution) refuse("宗门贡献不足。");
  if (sect.energy < price.energy) refuse("宗门灵气值不足。");
  c.take("灵石", price.stones);
  c.take(row.name + "碎片", price.fragments);
  member.contribution -= price.contribution;
  sect.energy -= price.energy;
  store(member);
  store(sect);

  if (companion) teachCompanion(c, companion, row.name, lv);
  else sectLessons::bookLesson(c.player(), row.name);
  c.report("学艺", 1, row.name);
  if (isArt) c.report("学功法", 1, row.name);
  WS_ZM_XueXiRC reply;
  reply.lq = sect.energy;
  reply.gx = member.contribution;
  return reply;
}

const Feature kSectSkills("sect skills", [] {
  on(kZM_WuDaoList, listSectSkills);
  on(kZM_YanXi, chooseStudy);
  on(kZM_XueXi, takeLesson);
});

}  // namespace
}  // namespace server::sects

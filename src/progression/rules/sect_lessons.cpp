#include "progression/rules/sect_lessons.h"

#include "base/number.h"
#include "data/game_tools.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "progression/rules/zm_skill_ma.h"

namespace sectLessons {
namespace {

Text objectionToRealm(const M_PData& learner, int realm) {
  if (G_Fun::getPD_JJ_Idx(learner) >= realm) return nullptr;
  return format("修为到了{0}才能学。", XiuLianJingJie::GI()->realmWord(realm));
}

}  // namespace

Price priceOfLesson(const ZM_SkillOneD& skill, int lv, float rate) {
  const int hard = skill.getHard(lv);
  const int stones = lv == 0 ? hard * 50 : skill.getMaxExp(lv);
  const int contribution = toInt(rate * float(lv == 0 ? hard * 10 : skill.getMaxExp(lv) / 10));
  return {.stones = toInt(rate * float(stones)),
          .contribution = contribution,
          .energy = contribution,
          .fragments = skill.is_zm_sp ? lv + 1 : 0};
}

Price priceForSect(const ZM_SkillOneD& skill) {
  const int each = skill.hard.first() * 200;
  return {.stones = each, .energy = each, .fragments = skill.is_zm_sp ? 10 : 0};
}

int levelOf(const M_PData& pd, const Text& name) {
  const Ptr<PDWuGongData> art = pd.getWGData(name);
  return art ? art->lsLV : pd.getZM_SK_LV(name);
}

int realmNeeded(const ZM_SkillOneD& skill, const M_PData& player) {
  if (!skill.jj_idx.empty()) return skill.jj_idx.get(skill.getIdx(player.getZM_SK_LV(skill.name)));
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(skill.name);
  return e ? e->JJ_Idx : 1;
}

Text objectionToLesson(const ZM_SkillOneD& skill, const Ptr<ZM_SkillC>& known,
                       const M_PData& learner, const M_PData& player) {
  if (!known) return "宗门尚未学会该技能。";
  if (levelOf(learner, skill.name) >= known->lv) return "不能超过宗门的技能等级。";
  return objectionToRealm(learner, realmNeeded(skill, player));
}

Text objectionToOfficersLesson(const explainsData& art, const M_PData& pupil, int friendship) {
  const ZM_NPC_ED_D& lesson = *art.zm_npc_ed_d;
  const PD_ZM_NPC_D& standing = *pupil.m_oZM_NPC_D;
  const int next = levelOf(pupil, art.name) + 1;
  if (next > kHighestTaught) return "这门功法已经满级。";
  if (const Text why = objectionToRealm(pupil, art.JJ_Idx)) return why;
  if (friendship < lesson.sw_d->min_f) return "好友度不足。";
  if (standing.zm_sw < lesson.sw_d->min_sw) return "门派声望不足。";
  return standing.zm_gx < lesson.NeedGX(next) ? "门派贡献不足。" : nullptr;
}

void bookLesson(M_PData& pd, const Text& name) {
  Ptr<ZM_SkillC>& entry = pd.m_oZM_SK->m_oDic.need(name);
  if (!entry) entry = New;
  entry->name = name;
  ++entry->lv;
  teachArt(pd, name);
}

void teachArt(M_PData& pd, const Text& name) {
  const Ptr<BR_BaseAction> action = ManageWuGong::GI()->getBRByName(name);
  if (!action) return;
  const Ptr<PDWuGongData> art = pd.getWGData(name);
  if (!art) pd.learnNewWG(!action->IsNG(), name, {.isAddBag = true});
  else if (art->lsLV < kHighestTaught) ++art->lsLV;
}

}  // namespace sectLessons

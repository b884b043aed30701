#include "progression/rules/person_growth.h"

#include <cstdint>

#include "base/number.h"
#include "battle/rules/battle_ai.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/mirror.h"
#include "data/pd_sd.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/wu_xing_data.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "trade/rules/item_use.h"

namespace personGrowth {
namespace {

// The slot text of a saved person that names an art; null when he doesn't use it.
Text* slotHolding(PD_SD& saved, const Text& name) {
  for (Text* slot : {&saved.wg1, &saved.wg2, &saved.ng1, &saved.ng2}) {
    const Ptr<PDWuGongData> art = *slot ? PD_SD::getWG_Name(*slot) : nullptr;
    if (art && art->lsName == name) return slot;
  }
  return nullptr;
}

// An art as a saved form has it: what belongs to its place comes when the person is made.
Ptr<PDWuGongData> savedArt(const PDWuGongData& art) {
  const auto saved = make<PDWuGongData>(art.lsName, art.lsLV, -1, -1);
  saved->exp = art.exp;
  return saved;
}

// `Person` is the living record or the saved form.
template <class Person>
void mirrorGrowth(Mirror& mirror, const Text& who, const Person& person) {
  for (const auto& [name, points] : person.m_oJD->m_oDicJD) {
    mirror.numbers.set(who + ": points in " + name, points);
  }
  mirror.numbers.set(who + ": element pool", person.m_oWH_D->m_oExp);
  for (const auto& [name, value] : person.m_oWH_D->m_oDic) {
    mirror.numbers.set(who + ": element " + name, value);
  }
  for (const auto& [name, aptitude] : person.m_oWH_D->m_oZZ_Dic) {
    mirror.numbers.set(who + ": aptitude for " + name, aptitude);
  }
  for (const auto& [name, talent] : person.m_oTF_D->learn_d->m_oHaveDic) {
    mirror.numbers.set(who + ": level of talent " + name, talent->lv);
  }
  for (const auto& [slot, talent] : person.m_oTF_D->learn_d->m_oIdxDic) {
    mirror.texts.set(who + ": talent in slot " + slot, talent);
  }
}

const bool growthIsMirrored = Mirror::extensions.add([](Mirror& mirror) {
  const SaveData& save = *ManageSave::GI()->SD;
  mirrorGrowth(mirror, "player", player());
  for (const auto& [name, person] : save.m_dicPD_SD) mirrorGrowth(mirror, name, *person);
  if (!save.m_oB_AI) return;
  for (const auto& [name, rules] : save.m_oB_AI->dicAI) {
    for (const auto& [kind, rule] : rules->dicOneAI) {
      mirror.texts.set(name + ": rule for " + kind, nameOf(rule->typeE) + rule->minHP_Rate_V);
    }
  }
});

}  // namespace

int freePoints(const M_PData& pd) { return pd.JD_getPJ_Num() - pd.JD_getAdd(); }

ElementStep nextStep(const M_PData& pd, const Text& element) {
  const Ptr<WuXingFixC> now = WuXingData::GI()->getWH_FixC(pd.m_oWH_D->m_oDic, element);
  // An element's value is read on the scale of the realms at 10 to 3.
  const int onScale = toInt(double(int64_t(now->wh_num) * 10 / 3));
  const Ptr<JingJieOneData> row = XiuLianJingJie::GI()->getD(onScale, JJEnum::修真, true, false);
  const int stage = row->sub_jj - 1;
  ElementStep step;
  step.aptitude = pd.m_bIsPlayer ? pd.GetWH_ZZ(element) : pd.m_uX_ZhiZi;
  step.fullExp = step.aptitude > 0
                     ? toInt(double(int64_t(now->lv_up_exp) * kUnappraised / step.aptitude))
                     : now->lv_up_exp;
  step.expWithStones = int((int64_t(step.fullExp) + 9) / 10);
  step.stoneName = ME::ManageExplains::getWH_LS_Name(element, stage / 9 + 1);
  step.stones = 1 + stage % 9;
  step.valueAfter = int((int64_t(row->to) * 3 + 9) / 10);
  step.isAtTop = now->isMax;
  return step;
}

Text objectionToPractice(const PDWuGongData& art) {
  if (art.lsLV >= itemUse::kHighestPractised) return "该技能已经到达顶峰。";
  for (const char* basic : {"基础内功", "基础心法", "普攻"}) {
    if (art.lsName == basic) return "基础技能不可再升级。";
  }
  return nullptr;
}

Comprehension comprehension(const Text& technique, int lv) {
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(technique);
  return {.stones = 1000 + 100 * (e ? e->JJ_Idx : 0) * (2 * lv - 1), .fragments = 2 * lv};
}

int innerSlotOf(const Text& type) { return kFirstInnerSlot + (type == "内功" ? 0 : 1); }

void storeArt(PD_SD& saved, const PDWuGongData& art) {
  saved.m_dicNameWG.set(art.lsName, savedArt(art));
  if (Text* slot = slotHolding(saved, art.lsName)) *slot = PD_SD::textOfWG(art.lsName, art.lsLV);
  for (auto& used : saved.m_dicWG) {
    if (used.value->lsName == art.lsName) used.value = savedArt(art);
  }
}

void raiseArt(PD_SD& saved, const Text& name) {
  const Ptr<PDWuGongData> art = saved.toPD()->getWGData(name);
  if (!art) return;
  ++art->lsLV;
  storeArt(saved, *art);
}

void takeUpArt(PD_SD& saved, const PDWuGongData& art, int idx) {
  // An art may stand in a slot text alone, and would be lost with it.
  const Ptr<M_PData> pd = saved.toPD();
  for (const auto& [kind, arts] : pd->getDicPD_BagWG()) {
    for (const Ptr<PDWuGongData>& one : arts) storeArt(saved, *one);
  }
  if (Text* slot = slotHolding(saved, art.lsName)) *slot = "";
  Text& place = idx == 0                 ? saved.wg1
                : idx == 1               ? saved.wg2
                : idx == kFirstInnerSlot ? saved.ng1
                                         : saved.ng2;
  place = art.lsName;
  storeArt(saved, art);
}

}  // namespace personGrowth

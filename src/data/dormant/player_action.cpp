#include "data/player_action.h"

#include <limits>

#include "base/log.h"
#include "core/copy.h"
#include "core/dormant/day_clock.h"
#include "core/json.h"
#include "core/tools.h"
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"
#include "persons/rules/manage_person.h"

namespace {

List<int> keysOfNames(const List<Text>& names) {
  if (!names) return nullptr;
  List<int> keys = New;
  for (const Text& name : names) keys.add(int(MG::ManageGoods::GI()->keyOf(name)));
  return keys;
}

}  // namespace

float goodsDataProtocol::getWorthWeight() const {
  if (dropWeight == 0 || dropWeight >= 255) logError("getWorthWeight");
  return dropWeight == 0 ? std::numeric_limits<float>::infinity() : 255.f / float(dropWeight);
}

void goodsDataProtocol::initAddKey() {
  addKeyEnum = keysOfNames(addKey);
  effectSR_KeyE = keysOfNames(effectSR_Key);
  if (uGoodsType == goodsDataType::秘籍残章) addValue = rollAddValue();
  initOtherKey();
}

void goodsDataProtocol::initOtherKey() { m_uEnum = MG::ManageGoods::GI()->keyOf(name); }

void goodsDataProtocol::getAddValuePreAft(int i, int& pre, int& aft) const {
  const List<Text> bounds = split(addRangeValue[i], "~");
  pre = G_Fun::String2Int(bounds[0]);
  aft = bounds.count() == 2 ? G_Fun::String2Int(bounds[1]) : pre;
}

List<int> goodsDataProtocol::rollAddValue() const {
  if (!addRangeValue) return nullptr;
  List<int> amounts = New;
  for (int i = 0; i < addRangeValue.count(); ++i) {
    int pre = 0, aft = 0;
    getAddValuePreAft(i, pre, aft);
    if (pre == 0 && aft == 0) logError("error");
    amounts.add(pre == aft ? pre : chance::next(pre, aft));
  }
  return amounts;
}

Text ActionData::getKeyS() const { return MG::ManageGoods::GI()->nameOfKey(key); }

Ptr<PlayerAction> PlayerAction::CreateFromJSON(const Text& text) {
  return G_Fun::getObFromJosn<PlayerAction>(text);
}

Ptr<PlayerAction> PlayerAction::Clone() const { return G_Fun::copyOf(*this).as<PlayerAction>(); }

void PlayerAction::initOtherKey() {
  goodsDataProtocol::initOtherKey();
  condi_goodsK_Enum = keysOfNames(condi_goodsK);
}

Text PlayerAction::getName() const {
  if (uShowType == PAShowType::内功1) return player().m_sZhuNeiG;
  if (uShowType == PAShowType::内功2) return player().m_sFuNeiG;
  return name;
}

Text PlayerAction::getTaskShowName() const {
  return uShowType == PAShowType::默认 ? name : "修炼-" + getName();
}

Ptr<goodsEnumData> PlayerAction::getLifeSkillData() const {
  return MG::ManageGoods::GI()->getED4TypeByEnum(int(m_uEnum), goodsTypeEnum::生活技能, false);
}

Ptr<goodsEnumData> PlayerAction::getLifeSkillLVData() const {
  return MG::ManageGoods::GI()->getED4TypeByEnum(int(m_uEnum), goodsTypeEnum::生活技能等级, false);
}

PACanDoCheck PlayerAction::isCanUse(const Ptr<TimeBase>& time, M_PData& person) const {
  const Ptr<TimeBase> when = time ? time : DayClock::now();
  PACanDoCheck answer = isCanUse4Time(*when);
  if (answer == PACanDoCheck::Next) answer = isCanUse4Week();
  if (answer == PACanDoCheck::Next) answer = isCanUse4GoodsKV(person);
  if (answer == PACanDoCheck::Next) answer = isCanUse4LifeSkill(when, person);
  if (answer == PACanDoCheck::Next) answer = isCanUse4DayTimes(*when, person);
  if (answer == PACanDoCheck::Next) answer = isCanUse4GenEventTimes(person);
  return answer;
}

PACanDoCheck PlayerAction::isCanUse4Time(const TimeBase& time) const {
  if (condi_type != MATimePADataType::Time || condi_parts.empty()) return PACanDoCheck::Next;
  const bool isDue = DayClock::getTimeBaseByNumber(condi_parts[0])->IsEqual(time);
  return isDue ? PACanDoCheck::BreakAndAdd : PACanDoCheck::Remove;
}

PACanDoCheck PlayerAction::isCanUse4Week() const {
  return condi_type == MATimePADataType::Week ? PACanDoCheck::BreakAndAdd : PACanDoCheck::Next;
}

PACanDoCheck PlayerAction::isCanUse4GoodsKV(M_PData& person) const {
  for (int i = 0; i < condi_goodsK.count(); ++i) {
    const PACondiType kind = getCondiValueType(i);
    if (kind > PACondiType::消耗4LV) continue;
    int factor = 1;
    if (kind == PACondiType::消耗4LV) {
      const Ptr<goodsEnumData> skill = getLifeSkillData();
      const Ptr<PDLifeSkillData> learnt = skill ? person.getLSDByName(skill->name) : nullptr;
      if (!learnt) return PACanDoCheck::Remove;
      factor = learnt->lsLV + 1;
    }
    if (person.getKeyValue(getCondiGoodsK(i)) < factor * condi_goodsV[i]) {
      return PACanDoCheck::Remove;
    }
  }
  return PACanDoCheck::Next;
}

PACanDoCheck PlayerAction::isCanUse4LifeSkill(const Ptr<TimeBase>& time, M_PData& person) const {
  if (uPACategory != PACategory::生活) return PACanDoCheck::Next;
  const ManageLifeSkills& table = *ManageLifeSkills::GI();
  const Ptr<goodsEnumData> skill = getLifeSkillData();
  const Ptr<lifeSkillData> row = skill ? table.getLifeSkillByName(skill->name) : nullptr;
  const bool can =
      row && table.getIsCanDo4Data(row, &person, time, row->skill_type == lifeSkillType::Equip);
  return can ? PACanDoCheck::Next : PACanDoCheck::Remove;
}

PACanDoCheck PlayerAction::isCanUse4DayTimes(const TimeBase& time, M_PData& person) const {
  const Ptr<DayPlayerAction> plan = person.getDPAByTB(time.toNumber());
  if (oneDayTimes == 0 || !plan) return PACanDoCheck::Next;
  const Text ownPart = DayClock::getPartTimeSByTB(time);
  int planned = 0;
  for (const auto& [title, action] : plan->m_dicPA) planned += title != ownPart && action->id == id;
  return planned >= oneDayTimes ? PACanDoCheck::Remove : PACanDoCheck::Next;
}

PACanDoCheck PlayerAction::isCanUse4GenEventTimes(M_PData& person) const {
  if (!isGenPA || !person.isPlayer()) return PACanDoCheck::Next;
  for (const auto& [day, plan] : person.getDPA()) {
    for (const auto& [title, action] : plan->m_dicPA) {
      if (action->m_uEnum == m_uEnum) return PACanDoCheck::Remove;
    }
  }
  return PACanDoCheck::Next;
}

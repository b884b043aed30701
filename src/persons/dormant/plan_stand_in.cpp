/*
 * Answers the day plan's questions about names, keys and a person's values from the loaded tables
 * and from maps in memory, with one `Kept` per person id. Names turn into keys in `getEDByName`,
 * and the lookups by key lean on the records it creates. A day ends in two steps:
 * `completeAllAction4Battle` posts the fights, and `completeAllAction` later collects their
 * results, so a fight has to be finished in between to count. Completing an action then pays its
 * gains and writes it into the log.
 */
#include "persons/dormant/plan_stand_in.h"

#include <algorithm>
#include <optional>

#include "base/log.h"
#include "battle/dormant/day_battles.h"
#include "core/dormant/day_clock.h"
#include "core/game_lock.h"
#include "core/json.h"
#include "core/loom.h"
#include "core/nc.h"
#include "data/game_tools.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/dormant/world_event_log.h"
#include "persons/rules/manage_person.h"

namespace {

// Keys below this are looked up by their enum name, keys from here on in `byKey_`. A member of
// `goodsEnum` with a value of 100 or more would collide with the keys of table rows.
constexpr int kFirstTableKey = 100;  // behind the members of `goodsEnum`
constexpr char kSkillEnding[] = "-技能", kLevelEnding[] = "等级";
constexpr char kSceneOfPlans[] = "城中";  // actions name no place

// The table that has a name; none when no table has it.
std::optional<goodsTypeEnum> kindOfName(const Text& name) {
  // The order of the tests decides for a name that stands in several tables: goods win over life
  // skills, and arts come last.
  if (MG::ManageGoods::GI()->getGoodsByName(name)) return goodsTypeEnum::物品;
  for (const auto& [skill, row] : ManageLifeSkills::GI()->getLifeSkill()) {
    if (name == skill) return goodsTypeEnum::生活技能;
    // "炼丹-技能" is found as a skill by the line above; "炼丹-技能等级" is the same row's name with the
    // ending, and so its level.
    if (name == skill + kLevelEnding) return goodsTypeEnum::生活技能等级;
  }
  if (ManageEvent::GI()->getEventDByName(name)) return goodsTypeEnum::事件;
  if (ManageAction::GI() && ManageAction::GI()->getLoadPAByName(name)) return goodsTypeEnum::行动;
  if (ManageWuGong::GI()->getBRByName(name)) return goodsTypeEnum::武功;
  return std::nullopt;
}

// Open windows follow the player's bag, so only the main thread changes it.
void changeBag(const Ptr<M_PData>& person, const Text& goods, int count) {
  // The lambda copies the pointer, the name and the count, since a queued change runs after the
  // caller's variables are gone. On a worker thread the player's bag is therefore still unchanged
  // when this function returns. A count of 0 does nothing.
  const auto change = [=] {
    if (count > 0) person->addGoods4Bag(goods, count);
    if (count < 0) person->subGoods4Bags(goods, -count);
  };
  if (person->isPlayer() && !IsMainThread()) Loom::QueueOnMainThread(change);
  else change();
}

// Today's actions in the order of the day.
List<Ptr<PlayerAction>> actionsOfToday(const M_PData& person) {
  List<Ptr<PlayerAction>> actions = New;
  for (const Text& title : ManageKV::getActionTimeTitle()) {
    if (Ptr<PlayerAction> action = person.getAction(title)) actions.add(action);
  }
  return actions;
}

// Gives an action the outcome of its battle. One that wasn't fought has none.
void takeBattleResult(M_PData& person, PlayerAction& action) {
  const Ref<DayBattles> battles = DayBattles::GI();
  const Ptr<MB_RecData> rec = battles ? battles->finished(action.BattlePlace) : nullptr;
  if (!rec) return;
  // The left side counts as the player's. If the left wins, the player has won and anybody else
  // has lost; if it loses, the other way round.
  const bool isWon = rec->isLeftWin == person.isPlayer();
  action.isSuccessType = isWon ? PASuccessType::BattleSuccess : PASuccessType::BattleFailed;
  if (PersonView* shown = person.view()) {
    shown->battleResult(action.BattlePlace, isWon, action.Sel_Condi, action.name,
                        action.BattleDefPD);
  }
}

// Pays entries of the type 参加就有 unless the action failed, so a lost battle still gives them.
// Entries of the type 战斗胜利 are paid after a won battle, and other types are passed over.
void grantCertainGains(M_PData& person, const Ptr<PlayerAction>& action) {
  const PASuccessType outcome = action->isSuccessType;
  if (outcome == PASuccessType::Failed) return;
  for (int i = 0; i < action->addValue.count(); ++i) {
    const PAAddType type = action->getAddType(i);
    const bool isPrize = type == PAAddType::战斗胜利 && outcome == PASuccessType::BattleSuccess;
    if (type != PAAddType::参加就有 && !isPrize) continue;
    const ADFromType from = isPrize ? ADFromType::战斗结果获得 : ADFromType::默认;
    const auto key = goodsEnum(action->getAddKey(i));
    int value = action->addValue[i];
    ManageCalculate::addRoleValue(key, value, person, from);
    person.AddKeyValue(key, value, action->Sel_Condi);
    person.addGoods4FromPlot(action, key, value, action->Sel_Condi, {}, from);
  }
}

}  // namespace

// The same name gives the same record each time, as records are kept and never removed. An unknown
// name gives null and isn't remembered, so the next call searches the tables again. A member of
// `goodsEnum` wins over a table row of the same name.
Ptr<goodsEnumData> PlanStandIn::getEDByName(const Text& name) {
  if (name.empty()) return nullptr;
  if (Ptr<goodsEnumData> known = byName_.get(name)) return known;
  const Ptr<goodsEnumData> record = New;
  record->name = name;
  record->uEnum = enumOf<goodsEnum>(name.str());
  if (record->uEnum == goodsEnum::NullEnum) {
    const std::optional<goodsTypeEnum> kind = kindOfName(name);
    if (!kind) return nullptr;
    record->type = *kind;
    // Counts the records made so far, enum members included, so keys may have gaps: after five
    // records the next table row gets 105. As `byKey_` never shrinks, a key isn't given twice.
    // Keys depend on the order of the questions and mean nothing in another run.
    record->uEnum = goodsEnum(kFirstTableKey + byKey_.count());
  }
  if (record->type == goodsTypeEnum::武功) {
    record->pre_uid = toText(ManageWuGong::GI()->getBRByName(name)->fA_ID);
  }
  byName_.add(name, record);
  byKey_.add(record->uEnum, record);
  return record;
}

// A member of the enum gets its record on first demand. A key from 100 on is known only after
// `getEDByName` has handed it out; before that the answer is null.
Ptr<goodsEnumData> PlanStandIn::getEDByEnum(goodsEnum key) {
  return int(key) < kFirstTableKey ? getEDByName(nameOf(key)) : byKey_.get(key);
}

// `can2Base` matters just for a key that already has the wanted type: it answers with itself or
// with null. From another type only a life skill or its level can be reached, by adding the
// endings to the name.
Ptr<goodsEnumData> PlanStandIn::getED4TypeByEnum(goodsEnum key, goodsTypeEnum type, bool can2Base) {
  const Ptr<goodsEnumData> own = getEDByEnum(key);
  if (!own) return nullptr;
  if (own->type == type) return can2Base ? own : nullptr;
  if (type == goodsTypeEnum::生活技能) return getEDByName(own->name + kSkillEnding);
  if (type != goodsTypeEnum::生活技能等级) return nullptr;
  return getEDByName(own->name + kSkillEnding + kLevelEnding);
}

Dic<Text, Ptr<goodsData>> PlanStandIn::getDicGoods4Name() {
  if (goods_) return goods_;
  for (const auto& [name, row] : MG::ManageGoods::GI()->oGoodsDataList->name_data) {
    // The way through JSON makes a new object, so `initAddKey` doesn't work on the table's own
    // row.
    const Ptr<goodsData> goods = G_Fun::getObFromJosn<goodsData>(G_Fun::getObToJosn(row));
    goods->initAddKey();
    goods_.add(name, goods);
  }
  return goods_;
}

// Looks in three places: some keys are fields of the person, goods are counted in the bag, and the
// rest comes from `values`. The keys ending in 存在 and 不满级 answer 1 or 0.
int PlanStandIn::getKeyValue(const M_PData& person, goodsEnum key) {
  if (key == goodsEnum::晶石) return person.m_uSpar;
  if (key == goodsEnum::境界) return toInt(person.m_uXiuZhenExp);
  if (key == goodsEnum::炼体) return toInt(person.m_uBodyExp);
  if (key == goodsEnum::资质) return person.m_uB_ZhiZi;
  if (key == goodsEnum::内功1_存在) return !person.m_sZhuNeiG.empty();
  if (key == goodsEnum::内功2_存在) return !person.m_sFuNeiG.empty();
  if (key == goodsEnum::内功1_不满级) return getProcessUpLvExp(person, goodsEnum::主内功) != -1;
  if (key == goodsEnum::内功2_不满级) return getProcessUpLvExp(person, goodsEnum::辅内功) != -1;
  const Ptr<goodsEnumData> record = getEDByEnum(key);
  if (record && record->type == goodsTypeEnum::物品) return toInt(person.getGoodsNum(record->name));
  return keptOf(person).values.get(key);
}

void PlanStandIn::addKeyValue(M_PData& person, goodsEnum key, int value) {
  const Ptr<goodsEnumData> record = getEDByEnum(key);
  if (key == goodsEnum::主内功 || key == goodsEnum::辅内功) {
    // The key names a slot; the progress goes to the art that sits in it now, and stays with that
    // art when the slot changes.
    addProcess(person, person.getProcessName(key), value);
  } else if (key == goodsEnum::主内功等级 || key == goodsEnum::辅内功等级) {
    // The stage has no upper limit here; `getProcessUpLvExp` treats 3 and more alike as full.
    keptOf(person).arts.need(person.getProcessName(key)).stage += value;
  } else if (record && record->type == goodsTypeEnum::物品) {
    changeBag(&person, record->name, value);
  } else {
    int& kept = keptOf(person).values.need(key);
    // Energy stays within 0 and 100: 90 + 20 gives 100, 10 - 30 gives 0. Other values may grow or
    // turn negative freely.
    kept = key == goodsEnum::精力 ? std::clamp(kept + value, 0, kFullEnergy) : kept + value;
  }
}

int PlanStandIn::getProcess(const M_PData& person, const Text& art) {
  return keptOf(person).arts.get(art).progress;
}

int PlanStandIn::getProcessUpLvExp(const M_PData& person, goodsEnum key) {
  const Text art = person.getProcessName(key);
  const int stage = keptOf(person).arts.get(art).stage;
  // Stages 0, 1 and 2 need 30, 60 and 120; from stage 3 on the answer is -1, as it is for an empty
  // slot. The bound has to be tested before the array is read.
  return art.empty() || stage >= std::ssize(kStages) ? -1 : kStages[stage];
}

void PlanStandIn::addProcess(M_PData& person, const Text& art, int value) {
  // Just counts up. Reaching the needed amount raises no stage here; that takes a gain of 主内功等级 or
  // 辅内功等级.
  keptOf(person).arts.need(art).progress += value;
}

Dic<Text, Ptr<PDLifeSkillData>> PlanStandIn::getLSD(const M_PData& person) {
  // Hands out the kept dictionary itself, not a copy: `learnLSD` stores new skills through it.
  return keptOf(person).lifeSkills;
}

Ptr<PDLifeSkillData> PlanStandIn::getLSDByName(const M_PData& person, const Text& name) {
  const Ptr<PDLifeSkillData> skill = getLSD(person).get(name);
  // Accepts the short name too: "炼丹" finds "炼丹-技能".
  return skill ? skill : getLSD(person).get(name + kSkillEnding);
}

void PlanStandIn::learnLSD(M_PData& person, const Text& name, int lv) {
  const Ptr<PDLifeSkillData> skill = make<PDLifeSkillData>(name, 0, 0);
  if (skill->getMaxLV() == 0) return logError("there is no life skill " + name);
  // Levels count from 0, so with a maximum of 5 a wish for 9 becomes 4, and -1 becomes 0.
  skill->lsLV = std::clamp(lv, 0, skill->getMaxLV() - 1);
  const Ptr<PDLifeSkillData> known = getLSD(person).get(name);
  // Learning never lowers a level. The same or a lower one keeps the old record with its
  // experience; a higher one replaces it, and the experience starts again.
  if (!known || known->lsLV < skill->lsLV) getLSD(person).set(name, skill);
}

bool PlanStandIn::getIsCanDo4Data(const lifeSkillData& skill, const M_PData& person) {
  return getLSD(person).has(skill.name);
}

void PlanStandIn::completeAction4LifeSkill(M_PData& person, const Ptr<PlayerAction>& action) {
  if (action->isSuccessType != PASuccessType::LifeSkillSuccess) return;
  const Ptr<PDLifeSkillData> skill = getLSDByName(person, action->getLifeSkillData()->name);
  const Ptr<lifeSkillData> row = ManageLifeSkills::GI()->getLifeSkillByName(skill->lsName);
  const int needed = skill->neededExp();
  // Nothing is needed at the top level, so no experience is added there.
  if (needed == 0) return;
  skill->nowExp += row->successAddExp[skill->lsLV];
  if (skill->nowExp < needed) return;
  // What exceeds the need is lost: with 8 of 10 and a gain of 5 the next level starts at 0, not at
  // 3.
  skill->nowExp = 0;
  ++skill->lsLV;
  G_Fun::addPA_NewKeyValue(*action, action->getLifeSkillLVData()->uEnum, 1, action->Sel_Condi, {},
                           ADFromType::技能升级);
}

Dic<int, Ptr<DayPlayerAction>> PlanStandIn::getDPA(const M_PData& person) {
  return keptOf(person).plans;
}

void PlanStandIn::completeAllAction4Battle(M_PData& person) {
  for (const Ptr<PlayerAction>& action : actionsOfToday(person)) {
    // An action without a target is no fight. Of several targets the first one is fought.
    if (action->battle_targetID.empty()) continue;
    action->BattleAttackPD = person.getName();
    action->BattleDefPD =
        ManagePerson::GI()->getPDByID(toText(action->battle_targetID[0]))->getName();
    NC::DC().Post(NC_Msg::StartOneBattle, Ptr<M_PData>(&person), action);
  }
}

void PlanStandIn::completeAllAction(M_PData& person) {
  for (const Ptr<PlayerAction>& action : actionsOfToday(person)) {
    // Each action has its own guard, so a failure in the morning doesn't cost the evening.
    try {
      complete(person, action);
    } catch (...) {
      logCaught("the action " + action->name.str());
    }
  }
  // The player's plans stay: they say which events he has had.
  if (person.isPlayer()) NC::DC().Post(NC_Msg::FlushPlayer4CompleteAllAction);
  else getDPA(person).remove(int(DayClock::now()->toNumber()));
}

void PlanStandIn::complete(M_PData& person, const Ptr<PlayerAction>& action) {
  // The outcome must be set first, because `grantCertainGains` decides by it whether the prize is
  // paid.
  if (action->getIsBattlePA()) takeBattleResult(person, *action);
  person.completeAction(action);
  grantCertainGains(person, action);
  // The end of a stage task puts the progress back to 0 for the arts whose entries are marked
  // 阶段任务属性; other entries are left alone.
  if (action->isSuccessType == PASuccessType::StageTaskEnd) {
    for (int i = 0; i < action->addKeyEnum.count(); ++i) {
      if (action->getAddValueType(i) != int(GoodsAddValueType::阶段任务属性)) continue;
      keptOf(person).arts.need(person.getProcessName(goodsEnum(action->getAddKey(i)))).progress = 0;
    }
  }
  if (Ptr<ManageIGWorldEvent> log = ManageIGWorldEvent::GI()) {
    // Dates the entry by the action's own day, not by the clock. An action that threw above
    // doesn't get this far and stays out of the log.
    const Text date = DayClock::getTimeBaseByNumber(action->m_fPADay)->toTimeString();
    log->compeleteAction(person, date + action->Sel_Condi, kSceneOfPlans, action);
  }
}

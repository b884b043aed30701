// What a planned action brings when its time has come.
#include "base/log.h"
#include "core/dormant/day_clock.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/nc.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "data/m_pdata.h"
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/manage_event.h"
#include "trade/rules/dormant/manage_market.h"

namespace {

void addGain(PlayerAction& action, goodsEnum key, int value, ADFromType from) {
  G_Fun::addPA_NewKeyValue(action, key, value, action.Sel_Condi, {}, from);
}

// Sets the outcome that genPlayerAction4Goods reads, so it must run first. Progress 90 plus a
// planned 10 against a need of 100 ends the stage. If neither case applies, the outcome stays as
// it came; with several such keys, the last match decides.
void genPlayerAction4StageTask_OneType(PlayerAction& action, const M_PData& person) {
  for (int i = 0; i < action.addKeyEnum.count(); ++i) {
    if (action.getAddValueType(i) != int(GoodsAddValueType::阶段任务属性)) continue;
    const auto key = goodsEnum(action.getAddKey(i));
    const int needed = person.getProcessUpLvExp(key);
    // −1 marks a key with no level left. The zero-valued line carries only the reason, which the
    // day log prints by name.
    if (needed == -1) {
      action.isSuccessType = PASuccessType::Failed;
      addGain(action, goodsEnum::已经满级, 0, ADFromType::已经满级);
    } else if (person.getProcess(person.getProcessName(key)) + action.addValue[i] >= needed) {
      action.isSuccessType = PASuccessType::StageTaskEnd;
    }
  }
}

// Draws one of the gains that exclude each other. The drawn one adds nothing.
void genPlayerAction4MutuallyExclusive(const PlayerAction& action) {
  int sum = 0;
  for (int i = 0; i < action.addRangeValue.count(); ++i) {
    if (action.getAddType(i) == PAAddType::任务概率互斥获得) sum += action.getSuccessRate(i);
  }
  if (sum != 0) chance::next(0, sum);
}

// Books the costs of practice as negative gains, whether it succeeded or not. A cost of kind 消耗4LV
// grows with the level: 3 at level 2 gives −3 × (2 + 1) = −9.
void genPlayerAction4LifeSkill(PlayerAction& action, int level, ADFromType from) {
  if (!action.condi_goodsV) return;
  const int before = action.m_oAD.count();
  for (int i = 0; i < action.condi_goodsV.count(); ++i) {
    const PACondiType kind = action.getCondiValueType(i);
    if (kind != PACondiType::消耗 && kind != PACondiType::消耗4LV) continue;
    const int factor = kind == PACondiType::消耗4LV ? level + 1 : 1;
    addGain(action, action.getCondiGoodsK(i), -action.condi_goodsV[i] * factor, from);
  }
  // completeAction calls completeAction4LifeSkill only after a first line, so practice without
  // costs needs this zero-valued one to get there.
  if (action.m_oAD.count() == before) addGain(action, action.m_uEnum, 0, ADFromType::行动Shi败);
}

// The chance is the line's rate plus the bonus for the skill's level: 40 and 15 are rolled as 55.
// The person must have the skill that the action names, and the table a row for it.
void practiseLifeSkill(PlayerAction& action, const M_PData& person, int line) {
  const Ptr<PDLifeSkillData> skill = person.getLSDByName(action.getLifeSkillData()->name);
  const Ptr<lifeSkillData> row = ManageLifeSkills::GI()->getLifeSkillByName(skill->lsName);
  const bool isWon = G_Fun::getIsRandIn(action.getSuccessRate(line) + row->addSucRate[skill->lsLV]);
  action.isSuccessType = isWon ? PASuccessType::LifeSkillSuccess : PASuccessType::LifeSkillFailed;
  genPlayerAction4LifeSkill(action, skill->lsLV,
                            isWon ? ADFromType::生活技能生成 : ADFromType::行动Shi败);
}

void genPlayerAction4Goods(PlayerAction& action, const M_PData& person) {
  genPlayerAction4MutuallyExclusive(action);
  for (int i = 0; i < action.addRangeValue.count(); ++i) {
    const PAAddType type = action.getAddType(i);
    // Read anew for each line, because practiseLifeSkill changes it: a 阶段任务完成 line after a 技能概率获得
    // line no longer sees StageTaskEnd.
    const PASuccessType outcome = action.isSuccessType;
    if (type == PAAddType::技能概率获得) {
      practiseLifeSkill(action, person, i);
    } else if (type == PAAddType::阶段任务完成 && outcome == PASuccessType::StageTaskEnd) {
      addGain(action, goodsEnum(action.getAddKey(i)), action.addValue[i], ADFromType::阶段任务完成);
    } else if (type == PAAddType::任务概率获得 ||
               (type == PAAddType::战斗概率获得 && outcome == PASuccessType::BattleSuccess) ||
               (type == PAAddType::战斗Failed && outcome == PASuccessType::BattleFailed)) {
      G_Fun::getIsRandIn(action.getSuccessRate(i));  // rolled, but a win adds nothing
    }
  }
}

void showPlotOf(const Ptr<M_PData>& person, const Ptr<PlayerAction>& action) {
  NC::DC().Post(NC_Msg::SetGamePause, person);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, person, "对话");
  NC::DC().Post(NC_Msg::ShowPlotEvent, person, make<Msg_ShowPlotData>(action, "plot"));
}

}  // namespace

void ManageAction::genPA4Complete(PlayerAction& action, M_PData& person) const {
  const Ptr<TimeBase> date = DayClock::getTimeBaseByNumber(action.m_fPADay);
  action.m_oAD = New;
  genPlayerAction4StageTask_OneType(action, person);
  // A throw part-way is logged and stops here: lines added so far stay, and the automatic gains
  // below are still worked out.
  try {
    genPlayerAction4Goods(action, person);
  } catch (const std::exception& error) {
    logError(action.name + " " + error.what());
  }
  genPlayerAction4Auto(action, *DayClock::atPart(*date, action.Sel_Condi), person);
}

// Adds what the automatic rows of that day and part bring, on top of the planned action. Actions
// made from the events table have isGenPA set and get none.
void ManageAction::genPlayerAction4Auto(PlayerAction& action, const TimeBase& time,
                                        M_PData& person) const {
  if (action.isGenPA) return;
  for (const Ptr<MA_TimePAData>& row : getPAListByTB(time, true)) {
    const Ptr<PlayerAction> entry = getLoadPAByName(row->name);
    if (entry->getIsBattlePA()) continue;
    // Rolled into a list of its own, as the catalogue's entry is shared.
    const List<int> amounts = entry->rollAddValue();
    for (int i = 0; i < entry->addKeyEnum.count(); ++i) {
      const auto key = goodsEnum(entry->addKeyEnum[i]);
      // For these two keys the rolled amount is ignored: the market's reward brings its own key
      // and value, and no reward means no line.
      if (key == goodsEnum::排名_奖励 || key == goodsEnum::家族_奖励) {
        const bool isRank = key == goodsEnum::排名_奖励;
        const Ptr<ActionData> reward = isRank ? ManageMarket::GI()->getRankReward4Rank(person)
                                              : ManageMarket::GI()->getRankReward4JiaZu(person);
        const ADFromType from = isRank ? ADFromType::排名 : ADFromType::家族;
        if (reward) addGain(action, reward->key, reward->value, from);
      } else {
        addGain(action, key, amounts[i], ADFromType::晚上);
      }
    }
  }
}

// Changes `value` in place. At energy 50, 10 晶石 from 默认 become 5; with m_uB_ZhiZi also 50, 100 境界
// become 2500 / 10000 × 100 = 25, or 50 from 使用物品.
void ManageCalculate::addRoleValue(goodsEnum key, int& value, const M_PData& person,
                                   ADFromType from) {
  const int before = value, energy = person.getKeyValue(goodsEnum::精力);
  if (key == goodsEnum::晶石 && from == ADFromType::默认) {
    value = toInt(float(energy) / 100 * float(value));
  } else if (key == goodsEnum::境界) {
    value = toInt(float(energy * person.m_uB_ZhiZi) / 100 / 100 * float(value));
    if (from == ADFromType::使用物品) value *= 2;
  } else if (key == goodsEnum::精力 && value < 0 && energy == 0) {
    value = -1;
  }
  // An amount that was scaled down to zero still counts as 1 with its old sign: +10 晶石 at energy 0
  // gives 1. A zero that came in stays zero, as the reason lines need.
  if (value == 0 && before != 0) value = before > 0 ? 1 : -1;
}

// A player's event action is only handed to ManageEvent, which shows it when its quarter starts.
// Other actions have their gains worked out, then applied line by line.
void M_PData::completeAction(const Ptr<PlayerAction>& pa) {
  if (pa->isGenPA && isPlayer()) return ManageEvent::GI()->runEventPA(pa);
  ManageAction::GI()->genPA4Complete(*pa, *this);
  if (KV::GI().bIsShowPlot && !pa->plot_data.empty() && isPlayer()) {
    Loom::QueueOnMainThread([self = Ptr<M_PData>(this), pa] { showPlotOf(self, pa); });
  }
  const bool wasBattle = pa->isSuccessType == PASuccessType::BattleSuccess ||
                         pa->isSuccessType == PASuccessType::BattleFailed;
  // A failed check drops all gains and costs for one zero-valued line with the reason, which still
  // passes through the loop below to reach the view.
  if (!checkHaveSpar(*pa)) {
    pa->isSuccessType = PASuccessType::Failed;
    pa->m_oAD.clear();
    addGain(*pa, goodsEnum::晶石不足, 0, ADFromType::Jing石不足);
  } else if (pa->m_oAD.empty() && pa->addKeyEnum && !wasBattle) {
    logError("pa.m_oAD Error " + pa->Sel_Condi + " " + id + " " + pa->name);
  }
  // If the flush time is already today's number, the lines are neither scaled nor added to the
  // person, but the view still gets them.
  const bool isDayDone = m_uXL_FlushTime == int(DayClock::now()->toNumber());
  for (int i = 0; i < pa->m_oAD.count(); ++i) {
    const Ptr<ActionData> gain = pa->m_oAD[i];
    if (isDayDone) {
      logError("m_uFlushTime != Manage.m_sST.getTimeNumber()");
    } else {
      // Scales gain->value itself, so the view below shows the amount that was added.
      ManageCalculate::addRoleValue(gain->key, gain->value, *this, gain->fromType);
      AddKeyValue(gain->key, gain->value, pa->Sel_Condi);
    }
    if (PersonView* shown = view()) {
      shown->addToDayActionData(gain->condi, gain->key, gain->value, gain->actionName,
                                gain->uSuccessType, gain->fromType, gain->goods_id,
                                gain->uAddValueType);
    }
    if (i == 0) completeAction4LifeSkill(pa);
  }
  pa->m_oAD.clear();
}

// For anyone but the player, an action is drawn for each part; the result can be dropped because
// genPlayerAction has copied it into the person's plan. The player only has his view redrawn.
void M_PData::flushDPA(const TimeBase& tb) {
  if (!isPlayer()) {
    for (const Text& title : ManageKV::getActionTimeTitle()) {
      ManageAction::GI()->getRandPA(*this, DayClock::atPart(tb, title));
    }
  } else if (view()) {
    const auto showParts = [self = Ptr<M_PData>(this)] {
      for (const Text& title : ManageKV::getActionTimeTitle()) {
        // Looked up when the queued call runs, as the view may have gone since.
        if (PersonView* shown = self->view()) shown->dayFlushUI(title);
      }
    };
    Loom::QueueOnMainThread(showParts, 1);
  }
}

// Does nothing unless the person has a view and the running clock shows the day of `tb`.
void M_PData::DPA_SetValue(const TimeBase& tb, const Text& timeType) {
  const DayClock* clock = DayClock::running();
  PersonView* shown = view();
  if (shown && clock && clock->getNowTimeString() == tb.toTimeString()) shown->dayFlushUI(timeType);
}

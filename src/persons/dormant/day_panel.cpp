/*
 * Runs the player's day panel, from the moving bars of its slots to the day's log and the replay
 * links in it. `Hero` indexes the slots by title and then has `C_PData` bind the player's record,
 * which registers `C_PData` as its view. Calls from the record then flow two ways: starts and
 * gains of an action go through `Hero` to the slot with that title, while results gather in `log_`
 * until a notification or the day's end shows them. The clock's ticks reach the slots through
 * `Hero::UpdateTime`.
 */
#include "persons/dormant/day_panel.h"

#include <algorithm>

#include "battle/dormant/day_battles.h"
#include "core/tools.h"
#include "persons/rules/manage_person.h"
#include "persons/rules/table_person_info.h"

// Measures the log label while it still holds its first text; `showLog` uses that height as the
// zero point for moving the block below.
void C_PData::onStart() {
  fInitDayTextHeight = m_pDayEndA_Data->printedHeight();
  const auto showRank = [this](const Notification& n) {
    m_pRank->setText("地区第" + n.data.get<Text>() + "名");
  };
  NC::DC().AddO({NC_Msg::onUpdateRank, showRank, this});
}

// `Hero::onStart` calls this once its slots are indexed. `m_oHero` and the label's first text and
// colour are taken before `setCPD`, because `dayFlushUI`, `addProcess` and `showLog` rely on them
// as soon as the record has its view.
void C_PData::startMPD(const Ptr<M_PData>& person) {
  const auto showParts = [this](const Notification& n) {
    showLog(log_.textOfParts(*m_oMPD, n.data.get<int>() + 1));
  };
  NC::DC().AddO({NC_Msg::FlushPlayer4TimeAction, showParts, this});
  m_oHero = object()->get<Hero>();
  m_sDayEndA_Init = m_pDayEndA_Data->text();
  m_colDayEndA_Init = m_pDayEndA_Data->colour;
  m_oMPD = person;
  person->setCPD(this);
  person->updata4CPD();
  NC::DC().Post(NC_Msg::runHeroUIFlush, Ref<C_PData>(this));
}

void C_PData::updateLabel(const Text& key, const Text& value) {
  const Ptr<TablePersonInfoPostData> change = New;
  change->key = key;
  change->value = value;
  change->isPlayer = true;
  NC::DC().Post(NC_Msg::PersonInfoFlush4OneLabel, Ref<C_PData>(this), change);
}

void C_PData::dayFlushUI(const Text& title) { m_oHero->dayFlushUI(title); }

// The kind of goods goes unused, since the slot found its own key when the action started. A title
// without a slot is passed over.
void C_PData::addProcess(goodsEnum, int v, const Text& title) {
  if (Ref<RoleAction> slot = m_oHero->getDicDay().get(title)) slot->addProcess(v);
}

void C_PData::addToDayActionData(const Text& title, goodsEnum key, int v, const Text& actionName,
                                 PASuccessType isSuccess, ADFromType fromType, const Text& goods_id,
                                 GoodsAddValueType addValueType) {
  log_.add(*m_oMPD, {key, v, title, goods_id, actionName, isSuccess, fromType, addValueType});
}

void C_PData::battleResult(const Text& place, bool isWin, const Text& title, const Text& actionName,
                           const Text& otherLeader) {
  const Ptr<BattleResultData> battle = New;
  battle->_placeName = place;
  battle->_isWin = isWin;
  battle->_paName = actionName;
  battle->_otherLeaderPD = otherLeader;
  log_.addBattle(title, battle);
}

// The log belongs to the day before the clock's: when the clock says 12, the text is made for day
// 11. The text must be made before `clear`, which empties its source.
void C_PData::dayEnd() {
  showLog(log_.textOfDay(*m_oMPD, ManageTime::GI()->getTimeNumber() - 1));
  log_.clear();
  const Ptr<TablePersonInfoPostData> shown = New;
  shown->_data = m_oMPD.get();
  NC::DC().Post(NC_Msg::PersonInfoShow4Table, Ref<C_PData>(this), shown);
}

// The height is read after the new text is set. If the first text was 30 high and the log prints
// 90, the block below goes to y = −60. The scroll view, if there is one, is updated last because
// the extent has just changed.
void C_PData::showLog(const Text& text) {
  Label& label = *m_pDayEndA_Data;
  label.setText(text.empty() ? m_sDayEndA_Init : text);
  label.setColour(m_colDayEndA_Init);
  oPlayerInfoBottom->setPosition({0, fInitDayTextHeight - label.printedHeight()});
  if (ScrollView* list = object()->above<ScrollView>()) list->updateBounds();
}

void RoleAction::onStart() {
  m_SL = &object()->need<SliderLabel>();
  fPartTime = DayClock::getTimeSByPartS(m_SL->getDayTitle());
}

// Has to run before the action's `addProcess`, which drops the gain unless `isPaStageTask` is set.
// Resetting `addPaStageV` to −1 forgets the gain of the previous action. A part without an action
// gets the plain bar, 0 of 100.
void RoleAction::startAction() {
  const M_PData& person = *object()->above<Hero>()->getData().getMPD();
  const Ptr<PlayerAction> action = person.getAction(m_SL->getDayTitle());
  isPaStageTask = action && action->uAType == PAActionType::阶段;
  addPaStageV = -1;
  m_SL->setNowAction(action);
  if (isPaStageTask) updataStageAction(person, *action);
  else m_SL->updataByHero(0, 100, true);
}

// If several added values are marked as the stage attribute, the last one gives the key. An `endV`
// of −1 makes `startV` −1 too, and `updataAction` tests that to draw a bare fraction instead of
// experience.
void RoleAction::updataStageAction(const M_PData& person, const PlayerAction& action) {
  goodsEnum key = goodsEnum::NullEnum;
  for (int i = 0; i < action.addValue.count(); ++i) {
    if (action.getAddValueType(i) == int(GoodsAddValueType::阶段任务属性)) {
      key = goodsEnum(action.getAddKey(i));
    }
  }
  endV = person.getProcessUpLvExp(key);
  startV = endV == -1 ? -1 : person.getProcess(person.getProcessName(key));
  m_SL->updataByHero(float(startV), endV, true);
}

void RoleAction::addProcess(int value) {
  if (isPaStageTask) addPaStageV = value;
}

// A part lasts a quarter of the day, so `passed` runs from 0 to 1 and stays at 1 afterwards. With
// a start of 0.25 and `t` 0.375 it is 0.5, and a plain bar shows 50 of 100. A stage task from 40
// with a gain of 30 and an end of 60 shows 55 then, and 60 at the end, not 70. Until its gain is
// known, a stage task's bar is left as it is.
void RoleAction::updataAction(float t) {
  if (fPartTime > t) return;
  const float passed = (std::min(t, fPartTime + 0.25f) - fPartTime) * 4;
  if (!isPaStageTask) return m_SL->updataByHero(passed * 100, 100, true);
  if (addPaStageV == -1) return;
  if (startV == -1) return m_SL->updataByHero(passed, 1, false);
  m_SL->updataByHero(float(std::min(startV + int(passed * float(addPaStageV)), endV)), endV, true);
}

// Slots are looked up by object name, but `startAction` asks the record by the label's title, so
// the name of slot `i` must equal `getActionByIdx(i)`. The record is bound last, when the lookup
// is complete.
void Hero::onStart() {
  m_oData = &object()->need<C_PData>();
  for (int i = 0; i < arr_day.count(); ++i) {
    Object& slot = *arr_day[i]->object();
    dic_Day.add(slot.name, arr_day[i]);
    slot.need<SliderLabel>().setDayTitle(ManageKV::getActionByIdx(i));
  }
  NC::DC().AddO({NC_Msg::MainMenu_Event,
                 [this](const Notification& n) { onMainMenu_Event(n.data.get<Text>()); }, this});
  m_oData->startMPD(ManagePerson::GI()->getPlayerD());
}

void Hero::onMainMenu_Event(const Text& event) {
  if (event != "隐藏玩家进程" && event != "显示玩家进程") return;
  object()->setActive(event == "显示玩家进程");
  m_oData->m_pDayEndA_Data->object()->setActive(object()->active());
}

void Hero::UpdateTime(float t) {
  for (const auto& [title, slot] : dic_Day) slot->updataAction(t);
}

// Links without the battle prefix give an empty name and are ignored, as are battles that
// `DayBattles` doesn't report as finished. The running battle is ended and the game paused before
// the page changes and the replay starts.
void BtnDayTxtClick::onClick() {
  const Label* label = object()->get<Label>();
  if (!label || label->linkUnderTouch().empty()) return;
  const Text name = G_Fun::getBehindString(label->linkUnderTouch(), DayLog::kBattleLink);
  if (name.empty() || !DayBattles::GI()->finished(name)) return;
  const Ref<BtnDayTxtClick> self = this;
  NC::DC().Post(NC_Msg::BattleForcedEnd, self);
  NC::DC().Post(NC_Msg::SetGamePause, self);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, self, "战斗");
  NC::DC().Post(NC_Msg::StartOneBattleRec, self, name);
}

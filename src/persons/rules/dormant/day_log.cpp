/*
 * Collects a person's gains, losses and battles of one day and turns them into coloured text. Each
 * line is kept twice: as a row under its part of the day, and in a running sum by key. When the
 * text is built, a line's fromType decides its place: 默认 lines share one row per part, 战斗结果获得
 * lines go with their battle, and the others get a row each. The sums appear only in the text of
 * the whole day. Nothing here notices a new day, so `clear` has to be called between days, or the
 * gains pile up.
 */
#include "persons/rules/dormant/day_log.h"

#include "core/dormant/day_clock.h"
#include "core/tools.h"
#include "data/dormant/manage_rumors.h"
#include "data/dormant/manage_text.h"
#include "data/m_pdata.h"
#include "data/manage_goods.h"
#include "data/tag_colours.h"
#include "data/ui_fun.h"
#include "persons/rules/dormant/manage_action.h"

namespace {

constexpr char kNoRumour[] = "人生五十年，与天地长久相较，如梦又似幻。一度得生者，岂有不灭者乎？";

// The tag only picks the colour, so a text with a leading space can still use the colour filed
// under the bare word.
Text inColourOf(const Text& text, const Text& tag) {
  return UI_Fun::getUILabelString(tagColours.get(tag), text);
}

Text inOwnColour(const Text& word) { return inColourOf(word, word); }
Text inGreen(const Text& word) { return UI_Fun::getUILabelString(UI_Fun::green, word); }

Text successWord(bool isSuccess) {
  return isSuccess ? inGreen("成功") : UI_Fun::getUILabelString(UI_Fun::red, "失败");
}

// Turns the key of a slot into that of the art now in it. An empty slot, or an art that the table
// doesn't have, keeps the slot's key. As this happens on logging, a later change of art doesn't
// move earlier progress.
goodsEnum keyOfSlot(const M_PData& person, goodsEnum key) {
  Text art;
  if (key == goodsEnum::主内功) art = person.m_sZhuNeiG;
  if (key == goodsEnum::辅内功) art = person.m_sFuNeiG;
  if (key == goodsEnum::外功1) art = person.m_sWaiGong1;
  if (key == goodsEnum::外功2) art = person.m_sWaiGong2;
  if (key == goodsEnum::外功3) art = person.m_sWaiGong3;
  const Ptr<goodsEnumData> record = art.empty() ? nullptr : MG::ManageGoods::GI()->getEDByName(art);
  return record ? record->uEnum : key;
}

// Level keys are shown under the name of the art they belong to, asked of the person when the text
// is built.
Text getKeyS(const M_PData& person, const ActionData& line) {
  const bool isLevel = line.key == goodsEnum::主内功等级 || line.key == goodsEnum::辅内功等级;
  const Text name = isLevel ? person.getProcessName(line.key) + "等级" : line.getKeyS();
  return ManageText::GI()->getChangeS(name);
}

// The name of a line's item; that of its key when the table hasn't the item.
Text itemNameOf(const M_PData& person, const ActionData& line) {
  const Ptr<goodsData> item = MG::ManageGoods::GI()->getGoodsByID(line.goods_id);
  return item ? item->name : getKeyS(person, line);
}

// "早上: 挑水-成功 炼体+3 晶石+1"; empty when the part has no such gains.
Text plainGainsText(const M_PData& person, const List<Ptr<ActionData>>& lines) {
  Text gains = "";
  for (const Ptr<ActionData>& line : lines) {
    if (line->fromType != ADFromType::默认 || line->value == 0) continue;
    const Text name = getKeyS(person, *line);
    gains += inColourOf(" " + name, name) + G_Fun::getNumberString(line->value);
  }
  // Past this point the list has at least one line, so `first` exists. The head takes its part,
  // action and outcome from the first line of any kind, not the first that was counted above.
  if (gains.empty()) return gains;
  const ActionData& first = *lines.first();
  const bool isSuccess = first.value != 0 && first.uSuccessType != PASuccessType::Failed;
  return first.condi + ": " + first.actionName + "-" + successWord(isSuccess) + gains;
}

// What was done and how it went: "炼丹-成功", "自动-休息", "获得-灵草".
Text deedText(const M_PData& person, const ActionData& line) {
  // Later cases override earlier ones: the outcome word is only the default, an item, reward or
  // rest replaces it, and an unlocked event has the last word. A cost counts as success, since
  // only a zero value or a failed outcome gives 失败.
  const ADFromType from = line.fromType;
  const bool hasItem = !line.goods_id.empty();
  Text deed = line.actionName;
  Text result = successWord(line.value != 0 && line.uSuccessType != PASuccessType::Failed &&
                            line.uSuccessType != PASuccessType::LifeSkillFailed);
  if (hasItem) {
    deed = from == ADFromType::常规物品生成 ? "获得" : "使用";
    result = itemNameOf(person, line);
  } else if (from == ADFromType::排名 || from == ADFromType::家族) {
    deed = nameOf(from);
    result = inGreen("奖励");
  } else if (from == ADFromType::晚上) {
    deed = "自动";
    result = inGreen("休息");
  }
  if (from == ADFromType::事件解锁 && line.value != 0) result = "解锁";
  return deed + "-" + inOwnColour(result);
}

Text amountText(const M_PData& person, const ActionData& line) {
  const Text name = getKeyS(person, line);
  // A zero amount is left out, except for the two keys that explain why nothing was gained; those
  // show their name without a number.
  if (line.value == 0) {
    const bool isReason = line.key == goodsEnum::已经满级 || line.key == goodsEnum::晶石不足;
    return isReason ? inColourOf(" " + name, name) : Text("");
  }
  const Text number = G_Fun::getNumberString(line.value);
  switch (line.fromType) {
    // The item's name is missing here because deedText has already given it.
    case ADFromType::常规物品生成: return number;
    case ADFromType::技能升级: return inColourOf(" " + name, "生活技能") + number;
    case ADFromType::事件解锁: return UI_Fun::getUILabelString(UI_Fun::yellow, " 事件-" + name);
    default: return inColourOf(" " + name, name) + number;
  }
}

}  // namespace

DayLog::DayLog() {
  // textOfParts finds the parts by position, so all titles must be there before the first gain.
  for (const Text& title : ManageKV::getActionTimeTitle()) m_dicDayA.add(title, New);
}

void DayLog::add(const M_PData& person, const ActionData& given) {
  // A copy, so that the changed key doesn't reach the caller's line and his later changes don't
  // reach the log.
  const Ptr<ActionData> line = make<ActionData>(given);
  line->key = keyOfSlot(person, line->key);
  if (line->key == goodsEnum::精力 && line->value < 0) return;
  m_dicDayA.need(line->condi).add(line);
  // The sum starts as a second copy: adding to the row's own object would change the amount shown
  // for its part. Gains of 3 and −1 under one key give 2, with the origin and item of the first.
  if (Ptr<ActionData> sum = m_dicDayMergeA.get(line->key)) sum->value += line->value;
  else m_dicDayMergeA.add(line->key, make<ActionData>(*line));
}

void DayLog::addBattle(const Text& title, const Ptr<BattleResultData>& battle) {
  m_dicDayBattleResult.need(title).add(battle);
}

void DayLog::clear() {
  // Empties the lists but keeps the titles, which only the constructor puts in.
  for (auto& [title, lines] : m_dicDayA) lines.clear();
  m_dicDayMergeA.clear();
  m_dicDayBattleResult.clear();
}

// Gives up to three rows for each battle: the catalogue's own wording if the action has any, the
// result with a link to its details, and the gains. Gains belong to a battle when they carry its
// action's name.
Text DayLog::getBattleString(const Text& title) const {
  const ManageText& texts = *ManageText::GI();
  const Ptr<ManageAction> catalogue = ManageAction::GI();
  List<Text> rows = New;
  for (const Ptr<BattleResultData>& battle : m_dicDayBattleResult.get(title)) {
    const Ptr<PlayerAction> action =
        catalogue ? catalogue->getLoadPAByName(battle->_paName) : nullptr;
    if (action && !action->ActionText.empty()) {
      rows.add(title + ": " + texts.getBattleText(action->ActionText, battle));
    }
    const Text head =
        title + ": " + battle->_paName + "-" + inOwnColour(battle->_isWin ? "胜利" : "失败") + " ";
    rows.add(head + texts.getURLLabelS(inOwnColour("点击详情"), kBattleLink + battle->_placeName));
    Text gains = "";
    for (const Ptr<ActionData>& line : m_dicDayA.get(title)) {
      if (line->fromType != ADFromType::战斗结果获得 || line->actionName != battle->_paName)
        continue;
      gains += inOwnColour(line->getKeyS()) + G_Fun::getNumberString(line->value) + " ";
    }
    if (!gains.empty()) rows.add(head + gains);
  }
  return join(rows, "\n");
}

Text DayLog::textOfParts(const M_PData& person, int count) const {
  Text text = "";
  for (int i = 0; i < count && i < m_dicDayA.count(); ++i) {
    const auto& [title, lines] = m_dicDayA.at(i);
    List<Text> rows = {getBattleString(title), plainGainsText(person, lines)};
    // The two kinds skipped here are already in the rows for plain gains and battles.
    for (const Ptr<ActionData>& line : lines) {
      if (line->fromType == ADFromType::默认 || line->fromType == ADFromType::战斗结果获得)
        continue;
      rows.add(line->condi + ": " + deedText(person, *line) + amountText(person, *line));
    }
    // Parts without battles or plain gains give empty rows, which would become blank lines in the
    // joined text.
    rows.removeIf([](const Text& row) { return row.empty(); });
    if (!text.empty()) text += "\n\n";
    if (!rows.empty()) text += join(rows, "\n");
  }
  return text;
}

Text DayLog::textOfDay(const M_PData& person, int day) const {
  Text text = textOfParts(person, m_dicDayA.count()) + "\n\n今天: ";
  for (const auto& [key, sum] : m_dicDayMergeA) {
    const Ptr<goodsEnumData> record = MG::ManageGoods::GI()->getEDByEnum(int(key));
    // Sums that cancel out, such as +2 and −2, are left out, as are event keys.
    if (sum->value == 0 || (record && record->type == goodsTypeEnum::事件)) continue;
    const bool isItem = !sum->goods_id.empty() && sum->fromType == ADFromType::常规物品生成;
    const Text name = isItem ? itemNameOf(person, *sum) : getKeyS(person, *sum);
    text += inOwnColour(name) + G_Fun::getNumberString(sum->value) + " ";
  }
  if (!m_dicDayMergeA.empty()) text += "\n\n";
  const Ptr<RumorsData> rumour = ManageRumors::GI()->getRumorsByTime(float(day));
  return text + (rumour ? rumour->content : Text(kNoRumour));
}

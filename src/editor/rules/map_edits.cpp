/*
 * Carries out the editor's changes on tables that the caller passes in, and checks the typed texts
 * on the way. Ids hold the tables together: a person's name and event form the key of both his
 * start node and his position, and a condition made from that id links the two. Nodes that follow
 * a button or a fight get ids built from the id of the node before them.
 */
#include "editor/rules/map_edits.h"

#include <algorithm>
#include <cmath>

#include "core/tools.h"
#include "data/manage_explains.h"

namespace mapEdits {
namespace {

constexpr const char* kNew = "新建";
constexpr float kLargestAmount = 1e9f;
// The rewards that need no entry in the catalogue.
constexpr const char* rewardList[] = {"关闭对话框", "铜钱", "好友度", "战斗"};

Ptr<MC_ActionOne_D> emptyNode(const Text& id) {
  Ptr<MC_ActionOne_D> node = New;
  node->id = id;
  return node;
}

// For the id "A_x" this makes a start node "A_x" whose one button leads to "A_x_新建", a node that
// closes the dialog. The start's condition is the one that `placePersons` gives to the position.
void addFirstTalk(NodeDic& nodes, const Text& id, const Text& name) {
  const Ptr<MC_ActionOne_D> result = emptyNode(id + "_" + kNew);
  result->rewardName = {"关闭对话框"};
  result->rewardNum = List<float>{1};
  result->rewardRand = List<int>{0};
  result->rewardType = List<int>{0};
  nodes.set(result->id, result);

  const Ptr<MC_ActionOne_D> start = emptyNode(id);
  start->name = name;
  start->priorityName = {kCondition + id};
  start->priority = 1;
  start->actionText = {kNew};
  start->resultTo = {result->id};
  nodes.set(id, start);
}

void removePerson(PersonTables& tables, const Text& id) {
  if (const Ptr<MC_ActionOne_D> start = tables.nodes.get(id)) {
    // This reaches one step only: nodes further along the talk stay in the table.
    for (const Text& result : start->resultTo) tables.nodes.remove(result);
    tables.nodes.remove(id);
  }
  tables.positions.remove(id);
}

Text badAmount(const Text& amount) { return amount + " 填写错误，无效的参数"; }
// A NaN fails this comparison too, so it is refused like an amount that is too large.
bool isAmount(float amount) { return std::abs(amount) <= kLargestAmount; }

Text nameFault(const List<Text>& names) {
  for (const Text& name : names) {
    if (std::ranges::any_of(rewardList, [&](const char* word) { return name == word; })) continue;
    if (name.empty() || !ME::ManageExplains::GI()->getExplainByName(name)) {
      return name + " 填写错误，无效的物品";
    }
  }
  return nullptr;
}

bool readAmount(const Text& text, float& amount) {
  try {
    amount = G_Fun::String2Float(text);
  } catch (const GameError&) {
    return false;
  }
  return isAmount(amount);
}

Text readWholeNumbers(const List<Text>& texts, List<int>& numbers) {
  numbers = New;
  for (const Text& text : texts) {
    // The number is read straight into the new element, so after a fault the list ends with the
    // entry that failed.
    if (!G_Fun::readInt(text, numbers.add(0))) return badAmount(text);
  }
  return nullptr;
}

}  // namespace

Ptr<ExploreOne_D> newPlace(Vec2 cell) {
  Ptr<ExploreOne_D> place = New;
  place->name = kNew;
  place->setPos(cell);
  return place;
}

Text eventOf(const ExplorePosC_One_D& position) {
  if (position.ShowCondiK.empty()) return kNoEvent;
  // Undoes the id built in `placePersons`: for the person "A", "副本_A_x" becomes "x".
  return position.ShowCondiK[0].replace(kCondition, "").replace(position.name + "_", "");
}

List<Text> conditionsOf(const NodeDic& nodes) {
  List<Text> conditions = New;
  for (const auto& [id, node] : nodes) {
    for (const Text& condition : node->priorityName) {
      if (condition.has(kCondition)) conditions.add(condition);
    }
  }
  return conditions;
}

Text placePersons(PersonTables& tables, const PositionDic& before, const List<Text>& names,
                  const List<Text>& events, Vec2 cell) {
  for (const auto& [name, position] : before) {
    // `before` is keyed by name, the tables by id. A person who is no longer among `names` has no
    // event here and is removed; one whose event is "null" stays.
    if (events.get(names.indexOf(name)) != kNoEvent) removePerson(tables, position->id);
  }
  for (int i = 0; i < names.count(); ++i) {
    if (events[i] == kNoEvent) continue;
    const Text id = names[i] + "_" + events[i], condition = kCondition + id;
    // An existing node keeps its talk. A person who was just removed has lost his, so he gets a
    // new one.
    if (!tables.nodes.has(id)) {
      addFirstTalk(tables.nodes, id, names[i]);
      if (!tables.conditions.has(condition)) tables.conditions.add(condition);
    }
    const Ptr<ExplorePosC_One_D> position = New;
    position->id = id;
    position->name = names[i];
    position->SetPos(cell);  // JSON drops an `m_vPos` of (0, 0), but keeps `pos`
    position->ShowCondiK = {condition};
    position->ShowCondiV = List<int>{-1};
    // The same name and event twice, or a position left elsewhere under this id, ends here, after
    // earlier persons have been written.
    if (!tables.positions.tryAdd(id, position)) return "已经存在此事件";
  }
  return nullptr;
}

// With the buttons a and b on node "N", the texts a and c keep the node behind a, add "N_c" and
// remove "N_b".
Text setActions(NodeDic& nodes, MC_ActionOne_D& node, const List<Text>& texts) {
  List<Text> results = New;
  for (int i = 0; i < texts.count(); ++i) {
    // The text forms the id of the node behind the button, so two equal texts would share one
    // node.
    if (texts.indexOf(texts[i]) != i) return texts[i] + " 重复添加";
    // A button that stays keeps its old target, even one whose id doesn't follow the pattern.
    const Text kept = node.resultTo.get(node.actionText.indexOf(texts[i]));
    const Text id = results.add(kept ? kept : node.id + "_" + texts[i]);
    if (!kept) nodes.tryAdd(id, emptyNode(id));
  }
  for (const Text& text : node.actionText) {
    const Text id = node.id + "_" + text;
    // Only a node with the id built from the removed text goes, and not while another button still
    // leads to it.
    if (!texts.has(text) && !results.has(id)) nodes.remove(id);
  }
  node.actionText = texts.copy();
  node.resultTo = results;
  return nullptr;
}

Text setFriendship(MC_ActionOne_D& node, const Text& least, const Text& most) {
  // Both numbers land in the node before the range is checked: "70" and "30" are refused, but the
  // node holds them by then.
  const bool isRead = G_Fun::readInt(least, node.minFriend) && G_Fun::readInt(most, node.maxFriend);
  if (isRead && 0 <= node.minFriend && node.minFriend <= node.maxFriend && node.maxFriend <= 100) {
    return nullptr;
  }
  return "参数错误";
}

Text setRewards(NodeDic& nodes, MC_ActionOne_D& node, const RewardTexts& rewards) {
  if (const Text fault = nameFault(rewards.names)) return fault;
  node.rewardName = rewards.names.copy();
  node.rewardNum = New;
  for (const Text& amount : rewards.amounts) {
    if (!readAmount(amount, node.rewardNum.add(0))) return badAmount(amount);
  }
  if (const Text fault = readWholeNumbers(rewards.chances, node.rewardRand)) return fault;
  if (const Text fault = readWholeNumbers(rewards.types, node.rewardType)) return fault;
  // A fight needs nodes to go on to. Endings that are already in the table keep their contents.
  if (node.rewardName.has("战斗")) addEndings(nodes, node);
  node.isNet = true;
  return nullptr;
}

Text rewardFault(const MC_ActionOne_D& node) {
  if (const Text fault = nameFault(node.rewardName)) return fault;
  // A node without amounts passes, but a list must match the names: two names with one amount are
  // refused.
  if (node.rewardNum && node.rewardNum.count() != node.rewardName.count())
    return badAmount(node.id);
  for (const float amount : node.rewardNum) {
    if (!isAmount(amount)) return badAmount(toText(amount));
  }
  return nullptr;
}

// For "N" a win gives "N_B_胜利" and a loss "N_B_失败".
Text getBattleID(const Text& id, bool isWin) { return id + (isWin ? "_B_胜利" : "_B_失败"); }

void addEndings(NodeDic& nodes, MC_ActionOne_D& node) {
  // The win comes first, the loss second.
  node.battleEndTo = {getBattleID(node.id, true), getBattleID(node.id, false)};
  for (const Text& id : node.battleEndTo) nodes.tryAdd(id, emptyNode(id));
}

Ptr<MC_ActionOne_D> firstLeadingTo(const NodeDic& nodes, const Text& id) {
  for (const auto& [key, node] : nodes) {
    // Only buttons count here: a node reached solely through `battleEndTo` finds none.
    if (node->resultTo.has(id)) return node;
  }
  return nullptr;
}

}  // namespace mapEdits

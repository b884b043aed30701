/*
 * Shows a person's nodes and edits them, switching between three panels: the person, the first
 * node with its buttons, and the details of one node. `Flush` sets the starting node, `ActionMore`
 * lists its actions, and `ShowActionInfo` follows a button to the next node and records the step
 * for the way back. An edit opens a table or reads the fields, then passes a `Change` to `save`.
 * That applies it to a clone, and only if no fault comes back are the nodes written and the map
 * built anew.
 */
#include "editor/em_person_action.h"

#include "base/log.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "editor/em_control.h"
#include "editor/em_ui_ma.h"
#include "interact/character_manage.h"
#include "interact/rules/character_one_d.h"
#include "interact/rules/manage_character_action.h"
#include "persons/rules/manage_person.h"
#include "world/explore_manage.h"

namespace {

constexpr int kSummaryLetters = 15;

// A node as the map's table has it, before templates are expanded. None, with a toast, when it is
// missing.
Ptr<MC_ActionOne_D> editedNode(const Text& id) {
  const ManageCharacterAction& nodes = *ManageCharacterAction::GI();
  Ptr<MC_ActionOne_D> node = nodes.init_data.get(id);
  if (!node) node = nodes.getActionByID(id);
  if (!node) showToast("找不到行动 " + id);
  return node;
}

// One step of the way through a person's nodes; `from` is the node whose button led there.
PA_ShowC stepTo(const Text& id, const Text& title, const Text& from = {}) {
  PA_ShowC step;
  step.name = title;
  step.id = id;
  step.f_id = from;
  return step;
}

PA_ShowC stepTo(const MC_ActionOne_D& node) {
  // A node without a name is titled by its id.
  return stepTo(node.id, node.name ? node.name : node.id);
}

void setNumShow(const List<Text>& list, Label& label, const char* none) {
  if (list.empty()) return label.setText(none);
  // With three texts, the first of them twenty letters long, this shows fifteen letters followed
  // by "...个数:3". The count is added even when nothing was cut off.
  label.setText(list[0].sub(0, kSummaryLetters) + format("...个数:{0}", list.count()));
}

template <class Number>
List<Text> numbersAsTexts(const List<Number>& numbers) {
  List<Text> texts = New;
  for (const Number number : numbers) texts.add(toText(number));
  return texts;
}

}  // namespace

void EM_PA_OneA_C::SetD(const Text& text, const Text& result, const Text& from) {
  m_oName = text;
  to_id = result;
  f_id = from;
  object()->name = "action " + text;
  m_oTitle->setText(text);
  // The button grows with its caption: a printed width of 60 gives 105. The text must be set
  // first, and `EM_PA_One::SetD` reads this width to place the next button.
  object()->need<Sprite>().width = m_oTitle->printedWidth() + 45;
}

void EM_PA_OneA_C::onClick() {
  // Passes on `f_id`, the node that owns this button, because a fight's enemies are kept there;
  // see `fightOwner`.
  object()->above<EM_PersonAction>()->ShowActionInfo(stepTo(to_id, m_oName, f_id), true);
}

void EM_PA_One::SetD(const Ptr<MC_ActionOne_D>& node) {
  // The step is made now and captured by value, so the click does not depend on the node staying
  // alive.
  m_oC_Detail->setCB([this, step = stepTo(*node)] {
    object()->above<EM_PersonAction>()->ShowActionInfo(step, true);
  });
  // Named priorities take the place of the friendship range; the range shows only if there are
  // none.
  m_oTitle->setText(node->priorityName
                        ? join(node->priorityName, " ")
                        : format("好友度:{0}-{1}", node->minFriend, node->maxFriend));
  float x = m_oTitle->object()->position().x;
  for (int i = 0; i < node->actionText.count(); ++i) {
    Object* button = Object::copy(m_oOne, m_oActions.get());
    EM_PA_OneA_C& action = button->need<EM_PA_OneA_C>();
    action.SetD(node->actionText[i], node->resultTo.get(i), node->id);
    const auto result = ManageCharacterAction::GI()->getActionByID(action.to_id, true);
    // Red marks an action whose target node is a fight, told by the reward of that name.
    if (result && result->rewardName.has("战斗")) action.m_oTitle->setColour({1, 0, 0});
    const float width = button->need<Sprite>().width;
    // A button is placed by its centre, so half its width is added to the left edge. From x = 0, a
    // width of 105 puts the centre at 52.5, and the next button begins at 110.
    button->setPosition({x + width / 2, 0});
    x += width + 5;
  }
}

void EM_PersonAction::onCreate() {
  TopWinBase::onCreate();
  m_oActionMore->setCB([this] { ActionMore(); });
  m_oA_List_Back->setCB([this] { ShowP(m_oBaseP); });
  m_oA_InfoBack->setCB([this] { A_InfoBack(); });
  m_oA_Info_Save->setCB([this] { A_Info_Save(); });
  m_oSpeak->setCB([this] { Speak(); });
  m_oAction->setCB([this] { M_Action(); });
  m_oReward->setCB([this] { Reward(); });
  m_oDF->setCB([this] { DF(); });
  m_oBattleWin->setCB([this] { showEnding(true); });
  m_oBattleLose->setCB([this] { showEnding(false); });
}

void EM_PersonAction::Flush(const Ptr<CharacterOne_D>& person, const Ptr<MC_ActionOne_D>& start) {
  // Without a starting node the id is empty and the button for more actions is hidden, so the list
  // cannot be reached from there.
  baseID_ = start ? start->id : Text();
  m_oA_ListTitleL->setText(format("Day{0} {1}", TimeManage::GI().getTimeD()->getNum(),
                                  ExploreManage::GI()->getNowPosS()));
  m_oTitle->setText(person->name);
  m_oExplain->setText(person->explain.isNone() ? Text("无") : person->explain);
  m_oActionNum->setText(start ? "行动：1" : "没有行动");
  m_oActionMore->object()->setActive(bool(start));
  ShowP(m_oBaseP);
  // With the action tab selected the window skips the person's panel and goes straight to the
  // list.
  if (start && EM_Control::GI()->isSelected(EM_Control::kActionTab)) ActionMore();
}

void EM_PersonAction::ShowP(const Ref<Object>& panel) {
  for (const Ref<Object>& one : {m_oBaseP, m_oA_ListP, m_oA_InfoP}) one->setActive(one == panel);
}

void EM_PersonAction::ActionMore() {
  ShowP(m_oA_ListP);
  // Cleared before the node is looked up, so a missing node leaves an empty list and not the row
  // of another person.
  EM_UIMa::Del(A_listP);
  if (!editedNode(baseID_)) return;
  Object* row = Object::copy(m_oA_ListOne, m_oA_ListP.get());
  row->setPosition({0, 450});
  A_listP.add(row);
  // With the actions that a template has added.
  const Ptr<MC_ActionOne_D> played = ManageCharacterAction::GI()->getActionByID(baseID_, true);
  row->need<EM_PA_One>().SetD(played ? played : editedNode(baseID_));
}

void EM_PersonAction::ShowActionInfo(const PA_ShowC& step, bool isPush) {
  const Ptr<MC_ActionOne_D> node = editedNode(step.id);
  if (!node) return;
  shown_ = step;
  // `list_PA_Show` is the way walked so far, with the shown step last. `A_InfoBack` passes false
  // because its step is already in there.
  if (isPush) list_PA_Show.add(shown_);
  ShowP(m_oA_InfoP);
  m_oA_InfoTitleL->setText(shown_.name);
  m_oMinF->setValue(toText(node->minFriend));
  m_oMaxF->setValue(toText(node->maxFriend));
  setNumShow(node->actionText, *m_oActionL, "没有行动");
  setNumShow(node->speakText, *m_oSpeakL, "没有对话");
  setNumShow(node->rewardName, *m_oRewardL, "没有奖励");
  // A fight has endings and enemies to set instead of a reward summary, so the two parts of the
  // panel exclude each other.
  const bool isFight = node->rewardName.has("战斗");
  m_oRewardL->object()->setActive(!isFight);
  m_oBattleP->setActive(isFight);
}

void EM_PersonAction::A_InfoBack() {
  // The last step is the one on screen. After A and then B, the first press drops B and shows A
  // again; the second empties the way and returns to the list.
  if (!list_PA_Show.empty()) list_PA_Show.removeAt(list_PA_Show.count() - 1);
  if (list_PA_Show.empty()) return ActionMore();
  ShowActionInfo(list_PA_Show.last(), false);
}

bool EM_PersonAction::save(const Text& id, const Change& change) {
  if (!EM_Control::GI()->mayEdit()) return false;
  const Ptr<MC_ActionOne_D> stored = editedNode(id);
  if (!stored) return false;
  NodeDic nodes = ManageCharacterAction::GI()->getInitD(true);
  const Ptr<MC_ActionOne_D> node = stored->Clone();
  // The clone goes into the table before `change` runs, so a change that works on the whole table
  // meets the same node that it edits. The stored node stays as it was if the change is refused.
  nodes.set(id, node);
  if (const Text fault = change(nodes, *node)) {
    showToast(fault);
    return false;
  }
  logInfo(id + " Saved");
  // Written first, as `FlushMap` has to build from the new nodes.
  EM_Control::SaveMCA(nodes);
  EM_Control::FlushMap();
  return true;
}

void EM_PersonAction::SaveMCA(const Text& id, const Change& change) {
  if (!save(id, change)) return;
  // Shows the node on screen again with its new values. This need not be the saved one: `DF_CB`
  // saves the fight's owner while the fight itself is shown.
  if (const auto node = editedNode(shown_.id)) ShowActionInfo(stepTo(*node), true);
}

void EM_PersonAction::showTable(const EM_CD_Columns& columns,
                                void (EM_PersonAction::*cb)(const TextColumns&)) {
  EM_UIMa::GI()->ShowChangeData(object(), columns,
                                [self = Ref(this), cb](const TextColumns& table) {
                                  // The table can outlast this window, so the callback holds a
                                  // `Ref` and does nothing once the window is gone.
                                  if (self) (self.get()->*cb)(table);
                                });
}

void EM_PersonAction::A_Info_Save() {
  SaveMCA(shown_.id, [this](NodeDic&, MC_ActionOne_D& node) {
    return mapEdits::setFriendship(node, m_oMinF->value(), m_oMaxF->value());
  });
}

void EM_PersonAction::Speak() {
  if (const auto node = editedNode(shown_.id)) {
    showTable({{"对话", {.width = 400, .list = node->speakText}}}, &EM_PersonAction::SpeakCB);
  }
}

void EM_PersonAction::SpeakCB(const TextColumns& table) {
  SaveMCA(shown_.id, [&](NodeDic&, MC_ActionOne_D& node) {
    // A table without rows is stored as null and not as an empty list.
    node.speakText = table["对话"].empty() ? nullptr : table["对话"];
    return Text();
  });
}

void EM_PersonAction::M_Action() {
  if (const auto node = editedNode(shown_.id)) {
    showTable({{"行动", {.width = 400, .list = node->actionText}}}, &EM_PersonAction::M_ActionCB);
  }
}

void EM_PersonAction::M_ActionCB(const TextColumns& table) {
  SaveMCA(shown_.id, [&](NodeDic& nodes, MC_ActionOne_D& node) {
    const Text fault = mapEdits::setActions(nodes, node, table["行动"]);
    // An open popup would keep buttons whose nodes are gone.
    if (!fault) CharacterManage::GI()->RemoveAllCharacterWin();
    return fault;
  });
}

void EM_PersonAction::Reward() {
  const Ptr<MC_ActionOne_D> node = editedNode(shown_.id);
  if (!node) return;
  List<Text> amounts = numbersAsTexts(node->rewardNum);
  // The rows need a value in each column. A node with two rewards and no amounts therefore shows
  // "-1" twice.
  if (!node->rewardNum) amounts.resize(node->rewardName.count(), "-1");
  const EM_CD_SLO_Setting whole{.m_oType = EM_CD_ShowOneType::Int, .init_v = "0"};
  showTable(
      {{"奖励名称", {.width = 170, .list = node->rewardName}},
       {"数量", {.width = 50, .list = amounts}},
       {"概率", {.width = 50, .list = numbersAsTexts(node->rewardRand), .m_oSetting = whole}},
       {"类型", {.width = 50, .list = numbersAsTexts(node->rewardType), .m_oSetting = whole}}},
      &EM_PersonAction::RewardCB);
}

void EM_PersonAction::RewardCB(const TextColumns& table) {
  SaveMCA(shown_.id, [&](NodeDic& nodes, MC_ActionOne_D& node) {
    return mapEdits::setRewards(nodes, node,
                                {table["奖励名称"], table["数量"], table["概率"], table["类型"]});
  });
}

Ptr<MC_ActionOne_D> EM_PersonAction::fightOwner() const {
  // The enemies are kept on the node whose action leads to the fight, not on the fight. A step
  // reached by a button knows that node; one without `f_id`, such as the step made after a save,
  // has it searched for, and the first node leading here is taken.
  if (shown_.f_id) return editedNode(shown_.f_id);
  const auto owner =
      mapEdits::firstLeadingTo(ManageCharacterAction::GI()->getNowD()->data, shown_.id);
  if (!owner) showToast("没有哪个行动通向这里，无法设置敌方角色。");
  return owner;
}

void EM_PersonAction::DF() {
  if (const auto owner = fightOwner()) {
    showTable({{"敌方角色", {.width = 400, .list = owner->roleNames}}}, &EM_PersonAction::DF_CB);
  }
}

void EM_PersonAction::DF_CB(const TextColumns& table) {
  // Looked up again on confirmation, because the nodes may have changed while the table was open.
  const Ptr<MC_ActionOne_D> owner = fightOwner();
  if (!owner) return;
  SaveMCA(owner->id, [&](NodeDic&, MC_ActionOne_D& node) {
    // The names are checked before the list is assigned; the first unknown one refuses the whole
    // table.
    for (const Text& name : table["敌方角色"]) {
      if (!ManagePerson::GI()->getPDByName(name, true, false, true)) {
        return "并没有" + name + "这个角色";
      }
    }
    node.roleNames = table["敌方角色"];
    return Text();
  });
}

void EM_PersonAction::showEnding(bool isWin) {
  const Ptr<MC_ActionOne_D> fight = editedNode(shown_.id);
  if (!fight) return;
  // In `battleEndTo`, index 0 is the node after a victory and index 1 the one after a defeat.
  Text id = fight->battleEndTo.get(isWin ? 0 : 1);
  if (!id) {
    id = mapEdits::getBattleID(fight->id, isWin);
    const auto addEndings = [](NodeDic& nodes, MC_ActionOne_D& node) {
      mapEdits::addEndings(nodes, node);
      return Text();
    };
    // The endings must be stored before `ShowActionInfo` looks one up below. It calls `save` and
    // not `SaveMCA`, which would show the fight again and add another step to the way back.
    if (!save(fight->id, addEndings)) return;
  }
  ShowActionInfo(stepTo(id, isWin ? "战斗胜利" : "战斗失败"), true);
}

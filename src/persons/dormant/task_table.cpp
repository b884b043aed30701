#include "persons/dormant/task_table.h"

#include "core/dormant/day_clock.h"
#include "core/kv.h"
#include "data/manage_explains.h"
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"
#include "data/ui_fun.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/tutorial_target.h"
#include "ui/ui_manage.h"

namespace {

constexpr PACategory kListedCategories[] = {PACategory::所有, PACategory::日常, PACategory::修炼,
                                            PACategory::事件, PACategory::生活, PACategory::任务};
constexpr float kTaskRowGap = 10;

void fillRewardLine(Object& line, const PlayerAction& action) {
  const Ptr<eventsData> event =
      action.isGenPA ? ManageEvent::GI()->getEventDByName(action.name) : nullptr;
  auto& label = line.need<Label>();
  if (!event || event->target_reward.empty()) {
    label.setText("");
    line.need<TouchArea>().enabled = false;
    return;
  }
  label.setText(UI_Fun::getUILabelString(UI_Fun::magenta, "完成奖励:" + event->target_reward));
  line.need<TouchArea>().size = {label.printedWidth(), 56};
  line.need<TouchArea>().offset = {-label.printedWidth() / 2, 0};
  line.need<BtnTaskRewardOne>().m_uEnum = event->m_uRewardEnum;
}

}  // namespace

void Table_TaskSel::onCreate() {
  const auto on = [this](NC_Msg message, std::function<void(const Notification&)> handler) {
    NC::DC().AddO({message, std::move(handler), this});
  };
  on(NC_Msg::Click_SelRoleTask, [this](const Notification& n) {
    m_sPreSelTimeType = std::exchange(m_sSelTimeType, n.data.get<Text>());
  });
  on(NC_Msg::Click_BtnTaskSelOne, [this](const Notification& n) { OnClick_BtnTaskSelOne(n); });
  on(NC_Msg::Click_BtnPASelCategory, [this](const Notification& n) {
    m_selPAC = n.data.get<PACategory>();
    showPAList(usableActions());
  });
  on(NC_Msg::onEnterTaskPage,
     [this](const Notification& n) { m_selPAC = enumOf<PACategory>(n.data.get<Text>().str()); });
  m_oMenuWrap->wrapContent = m_oWrap;
  m_oSV->object()->need<ScrollViewEvent>().mBM = m_oMenuWrap;
}

Table_TaskSel::Actions Table_TaskSel::usableActions() const {
  return ManageAction::GI()->getPAList(m_selTB, player());
}

void Table_TaskSel::SetEnable(const TimeBase& date) {
  const Ptr<TimeBase> time = DayClock::atPart(date, m_sSelTimeType);
  // A refused tap is recorded too, so the titles alone don't tell what is listed.
  if (m_sPreSelTimeType == m_sSelTimeType && m_selTB && m_selTB->IsEqual(*time)) return;
  m_selTB = time;
  const Actions actions = usableActions();
  NC::DC().Post(NC_Msg::Click_SelRoleTask4PaMenu, Ref<Table_TaskSel>(this), actions);
  showPAList(actions);
}

void Table_TaskSel::showPAList(const Actions& actions) {
  Dic<PACategory, Actions> groups = New;
  for (const Ptr<PlayerAction>& action : actions) {
    if (action->uPACategory == PACategory::不显示) continue;
    groups.need(PACategory::所有).add(action);
    groups.need(action->uPACategory).add(action);
  }
  m_oWrap->destroyChildren();
  m_listBtn.clear();
  int target = 0;
  for (PACategory category : kListedCategories) {
    if (!groups.has(category)) continue;
    if (category == m_selPAC) target = m_oWrap->childCount();
    createOneTaskSV(groups[category], category);
  }
  const float width = m_oSV->width, height = m_oSV->height;
  m_oSV->setContentBounds({-width / 2, -height / 2, width * float(m_oWrap->childCount()), height});
  m_oSV->halt();
  m_oSV->setOffset({-width * float(target), 0});
  m_oMenuWrap->reset();
  m_oMenuWrap->onSV_MoveEnd(*m_oSV);
}

void Table_TaskSel::createOneTaskSV(const Actions& group, PACategory category) {
  const float x = float(MenuWrapContent::kPageWidth * m_oWrap->childCount());
  Object* page = Object::copy(m_oTableSV, m_oWrap.get());
  page->name = nameOf(category);
  page->setPosition({x, 0});
  float top = 0;
  for (const Ptr<PlayerAction>& action : group) {
    Object* row = Object::copy(m_oOne, page->find("table_TaskSel"));
    row->setPosition({0, top});
    top -= fillRow(*row, *action) + kTaskRowGap;
    m_listBtn.add(row);
  }
}

float Table_TaskSel::fillRow(Object& row, const PlayerAction& action) {
  const Ptr<PDLifeSkillData> skill = player().getLSDByName(action.name);
  const Text title = skill ? action.name + " lv." + (skill->lsLV + 1) : action.getTaskShowName();
  row.find("Label")->need<Label>().setText(title);
  fillRewardLine(*row.find("Reward_L"), action);
  auto& description = row.find("l_description")->need<Label>();
  description.setText(action.introduce);
  auto& button = row.find("btn_one")->need<Sprite>();
  button.object()->need<BtnTaskSelOne>().btn_tag = action.name;
  const float needed = description.printedHeight() - description.object()->position().y + 5;
  if (needed > button.height) button.height = std::trunc(needed + 5);
  if (KV::GI().bIsShowTutorial) {
    auto* target = row.add<BT_Click_StartEnd>();
    target->setTag("日程_" + title);
    target->setClickGo(&button);
  }
  return button.height;
}

void Table_TaskSel::OnClick_BtnTaskSelOne(const Notification& n) {
  const Ref<Object> picked = n.sender.get<Ref<Object>>();
  for (const Ref<Object>& row : m_listBtn) {
    row->find("Label")->need<Label>().setColour(row == picked ? UI_Fun::green : UI_Fun::white);
  }
}

void BtnTaskSelOne::OnSingleClick() {
  NC::DC().Post(NC_Msg::Click_BtnTaskSelOne, Ref<Object>(object()->parent()), btn_tag);
}

void BtnTaskSelOne::OnMDoubleClick() { NC::DC().Post(NC_Msg::Click_SelRoleTaskOK, {}, ""); }

void BtnTaskRewardOne::onClick() {
  const Text name = MG::ManageGoods::GI()->nameOfKey(m_uEnum);
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
  if (!entry) return;
  UIManage::GI()->ShowExplainAt(object()->need<Label>(), name, entry->explain,
                                {.type = entry->type});
}

void BtnPASel::setNum(int count) {
  m_uNum = count;
  object()->need<Sprite>().alpha = count < 1 ? 75.f / 255 : 1;
}

void BtnPASel::setChosen(bool isChosen) {
  constexpr Colour kBlack{0, 0, 0, 1}, kPaper = rgb(0xA9A48F), kChosen = rgb(0x3B5A4E);
  object()->find("Label")->need<Label>().setColour(isChosen ? UI_Fun::green : kBlack);
  object()->need<Sprite>().colour = isChosen ? kChosen : kPaper;
}

void BtnPASel::onClick() {
  if (m_uNum != 0) object()->above<MenuPASel>()->selBtn(*this, false);
}

void MenuPASel::onCreate() {
  const auto onList = [this](const Notification& n) {
    count(n.data.get<List<Ptr<PlayerAction>>>());
  };
  const auto onPage = [this](const Notification& n) {
    for (const Ref<BtnPASel>& button : listBtn) {
      if (button->object()->name == n.data.get<Text>()) selBtn(*button, true);
    }
  };
  NC::DC().AddO({NC_Msg::Click_SelRoleTask4PaMenu, onList, this});
  NC::DC().AddO({NC_Msg::onEnterTaskPage, onPage, this});
  selBtn(*listBtn.first(), true);
}

void MenuPASel::selBtn(const BtnPASel& chosen, bool isSetUp) {
  for (const Ref<BtnPASel>& button : listBtn) button->setChosen(button == &chosen);
  if (isSetUp) return;
  NC::DC().Post(NC_Msg::Click_BtnPASelCategory, Ref<MenuPASel>(this), chosen.getPAC());
}

void MenuPASel::count(const List<Ptr<PlayerAction>>& actions) {
  Dic<PACategory, int> counts = New;
  for (const Ptr<PlayerAction>& action : actions) ++counts.need(action->uPACategory);
  for (const Ref<BtnPASel>& button : listBtn) {
    const PACategory category = button->getPAC();
    button->setNum(category == PACategory::所有 ? counts.count() : counts.get(category));
  }
}

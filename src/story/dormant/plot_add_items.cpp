#include "story/dormant/plot_add_items.h"

#include <algorithm>

#include "base/log.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "core/random.h"
#include "data/dormant/manage_text.h"
#include "data/manage_goods.h"
#include "data/manage_wu_gong.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/subscriber.h"

namespace {

constexpr char kPlotHero[] = "林天";  // the speaker whose lines are the player's
constexpr float kLowestOption = 60;
constexpr float kNarrationGap = 24;  // a label doesn't measure its last, empty line

Text plotMarkup(const PlotOneData& line) {
  Text text = ManageText::GI()->getPlotContentS(line.content).replace("/n", "\n") + "\n";
  for (const auto& [word, colour] : KV::GI().dicPlotColor) {
    text = text.replace(word, colour + word + "[-]");
  }
  if (!line.speaker) return text.replace(kPlotHero, Text("[ff00ff]") + kPlotHero + "[-]");
  return Text(line.speaker == kPlotHero ? "[00ff00]" : "[ffff00]") + "\n" + text + "\n[-]";
}

// The hero speaks from the left, everybody else from the right; narration stays in the middle.
void alignPlotLine(Label& label, const Text& speaker) {
  if (!speaker) return;
  const bool isHero = speaker == kPlotHero;
  label.align = isHero ? 0 : 2;
  label.pivot.x = isHero ? 0 : 1;
  label.object()->setX(isHero ? -label.width / 2 : label.width / 2);
}

}  // namespace

void PlotBtnClick::init() {
  setCaption(m_sColor, m_sTag);
  close();
  delay(0.01f, [this] {
    NC::DC().Post(NC_Msg::PlotBtnShowEnd, Ref<PlotBtnClick>(this));
    object()->need<TouchArea>().enabled = true;
  });
}

void PlotBtnClick::setShown(bool on) { object()->parent()->setActive(on); }

void PlotBtnClick::setCaption(const Text& colour, const Text& caption) {
  m_oL->setText(UI_Fun::getUILabelStringByS(colour, caption));
}

void PlotBtnClick::onClick() {
  NC::DC().Post(NC_Msg::PlotBtnClick, Ref<PlotBtnClick>(this), m_sTag);
}

void PlotPanelClick::onPress(bool down) {
  NC::DC().Post(NC_Msg::PlotPanelOnPress, Ref<PlotPanelClick>(this), down);
}

void PlotPanelClick::onDoubleClick() {
  NC::DC().Post(NC_Msg::DoubleClickPlotEvent, Ref<PlotPanelClick>(this));
}

void PlotAddItems::onStart() {
  lContinue->setActive(false);
  NC::DC().AddO(
      {NC_Msg::ShowPlotEvent, [this](const Notification& n) { onShowPlotEvent(n); }, this});
  subscribe(this, NC_Msg::DoubleClickPlotEvent, [this] { onDoubleClickPlotEvent(); });
  subscribeTo<bool>(this, NC_Msg::PlotPanelOnPress, [this](bool isPressed) {
    if (m_oLastTE) m_oLastTE->pause(isPressed);
  });
  subscribeTo<Text>(this, NC_Msg::PlotBtnClick,
                    [this](const Text& label) { onPlotBtnClick(label); });
  subscribe(this, NC_Msg::PlotBtnShowEnd, [this] { resetScrollBar(); });
  subscribe(this, NC_Msg::DayEnd, [this] { clearPlot(true); });
  subscribeTo<Ref<MB_InitAction>>(
      this, NC_Msg::BattleEnd,
      [this](const Ref<MB_InitAction>& battle) { m_oEvent.onBattleEnd(battle->oRecData); });
}

void PlotAddItems::onShowPlotEvent(const Notification& n) {
  clearPlot(false);
  isEnd = false;
  const auto asked =
      n.data.is<Ptr<Msg_ShowPlotData>>() ? n.data.get<Ptr<Msg_ShowPlotData>>() : nullptr;
  m_oPA = asked ? asked->m_oPA.get() : nullptr;
  guarded([&] {
    load(asked ? asked->m_oPA->plot_data : n.data.get<Text>(), asked && asked->tag == "event");
    GoNext();
  });
}

void PlotAddItems::load(const Text& name, bool hasOpening) {
  const Ptr<PlotData_D> plot = PlotData::GI().loadNewPlotD("/" + name + ".json");
  if (hasOpening) {
    m_dicData.add("-1", 0);
    aryData.add(New)->content = ManageText::GI()->getPlotInitEventS();
  }
  for (const auto& [key, line] : plot->data) {
    m_dicData.add(toText(line->id), aryData.count());
    aryData.add(line);
  }
}

void PlotAddItems::clearPlot(bool isIdle) {
  cancelAll();
  m_oEvent.stop();
  aryData.clear();
  m_dicBtnC.clear();
  m_dicData.clear();
  dicProgress.clear();
  m_uIdx = -1;
  uSize = 0;
  lNonePlot->setActive(isIdle);
  lContinue->setActive(false);
  parent->destroyChildren();
  grow(0);
  oSV->resetPosition();
}

void PlotAddItems::guarded(const std::function<void()>& step) {
  try {
    step();
  } catch (const std::exception&) {
    logCaught("a plot");
    showEnd();
  }
}

void PlotAddItems::giveUp(const Text& fault) {
  logError(fault);
  showEnd();
}

void PlotAddItems::GoNext() {
  if (KV::GI().m_bQuitAPP) return;
  if (++m_uIdx >= aryData.count()) return showEnd();
  guarded([line = aryData[m_uIdx], this] { play(line); });
}

void PlotAddItems::play(const Ptr<PlotOneData>& line) {
  if (line->isEvent()) m_oEvent.GoEvent(line);
  else if (line->type == PlotODType::选项) addOptions(*line);
  else AddPlotText(line);
}

void PlotAddItems::setIdxByIdAndGoNext(int id) {
  for (int i = 0; i < aryData.count(); ++i) {
    if (aryData[i]->id != id) continue;
    m_uIdx = i - 1;
    // In the next frame: events that only jump to each other must not hold up this one.
    return delay(0, [this] { GoNext(); });
  }
  giveUp(Text("No Find ID = ") + id);
}

Object* PlotAddItems::append(const Ptr<Template>& from) {
  Object* made = Object::copy(from, parent.get());
  made->setPosition({0, oSV->height / 2 - float(uSize)});
  return made;
}

void PlotAddItems::grow(float height) {
  uSize += int(height);
  oSV->setContentBounds(
      {-oSV->width / 2, oSV->height / 2 - float(uSize), oSV->width, float(uSize)});
}

void PlotAddItems::resetScrollBar() {
  const float hidden = float(uSize) - oSV->height;
  if (hidden > 0 && !oSV->isDragging()) oSV->springTo({0, hidden}, {}, 20);
}

void PlotAddItems::AddPlotText(const Ptr<PlotOneData>& line) {
  auto& label = append(item)->find("title_l")->need<Label>();
  label.setText(plotMarkup(*line));
  alignPlotLine(label, line->speaker);
  m_oLastTE = &label.object()->need<Typewriter>();
  m_oLastTE->finished.set([this, line] { ShowOneEnd(*line); });
  m_oLastTE->restart();
  grow(label.printedHeight() + (line->speaker ? 0 : kNarrationGap));
  resetScrollBar();
}

void PlotAddItems::ShowOneEnd(PlotOneData& line) {
  m_oLastTE = nullptr;
  if (const auto action = std::exchange(line.m_oShowEndCB, nullptr)) return guarded(action);
  delay(m_fPlotTextTime, [this] { GoNext(); });
}

void PlotAddItems::addOptions(const PlotOneData& line) {
  const int count = line.OptionText.count();
  if (count == 0) return giveUp(Text("no options in the plot's line ") + line.id);
  for (int i = 0; i < count; ++i) {
    AddBtn({.label = line.OptionText[i],
            .colour = line.getOptionCol(i),
            .target = line.OptionTo.get(i),
            .goods = line.getRewardE(i),
            .counts = line.getRewardNum(i),
            .isLast = i == count - 1});
  }
  if (!isAutoClickBtn) return;
  NC::DC().Post(NC_Msg::PlotBtnClick, Ref<PlotAddItems>(this),
                line.OptionText[chance::next(0, count)]);
}

PlotBtnClick* PlotAddItems::AddBtn(const Option& option) {
  m_dicBtnC.add(option.label, nullptr);  // throws for a label that the list has already
  Object* root = append(oItemBtn);
  root->name = option.label;
  auto& button = root->find("PlotBtn")->need<PlotBtnClick>();
  m_dicBtnC[option.label] = &button;
  button.m_sTag = option.label;
  button.m_sColor = option.colour;
  button.m_sOptionTo = option.target;
  button.rewardE = option.goods;
  button.rewardNum = option.counts;
  button.init();

  auto& frame = button.object()->need<Sprite>();
  frame.height = std::max(kLowestOption, button.m_oL->printedHeight() + 15);
  frame.object()->setY(-frame.height / 2);
  grow(frame.height + (option.isLast ? 50.f : 10.f));
  frame.object()->alpha = 0;
  Tween::alpha(frame.object(), 1, 0.2f);
  if (!option.isShown) button.hide();
  return &button;
}

void PlotAddItems::onPlotBtnClick(const Text& label) {
  logInfo(label);
  const Ref<PlotBtnClick> chosen = m_dicBtnC.get(label);
  if (!chosen || m_oEvent.onPlotBtnClick4RoleRandom(*chosen)) return;
  if (!m_dicData.has(chosen->m_sOptionTo)) return logError("No Find ID = " + chosen->m_sOptionTo);
  for (int i = 0; i < chosen->rewardE.count(); ++i) {
    AddToDicProgress(chosen->rewardE[i], chosen->rewardNum[i]);
  }
  m_uIdx = m_dicData[chosen->m_sOptionTo] - 1;
  for (const auto& [tag, button] : m_dicBtnC) button->close();
  m_dicBtnC.clear();
  chosen->setCaption(chosen->m_sColor, label + "(选)");
  GoNext();
}

void PlotAddItems::AddToDicProgress(goodsEnum goods, int count) {
  dicProgress.need(goods) += count;
  const Ptr<MG::ManageGoods> table = MG::ManageGoods::GI();
  const Ptr<goodsEnumData> record = table->getEDByEnum(int(goods));
  if (!record) return;
  if (record->type == goodsTypeEnum::武功) {
    const Ptr<goodsEnumData> entry = table->getED4TypeByEnum(int(goods), record->type, true);
    if (const auto art = entry ? ManageWuGong::GI()->getBRByID(entry->pre_uid) : nullptr) {
      player().learnNewWG(!art->IsNG(), art->m_sName, {.isFlushW = true});
    }
  } else if (record->type == goodsTypeEnum::生活技能) {
    player().learnLSD(record->name, count);
  }
  logInfo(format("AddToDicProgress {0} {1} name ={2} type = {3}", table->nameOfKey(goods), count,
                 record->name, nameOf(record->type)));
}

void PlotAddItems::showEnd() {
  if (std::exchange(isEnd, true)) return;
  lContinue->setActive(true);
  NC::DC().Post(NC_Msg::PlotShowEnd, Ref<PlotAddItems>(this), getPA());
  logInfo(UI_Fun::getColorL4Debug(UI_Fun::red, "plot showEnd"));
}

void PlotAddItems::onDoubleClickPlotEvent() {
  const Ptr<PlayerAction> action = getPA();
  if (!isEnd || !action) return;
  const Ref<PlotAddItems> self = this;
  if (!action->battle_target.get(0)) {
    NC::DC().Post(NC_Msg::SetGameStart, self);
    return NC::DC().Post(NC_Msg::Goto_BottomMenu, self, "个人");
  }
  NC::DC().Post(NC_Msg::SetGamePause, self);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, self, "战斗");
  NC::DC().Post(NC_Msg::StartOneBattleRec, self, action->BattlePlace);
}

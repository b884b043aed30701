#include "story/dormant/plot_add_items_event.h"

#include "base/log.h"
#include "battle/manager_battle.h"
#include "core/loom.h"
#include "core/tools.h"
#include "data/dormant/manage_text.h"
#include "data/manage_goods.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "persons/rules/manage_person.h"
#include "story/dormant/plot_add_items.h"

namespace {

constexpr char kRollTimer[] = "startRandomRole";
constexpr char kStopRoll[] = "属性_停止", kAcceptRoll[] = "属性_确定";

// `action` is none in a plot that was started by name: the gain isn't recorded then.
void givePlotReward(goodsEnum goods, int count, const Ptr<PlayerAction>& action) {
  const Ptr<goodsEnumData> record = MG::ManageGoods::GI()->getEDByEnum(int(goods));
  const goodsTypeEnum kind = record ? record->type : goodsTypeEnum::默认;
  const Text part = action ? action->Sel_Condi : Text();
  if (kind == goodsTypeEnum::物品 || kind == goodsTypeEnum::武功 || kind == goodsTypeEnum::残章) {
    player().addGoods4Bag(record->name, count);
  } else {
    player().AddKeyValue(goods, count, part);
  }
  if (action) player().addGoods4FromPlot(action, goods, count, part, {}, ADFromType::默认);
}

}  // namespace

void PlotAddItems_Event::GoEvent(const Ptr<PlotOneData>& line) {
  switch (line->eventE) {
    case PlotEventEnum::AddRandomRole: AddRandomRole(); break;
    case PlotEventEnum::PlotBattle4One: PlotBattle4One(line); break;
    case PlotEventEnum::GetReward: GetReward(line); break;
    case PlotEventEnum::RandNumEvent: RandNumEvent(*line); break;
    case PlotEventEnum::EventEnd: m_oPlotAdd.showEnd(); break;
    default: m_oPlotAdd.giveUp(Text("no such event in the plot's line ") + line->id);
  }
  logInfo("GoEvent " + nameOf(line->eventE));
}

void PlotAddItems_Event::stop() {
  setRolling(false);
  battleLine_ = nullptr;
}

void PlotAddItems_Event::AddRandomRole() {
  rollBlock_ = m_oPlotAdd.append(m_oPlotAdd.oRandomRoleGo);
  Object* frame = rollBlock_->find("frame");
  m_oPlotAdd.grow(frame->need<Sprite>().height + 50);
  frame->alpha = 0;
  Tween::alpha(frame, 1, 0.2f);
  setRolling(true);
  m_oPlotAdd.AddBtn({.label = "停止", .colour = "white", .target = kStopRoll});
  m_oPlotAdd.AddBtn({.label = "确定",
                     .colour = "green",
                     .target = kAcceptRoll,
                     .isLast = true,
                     .isShown = false});
}

void PlotAddItems_Event::setRolling(bool on) {
  m_oPlotAdd.cancel(kRollTimer);
  if (on)
    m_oPlotAdd.repeat(
        0.05f, 0.25f, [this] { startRandomRole(); }, kRollTimer);
}

void PlotAddItems_Event::startRandomRole() {
  const RolledRole role = RolledRole::roll(m_oPlotAdd.dicProgress);
  const std::pair<const char*, int> values[] = {{"炼体V", role.LianTi},
                                                {"境界V", role.JingJie},
                                                {"家族V", role.JiaZu},
                                                {"资质V", role.ZhiZi},
                                                {"毅力V", role.YiLi}};
  for (const auto& [label, value] : values) {
    rollBlock_->findDeep(label)->need<Label>().setText(toText(value));
  }
}

bool PlotAddItems_Event::onPlotBtnClick4RoleRandom(PlotBtnClick& button) {
  if (button.m_sOptionTo == kStopRoll) {
    const bool wasRolling = m_oPlotAdd.isPending(kRollTimer);
    setRolling(!wasRolling);
    PlotBtnClick& accept = *m_oPlotAdd.m_dicBtnC["确定"];
    if (wasRolling) {
      button.setCaption("yellow", "重来");
      accept.show();
    } else {
      button.setCaption("white", "停止");
      accept.hide();
    }
    return true;
  }
  if (button.m_sOptionTo != kAcceptRoll) return false;
  // First, since the tutorial's next step may start another plot.
  m_oPlotAdd.clearPlot(true);
  NC::DC().Post(NC_Msg::Tutorial_OneEventEnd, Ref<PlotAddItems>(&m_oPlotAdd), "人物属性确定");
  logInfo(Text("onPlotBtnClick4RoleRandom ") + kAcceptRoll);
  return true;
}

void PlotAddItems_Event::PlotBattle4One(const Ptr<PlotOneData>& line) {
  line->content = "战斗中...";
  line->m_oShowEndCB = [this, fought = Ref<PlotOneData>(line.get())] {
    battleLine_ = fought.get();
    m_oExt->StartPlotBattle(fought->eventV);
    // The battle is decided at once, unless it can't be set up: then no end will come.
    if (!ManagerBattle::GI()->getFirstIA()) {
      m_oPlotAdd.giveUp(Text("no battle in the plot's line ") + fought->id);
    }
  };
  m_oPlotAdd.AddPlotText(line);
}

void PlotAddItems_Event::onBattleEnd(const Ptr<MB_RecData>& rec) {
  if (!rec->bIsPlotBattle || rec->isOnlyShow) return;
  const Text outcome = ManageText::GI()->getPlotBattleEndS(rec);
  const auto result =
      rec->isLeftWin ? PlotEventResultEnum::战斗胜利 : PlotEventResultEnum::战斗Failed;
  Loom::QueueOnMainThread([this, panel = Ref<PlotAddItems>(&m_oPlotAdd), outcome, result] {
    if (!panel || !battleLine_) return;
    const Ptr<PlotOneData> line = std::exchange(battleLine_, nullptr);
    line->content = outcome;
    line->m_oShowEndCB = [this, told = line.get(), result] { EventEnd(*told, result); };
    panel->AddPlotText(line);
  });
}

void PlotAddItems_Event::GetReward(const Ptr<PlotOneData>& line) {
  if (line->rewardGoodE.empty()) return goRewardEventV(*line);
  line->content = "你获得了";
  for (int entry = 0; entry < line->rewardGoodE.count(); ++entry) {
    for (int i = 0; i < line->rewardGoodE[entry].count(); ++i) {
      const goodsEnum goods = line->rewardGoodE[entry][i];
      const int count = line->rewardNum[entry][i];
      givePlotReward(goods, count, m_oPlotAdd.getPA());
      const Text name = MG::ManageGoods::GI()->nameOfKey(goods);
      line->content += " " + UI_Fun::getColorStringByTag(name) + "x" + count;
    }
  }
  line->m_oShowEndCB = [this, told = line.get()] { goRewardEventV(*told); };
  m_oPlotAdd.AddPlotText(line);
  player().flushPlayerUI();
}

void PlotAddItems_Event::goRewardEventV(const PlotOneData& line) {
  m_oPlotAdd.setIdxByIdAndGoNext(
      G_Fun::String2Int(G_Fun::getBehindString(line.eventV[0], "GO_TO_")));
}

void PlotAddItems_Event::RandNumEvent(const PlotOneData& line) {
  if (const auto result = line.drawResult()) EventEnd(line, *result);
  else m_oPlotAdd.giveUp("RandNumEvent No Found Idx");
}

void PlotAddItems_Event::EventEnd(const PlotOneData& line, PlotEventResultEnum result) {
  if (const auto target = line.targetOf(result)) m_oPlotAdd.setIdxByIdAndGoNext(*target);
  else m_oPlotAdd.giveUp(Text("EventEnd NULL PlotOneData ID = ") + line.id);
}

#include "community/wo_fang_trials.h"

#include <algorithm>

#include "activities/rules/trial_rules.h"
#include "activities/trial_popup.h"
#include "community/wo_fang_win.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "net/protocol/home_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "ui/main_screen/top_bar.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

constexpr const char* kOwnTrialsRow = "关于你";

void explainCompanionEntry(const Text& name, Label* label, const Text& addition) {
  const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
  if (entry && label) UIManage::GI()->ShowExplainAt(*label, name, entry->explain + addition);
}

}  // namespace

void WoFangLiLianOne::SetD(const Ptr<FuBenOne_D>& d, bool isEnd) {
  m_oD = d;
  icon->setSprite(d->name);
  m_oName->setText(d->name);
  object()->alpha = isEnd ? 0.5f : 1;
  if (isEnd) m_oExp->setText("已通关");
  else m_oExp->setText(d->isPD_FB() ? Text("尚未通关") : format("推荐修为\n{0}", d->jingjie));
}

void WoFangLiLianOne::onClick() {
  ShowTrialPopup(m_oD, m_oD->isPD_FB() ? CW_TypeEnum::人物副本 : CW_TypeEnum::挂机);
}

void WoFangWin::LiLian() {
  ShowP(m_oLiLianP.get());
  log("你在查看有什么机遇发生，在右上角可以查看队友的机遇。");
  Ref<StateTopClick> bar = StateTopClick::GI();
  bar->ChangeTopTextClick("返回", [self = Ref(this)] {
    if (self) self->TaskBack();
  });
  const auto chooseCompanion = [self = Ref(this)] {
    if (self) self->DuiYouLiLian();
  };
  bar->ChangeRightTopTextClick("队友", chooseCompanion, 34, 0);
  FlushLiLian();
}

void WoFangWin::FlushLiLian() {
  const Text& chosen = m_oRC->baseC->jiyu_pd_n;
  const Text person = chosen.empty() ? Text(trialRules::kHero) : chosen;
  m_oWhoseL->setText(person == trialRules::kHero ? Text("你的机遇") : person + "机遇");
  ExploreManage::GI()->SetPlaceName(m_oWhoseL->text());
  G_Fun::RemoveListGo(listLiLianOne);
  const FuBenD_Ma& table = *FuBenD_Ma::GI();
  for (const Ptr<FuBenOne_D>& row :
       SeverInfo::GI().isYJ() ? table.getListD4YJ() : table.getP_ListD(person)) {
    const Ptr<FB_WS_D> state = m_oRC->fb_ws_d.get(row->id);
    const Ptr<FuBenOne_D> trial = row->Clone();
    if (state) trial->fb_target = state->target;
    if (trial->isFT_RateFB()) trial->ft_rate = std::max(1, state ? state->ft_rate : 0);
    G_Fun::addRow(listLiLianOne, m_oLiLianOne, m_oLiLianSV, {{0, 300}, 135})
        .SetD(trial, state && state->isEnd);
  }
  m_oLiLianSV->above<ScrollView>()->resetPosition();
}

void WoFangWin::FlushFB_WS_D(const Dic<Text, Ptr<FB_WS_D>>& d) {
  m_oRC->fb_ws_d = d;
  for (const Ref<WoFangLiLianOne>& row : listLiLianOne) {
    if (const Ptr<FB_WS_D> state = d.get(row->getD()->id)) row->getD()->fb_target = state->target;
  }
}

void WoFangWin::DuiYouLiLian() {
  if (SeverInfo::GI().isYJ()) return showToast("该功能暂未开放");
  Ptr<SimpleSelWinD> list = New;
  list->title = "队友机遇";
  list->colName = {"名称", "已完成"};
  list->ClickText = "切换";
  list->rightTopText = "说明";
  list->sel_listD.add({kOwnTrialsRow, "0/0"});
  for (const Ptr<explainsData>& companion : ME::ManageExplains::GI()->getTypeList("队友")) {
    list->sel_listD.add({companion->name, "0/0"});
  }
  list->rightTopTextCB = [](Label* label) { explainCompanionEntry("队友说明", label, ""); };
  list->ColCB = [](const Text& name, Label* label) {
    explainCompanionEntry(name, label, "需注意只有人物在自己队伍中才可切换。");
  };
  list->ClickCB = [self = Ref(this)](const Text& name) {
    if (self) self->listTrialsOf(name == kOwnTrialsRow ? Text(trialRules::kHero) : name);
  };
  UIManage::GI()->ShowSimpleWin(list);
}

void WoFangWin::listTrialsOf(const Text& person) {
  WS_TA_ChangeJiYuPD_C ask;
  ask.n = person;
  const auto done = [this, person,
                     list = SimpleSelWin::getTop()](const WS_TA_ChangeJiYuPD_RC& reply) {
    FlushFB_WS_D(reply.fb_ws_d);
    m_oRC->baseC->jiyu_pd_n = person;
    FlushLiLian();
    if (list) list->Remove();
  };
  request(kTA_ChangeJiYuPD, ask, done, {.owner = this});
}

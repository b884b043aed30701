#include "progression/battle_state_points.h"

#include "battle/rules/battle_role_data.h"
#include "battle/rules/calculate.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/m_pdata.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/contest_messages.h"
#include "net/request.h"
#include "progression/battle_state_menu.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kNoFreePoints = "需参悟功法后才可以提升";

const bool pointTagsKnown = [] {
  const auto does = [](const char* tag, auto action) {
    BtnC::addAction(tag, [action](BtnC& button) {
      if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) action(*panel->m_oJiaDianGo, button);
    });
  };
  does("人物-加点",
       [](BattleStatePoints& page, BtnC& plus) { page.JiaDian(plus.object()->parent()->name); });
  does("人物确认加点", [](BattleStatePoints& page, BtnC&) { page.JD_OK(); });
  does("人物恢复加点", [](BattleStatePoints& page, BtnC&) { page.HuiFuJiaDian(); });
  return true;
}();

}  // namespace

BattleStateMenu& BattleStatePoints::panel() const { return *object()->above<BattleStateMenu>(); }

void BattleStatePoints::FlushJD() {
  const Ptr<M_PData>& pd = panel().getPD();
  m_oLianTi->setText(toText(toInt(pd->m_uBodyExp)));
  m_oXiuZhen->setText(toText(toInt(pd->m_uXiuZhenExp)));
  m_oMaxJD->setText(toText(pd->JD_getMax() - pd->JD_getAdd()));
  const int free = personGrowth::freePoints(*pd);
  m_oUseJD->setText(toText(free));
  for (const Ref<Label>& value : {m_oMJ, m_oTZ, m_oLiLiang, m_oLinLi, m_oShenShi, m_oNaiLi}) {
    const Object& row = *value->object()->parent();
    row.find("plus")->need<Button>().setFaded(Manage::isStory() || free <= 0);
    const Text& attribute = row.name;
    const Text number = toText(pd->JD_getPD(attribute));
    value->setText(dicJiaDian.has(attribute) ? "[1CBC00]" + number + "[-]" : number);
  }
  m_oConfirm->setFaded(dicJiaDian.empty());
  m_oRestore->setFaded(dicJiaDian.empty() && !panel().isDebate());
  const auto fighter = Calculate::getBRD_ByPData(pd, true);
  m_oJD_ShenShi_GJ->setText(toText(fighter->ShenShiQD));
  m_oJD_ShenShi_FY->setText(toText(fighter->ShenShiQD_FY));
  const auto realm = XiuLianJingJie::GI()->getCanToJJ(pd->JD_getPJ_Num() / 3 + 1, false, true);
  m_oPJ->setText(XiuLianJingJie::GI()->realmWord(realm->JJ_Idx));
}

void BattleStatePoints::JiaDian(const Text& s) {
  if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
  const int free = personGrowth::freePoints(*panel().getPD());
  if (free <= 0) return showToast(kNoFreePoints);
  UIManage::GI()->ShowConfirmWin(format("你现在可以加{0}点，请选择加点的数量", free),
                                 [self = Ref(this), s] {
                                   if (self) self->JiaDian2(s, ConfirmWin::GI()->getSliderNum());
                                 },
                                 {.showsSlider = true, .sliderMax = free});
}

void BattleStatePoints::JiaDian2(const Text& s, int num) {
  if (personGrowth::freePoints(*panel().getPD()) < num) return showToast(kNoFreePoints);
  dicJiaDian.need(s) += num;
  panel().Flush();
}

void BattleStatePoints::JD_OK() {
  UIManage::GI()->ShowConfirmWin("你确定要这样加点么？", [self = Ref(this)] {
    if (self) self->JD_OK_C();
  });
}

void BattleStatePoints::JD_OK_C() {
  if (dicJiaDian.empty()) return showToast("你并没有加点。");
  ManageWS4Normal::WS_FreeJiaDian(dicJiaDian, panel().getPD()->getName(), panel().getStateType());
}

void BattleStatePoints::SaveDic(const Dic<Text, int>& accepted) {
  for (const auto& [attribute, points] : accepted) {
    if ((dicJiaDian.need(attribute) -= points) <= 0) dicJiaDian.remove(attribute);
  }
  panel().Flush();
}

void BattleStatePoints::HuiFuJiaDian() {
  if (!panel().isDebate()) return HuiFuJiaDian2();
  UIManage::GI()->ShowConfirmWin("你确定要恢复加点么？", [self = Ref(this)] {
    if (self) self->HuiFuJiaDian4LunDao();
  });
}

void BattleStatePoints::HuiFuJiaDian2() {
  dicJiaDian.clear();
  panel().Flush();
}

void BattleStatePoints::HuiFuJiaDian4LunDao() {
  WS_LD_PD_ResetJD_C ask;
  ask.n = panel().getPD()->getName();
  request(kLD_PD_ResetJD, ask,
          [this] {
            panel().getOwnPD()->m_oJD->m_oDicJD.clear();
            HuiFuJiaDian2();
          },
          {.owner = this});
}

#include "progression/battle_state_elements.h"

#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/m_pdata.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/person_requests.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/wu_xing_data.h"
#include "ui/ui_manage.h"

namespace {

Text inElementColour(const Text& element, const Text& text) {
  return UI_Fun::getUILabelString(WuXingData::getWH_Color(element), text);
}

}  // namespace

void BattleStateElements::onStart() {
  m_oWH_BodyC->setCB([this] { askToConvert(true, m_oWH_BodyIn->value()); });
  m_oWH_XiuZhenC->setCB([this] { askToConvert(false, m_oWH_XiuZhenIn->value()); });
}

void BattleStateElements::FlushWH() {
  const Ptr<M_PData> pd = object()->above<BattleStateMenu>()->getPD();
  m_oWH_LianTi->setText(toText(toInt(pd->m_uBodyExp)));
  m_oWH_XiuZhen->setText(toText(toInt(pd->m_uXiuZhenExp)));
  m_oWX_Exp->setText(toText(pd->m_oWH_D->m_oExp));
  const List<Text> elements = WuXingData::GI()->getWH_List();
  m_oWH_SV->show<WH_One>(elements, [pd](WH_One& row, const Text& one) { row.init(one, pd); });
}

void BattleStateElements::askToConvert(bool isB, const Text& typed) {
  const BattleStateMenu& panel = *object()->above<BattleStateMenu>();
  if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
  if (panel.isDebate()) return showToast("论道中无法使用。");
  int num = 0;
  if (!G_Fun::readInt(typed, num) || num <= 0) return showToast("请输入转化经验");
  UIManage::GI()->ShowConfirmWin(
      format("你确定用{0}{1}经验转化为五行经验么？该操作不可返回。", num, isB ? "炼体" : "修真"),
      [isB, num, name = panel.getPD()->getName()] {
        personRequests::WS_WH_ZhuanHua(name, isB, num);
      });
}

void WH_One::init(const Text& element, const Ptr<M_PData>& pd) {
  const Ptr<WuXingFixC> now = WuXingData::GI()->getWH_FixC(pd->m_oWH_D->m_oDic, element);
  const personGrowth::ElementStep step = personGrowth::nextStep(*pd, element);
  m_oName->setText(element);
  m_oExp->setText(toText(step.fullExp));
  m_oDengJie->setText(now->jj_s + "阶");
  m_oShuoMing->setText(format("功法+{0}% ", now->add_rate));
  m_oZZ->setText(step.aptitude != 0 ? toText(step.aptitude) : Text("未知"));
  m_oName->setColour(WuXingData::getWH_Color(element));
  m_oGTH->colour = mix(WuXingData::getWH_Color(element), palette::quiet, 0.5f);
  const int cost = step.expFor(player().getGoodsNum(step.stoneName));
  upC->object()->need<Button>().setFaded(Manage::isStory() || step.isAtTop ||
                                         pd->m_oWH_D->m_oExp < cost);
  nameC->setCB([this] { NameCB(); });
  upC->setCB([element, name = pd->getName()] {
    if (Manage::isStory()) return showToast("该功能剧情模式无法使用。");
    const Ref<BattleStateMenu> panel = BattleStateMenu::GI();
    if (panel && panel->isDebate()) return showToast("论道中无法使用。");
    personRequests::WS_WH_UpWuHang(name, element, true);
  });
}

void WH_One::NameCB() {
  const Text element = m_oName->text();
  Text text = "该属性升级需一定的五行经验，如有" + inElementColour(element, element) +
              "属性的灵石，转化效果将提升10倍。";
  if (const auto mixed = WuXingData::GI()->getDByName(element)) {
    text += "它蕴含 ";
    for (int i = 0; i < mixed->n_list.count(); ++i) {
      const Text& part = mixed->n_list[i];
      text += inElementColour(part, format("{0}%{1} ", mixed->n_rate.get(i), part));
    }
    text += " 能量。";
  }
  UIManage::GI()->ShowExplainAt(*m_oName, element + "属性", text, {.type = "法则"});
}

#include "craft/lian_qi_ui.h"

#include <algorithm>

#include "craft/rules/crafting.h"
#include "craft/rules/lian_qi_ma.h"
#include "net/protocol/craft_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/item_text.h"
#include "ui/ui_manage.h"
#include "ui/win_click_show.h"
#include "ui/windows.h"

namespace {

// The least that each attribute will be.
Text attributePreview(const LianQiOne_D& recipe) {
  List<Text> lines = New;
  for (int i = 0; i < recipe.AddK.count(); ++i) {
    lines.add(format("{0}+{1}", recipe.AddK[i], recipe.AddMMD[i]->min));
  }
  return join(lines, "\n");
}

}  // namespace

void LianQiUI::init(const Text& type) {
  m_sWinType = type;
  m_oStart->setCB([this] { LQ(); });
  m_oChangeBtn->setCB([this] { SetUIType(getNext(crafting::equipmentKinds(), m_sType)); });
  m_oLQF->setCB([this] { LQF(); });
  m_oLQF_L_C->setCB([this] {
    if (m_lqf_gid_n)
      explainTalisman(captionOf(m_oLQF_L_C), m_lqf_gid_n, SWBPOneClickType::放回, {});
  });
  offerRules("炼器规则");
  SelLQF({});
  m_oTitleL->setText(type);
  m_oLQ_NL_Name->setText(type + "能力");
  captionOf(m_oStart).setText("开始" + type);
  if (isCooking()) {
    for (const auto& button : {m_oRules, m_oChangeBtn, m_oLQF, m_oLQF_L_C}) {
      button->object()->setActive(false);
    }
    m_oStart->object()->setX(0);
  }
  m_sName = isCooking() ? crafting::meals().first()->name : Text("青钢剑");
  SetUIType(isCooking() ? "食物" : "武器");
}

void LianQiUI::SetUIType(const Text& s) {
  m_sType = s;
  captionOf(m_oChangeBtn).setText("切换" + getNext(crafting::equipmentKinds(), s));
  initDF();
  FlushUI();
}

void LianQiUI::SelLQ(const Text& n) {
  m_sName = n;
  FlushUI();
}

void LianQiUI::FlushUI() {
  const M_PData& me = player();
  const Ptr<explainsData> e = crafting::recipeOf(m_sName);
  showRecipe(*e);
  const bool lacks = !isCooking() && (me.getXDL() < 1 || me.getGoodsNum(e->name + "图纸") < 1);
  const bool isWaived = crafting::isSkillWaived(m_lqf_gid_n, m_sName);
  m_oStart->object()->need<Button>().setFaded(lacks || !crafting::canMake(me, *e, isWaived));
  if (isCooking()) {
    m_oRateL->setText("成功率:100");
    m_oGongXiao_L->setText("行动力+1");
  } else {
    m_oSLD_L->setText(format("熟练度:{0}", me.m_oLS->lq_sld));
    m_oZZ_L->setText(format("炼器资质:{0}", me.m_oLS->lq_zz));
    m_oRateL->setText(format("成功率:{0}", std::min(crafting::refiningRate(me, *e), 100)));
    m_oGongXiao_L->setText(attributePreview(*LianQi_Ma::GI()->getDByName(m_sName)));
  }
  if (showsTalismans()) return;
  for (const Ref<CraftCell>& cell : listP) {
    cell->flushRate(crafting::refiningRate(me, *crafting::recipeOf(cell->m_sName)));
    const double blueprints = me.getGoodsNum(cell->m_sName + "图纸");
    cell->m_oTypeL->setText(blueprints > 0 ? toText(blueprints) : Text(""));
  }
}

void LianQiUI::initDF() {
  clearCells();
  if (isCooking()) {
    for (const Ptr<explainsData>& meal : crafting::meals()) addRecipe(*meal);
  } else if (showsTalismans()) {
    for (const auto& [key, item] : player().getGoodsInfo()) {
      if (item->gi_type != "炼器符") continue;
      const Ptr<explainsData> e = item->toED(key, false);
      CraftCell& cell = addCell(key, itemText::coloured(e->showColor, e->name), {});
      cell.m_oS->object()->setActive(false);
      cell.pressed = [this, &cell] {
        explainTalisman(*cell.m_oL, cell.m_sName, SWBPOneClickType::使用, cell.m_sName);
      };
    }
  } else {
    for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) {
      if (recipe->type == m_sType) addRecipe(*recipe->toED(false));
    }
  }
  m_oNoTalisman->setActive(showsTalismans() && listP.empty());
  scrollToTop();
}

void LianQiUI::addRecipe(const explainsData& e) {
  addCell(e.name, itemText::coloured(e.showColor, e.name), [this, n = e.name] { SelLQ(n); });
}

void LianQiUI::explainTalisman(const Label& at, const Text& key, SWBPOneClickType action,
                               const Text& then) {
  const Ptr<GoodsInfoData> talisman = player().getGoodsInfo().get(key);
  if (!talisman) return;
  const auto choose = [self = Ref(this), then](SWBPOneClickType, WinClickShow* popup) {
    if (self) {
      self->SelLQF(then);
      self->FlushUI();  // a talisman can stand in for skill
    }
    popup->Close();
  };
  GoodsInfoData::ClickShow(at, talisman, {.kinds = {action}, .pressed = choose});
}

void LianQiUI::SelLQF(const Text& gid_n) {
  const Ptr<GoodsInfoData> talisman = gid_n ? player().getGoodsInfo().get(gid_n) : nullptr;
  m_lqf_gid_n = talisman ? gid_n : Text();
  captionOf(m_oLQF_L_C).setText(talisman ? talisman->toED(gid_n, false)->name : Text("无炼器符"));
  m_oMark->setActive(bool(talisman));
}

void LianQiUI::LQF() {
  if (showsTalismans()) return;
  m_oBackType = m_sType;
  m_sType = "炼器";
  m_oChangeBtn->object()->setActive(false);
  m_oClose->need<Button>().setCaption("返回");
  initDF();
}

void LianQiUI::Back() {
  if (!showsTalismans()) return Remove();
  m_oChangeBtn->object()->setActive(true);
  m_oClose->need<Button>().setCaption("退出");
  SetUIType(m_oBackType);
}

void LianQiUI::LQ() {
  if (refusesFullBag()) return;
  WS_FreeLS_LianQiC ask;
  ask.n = m_sName;
  ask.type = m_sWinType;
  ask.lqf_n = m_lqf_gid_n;
  const auto made = [this] {
    SelLQF({});
    if (showsTalismans()) Back();
    FlushUI();
  };
  request(kFreeLS_LianQi, ask, made,
          {.owner = this, .refused = [this](const auto&) { FlushUI(); }});
}

void ShowLianQi(const Text& type) {
  openWindow<LianQiUI>({.file = "craft/refining"}, [&](LianQiUI& window) { window.init(type); });
}

void AskToMakeTalisman() {
  UIManage::GI()->ShowConfirmWin(
      "你确定要制作炼器符么？其他道友可以通过该符炼制高等级物品，并且炼器符品质更高，"
      "更有几率可以提升装备的属性。需注意你的炼器等级更高，消耗的行动力会更多。",
      [] { request(kFreeLS_LianQiFu, nullptr); });
}

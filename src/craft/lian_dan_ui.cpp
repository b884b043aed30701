#include "craft/lian_dan_ui.h"

#include <algorithm>

#include "craft/rules/crafting.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "net/protocol/craft_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/item_text.h"
#include "ui/windows.h"

namespace {

constexpr const char* kPillKindSetting = "丹药类型";

List<Text> pillKinds() { return {"炼体", "修真", "渡劫", "特殊"}; }

Text pillMark(const explainsData& pill) {
  if (pill.AddKey.has("炼体速度")) return "体";
  if (pill.AddKey.has("修真速度")) return "道";
  return pill.AddKey.has("难度") ? "劫" : "特";
}

}  // namespace

void LianDanUI::init() {
  m_sName = "洗髓丹";
  m_oStart->setCB([this] { LianDan(); });
  m_oChangeBtn->setCB([this] { SetUIType(getNext(pillKinds(), m_sType)); });
  offerRules("炼丹规则");
  const Text last = MS::ManageSetting::GI().GetString(kPillKindSetting);
  SetUIType(last ? last : pillKinds().first());
}

void LianDanUI::SetUIType(const Text& s) {
  MS::ManageSetting::GI().SetString(kPillKindSetting, s);
  m_sType = s;
  captionOf(m_oChangeBtn).setText("切换" + getNext(pillKinds(), s));
  initDF();
  FlushYaoUI();
}

void LianDanUI::SelDanFang(const Text& n) {
  m_sName = n;
  FlushYaoUI();
}

void LianDanUI::FlushYaoUI() {
  const M_PData& me = player();
  const Ptr<explainsData> pill = crafting::recipeOf(m_sName);
  showRecipe(*pill);
  m_oSLD_L->setText(format("熟练度:{0}", me.m_oLS->ld_sld));
  m_oZZ_L->setText(format("炼丹资质:{0}", me.m_oLS->ld_zz));
  m_oGongXiao_L->setText(pill->getAddKV(1, 0).replace("速度", ""));
  m_oRateL->setText(format("成功率:{0}", std::min(crafting::pillRate(me, *pill), 100)));
  m_oStart->object()->need<Button>().setFaded(me.getXDL() < 1 || !crafting::canMake(me, *pill));
  for (const Ref<CraftCell>& cell : listP) {
    cell->flushRate(crafting::pillRate(me, *crafting::recipeOf(cell->m_sName)));
  }
}

void LianDanUI::initDF() {
  clearCells();
  for (const Ptr<explainsData>& pill : ME::ManageExplains::GI()->getYaoTypeList(m_sType)) {
    CraftCell& cell = addCell(pill->name, pill->name, [this, pill] { SelDanFang(pill->name); });
    cell.m_oTypeL->setText(itemText::coloured(pill->showColor, pillMark(*pill)));
  }
  scrollToTop();
}

void LianDanUI::LianDan() {
  if (refusesFullBag()) return;
  WS_FreeLS_LianDanC ask;
  ask.n = m_sName;
  request(kFreeLS_LianDan, ask, [this] { FlushYaoUI(); },
          {.owner = this, .refused = [this](const auto&) { FlushYaoUI(); }});
}

void ShowLianDan() {
  openWindow<LianDanUI>({.file = "craft/pills"}, [](LianDanUI& window) { window.init(); });
}

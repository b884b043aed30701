#include "craft/ling_chi_ui.h"

#include <algorithm>

#include "base/number.h"
#include "core/kv.h"
#include "core/toast.h"
#include "craft/rules/lj_gen.h"
#include "data/explains_data.h"
#include "net/protocol/craft_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/bag_manage.h"
#include "trade/trade_dialogs.h"
#include "ui/scene_tools.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kAllFusible = "所有物品";

// An element's total and average, by `pattern`.
Text poolHolding(const char* pattern, const Text& element) {
  const Ptr<PD_LingChiOneD> held = player().m_oLC_D->getD(element);
  return format(pattern, held->getSum(), held->getAVG());
}

List<List<Text>> poolRows() {
  List<List<Text>> rows = New;
  for (const char* element : Game_LJ::kElements) {
    rows.add({Text(element), poolHolding("{0}/{1}", element)});
  }
  return rows;
}

}  // namespace

void LingChiUI::Init(bool isShowBtns) {
  m_bIsShowBtns = isShowBtns;
  m_oBackC->setCB([this] { Remove(); });
  m_oRongHeC->setCB([this] { RongHe(true); });
  m_oGoodsBack->setCB([this] { RongHeClose(); });
  m_oShuoMingC->setCB([this] { ShuoMing(); });
  m_oResetC->setCB([this] { Reset(); });
  m_oZhiJieRH_C->setCB([this] {
    isHJ_RH = !isHJ_RH;
    m_oZhiJieRH_C->object()->need<Button>().setChosen(isHJ_RH);
  });
  m_oZhiJieRH_C->object()->setActive(KV::GI().isWS2Client);
  m_oPop->items = {kAllFusible};
  for (const char* element : Game_LJ::kElements) m_oPop->items.add(Text(element) + "属性");
  m_oPop->setValue(kAllFusible);
  m_oPop->changed.add([this] { RongHe(true); });
  FlushLQ();
  if (!isShowBtns) RongHe(true);
}

void LingChiUI::FlushLQ() {
  for (int i = 0; i < m_oElementL.count(); ++i) {
    m_oElementL[i]->setText(poolHolding("{0}\n{1}", Game_LJ::kElements.at(i)));
  }
}

void LingChiUI::RongHe(bool isInit) {
  m_oBtnsP->setActive(false);
  m_oGoodsP->setActive(true);
  G_Fun::RemoveListGo(ListBagC);
  const Text& filter = m_oPop->value();
  for (const Ptr<GoodsInfoData>& item : BagManage::sorted(player())) {
    const Text name = item->GetN(item->Name);
    const auto essence = Game_LJ::LJ_Gen::GI().getD4Name(name);
    if (!essence || item->kind() == "丹药") continue;
    if (filter != kAllFusible && !essence->isHave(filter.replace("属性", ""))) continue;
    Object& row = G_Fun::addRow(ListBagC, m_oGoodOne, m_oSV, {{0, 0}, 108});
    row.need<BagL_Click>().setEntry(item, player().getName(), true);
  }
  m_oEmpty->setActive(ListBagC.empty());
  if (isInit) m_oSV->above<ScrollView>()->resetPosition();
}

void LingChiUI::RongHeClose() {
  if (!m_bIsShowBtns) return Remove();
  m_oBtnsP->setActive(true);
  m_oGoodsP->setActive(false);
}

void LingChiUI::askToFuse(const GoodsInfoData& item) {
  const Text key = item.Name, name = item.GetN(key);
  const Ptr<GoodsInfoData> held = player().getGoodsInfo().get(key);
  const int unbound = held ? toInt(held->num - held->bd_num) : 0;
  if (held && held->bd_num >= 1) {
    showToast(format("{0}个该物品为绑定物品，这将无法融合", toInt(held->bd_num)));
  }
  const int each = Game_LJ::LJ_Gen::GI().getAddSubRate(name);
  ShowCountWin(format("你拥有{0} 个{1}，请选择要融合的次数，每次融合会消耗 {2}个该物品", unbound,
                      name, each),
               std::max(unbound / each, 1), [key](int times) { RH_Start(key, times); });
}

void LingChiUI::RH_Start(const Text& n, int num) {
  WS_LJ_LingChiTouRuC ask;
  ask.n = n;
  ask.num = num;
  request(kLJ_LingChiTouRu, ask, [] {
    if (!m_sLingChiUI) return;
    m_sLingChiUI->FlushLQ();
    m_sLingChiUI->RongHe(false);
  });
}

void LingChiUI::ShuoMing() {
  UIManage::GI()->ShowExplainAt(
      m_oShuoMingC->object()->find("l")->need<Label>(), "融合说明",
      "灵池需不停的投入物品才能生成灵气值，每个属性第一个数值为剩余总量，第二个为平均值。"
      "不同物品蕴含灵气值不同，另主角的五行资质和炼金技能等级将影响生成灵气值的效率。"
      "重置将会重置选定属性的灵气值，另丹药类物品无法再次融合。");
}

void LingChiUI::Reset() {
  Ptr<SimpleSelWinD> list = New;
  list->title = "重置五行属性";
  list->colName = {"名称", "总量/平均值"};
  list->ClickText = "选择";
  list->sel_listD = poolRows();
  list->ClickCB = [self = Ref(this)](const Text& element) {
    if (self) self->ResetWH_CB(element);
  };
  UIManage::GI()->ShowSimpleWin(list, object());
}

void LingChiUI::ResetWH_CB(const Text& element) {
  WS_LJ_ResetC ask;
  ask.n = element;
  const auto emptied = [self = Ref(this), list = SimpleSelWin::getTop()] {
    showToast("重置成功");
    if (list) list->FlushList(poolRows(), {}, false);
    if (self) self->FlushLQ();
  };
  UIManage::GI()->ShowConfirmWin(
      format("你确定要重置{0}属性的灵气值吗？重置后该属性将会恢复最初始状态并且不可恢复。",
             element),
      [ask, emptied] { request(kLJ_Reset, ask, emptied); });
}

void ShowLingChiWin(Object* from, bool isShowBtns) {
  openWindow<LingChiUI>({.file = "craft/spirit_pool", .from = from},
                        [&](LingChiUI& window) { window.Init(isShowBtns); });
}

#include "trade/dian_dang_pu_ui.h"

#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/goods_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_manage.h"
#include "trade/rules/prices.h"
#include "trade/trade_dialogs.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kAllPawnGoods = "所有物品";

Text getSellS(double stones) {
  return stones > 1 ? toText(toInt64(stones)) : format("{0:N1}", stones);
}

Ptr<GoodsInfoData> portionOf(const GoodsInfoData& item, const Text& key, double count) {
  const Ptr<GoodsInfoData> portion = item.Clone();
  portion->Name = key;
  portion->num = count;
  return portion;
}

bool isOfHighArt(const Ptr<GoodsInfoData>& item) {
  const auto art = ManageWuGong::GI()->getBRByName(item->GetN(item->Name).replace("碎片", ""));
  return art && art->br_lv > 0;
}

}  // namespace

void ShowDianDangPu() {
  WS_Mi_Sell4BD_LS_C ask;
  ask.isPre = true;
  request(kMi_Sell4BD_LS, ask, [](const auto& reply) {
    if (DianDangPuUI::m_sDianDangPuUI) return;
    openWindow<DianDangPuUI>({.file = "trade/pawnshop"},
                             [&](DianDangPuUI& w) { w.Init(reply.now_pm_ls); });
  });
}

void DianDangPuUI::Init(double stored) {
  m_oPopType = kAllPawnGoods;
  m_oPop->setValue(m_oPopType);
  m_oPop->changed.add([this] {
    m_oPopType = m_oPop->value();
    FlushBag(true);
  });
  m_oOK_Sell->setCB([this] { OK_Sell(); });
  m_oSelToSell->setCB([this] {
    isBatch_ = !isBatch_;
    m_oSelToSell->object()->need<Button>().setChosen(isBatch_);
    FlushBag(false);
  });
  m_oLieBiaoC->setCB([this] {
    showSelection(true);
    showToast("点击物品可以取消批量出售");
  });
  m_oLieBiaoBackC->setCB([this] { showSelection(false); });
  m_oDayLS_C->setCB([this] {
    UIManage::GI()->ShowExplainAt(*m_oDayLS_L, "说明",
                                  "出售给三界商人获得的灵石将会存储在拍卖会商会会长-灵石仓库处，"
                                  "取出规则与拍卖会获得灵石相同。");
  });
  showSelection(false);
  showToast("点击批量出售可以出售多个物品");
  FlushLQ_LS(stored);
}

void DianDangPuUI::Back() {
  if (!m_oGID_Dic.empty()) showToast("选中的还没卖，都在背包里。");
  Remove();
}

DianDangPuUI::Items DianDangPuUI::getBagDic() const {
  Items items = New;
  for (const auto& [key, item] : player().m_dicGoodsNum) {
    if (player().isUseEquip(key) || prices::pawned(*item, key) == 0) continue;
    const Ptr<GoodsInfoData> selected = m_oGID_Dic.get(key);
    const double left = item->num - (selected ? selected->num : 0);
    if (left > 0) items.add(portionOf(*item, key, left));
  }
  return items;
}

void DianDangPuUI::showSelection(bool isShown) {
  m_oSellP->setActive(!isShown);
  m_oLieBiaoP->setActive(isShown);
  if (isShown) Flush4LieBiao(true);
  else Flush(true);
}

void DianDangPuUI::Flush(bool fromStart) {
  FlushPop();
  FlushBag(fromStart);
  SellAction();
}

void DianDangPuUI::FlushPop() {
  List<Text> types = New;
  for (const Ptr<GoodsInfoData>& item : getBagDic()) {
    const Text type = item->toED(item->Name, false)->type;
    if (!types.has(type)) types.add(type);
  }
  types.sort([](const Text& a, const Text& b) { return a < b; });
  m_oPop->items = {kAllPawnGoods};
  m_oPop->items.addAll(types);
  if (!m_oPop->items.has(m_oPopType)) m_oPop->setValue(kAllPawnGoods);  // the last one is chosen
}

void DianDangPuUI::FlushBag(bool fromStart) {
  Items items = New;
  for (const Ptr<GoodsInfoData>& item : getBagDic()) {
    const bool fits =
        m_oPopType == kAllPawnGoods || item->toED(item->Name, false)->type == m_oPopType;
    if (fits) items.add(item);
  }
  showItems(*m_oSV, items, fromStart, isBatch_ ? "全选" : "查看", &DianDangPuUI::BagCB);
  m_oEmpty->setActive(items.empty());
}

void DianDangPuUI::Flush4LieBiao(bool fromStart) {
  showItems(*m_oLieBiaoSV, m_oGID_Dic.values(), fromStart, "不卖", &DianDangPuUI::BagBackCB);
}

void DianDangPuUI::showItems(RowList& list, const Items& items, bool fromStart, const Text& caption,
                             void (DianDangPuUI::*pressed)(BagL_Click&)) {
  BagManage::SortList(items);
  const auto fill = [=, this](BagL_Click& row, const Ptr<GoodsInfoData>& item) {
    const Text name = item->GetN(item->Name);
    const Text count =
        format("{0}/个(x{1})", getSellS(prices::pawned(*item, item->Name)), toInt64(item->num));
    row.SetCB([this, pressed](const Text&, BagL_Click* one) { (this->*pressed)(*one); });
    row.setText(name + (item->lv > 1 ? item->getLV_S() : Text("")), name, name, item,
                player().getName());
    row.m_oNumL->setText(count);
    row.m_oDo->object()->need<Button>().setCaption(caption);
  };
  list.show<BagL_Click>(items, fill, fromStart);
}

double DianDangPuUI::selectedStones() const {
  double stones = 0;
  for (const auto& [key, item] : m_oGID_Dic) stones += prices::pawned(*item, key) * item->num;
  return stones;
}

Text DianDangPuUI::namesOfSelection() const {
  constexpr int kMostNamed = 10;
  // The price ignores the level.
  const auto worth = [](const Ptr<GoodsInfoData>& item) {
    return std::pair(item->lv, prices::pawned(*item, item->Name) * item->num);
  };
  Items dearest = m_oGID_Dic.values();
  dearest.sort([&](const auto& a, const auto& b) { return worth(a) > worth(b); });
  List<Text> names = New;
  for (const Ptr<GoodsInfoData>& item : pageOf(dearest, 1, kMostNamed))
    names.add(item->toED(item->Name, false)->getNameLV(item->lv));
  return join(names, "、") + (dearest.count() > kMostNamed ? "等" : "");
}

void DianDangPuUI::SellAction() {
  int64_t pieces = 0;
  for (const auto& [key, item] : m_oGID_Dic) pieces += toInt64(item->num);
  m_oLS_NumL->setText(getSellS(selectedStones()));
  m_oSell_NumL->setText(toText(pieces));
  m_oSell_Type_NumL->setText(toText(m_oGID_Dic.count()));
  m_oLieBiaoC->object()->setActive(!m_oGID_Dic.empty());
  m_oOK_Sell->object()->need<Button>().setFaded(m_oGID_Dic.empty());
}

void DianDangPuUI::FlushLQ_LS(double stored) { m_oDayLS_L->setText(format("{0:N1}个", stored)); }

void DianDangPuUI::BagCB(BagL_Click& row) {
  const Ptr<GoodsInfoData> item = row.getGID();
  if (isBatch_) return Sell(item->Name, item->num);
  const auto sell = [self = Ref(this), key = item->Name](SWBPOneClickType, WinClickShow* popup) {
    if (self) self->askCount(key, *popup);
  };
  GoodsInfoData::ClickShow(*row.getL(), item,
                           {.kinds = {SWBPOneClickType::出售}, .pressed = sell, .isSell = true});
}

void DianDangPuUI::BagBackCB(BagL_Click& row) {
  m_oGID_Dic.remove(row.getGID()->Name);
  SellAction();
  Flush4LieBiao(false);
}

void DianDangPuUI::askCount(const Text& key, WinClickShow& popup) {
  const double held = player().getGoodsNum(key);
  if (held < 1) return showToast("数量少于一个的物品只能使用批量出售");
  const Ptr<explainsData> e = player().m_dicGoodsNum[key]->toED(key, true);
  ShowCountWin(format("你拥有{0:N1} 个{1}，请选择要出售的数量，每个的售价为{2:N1}灵石", held,
                      e->name, e->Sell_BD_LS),
               toInt(held), [self = Ref(this), key](int count) {
                 if (self) self->Sell(key, count);
               });
  popup.Close();
}

void DianDangPuUI::Sell(const Text& key, double num) {
  const Ptr<GoodsInfoData> item = player().m_dicGoodsNum.get(key);
  if (!item) return;
  m_oGID_Dic.tryAdd(key, portionOf(*item, key, 0));
  m_oGID_Dic[key]->num += num;
  followBag();
}

void DianDangPuUI::followBag() {
  for (const Text& key : m_oGID_Dic.keys()) {
    double& chosen = m_oGID_Dic[key]->num;
    chosen = std::min(chosen, player().getGoodsNum(key));
    if (chosen <= 0) m_oGID_Dic.remove(key);
  }
  Flush(false);
}

void DianDangPuUI::OK_Sell() {
  followBag();
  if (m_oGID_Dic.empty()) return showToast("你还没有选择物品");
  if (m_oGID_Dic.values().find(isOfHighArt)) showToast("出售物品包括了高阶功法或碎片");
  UIManage::GI()->ShowConfirmWin(
      format("{0}：总共将获得{1:N1}个灵石，你确定要出售这么多物品吗？该操作将不可返回。",
             namesOfSelection(), selectedStones()),
      [self = Ref(this)] {
        if (self) self->OK_Sell2();
      });
}

void DianDangPuUI::OK_Sell2() {
  WS_Mi_Sell4BD_LS_C ask;
  for (const auto& [key, item] : m_oGID_Dic) {
    Ptr<WS_Mi_Sell4BD_LS_One> line = New;
    line->name = key;
    line->num = item->num;
    ask.dic.add(key, line);
  }
  request(kMi_Sell4BD_LS, ask, [self = Ref(this)](const auto& reply) {
    showToast(format("你获得了{0:N1}灵石", reply.add_ls));
    showToast("灵石可在拍卖会商会会长处取出");
    if (!self) return;
    self->FlushLQ_LS(reply.now_pm_ls);
    self->m_oGID_Dic.clear();
    self->showSelection(false);
  });
}

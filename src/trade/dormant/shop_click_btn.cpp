#include "trade/dormant/shop_click_btn.h"

#include "core/root/dormant/manage_time.h"
#include "persons/rules/manage_person.h"
#include "trade/dormant/detail_buttons.h"
#include "trade/dormant/goods_row.h"
#include "trade/rules/dormant/manage_market.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/subscriber.h"
#include "ui/manage_color.h"

void ShopClickBtn::onCreate() {
  m_oWorldBtns = object()->parent();
  m_oWorldWin = m_oWorldBtns->parent();
  m_oBtnsPos = m_oWorldBtns->position();
  subscribe(this, NC_Msg::Win_RankTableClose, "关闭市场",
            [this] { m_oWorldBtns->setPosition(m_oBtnsPos); });
  subscribe(this, NC_Msg::onLeftPage, "世界", [this] { enableLabels(false); });
  subscribe(this, NC_Msg::onEnterPage, "世界", [this] { enableLabels(true); });
  subscribe(this, NC_Msg::PersonInfoShow4Table, [this] { updataPlayerInfo(); });
  subscribe(this, NC_Msg::FlushPlayerBag4One, [this] { onWin_RankTableReset(); });
}

void ShopClickBtn::enableLabels(bool on) {
  if (m_oSparL) m_oSparL->enabled = m_oTimeL->enabled = on;
}

void ShopClickBtn::onClick() {
  oShopInfo = ManageWin::GI()->getShopWin();
  oShopInfo->setParent(m_oWorldWin.get(), false);
  m_oSparL = &oShopInfo->find("晶石")->need<Label>();
  m_oTimeL = &oShopInfo->find("timeLabel")->need<Label>();
  updataPlayerInfo();
  enableLabels(true);
  m_oWorldBtns->setPosition({-1500, 0});
  onWin_RankTableReset();
}

void ShopClickBtn::updataPlayerInfo() {
  if (!m_oSparL) return;
  m_oSparL->setText(toText(player().m_uSpar) + "晶石");
  m_oSparL->setColour(ManageColor::getColorByTag("晶石"));
  if (const Ref<ManageTime> clock = ManageTime::GI()) {
    m_oTimeL->setText(clock->getNowTime()->toTimeString());
  }
}

void ShopClickBtn::onWin_RankTableReset() {
  if (!oShopInfo) return;
  List<Ptr<goodsMarketData>> lines = ManageMarket::GI()->getGMD().values();
  lines.sort([](const auto& a, const auto& b) { return a->num > b->num; });
  List<Ptr<UIScrollView4TableData>> rows = New;
  for (const Ptr<goodsMarketData>& line : lines) {
    rows.add(make<UIScrollView4TableData>(line, line->name));
  }
  oShopInfo->find("empty")->setActive(rows.empty());
  resetSV(&oShopInfo->find("排名信息窗口/RankSV")->need<ScrollView>(), rows);
}

void ShopClickBtn::t_UpdateTableLableOne(Object* row, int idx) {
  const auto line = m_listGO_Data[idx].get<Ptr<goodsMarketData>>();
  const goodsEnum kind = showGoodsInRow(*row, line->name);
  row->find("nameL")->need<Label>().setText(line->name + format("({0})", line->num));
  auto& price = row->find("numL")->need<Label>();
  price.setText(line->num > 0 ? toText(line->unitPrice) + "晶石/个" : Text("无人拥有"));
  price.alpha = line->num > 0 ? 1 : 0.65f;
  row->find("详情btn")->need<BtnShowWinBasePopups4Buy>().setGoodsEnum(kind, line->num,
                                                                      line->unitPrice);
}

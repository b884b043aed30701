#include "trade/score_market_ui_ma.h"

#include "data/manage_explains.h"
#include "net/manage_ws4_normal.h"
#include "persons/rules/manage_person.h"
#include "trade/item_text.h"
#include "trade/rules/prices.h"
#include "trade/trade_dialogs.h"
#include "ui/win_click_show.h"
#include "ui/windows.h"

namespace {

const bool kOpensScoreMarket = addScriptOpener(
    "ShowScoreMarketWin", [](const List<Text>&) { ManageWS4Normal::WS_DR_GetShopScore(); });

}  // namespace

ScoreMarketUI_Ma* ShowScoreMarketWin(int score, Object* from) {
  return openWindow<ScoreMarketUI_Ma>({.file = "trade/score_market", .from = from},
                                      [&](ScoreMarketUI_Ma& w) { w.Init(score); });
}

void ScoreMarketUI_Ma::Init(int score) {
  Flush(score);
  List<Ptr<explainsData>> goods = New;
  for (const auto& e : ME::ManageExplains::GI()->getExplainBySellerName("积分商城")) {
    if (e->buyScore > 0 && prices::isOfferedTo(*e, player())) goods.add(e);
  }
  showPage<ScoreMarketOne>(1, goods, [](ScoreMarketOne& cell, const auto& e) { cell.setD(*e); });
}

void ScoreMarketUI_Ma::Flush(int score) {
  m_uScore = score;
  m_oRightTopL->setText("积分：" + toText(score));
}

void ScoreMarketUI_Ma::BuyOne(const Text& s) {
  const int price = ME::ManageExplains::GI()->getExplainByName(s)->buyScore;
  const int affordable = m_uScore / price;
  ShowCountWin(format("购买一个{0}需要{1}积分，你可以用积分兑换{2}个，请选择要兑换的数量。", s,
                      price, affordable),
               affordable, [s](int count) {
                 ManageWS4Normal::WS_FreeBuyGoods4Game({.name = s,
                                                        .action = SWBPOneClickType::购买,
                                                        .shop = MarketTypeE::Rank,
                                                        .count = count});
               });
}

void ScoreMarketOne::setD(const explainsData& e) {
  m_sName = e.name;
  itemText::showTile(*m_oTile, e);
  m_oName->setText(itemText::coloured(e.showColor, e.name) + "\n" + e.buyScore + "积分");
}

void ScoreMarketOne::onClick() {
  const auto buy = [name = m_sName](SWBPOneClickType, WinClickShow* popup) {
    popup->Close();
    if (Ref<ScoreMarketUI_Ma> shop = ScoreMarketUI_Ma::GI()) shop->BuyOne(name);
  };
  const int price = ME::ManageExplains::GI()->getExplainByName(m_sName)->buyScore;
  GoodsInfoData::ClickShow(*m_oName, GoodsInfoData::sample(m_sName),
                           {.kinds = {SWBPOneClickType::购买},
                            .isRefused = object()->above<ScoreMarketUI_Ma>()->m_uScore < price,
                            .pressed = buy});
}

#include "trade/market_win.h"

#include "core/root/manage.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "net/protocol/base_records.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_manage.h"
#include "trade/item_text.h"
#include "trade/rules/prices.h"
#include "ui/live_text.h"
#include "ui/windows.h"

MarketWin* ShowMarket(const Text& seller, MarketTypeE kind, const MarketOptions& options) {
  const Ref<MarketWin> open = MarketWin::GI();
  if (open && options.stock && open->seller() == seller) {
    open->randDicD = options.stock;
    open->FlushSellInfo();
    return open.get();
  }
  return openWindow<MarketWin>({.file = "trade/market"},
                               [&](MarketWin& w) { w.setName(seller, kind, options); });
}

void MarketWin::setName(const Text& s, MarketTypeE e, const MarketOptions& options) {
  seller_ = s;
  m_oNameL->setText(s);
  m_TypeE = e;
  randDicD = options.stock;
  m_sRandType = options.randType;
  xy_rate = options.xy_rate;
  refetch_ = options.refetch;
  m_oBuyC->setCB([this] { showSide(false); });
  m_oSellC->setCB([this] { showSide(true); });
  m_oBuyC->object()->setActive(!isGiving());
  if (isGiving()) {
    m_oSellC->object()->need<Button>().setCaption("背包");
    m_oSellC->object()->setPosition(m_oBuyC->object()->position());
  }
  showSide(isGiving());
  if (ManagePerson::GI()->m_oPlayerPD) Flush();
}

void MarketWin::showSide(bool isBag) {
  showsBag_ = isBag;
  m_oLeftSV->object()->setActive(isBag);
  m_oRightSV->object()->setActive(!isBag);
  m_oSellC->object()->need<Button>().setChosen(isBag);
  m_oBuyC->object()->need<Button>().setChosen(!isBag);
  m_oEmpty->setActive((isBag ? m_oLeftSV : m_oRightSV)->rows().empty());
}

void MarketWin::Flush() {
  FlushMoneyL();
  FlushSellInfo();
  FlushBagInfo();
}

void MarketWin::FlushMoneyL() {
  showLive(m_oMoneyL, [kind = m_TypeE]() -> Text {
    switch (kind) {
      case MarketTypeE::LingShi: return format("灵石:{0:N1}", player().getLS_Num());
      case MarketTypeE::XianYu:
        return "仙玉:" + toText(Manage::m_oF_BaseC ? Manage::m_oF_BaseC->xy : 0);
      case MarketTypeE::GiveGongFa:
      case MarketTypeE::GiveZhuangBei: return "赠送功法";
      default: return "金钱:" + toText(toInt64(player().m_uTongQian)) + "铜钱";
    }
  });
}

void MarketWin::FlushRandC(const Text& n, const Ptr<explainsData>& d) {
  if (!randDicD) return;
  randDicD.set(n, d);
  FlushSellInfo();
}

void MarketWin::FlushSellInfo() {
  if (isGiving()) return;
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  const auto stockOf = [this](const explainsData& e) { return m_sRandType ? e.r_num.get(0) : -1; };
  List<Ptr<explainsData>> offers = New;
  const auto goods = randDicD ? randDicD.values() : catalogue.getExplainBySellerName(seller_);
  for (const Ptr<explainsData>& e : goods) {
    if (!e->isDieJia && ManageSave::GI()->IsGetGoods(e->name)) continue;
    if (!Manage::isStory() && !randDicD && !prices::isOfferedTo(*e, player())) continue;
    if (stockOf(*e) == 0 && !e->name.has("无字天书")) continue;
    offers.add(e);
  }
  m_oRightSV->show<MarketOneClick>(offers, [=, this, &catalogue](auto& row, const auto& e) {
    const double price = prices::asked(*e, m_TypeE, xy_rate);
    if (e->type == "碎片") {
      const auto art = catalogue.getExplainByName(e->name.replace("碎片", ""));
      if (art) e->showColor = art->showColor;
    }
    row.setD(*this, *e, price, stockOf(*e));
  });
  showSide(showsBag_);
}

void MarketWin::FlushBagInfo() {
  List<Ptr<GoodsInfoData>> shown = New;
  for (const Ptr<GoodsInfoData>& one : BagManage::sorted(*ManagePerson::GI()->m_oPlayerPD)) {
    const auto e = one->toED(one->Name, false);
    if (!e) continue;
    if (m_TypeE == MarketTypeE::GiveGongFa && !explainsData::isArt(e->type, true)) continue;
    if (m_TypeE == MarketTypeE::GiveZhuangBei && !explainsData::isEquipment(e->type)) continue;
    shown.add(one);
  }
  m_oLeftSV->show<MarketOneClick>(shown, [this](MarketOneClick& row, const auto& one) {
    const auto e = one->toED(one->Name, false);
    const double price = prices::paid(e, one->lv, m_TypeE, ManageSave::getSDE());
    row.setD(*this, *e, price, toInt(one->num), one);
  });
  showSide(showsBag_);
}

#include "trade/auction/pm_sell_ui_ma.h"

#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "persons/rules/manage_person.h"
#include "trade/auction/pm_ma.h"
#include "trade/bag_manage.h"
#include "trade/rules/auction_rules.h"
#include "ui/live_text.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kSoldType = "PM_SellUI_Ma_Type";

void explainTradeMode(BtnC& button, const Text& title, const Text& text) {
  button.setCB([&button, title, text] {
    UIManage::GI()->ShowExplainAt(button.object()->needBelow<Label>(), title, text,
                                  {.type = "说明"});
  });
}

Text saleQuestion(const WS_FreePM_SellC& ask) {
  Text question = "";
  if (const Ptr<GoodsInfoData> item = player().m_dicGoodsNum.get(ask.n)) {
    const Text name = item->toED(ask.n, false)->getNameLV(item->lv);
    question = format("{0}个{1}，总起拍价{2}灵石。", ask.num, name, ask.ls);
  }
  question += "你确定要出售这件物品么？";
  if (ask.is_js) {
    question += "即时交易将收取12%起拍价的手续费。";
  } else if (ask.isYKJ) {
    question +=
        "快速交易将收取12%起拍价的手续费。"
        "另外只可交易宗门任务所需物品，在周末10点~22点开启，交易时长为30分钟。";
  } else {
    question += "将收取5%起拍价的手续费。";
  }
  if (ask.own_msg) question += "并且留言将会额外收取2个灵石。";
  return question;
}

}  // namespace

void ShowPM_Sell() {
  if (PM_SellUI_Ma::GI()) return;
  openWindow<PM_SellUI_Ma>({.file = "trade/auction/sell"}, [](PM_SellUI_Ma& w) { w.Init(); });
}

void PM_Sell_GID::setD(const Ptr<GoodsInfoData>& _gid) {
  g = _gid;
  const Ptr<explainsData> e = g->toED(g->Name, false);
  Text caption = e->getNameLV(g->lv);
  if (g->num > 0) caption += format("\nx{0}", toInt64(g->num));
  if (g->bd_num >= 1) caption += format("({0})", toInt64(g->bd_num));
  m_oL->setText(inItemColour(*e, caption));
  m_oTypeL->setText(g->getSubTZ());
  m_oSp->object()->setActive(player().isUseEquip(g->Name));
}

void PM_Sell_GID::onClick() {
  if (g->bd_num >= 1) showToast(format("该物品有{0}个为绑定物品且无法出售", toInt64(g->bd_num)));
  object()->above<PM_SellUI_Ma>()->SelGID(g->Name);
}

List<Ptr<GoodsInfoData>> PM_SellUI_Ma::getGID(const Text& type,
                                              const Dic<Text, Ptr<GoodsInfoData>>& dic,
                                              bool isAdd) {
  List<Ptr<GoodsInfoData>> items = New;
  for (const auto& [key, item] : dic) {
    const Ptr<explainsData> e = item->toED(key, false);
    if (!e || auctionRules::tabOf(*e) != type) continue;
    if (isAdd && item->gi_id) ME::ManageExplains::GI()->addExp4LianQi(item);
    item->Name = key;
    items.add(item);
  }
  BagManage::SortList(items);
  return items;
}

List<Ptr<GoodsInfoData>> PM_SellUI_Ma::getGID(const Text& type) {
  return getGID(type, player().m_dicGoodsNum, false);
}

void PM_SellUI_Ma::Init() {
  sellButton->setCB([this] { StartSell(); });
  m_oLiuYanC->setCB([this] { ShowLY(true); });
  m_oLY_Back->setCB([this] { LY_Back(); });
  m_oLiuYanInput->changed.add([this] { FlushLY(); });
  explainTradeMode(*m_oSpeedSellL, "快速交易",
                   "快速交易一个物品的竞拍时间为30分钟，仅在周末10点~22点开放，"
                   "并且物品仅限于宗门任务所需的常用物品。");
  explainTradeMode(*m_oJiShiSellL, "即时交易",
                   "该模式此物品会进入24小时竞拍期，竞拍期过后如无人竞拍，"
                   "将会进入持续3天的即时交易阶段，在此期间出价后即可获得该物品。");
  for (const Ref<BuySellTypeC>& tab : listBtn) tab->Sel = [this](const Text& s) { Sel(s); };
  ShowLY(false);
  FlushLY();
  type = MS::ManageSetting::GI().GetString(kSoldType);
  if (!type) type = auctionRules::kTabs[0];
  flush();
}

void PM_SellUI_Ma::flush() {
  for (const Ref<BuySellTypeC>& tab : listBtn) {
    tab->init(getGID(tab->getN()).count());
    tab->object()->need<Button>().setChosen(tab->getN() == type);
  }
  m_oTypeLabel->setText(type);
  showLive(m_oLS_N, &stonesCaption);
  G_Fun::RemoveListGo(listP);
  for (const Ptr<GoodsInfoData>& item : getGID(type)) {
    G_Fun::addRow(listP, m_oOne, m_oCells, {{-210, 0}, 95, 3, 210}).need<PM_Sell_GID>().setD(item);
  }
  m_oEmpty->setActive(listP.empty());
  m_oSV->updateBounds();
}

void PM_SellUI_Ma::Sel(const Text& s) {
  MS::ManageSetting::GI().SetString(kSoldType, s);
  type = s;
  flush();
  m_oSV->resetPosition();
}

void PM_SellUI_Ma::SelGID(const Text& s) {
  const Ptr<GoodsInfoData> item = player().m_dicGoodsNum.get(s);
  if (!item) return flush();
  m_sGID_N = item->Name = s;
  m_oNone->object()->setActive(false);
  m_oOneGid->object()->setActive(true);
  m_oOneGid->setGID(item);
  m_oNaiJiu->setText(item->NaiJiu != 0 ? toText(item->NaiJiu) + "耐久度" : Text(""));
}

void PM_SellUI_Ma::ShowLY(bool b) {
  m_oLY_P->setActive(b);
  m_oSellP->setActive(!b);
}

void PM_SellUI_Ma::FlushLY() {
  m_oLiuYanL->setText(
      format("留言:{0}/{1}", m_oLiuYanInput->value().length(), auctionRules::kLongestMessage));
}

void PM_SellUI_Ma::LY_Back() {
  if (!m_oLiuYanInput->value()) return ShowLY(false);
  const auto keep = [self = Ref(this)] {
    if (self) self->ShowLY(false);
  };
  ConfirmOptions options;
  options.cancel = [self = Ref(this)] {
    if (!self) return;
    self->m_oLiuYanInput->setValue("");
    self->FlushLY();
    self->ShowLY(false);
  };
  UIManage::GI()->ShowConfirmWin(
      "你确定要留言吗？出售的时候将额外花费2个灵石，"
      "并且不得发布不良信息，一经发现将永久禁言该设备。",
      keep, options);
}

void PM_SellUI_Ma::StartSell() {
  if (!m_oInput->value()) return showToast("请输入起拍价格。");
  if (!m_oNumInput->value()) return showToast("请输入出售个数。");
  WS_FreePM_SellC ask;
  ask.isYKJ = m_oYiKouJia->value;
  ask.is_js = m_oJiShiSell->value;
  if (const Text why = ask.objectionToModes()) return showToast(why);
  const auto price = auctionRules::parseAmount(m_oInput->value());
  const auto count = auctionRules::parseAmount(m_oNumInput->value());
  if (!price || !count) return showToast("输入错误。");
  ask.n = m_sGID_N;
  ask.ls = *price;
  ask.num = *count;
  ask.own_msg = m_oLiuYanInput->value();
  UIManage::GI()->ShowConfirmWin(saleQuestion(ask), [ask] { PM_Ma::WS_FreePM_Sell(ask); });
}

#include "trade/auction/pm_ui_buy_ma.h"

#include <algorithm>

#include "core/kv.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_setting.h"
#include "trade/auction/pm_ma.h"
#include "trade/rules/auction_rules.h"
#include "ui/label_parts.h"
#include "ui/live_text.h"
#include "ui/windows.h"

namespace {

constexpr const char* kSearchedName = "GoodsNameInputEnd";

}  // namespace

void ShowJingPai(const WS_FreePM_BaseTypeRC& rc) {
  if (PM_UI_BuyMa::GI()) return;
  openWindow<PM_UI_BuyMa>({.file = "trade/auction/browse"}, [&](PM_UI_BuyMa& w) { w.Init(rc); });
}

void PM_BuyTypeC::onClick() {
  if (nq->GetNum() == 0) return showToast("此类物品没有竞拍。");
  PM_Ma::PM_GID_Type(Type(), object()->above<PM_UI_BuyMa>()->getFindD());
}

void PM_UI_BuyMa::Init(const WS_FreePM_BaseTypeRC& rc) {
  m_oGoodsName->setValue(MS::ManageSetting::GI().GetString(kSearchedName, true));
  m_oPM_FindD.Init();
  m_oPM_Ui_FindOne1->init(1, m_oPM_FindD, {});
  m_oPrevious->setCB([this] { NextPage(false); });
  m_oNext->setCB([this] { NextPage(true); });
  m_oCustomize->setCB([this] { Customize(); });
  m_oCustomizeCheck->setCB([this] { CustomizeBack_Check(); });
  m_oGoodsName->submitted.add([this] { GoodsNameInputEnd2(true); });
  m_MinL->changed.add([this] { filterChanged(); });
  m_MaxL->changed.add([this] { filterChanged(); });
  m_oCheck->changed.add([this] { filterChanged(); });
  ShowCustomize(false);
  showLive(m_oLS_Num, &stonesCaption);
  FlushBase(rc, false);
  if (KV::GI().isTmpTest) Customize();
  else PM_Ma::PM_GID_Type(PM_Ma::lastType(), nullptr);
}

void PM_UI_BuyMa::FlushBase(const WS_FreePM_BaseTypeRC& rc, bool isFlush4FindD) {
  constexpr int kMostOnBadge = 99;
  Dic<Text, int> BaseDic = New;
  for (const auto& [type, count] : rc.dic) {
    int& sum = BaseDic.need(ME::ManageExplains::GI()->getParentType(type));
    sum = std::min(sum + std::clamp(count->n, 0, kMostOnBadge), kMostOnBadge);
  }
  for (const Ref<PM_BuyTypeC>& tab : tabs) tab->nq->SetNum(BaseDic.get(tab->Type()));
  if (!isFlush4FindD) return;
  for (const auto& [type, count] : BaseDic) {
    if (count > 0) return PM_Ma::PM_GID_Type(type, m_oFindD);
  }
}

void PM_UI_BuyMa::PM_GID_Type(const Text& type) {
  for (const Ref<PM_BuyTypeC>& tab : tabs) markTab(*tab->object(), tab->Type() == type);
  m_oFanYeGo->setActive(false);
  m_oMoneyGo->setActive(false);
}

void PM_UI_BuyMa::PM_GID_Type(const WS_FreePM_GID_TypeRC& rc) {
  bIsInit = true;
  min = max = 0;
  m_MinL->setValue("");
  m_MaxL->setValue("");
  showList(rc.list, 1);
}

void PM_UI_BuyMa::WS_FreePM_GID_Name(const WS_FreePM_GID_NameRC& rc) {
  bIsInit = false;
  showList(rc.list, std::max(rc.page, 1));
}

void PM_UI_BuyMa::showList(const List<Ptr<PaiMaiMsgC>>& list, int page) {
  lots_ = New;
  for (const Ptr<PaiMaiMsgC>& lot : list) {
    if (auctionRules::describe(lot)) lots_.add(lot);
  }
  lots_.sort([](const Ptr<PaiMaiMsgC>& a, const Ptr<PaiMaiMsgC>& b) {
    return a->pm_c->max_m > b->pm_c->max_m;
  });
  ShowCustomize(false);
  m_oXiaoGuoL->setText(bIsInit ? "效果" : "时长");
  m_oFanYeGo->setActive(!bIsInit || lots_.count() > auctionRules::kLotsPerPage);
  m_oMoneyGo->setActive(!bIsInit);
  m_oNoHaveL->object()->setActive(lots_.empty());
  card->object()->setActive(!lots_.empty());
  showPage(page);
}

void PM_UI_BuyMa::showPage(int page) {
  nowPage = page;
  m_oPageNum->setText(toText(page));
  m_oPrevious->object()->need<Button>().setFaded(page <= 1);
  m_oNext->object()->need<Button>().setFaded(bIsInit && page >= lastPage());
  const auto shown = bIsInit ? pageOf(lots_, page, auctionRules::kLotsPerPage) : lots_;
  if (!shown.empty() && (!bIsInit || page == 1)) card->setGID(shown.first()->pm_c->gid);
  const auto fill = [this, isSame = bIsInit](PM_BuyOne& row, const Ptr<PaiMaiMsgC>& lot) {
    row.Init(lot, isSame);
    row.pressed = [this, lot] { card->setGID(lot->pm_c->gid); };
    row.m_oSame->setCB([this, lot] { ClickName4WS(auctionRules::describe(lot)->name); });
    row.m_oDetail->setCB([this, lot] { PM_Ma::WS_FreePM_GID_BuyOneRC(lot->pm_id, object()); });
  };
  m_oSV->show<PM_BuyOne>(shown, fill, true);
}

void PM_UI_BuyMa::NextPage(bool isAft) {
  if (!isAft && nowPage == 1) return showToast("你已经到达第一页。");
  const int page = toInt(double(nowPage) + (isAft ? 1 : -1));
  if (!bIsInit) return askForNamePage(page);
  if (page > lastPage()) return showToast("这已经是最后一页。");
  showPage(page);
}

int PM_UI_BuyMa::lastPage() const { return (lots_.count() - 1) / auctionRules::kLotsPerPage + 1; }

void PM_UI_BuyMa::ClickName4WS(const Text& n) {
  m_oNowN = n;
  askForNamePage(1);
}

void PM_UI_BuyMa::askForNamePage(int page) {
  WS_FreePM_GID_NameC ask;
  ask.n = m_oNowN;
  ask.page = page;
  ask.min = min;
  ask.max = max;
  ask.isTZ = m_oCheck->value;
  ask.is_js = m_oJS_Check->value;
  PM_Ma::FreePM_GID_Type(ask);
}

// What is empty or no number sets no bound.
void PM_UI_BuyMa::filterChanged() {
  if (bIsInit || !m_oGoodListP->active()) return;
  min = auctionRules::parseAmount(m_MinL->value()).value_or(0);
  max = auctionRules::parseAmount(m_MaxL->value()).value_or(0);
  askForNamePage(1);
}

void PM_UI_BuyMa::Customize() {
  ShowCustomize(true);
  PM_GID_Type(Text(""));
}

void PM_UI_BuyMa::ShowCustomize(bool b) {
  markTab(*m_oCustomize->object(), b);
  m_oCustomizeP->setActive(b);
  m_oGoodListP->setActive(!b);
}

void PM_UI_BuyMa::ChooseFind1(const Text& type) {
  m_oPM_Ui_FindOne2->object()->setActive(m_oPM_Ui_FindOne2->init(2, m_oPM_FindD, type));
}

void PM_UI_BuyMa::ShowGoodNameInput(bool b) {
  m_oGoodsName->object()->setActive(b);
  if (b) GoodsNameInputEnd2(false);
}

void PM_UI_BuyMa::GoodsNameInputEnd2(bool isInput) {
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getExplainByName(m_oGoodsName->value());
  if (!e) {
    if (isInput) showToast("无此物品");
    return m_oGoodsName->setValue("");
  }
  MS::ManageSetting::GI().SetString4User(kSearchedName, e->name);
  m_oPM_Ui_FindOne1->SetV(e->name);
}

void PM_UI_BuyMa::CustomizeBack_Check() {
  if (m_oGoodsName->object()->active()) {
    GoodsNameInputEnd2(true);  // also without Enter
    if (m_oGoodsName->value().empty()) return;
  }
  WS_PM_FindOne4SaveD choices;
  m_oPM_Ui_FindOne1->AddToSaveD(choices);
  if (m_oPM_Ui_FindOne2->object()->active()) m_oPM_Ui_FindOne2->AddToSaveD(choices);
  choices.is_js = m_oJS_Check->value;
  PM_Ma::WS_FreePM_BaseType4Flush(PM_FindD::toFindD(choices));
}

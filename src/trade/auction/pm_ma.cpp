#include "trade/auction/pm_ma.h"

#include "core/toast.h"
#include "data/manage_setting.h"
#include "net/request.h"
#include "trade/auction/pm_guan_zhu_ma.h"
#include "trade/auction/pm_sell_ui_ma.h"
#include "trade/auction/pm_ui_buy_ma.h"
#include "trade/auction/pm_ui_detail_ma.h"
#include "trade/rules/auction_rules.h"

namespace PM_Ma {
namespace {

constexpr const char* kBrowsedType = "PM_UI_BuyMa_Type";
constexpr const char* kNowWatched = "你已经关注该竞拍";

}  // namespace

void JingPai() {
  // Without a search the request has no body.
  constexpr Message<NoBody, WS_FreePM_BaseTypeRC> kCountAll{.id = WS_Enum::WS_FreePM_BaseType,
                                                            .isListed = false};
  request(kCountAll, [](const WS_FreePM_BaseTypeRC& reply) { ShowJingPai(reply); });
}

void Sell() { ShowPM_Sell(); }

void GuanZhuWin() {
  request(kFreePM_GuanZhuList, {},
          [](const WS_FreePM_GuanZhuListRC& reply) { ShowPM_GuanZhu(reply); });
}

void WS_FreePM_BaseType4Flush(const Ptr<WS_FreePM_GID_Type4Find>& findD) {
  WS_FreePM_GID_TypeC ask;
  ask.findD = findD;
  request(kFreePM_BaseType, ask, [findD](const WS_FreePM_BaseTypeRC& reply) {
    if (!PM_UI_BuyMa::GI()) return;
    if (reply.dic.empty()) return showToast("没有查询到该类物品");
    PM_UI_BuyMa::GI()->setFindD(findD);
    PM_UI_BuyMa::GI()->FlushBase(reply, true);
  });
}

void PM_GID_Type(const Text& type, const Ptr<WS_FreePM_GID_Type4Find>& findD) {
  if (type) MS::ManageSetting::GI().SetString(kBrowsedType, type);
  if (PM_UI_BuyMa::GI()) PM_UI_BuyMa::GI()->PM_GID_Type(type);
  if (findD) findD->type = type;
  WS_FreePM_GID_TypeC ask;
  ask.type = type;
  ask.findD = findD;
  request(kFreePM_GID_Type, ask, [](const WS_FreePM_GID_TypeRC& reply) {
    if (PM_UI_BuyMa::GI()) PM_UI_BuyMa::GI()->PM_GID_Type(reply);
  });
}

Text lastType() {
  const Text type = MS::ManageSetting::GI().GetString(kBrowsedType);
  return type ? type : Text(auctionRules::kTabs[0]);
}

void FreePM_GID_Type(const WS_FreePM_GID_NameC& ask) {
  request(kFreePM_GID_Name, ask, [](const WS_FreePM_GID_NameRC& reply) {
    if (PM_UI_BuyMa::GI()) PM_UI_BuyMa::GI()->WS_FreePM_GID_Name(reply);
  });
}

void WS_FreePM_GID_BuyOneRC(int pm_id, Object* from) {
  WS_FreePM_GID_BuyOneC ask;
  ask.pm_id = pm_id;
  const auto show = [from = Ref<Object>(from)](const ::WS_FreePM_GID_BuyOneRC& reply) {
    if (!auctionRules::describe(reply.msgC)) return showToast("无此物品");
    if (PM_UI_Detail_Ma::GI()) PM_UI_Detail_Ma::GI()->FlushUI(reply);
    else ShowPM_Detail(reply, from.get());
  };
  request(kFreePM_GID_BuyOne, ask, show, {.owner = PM_UI_Detail_Ma::GI()});
}

void refreshIfShown(int pm_id) {
  const Ref<PM_UI_Detail_Ma> detail = PM_UI_Detail_Ma::GI();
  if (detail && detail->getPM_ID() == pm_id) WS_FreePM_GID_BuyOneRC(pm_id);
}

void WS_FreePM_JingPai(int pm_id, int m) {
  WS_FreePM_JingPaiC ask;
  ask.pm_id = pm_id;
  ask.m = m;
  request(kFreePM_JingPai, ask, [](const WS_FreePM_JingPaiRC& reply) {
    refreshIfShown(reply.pm_id);
    showToast(kNowWatched);
  });
}

void WS_FreePM_Sell(const WS_FreePM_SellC& ask) {
  request(kFreePM_Sell, ask, [] {
    if (PM_SellUI_Ma::GI()) PM_SellUI_Ma::GI()->flush();
    showToast(kNowWatched);
  });
}

void WS_FreePM_GuanZhu(int pm_id, bool isGZ) {
  WS_FreePM_GuanZhuC ask;
  ask.pm_id = pm_id;
  ask.isGZ = isGZ;
  request(kFreePM_GuanZhu, ask, [](const WS_FreePM_GuanZhuRC& reply) {
    if (!PM_UI_Detail_Ma::GI()) return;
    showToast(reply.isGZ ? "关注成功" : "取消成功");
    PM_UI_Detail_Ma::GI()->SetGZ(reply.isGZ);
  });
}

}  // namespace PM_Ma

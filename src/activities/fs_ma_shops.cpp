// The shops whose goods or rate the server decides, and the stone store.
#include "activities/fs_ma.h"
#include "net/protocol/goods_messages.h"
#include "net/request.h"
#include "trade/jing_ji_win.h"
#include "trade/market_win.h"

namespace {

void openDailyStock(const Text& type) {
  WS_FreeFS_GetRandShopC ask;
  ask.type = type;
  const auto show = [](const WS_FreeFS_GetRandShopRC& reply) {
    const bool isJade = reply.type == "灵玉";
    ShowMarket(isJade ? "三界商人-限量" : "三界商人-碎片",
               isJade ? MarketTypeE::XianYu : MarketTypeE::LingShi,
               {.stock = reply.dic,
                .randType = isJade ? "灵玉" : "碎片",
                .refetch = isJade ? &FS_Ma::BuyTongBao : &FS_Ma::BuySuiPian});
  };
  request(kFreeFS_GetRandShop, ask, show, {.owner = MarketWin::GI()});
}

}  // namespace

void FS_Ma::BuySuiPian() { openDailyStock(""); }

void FS_Ma::BuyTongBao() { openDailyStock("灵玉"); }

void FS_Ma::BuyEquip() {
  const auto show = [](const WS_FreeFS_GetEquipShopRC& reply) {
    ShowMarket("装备商城", MarketTypeE::XianYu,
               {.stock = reply.dic, .randType = "装备商城", .refetch = &FS_Ma::BuyEquip});
  };
  request(kFreeFS_GetEquipShop, show, {.owner = MarketWin::GI()});
}

void FS_Ma::WS_EC_GetXY_Rate() {
  request(kEC_GetXY_Rate, [](const auto& reply) {
    ShowMarket("神秘商人", MarketTypeE::XianYu, {.xy_rate = reply.xy_rate});
  });
}

void FS_Ma::WS_EC_GetInfo() {
  const auto show = [](const WS_EC_GetInfoRC& reply) {
    if (Ref<JingJiWin> store = JingJiWin::GI()) store->Flush(reply);
    else showJingJiWin(reply);
  };
  request(kEC_GetInfo, show, {.owner = JingJiWin::GI()});
}

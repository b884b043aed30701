// The requests about goods, and what their replies do.
#include "activities/other_world/yi_jie_choose_ma.h"
#include "community/day_rank_ui_ma.h"
#include "core/root/manage.h"
#include "data/manage_explains.h"
#include "interact/character_manage.h"
#include "net/manage_ws4_normal.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/ranking_messages.h"
#include "net/protocol/room_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "progression/battle_state_menu.h"
#include "progression/battle_state_menu_wg.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "trade/score_market_ui_ma.h"
#include "trade/sxg_ma.h"
#include "ui/ui_manage.h"

namespace {

void afterUse(const WS_FreeUseGoodsRC& reply) {
  if (!reply.isSuc) return showToast(reply.tag ? reply.tag : "操作失败，请检测网络是否连接。");
  if (!reply.n || !ManagePerson::GI()->m_oPlayerPD) return;
  if (reply.n == "改名卡") {
    showToast("改名成功。");
    if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveCharacterWin();
    UIManage::GI()->ShowConfirmWin("改名后需重进游戏，点击确定后将重进游戏。", Manage::LoginAgain);
    return;
  }
  BagL_Click::Click(reply._type, reply.n, reply.tag, reply.num, reply.c_tag);
}

void afterGift(const explainsData& gift, const Text& receiver) {
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  if (!catalogue.isSubType("修炼", gift.type)) return;
  showToast(gift.type == "碎片" ? gift.name + "经验增加了" : receiver + "学会了" + gift.name);
  Ref<BattleStateMenuWG> selector = BattleStateMenuWG::GI();
  const Ptr<explainsData> art = catalogue.getExplainByName(gift.getPM_Name());
  if (!selector || !art) return;
  selector->SelClick(art->type);
  selector->FlushSetWG();
}

void afterTrade(const WS_FreeBuyGoods4GameRC& reply) {
  ItemRow::hasTraded();
  if (!reply.isSuc) return showToast(reply.tag);
  if (!ManagePerson::GI()->m_oPlayerPD) return;
  if (Ref<BattleStateMenu> panel = BattleStateMenu::GI()) panel->Flush();
  const auto e = reply.name ? ME::ManageExplains::GI()->getExplainByName(reply.name) : nullptr;
  if (!e) return;  // a crafted piece, which is named by its id
  if (reply.m_oType == MarketTypeE::Rank) {
    if (ScoreMarketUI_Ma::GI()) ManageWS4Normal::WS_DR_GetShopScore();
    showToast(itemText::coloured(e->showColor, format("你获得了{0}个{1}", reply.num, reply.name)));
  }
  if (reply.e == SWBPOneClickType::赠送) afterGift(*e, reply.tagN);
}

}  // namespace

void ManageWS4Normal::WS_FreeUseGoods(const Text& s, SWBPOneClickType _type, const Text& TagName,
                                      int num) {
  WS_FreeUseGoodsC ask;
  ask.n = s;
  ask._type = _type;
  ask.tag = TagName;
  ask.num = num;
  request(kFreeUseGoods, ask, afterUse);
}

void ManageWS4Normal::WS_FreeDuiHuanED(const Text& f_n, const Text& t_n, int num) {
  WS_FreeDuiHuanED_C ask;
  ask.f_n = f_n;
  ask.to_n = t_n;
  ask.num = num;
  request(kFreeDuiHuanED, ask, [] {
    showToast("兑换成功");
    BagL_Click::refreshAll();
  });
}

void ManageWS4Normal::WS_FreeBuyGoods4Game(const Trade& trade) {
  WS_FreeBuyGoods4GameC ask;
  ask.name = trade.name;
  ask.e = trade.action;
  ask.tagN = trade.counterpart;
  ask.lv = trade.lv;
  ask.m_oType = trade.shop;
  ask.isRandType = trade.randType;
  ask.num = trade.count;
  request(kFreeBuyGoods4Game, ask, afterTrade);
}

void ManageWS4Normal::WS_FreeHuiShou(const Text& s) {
  WS_FreeHuiShouC ask;
  ask.n = s;
  request(kFreeHuiShou, ask, nullptr);
}

void ManageWS4Normal::WS_DR_GetShopScore() {
  const auto show = [](const WS_DR_GetShopScoreRC& reply) {
    if (Ref<ScoreMarketUI_Ma> shop = ScoreMarketUI_Ma::GI()) return shop->Flush(reply.score);
    const Ref<DayRankUI_Ma> ranking = DayRankUI_Ma::GI();
    ShowScoreMarketWin(reply.score, ranking ? ranking->object() : nullptr);
  };
  request(kDR_GetShopScore, show, {.owner = ScoreMarketUI_Ma::GI()});
}

void ManageWS4Normal::WS_Mi_Buy4SXG(bool isPre, const Text& n, int num, bool isSP) {
  WS_Mi_Buy4SXG_C ask;
  ask.isPre = isPre;
  ask.n = n;
  ask.num = num;
  ask.isSP = isSP;
  request(kMi_Buy4SXG, ask, [](const auto& reply) { SXG_Ma::GI().Show(reply); });
}

void ManageWS4Normal::WS_MI_GetChangKu() {
  const auto show = [](const Ptr<WS_MI_GetChangKuRC>& reply) {
    const Ref<YiJieChooseMa> open = YiJieChooseMa::GI();
    if (open && open->isCK) open->FlushCK(reply, false);
    else ShowChangKu(reply);
  };
  request(kMI_GetChangKu, show, {.owner = YiJieChooseMa::GI()});
}

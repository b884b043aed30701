// A row of a shop, and the trade that it makes.
#include <algorithm>
#include <limits>

#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_wu_gong.h"
#include "engine/touch.h"
#include "net/protocol/gift_messages.h"
#include "net/protocol/goods_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_l_click.h"
#include "trade/item_text.h"
#include "trade/market_win.h"
#include "trade/rules/buy_info_manage.h"
#include "trade/rules/item_use.h"
#include "trade/trade_dialogs.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"

using Kind = SWBPOneClickType;

namespace {

Text currency(MarketTypeE e) {
  return e == MarketTypeE::XianYu ? "仙玉" : e == MarketTypeE::LingShi ? "灵石" : "铜钱";
}

// What the player can pay with. His jade is the account's, which the story needn't know.
double purse(MarketTypeE e) {
  if (e == MarketTypeE::XianYu) {
    return Manage::m_oF_BaseC ? Manage::m_oF_BaseC->xy : std::numeric_limits<double>::infinity();
  }
  return e == MarketTypeE::Normal ? player().m_uTongQian : player().getLS_Num();
}

void receiveBought(const Text& name, int count, const Text& message) {
  player().addGoods4Bag(name, count);
  ManageSave::GI()->AddGetGoods(name);
  showToast(message);
  Manage::playerMusic("收获");
  if (Ref<MarketWin> shop = MarketWin::GI()) shop->Flush();
  BagL_Click::refreshAll();
}

// One piece of the story's jade shop. It arrives by a push.
void BuyItem4AppStore(const explainsData& e) {
  WS_Buy4AppStoreC ask;
  ask.n = e.name;
  request(kBuy4AppStore, ask, [name = e.name, isProp = e.type == "道具"](const auto& reply) {
    if (isProp) BuyInfoManage::FixBI(name, 1);  // or the next load would drop it
    showToast("购买成功，请在背包中使用。");
    if (Manage::m_oF_BaseC) Manage::m_oF_BaseC->xy = reply.xy;
    if (Ref<MarketWin> shop = MarketWin::GI()) shop->Flush();
  });
}

// Goods without a price are the server's to give.
void buyUnpriced(const Text& name, int count) {
  WS_BuyOneC ask;
  ask.name = name;
  ask.num = count;
  request(kBuyOne, ask, [](const auto& reply) {
    if (!reply.isSuc) return showToast("购买失败。");
    receiveBought(reply.name, reply.num, format("你获得了{0}x{1}。", reply.name, reply.num));
  });
}

}  // namespace

void MarketOneClick::setD(const MarketWin& shop, const explainsData& e, double price, int num,
                          const Ptr<GoodsInfoData>& gid) {
  name = e.name;
  money = price;
  m_oHaveNum = num;
  isBuy = !gid;
  m_sSellName = shop.seller();
  m_TypeE = shop.m_TypeE;
  lv = gid ? gid->lv : 1;
  m_oGID = gid;
  isRandType = isBuy ? shop.m_sRandType : Text();
  const bool refined = gid && gid->gi_id;
  Text count = num == -1 ? Text("") : "x" + toText(num);
  if (refined) count = gid->TZ_N ? "(" + gid->getSubTZ() + ")" : Text("");
  const auto entry = describe();
  m_oName->setText(
      itemText::coloured(e.showColor, name + (lv < 2 ? Text("") : "+" + toText(lv - 1))));
  m_oNumL->setText(count);
  const bool isTraded = getKinds().has(Kind::购买) || getKinds().has(Kind::出售);
  m_oPriceL->setText(isTraded ? itemText::price(money) + currency(m_TypeE) : Text(""));
  m_oPriceL->setColour(isTooDear() ? palette::cinnabar : palette::gold);
  if (entry) showItem(*entry, !isBuy && player().isUseEquip(key()));
  offerFirst(getKinds());
  const bool isUnwanted = !isBuy && price <= 0 && !shop.isGiving() && !Manage::isStory();
  m_oDo->object()->need<Button>().setFaded(isTooDear() || (isBuy && num == 0) || isUnwanted);
}

bool MarketOneClick::isTooDear(int count) const { return isBuy && purse(m_TypeE) < money * count; }

Ptr<explainsData> MarketOneClick::describe() const {
  return m_oGID ? m_oGID->toED(name, false) : ME::ManageExplains::GI()->getExplainByName(name);
}

List<Kind> MarketOneClick::getKinds() const {
  if (m_TypeE == MarketTypeE::GiveGongFa || m_TypeE == MarketTypeE::GiveZhuangBei) {
    return {Kind::赠送};
  }
  if (isBuy) return {Kind::购买};
  const auto e = describe();
  if (m_TypeE == MarketTypeE::XianYu || (e && e->type == "道具")) return {};
  return {Kind::出售, Kind::出售所有};
}

void MarketOneClick::onClick() {
  const auto e = describe();
  if (!e) return;
  Text extra =
      m_oGID && explainsData::isEquipment(e->type) ? itemText::maker(*m_oGID, true) : Text("");
  if (!Manage::isStory() && explainsData::isArt(e->type, true)) {
    extra = BagL_Click::get_GF(*e, extra);
  }
  const bool asksHowMany = isBuy && Manage::isStory() && e->isDieJia && !(e->type == "道具");
  WinClickShow* popup = UIManage::GI()->ShowExplainAt(
      *m_oName, e->getNameLV(lv), e->getExplain(lv),
      {.kinds = getKinds(),
       .isRefused = isTooDear(),
       .pressed = chosen(),
       .type = e->type,
       .effect = m_oGID ? m_oGID->getAddKeyV_S(e->name) : e->getAddKV(1, 0),
       .extra = extra,
       .set = itemText::set(m_oGID, *e, nullptr),
       .showsSlider = asksHowMany});
  if (!asksHowMany || money <= 0) return;
  popup->getSlider()->SetMax(std::clamp(toInt(purse(m_TypeE) / money), 1, 99));
  popup->getSlider()->SetNum(1);
  popup->getSlider()->setPrice(money, currency(m_TypeE));
}

void MarketOneClick::ClickType(Kind type, WinClickShow* s) {
  Ref<WinClickShow> popup = s;
  const auto e = describe();
  if (!Manage::isStory()) {
    if (e) tradeOnline(type, *e);
  } else if (type == Kind::赠送) {
    showToast("该功能剧情模式无法使用。");
  } else if (type == Kind::购买 || type == Kind::购买5个) {
    if (e) buy(*e, popup ? popup->getSlider()->getNum() : 1);
  } else if (type == Kind::出售 || type == Kind::出售所有) {
    const bool all = type == Kind::出售所有;
    if (const Text why = itemUse::objectionToParting(player(), key())) {
      showToast(why);
    } else if (money > 0) {
      sell(all);
    } else {
      UIManage::GI()->ShowConfirmWin(name + "一文不值，你确定要白送么？", [self = Ref(this), all] {
        if (self) self->sell(all);
      });
    }
  }
  if (popup) popup->Close();
}

void MarketOneClick::buy(const explainsData& e, int count) {
  if (m_TypeE == MarketTypeE::XianYu) return BuyItem4AppStore(e);
  if (!e.isDieJia && player().m_dicGoodsNum.has(name)) return showToast("你已经拥有该物品。");
  const bool copper = m_TypeE == MarketTypeE::Normal;
  const double cost = money * count;
  if (isTooDear(count)) return showToast(copper ? "金钱不足~" : "积分不足~");
  if (copper) {
    player().saveTongQian(player().m_uTongQian - cost);
    const auto seller = ManagePerson::GI()->getPDByName(m_sSellName, false);
    if (seller) seller->saveTongQian(seller->m_uTongQian + cost * 0.5);
  } else if (cost > 0) {
    player().subGoods4Bags("灵石", cost, true);
  } else {
    return buyUnpriced(name, count);
  }
  receiveBought(e.name, count, "你获得了" + name + "x" + count);
}

void MarketOneClick::tradeOnline(Kind type, const explainsData& e) const {
  const ManageWS4Normal::Trade trade = {.name = getSellN(),
                                        .action = type,
                                        .counterpart = m_sSellName,
                                        .shop = m_TypeE,
                                        .lv = lv,
                                        .randType = Text("") + isRandType};
  const auto send = [trade] { ManageWS4Normal::WS_FreeBuyGoods4Game(trade); };
  const auto art = ManageWuGong::GI()->getBRByName(name.replace("碎片", ""));
  if (type == Kind::赠送) {
    ShowGiftQuestion(e, trade,
                     "你确定要赠送他功法么？赠送将替换他现有的功法，他原本的功法不在返还。");
  } else if (type == Kind::出售所有) {
    UIManage::GI()->ShowConfirmWin("你确定要出售所有的" + e.getNameLV(lv) + "么？", send);
  } else if (type == Kind::购买 && e.isDieJia) {
    const double affordable = money > 0 ? std::max(purse(m_TypeE) / money, 1.0) : 99;
    ConfirmWin* dialog = ShowCountWin(
        format("你确定要购买{0}吗？请选择你要购买的个数，单个售价为{1}{2}", name, money,
               currency(m_TypeE)),
        toInt(std::min<double>(isRandType ? m_oHaveNum : 99, affordable)),
        [trade](int count) { ManageWS4Normal::WS_FreeBuyGoods4Game(trade.times(count)); });
    dialog->setSliderNum(1);
  } else if (type == Kind::出售 && art && art->br_lv >= 2) {
    UIManage::GI()->ShowConfirmWin("你确定要出售1个" + name + "吗？", send);
  } else {
    if (!e.isDieJia) touch::renewClicked();  // a double click trades one art or piece
    send();
  }
}

void MarketOneClick::sell(bool all) {
  // The row goes when the bag changes; its goods and price are needed until the end.
  const Text goods = key(), sold = name;
  const double each = money;
  const MarketTypeE kind = m_TypeE;
  const double count =
      all ? player().getGoodsNum(goods) : std::min(1.0, player().getGoodsNum(goods));
  if (count <= 0) return;
  player().subGoods4Bags(goods, count, true);
  if (kind == MarketTypeE::Normal) {
    player().saveTongQian(player().m_uTongQian + count * each);
  } else if (kind == MarketTypeE::LingShi) {
    player().addGoods4Bag("灵石", count * each);
  }
  ManageSave::GI()->SubGetGoods(sold);
  if (Ref<MarketWin> shop = MarketWin::GI()) shop->Flush();
  BagL_Click::refreshAll();
}

/*
 * Lists the kinds of building and leads a tap either to the price of the next upgrade or to ways
 * of shortening a running one. A row keeps no record of its own: it reads the window's, which
 * SetRes replaces with the one a reply brings before redrawing the rows. Popups and requests are
 * handled by free functions that carry the building's tag, so their replies look the window up
 * again. Speeding up takes two requests, first a quote and then the spending.
 */
#include "faction/abode/slm_df_up_buiding.h"

#include <algorithm>

#include "base/number.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "faction/rules/slm_cs.h"
#include "interact/action_btn_click.h"
#include "interact/character_win.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "ui/confirm_win.h"
#include "ui/scene_tools.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

void showUpgradeResult(const Ptr<DB_Free4MapRes>& res) {
  // The player may have closed the window or the popups before the reply arrives, so each is
  // looked up now and skipped if it is gone.
  if (const Ref<SLM_DF_Up_Buiding> window = SLM_DF_Up_Buiding::GI()) window->SetRes(res);
  if (const Ref<CharacterManage> popups = CharacterManage::GI()) popups->RemoveAllCharacterWin();
}

void storeJadeBalance(int jade) {
  if (Manage::m_oF_BaseC) Manage::m_oF_BaseC->xy = jade;
}

void sendUpgrade(const Text& tag) {
  WS_SLM_Up_BuidingC ask;
  ask.n = tag;
  request(kSLM_Up_Buiding, ask, [](const auto& reply) {
    showUpgradeResult(reply.m_oRes);
    showToast("自动升级中，需要一定时间");
    showToast("可以使用行动力或仙玉提前完成");
  });
}

// Compares each cost with the place it is held in: stocks in the abode, stones as the player's
// bound ones, and anything else as goods of the player. One shortage is enough for false; an empty
// price list gives true.
bool canPay(const DB_Free4MapRes& res, const Dic<Text, double>& costs) {
  for (const auto& [key, amount] : costs) {
    const double has = DB_Free4MapRes::isStock(key) ? res.GetOne4ResD(key)
                       : key == SLM_CS::kStones     ? player().getBD_LS()
                                                    : player().getGoodsNum(key);
    if (has < amount) return false;
  }
  return true;
}

void offerUpgrade(const GenerateMapOne& kind, int lv, const DB_Free4MapRes& res) {
  const Ptr<CharacterOne_D> offer = New;
  offer->name = kind.tag;
  offer->explain = "你要升级吗，升级该建筑物需要：\n\n";
  // The price depends on the level passed in, which Up takes from the lowest building of the kind.
  const Dic<Text, double> costs = kind.upgradeCosts(lv);
  for (const auto& [key, amount] : costs) offer->explain += format("{0}：{1:N0}个\n", key, amount);
  offer->explain += format("时间：{0}", G_Fun::getInt2TimeS(kind.upgradeSeconds(lv)));
  if (costs.has(SLM_CS::kStones)) {
    offer->explain += "\n\n另灵石将优先使用绑定灵石。";
    offer->m_sLC =
        UI_Fun::getUILabelString(UI_Fun::yellow, format("灵石：{0}", toInt(player().getBD_LS())));
  }
  // The tag is copied into the callback because it runs on a later tap, after this function has
  // returned.
  offer->AddMCA({"确定升级"},
                [tag = kind.tag](const Text&, Ref<CharacterWin>) { sendUpgrade(tag); });
  const Ref<CharacterWin> popup = CharacterManage::GI()->ShowCharacterWin(offer);
  // The price check only decides how the confirm button looks; the request itself is sent without
  // asking canPay again.
  if (popup) popup->getBtnList().first()->object()->need<Button>().setFaded(!canPay(res, costs));
}

// `means` is "仙玉" or "行动力".
void askForHoursToSkip(const Text& tag, const Text& means, int secondsLeft) {
  const int jade = Manage::m_oF_BaseC ? Manage::m_oF_BaseC->xy : 0;
  const int have = means == "仙玉" ? jade : toInt(player().m_uXingDongLi);
  // Whole hours plus one, so a begun hour counts in full: 5400 seconds give 1 + 1 = 2, and 1800
  // seconds give 0 + 1 = 1.
  const int hours = secondsLeft / 3600 + 1;
  const auto send = [tag, means] {
    WS_SLM_Up_QuickC ask;
    ask.n = tag;
    ask.type = means;
    // The slider is read when this callback runs, so the number sent is the one the player has
    // chosen and not the one the window opened with.
    ask.num = ConfirmWin::GI()->getSliderNum();
    request(kSLM_Up_Quick, ask, [](const auto& reply) {
      storeJadeBalance(reply.xy_num);
      showUpgradeResult(reply.m_oRes);
      showToast("加速成功");
    });
  };
  // The slider ends at the smaller of what the player has and what is needed: with 3 in hand and 5
  // hours left it stops at 3. The placeholders are numbered, so the hours, passed last, appear
  // first in the text.
  UIManage::GI()->ShowConfirmWin(
      format("升级时间需{2}小时，请选择你需要使用{0}的个数，现在拥有{1}个{0}", means, have, hours),
      send, {.showsSlider = true, .sliderMax = std::min(have, hours)});
}

void offerSpeedUp(const MapResBuilding& building, const WS_SLM_Up_QuickRC& quote) {
  // The time left is worked out from the server time in the quote and then kept by the popup's
  // callback, so it doesn't shrink while the popup stays open.
  const int seconds = GenerateMap::GI().getD(building.name)->secondsLeft(building, quote.nowT);
  const Ptr<CharacterOne_D> offer = New;
  offer->name = building.name + format(" {0}级", building.lv);
  offer->explain = format(
      "使用1个行动力或仙玉加速一个小时，请选择你要加速的方式。\n\n晋升到下一个等级还需要：\n\n{0}",
      G_Fun::getInt2TimeS(seconds));
  offer->m_sLC = UI_Fun::getUILabelString(UI_Fun::yellow, Text("仙玉：") + quote.xy_num);
  offer->AddMCA({"仙玉", "行动力", "返回"},
                [tag = building.name, seconds](const Text& button, Ref<CharacterWin> popup) {
                  if (button == "返回") popup->startRemove();
                  else askForHoursToSkip(tag, button, seconds);
                });
  CharacterManage::GI()->ShowCharacterWin(offer);
  // Stores the balance from the quote, which askForHoursToSkip reads once a button has been
  // tapped.
  storeJadeBalance(quote.xy_num);
}

}  // namespace

void ShowSLM_DF_Up_Buiding(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  openWindow<SLM_DF_Up_Buiding>({.file = "faction/abode/buildings"},
                                [&](SLM_DF_Up_Buiding& w) { w.Init(rc); });
}

void SLM_DF_Up_Buiding::WS_SLM_GetDF_Info() { requestAbode(ShowSLM_DF_Up_Buiding); }

// Makes a row for each kind in the upgrade list. A row must have its name before its first Flush,
// and the rows must be in dicP before SetRes, which fills them through it.
void SLM_DF_Up_Buiding::Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc) {
  m_oRC = rc;
  for (const Ptr<GenerateMapOne>& kind : GenerateMap::GI().getUpList()) {
    Object& made = G_Fun::addRow(dicP.count(), m_oOne, m_oRows, {{0, 0}, 110});
    auto& row = made.need<SLM_DF_Up_Buiding_One>();
    row.Init(*kind);
    dicP.set(kind->tag, &row);
  }
  SetRes(rc->m_oRes);
}

void SLM_DF_Up_Buiding::SetRes(const Ptr<DB_Free4MapRes>& res) {
  if (!res) return;
  // The record is swapped before the rows are flushed, so whatever they read through abode()
  // afterwards is the new one.
  m_oRC->m_oRes = res;
  m_oResL->setText(format("粮食:{0}　　木材:{1}　　矿物:{2}", toInt(res->GetOne4ResD("粮食")),
                          toInt(res->GetOne4ResD("木材")), toInt(res->GetOne4ResD("矿物"))));
  for (const auto& [tag, row] : dicP) row->Flush(*res);
}

void SLM_DF_Up_Buiding_One::Init(const GenerateMapOne& kind) {
  m_sName = kind.tag;
  m_oSp->setSprite(kind.icon);
  nameButtonsAfter(m_sName, {m_oUp, m_oExplain});
  m_oUp->setCB([this] { Up(); });
  m_oExplain->setCB([this] { explainBuilding(*m_oExplain, m_sName, abode()); });
}

void SLM_DF_Up_Buiding_One::Flush(const DB_Free4MapRes& res) {
  // Kept for Up, which picks its path by it; a tap therefore follows the state the row last
  // showed.
  isUp = bool(res.getUpIngBuiding(m_sName));
  setLV(res.getBuildingSumLV(m_sName));
  m_oUpName->setText(isUp ? "升级中" : "升级");
  m_oUpName->setColour(isUp ? UI_Fun::green : UI_Fun::white);
  m_oUp->object()->need<Sprite>().setSprite(isUp ? "button" : "button_main");
}

// Looked up in the window at each call, because SetRes replaces the record and a reference kept by
// the row would go stale.
const DB_Free4MapRes& SLM_DF_Up_Buiding_One::abode() const {
  return object()->above<SLM_DF_Up_Buiding>()->getRes();
}

void SLM_DF_Up_Buiding_One::setLV(int lv) { m_oName->setText(m_sName + " Lv." + lv); }

Ptr<MapResBuilding> SLM_DF_Up_Buiding_One::getBD() const { return abode().getMinBuiding(m_sName); }

// While an upgrade runs, a tap asks for a speed-up quote. Otherwise the lowest building of the
// kind is offered for upgrade; when that one is at its maximum, no other of the kind is lower, and
// the toasts point to building a new one.
void SLM_DF_Up_Buiding_One::Up() {
  if (isUp) return Up4CheckTime();
  const Ptr<GenerateMapOne> kind = GenerateMap::GI().getD(m_sName);
  const Ptr<MapResBuilding> building = getBD();
  if (building && building->lv >= 1 && !kind->isMax(building->lv)) {
    return offerUpgrade(*kind, building->lv, abode());
  }
  showToast("该建筑已经满级");
  showToast("需在新的土地上建造一个");
}

void SLM_DF_Up_Buiding_One::Up4CheckTime() {
  WS_SLM_Up_QuickC ask;
  // Marks the request as a quote: no amount is set here, while the request that spends carries a
  // type and a number.
  ask.isPre = true;
  ask.n = m_sName;
  const auto done = [this](const WS_SLM_Up_QuickRC& quote) {
    object()->above<SLM_DF_Up_Buiding>()->SetRes(quote.m_oRes);  // it may be finished by now
    // Read from the record just set. If no building of this kind is being upgraded any more, no
    // popup opens and the row already shows the normal button.
    if (const auto building = abode().getUpIngBuiding(m_sName)) offerSpeedUp(*building, quote);
  };
  request(kSLM_Up_Quick, ask, done, {.owner = this});
}

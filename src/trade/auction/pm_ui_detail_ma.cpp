#include "trade/auction/pm_ui_detail_ma.h"

#include <ctime>

#include "community/chat_lines.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/ui_fun.h"
#include "persons/rules/manage_person.h"
#include "trade/auction/pm_guan_zhu_ma.h"
#include "trade/auction/pm_ma.h"
#include "trade/rules/auction_rules.h"
#include "ui/chat_window.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

Text inHistoryColour(const Text& text) {
  return UI_Fun::getUILabelString(ChatWindow::getDefaltCol(), text);
}

// Markup has no escape, so brackets become their full-width forms.
Text asPlainMessage(const Text& message) { return message.replace("[", "［").replace("]", "］"); }

}  // namespace

void ShowPM_Detail(const WS_FreePM_GID_BuyOneRC& rc, Object* from) {
  openWindow<PM_UI_Detail_Ma>({.file = "trade/auction/detail", .from = from},
                              [&](PM_UI_Detail_Ma& w) { w.Init(rc); });
}

void PM_UI_Detail_Ma::Init(const WS_FreePM_GID_BuyOneRC& rc) {
  bidButton->setCB([this] { JP(); });
  m_GZ->setCB([this] { GZ(); });
  FlushUI(rc);
}

void PM_UI_Detail_Ma::FlushUI(const WS_FreePM_GID_BuyOneRC& rc) {
  lot_ = rc.msgC;
  const PaiMaiC& listing = *lot_->pm_c;
  SetGZ(rc.isGZ);
  m_oOneGid->setGID(listing.gid);
  m_NaiJiu->setText(listing.gid->NaiJiu != 0 ? toText(listing.gid->NaiJiu) + "耐久度"
                                             : format("总数量:{0}个", listing.num));
  showLive(m_LS, &stonesCaption);
  m_oPrice->setText(toText(listing.max_m));
  m_oOwner->setText(rc.nick);
  if (rc.t <= 0 || listing.isOver) {
    m_oTime->setText("已停止竞拍");
    m_oJieDuanL->setText("");
  } else {
    const auctionRules::Stage stage = auctionRules::getJP_S(listing);
    isGoumaiJieDuan = stage.isBuying;
    m_oJieDuanL->setText(stage.name + "阶段" + stage.step);
    m_oTime->setText(auctionRules::timeLeftText(stage.secondsLeft));
  }
  showHistory(rc);
}

void PM_UI_Detail_Ma::showHistory(const WS_FreePM_GID_BuyOneRC& rc) {
  const PaiMaiC& listing = *lot_->pm_c;
  m_oListText->clear();
  AddOne(listing.t, rc.nick, listing.start_m, true);
  if (listing.owner_msg) {
    m_oListText->add(inHistoryColour("该玩家有留言如下：\n" + asPlainMessage(listing.owner_msg)));
  }
  for (const Ptr<PaiMaiOneC>& bid : rc.list_His) {
    AddOne(bid->t, ChatLines::getPM_Nick(bid->p_id, bid->nick), bid->m, false);
  }
}

void PM_UI_Detail_Ma::AddOne(int t, const Text& name, int num, bool isInit) {
  const std::tm time = G_Fun::getDT_ByInt(t);
  const Text day = isInit ? format("{0}月{1}日 ", time.tm_mon + 1, time.tm_mday) : Text("");
  m_oListText->add(inHistoryColour(format("{0}{1}:{2}", day, time.tm_hour, time.tm_min)));
  m_oListText->add(
      UI_Fun::getUILabelString(UI_Fun::yellow, name + " ") + inHistoryColour("决定用") +
      UI_Fun::getUILabelString(isInit ? UI_Fun::green : UI_Fun::red, format(" {0} ", num)) +
      inHistoryColour(format("灵石来{0}这件宝物。", isInit ? "起拍" : "竞争")));
}

void PM_UI_Detail_Ma::JP() {
  if (!m_oInputL->value()) return showToast("请输入竞拍价格。");
  const int stones = auctionRules::parseAmount(m_oInputL->value()).value_or(0);
  if (stones <= 0) return showToast("输入错误。");
  const Text name = auctionRules::describe(lot_)->getNameLV(lot_->pm_c->gid->lv);
  Text question = format("你出价{0}灵石竞拍{1}。", stones, name);
  question += "你确定要参与竞拍么？若他人价格比你高，将原价返回，";
  question += lot_->pm_c->isYKJ ? "另快速交易需花费12%作为手续费。" : "另需花费5%作为手续费。";
  question += isGoumaiJieDuan ? "竞拍时间已过，现在出价即可直接获得物品。"
                              : "另每次竞拍将会延长一分钟拍卖时间。";
  UIManage::GI()->ShowConfirmWin(
      question, [id = getPM_ID(), stones] { PM_Ma::WS_FreePM_JingPai(id, stones); });
}

void PM_UI_Detail_Ma::GZ() {
  UIManage::GI()->ShowConfirmWin(
      isGZ ? "你确定要取消关注这个竞拍么？" : "你确定要关注这个竞拍么？",
      [id = getPM_ID(), watches = !isGZ] { PM_Ma::WS_FreePM_GuanZhu(id, watches); });
}

void PM_UI_Detail_Ma::SetGZ(bool _isGZ) {
  if (PM_GuanZhuMa::GI()) PM_GuanZhuMa::GI()->GZ(getPM_ID(), _isGZ);
  isGZ = _isGZ;
  m_GZ->object()->need<Button>().setCaption(isGZ ? "取消" : "关注");
}

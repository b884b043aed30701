#include "trade/auction/pm_guan_zhu_ma.h"

#include "core/toast.h"
#include "net/request.h"
#include "trade/auction/pm_ma.h"
#include "trade/rules/auction_rules.h"
#include "ui/live_text.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

void ShowPM_GuanZhu(const WS_FreePM_GuanZhuListRC& rc) {
  if (PM_GuanZhuMa::GI()) return;
  openWindow<PM_GuanZhuMa>({.file = "trade/auction/watched"}, [&](PM_GuanZhuMa& w) { w.Init(rc); });
}

void PM_GuanZhuMa::Init(const WS_FreePM_GuanZhuListRC& rc) {
  m_oQX->setCB([this] { QX(); });
  Flush(rc);
}

void PM_GuanZhuMa::Flush(const WS_FreePM_GuanZhuListRC& rc) {
  lots_ = rc.list;
  sellers_ = rc.listNick;
  showRows();
}

void PM_GuanZhuMa::GZ(int pm_id, bool gz) {
  unGZ_List.remove(pm_id);
  if (!gz) unGZ_List.add(pm_id);
  showRows();
}

void PM_GuanZhuMa::showRows() {
  List<int> shown = New;  // positions in `lots_`
  for (int i = 0; i < lots_.count(); ++i) {
    if (auctionRules::describe(lots_[i]) && !unGZ_List.has(lots_[i]->pm_id)) shown.add(i);
  }
  const bool hasRows = !shown.empty();
  showLive(m_oLS_N, &stonesCaption);
  m_oP->object()->setActive(hasRows);
  m_oLieBiaoP->setActive(hasRows);
  m_oEmpty->setActive(!hasRows);
  m_oQX->object()->setActive(hasRows);
  m_oGZ_L->setText(hasRows
                       ? format("你还可以关注{0}个竞拍", auctionRules::kMostWatched - shown.count())
                       : Text("你还没有关注一个物品的竞拍。"));
  if (hasRows) m_oP->setGID(lots_[shown.first()]->pm_c->gid);
  m_oSV->show<PM_GZ_One>(shown, [this](PM_GZ_One& row, const auto& id) {
    const Ptr<PaiMaiMsgC> lot = lots_[id];
    row.Init(lot, sellers_.get(id));
    row.pressed = [this, lot] { m_oP->setGID(lot->pm_c->gid); };
    row.m_oDetail->setCB([this, lot] { PM_Ma::WS_FreePM_GID_BuyOneRC(lot->pm_id, object()); });
  });
}

void PM_GuanZhuMa::QX() {
  UIManage::GI()->ShowConfirmWin("你确定要取消所有已经完成的竞拍么？", [self = Ref(this)] {
    if (self) self->QX_OK();
  });
}

void PM_GuanZhuMa::QX_OK() {
  request(kFreePM_OneKeyQuXiao, [self = Ref(this)](const WS_FreePM_OneKeyQuXiaoRC& reply) {
    showToast("取消成功");
    if (self) self->Flush(reply);
  });
}

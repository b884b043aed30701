#include "craft/lq_qiang_hua_ma.h"

#include "core/toast.h"
#include "craft/rules/crafting.h"
#include "net/protocol/craft_messages.h"
#include "net/request.h"
#include "persons/rules/manage_person.h"
#include "trade/bag_manage.h"
#include "trade/item_text.h"
#include "ui/windows.h"

namespace {

List<Ptr<GoodsInfoData>> refinedPieces(const Text& kind) {
  List<Ptr<GoodsInfoData>> pieces = New;
  for (const Ptr<GoodsInfoData>& item : BagManage::sorted(player())) {
    const Ptr<explainsData> e = item->gi_id ? item->toED(item->Name, false) : nullptr;
    if (e && e->type == kind) pieces.add(item);
  }
  return pieces;
}

List<Text> kindsWithRefinedPieces() {
  List<Text> kinds = New;
  for (const Text& kind : crafting::equipmentKinds()) {
    if (!refinedPieces(kind).empty()) kinds.add(kind);
  }
  return kinds;
}

}  // namespace

void LQ_QiangHuaMa::init() {
  m_oStart->setCB([this] { QH(); });
  m_oChangeBtn->setCB([this] { SetList(getNext(kindsWithRefinedPieces(), m_sType)); });
  const Text kind = kindsWithRefinedPieces().first();
  m_sName = refinedPieces(kind).first()->gi_id;
  SetList(kind);
}

void LQ_QiangHuaMa::SetList(const Text& type) {
  m_sType = type;
  m_oQH_LX->setText(type);
  const Text next = getNext(kindsWithRefinedPieces(), type);
  captionOf(m_oChangeBtn).setText(next == type ? Text("无其他") : "切换" + next);
  FlushUI();
  initDF();
  scrollToTop();
}

void LQ_QiangHuaMa::Sel(const Text& n) {
  m_sName = n;
  FlushUI();
}

void LQ_QiangHuaMa::FlushUI() {
  const Ptr<GoodsInfoData> piece = player().getGoodsInfo().get(m_sName);
  if (!piece) return;
  const Ptr<explainsData> e = piece->toED(m_sName, false);
  showThing(*e, e->QH_K.first());
  m_oLV->setText(piece->getLV_S());
  m_oNowGongXiao_L->setText(piece->getAddKeyV_S(m_sName));
  const Text done = crafting::objectionToStrengthening(*piece);
  const Ptr<GoodsInfoData> next = piece->Clone();
  ++next->lv;
  m_oNextGongXiao_L->setText(done ? done : next->getAddKeyV_S(m_sName));
  bool canPay = !done;
  const auto cost = [&](int i) {
    if (done || i >= e->QH_K.count()) return Text("");
    const double amount = crafting::getQH_Rate(e->QH_K[i], piece->lv, e->QH_V[i]);
    canPay = canPay && player().getGoodsNum(e->QH_K[i]) >= amount;
    return format("{0}x{1:N1}", e->QH_K[i], amount);
  };
  m_oCaiLiao1_L->setText(cost(0));
  m_oCaiLiao2_L->setText(cost(1));
  m_oStart->object()->need<Button>().setFaded(!canPay);
}

void LQ_QiangHuaMa::initDF() {
  clearCells();
  for (const Ptr<GoodsInfoData>& piece : refinedPieces(m_sType)) {
    const Text key = piece->gi_id;
    const Ptr<explainsData> e = piece->toED(key, false);
    CraftCell& cell = addCell(key, itemText::coloured(e->showColor, e->getNameLV(piece->lv)),
                              [this, key] { Sel(key); });
    cell.m_oTypeL->setText(piece->getSubTZ());
    cell.m_oS->object()->setActive(player().isUseEquip(key));
    cell.flushRate(100);
  }
}

void LQ_QiangHuaMa::QH() {
  touch::renewClicked();  // the next level costs more
  WS_FreeLS_QiangHuaC ask;
  ask.n = m_sName;
  const auto refresh = [self = Ref(this)] {
    if (!self) return;
    self->FlushUI();
    self->initDF();
  };
  // The level must rise even when the window has closed meanwhile.
  const auto raise = [refresh](const WS_FreeLS_LianQiRC& reply) {
    if (const auto piece = player().getGoodsInfo().get(reply.n)) ++piece->lv;
    showToast("强化成功。");
    refresh();
  };
  request(kFreeLS_QiangHua, ask, raise, {.refused = [refresh](const auto&) { refresh(); }});
}

void ShowQiangHua() {
  if (kindsWithRefinedPieces().empty()) return showToast("背包里没有可以强化的物品。");
  openWindow<LQ_QiangHuaMa>({.file = "craft/strengthening"}, [](auto& window) { window.init(); });
}

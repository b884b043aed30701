#include "trade/auction/lot_views.h"

#include "data/manage_explains.h"
#include "persons/rules/manage_person.h"
#include "trade/item_text.h"
#include "trade/rules/auction_rules.h"
#include "ui/explain_entry.h"
#include "ui/ui_manage.h"

namespace {

// Puts a mark at the end of a left-aligned name.
void placeBehindName(Label& mark, const Label& name) {
  mark.object()->setX(name.object()->position().x + name.printedWidth() + 4);
}

}  // namespace

void PM_OneGidDetail::setGID(const Ptr<GoodsInfoData>& gid) {
  _gid = gid;
  const Ptr<explainsData> e = gid->toED(gid->Name, false);
  itemText::showTile(*m_oZB_S, *e);
  m_oNameL->setText(e->getPM_Name());
  m_oExplain->setText(e->explain);
  if (m_oGTH_L) placeBehindName(*m_oGTH_L, *m_oNameL);
  if (m_lv) m_lv->setText(e->preLV_S(gid->lv));
  if (m_TZ) m_TZ->setText(gid->TZ_N ? gid->getSubTZ() : e->getPM_Type());
  if (m_oAddKV) {
    const Text attributes = gid->getAddKeyV_S(gid->Name, 4, true).trim();
    m_oAddKV->setText(attributes ? attributes : Text("无"));
  }
}

void PM_OneGidDetail::onClick() {
  if (_gid) GoodsInfoData::ClickShow(*m_oNameL, _gid);
}

void LotRow::onClick() {
  if (pressed) pressed();
}

void LotRow::showName(const GoodsInfoData& gid, const explainsData& e) {
  // The level tells lots of the same pill apart.
  const Text name = e.type == "丹药" ? e.getNameLV(gid.lv) : e.getPM_Name();
  m_oNameL->setText(inItemColour(e, name));
  m_oTypeL->setText(gid.TZ_N ? gid.getSubTZ() : e.getPM_Type());
  placeBehindName(*m_oTypeL, *m_oNameL);
}

void LotRow::showAttributes(const Text& text) { m_oAdd1->setText(text ? text : Text("无")); }

void PM_BuyOne::Init(const Ptr<PaiMaiMsgC>& lot, bool isSame) {
  const Ptr<explainsData> e = auctionRules::describe(lot);
  const PaiMaiC& listing = *lot->pm_c;
  m_oSame->object()->setActive(isSame);
  m_oDetail->object()->setActive(!isSame);
  showName(*listing.gid, *e);
  m_oLS->setText(listing.num < 2 ? toText(listing.max_m)
                                 : format("{0}({1})", listing.max_m, listing.num));
  const Text attribute = itemText::firstLine(listing.gid->getAddKeyV_S(listing.name));
  if (isSame) return showAttributes(attribute);

  const auctionRules::Stage stage = auctionRules::getJP_S(listing);
  const Text left = listing.lave_t < 1 ? Text("已停止")
                                       : format("{0:F1}小时{1}", stage.secondsLeft / 3600.0,
                                                stage.isBuying ? "(即)" : "(竞)");
  const bool isPiece = explainsData::isEquipment(e->type) || e->type == "炼器";
  showAttributes(isPiece ? attribute + "\n" + left : left);
}

void PM_GZ_One::Init(const Ptr<PaiMaiMsgC>& lot, const Text& seller) {
  const Ptr<explainsData> e = auctionRules::describe(lot);
  const PaiMaiC& listing = *lot->pm_c;
  showName(*listing.gid, *e);
  showAttributes(itemText::firstLine(listing.gid->getAddKeyV_S(listing.name)));
  m_oLS->setText(toText(listing.max_m));
  m_oMaiJiaL->setText(seller);
}

void PM_GuiZe::onClick() { explainEntry(type, object()->needBelow<Label>()); }

Text stonesCaption() { return format("灵石:{0}", toInt64(player().getLS_Num())); }

Text inItemColour(const explainsData& e, const Text& text) {
  return e.showColor ? format("[{0}]{1}[-]", e.showColor, text) : text;
}

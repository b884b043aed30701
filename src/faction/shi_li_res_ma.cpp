#include "faction/shi_li_res_ma.h"

#include "core/cell_key.h"
#include "net/protocol/city_messages.h"
#include "net/request.h"
#include "ui/btn_c.h"
#include "ui/windows.h"
#include "world/rules/explore_city.h"

ShiLiResMa* ShowRes_Win(Object* from) {
  return openWindow<ShiLiResMa>({.file = "faction/resources", .from = from, .placedFirst = true},
                                [](ShiLiResMa& window) { window.Init(); });
}

void Res_LS_One::SetD(const Text& n, const Text& pos, const Text& la) {
  m_oN->setText(n);
  m_oPos->setText(pos);
  m_Lave->setText(la);
}

void ShiLiResMa::WaJueLS(const Text& type) {
  WS_FreeSL_GetWaJueLS_C ask;
  ask.type = type;
  request(kFreeSL_GetWaJueLS, ask, nullptr);
}

void ShiLiResMa::Init() {
  type = "灵石";
  m_oChange->need<BtnC>().setCB([this] { changeCB(); });
  FlushChangeL();
  askStocks();
}

void ShiLiResMa::changeCB() {
  type = type == "灵石" ? "铜钱" : "灵石";
  FlushChangeL();
  askStocks();
}

void ShiLiResMa::FlushChangeL() {
  m_oChange->need<Button>().setCaption(type == "灵石" ? "查看铜钱" : "查看灵石");
  m_oTitleL->setText(type + "收入");
}

void ShiLiResMa::askStocks() {
  m_oList->clear();
  m_oNoResL->setText("");
  WS_FreeSL_GetCityLS_C ask;
  ask.type = type;
  const auto done = [this, asked = type](const WS_FreeSL_GetCityLS_RC& reply) {
    if (asked == type) showStocks(reply);
  };
  request(kFreeSL_GetCityLS, ask, done, {.owner = this});
}

void ShiLiResMa::showStocks(const WS_FreeSL_GetCityLS_RC& reply) {
  List<Ptr<WS_FreeSL_GetCityLS_RC_One>> stocks = New;
  for (const Ptr<WS_FreeSL_GetCityLS_RC_One>& one : reply.list) {
    if (one->pos && m_oECD && m_oECD->PosData.has(one->pos)) stocks.add(one);
  }
  m_oList->show<Res_LS_One>(stocks, [](Res_LS_One& row, const auto& stock) {
    const Vec2 cell = CellKey::getVecFromS(stock->pos);
    row.SetD(stock->n, format("{0},{1}", toInt(cell.x), toInt(cell.y)),
             format("{0:F2}", stock->lave));
  });
  m_oNoResL->setText(stocks.empty() ? "暂无" + type + "收入" : Text(""));
}

void ShiLiResClose::onClick() { object()->above<ShiLiResMa>()->Remove(); }

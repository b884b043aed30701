#include "trade/rules/prices.h"

#include <algorithm>

#include "base/number.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "data/save_data.h"

namespace prices {

bool isOfferedTo(const explainsData& e, const M_PData& buyer) {
  if (e.type == "商城" || e.type == "任务") return true;
  return e.JJ_Idx <= std::clamp(G_Fun::getPD_JJ_Idx(buyer), 1, kHighestRealmOnSale);
}

double asked(const explainsData& e, MarketTypeE shop, double xy_rate) {
  switch (shop) {
    case MarketTypeE::LingShi: return e.buyLS;
    case MarketTypeE::Rank: return e.buyScore;
    case MarketTypeE::XianYu:
      return e.isEconomyEffect && xy_rate > 0 ? toInt(e.buyXY / xy_rate) : e.buyXY;
    default: return e.buyMoney;
  }
}

double paid(const Ptr<explainsData>& e, int lv, MarketTypeE shop, SaveDataE save) {
  const bool isCapped = save == SaveDataE::YueKa_Son;
  if (shop == MarketTypeE::LingShi) return std::min(getSellOne(e, lv), isCapped ? 1.0 : 20.0);
  if (shop == MarketTypeE::XianYu) return e->buyXY;
  const int half = e->buyMoney / 2;
  return isCapped && shop == MarketTypeE::Normal ? std::min(half, 10000) : half;
}

double getSellOne(const Ptr<explainsData>& e_d, int lv) {
  const double materials = ME::ManageExplains::GI()->getLS_Num(e_d);
  double v = e_d->buyLS * double(0.15f);
  if (e_d->type == "丹药") {
    v = materials * 0.05 * double(1 + 0.1f * float(lv - 1));
  } else if (explainsData::isEquipment(e_d->type)) {
    v = materials * lv * double(0.15f);
  } else if (explainsData::isArt(e_d->type)) {
    v = e_d->JJ_Idx;
  }
  return std::min(v, 20.0);
}

double pawned(const GoodsInfoData& item, const Text& key) {
  const Ptr<explainsData> e = item.toED(key, true);
  return e ? e->Sell_BD_LS : 0;
}

bool isInPavilion(const explainsData& e) {
  return e.buyXY4Lou > 0 && e.JJ_Idx <= kHighestRealmOnSale;
}

PavilionPrice inPavilion(const explainsData& e, bool isFragment) {
  if (isFragment) return {.jade = (e.buyXY4Lou + 19) / 20, .points = 5};
  return {.jade = e.buyXY4Lou, .points = 100};
}

}  // namespace prices

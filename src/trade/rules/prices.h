#pragma once
#include "data/explains_data.h"
#include "trade/rules/market_kinds.h"

enum class SaveDataE : int;
struct GoodsInfoData;

// What shops ask and pay for one piece.
namespace prices {

// No shop offers anything of a higher realm.
inline constexpr int kHighestRealmOnSale = 7;

// Whether an online shop shows its goods to this player: none above his realm, except what serves
// every realm alike.
bool isOfferedTo(const explainsData& e, const M_PData& buyer);
// In the currency of the shop's kind. Jade prices that follow the market are divided by `xy_rate`.
double asked(const explainsData& e, MarketTypeE shop, double xy_rate = 1);
double paid(const Ptr<explainsData>& e, int lv, MarketTypeE shop, SaveDataE save);
// Spirit stones that a shop pays, before the cap of a descendant's world.
double getSellOne(const Ptr<explainsData>& e_d, int lv);
// Spirit stones that the pawnshop pays for an entry of a bag; 0 when it doesn't take it.
double pawned(const GoodsInfoData& item, const Text& key);

struct PavilionPrice {
  int jade = 0, points = 0;
};
inline constexpr int kMostFragmentsAtOnce = 10;
bool isInPavilion(const explainsData& e);
// For the thing itself, or for one fragment of a book.
PavilionPrice inPavilion(const explainsData& e, bool isFragment);

}  // namespace prices

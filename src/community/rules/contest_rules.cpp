#include "community/rules/contest_rules.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/number.h"
#include "community/rules/total_rank.h"
#include "data/m_pdata.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace contestRules {
namespace {

// The numbers of a row come from the network, so the sums are in double precision.
int stonesOfPlace(int idx, double contestants, double rank, double wins) {
  if (const Ptr<TotalRankOneD> group = TotalRank::GI().getIdxD(idx)) {
    if (rank > group->end_idx || group->end_idx < 1) return group->end_ls;
    const int step = (group->start_ls - group->end_ls) / group->end_idx;
    return toInt(group->start_ls + wins * group->win_ls - rank * step);
  }
  if (idx == kDebate) {
    const int byPlace = toInt(float(101 - 6 * rank) / 100.0f * float(contestants + 150));
    return std::max(26, toInt(5 * wins + byPlace + 250));
  }
  if (rank > 20) return 45;
  const int step = toInt((200.0 * idx - 145) / 20);
  return toInt(200.0 * idx + 2 * wins - rank * step - 100);
}

int goodsOfPlace(int idx, int rank) {
  if (!isTier(idx) || idx == kLowestTier || rank < 1 || rank > 10) return 0;
  return rank == 1 ? 3 : rank <= 4 ? 2 : 1;
}

int pointsOfPlace(int idx, int rank) {
  if (purseName(toText(idx)).empty()) return 0;
  if (rank == 1) return 20;
  constexpr std::array<std::pair<int, int>, 5> kUpToPlace = {
      {{2, 15}, {5, 10}, {10, 8}, {20, 5}, {50, 3}}};
  for (const auto& [last, points] : kUpToPlace) {
    if (rank <= last) return points;
  }
  return 0;
}

}  // namespace

Text tierName(int tier) {
  constexpr std::array kNames = {"金丹", "元婴", "出窍", "分神"};
  return isTier(tier) ? kNames[size_t(tier - kLowestTier)] : "";
}

int tierOf(const M_PData& pd) {
  const int realm = XiuLianJingJie::GI()->getCanToJJ(pd.m_uJJ_Idx, false, true)->JJ_Idx;
  return std::clamp(realm, kLowestTier, kHighestTier);
}

Prize prizeOf(int idx, int contestants, int rank, int wins) {
  return {.stones = stonesOfPlace(idx, contestants, rank, wins),
          .goods = goodsOfPlace(idx, rank),
          .points = pointsOfPlace(idx, rank)};
}

Text purseOf(const Text& idx) {
  return idx == "102" ? Text("103") : idx == "104" ? Text("105") : idx;
}

Text purseName(const Text& idx) {
  const Text purse = purseOf(idx);
  if (purse == "101") return "新秀";
  if (purse == "103") return "宗师";
  if (purse == "105") return "返虚";
  return purse == "106" ? "三界" : "";
}

}  // namespace contestRules

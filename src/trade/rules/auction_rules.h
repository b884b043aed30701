#pragma once
#include <optional>

#include "data/explains_data.h"
#include "trade/rules/auction_records.h"

// What the auction's windows and the server agree on.
namespace auctionRules {

inline constexpr const char* kTabs[] = {"武器", "防具", "饰品", "修炼", "其他"};
inline constexpr int kLotsPerPage = 8, kMostWatched = 20, kLongestMessage = 20;

// The tab under which goods are filed; a blueprint goes by its product. None for goods that can't
// be listed.
Text tabOf(const explainsData& e);
// Describes a lot's goods by their own record, and gives that its bag key. None when they can't be
// described.
Ptr<explainsData> describe(const Ptr<PaiMaiMsgC>& lot);

// Where a running lot stands.
struct Stage {
  bool isBuying = false;  // the first bid takes the goods
  Text name, step;        // "竞拍" or "购买"; "(1/2)"
  int secondsLeft = 0;
};
Stage getJP_S(const PaiMaiC& pm_c);
// "59秒", "59分钟", "1.5小时".
Text timeLeftText(int seconds);
// A typed whole number; none when it doesn't parse or overflows.
std::optional<int> parseAmount(const Text& typed);

}  // namespace auctionRules

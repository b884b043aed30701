#pragma once
// The auction's lots. A lot holds its goods and the stones of its highest bid until it ends.
// auction.cpp keeps them, auction_requests.cpp answers the windows, and auction_residents.cpp
// lets the residents trade: their lots for a realm are topped up when a visitor of that realm opens
// the auction, and their bids are jobs, paid from a daily purse. What they win leaves the game.
#include <vector>

#include "community/rules/chat_records.h"
#include "server/call.h"
#include "trade/rules/auction_records.h"

namespace server::auction {

// assets/server/auction.json. The windows and the text "拍卖规则" state these numbers in words.
struct AuctionTerms : Record {
  int feePercent = 0, highFeePercent = 0, messageFee = 0;
  int raisePercent = 0;
  int highestPrice = 0, mostPieces = 0;
  int biddingMinutes = 0, fastMinutes = 0, buyingMinutes = 0;
  int fastFromHour = 0, fastToHour = 0;  // at weekends
  int mostLotsSent = 0;
  int keptDays = 0;  // ended lots that nobody watches
  FIELDS(AuctionTerms, feePercent, highFeePercent, messageFee, raisePercent, highestPrice,
         mostPieces, biddingMinutes, fastMinutes, buyingMinutes, fastFromHour, fastToHour,
         mostLotsSent, keptDays)
};
const AuctionTerms& auctionTerms();
bool isFastTradeOpen();
// Rounded up.
int percentOf(int stones, int percent);

// Stored by number.
enum class Mode { Ordinary, Fast, Instant };

struct Lot {
  // From a row of `SELECT * FROM auction_lots`.
  static Lot of(const Row& row);
  // Refuses when there is no such lot.
  static Lot find(int id);
  int lowestBid() const;
  int bidderFee(int bid) const;

  int id = 0, seller = 0;
  Ptr<GoodsInfoData> goods;  // `num` is the count on sale
  Text message = "";
  Mode mode = Mode::Ordinary;
  int startPrice = 0, price = 0;
  int bidder = 0;  // the highest; 0 without a bid
  int opened = 0;
  int biddingEnds = 0, ends = 0;  // they differ for an instant trade without a bid
  bool isOver = false;
};

// Puts up goods that the seller has handed over. The caller fills in seller, goods, message, mode,
// `startPrice` and `opened`; the lot is returned complete.
Lot open(Lot lot);
// Books a valid bid. A player pays from his bag; a resident's purse is the caller's matter.
void bid(Lot& lot, Account bidder, int stones);

bool isWatching(const Account& account, int lot);
// When his list is full an ended lot makes room; without one it refuses.
void watch(const Account& account, int lot);

// Tops up the lots that the residents keep for visitors of this realm.
void restockResidents(int realm);
// Lets a resident look at a player's lot within the next hours.
void inviteResidents(const Lot& lot);

// Remembers the goods that the player's last task asked for, which the search offers.
void noteWantedGoods(Account& account, const Text& name);

}  // namespace server::auction

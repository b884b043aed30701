#pragma once
#include "engine/object.h"
#include "net/protocol/auction_messages.h"

// The requests of the auction house (PM: 拍卖). Each reply opens or refreshes a window; goods and
// stones change only by the server's pushes.
namespace PM_Ma {

// Open the browse window, the sell window and the watch list.
void JingPai();
void Sell();
void GuanZhuWin();

// Counts the lots that a search finds.
void WS_FreePM_BaseType4Flush(const Ptr<WS_FreePM_GID_Type4Find>& findD);
// Lists a category and remembers it; `findD` may be none.
void PM_GID_Type(const Text& type, const Ptr<WS_FreePM_GID_Type4Find>& findD);
// The category listed last.
Text lastType();
// Lists a page of the lots of one name.
void FreePM_GID_Type(const WS_FreePM_GID_NameC& ask);
// Shows one lot: in the open detail window, or in a new one that hides `from`.
void WS_FreePM_GID_BuyOneRC(int pm_id, Object* from = nullptr);
// Shows a lot anew if the detail window is open on it.
void refreshIfShown(int pm_id);

// Bids `m` stones.
void WS_FreePM_JingPai(int pm_id, int m);
void WS_FreePM_Sell(const WS_FreePM_SellC& ask);
// Watches a lot, or stops watching it.
void WS_FreePM_GuanZhu(int pm_id, bool isGZ);

}  // namespace PM_Ma

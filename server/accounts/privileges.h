#pragma once
#include "promo/rules/lei_chong_data.h"
#include "server/frame/seat.h"

// What an account has by the jade that it has earned (config_leichong.json), and its videos. All
// jade that was ever paid counts; a save's growth is settled before the level changes.
namespace server::privileges {

// The row of his Vip level.
Ptr<LeiChongDataOneD> levelOf(const Account& account);
// `Account::rate` for a save: 1 in the other world, where no privilege holds.
double rateOf(Seat& seat, const char* rate);
// The rate that multiplies what he earns in contribution to a players' sect.
inline constexpr const char* kContributionRate = "contribution";

// The balance of other-world score. Nothing is pushed: the replies that show it carry it.
int score(Account& account);
void giveScore(Account& account, int count);
// Refuses when he has too little.
void takeScore(Account& account, int count);

// Counts a video that the client says was watched; refuses the twenty-first of a day. No game can
// show one, so it refuses all but those of a test.
void countVideo(Account& account);

}  // namespace server::privileges

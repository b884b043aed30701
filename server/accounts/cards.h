#pragma once
#include "server/frame/account.h"

// The month card and the year card of an account. Each has its own time, and both run at once.
namespace server::cards {

enum class Card { Month, Year };

// Whether either card is running.
bool hasAny(Account& account);
// Seconds; 0 when it isn't running.
int timeLeft(Account& account, Card card);
// "年卡", "月卡" or "无月卡".
Text kindOf(Account& account);
// Adds days to a card, and pushes that.
void extend(Account& account, Card card, int days);

}  // namespace server::cards

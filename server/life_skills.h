#pragma once
#include "base/text.h"

// Life skills grow by the deeds that features report, and four of those are scored by the week.
namespace server::lifeSkills {

// What an account has scored in a week of `weekOf` with "挖矿", "炼丹", "炼器" or "收获".
int weeklyScore(int account, const Text& deed, int week);

}  // namespace server::lifeSkills

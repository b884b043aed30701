#pragma once

class M_PData;

// What the story's dealings with persons bring.
namespace storyGains {

// Experience on one track from a match with somebody who has `his` on it, and has lost the part
// `wounded` of his health.
int ofMatch(double his, double mine, float wounded);
// Copper for help; the further the helper's stance is from the middle, the more.
int ofHelp(const M_PData& helper, int base);
// Copper that a person pays for protection.
int ofProtection(const M_PData& taker, const M_PData& payer);

}  // namespace storyGains

#pragma once

struct Press;

// What the words of the contests do.
namespace contestWords {

// Open the choice of the tiers, and the question before the void summit.
void offerTiers(Press& press);
void offerSummit(Press& press);
// Leads to the well, from which the summit is entered.
void walkToWell(Press& press);
void claim(Press& press);

// These act on the summit's group that the stone is named after; without one they do nothing.
void signUpAtStone(Press& press);
void showListOfStone(Press& press);
void matchAtStone(Press& press);
void claimAtStone(Press& press);
void showPointsOfStone(Press& press);
void tellTitlesOfStone(Press& press);

}  // namespace contestWords

#pragma once

struct Press;

// The words on another player's card. Without such a card they do nothing.
namespace cardWords {

// From the report form to his full card.
void showReported(Press& press);
// Asks, and reports him.
void report(Press& press);
// Lists his companions; shows the card of the one whose button was pressed.
void listCompanions(Press& press);
void showCompanion(Press& press);

}  // namespace cardWords

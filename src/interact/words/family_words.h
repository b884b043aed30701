#pragma once

struct Press;

// Renaming a son.
namespace familyWords {

// Opens the popup that asks for his new name, unless he has been renamed before.
void askForName(Press& p);
// Sends the name that was typed there.
void rename(Press& p);

}  // namespace familyWords

#pragma once

struct MB_RecData;
class SaveData;

// Writes the health and qi that the left side has left after a trial's fight into the save; nobody
// stays below 1 health. Other kinds of fights, and tribulations, leave no wounds.
void bookTrialWounds(SaveData& save, const MB_RecData& ended);

#pragma once
#include "base/text.h"

namespace platform {

// Where saves and settings lie; made at first use. No slash at the end.
const Text& dataFolder();
void setDataFolder(const Text& folder);
// The read-only data that comes with the game.
Text assetsFolder();
// The assets of the source tree that the program was built from; they may be gone.
Text sourceAssetsFolder();

// Small values that outlive the program, by key.
Text storedValue(const Text& key);
void storeValue(const Text& key, const Text& value);
void removeValue(const Text& key);
// The same for secrets: enciphered with a key that only this user can read.
Text storedSecret(const Text& key);
void storeSecret(const Text& key, const Text& value);

Text deviceId();

}  // namespace platform

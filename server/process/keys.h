#pragma once
#include "net/protocol/cipher_keys.h"

namespace server {

// The keys in the data folder's keys.json; the first start makes random ones.
Ptr<CipherKeys> storedKeys(const Text& folder);
// The keys that the game which has started this server writes to its input.
Ptr<CipherKeys> keysFromInput();
// The host that players.json names; none without that file.
Text storedHost(const Text& folder);
// Writes players.json: the deployment values with which a game reaches this server.
void writePlayersFile(const Text& folder, const Text& server, const CipherKeys& keys);

}  // namespace server

// Weak stand-ins for what engine/services.cpp will define, so that everybody can link and test
// meanwhile. Delete this file when that one has landed.
#include "engine/services.h"

#define PENDING __attribute__((weak))

namespace platform {
static Text folder = "/tmp/lumvael";
PENDING const Text& dataFolder() { return folder; }
PENDING void setDataFolder(const Text& f) { folder = f; }
PENDING Text assetsFolder() { return ASSETS_DIR; }
PENDING Text deviceId() { return "device"; }
PENDING Text storedSecret(const Text&) { return ""; }
PENDING void storeSecret(const Text&, const Text&) {}
}  // namespace platform

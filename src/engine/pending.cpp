// Weak stand-ins for what the engine's sources will define, so that everybody can link and test
// meanwhile. Delete this file when they have landed.
#include "engine/component.h"
#include "engine/scene.h"
#include "engine/services.h"
#include "engine/template.h"

#define PENDING __attribute__((weak))

PENDING Ptr<Template> Template::load(const Text&) { return New; }
PENDING Object* spawn(const Text& name, Object* parent) { return Object::create(name, parent); }

namespace platform {
PENDING const Text& dataFolder() {
  static const Text folder = "/tmp/lumvael";
  return folder;
}
PENDING Text assetsFolder() { return ASSETS_DIR; }
PENDING Text deviceId() { return "device"; }
PENDING Text storedSecret(const Text&) { return ""; }
PENDING void storeSecret(const Text&, const Text&) {}
}  // namespace platform

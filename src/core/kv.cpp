#include "core/kv.h"

#include "base/platform.h"
#include "core/deployment.h"

KV& KV::GI() {
  static KV* m_sKV = new KV(deployment("server"));
  return *m_sKV;
}

KV::KV(const Text& serverAddress)
    : m_sURL(serverAddress), LoginID(platform::deviceId()), CheatKey(deployment("cheat_key")) {
  init();
}

// Every test switch starts off; only a server on this machine keeps the ones a developer set.
void KV::init() {
  if (m_sURL == "127.0.0.1") {
    m_sURL = deployment("dev_server");
    return;
  }
  auto_jQ_save_idx = 0;
}

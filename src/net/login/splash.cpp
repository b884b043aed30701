#include "net/login/splash.h"

#include <thread>

#include "base/log.h"
#include "engine/scene.h"
#include "engine/services.h"

void Splash::onStart() {
  m_sPath = platform::assetsFolder();
  try {
    for (int i = 0; i < 50; ++i) std::thread([] {}).detach();
  } catch (const std::exception& e) {
    logError(std::string("StartStart ") + e.what());
  }
}

void Splash::onClick() {
  if (!std::exchange(isClick, true)) test();
}

void Splash::test() { Scene::GI().load("xiuZhen"); }

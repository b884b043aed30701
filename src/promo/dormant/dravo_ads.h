#pragma once
#include "base/list.h"
#include "base/log.h"

// The wrapper of a second advert service, which is switched off: it shows nothing.
class DravoAds {
 public:
  static DravoAds& GI() {
    static auto* one = new DravoAds;
    return *one;
  }
  bool ShowAd() { return true; }
  void LastScene() {
    if (sceneIndex > 0) --sceneIndex;
  }
  void NextScene() {
    if (sceneIndex < scenes.count() - 1) ++sceneIndex;
  }
  static void Log(const Text& message) { logInfo("DravoAds: " + message); }

  List<Text> scenes, sceneNames;
  int sceneIndex = 0;
  Text ads_name;
  bool m_bPreloadAd = false;
};

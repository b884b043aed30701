#pragma once
#include "core/loom.h"
#include "engine/scene.h"

// Runs the main-thread queue at the end of each frame.
class LoomPump : public Component {
 public:
  Ptr<Loom> loom = New;
  void onCreate() override {
    loom->open();
    Scene::GI().atFrameEnd([self = Ref<LoomPump>(this)] {
      if (self) self->loom->runFrame();
    });
  }
  void onStart() override { loom->listen(); }
  void onUpdate() override { loom->flushIfFull(); }
  void onDisable() override { loom->close(); }
  COMPONENT(LoomPump)
};

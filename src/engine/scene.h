#pragma once
#include <memory>

#include "engine/object.h"

// The running scene: its objects, its frames and the loading of the next one.
class Scene {
 public:
  static Scene& GI();

  // The topmost object; everything drawn and updated hangs below it.
  Object* root() const { return root_.get(); }
  // The first object of that name in the whole scene, active ones first; null when there is none.
  Object* find(std::string_view name) const;

  // Replaces the scene by assets/scenes/NAME.xml at the end of this frame. Static state survives.
  void load(const Text& name);
  // The same, spread over several frames. `progress` runs from 0 to 1, then the scene changes.
  void loadInBackground(const Text& name);
  float progress() const { return progress_; }
  const Text& name() const { return name_; }

  // One frame: input has been handed out before; then starts, updates, due calls and tweens, the
  // end-of-frame actions, and the end of what was destroyed.
  void step(float seconds);
  // Runs at the end of each frame, in order: the main-thread queue stands here.
  void atFrameEnd(std::function<void()> action);
  // Tells every component that the program ends.
  void quit();
  // Destroys everything; for tests.
  void clear();

 private:
  friend class Object;
  friend class Component;
  struct Inside;
  Scene();
  void loadNext();
  Ptr<Object> root_;
  Text name_;
  float progress_ = 0;
  std::unique_ptr<Inside> inside_;
};

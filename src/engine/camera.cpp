/*
 * Converts places between screen and scene through the camera created last, and gives scripts two
 * words that act as its input. Without a camera both conversions return what they were given.
 * Wheel and drag input lasts one frame, as the late update clears it.
 */
#include "engine/camera.h"

#include <cstdio>

#include "engine/screen.h"
#include "engine/script.h"
#include "engine/touch.h"

namespace {

Ref<Camera> mainCamera;

const bool knowsCameraWords = [] {
  registerScriptWord("wheel", [](ScriptPlayer&, const Text& rest) {
    float steps = 0;
    if (std::sscanf(rest.c_str(), "%f", &steps) != 1) throw ScriptFault("wheel STEPS");
    runFrame(1 / 60.f, [steps] { touch::wheel(touch::last(), steps); });
  });
  return registerScriptWord("pan", [](ScriptPlayer&, const Text& rest) {
    float right = 0, down = 0;
    if (std::sscanf(rest.c_str(), "%f %f", &right, &down) != 2) throw ScriptFault("pan right down");
    if (!mainCamera) throw ScriptFault("the scene has no camera");
    // The script counts down as positive, but y grows upwards.
    runFrame(1 / 60.f, [&] { mainCamera->middleDrag = {right, -down}; });
  });
}();

}  // namespace

Camera* Camera::main() { return mainCamera.get(); }

Vec2 Camera::toScene(Vec2 onScreen) {
  if (!mainCamera) return onScreen;
  // With size 2 and the camera's object at (100, 0), the screen's (50, 0) is the scene's (200, 0).
  return onScreen * mainCamera->size + mainCamera->object()->position();
}

Vec2 Camera::toScreen(Vec2 inScene) {
  if (!mainCamera) return inScene;
  return (inScene - mainCamera->object()->position()) * (1 / mainCamera->size);
}

Rect Camera::view() {
  const Vec2 corner{screen::width() / 2, screen::height() / 2};
  return Rect::between(toScene(corner * -1), toScene(corner));
}

void Camera::onCreate() { mainCamera = this; }

void Camera::onLateUpdate() {
  wheelSteps = 0;
  middleDrag = {};
}

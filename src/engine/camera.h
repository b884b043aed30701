#pragma once
#include "engine/component.h"
#include "engine/draw/rect.h"

// Zooms and pans the view of the scene: the screen's middle shows the place of the camera's object.
// Objects keep their places, and the pointer is converted before it reaches them. In a scene
// without a camera, places on the screen and in the scene are the same.
//
// Scripts: `wheel -1` turns the wheel over the last touch, `pan 200 0` drags with the middle
// button.
class Camera : public Component {
 public:
  // The camera of the running scene; null when it has none.
  static Camera* main();
  // Places on the screen count from its middle, in units of the layout.
  static Vec2 toScene(Vec2 onScreen);
  static Vec2 toScreen(Vec2 inScene);
  // The part of the scene that the screen shows.
  static Rect view();

  // The orthographic size: at 2 the screen shows twice as much in both directions.
  float size = 1;
  // This frame's input for whoever steers the camera: the steps of the wheel, and the way of the
  // mouse on the screen while its middle button was held.
  float wheelSteps = 0;
  Vec2 middleDrag;

  void onCreate() override;
  void onLateUpdate() override;
  COMPONENT(Camera, size)
};

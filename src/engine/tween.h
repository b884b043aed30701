#pragma once
#include "engine/component.h"

// Changes one value of an object smoothly. An object has at most one tween of each kind: starting
// a second one replaces the first, also from inside the first one's end action.
class Tween : public Component {
 public:
  enum Kind { Position, Scale, Rotation, Alpha, Progress };
  enum Ease { Linear, EaseIn, EaseOut, EaseInOut };

  // Starts towards `to` from the present value. 0 seconds jump to the end at once, and `onEnd` runs
  // in the next frame. Alpha acts on everything below the object.
  static Tween* position(Object* object, Vec2 to, float seconds, std::function<void()> onEnd = {});
  static Tween* scale(Object* object, Vec2 to, float seconds, std::function<void()> onEnd = {});
  static Tween* rotation(Object* object, float to, float seconds, std::function<void()> onEnd = {});
  static Tween* alpha(Object* object, float to, float seconds, std::function<void()> onEnd = {});
  // The fill of a progress bar or filled sprite.
  static Tween* progress(Object* object, float to, float seconds, std::function<void()> onEnd = {});

  // Stops the tween of a kind where it stands; its end action doesn't run.
  static void stop(Object* object, Kind kind);
  static bool isRunning(const Object* object, Kind kind);
  static Tween* find(const Object* object, Kind kind);

  int kind = Position;
  float from[2] = {}, to[2] = {};
  float seconds = 0.2f;
  float startDelay = 0;
  int ease = EaseOut;
  // Goes back and forth for ever.
  bool pingPong = false;
  // Runs when the end is reached; the tween is already at rest then and may be started again.
  std::function<void()> onEnd;

  void onUpdate() override;
  void onDestroy() override;
  COMPONENT(Tween, kind, seconds, startDelay, ease, pingPong)

 private:
  static Tween* begin(Object*, Kind, std::initializer_list<float> to, float seconds,
                      std::function<void()> onEnd);
  void reset();
  void play();
  void apply();
  float elapsed_ = 0, waited_ = 0;
  long asked_ = 0;  // the frame in which it was started
  bool running_ = false, backward_ = false;
};

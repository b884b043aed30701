#pragma once
#include "engine/widget.h"

// A place that takes touches: as large as its object's widget, or of a size of its own. Presses,
// clicks, drags and the wheel reach all components of the topmost area under the pointer.
class TouchArea : public Component {
 public:
  Vec2 size;  // 0: the widget's
  Vec2 offset;
  bool esc = false;  // Esc clicks it: the button that closes a window, or leads back in it
  Rect worldBounds() const;
  COMPONENT(TouchArea, size, offset, esc)
};

// The pointer: a finger or the mouse. The main loop and scripts feed it.
namespace touch {

// All input on or off: off, every touch is ignored until it is on again.
void setEnabled(bool on);
bool enabled();

// The last touch: in the scene, and in pixels of the screen.
Vec2 last();
Vec2 lastOnScreen();
bool isDown();
// Where the present press began, and who follows its drag: the pressed object or one above it.
Vec2 start();
Object* dragged();
// Which of the quick clicks on one spot the last one was: the second makes a double click.
int clicks();
// The topmost object under a point of the scene.
Object* under(Vec2 world);
// Every touch area under a point, topmost first; of one layer, or of all when it is below 0.
std::vector<Object*> allUnder(Vec2 world, int layer = -1);

// What the pointer does, at a point of the scene. A press, its release and a click (a release close
// to the press) reach the object that was pressed. A drag reaches it too, and the nearest object
// above it that wants drags of that direction. The wheel reaches the one under the pointer.
// The second click of a double click doesn't reach what the first one has brought under the finger.
void down(Vec2 world);
void move(Vec2 world);
void up(Vec2 world);
// The pointer is gone: a press ends without a click.
void cancel();
void wheel(Vec2 world, float steps);
// Esc, or a phone's back key: clicks the topmost area that has `esc`. What covers the screen hides
// those below it. False when there is nothing to go back from.
bool back();
// What was clicked last means something else from now on, as if it had just come under the finger.
void renewClicked();
// A server has answered the last click: what that brings under the finger has just come, too.
void answerClicked();
// Whether a press there is too soon after a click to be meant for what it would touch.
bool isTooSoon(Vec2 world);

}  // namespace touch

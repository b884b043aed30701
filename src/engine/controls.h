#pragma once
#include "base/listeners.h"
#include "engine/touch.h"

// A button's look: sinks a little while pressed, greys out when off, and may be chosen. What a
// press does, other components of its object or `clicked` decide. Its caption is the child "l".
class Button : public Component {
 public:
  Listeners<> clicked;
  bool usable = true;  // off: greyed out, clicks reach nobody
  bool sinks = true;
  void setUsable(bool on);
  // Shows it as the chosen one of several: a tab, a row.
  void setChosen(bool on);
  // Shows that a press can only be refused. It is taken all the same, and answered with the reason.
  void setFaded(bool on);
  void setCaption(const Text& text);
  Text caption() const;
  void onCreate() override;
  void onPress(bool down) override;
  void onDragStart() override { held_ = false; }
  void onClick() override;
  void onUpdate() override;
  void onDisable() override;
  // Runs at each click of any button that sinks: its sound.
  static inline std::function<void()> sound;
  COMPONENT(Button, usable, sinks)

 private:
  bool held_ = false, sinking_ = false;
};

// Where the mark lies that shows which part of a list or text is in sight, at the right edge of a
// view whose middle is 0. Empty when no more than a row's rim is hidden, and in a view that is too
// low for it. `value`: 0 at the start, 1 at the end.
Rect scrollMark(float edge, float height, float hidden, float value);

// Moves what is below it inside its clip rectangle: momentum, spring back at the ends, wheel.
// Rows stand at explicit places. The area itself and every touch area below it can be dragged.
class ScrollView : public Component {
 public:
  enum Movement { Vertical, Horizontal, Both };
  int movement = Vertical;
  float width = 0, height = 0;  // the visible part
  bool momentum = true;
  bool dragsWhenFits = false;  // content smaller than the view can be dragged, too
  float pageSize = 0;          // set: stops at multiples of this
  bool lockDirection = false;  // the first drag decides between horizontal and vertical

  // While a finger drags; while it glides or springs back after that; when the finger leaves; when
  // it has come to rest. A spring that code asked for only calls the last one.
  Listeners<> onDragged, onMomentum, onDragFinished, onStopped;

  // How far the content has moved from its start; y grows when scrolling down.
  Vec2 offset() const { return offset_; }
  void setOffset(Vec2 offset);
  // Back to the start, at rest.
  void resetPosition();
  // After rows were added or taken away: keeps the place as far as there is content.
  void updateBounds();
  // Moves smoothly; `onEnd` runs on arrival.
  void springTo(Vec2 offset, std::function<void()> onEnd = {}, float strength = 8);
  void centreOn(Object* child, std::function<void()> onEnd = {});
  bool isDragging() const { return motion_ == Dragged; }
  // The extent of the content, counted from this object's place when nothing has moved.
  Rect contentBounds() const;
  // Says how far the content reaches, for a list that makes its rows while it moves. An empty
  // rectangle: what the widgets below take.
  void setContentBounds(const Rect& content);
  // 0 at the start, 1 at the end.
  float scrollValue() const;
  Rect mark() const;
  // Takes a drag that began elsewhere, as if it had begun here.
  void drag(Vec2 distance);
  void dragEnd();
  // Stops it where it is; says whether it was gliding after a drag.
  bool halt();

  void onCreate() override;
  void onUpdate() override;
  void onDrag(Vec2 distance) override { drag(distance); }
  void onDragEnd() override { dragEnd(); }
  void onWheel(float steps) override;
  bool wantsDrag(Vec2 direction) const override;
  COMPONENT(ScrollView, movement, width, height, momentum, dragsWhenFits, pageSize, lockDirection)

 private:
  enum Motion { Rest, Dragged, Glide, Spring };
  void place(Vec2 offset);
  void rest();
  void startSpring(Vec2 offset, float strength, std::function<void()> onEnd, bool afterDrag);
  // The offsets at which the content's ends meet the view's.
  Rect range() const;
  Vec2 inRange(Vec2 offset) const;

  bool byMark_ = false;  // the finger has taken hold of the mark, and moves that
  Vec2 offset_, speed_, dragged_, target_;
  Motion motion_ = Rest;
  int locked_ = -1;
  float strength_ = 8, friction_ = 3;
  bool afterDrag_ = false;
  Rect content_;
  std::function<void()> springEnd_;
};

// One line of typed text. `changed` and `submitted` report what the player does, not the code.
class TextInput : public Component {
 public:
  enum Filter { Anything, Integer, FileName, Decimal, Alphanumeric };
  Text placeholder;
  int limit = 0;  // characters; 0: none
  int filter = Anything;
  bool secret = false;
  Listeners<> changed, submitted;

  const Text& value() const { return value_; }
  Text chosen() const;  // by mouse or keys: what is typed takes its place
  void setValue(const Text& value);
  void setFocus(bool on);
  bool hasFocus() const { return focused() == this; }
  // What the keyboard or an input method sends to the focused field.
  static void type(const Text& text);
  static void compose(const Text& text);  // not yet confirmed
  // "backspace", "delete", "left", "right", "home", "end", "enter", "tab", "all". With `chooses`
  // the caret chooses what it passes.
  static void key(const Text& key, bool chooses = false);
  static inline bool isShiftDown = false;  // then a click chooses, too
  static inline bool wasLeft = false;      // for another window: the next click is a first one
  static TextInput* focused();
  // Where the caret stands in the scene: an input method opens its list there.
  static Rect caretPlace();

  void onCreate() override;
  void onClick() override;
  bool wantsDrag(Vec2 way) const override;
  void onDrag(Vec2 distance) override;
  void onDragEnd() override { isChoosing_ = false; }
  void onUpdate() override;
  void onDisable() override { setFocus(false); }
  COMPONENT(TextInput, placeholder, limit, filter, secret, value_)

 private:
  // Whether a character with this first byte may follow what stands before it.
  bool fits(char c, std::string_view before) const;
  void edit(const Text& value, int caret);
  void removeChosen();
  // Where the caret goes for a point of the scene.
  int caretAt(Vec2 point) const;
  // The field after this one, of those beside it.
  TextInput* next();
  void show();
  Text value_ = "", composing_;
  int caret_ = 0, anchor_ = 0;  // what lies between them is chosen
  bool isChoosing_ = false;     // by a drag
  float clickedAt_ = 0;         // where in the scene
  float back_ = 0;              // how far a long text has moved to the left
  Ref<Label> label_;
  Ref<Widget> mark_, line_;  // the caret; the line below what is being composed
};

// A value from 0 to 1, dragged or tapped. With steps it stops at so many places.
class Slider : public Component {
 public:
  float value = 0;
  int steps = 0;
  Listeners<> changed;  // also when code sets the value
  void setValue(float v);
  void onCreate() override;
  void onPress(bool down) override;
  void onDrag(Vec2 distance) override;
  bool wantsDrag(Vec2 direction) const override;
  COMPONENT(Slider, value, steps)

 private:
  void follow();
  void show();
  Ref<Sprite> filled_;
  Ref<Object> thumb_;
};

class ProgressBar : public Widget {
 public:
  float value = 1;
  bool fromRight = false;
  bool echo = false;  // what it loses stays in sight for a moment
  void setValue(float v) { value = v; }
  void onUpdate() override;
  void draw(Canvas&, float alpha) override;
  COMPONENT(ProgressBar, width, height, pivot, depth, colour, alpha, value, fromRight, echo)

 private:
  float lost_ = 0, wait_ = 0;
};

class CheckBox : public Component {
 public:
  bool value = false;
  int group = 0;        // of boxes with one group number under one parent, one is on
  Listeners<> changed;  // the player's changes only
  void setValue(bool on);
  void onCreate() override;
  void onClick() override;
  COMPONENT(CheckBox, value, group)

 private:
  void show();
  Ref<Object> mark_;
};

// One of several texts; a tap opens the list.
class DropDown : public Component {
 public:
  List<Text> items = New;
  Listeners<> changed;  // also when code chooses
  const Text& value() const { return value_; }
  void setValue(const Text& item);
  void onCreate() override;
  void onClick() override;
  void onUpdate() override;
  void onDisable() override { close(); }
  COMPONENT(DropDown, items, value_)

 private:
  void show();
  void close();
  Text value_;
  Ref<Object> list_;
  Vec2 screen_;  // its size when the list opened
  Ref<Label> label_;
};

// Shows the text of its object's label character by character.
class Typewriter : public Component {
 public:
  float speed = 30;  // characters a second
  Listeners<> finished;
  void restart();
  void pause(bool on) { paused_ = on; }
  void finish();  // everything at once
  bool active() const { return running_; }
  void onCreate() override { restart(); }
  void onUpdate() override;
  COMPONENT(Typewriter, speed)

 private:
  float shown_ = 0;
  bool running_ = false, paused_ = false;
};

// Lines of text that grow downwards and can be scrolled; the oldest go beyond `history`.
class TextList : public Component {
 public:
  int history = 50;
  float width = 600, height = 160, size = 25;
  void setSize(float w, float h);
  void add(const Text& line);
  void clear();
  float scrollValue() const;  // 0: the oldest line, 1: the newest
  void setScrollValue(float v);
  Rect mark() const;
  int count() const { return lines_.count(); }
  const List<Text>& lines() const { return lines_; }
  // The link under the last touch; empty when there is none.
  Text linkUnderTouch() const;
  void onCreate() override;
  void onDrag(Vec2 distance) override;
  void onWheel(float steps) override;
  bool wantsDrag(Vec2 direction) const override;
  COMPONENT(TextList, history, width, height, size)

 private:
  void show();
  float hidden() const;  // how much longer the text is than the view
  List<Text> lines_ = New;
  Ref<Label> label_;
  float fromEnd_ = 0;
};

// A burst of sparks, specks or petals that flies and fades.
class Burst : public Widget {
 public:
  Text sprite = "circle";
  int count = 16;
  float speed = 240, seconds = 0.6f, size = 14;
  bool once = true;  // destroys its object when it is over
  void draw(Canvas&, float alpha) override;
  void onUpdate() override;
  COMPONENT(Burst, width, height, pivot, depth, colour, alpha, sprite, count, speed, seconds, size,
            once)

 private:
  float age_ = 0;
};

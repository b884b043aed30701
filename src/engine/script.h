#pragma once
#include <functional>
#include <memory>
#include <stdexcept>

#include "engine/draw/rect.h"
#include "engine/object.h"

// Thrown when a script's check fails.
struct ScriptFault : std::runtime_error {
  using runtime_error::runtime_error;
};

// Plays the real game from a text file, one command a line; `#` begins a comment:
//
//   tap 剧情模式          the topmost thing that shows this text or has this name
//   tap 360 900           a place, from the upper left corner of the 720 × 1280 layout
//   hold 剧情模式         the same for a second
//   drag 秦天 0 -300      from there, so far to the right and downwards; or `drag 360 900 0 -300`
//   type 张三             into the field that was tapped; `key enter` ends it
//   back                  what Esc does
//   see 行动力            fails when it isn't on the screen within 10 seconds of game time
//   not 错误              fails when it is there
//   wait 1.5              seconds of game time
//   shot map.png          a picture of the screen
//   screen                prints every visible text with its place
//   tidy                  fails when a text is cut off, too small or lies over another one
//   monkey 10000 7        so many random taps and drags, with this seed; draws now and then
//   repeat 5              plays the lines from here to `end` five times; blocks can nest
//   if 今日已尽           plays them once when this is on the screen now
//   until 战斗胜利        plays them again and again while it isn't
//   errors allowed        error lines in the log don't make the script fail
//   quit                  ends here
//
// `tap`, `hold` and `drag` wait like `see` and bring a list's hidden rows into view. `tap`
// comes too late for a double click; only a place given by numbers is touched at once. Features add
// words of their own with registerScriptWord: src/script/story_words.cpp tells `walk` and `meet`,
// login_words.cpp `enter`.
class ScriptPlayer {
 public:
  // A text that can be seen, and the part of it that isn't cut off, in the scene.
  struct Shown {
    Object* object;
    std::string text;
    Rect place;
    bool inReach;  // hidden only because its list has moved away
  };

  ScriptPlayer();
  ~ScriptPlayer();

  // Plays a file; true when every check passed.
  bool play(const std::string& file);
  // Runs one command. Throws ScriptFault.
  void run(const std::string& line);

  void frame();
  void wait(float seconds);
  // Waits for a text; false when it doesn't come.
  bool comes(const Text& text, float seconds = 10);
  bool isShown(const Text& text) const;
  void tap(const Text& what, float hold = 0);
  void tapAt(Vec2 place, float hold = 0);
  void drag(Vec2 from, Vec2 distance);
  // Draws a frame and throws it away, so that faults in drawing show.
  void draw();
  void shot(const std::string& file);
  void monkey(int touches, unsigned seed);
  // Optional hook: runs before each touch of the monkey, with the number of those before it.
  static inline std::function<void(int touch)> beforeMonkeyTouch;

  // From the bottom to the top.
  std::vector<Shown> texts() const;

 private:
  // Where a finger has to go to touch what shows this text or has this name.
  Vec2 find(const Text& what);
  // At once, as in a double click.
  void press(Vec2 place, float hold = 0);
  // Esc in place of a button that has `TouchArea::esc`, and a second tap on whatever else the first
  // has brought under the finger. A script has to pass all the same.
  void tapHastily(Vec2 place);
  bool findNow(const Text& what, bool partsToo, Vec2& place, bool& covered);
  std::string screenText() const;
  bool errorsAllowed_ = false, ended_ = false;
};

// Adds a command; `rest` is what follows the word on its line.
using ScriptWord = std::function<void(ScriptPlayer&, const Text& rest)>;
bool registerScriptWord(const char* word, ScriptWord action);

// One frame of the program with the game's guard around it. `input` comes first.
void runFrame(float seconds, const std::function<void()>& input = {});

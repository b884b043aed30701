#include "engine/script.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <random>
#include <sstream>

#include "base/log.h"
#include "engine/app.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/draw/canvas.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script_hooks.h"
#include "engine/services.h"

namespace {

constexpr float kFrame = 1 / 60.f;
constexpr float kPatience = 10;  // seconds of game time
constexpr float kPatienceCovered = 2;
constexpr float kPatienceExact = 1;
constexpr int kTouchesPerPicture = 50;  // of the monkey

std::map<std::string, ScriptWord, std::less<>>& addedWords() {
  static std::map<std::string, ScriptWord, std::less<>> all;
  return all;
}

// What a walk over everything drawn knows at an object.
struct Sight {
  Rect clip = Camera::view();
  float alpha = 1;
  bool inList = false;
};

// Visits every drawn object from the bottom to the top.
template <class Visit>
void walk(Object* o, Sight sight, Visit& visit) {
  if (!o->active()) return;
  sight.alpha *= o->alpha;
  if (sight.alpha < 0.1f) return;
  for (const Ptr<Component>& c : o->components()) {
    Panel* panel = c->asPanel();
    if (panel && panel->clips) sight.clip = sight.clip.common(panel->worldClip());
  }
  if (o->get<ScrollView>()) sight.inList = true;
  visit(o, sight);
  for (Object* child : inDrawingOrder(o)) walk(child, sight, visit);
}

// A place as a player reads it off a picture: from the upper left corner of the layout.
std::string onPicture(Vec2 place) {
  const Vec2 p = Camera::toScreen(place);
  return std::to_string(int(std::lround(p.x + 360))) + " " +
         std::to_string(int(std::lround(640 - p.y)));
}
Vec2 fromPicture(float x, float y) { return Camera::toScene({x - 360, 640 - y}); }

// Reads numbers from the start of a text; what follows them stays in it.
bool takeNumbers(std::string& text, std::initializer_list<float*> out) {
  std::istringstream in(text);
  for (float* f : out) {
    if (!(in >> *f)) return false;
  }
  std::string rest;
  std::getline(in, rest);
  text = rest;
  return true;
}

// The place that a text gives by its two numbers.
std::optional<Vec2> placeGiven(const Text& what) {
  std::string text = what.str();
  float x = 0, y = 0;
  if (!takeNumbers(text, {&x, &y}) || !Text(text).trim().empty()) return {};
  return fromPicture(x, y);
}

const TouchArea* areaAbove(const Object* o) {
  for (; o; o = o->parent()) {
    auto* area = o->get<TouchArea>();
    if (area && area->enabled) return area;
  }
  return nullptr;
}

// The first text on it; empty when there is none.
std::string captionOf(const Object* o) {
  const auto* label = o ? o->below<Label>() : nullptr;
  return label ? label->text().str() : "";
}

bool isBelow(const Object* o, const Object* above) {
  while (o && o != above) o = o->parent();
  return o != nullptr;
}

}  // namespace

bool registerScriptWord(const char* word, ScriptWord action) {
  addedWords()[word] = std::move(action);
  return true;
}

ScriptPlayer::ScriptPlayer() = default;
ScriptPlayer::~ScriptPlayer() = default;

std::vector<ScriptPlayer::Shown> ScriptPlayer::texts() const {
  std::vector<Shown> out;
  auto visit = [&](Object* o, const Sight& sight) {
    for (const Ptr<Component>& c : o->components()) {
      auto* label = dynamic_cast<Label*>(c.get());
      if (!label || label->text().empty() || label->alpha * sight.alpha < 0.1f) continue;
      Rect seen = o->rectToWorld(label->printed()).common(sight.clip);
      // The older lines of a log count as well: the player can scroll back to them.
      if (seen.height < 4 && o->above<TextList>()) seen = sight.clip;
      bool hidden = seen.width < 4 || seen.height < 4;
      if (hidden && !sight.inList) continue;
      Text text = label->markup ? Text(withoutMarkup(label->text())) : label->text();
      if (label->shown >= 0) text = text.sub(0, label->shown);  // still being written out
      if (!text.empty()) out.push_back({o, text.trim().str(), seen, hidden});
    }
  };
  walk(Scene::GI().root(), {}, visit);
  return out;
}

std::string ScriptPlayer::screenText() const {
  std::string out;
  for (const Shown& s : texts()) {
    if (!s.inReach) out += "  " + onPicture(s.place.centre()) + "  " + s.text + "\n";
  }
  return out;
}

bool ScriptPlayer::isShown(const Text& text) const {
  const auto all = texts();
  return std::any_of(all.begin(), all.end(), [&](const Shown& s) {
    return !s.inReach && s.text.find(text.str()) != std::string::npos;
  });
}

bool ScriptPlayer::findNow(const Text& what, bool partsToo, Vec2& place, bool& covered) {
  struct Candidate {
    Object* object;
    Rect place;
    int rank;  // the whole text, the name, a part of the text
    bool hidden;
  };
  std::vector<Candidate> all;
  for (const Shown& s : texts()) {
    if (s.text == what.str()) all.push_back({s.object, s.place, 0, s.inReach});
    else if (partsToo && s.text.find(what.str()) != s.text.npos) {
      all.push_back({s.object, s.place, 2, s.inReach});
    }
  }
  auto visit = [&](Object* o, const Sight& sight) {
    auto* area = o->name == what ? o->get<TouchArea>() : nullptr;
    if (!area) return;
    Rect seen = area->worldBounds().common(sight.clip);
    all.push_back({o, seen, 1, seen.width < 4 || seen.height < 4});
  };
  walk(Scene::GI().root(), {}, visit);
  std::reverse(all.begin(), all.end());
  std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) {
    return a.hidden != b.hidden ? b.hidden : a.rank < b.rank;
  });
  bool found = false;
  for (const Candidate& c : all) {
    if (c.hidden) {
      auto* list = c.object->above<ScrollView>();
      if (!found && list) list->centreOn(c.object);
      break;
    }
    Object* hit = touch::under(c.place.centre());
    const TouchArea* own = areaAbove(c.object);
    auto* button = hit ? hit->get<Button>() : nullptr;
    covered = !hit || !touch::enabled() || (own && !isBelow(hit, own->object())) ||
              (button && !button->usable);
    if (!found || !covered) place = c.place.centre();
    found = true;
    if (!covered) break;
  }
  return found;
}

Vec2 ScriptPlayer::find(const Text& what) {
  if (const std::optional<Vec2> given = placeGiven(what)) return *given;
  Vec2 place;
  bool found = false;
  double start = gameClock::real(), seen = -1;
  while (gameClock::real() - start < kPatience) {
    bool covered = false;
    // A log that mentions a button's word isn't the button that is about to appear.
    bool partsToo = gameClock::real() - start > kPatienceExact;
    const Vec2 before = place;
    const bool wasThere = found;
    found = findNow(what, partsToo, place, covered);
    // A player lets a window slide to its place first.
    const bool rests = wasThere && std::hypot(place.x - before.x, place.y - before.y) < 0.5f;
    if (found && !covered && (rests || gameClock::real() - start > 1)) return place;
    if (found && seen < 0) seen = gameClock::real();
    // What lies over it for longer gets the touch, as it would from a player.
    if (found && gameClock::real() - seen > kPatienceCovered) return place;
    frame();
  }
  throw ScriptFault("there is nothing to touch called " + what.str());
}

void ScriptPlayer::frame() { runFrame(kFrame); }

void ScriptPlayer::wait(float seconds) {
  for (int i = int(std::ceil(seconds / kFrame - 0.01f)); i > 0; --i) frame();
}

bool ScriptPlayer::comes(const Text& text, float seconds) {
  for (double start = gameClock::real(); gameClock::real() - start < double(seconds); frame()) {
    if (isShown(text)) return true;
  }
  return false;
}

void ScriptPlayer::press(Vec2 place, float hold) {
  runFrame(kFrame, [&] { touch::down(place); });
  wait(hold);
  runFrame(kFrame, [&] { touch::up(place); });
}

void ScriptPlayer::tapAt(Vec2 place, float hold) {
  while (touch::isTooSoon(place)) frame();
  if (appOptions().hasty && hold == 0) tapHastily(place);
  else press(place, hold);
}

void ScriptPlayer::tap(const Text& what, float hold) {
  if (const std::optional<Vec2> given = placeGiven(what)) press(*given, hold);
  else tapAt(find(what), hold);
}

void ScriptPlayer::tapHastily(Vec2 place) {
  const Ref<Object> touched = touch::under(place);
  const Object* byEsc = nullptr;  // a page's own way back lies over the window's cross
  auto visit = [&](const Object* o, const Sight&) {
    if (const auto* area = o->get<TouchArea>(); area && area->enabled && area->esc) byEsc = o;
  };
  walk(Scene::GI().root(), {}, visit);
  if (touched && touched == byEsc) return runFrame(kFrame, [] { touch::back(); });

  const std::string caption = captionOf(touched.get());
  press(place);
  for (int frames = 6; frames > 0; --frames) {
    const Object* now = touch::under(place);
    const bool isSame = touched && now && isBelow(now, touched.get());
    // A row that is made anew may well be tapped twice.
    if (now && !isSame && captionOf(now) != caption) return press(place);
    frame();
  }
}

void ScriptPlayer::drag(Vec2 from, Vec2 distance) {
  runFrame(kFrame, [&] { touch::down(from); });
  for (int i = 1; i <= 12; ++i) {
    runFrame(kFrame, [&] { touch::move(from + distance * (float(i) / 12)); });
  }
  runFrame(kFrame, [&] { touch::up(from + distance); });
}

void ScriptPlayer::monkey(int touches, unsigned seed) {
  std::mt19937 chance(seed);
  auto between = [&](float low, float high) {
    return low + (high - low) * float(chance() >> 8) / float(1 << 24);
  };
  auto anywhere = [&] {
    return Vec2{between(-0.5f, 0.5f) * screen::width(), between(-0.5f, 0.5f) * screen::height()};
  };
  for (int i = 0; i < touches; ++i) {
    if (beforeMonkeyTouch) runFrame(0, [&] { beforeMonkeyTouch(i); });
    float what = between(0, 1);
    Vec2 from = anywhere();
    // Places at random seldom hit a button, so most taps go to something that shows a text.
    if (what < 0.6f) {
      std::vector<Shown> shown = texts();
      std::erase_if(shown, [](const Shown& s) {
        const TouchArea* area = s.inReach ? nullptr : areaAbove(s.object);
        return !area || touch::under(s.place.centre()) != area->object();
      });
      if (!shown.empty()) from = shown[chance() % shown.size()].place.centre();
    }
    if (i % kTouchesPerPicture == kTouchesPerPicture - 1) draw();
    if (what < 0.85f) press(from);
    else if (what < 0.95f) drag(from, anywhere() - from);
    else runFrame(kFrame, [&] { touch::wheel(from, what < 0.97f ? 1.f : -1.f); });
    if (TextInput::focused() && what > 0.5f) runFrame(kFrame, [] { TextInput::type("道1[a"); });
    if (what > 0.95f && what < 0.955f) runFrame(kFrame, [] { touch::back(); });
    wait(between(0, 0.1f));
  }
}

void ScriptPlayer::draw() {
  const auto canvas = Canvas::inMemory(screen::pixelWidth() / 2, screen::pixelHeight() / 2);
  canvas->begin();
  drawScene(*canvas, Scene::GI().root());
  canvas->end();
}

void ScriptPlayer::shot(const std::string& file) {
  std::error_code ignored;
  std::filesystem::path folder = std::filesystem::path(file).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder, ignored);
  auto canvas = Canvas::inMemory(screen::pixelWidth(), screen::pixelHeight());
  // Twice: pictures that set their own size know it once they are drawn.
  for (int i = 0; i < 2; ++i) {
    canvas->begin();
    drawScene(*canvas, Scene::GI().root());
    canvas->end();
  }
  if (!canvas->savePng(file)) throw ScriptFault("can't write " + file);
}

void ScriptPlayer::run(const std::string& order) {
  const size_t blank = order.find(' ');
  const std::string word = order.substr(0, blank);
  const Text rest = blank == order.npos ? Text("") : Text(order.substr(blank + 1)).trim();
  std::string words = rest.str();
  float x = 0, y = 0;
  if (word == "tap") {
    tap(rest);
  } else if (word == "hold") {
    tap(rest, 1);
  } else if (word == "drag") {
    // The distance stands at the end; what comes before it is the place.
    size_t second = words.rfind(' '),
           first = second == words.npos ? second : words.rfind(' ', second - 1);
    std::string distance = first == words.npos ? "" : words.substr(first);
    if (!takeNumbers(distance, {&x, &y})) throw ScriptFault("drag WHAT right down");
    drag(find(words.substr(0, first)), {x, -y});
  } else if (word == "type") {
    if (!TextInput::focused()) throw ScriptFault("no field was tapped");
    runFrame(kFrame, [&] { TextInput::type(rest); });
  } else if (word == "key") {
    runFrame(kFrame, [&] { TextInput::key(rest); });
  } else if (word == "back") {
    runFrame(kFrame, [] { touch::back(); });
  } else if (word == "see") {
    if (!comes(rest, kPatience)) throw ScriptFault("it isn't on the screen");
  } else if (word == "not") {
    if (isShown(rest)) throw ScriptFault("it is on the screen");
  } else if (word == "wait") {
    if (!takeNumbers(words, {&x})) throw ScriptFault("wait how long?");
    wait(x);
  } else if (word == "shot") {
    shot(words);
  } else if (word == "screen") {
    std::printf("%s", screenText().c_str());
  } else if (word == "monkey") {
    if (!takeNumbers(words, {&x, &y})) throw ScriptFault("monkey HOW-MANY SEED");
    monkey(int(x), unsigned(y));
  } else if (word == "errors" && words == "allowed") {
    errorsAllowed_ = true;
  } else if (word == "quit") {
    ended_ = true;
  } else if (auto it = addedWords().find(word); it != addedWords().end()) {
    it->second(*this, rest);
  } else {
    throw ScriptFault("there is no such order");
  }
}

namespace {

bool opensBlock(const std::string& line) {
  return line.starts_with("repeat ") || line.starts_with("if ") || line.starts_with("until ");
}

size_t endOfBlock(const std::vector<std::string>& lines, size_t first) {
  int depth = 0;
  for (size_t i = first; i < lines.size(); ++i) {
    depth += int(opensBlock(lines[i])) - int(lines[i] == "end");
    if (depth == 0) return i;
  }
  return lines.size();
}

// Whether the block that `line` opens is played once more after so many rounds.
bool playsBlock(const ScriptPlayer& player, const std::string& line, int rounds) {
  constexpr int kMostRounds = 200;
  const std::string rest = line.substr(line.find(' ') + 1);
  if (line.starts_with("repeat ")) return rounds < std::atoi(rest.c_str());
  if (line.starts_with("if ")) return rounds == 0 && player.isShown(rest);
  if (rounds > kMostRounds) throw ScriptFault("it never comes");
  return !player.isShown(rest);
}

}  // namespace

bool ScriptPlayer::play(const std::string& file) {
  std::ifstream in(file);
  if (!in) {
    std::fprintf(stderr, "can't read the script %s\n", file.c_str());
    return false;
  }
  const int errors = errorCount();
  std::vector<std::string> lines;
  for (std::string line; std::getline(in, line);) {
    line = line.substr(0, line.find('#'));
    lines.push_back(Text(line).trim().str());
  }
  auto passes = [&](size_t number, const std::string& line, const std::function<void()>& step) {
    try {
      step();
      return true;
    } catch (const std::exception& e) {
      const std::string picture = platform::dataFolder().str() + "/failed.png";
      std::fprintf(stderr, "%s:%zu: %s: %s\nOn the screen (%s):\n%s", file.c_str(), number,
                   line.c_str(), e.what(), picture.c_str(), screenText().c_str());
      try {
        shot(picture);
      } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
      }
      return false;
    }
  };
  struct Block {
    size_t first;  // the line that opens it
    int rounds;    // how often it has been played
  };
  std::vector<Block> blocks;
  for (size_t i = 0; !ended_ && i < lines.size(); ++i) {
    if (lines[i].empty()) continue;
    const bool isEnd = lines[i] == "end" && !blocks.empty();
    if (isEnd || opensBlock(lines[i])) {
      if (isEnd) ++blocks.back().rounds;
      else blocks.push_back({i, 0});
      const Block block = blocks.back();
      bool again = false;
      if (!passes(i + 1, lines[block.first],
                  [&] { again = playsBlock(*this, lines[block.first], block.rounds); }))
        return false;
      i = again ? block.first : endOfBlock(lines, block.first);
      if (!again) blocks.pop_back();
      continue;
    }
    const std::string& line = lines[i];
    if (!passes(i + 1, line, [&] { run(line); })) return false;
  }
  const auto& atEnd = scriptHooks().atEnd;
  if (atEnd && !passes(lines.size(), "at the end", [&] { atEnd(*this); })) return false;
  if (errorCount() > errors && !errorsAllowed_) {
    std::fprintf(stderr, "%s: %d error lines were logged\n", file.c_str(), errorCount() - errors);
    return false;
  }
  return true;
}

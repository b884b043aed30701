#include "engine/app.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <thread>

#include "base/log.h"
#include "engine/controls.h"
#include "engine/draw/canvas.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "engine/services.h"
#include "engine/sound/sound.h"

namespace fs = std::filesystem;

namespace {

constexpr char kHelp[] =
    "lumvael [--data DIR] [--fresh] [--seed N] [--size WxH] [--run FILE]\n"
    "  --run FILE   plays a script without a window; src/engine/script.h tells its words\n"
    "  --data DIR   keeps saves and settings there\n"
    "  --fresh      begins with that folder empty (only together with --data)\n"
    "  --seed N     fixes chance\n"
    "  --size WxH   the size of the window, or of a script's pictures\n"
    "In the game: Esc goes back, F11 is full screen.\n";
// Lies in every data folder, so that --fresh never empties another one.
constexpr char kMark[] = "lumvael.txt";

AppOptions options;
bool quitting = false;
std::function<void(const std::function<void()>&)> frameGuard;
std::function<bool()> waitingTest;

bool prepareData(const AppOptions& o) {
  if (o.data.empty()) return true;
  std::error_code fault;
  if (o.fresh && fs::exists(o.data) && !fs::is_empty(o.data, fault)) {
    if (!fs::exists(fs::path(o.data) / kMark)) {
      std::fprintf(stderr, "%s isn't a data folder of this game: nothing is deleted\n",
                   o.data.c_str());
      return false;
    }
    for (const auto& entry : fs::directory_iterator(o.data, fault)) {
      fs::remove_all(entry.path(), fault);
    }
  }
  platform::setDataFolder(fs::absolute(o.data).lexically_normal().string());
  return true;
}

void markData() {
  const std::string file = platform::dataFolder().str() + "/" + kMark;
  if (fs::exists(file)) return;
  if (std::FILE* f = std::fopen(file.c_str(), "w")) {
    std::fputs("Saves and settings of Lumvael.\n", f);
    std::fclose(f);
  }
}

// ---- the window ----

class Window {
 public:
  bool open();
  void run();
  ~Window();

 private:
  void handle(const SDL_Event&);
  void key(const SDL_KeyboardEvent&);
  void followSize();
  void followInput();
  Vec2 place(int x, int y) const { return canvas_->fromWindow(float(x), float(y)); }

  SDL_Window* window_ = nullptr;
  std::unique_ptr<Canvas> canvas_;
  const TextInput* field_ = nullptr;  // the one that the input method serves; may be gone
  SDL_Rect caret_{};                  // where it was told to open its list
};

bool Window::open() {
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // A click on a window behind others means what it points at.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // The field shows what an input method is composing; the method shows its list.
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  const bool started = SDL_Init(SDL_INIT_VIDEO) == 0;
  // Without a screen, a driver that shows nothing may take its place unasked.
  const std::string driver = started ? SDL_GetCurrentVideoDriver() : "";
  const bool unseen = driver == "offscreen" || driver == "dummy";
  if (!started || (unseen && !std::getenv("SDL_VIDEODRIVER"))) {
    std::fprintf(stderr,
                 "There is no screen to open a window on.\n"
                 "Without one, the game can be played from a script: --run FILE\n");
    return false;
  }
  int width = options.width, height = options.height;
  SDL_Rect room;
  if (!options.sized && SDL_GetDisplayUsableBounds(0, &room) == 0) {
    // As large as the screen allows, with some space for the window's frame.
    float fit = std::min(float(room.w) / float(width), float(room.h - 40) / float(height));
    width = int(float(width) * fit), height = int(float(height) * fit);
  }
  window_ = SDL_CreateWindow("修真", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  try {
    if (!window_) throw std::runtime_error(SDL_GetError());
    canvas_ = Canvas::forWindow(window_);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "The window can't be opened: %s\n", e.what());
    return false;
  }
  SDL_SetWindowMinimumSize(window_, 180, 320);
  SDL_StopTextInput();
  followSize();
  return true;
}

Window::~Window() {
  canvas_.reset();
  if (window_) SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::followSize() {
  int width = 0, height = 0;
  SDL_GetWindowSizeInPixels(window_, &width, &height);
  screen::setPixels(width, height);
}

// The system's input method follows the field that is being typed into.
void Window::followInput() {
  const TextInput* field = TextInput::focused();
  if (field != field_) {
    // Also from one field to another: what was being composed doesn't follow.
    SDL_StopTextInput();
    if (field) SDL_StartTextInput();
    field_ = field;
    caret_ = {};
  }
  if (!field) return;
  Rect caret = TextInput::caretPlace();
  Point corner = canvas_->toWindow({caret.x, caret.top()});
  Point end = canvas_->toWindow({caret.right(), caret.y});
  SDL_Rect area{int(corner.x), int(corner.y), int(end.x - corner.x) + 1, int(end.y - corner.y)};
  if (SDL_RectEquals(&area, &caret_)) return;
  caret_ = area;
  SDL_SetTextInputRect(&area);
}

void Window::key(const SDL_KeyboardEvent& e) {
  const SDL_Keycode k = e.keysym.sym;
  const bool control = e.keysym.mod & (KMOD_CTRL | KMOD_GUI);
  const bool full = SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN_DESKTOP;
  if (k == SDLK_F11 || (k == SDLK_RETURN && e.keysym.mod & KMOD_ALT)) {
    SDL_SetWindowFullscreen(window_, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  } else if (TextInput* input = TextInput::focused()) {
    static const std::pair<SDL_Keycode, const char*> kKeys[] = {
        {SDLK_BACKSPACE, "backspace"}, {SDLK_DELETE, "delete"}, {SDLK_LEFT, "left"},
        {SDLK_RIGHT, "right"},         {SDLK_HOME, "home"},     {SDLK_END, "end"},
        {SDLK_RETURN, "enter"},        {SDLK_KP_ENTER, "enter"}};
    for (const auto& [code, name] : kKeys) {
      if (k == code) return TextInput::key(name);
    }
    if (k == SDLK_ESCAPE) input->setFocus(false);
    if (control && k == SDLK_v) TextInput::type(platform::clipboard());
    if (control && k == SDLK_c && !input->secret) platform::setClipboard(input->value());
  } else if (k == SDLK_ESCAPE && !e.repeat) {
    if (!touch::back() && full) SDL_SetWindowFullscreen(window_, 0);
  }
}

void Window::handle(const SDL_Event& e) {
  switch (e.type) {
    case SDL_QUIT: quitting = true; break;
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) followSize();
      if (e.window.event == SDL_WINDOWEVENT_EXPOSED) canvas_->refresh();
      break;
    case SDL_MOUSEBUTTONDOWN:
      if (e.button.button == SDL_BUTTON_LEFT) touch::down(place(e.button.x, e.button.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (e.button.button == SDL_BUTTON_LEFT) touch::up(place(e.button.x, e.button.y));
      break;
    case SDL_MOUSEMOTION: touch::move(place(e.motion.x, e.motion.y)); break;
    case SDL_MOUSEWHEEL: touch::wheel(touch::last(), e.wheel.preciseY); break;
    case SDL_KEYDOWN: key(e.key); break;
    case SDL_TEXTINPUT: TextInput::type(e.text.text); break;
    case SDL_TEXTEDITING: TextInput::compose(e.edit.text); break;
    case SDL_TEXTEDITING_EXT:  // a long one
      TextInput::compose(e.editExt.text);
      SDL_free(e.editExt.text);
      break;
    default: break;
  }
}

void Window::run() {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::microseconds kFrame(16667);
  auto last = Clock::now();
  auto next = last;
  while (!quitting) {
    const auto now = Clock::now();
    // A pause of the whole machine isn't a leap in the game.
    const float passed = std::min(std::chrono::duration<float>(now - last).count(), 0.1f);
    last = now;
    runFrame(passed, [&] {
      for (SDL_Event e; SDL_PollEvent(&e);) handle(e);
      followInput();
    });
    canvas_->begin();
    drawScene(*canvas_, Scene::GI().root());
    canvas_->end();
    next = std::max(next + kFrame, Clock::now() - kFrame);
    std::this_thread::sleep_until(next);
  }
}

}  // namespace

bool readOptions(int count, char** words, AppOptions& out) {
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const char* value = i + 1 < count ? words[i + 1] : nullptr;
    bool good = true;
    if (word == "--help" || word == "-h") {
      out.help = true;
      continue;
    } else if (word == "--fresh") {
      out.fresh = true;
      continue;
    } else if (!value) {
      good = false;
    } else if (word == "--run") {
      out.script = value;
    } else if (word == "--data") {
      out.data = value;
    } else if (word == "--seed") {
      char* end = nullptr;
      out.seed = std::strtol(value, &end, 10);
      good = *value && !*end && out.seed >= 0;
    } else if (word == "--size") {
      int used = 0;
      good = std::sscanf(value, "%dx%d%n", &out.width, &out.height, &used) == 2 && !value[used] &&
             std::min(out.width, out.height) >= 100 && std::max(out.width, out.height) <= 8192;
      out.sized = true;
    } else {
      good = false;
    }
    if (!good) {
      std::fprintf(stderr, "%s%s%s isn't understood; --help tells what is\n", word.c_str(),
                   value ? " " : "", value ? value : "");
      return false;
    }
    ++i;
  }
  if (out.fresh && out.data.empty()) {
    std::fprintf(stderr, "--fresh needs --data DIR: it never empties the player's own folder\n");
    return false;
  }
  return true;
}

const AppOptions& appOptions() { return options; }

void setFrameGuard(std::function<void(const std::function<void()>&)> g) { frameGuard = std::move(g); }
void setWaitingTest(std::function<bool()> test) { waitingTest = std::move(test); }

void quitApp() {
  if (options.script.empty()) quitting = true;
  else logInfo("the game asks to quit");
}

void runFrame(float seconds, const std::function<void()>& input) {
  auto frame = [&] {
    if (input) input();
    Scene::GI().step(seconds);
  };
  frameGuard ? frameGuard(frame) : frame();
  if (!options.script.empty() && waitingTest && waitingTest()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
}

int runApp(const AppOptions& o) {
  options = o;
  if (o.help) {
    std::fputs(kHelp, stdout);
    return 0;
  }
  if (!prepareData(o)) return 2;
  markData();
  setLogFile(platform::dataFolder().str() + "/log.txt");
  screen::setPixels(o.width, o.height);
  int result = 0;
  if (!o.script.empty()) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Scene::GI().load("Load");
    result = ScriptPlayer().play(o.script) ? 0 : 1;
  } else {
    Window window;
    if (!window.open()) return 2;
    Scene::GI().load("Load");
    window.run();
  }
  runFrame(0, [] { Scene::GI().quit(); });
  Scene::GI().clear();
  sound::close();
  return result;
}

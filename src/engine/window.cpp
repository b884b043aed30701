#include "engine/window.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <thread>

#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "engine/services.h"

namespace {

constexpr Uint32 kSecondClose = 600;  // ms within which it belongs to a double click

}  // namespace

bool Window::open(const AppOptions& options) {
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // A click on a window behind others means what it points at.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // The field shows what an input method is composing; the method itself shows its list.
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  // The window's ✕ is a question; only the end of the desktop's session is SDL_QUIT.
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  const bool started = SDL_Init(SDL_INIT_VIDEO) == 0;
  // A terminal that is closed ends the game as the desktop does, which SDL turns into SDL_QUIT.
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
    std::signal(SIGHUP, SIG_IGN);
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
  int left = SDL_WINDOWPOS_CENTERED, top = SDL_WINDOWPOS_CENTERED;
  SDL_Rect room;
  if (!options.sized && SDL_GetDisplayUsableBounds(0, &room) == 0) {
    // As large as the desktop's panels allow, and between them, with some space for the frame.
    room.h -= 40;
    float fit = std::min(float(room.w) / float(width), float(room.h) / float(height));
    width = int(float(width) * fit), height = int(float(height) * fit);
    left = room.x + (room.w - width) / 2, top = room.y + (room.h - height) / 2;
  }
  window_ = SDL_CreateWindow("修真", left, top, width, height,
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
  Point corner = canvas_->toWindow(Camera::toScreen({caret.x, caret.top()}));
  Point end = canvas_->toWindow(Camera::toScreen({caret.right(), caret.y}));
  SDL_Rect area{int(corner.x), int(corner.y), int(end.x - corner.x) + 1, int(end.y - corner.y)};
  if (SDL_RectEquals(&area, &caret_)) return;
  caret_ = area;
  SDL_SetTextInputRect(&area);
}

void Window::setFull(bool on) {
  if (on) wasMaximized_ = SDL_GetWindowFlags(window_) & SDL_WINDOW_MAXIMIZED;
  SDL_SetWindowFullscreen(window_, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!on && wasMaximized_) SDL_MaximizeWindow(window_);
}

void Window::key(const SDL_KeyboardEvent& e) {
  const SDL_Keycode k = e.keysym.sym;
  const bool control = e.keysym.mod & (KMOD_CTRL | KMOD_GUI);
  const bool full = SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN_DESKTOP;
  composed_ = false;
  if (k == SDLK_F11 || (k == SDLK_RETURN && e.keysym.mod & KMOD_ALT)) {
    if (!e.repeat) setFull(!full);
  } else if (TextInput* input = TextInput::focused()) {
    static const std::pair<SDL_Keycode, const char*> kKeys[] = {
        {SDLK_BACKSPACE, "backspace"}, {SDLK_DELETE, "delete"},  {SDLK_LEFT, "left"},
        {SDLK_RIGHT, "right"},         {SDLK_HOME, "home"},      {SDLK_END, "end"},
        {SDLK_RETURN, "enter"},        {SDLK_KP_ENTER, "enter"}, {SDLK_TAB, "tab"}};
    const bool shift = e.keysym.mod & KMOD_SHIFT;
    if (control && input->filter != TextInput::Anything) {  // which holds one word
      if (k == SDLK_LEFT) return TextInput::key("home", shift);
      if (k == SDLK_RIGHT) return TextInput::key("end", shift);
      if (k == SDLK_BACKSPACE && !input->chosen()) TextInput::key("home", true);
      if (k == SDLK_DELETE && !input->chosen()) TextInput::key("end", true);
    }
    for (const auto& [code, name] : kKeys) {
      if (k == code) return TextInput::key(name, shift);
    }
    if (k == SDLK_ESCAPE) input->setFocus(false);
    if (control && k == SDLK_a) TextInput::key("all");
    if (control && k == SDLK_v) TextInput::type(platform::clipboard());
    if (control && (k == SDLK_c || k == SDLK_x) && !input->secret) {
      const Text chosen = input->chosen();
      platform::setClipboard(chosen ? chosen : input->value());
      if (chosen && k == SDLK_x) TextInput::key("delete");
    }
  } else if (k == SDLK_ESCAPE && !e.repeat) {
    if (!touch::back() && full) setFull(false);
  }
}

Vec2 Window::place(int x, int y) const {
  return Camera::toScene(canvas_->fromWindow(float(x), float(y)));
}

void Window::move(const SDL_MouseMotionEvent& e) {
  touch::move(place(e.x, e.y));
  Camera* camera = Camera::main();
  if (!camera || !(e.state & SDL_BUTTON_MMASK)) return;
  const Vec2 way = place(e.x, e.y) - place(e.x - e.xrel, e.y - e.yrel);
  camera->middleDrag = camera->middleDrag + way * (1 / camera->size);
}

bool Window::typesSecret() { return TextInput::focused() && TextInput::focused()->secret; }

void Window::compose(const char* text) {
  composed_ |= *text != 0;
  if (!typesSecret()) TextInput::compose(text);
}

void Window::handle(const SDL_Event& e) {
  switch (e.type) {
    case SDL_QUIT:  // the end of the desktop's session waits for no answer
      mayClose();
      close();
      break;
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) followSize();
      if (e.window.event == SDL_WINDOWEVENT_EXPOSED) canvas_->refresh();
      if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) touch::cancel(), TextInput::wasLeft = true;
      if (e.window.event == SDL_WINDOWEVENT_CLOSE) {
        const Uint32 before = std::exchange(askedToClose_, e.window.timestamp);
        if (askedToClose_ - before > kSecondClose && mayClose()) close();
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
      TextInput::isShiftDown = SDL_GetModState() & KMOD_SHIFT;
      if (e.button.button == SDL_BUTTON_LEFT) touch::down(place(e.button.x, e.button.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (e.button.button == SDL_BUTTON_LEFT) touch::up(place(e.button.x, e.button.y));
      break;
    case SDL_MOUSEMOTION: move(e.motion); break;
    case SDL_MOUSEWHEEL: touch::wheel(touch::last(), e.wheel.preciseY); break;
    case SDL_KEYDOWN: key(e.key); break;
    case SDL_TEXTINPUT:
      // Nobody sees what an input method has made of a password.
      if (!composed_ || !typesSecret()) TextInput::type(e.text.text);
      break;
    case SDL_TEXTEDITING: compose(e.edit.text); break;
    case SDL_TEXTEDITING_EXT:  // a long one
      compose(e.editExt.text);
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
  while (!closing_) {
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

void Window::showMessage(const char* text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Lumvael", text, nullptr);
}

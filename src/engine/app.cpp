/*
 * Takes the program from its options to its exit code: runApp settles the data folder, then
 * runGame plays a script or opens a window, and both ways end in the same shutdown. runFrame puts
 * a frame's input and the scene's step inside one guard. A copy of the options tells quitApp and
 * runFrame whether a script is playing.
 */
#include "engine/app.h"

#include <chrono>
#include <ctime>
#include <filesystem>
#include <optional>
#include <thread>

#include "base/files.h"
#include "base/log.h"
#include "engine/data_folder.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "engine/script_hooks.h"
#include "engine/services.h"
#include "engine/sound/sound.h"
#include "engine/window.h"

namespace fs = std::filesystem;

namespace {

AppOptions options;
std::function<void(const std::function<void()>&)> frameGuard;
std::function<bool()> waitingTest, closeTest;

// Plays the script, or runs the window, until it ends; returns the exit code.
int runGame(const AppOptions& o) {
  setLogFile(platform::dataFolder().str() + "/log.txt");
  screen::setPixels(o.width, o.height);
  int result = 0;
  if (!o.script.empty()) {
    // Scripts are silent and live in China. Set before the sound's thread reads the environment.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("TZ", "CST-8", 1);
    tzset();
    Scene::GI().load(o.firstScene);
    result = ScriptPlayer().play(o.script) ? 0 : 1;
  } else {
    Window window;
    if (!window.open(o)) return 2;
    Scene::GI().load(o.firstScene);
    window.run();
  }
  // Quitting is the input of a frame of zero seconds, so it runs inside the guard, and a script's
  // afterFrame hook is passed over. The scene is cleared before the sound closes.
  runFrame(0, [] { Scene::GI().quit(); });
  Scene::GI().clear();
  sound::close();
  finishWrites();
  return result;
}

}  // namespace

const AppOptions& appOptions() { return options; }

void setFrameGuard(std::function<void(const std::function<void()>&)> g) {
  frameGuard = std::move(g);
}
void setWaitingTest(std::function<bool()> test) { waitingTest = std::move(test); }

void setCloseTest(std::function<bool()> mayClose) { closeTest = std::move(mayClose); }
bool mayClose() { return !closeTest || closeTest(); }

void quitApp() {
  if (options.script.empty()) Window::close();
  else logInfo("the game asks to quit");
}

void runFrame(float seconds, const std::function<void()>& input) {
  auto frame = [&] {
    if (input) input();
    Scene::GI().step(seconds);
  };
  // The guard gets the whole frame as a function and has to call it, or neither input nor step
  // happens.
  frameGuard ? frameGuard(frame) : frame();
  if (options.script.empty()) return;
  if (seconds > 0 && scriptHooks().afterFrame) scriptHooks().afterFrame(seconds);
  if (waitingTest && waitingTest()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
}

int runApp(const AppOptions& o) {
  options = o;
  if (o.help) return 0;
  // A script never plays on the player's own saves by accident.
  const bool isTemporary = !o.script.empty() && o.data.empty();
  // Declared outside the try so that it can be built inside, where its errors are caught, and
  // still last until the game has ended.
  std::optional<DataFolder> folder;
  try {
    if (isTemporary) options.data = DataFolder::makeTemporary().string();
    if (!options.data.empty()) {
      // Comes before the DataFolder is built, since that is given the platform's current folder.
      platform::setDataFolder(fs::absolute(options.data).lexically_normal().string());
    }
    folder.emplace(platform::dataFolder().str(), o.fresh);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    if (o.script.empty()) Window::showMessage(error.what());
    return 2;
  }
  const int result = runGame(options);
  std::error_code ignored;
  if (isTemporary && result == 0) fs::remove_all(options.data, ignored);  // else keep failed.png
  return result;
}

#include "engine/app.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "base/log.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "engine/services.h"
#include "engine/sound/sound.h"
#include "engine/window.h"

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

void setFrameGuard(std::function<void(const std::function<void()>&)> g) {
  frameGuard = std::move(g);
}
void setWaitingTest(std::function<bool()> test) { waitingTest = std::move(test); }

void quitApp() {
  if (options.script.empty()) Window::close();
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
    if (!window.open(o)) return 2;
    Scene::GI().load("Load");
    window.run();
  }
  runFrame(0, [] { Scene::GI().quit(); });
  Scene::GI().clear();
  sound::close();
  return result;
}

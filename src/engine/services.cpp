#include "engine/services.h"

#include <SDL.h>

#include <algorithm>
#include <filesystem>
#include <mutex>

#include "base/log.h"
#include "engine/app.h"

namespace fs = std::filesystem;

extern const char* const assetsOfSources;  // written by the build

namespace {

std::recursive_mutex folderLock;
Text folder;

}  // namespace

namespace platform {

const Text& dataFolder() {
  std::lock_guard guard(folderLock);
  if (folder.empty()) {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    setDataFolder(data && *data ? Text(data) + "/lumvael"
                                : Text(home ? home : "/tmp") + "/.local/share/lumvael");
  }
  return folder;
}

void setDataFolder(const Text& f) {
  std::lock_guard guard(folderLock);
  folder = f;
  std::error_code fault;
  fs::create_directories(folder.str(), fault);
  if (fault) logError("can't make the folder " + folder.str() + ": " + fault.message());
}

Text assetsFolder() {
  // The folder of the sources, or the one beside an installed program.
  static const Text found = [] {
    if (fs::exists(assetsOfSources)) return Text(assetsOfSources);
    std::error_code fault;
    return Text((fs::read_symlink("/proc/self/exe", fault).parent_path() / "assets").string());
  }();
  return found;
}

Text clipboard() {
  char* text = SDL_GetClipboardText();
  Text out = text ? text : "";
  SDL_free(text);
  return out;
}

void setClipboard(const Text& text) { SDL_SetClipboardText(text.c_str()); }

bool openPage(const Text& url) {
  const std::string lower = url.lower().str();
  bool clean = std::none_of(lower.begin(), lower.end(), [](char c) { return c > 0 && c <= ' '; });
  if (!clean || !(lower.starts_with("http://") || lower.starts_with("https://"))) {
    logWarning("refuses to open " + url.str());
    return false;
  }
  logInfo("opens the page " + url.str());
  return !appOptions().script.empty() || SDL_OpenURL(url.c_str()) == 0;
}

}  // namespace platform

namespace {

template <class Service>
std::unique_ptr<Service>& serviceOf() {
  static auto one = std::make_unique<Service>();
  return one;
}
template <class Service>
void replace(std::unique_ptr<Service> by) {
  serviceOf<Service>() = by ? std::move(by) : std::make_unique<Service>();
}

}  // namespace

Adverts& adverts() { return *serviceOf<Adverts>(); }
Sharing& sharing() { return *serviceOf<Sharing>(); }
OutsideLogin& outsideLogin() { return *serviceOf<OutsideLogin>(); }
PlayTimeLimits& playTimeLimits() { return *serviceOf<PlayTimeLimits>(); }
void setAdverts(std::unique_ptr<Adverts> by) { replace(std::move(by)); }
void setSharing(std::unique_ptr<Sharing> by) { replace(std::move(by)); }
void setOutsideLogin(std::unique_ptr<OutsideLogin> by) { replace(std::move(by)); }
void setPlayTimeLimits(std::unique_ptr<PlayTimeLimits> by) { replace(std::move(by)); }

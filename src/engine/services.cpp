#include "engine/services.h"

#include <SDL.h>

#include <algorithm>
#include <filesystem>

#include "base/log.h"
#include "engine/app.h"

namespace platform {

// A run without a window has a clipboard of its own.
static Text windowlessClipboard = "";

Text clipboard() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return windowlessClipboard;
  char* text = SDL_GetClipboardText();
  Text out = text ? text : "";
  SDL_free(text);
  return out;
}

void setClipboard(const Text& text) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
  else windowlessClipboard = text;
}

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

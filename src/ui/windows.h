#pragma once
#include <string_view>
#include <vector>

#include "base/any.h"
#include "engine/object.h"

// The table of windows. Each feature adds a row for its window, next to the window's class:
//
//   static const bool known = addWindow<CanWuGongFa>(
//       {.opener = "ShowCanWuGF", .file = "can_wu_gong_fa", .from = &openXueXiSel},
//       [](CanWuGongFa& w, Text name) { w.Init(name); });
//
// and whoever wants it open says showWindow("ShowCanWuGF", name). A window without a row isn't
// built yet, and the player is told so.
struct WindowKind {
  enum Place { Full, Normal, Own };  // as high as the screen; in its middle; places itself

  const char* opener;
  const char* file;  // its template in assets/scenes
  Place place = Full;
  // The open window that hides while this one is shown, if there is one now.
  Object* (*from)() = nullptr;
  // While this says yes, a second one isn't opened.
  bool (*isOpen)() = nullptr;
  bool placedFirst = false;  // stands in its place before it is filled
};

namespace windows {

using Arguments = std::vector<Any>;
using Opener = std::function<Object*(const Arguments&)>;

// Adds an opener that is no ordinary window.
bool add(std::string_view name, Opener opener);
bool isBuilt(std::string_view name);
// The new window; none when it was refused, isn't built or failed.
Object* open(std::string_view name, const Arguments& arguments);
// Makes a window of a kind, lets `fill` hand it its data, and places it.
Object* make(const WindowKind& kind, const std::function<void(Object*)>& fill);

template <class T>
T argument(const Arguments& all, size_t index) {
  if constexpr (!std::is_arithmetic_v<T>) {
    if (index >= all.size() || all[index].isNone()) return T();
  }
  if (index >= all.size()) throw GameError("the opener was given too little");
  return all[index].get<T>();
}

template <class Fill, class Win, class... A>
Opener opener(const WindowKind& kind, Fill fill, void (Fill::*)(Win&, A...) const) {
  return [kind, fill](const Arguments& all) {
    return make(kind, [&](Object* window) {
      Win* component = window->below<Win>();
      if (!component) throw GameError("the template has no such window");
      [&]<size_t... I>(std::index_sequence<I...>) {
        fill(*component, argument<std::decay_t<A>>(all, I)...);
      }(std::index_sequence_for<A...>());
    });
  };
}

}  // namespace windows

template <class Win, class Fill>
bool addWindow(const WindowKind& kind, Fill fill) {
  return windows::add(kind.opener, windows::opener(kind, fill, &Fill::operator()));
}
// One that needs no data.
template <class Win>
bool addWindow(const WindowKind& kind) {
  return addWindow<Win>(kind, [](Win&) {});
}

template <class... A>
Object* showWindow(std::string_view opener, const A&... arguments) {
  return windows::open(opener, {Any(arguments)...});
}

#pragma once
#include <functional>

#include "engine/object.h"

// Opening a window is a typed function beside the window's class:
//
//   ScoreMarketUI_Ma* ShowScoreMarketWin(int score, Object* from) {
//     return openWindow<ScoreMarketUI_Ma>({.file = "trade/score_market", .from = from},
//                                         [&](ScoreMarketUI_Ma& w) { w.Init(score); });
//   }
struct WindowKind {
  enum Place { Full, Normal, Own };  // as high as the screen; in its middle; places itself

  const char* file;  // its template below assets/scenes
  Place place = Full;
  Object* from = nullptr;    // an open window that hides while this one is shown
  bool placedFirst = false;  // stands in its place before it is filled
};

// Makes a window, lets `fill` hand it its data, and places it. Null when there is no screen, or
// when `fill` throws: that is logged, and the half-filled window is removed.
Object* makeWindow(const WindowKind& kind, const std::function<void(Object&)>& fill);

// The same for the component `Win` of the window.
template <class Win, class Fill>
Win* openWindow(const WindowKind& kind, Fill fill) {
  Object* window = makeWindow(kind, [&](Object& made) { fill(made.needBelow<Win>()); });
  return window ? window->below<Win>() : nullptr;
}
template <class Win>
Win* openWindow(const WindowKind& kind) {
  return openWindow<Win>(kind, [](Win&) {});
}

// Lets play scripts say `open NAME WORDS…`, for a window that is hard or impossible to reach by
// taps. `open` gets the words behind the name.
using ScriptOpener = std::function<void(const List<Text>& words)>;
bool addScriptOpener(const char* name, ScriptOpener open);

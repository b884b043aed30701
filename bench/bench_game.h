#pragma once
#include <benchmark/benchmark.h>

// Forgets what an earlier benchmark left: the scene, the loaded game, the saves and the tables.
void resetGame();
// Begins a new story by a player's taps, and stops on the map.
void enterStory();
// Steps and draws the whole scene once for each iteration; `before` runs ahead of each frame.
void measureDrawnFrames(benchmark::State& state, void (*before)() = nullptr);

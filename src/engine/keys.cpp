#include "engine/keys.h"

#include <SDL.h>

#include "engine/controls.h"

Vec2 heldDirection() {
  if (TextInput::focused()) return {0, 0};
  const Uint8* keys = SDL_GetKeyboardState(nullptr);
  const auto held = [keys](SDL_Scancode arrow, SDL_Scancode letter) {
    return keys[arrow] || keys[letter] ? 1.f : 0.f;
  };
  return {held(SDL_SCANCODE_RIGHT, SDL_SCANCODE_D) - held(SDL_SCANCODE_LEFT, SDL_SCANCODE_A),
          held(SDL_SCANCODE_UP, SDL_SCANCODE_W) - held(SDL_SCANCODE_DOWN, SDL_SCANCODE_S)};
}

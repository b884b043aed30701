#pragma once
#include <SDL.h>

#include <memory>

#include "engine/app.h"
#include "engine/draw/canvas.h"

class TextInput;

// The game's window: hands the player's input to the scene and shows each frame.
class Window {
 public:
  // Prints an error and returns false when there is no screen.
  bool open(const AppOptions&);
  // Shows a message box of the system, if there is a screen; works without an open window.
  static void showMessage(const char* text);
  // Runs the main loop until `close` is called or the window is closed.
  void run();
  static void close() { closing_ = true; }
  ~Window();

 private:
  void handle(const SDL_Event&);
  void key(const SDL_KeyboardEvent&);
  void setFull(bool on);
  // What an input method is composing. A password takes nothing of it: nobody would see it.
  void compose(const char* text);
  static bool typesSecret();
  void followSize();
  void followInput();
  void move(const SDL_MouseMotionEvent&);
  // The place in the scene under a point of the window.
  Vec2 place(int x, int y) const;

  static inline bool closing_ = false;
  Uint32 askedToClose_ = 0;    // when the window's own button was last clicked
  bool wasMaximized_ = false;  // before it filled the screen
  bool composed_ = false;      // by an input method, since the last key that it left to the game
  SDL_Window* window_ = nullptr;
  std::unique_ptr<Canvas> canvas_;
  const TextInput* field_ = nullptr;  // the one that the input method serves; may be gone
  SDL_Rect caret_{};                  // where it was told to open its list
};

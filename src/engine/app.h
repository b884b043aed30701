#pragma once
#include <functional>
#include <string>

// The options of the command line.
struct AppOptions {
  std::string script;  // --run: play this script without a window, on a stepped clock
  std::string data;    // --data: where saves and settings lie
  bool fresh = false;  // --fresh: delete the game's files there first
  long seed = -1;      // --seed: fixes chance
  bool hasty = false;  // --hasty: the script's taps are those of a hasty player
  int width = 720, height = 1280;
  bool sized = false;  // --size WxH was given
  bool help = false;   // --help was given, and has been printed
  std::string firstScene = "Load";
};

// Parses the command line; prints the error and returns false when it is invalid.
bool readOptions(int count, char** words, AppOptions& out);
const AppOptions& appOptions();

// Runs the program until the player quits or the script ends; returns the exit code.
int runApp(const AppOptions&);

// Asks the main loop to end. A script records it and goes on.
void quitApp();

// Asked when the player closes the window, on the main thread. False keeps it open; whoever says so
// may call `quitApp` later.
void setCloseTest(std::function<bool()> mayClose);
bool mayClose();

// What the game puts around the logic of each frame, its input included: the lock on its state.
void setFrameGuard(std::function<void(const std::function<void()>& frame)> guard);
// Whether a reply is on its way. A script then lets real time pass, as the outside world needs it.
void setWaitingTest(std::function<bool()> isWaiting);

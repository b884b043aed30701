/*
 * Reads the command line with CLI11, which writes into the caller's options while it parses.
 * Faults found by the library and by the checks here end in the same catch, where they are
 * printed. A call for help arrives there too, but counts as success.
 */
#include <CLI/CLI.hpp>
#include <algorithm>
#include <cstdio>

#include "engine/app.h"

namespace {

void readScreenSize(const std::string& text, AppOptions& out) {
  int used = 0;
  // %n stores how many characters were read and is not counted in the 2, so trailing text is
  // refused: of the 10 characters in "720x1280px" it reads 8.
  const bool isSize = std::sscanf(text.c_str(), "%dx%d%n", &out.width, &out.height, &used) == 2 &&
                      size_t(used) == text.size();
  if (!isSize || std::min(out.width, out.height) < 100 || std::max(out.width, out.height) > 8192) {
    throw CLI::ValidationError("--size", "takes a size such as 720x1280");
  }
  out.sized = true;
}

}  // namespace

bool readOptions(int count, char** words, AppOptions& out) {
  CLI::App app("Lumvael, a cultivation role-playing game", "lumvael");
  app.footer("In the game: Esc goes back, F11 is full screen.");
  app.add_option("--run", out.script, "Play a script without a window; see src/engine/script.h")
      ->type_name("FILE");
  app.add_flag("--hasty", out.hasty, "Let its taps be double clicks, and let Esc close windows");
  CLI::Option* data =
      app.add_option("--data", out.data,
                     "Keep saves and settings there; a script without it uses a temporary folder")
          ->type_name("DIR");
  app.add_flag("--fresh", out.fresh, "Delete the game's files in that folder first")->needs(data);
  app.add_option("--seed", out.seed, "Fix the random numbers")
      ->check(CLI::NonNegativeNumber.description(""))
      ->type_name("N");
  app.add_option_function<std::string>(
         "--size", [&](const std::string& text) { readScreenSize(text, out); },
         "The size of the window, or of a script's pictures")
      ->type_name("WxH");
  try {
    app.parse(count, words);
    // An option given with an empty value still satisfies needs, so the value itself is tested.
    // Thrown inside the try, this is reported like the parser's own errors.
    if (out.fresh && out.data.empty()) throw CLI::RequiresError("--fresh", "--data");
  } catch (const CLI::ParseError& error) {
    out.help = app.exit(error) == 0;  // prints the help, or the error
    return out.help;
  }
  return true;
}

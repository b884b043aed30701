#include <sys/stat.h>
#include <unistd.h>

#include <CLI/CLI.hpp>
#include <csignal>
#include <cstdio>

#include "base/error.h"
#include "base/files.h"
#include "base/log.h"
#include "base/platform.h"
#include "core/random.h"
#include "server/editor.h"
#include "server/frame/bounds.h"
#include "server/frame/start_up.h"
#include "server/frame/world_time.h"
#include "server/process/event_loop.h"
#include "server/process/keys.h"
#include "server/process/link.h"
#include "server/process/test_control.h"

using namespace server;

namespace {

struct CommandLine {
  std::string data, listen = "127.0.0.1", host;
  std::vector<std::string> editors;
  int port = 8100;
  bool isChild = false, isTest = false;
  std::optional<uint64_t> seed;
  std::optional<double> date;
};

void describe(CLI::App& app, CommandLine& line) {
  app.add_option("--data", line.data, "Folder of the database, the keys and players.json")
      ->required();
  app.add_option("--listen", line.listen, "Numeric address to listen on; 0.0.0.0 is every one")
      ->capture_default_str();
  app.add_option("--port", line.port, "HTTP port; the two after it are used too. 0 takes free ones")
      ->check(CLI::Range(0, 65533))
      ->capture_default_str();
  app.add_option(
         "--host", line.host,
         "Name or IPv4 address under which players reach it, for players.json. The last one "
         "is kept when none is given")
      ->check([](const std::string& host) {
        const bool isReadable = host.find_first_of("/:") == std::string::npos;
        return isReadable ? "" : "it takes a name or an IPv4 address alone, without '/' and ':'";
      });
  app.add_option("--editor", line.editors,
                 "Login name of an account that may use the editor, and so give itself anything");
  CLI::Option* child =
      app.add_flag("--child", line.isChild, "Read the keys from the input, and end when it closes");
  CLI::Option* test =
      app.add_flag("--test", line.isTest, "Obey a script's orders on the input")->needs(child);
  app.add_option("--seed", line.seed, "Fix chance")->needs(test);
  app.add_option("--date", line.date, "Start at this Unix time and run in lock-step")->needs(test);
}

Text hostForPlayers(const CommandLine& line) {
  if (!line.host.empty()) return line.host;
  if (const Text stored = storedHost(line.data); stored && !isThisMachine(stored)) return stored;
  if (line.listen != "0.0.0.0" && line.listen.find(':') == std::string::npos) return line.listen;
  char name[256] = {};
  ::gethostname(name, sizeof name - 1);
  return name;
}

void serve(const CommandLine& line) {
  if (!fileExists(platform::assetsFolder() + "/tables")) {
    throw GameError("there are no tables: copy the folder \"assets\" beside this program");
  }
  const Text folder = line.data;
  platform::setDataFolder(folder);
  startRules();
  setEditors({.isEverybody = line.isChild, .logins = line.editors});
  if (line.seed) chance::seed(*line.seed);
  openWorld({.database = folder + "/world.sqlite",
             .time = line.date.value_or(MachineClocks::read().date),
             .isTest = line.isTest,
             .whenLocked = [&] { setLogFile(line.data + "/log.txt"); }});

  const Ptr<CipherKeys> keys = line.isChild ? keysFromInput() : storedKeys(folder);
  keys->deploy();
  TestControl control;
  EventLoop loop(!line.date);
  const Ports ports = loop.listen(line.listen, line.port, keys->cheat_key);
  if (line.date) Link::settings.onChange = [&] { control.resume(); };
  if (line.isChild) {
    loop.readInput([&](const Text& order) {
      if (line.isTest) control.obey(order);
    });
  } else {
    writePlayersFile(folder, hostForPlayers(line) + ":" + ports.http, *keys);
  }
  std::printf("listening http=%d region=%d other=%d\n", ports.http, ports.region, ports.other);
  std::fflush(stdout);
  loop.run();
}

}  // namespace

int main(int count, char** words) {
  CLI::App app("The game server of Lumvael. docs/server.md tells how it works.", "lumvael-server");
  CommandLine line;
  describe(app, line);
  CLI11_PARSE(app, count, words);

  ::umask(077);  // the folder holds keys and password hashes
  std::signal(SIGPIPE, SIG_IGN);
  setLogLevel(LogLevel::Warning);
  try {
    serve(line);
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "lumvael-server: %s\n", fault.what());
    return 1;
  } catch (const Refusal& refusal) {
    std::fprintf(stderr, "lumvael-server: a feature refuses to start: %s\n", refusal.tip.c_str());
    return 1;
  }
  closeWorld();
}

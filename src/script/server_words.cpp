// Words for online scripts. The tap on "联机世界" starts the real server: see script/steering.h.
//
//   server pass 12h            moves both clocks: s, m, h or d
//   server give 灵石 50        goods, 铜钱, 仙玉, 行动力, 炼体经验 or 修真经验; below 0 takes
//   server set m_uJJ_Idx 9     a field of the player, as JSON, on both sides
//   server push 563 {"text":"…"}
//   server restart             also `stop`, `kill` and `start`
//   server fault drop          at once; `drop 654` before that request's commit, `drop 654 after`
//   server fault silence [ID]  the next request, or the next with this id, gets no answer
//   server fault unheard [ID]  it is carried out, but its answer and its pushes are lost
//   server fault garbage [ID]  unreadable frames: at once, or in place of that request's answer
//   server fault flood [ID]    10,000 pushes
//   server fault nonsense ID 4 the next request with this id is answered with `Nonsense` 4
//   server descend [-1 [3]]    gives the player a descendant: camp, realm; `port son` enters him
//   server WORD …              what a feature of the server has added with `onTestOrder`
//   server type WORD …         types what such an order answers
//   as 乙 tap 联机世界         a line for a second game; the others stand still meanwhile
//   mirror                     fails when client and server disagree: see data/mirror.h. Every
//                              script that ends in the online world ends with it, in every game
//   realtime                   as the first line: no lock-step, and frames take their real time
#include <cstdio>
#include <map>

#include "base/files.h"
#include "base/platform.h"
#include "core/child_process.h"
#include "core/game_lock.h"
#include "core/json.h"
#include "core/root/manage.h"
#include "core/session.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "data/mirror.h"
#include "engine/app.h"
#include "engine/script.h"
#include "engine/script_hooks.h"
#include "net/local_server.h"
#include "persons/rules/manage_person.h"
#include "script/steering.h"

namespace {

double secondsOfSpan(const Text& span) {
  static const Dic<Text, double> units = {{"s", 1}, {"m", 60}, {"h", 3600}, {"d", 86400}};
  const int last = span.length() - 1;
  if (last < 1 || !units.has(span.at(last))) throw ScriptFault("pass 90s, 20m, 12h or 3d");
  return double(G_Fun::String2Float(span.sub(0, last))) * units[span.at(last)];
}

void steerServer(ScriptPlayer& script, const Text& line) {
  Steering& steering = Steering::GI();
  const Text word = split(line, " ").first(), rest = line.sub(word.length()).trim();
  if (word == "pass") {
    steering.pass(secondsOfSpan(rest));
  } else if (word == "start") {
    steering.startServer();
  } else if (word == "stop" || word == "kill") {
    steering.stopServer(word == "kill");
  } else if (word == "restart") {
    steering.stopServer(false);
    steering.startServer();
  } else if (word == "type") {
    const Text order = split(rest, " ").first();
    script.run("type " + steering.order(order, rest.sub(order.length()).trim()).str());
  } else if (const Text answer = steering.order(word, rest)) {
    std::printf("%s\n", answer.c_str());
  }
  if (word == "set" && ManageSave::GI()->m_bIsLoadData) setPersonField(player(), rest);
  script.frame();
}

bool isPlayingOnline() {
  return Steering::GI().isServerRunning() && !Session::isStory() && ManageSave::GI()->m_bIsLoadData;
}

void checkMirror(ScriptPlayer& script, const Text& = {}) {
  script.wait(0.5f);  // what is on its way lands
  if (!isPlayingOnline()) throw ScriptFault("no online save is loaded");
  const Text answer = Steering::GI().order("mirror", toText(int(ManageSave::getSDE())));
  script.frame();
  const GameLock state;
  const List<Text> differences =
      Mirror::differences(*Mirror::ofRunningGame(), *G_Fun::getObFromJosn<Mirror>(answer));
  if (!differences.empty()) {
    throw ScriptFault("client and server disagree\n  " + join(differences, "\n  ").str());
  }
}

// A further game: this program with a data folder of its own, playing the word `follow`. It writes
// "@" before what it asks of the first game, and "@next" when it wants a line.
class SecondGame {
 public:
  explicit SecondGame(const Text& name) : name_(name), process_("/proc/self/exe", arguments(name)) {
    if (!serve()) fail();
  }

  void run(const Text& line) {
    process_.writeLine(Steering::GI().state() + " " + line);
    if (!serve()) fail();
  }

  // It ends as any script does, with its own checks.
  void finish() {
    process_.writeLine(Steering::GI().state() + " quit");
    serve();
    if (process_.finish(kSecondsForLine) != 0) fail();
  }

 private:
  static constexpr double kSecondsForLine = 600;

  static std::vector<Text> arguments(const Text& name) {
    const Text folder = platform::dataFolder() + "/players/" + name;
    writeWholeFile(folder + ".play", "follow\n");
    const AppOptions& own = appOptions();
    std::vector<Text> words = {"--run",
                               folder + ".play",
                               "--data",
                               folder,
                               "--fresh",
                               "--size",
                               format("{0}x{1}", own.width, own.height)};
    if (own.seed >= 0) words.insert(words.end(), {"--seed", toText(own.seed)});
    return words;
  }

  // Answers the game until it wants a line; false when it ends instead.
  bool serve() {
    Steering& steering = Steering::GI();
    while (const std::optional<Text> line = process_.readLine(kSecondsForLine)) {
      if (!line->startsWith("@")) {
        std::printf("%s\n", line->c_str());
      } else if (line->startsWith("@next ")) {
        if (std::exchange(hasBegun_, true)) steering.adoptState(line->sub(6));
        return true;
      } else {
        process_.writeLine(steering.serveFollower(line->sub(1)));
      }
    }
    return false;
  }

  [[noreturn]] void fail() const {
    throw ScriptFault("the game of " + name_.str() + " has failed");
  }

  Text name_;
  ChildProcess process_;
  bool hasBegun_ = false;
};

std::map<Text, SecondGame> secondGames;

void playAs(ScriptPlayer&, const Text& line) {
  const Text name = split(line, " ").first();
  if (name.has("/") || name == line) throw ScriptFault("as NAME LINE");
  secondGames.try_emplace(name, name).first->second.run(line.sub(name.length()).trim());
}

void followFirstGame(ScriptPlayer& script, const Text&) {
  Steering& steering = Steering::GI();
  steering.follow();
  while (const std::optional<Text> order = Steering::askFirstGame("next " + steering.state())) {
    const Text state = split(*order, " ").first(), line = order->sub(state.length()).trim();
    steering.adoptState(state);
    if (line == "quit") return;
    script.run(line.str());
  }
  std::_Exit(1);  // the first game has failed, and has said why
}

void endOnlineScript(ScriptPlayer& script) {
  Steering& steering = Steering::GI();
  if (isPlayingOnline()) script.wait(0.5f);
  // Who was logged out by another device stays where he was.
  if (isPlayingOnline() && Manage::GetIsConnected()) checkMirror(script);
  for (auto& [name, game] : secondGames) game.finish();
  if (steering.isFollower() || !steering.isServerRunning()) return;
  steering.pass(0);  // hears of the server's last errors
  steering.stopServer(false);
}

const bool knowsServerWords = [] {
  registerScriptWord("server", steerServer);
  registerScriptWord("mirror", checkMirror);
  registerScriptWord("as", playAs);
  registerScriptWord("follow", followFirstGame);
  registerScriptWord("realtime", [](ScriptPlayer&, const Text&) { Steering::GI().useRealTime(); });
  scriptHooks() = {.afterFrame = [](float seconds) { Steering::GI().afterFrame(seconds); },
                   .atEnd = endOnlineScript};
  localServer::setLauncher([] {
    if (appOptions().script.empty()) localServer::launch({});
    else Steering::GI().startServer();
  });
  return true;
}();

}  // namespace

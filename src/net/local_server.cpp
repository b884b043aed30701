#include "net/local_server.h"

#include <cstdio>
#include <memory>

#include "base/log.h"
#include "base/platform.h"
#include "core/child_process.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/toast.h"
#include "net/protocol/cipher_keys.h"

namespace localServer {
namespace {

constexpr double kSecondsToStart = 60;  // it makes up the jobs of weeks first

std::unique_ptr<ChildProcess> child;  // the program's
bool isInUse = false;                 // the program's

std::function<void()>& launcher() {
  static std::function<void()> chosen = [] { launch({}); };
  return chosen;
}

}  // namespace

bool start() {
  if (!isInUse && KV::GI().m_sURL) return true;
  try {
    launcher()();
    return true;
  } catch (const std::exception& fault) {
    logWarning(std::string("local server: ") + fault.what());
    isInUse = false;
    KV::GI().m_sURL = "";
    setDeployment("server", "");
    showToast("本机服务器没能启动，暂时无法进入联机世界。");
    return false;
  }
}

void revive() {
  if (isInUse) start();
}

void stop() { child.reset(); }

void setLauncher(std::function<void()> replacement) { launcher() = std::move(replacement); }

bool launch(const std::vector<Text>& moreArguments) {
  if (child && child->isRunning()) return false;
  static const Ptr<CipherKeys> keys = CipherKeys::random();
  std::vector<Text> arguments = {"--child", "--port", "0", "--data",
                                 platform::dataFolder() + "/server"};
  arguments.insert(arguments.end(), moreArguments.begin(), moreArguments.end());
  child =
      std::make_unique<ChildProcess>(ChildProcess::besideThisProgram("lumvael-server"), arguments);
  child->writeLine(G_Fun::getObToJosn(keys));
  int port = 0;
  const Text ready = child->readLine(kSecondsToStart).value_or("");
  if (std::sscanf(ready.c_str(), "listening http=%d", &port) != 1) {
    stop();
    throw GameError("lumvael-server has not come up");
  }
  use(Text("127.0.0.1:") + port, *keys);
  return true;
}

ChildProcess* process() { return child.get(); }

void use(const Text& address, const CipherKeys& keys) {
  isInUse = true;
  if (KV::GI().getKey() != keys.cheat_key) keys.deploy();
  setDeployment("server", address);
  KV::GI().m_sURL = address;
}

}  // namespace localServer

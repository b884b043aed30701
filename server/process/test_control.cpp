#include "server/process/test_control.h"

#include <cstdio>
#include <sstream>

#include "base/log.h"
#include "core/tools.h"
#include "server/frame/start_up.h"
#include "server/process/link.h"

namespace server {
namespace {

void answerOrder(const Text& line) {
  std::printf("%s\n", line.replace("\n", " ").c_str());
  std::fflush(stdout);
}

void injectFault(int account, const Text& rest) {
  static const Dic<Text, Fault::Kind> kinds = {{"drop", Fault::DropBeforeCommit},
                                               {"garbage", Fault::Garbage},
                                               {"silence", Fault::Silence},
                                               {"unheard", Fault::Unheard},
                                               {"flood", Fault::Flood}};
  List<Text> words = split(rest, " ");
  if (words[0] == "nonsense") {
    return Link::inject(NonsenseReply{.request = WS_Enum(G_Fun::String2Int(words[1])),
                                      .kind = Nonsense(G_Fun::String2Int(words[2]))});
  }
  auto* link = dynamic_cast<Link*>(sessionOf(account));
  if (!link) throw GameError("the player isn't connected");
  if (!kinds.has(words[0])) throw GameError("there is no such fault");
  Fault fault{kinds[words[0]]};
  if (words.remove("after") && fault.kind == Fault::DropBeforeCommit) {
    fault.kind = Fault::DropAfterCommit;
  }
  if (words.count() > 1) fault.request = WS_Enum(G_Fun::String2Int(words[1]));
  link->inject(fault);
}

}  // namespace

void TestControl::obey(const Text& line) {
  std::istringstream in(line.str());
  std::string word, rest;
  in >> word;
  if (word == "step") {
    step_ = Step();
    in >> step_->time >> step_->port >> step_->sent;
    return resume();
  }
  int account = 0;
  in >> account >> std::ws;
  std::getline(in, rest);
  try {
    Text answer;
    if (word == "fault") injectFault(account, rest);
    else answer = runTestOrder(word, account, rest);
    answerOrder("ok " + answer);
  } catch (const Refusal& refusal) {
    answerOrder("error " + refusal.tip);
  } catch (const std::exception& fault) {
    answerOrder(Text("error ") + fault.what());
  }
}

void TestControl::resume() {
  if (!step_) return;
  Link* link = Link::fromRemotePort(step_->port);
  if (link && link->framesReceived() < step_->sent) return;
  runJobsUntil(std::exchange(step_, std::nullopt)->time);
  if (link) link->handleHeldFrames();
  runJobsUntil(exactNow());
  const long sent = link && !link->hasEnded() ? link->framesSent() : -1;
  answerOrder(format("ok {0} {1} {2} {3}", sent, exactNow(), nextJobTime(), errorCount()));
}

}  // namespace server

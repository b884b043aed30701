#include "server/process/link.h"

#include <list>

#include "base/log.h"
#include "core/cheat_fun.h"
#include "net/protocol/frames.h"
#include "net/protocol/message.h"
#include "net/protocol/state_messages.h"

namespace server {
namespace {

constexpr int kFloodPushes = 10000;

std::list<Link*> links;  // the newest first

// A line of the chat sends everybody the same push, so the last one stays packed.
const Text& packedEnvelope(const Text& envelope) {
  static Text last, frame;
  if (last != envelope) {
    frame = frames::packServerFrame(envelope, Link::settings.key);
    last = envelope;
  }
  return frame;
}

}  // namespace

Link::Link(Port port, Text address, int remotePort)
    : Connection(port, std::move(address)), remotePort_(remotePort) {
  links.push_front(this);
}

Link::~Link() { links.remove(this); }

Link* Link::fromRemotePort(int port) {
  for (Link* link : links) {
    if (link->remotePort_ == port && !link->hasEnded()) return link;
  }
  return nullptr;
}

std::vector<Ptr<WS_Msg>> Link::receive(std::string frame) {
  ++received_;
  if (!settings.onChange) return requestsOf(std::move(frame));
  held_.push_back(std::move(frame));
  settings.onChange();
  return {};
}

void Link::handleHeldFrames() {
  for (const Text& frame : std::exchange(held_, {})) {
    for (const Ptr<WS_Msg>& request : requestsOf(frame)) answer(*request);
  }
}

std::vector<Ptr<WS_Msg>> Link::requestsOf(const Text& frame) {
  try {
    return frames::unpackClientFrame(frame, settings.key);
  } catch (const std::exception&) {
    end();
    return {};
  }
}

void Link::answer(const WS_Msg& request) {
  if (fault_ && fault_->request.value_or(request.eTag) == request.eTag) {
    strike(std::exchange(fault_, std::nullopt)->kind, &request);
  } else if (!answersWithNonsense(request)) {
    handle(request);
  }
}

void Link::send(const List<Text>& envelopes) {
  sendFrame(envelopes.count() == 1 ? packedEnvelope(envelopes.first())
                                   : frames::packServerBatch(envelopes, settings.key));
}

void Link::sendFrame(const Text& frame) {
  if (isMute_ || hasEnded()) return;
  ++sent_;
  write(frame.str());
}

void Link::inject(const Fault& fault) {
  const bool needsRequest = fault.kind == Fault::Silence || fault.kind == Fault::Unheard ||
                            fault.kind == Fault::DropAfterCommit;
  if (fault.request || needsRequest) fault_ = fault;
  else strike(fault.kind, nullptr);
}

bool Link::answersWithNonsense(const WS_Msg& request) {
  const MessageInfo* message = findMessage(request.eTag);
  if (!nonsense_ || !message) return false;
  if (request.eTag != nonsense_->request) {
    const bool isNew = nonsense_->passed.insert(request.eTag).second;
    if (isNew) logWarning(format("no nonsense in reply to {0}", int(request.eTag)));
    return false;
  }
  const Nonsense kind = std::exchange(nonsense_, std::nullopt)->kind;
  logWarning(format("nonsense in reply to {0}", int(request.eTag)));
  send({frames::envelope(request.eTag, request.tag, nonsenseRecord(message->reply(), kind))});
  return true;
}

void Link::strike(Fault::Kind kind, const WS_Msg* request) {
  switch (kind) {
    case Fault::DropBeforeCommit: end(); break;
    case Fault::DropAfterCommit:
      isMute_ = true;
      handle(*request);
      end();
      break;
    case Fault::Garbage:  // one frame that fails in each layer
      sendFrame("?");
      sendFrame(CheatFun::AES_Encrypt("AAAA", settings.key));
      sendFrame(frames::packServerFrame("{\"tag\":", settings.key));
      break;
    case Fault::Silence: break;
    case Fault::Unheard:
      isMute_ = true;
      handle(*request);
      isMute_ = false;
      break;
    case Fault::Flood:
      for (int i = 1; i <= kFloodPushes; ++i) {
        WS_FreeFlushTextChatRC line;
        line.text = format("第{0}条消息", i);
        send({frames::envelope(kFreeFlushTextChat.id, 0, frames::body(line))});
      }
      if (request) handle(*request);
      break;
  }
}

}  // namespace server

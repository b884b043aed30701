/*
 * Carries envelopes between the game and the current socket. WS_Post numbers a request and keeps
 * its callback under that tag; an incoming frame is unpacked on the socket's thread, queued to the
 * main thread and matched there to a push handler by its id or to a callback by its tag. Each
 * socket gets a connection number, and whatever an earlier one has queued is discarded. The
 * callbacks, the batch and the socket are shared under `lock_`, which is released before any
 * callback runs.
 */
#include "net/socket/ws_run.h"

#include "base/log.h"
#include "core/deployment.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/loom.h"
#include "net/protocol/frames.h"
#include "net/protocol/message.h"
#include "net/socket/web_socket.h"
#include "ui/waiting_ma.h"

// Created on first use, so handlers can register during static initialisation, and never deleted,
// so a detached socket thread can still reach it at exit.
WS_Run& WS_Run::GI() {
  static auto* run = new WS_Run;
  return *run;
}

Traffic socketTraffic() { return WS_Run::GI().traffic(); }

Traffic WS_Run::traffic() const {
  std::lock_guard guard(lock_);
  return m_oWS ? m_oWS->traffic() : Traffic();
}

void WS_Run::Start() {
  ReConnect();
  const KV& kv = KV::GI();
  const std::string address = kv.m_sURL.str();  // may name the HTTP port
  const Text origin = deployment("origin");
  // "host:80" becomes "host"; without a colon, find gives npos and the whole address is taken.
  const WebSocket::Options options{.host = address.substr(0, address.find(':')),
                                   .port = kv.m_sPort.str(),
                                   .path = "/Chat",
                                   .origin = origin.empty() ? "http://localhost" : origin.str(),
                                   .largestFrame = frames::kMaxServerFrame,
                                   .pings = kv.isAutoTest};
  std::lock_guard guard(lock_);
  const int connection = connection_;
  lastPost_ = std::chrono::steady_clock::now();
  WebSocket::Events events;
  // `opened` and `lost` run under the socket's lock, while WS_Post, traffic() and ReConnect take
  // `lock_` first and the socket's lock second. Taking `lock_` directly in these two could
  // deadlock, so they only queue.
  events.opened = [=, this, opened = onConnected] {
    logInfo("已经连接服务器 " + options.host + " " + options.port);
    queueFor(connection, opened);
  };
  events.received = [=, this, key = kv.getKey()](std::string frame) {
    OnMessage(connection, std::move(frame), key);
  };
  events.lost = [=, this](const std::string& reason) {
    logInfo("WebSocket Close: " + reason);
    queueLoss(connection);
  };
  m_oWS = std::make_shared<WebSocket>(options, std::move(events));
}

// Opens nothing itself: it drops the socket, the unsent batch and the waiting callbacks, which are
// not called. The new number makes steps that the old socket has queued void.
void WS_Run::ReConnect() {
  // Declared before the guard and so destroyed after it; what the callbacks captured may then use
  // WS_Run in its destructor.
  std::map<int, Callback> unanswered;  // destroyed outside the lock
  std::lock_guard guard(lock_);
  if (m_oWS) m_oWS->close();
  m_oWS = nullptr;
  ++connection_;
  postList = nullptr;
  unanswered.swap(dicCB);
}

void WS_Run::Quit() {
  std::unique_lock guard(lock_);
  // Kept here because ReConnect lets go of m_oWS, and there would be nothing left to wait for.
  const std::shared_ptr<WebSocket> socket = m_oWS;
  guard.unlock();
  if (!socket) return;
  logInfo("开始关闭线程");
  ReConnect();
  socket->waitUntilEnded(std::chrono::milliseconds(300));
  logInfo("已关闭");
}

void WS_Run::AddEnumCB(WS_Enum id, Callback handler) {
  std::lock_guard guard(lock_);
  // emplace keeps the first handler and reports the clash, so a push can't silently change hands.
  if (!dicEnumCB.emplace(id, std::move(handler)).second) {
    throw GameError("a second handler for the push " + nameOf(id).str());
  }
}

void WS_Run::WS_Post(const Text& data, WS_Enum e, Callback a, bool isSend) {
  if (KV::GI().isShowMsg) logDebug("Post " + nameOf(e).str());
  std::lock_guard guard(lock_);
  const int tag = uID++;
  const Text frame = frames::packClientFrame(frames::envelope(e, tag, data), KV::GI().getKey());
  // Stored before the frame is sent, so a fast reply finds it. Without a socket nothing is sent,
  // and the callback stays until ReConnect drops it.
  dicCB[tag] = std::move(a);
  lastPost_ = std::chrono::steady_clock::now();
  if (!isSend) {
    if (postList.isNone()) postList = New;
    postList.add(frame);
  } else if (m_oWS) {
    m_oWS->send(frame.str());
  }
}

// Wraps the collected frames, each already packed with its own tag, into one message. Their
// replies are matched by those tags, so the batch needs no callback.
void WS_Run::PostListMsg() {
  const auto batch = make<WS_MultipleMsgC>();
  {
    // The inner block releases the lock before WS_Post takes it again. The exchange lets later
    // posts start a new batch.
    std::lock_guard guard(lock_);
    if (postList.isNone()) return;
    batch->list = std::exchange(postList, nullptr);
  }
  WS_Post(frames::body(*batch), WS_Enum::WS_MultipleMsg4C, nullptr, true);
}

// The number is compared when the step runs, not when it is queued: a step of connection 3 does
// nothing if ReConnect has made it 4 in between.
void WS_Run::queueFor(int connection, std::function<void()> step) {
  Loom::QueueOnMainThread([this, connection, step = std::move(step)] {
    std::unique_lock guard(lock_);
    const bool isCurrent = connection == connection_;
    // The step may take the lock itself, as doMsg does.
    guard.unlock();
    if (isCurrent && step) step();
  });
}

void WS_Run::queueLoss(int connection) {
  queueFor(connection, [this] {
    // Read only now, whereas onConnected was copied in Start.
    if (onLost) onLost();
  });
}

// On the socket's thread. A frame that can't be unpacked throws, and the socket logs it.
void WS_Run::OnMessage(int connection, const Text& frame, const Text& key) {
  const Text json = frames::unpackServerFrame(frame, key);
  Ptr<WS_Msg> msg;
  try {
    msg = G_Fun::getObFromJosn<WS_Msg>(json);
  } catch (const GameError&) {
    logWarning("the server has sent something that is no envelope");
    // Handled like a lost connection, although the socket itself has reported nothing.
    return queueLoss(connection);
  }
  if (msg) queueFor(connection, [this, msg] { dispatch(*msg); });
}

// A record that can't be read ends the frame: the rest of its batch is dropped.
void WS_Run::dispatch(const WS_Msg& msg) {
  if (KV::GI().isShowWS_Time) {
    std::lock_guard guard(lock_);
    // Counted from the latest post of any kind, not from the request that this message answers.
    const auto spent = std::chrono::steady_clock::now() - lastPost_;
    logDebug(format("DateTime总共花费 {0} ms.", int64_t(spent / std::chrono::milliseconds(1))));
  }
  if (msg.eTag != WS_Enum::WS_MultipleMsg4S && msg.eTag != WS_Enum::WS_MultipleMsg4C) {
    return doMsg(msg);
  }
  const auto batch = frames::readBody<WS_MultipleMsgRC>(msg.data);
  for (const Text& item : batch->list) {
    if (const auto one = G_Fun::getObFromJosn<WS_Msg>(item)) doMsg(*one);
  }
}

void WS_Run::doMsg(const WS_Msg& msg) {
  if (KV::GI().isShowMsg) logDebug("Receive " + nameOf(msg.eTag).str());
  if (Ref<WaitingMa> ring = WaitingMa::GI()) ring->end();

  const MessageInfo* message = findMessage(msg.eTag);
  Callback callback;
  std::unique_lock guard(lock_);
  // The id is tested before the tag, so a push can't use up the callback of a request whose tag
  // happens to be equal.
  if (const auto push = dicEnumCB.find(msg.eTag); push != dicEnumCB.end()) {
    callback = push->second;
  } else if (message && message->isPush()) {
    logError("no handler for the push " + nameOf(msg.eTag).str());  // its tag means nothing
  } else if (msg.eTag != WS_Enum::Error && dicCB.contains(msg.tag)) {
    // Taken out of the map, so a callback runs at most once; a second reply with its tag ends in
    // the error below. A push handler is copied instead and stays.
    callback = std::move(dicCB.extract(msg.tag).mapped());
  } else {
    logError("OnMessage Error");
  }
  // Callbacks often send the next request, and WS_Post takes this lock.
  guard.unlock();
  if (callback) callback(msg.data);
}

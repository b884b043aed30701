/*
 * Runs one WebSocket on a detached thread with its own io_context. A coroutine connects and then
 * reads frames until an error ends it, while sends and the closing are posted to the same thread,
 * where a chain of writes empties the outbox. Callers on other threads touch only the state under
 * the lock. The thread ends when the io_context is stopped: by a lost connection, by a finished
 * closing handshake, or directly by a close before the socket was open.
 */
#include "net/socket/web_socket.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "base/log.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;

// The stream and the outbox belong to the thread that runs `io_`; the rest is under `lock_`.
class WebSocket::Connection {
 public:
  // Set here and not on the thread, so that traffic() reports connecting as soon as the object
  // exists.
  Connection(Options options, Events events)
      : options_(std::move(options)), events_(std::move(events)) {
    traffic_.isConnecting = true;
  }

  // The body of the thread.
  void run() {
    asio::co_spawn(io_, connectAndRead(), asio::detached);
    // Returns once io_ is stopped, and at once if close() stopped it before the thread got here.
    io_.run();
    beast::get_lowest_layer(stream_).close();
    std::lock_guard guard(lock_);
    hasEnded_ = true;
    ended_.notify_all();
  }

  void send(std::string frame) {
    std::lock_guard guard(lock_);
    if (!traffic_.isOpen) return;
    ++traffic_.sent;
    // Posted while the lock is held, so frames go out in the order of the calls, and a later
    // close() is queued behind them.
    asio::post(io_, [this, frame = std::move(frame)]() mutable {
      outbox_.push_back(std::move(frame));
      // Beast allows one write at a time. Size 1 means that none is running; if B comes while A is
      // being written, the size is 2 and A's completion goes on to B.
      if (outbox_.size() == 1) writeNext();
    });
  }

  // Only the first call acts. An open socket first writes its outbox, then does the closing
  // handshake; one that is still connecting is simply cut off. The state reads closed at once, so
  // later sends are dropped.
  void close() {
    std::lock_guard guard(lock_);
    if (std::exchange(isCloseWanted_, true)) return;
    if (traffic_.isOpen) {
      asio::post(io_, [this] {
        isClosing_ = true;
        // With frames left, the running write gets to the closing handshake by itself.
        if (outbox_.empty()) writeNext();
      });
    } else {
      io_.stop();
    }
    traffic_.isConnecting = traffic_.isOpen = false;
  }

  bool waitUntilEnded(std::chrono::milliseconds most) {
    std::unique_lock guard(lock_);
    // The predicate covers a thread that ended before this call, as well as spurious wake-ups.
    return ended_.wait_for(guard, most, [this] { return hasEnded_; });
  }

  Traffic traffic() const {
    std::lock_guard guard(lock_);
    return traffic_;
  }

 private:
  static constexpr std::chrono::seconds kConnectTime{10};
  static constexpr std::chrono::seconds kAnswerTime{3};  // for a handshake or a ping

  asio::awaitable<void> connectAndRead() {
    std::string reason;
    try {
      co_await connect();
      // The buffer is cleared after each frame, since async_read appends to what is there.
      for (beast::flat_buffer buffer;; buffer.clear()) {
        co_await stream_.async_read(buffer, asio::use_awaitable);
        deliver(beast::buffers_to_string(buffer.data()));
      }
    } catch (const boost::system::system_error& e) {
      reason = e.code().message();
    } catch (const std::exception& e) {
      reason = e.what();
    }
    std::lock_guard guard(lock_);
    traffic_.isConnecting = traffic_.isOpen = false;
    // After close() the pending read fails as well, but that end was wanted and isn't reported.
    if (!isCloseWanted_) events_.lost(reason);
    io_.stop();
  }

  asio::awaitable<void> connect() {
    beast::tcp_stream& tcp = beast::get_lowest_layer(stream_);
    asio::ip::tcp::resolver resolver(io_);
    const auto found =
        co_await resolver.async_resolve(options_.host, options_.port, asio::use_awaitable);
    // The limit starts after the name is resolved and covers the connect alone. It is lifted
    // afterwards, because the WebSocket stream keeps its own timeouts.
    tcp.expires_after(kConnectTime);
    co_await tcp.async_connect(found, asio::use_awaitable);
    tcp.expires_never();
    tcp.socket().set_option(asio::ip::tcp::no_delay(true));

    // Beast pings after half of the idle time.
    const auto idle = options_.pings ? 2 * kAnswerTime : websocket::stream_base::none();
    // With pings the idle limit is 2 * 3 = 6 s: a silent server is pinged after 3 s and given up
    // after 6. Without them a quiet connection may stay open for any time.
    stream_.set_option(websocket::stream_base::timeout{kAnswerTime, idle, options_.pings});
    stream_.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
      request.set(beast::http::field::origin, options_.origin);
    }));
    stream_.read_message_max(options_.largestFrame);
    stream_.text(true);
    const std::string host = options_.host + ":" + options_.port;
    co_await stream_.async_handshake(host, options_.path, asio::use_awaitable);

    // Taken after the last co_await, so the coroutine never suspends while it holds the lock.
    std::lock_guard guard(lock_);
    // close() came during the handshake and has stopped io_, so `opened` must not follow.
    if (isCloseWanted_) co_return;
    traffic_ = {.isOpen = true, .localPort = tcp.socket().local_endpoint().port()};
    events_.opened();
  }

  // A frame whose handling fails doesn't keep the later ones from being handled.
  void deliver(std::string frame) {
    // Frames that still arrive after close() are neither passed on nor counted.
    if (!traffic().isOpen) return;
    try {
      // Called without the lock, so the receiver may use send() or traffic().
      events_.received(std::move(frame));
    } catch (...) {
      logCaught("a frame from the server");
    }
    std::lock_guard guard(lock_);
    ++traffic_.handled;
  }

  // A failed write needs no handling here: the pending read fails as well.
  void writeNext() {
    if (!outbox_.empty()) {
      stream_.async_write(asio::buffer(outbox_.front()), [this](beast::error_code error, size_t) {
        // The failed frame stays in the outbox, so its size can't be 1 again in send() and no new
        // write starts.
        if (error) return;
        outbox_.pop_front();
        writeNext();
      });
    } else if (isClosing_) {
      stream_.async_close(websocket::close_code::normal, [this](beast::error_code) { io_.stop(); });
    }
  }

  const Options options_;
  const Events events_;
  asio::io_context io_;
  // Declared after io_, which it is built on and must not outlive. `false` leaves out compression
  // support.
  websocket::stream<beast::tcp_stream, false> stream_{io_};
  std::deque<std::string> outbox_;  // its first frame is being written
  bool isClosing_ = false;

  mutable std::mutex lock_;
  std::condition_variable ended_;
  Traffic traffic_;
  bool isCloseWanted_ = false, hasEnded_ = false;
};

WebSocket::WebSocket(Options options, Events events)
    : connection_(std::make_shared<Connection>(std::move(options), std::move(events))) {
  // The thread shares ownership, so the connection outlives a WebSocket that is destroyed while
  // the closing is still under way.
  std::thread([connection = connection_] { connection->run(); }).detach();
}

void WebSocket::send(std::string frame) { connection_->send(std::move(frame)); }
void WebSocket::close() { connection_->close(); }
Traffic WebSocket::traffic() const { return connection_->traffic(); }

bool WebSocket::waitUntilEnded(std::chrono::milliseconds most) {
  return connection_->waitUntilEnded(most);
}

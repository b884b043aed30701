/*
 * Accepts connections on three ports, one for HTTP and two for websocket links, and serves each in
 * its own coroutine, while a timer runs the world's due jobs in between. Requests, jobs and socket
 * handlers share one thread inside run, so the connection counts, queues and rates need no locks.
 * Only work given to runAside leaves that thread, and what follows it is posted back. Listening
 * comes before run, because it binds the ports and creates the HTTP service that the accepting
 * coroutines use.
 */
#include "server/process/event_loop.h"

#include <unistd.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <chrono>
#include <csignal>
#include <map>

#include "base/log.h"
#include "net/protocol/frames.h"
#include "server/frame/bounds.h"
#include "server/frame/http_service.h"
#include "server/frame/world_time.h"
#include "server/process/link.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;

namespace server {
namespace {

using SteadyClock = std::chrono::steady_clock;

constexpr int kHttpHeaderBytes = 8192;
constexpr double kSecondsToFlush = 2;      // what is queued when a link ends
constexpr double kSecondsUntilDead = 300;  // a silent peer is pinged half-way
constexpr double kLongestSleep = 60;       // the machine may sleep, or its date change, meanwhile
constexpr double kSecondsUntilRetry = 10;  // after a failure of the database, such as a full disk

SteadyClock::duration durationOf(double seconds) {
  return std::chrono::duration_cast<SteadyClock::duration>(std::chrono::duration<double>(seconds));
}

// Ends a coroutine. A peer that goes away or times out is no error.
void reportFailure(std::exception_ptr failure) {
  try {
    // The pointer is null when the coroutine returned normally.
    if (failure) std::rethrow_exception(failure);
  } catch (const boost::system::system_error&) {
  } catch (...) {
    // Logged and not thrown on: an exception that left a completion handler would come out of
    // run_one and end the whole loop.
    logCaught("connection");
  }
}

// Brings the server's clock up to the world's time, running the jobs on the way.
class RealTime {
 public:
  explicit RealTime(bool isFollowed) : isFollowed_(isFollowed) {}
  bool isFollowed() const { return isFollowed_; }
  double time() { return worldTime_.at(MachineClocks::read()); }
  // While the database takes no writes, jobs wait, and the clock with them; requests go on.
  void catchUp() {
    // In lock-step the clock isn't moved from here at all. After a failure this returns at once
    // until the retry time has come.
    if (!isFollowed_ || SteadyClock::now() < retryAt_) return;
    try {
      runJobsUntil(time());
    } catch (...) {
      logCaught("jobs");
      retryAt_ = SteadyClock::now() + durationOf(kSecondsUntilRetry);
    }
  }
  SteadyClock::time_point nextJobAt() {
    // An overdue job would give a negative wait, which becomes 0. One that is 1000 seconds away
    // gives 60, after which the clocks are read again.
    const double wait = std::clamp(nextJobTime() - time(), 0.0, kLongestSleep);
    // After a failure the job is still due and its wait is 0. Without the retry time as a lower
    // limit the timer would fire again and again while catchUp refuses to run.
    return std::max(SteadyClock::now() + durationOf(wait), retryAt_);
  }

 private:
  const bool isFollowed_;
  WorldTime worldTime_{MachineClocks::read()};
  SteadyClock::time_point retryAt_;
};

// Counts a connection against the bounds for as long as it lives.
class Admission {
 public:
  using Counts = std::map<Text, int>;
  static bool hasRoom(const Counts& counts, const Text& address) {
    const bool isLocal = isThisMachine(address);  // which has many addresses
    int all = 0, own = 0;
    for (const auto& [from, count] : counts) {
      all += count;
      if (isLocal ? isThisMachine(from) : from == address) own += count;
    }
    // The new connection isn't counted yet, hence the strict comparison: with a limit of 4, the
    // fourth is admitted and the fifth is not.
    return all < bounds().connections &&
           own < (isLocal ? bounds().connectionsFromThisMachine : bounds().connectionsPerAddress);
  }
  Admission(Counts& counts, Text from) : address(std::move(from)), counts_(counts) {
    ++counts_[address];
  }
  ~Admission() {
    // The entry goes with its last connection, so the map holds only addresses that are connected
    // now.
    if (--counts_[address] == 0) counts_.erase(address);
  }
  const Text address;

 private:
  Counts& counts_;
};

// A token bucket: how long a client must wait for the requests that it has sent.
class RequestRate {
 public:
  double secondsToWaitAfter(double requests) {
    const SteadyClock::time_point time = SteadyClock::now();
    const double passed = std::chrono::duration<double>(time - std::exchange(last_, time)).count();
    // The debt shrinks with time and grows with requests; only what exceeds the burst must be
    // waited for. With 10 requests a second and a burst of 20, 25 at once give a debt of 25 and a
    // wait of 0.5 seconds. One more after that half second makes 25 - 5 + 1 = 21, a wait of 0.1. A
    // negative result means no wait.
    debt_ = std::max(debt_ - passed * bounds().requestsPerSecond, 0.0) + requests;
    return (debt_ - bounds().requestBurst) / bounds().requestsPerSecond;
  }

 private:
  SteadyClock::time_point last_ = SteadyClock::now();
  double debt_ = 0;
};

// One websocket link. A single coroutine reads and answers, writes go through a queue, and
// deadline_ closes the socket when the handshake, the ticket or the last flush takes too long.
// Closing the socket is how the other parts stop the reader: its pending read fails, and serve
// then ends the session.
class Socket : public Link, public std::enable_shared_from_this<Socket> {
 public:
  // The base class reads the address before admission_ takes the pointer over, since bases are
  // initialised first.
  Socket(tcp::socket socket, int remotePort, Port port, std::unique_ptr<Admission> admission)
      : Link(port, admission->address, remotePort),
        admission_(std::move(admission)),
        stream_(std::move(socket)),
        deadline_(stream_.get_executor()),
        turn_(stream_.get_executor()) {}

  // The coroutines keep their socket alive through `self`.
  static asio::awaitable<void> serve(std::shared_ptr<Socket> self, RealTime& time) {
    // The failure is kept until the end, so that the steps after the try run whether the peer
    // left, broke the protocol or was closed from here.
    std::exception_ptr failure;
    try {
      co_await self->shakeHands();
      co_await self->readFrames(time);
    } catch (...) {
      failure = std::current_exception();
    }
    self->handleHeldFrames();
    self->end();
    if (settings.onChange) settings.onChange();
    reportFailure(failure);
  }

 private:
  // The Origin isn't looked at: only a ticket admits.
  asio::awaitable<void> shakeHands() {
    closeAfter(bounds().secondsForHttp, false);
    beast::flat_buffer buffer;
    http::request_parser<http::empty_body> parser;
    parser.header_limit(kHttpHeaderBytes);
    // The request is read apart from the websocket handshake, so that its target and header size
    // are checked before the upgrade is accepted.
    co_await http::async_read(stream_.next_layer(), buffer, parser, use_awaitable);
    if (parser.get().target() != "/Chat") throw beast::system_error(http::error::bad_target);
    websocket::stream_base::timeout timeout{};
    // deadline_ already limits the handshake, from the first byte of the request on.
    timeout.handshake_timeout = websocket::stream_base::none();
    timeout.idle_timeout = durationOf(kSecondsUntilDead);
    timeout.keep_alive_pings = true;
    stream_.set_option(timeout);
    stream_.auto_fragment(false);
    stream_.text(true);
    co_await stream_.async_accept(parser.get(), use_awaitable);
    // Setting the timer anew cancels the handshake's deadline. When this one fires, it closes the
    // link only if no account has been admitted by then.
    closeAfter(bounds().secondsUntilTicket, true);
  }

  asio::awaitable<void> readFrames(RealTime& time) {
    while (true) {
      // In lock-step the ticket may still be among the held frames.
      const bool isTrusted = state.account != 0 || !time.isFollowed();
      // Chosen afresh before each read, so the larger limit holds from the first message after the
      // ticket was accepted.
      stream_.read_message_max(isTrusted ? frames::kMaxClientFrame
                                         : size_t(bounds().frameBytesBeforeTicket));
      beast::flat_buffer buffer;
      co_await stream_.async_read(buffer, use_awaitable);
      if (hasEnded()) co_return;
      const std::vector<Ptr<WS_Msg>> requests = receive(beast::buffers_to_string(buffer.data()));
      for (const Ptr<WS_Msg>& request : requests) {
        // Each request is answered at the current time, after the jobs that were due before it.
        time.catchUp();
        answer(*request);
        // The wait comes after the answer and delays the next one. Meanwhile nothing more is read
        // from this socket.
        co_await waitForTurn(1);
      }
      // Size costs as well: if bytesPerRequest were 1000, a message of 2500 bytes would count as
      // 2.5 requests on top of those it contains.
      co_await waitForTurn(double(buffer.size()) / bounds().bytesPerRequest);
    }
  }

  // Every other client has its turn meanwhile. An account keeps its pace when it connects anew.
  asio::awaitable<void> waitForTurn(double requests) {
    static std::map<int, RequestRate> accounts;
    // The request that brings the ticket is already charged to its account, because the account is
    // looked up after the answer.
    RequestRate& rate = state.account != 0 ? accounts[state.account] : rateBeforeTicket_;
    const double wait = rate.secondsToWaitAfter(requests);
    // Even a wait of 0 suspends the coroutine, which is what lets the others run between two
    // requests.
    turn_.expires_after(durationOf(isTest() ? 0 : std::max(wait, 0.0)));
    co_await turn_.async_wait(use_awaitable);
  }

  void write(std::string frame) override {
    queuedBytes_ += frame.size();
    // A client that reads too slowly is cut off; leaving out single frames would let it miss
    // changes without knowing.
    if (queuedBytes_ > size_t(bounds().sendQueueBytes)) return close();
    queue_.push_back(std::move(frame));
    // A longer queue means that a write is under way, and its handler sends the next frame. The
    // stream allows only one write at a time.
    if (queue_.size() == 1) writeNext();
  }

  void writeNext() {
    // The buffer only points at the frame, so it must stay at the front until the write is done.
    // Adding to the end of a deque doesn't move it.
    stream_.async_write(asio::buffer(queue_.front()),
                        [self = shared_from_this()](beast::error_code fault, size_t) {
                          self->queuedBytes_ -= self->queue_.front().size();
                          self->queue_.pop_front();
                          // After a fault the rest of the queue is given up. Once the link has
                          // ended, the write that empties the queue closes the socket before the
                          // deadline does.
                          if (!fault && !self->queue_.empty()) self->writeNext();
                          else if (fault || self->hasEnded()) self->close();
                        });
  }

  void disconnect() override {
    if (queue_.empty()) close();
    else closeAfter(kSecondsToFlush, false);
  }

  void closeAfter(double seconds, bool unlessAdmitted) {
    deadline_.expires_after(durationOf(seconds));
    // The weak pointer keeps a waiting timer from prolonging the socket's life, and with it the
    // place that its admission takes.
    deadline_.async_wait([weak = weak_from_this(), unlessAdmitted](beast::error_code cancelled) {
      const std::shared_ptr<Socket> self = weak.lock();
      if (cancelled || !self || (unlessAdmitted && self->state.account != 0)) return;
      self->close();
    });
  }

  // The reading coroutine notices, and ends the session.
  void close() {
    beast::error_code ignored;
    // Closes the TCP socket beneath the websocket without a closing handshake, so it needs no
    // waiting; pending reads and writes complete with an error.
    stream_.next_layer().close(ignored);
  }

  std::unique_ptr<Admission> admission_;
  websocket::stream<tcp::socket> stream_;
  asio::steady_timer deadline_, turn_;
  RequestRate rateBeforeTicket_;
  std::deque<std::string> queue_;
  size_t queuedBytes_ = 0;
};

// One request, one answer.
asio::awaitable<void> serveHttp(tcp::socket socket, std::unique_ptr<Admission> admission,
                                HttpService& service, RealTime& time) {
  beast::tcp_stream stream(std::move(socket));
  // Set once, so reading the request and writing the answer share this time. The wait for the
  // service in between isn't an operation of the stream and isn't cut short by it.
  stream.expires_after(durationOf(bounds().secondsForHttp));
  beast::flat_buffer buffer;
  http::request_parser<http::empty_body> parser;
  parser.header_limit(kHttpHeaderBytes);
  co_await http::async_read(stream, buffer, parser, use_awaitable);

  // Shared with the callback, which may run before service.answer returns or much later. The
  // signal never expires by itself, as its time is the clock's maximum.
  struct Pending {
    explicit Pending(const asio::any_io_executor& executor)
        : signal(executor, SteadyClock::time_point::max()) {}
    asio::steady_timer signal;  // cancelled when the answer is there
    std::optional<HttpAnswer> answer;
  };
  const auto pending = std::make_shared<Pending>(stream.get_executor());
  time.catchUp();
  service.answer(std::string(parser.get().target()), admission->address,
                 [pending](const HttpAnswer& answer) {
                   pending->answer = answer;
                   pending->signal.cancel();
                 });
  beast::error_code cancelled;
  // If the answer came at once, the cancellation found nobody waiting, and a wait begun now would
  // never end.
  if (!pending->answer) {
    // Cancellation is the normal way to wake up here, so it is taken as a value and not thrown.
    co_await pending->signal.async_wait(asio::redirect_error(use_awaitable, cancelled));
  }

  http::response<http::string_body> response;
  response.result(unsigned(pending->answer->status));
  response.set(http::field::content_type, "text/plain; charset=utf-8");
  response.set(http::field::cache_control, "no-store");
  response.keep_alive(false);
  response.body() = pending->answer->body.str();
  response.prepare_payload();
  co_await http::async_write(stream, response, use_awaitable);
}

tcp::acceptor openListener(asio::io_context& io, const std::string& address, uint16_t port) {
  beast::error_code fault;
  const asio::ip::address numeric = asio::ip::make_address(address, fault);
  if (fault) throw GameError("--listen takes a numeric address, such as 0.0.0.0, not " + address);
  try {
    return tcp::acceptor(io, tcp::endpoint(numeric, port));
  } catch (const boost::system::system_error& failure) {
    if (failure.code() == asio::error::address_in_use) {
      throw GameError("another program uses port " + std::to_string(port) +
                      "; --port chooses others");
    }
    throw GameError("can't listen on " + address + ": " + failure.code().message() +
                    ". --listen takes an address of this machine, --host the public one");
  }
}

}  // namespace

struct EventLoop::Inside {
  explicit Inside(bool followsRealTime) : time(followsRealTime) {
    // A closed terminal ends the server, unless it was started with nohup.
    struct sigaction hangup {};
    // With no new action given, sigaction only reports the current one.
    if (::sigaction(SIGHUP, nullptr, &hangup) == 0 && hangup.sa_handler != SIG_IGN) {
      signals.add(SIGHUP);
    }
  }

  // `port` is none for HTTP.
  asio::awaitable<void> accept(tcp::acceptor acceptor, std::optional<Port> port) {
    asio::steady_timer pause(io);
    while (true) {
      beast::error_code fault;
      tcp::endpoint peer;
      tcp::socket socket =
          co_await acceptor.async_accept(peer, asio::redirect_error(use_awaitable, fault));
      if (fault) {  // out of file descriptors, most likely
        // The fault may last, and accepting again at once would keep the thread busy with
        // failures.
        pause.expires_after(durationOf(0.1));
        co_await pause.async_wait(use_awaitable);
        continue;
      }
      const Text address = peer.address().to_string();
      // Going on destroys the socket, which closes the connection without an answer.
      if (!Admission::hasRoom(connections, address)) continue;
      socket.set_option(tcp::no_delay(true), fault);
      auto admission = std::make_unique<Admission>(connections, address);
      if (port) {
        auto link =
            std::make_shared<Socket>(std::move(socket), peer.port(), *port, std::move(admission));
        asio::co_spawn(io, Socket::serve(std::move(link), time), reportFailure);
      } else {
        asio::co_spawn(io, serveHttp(std::move(socket), std::move(admission), *service, time),
                       reportFailure);
      }
    }
  }

  asio::awaitable<void> readLines(std::function<void(const Text&)> onLine) {
    // A duplicate, so that closing the descriptor leaves standard input itself open.
    asio::posix::stream_descriptor input(io, ::dup(STDIN_FILENO));
    std::string buffer;
    while (true) {
      // The length includes the newline, but more may have been read. From "a\nb" it is 2: "a" is
      // handed on, and "b" stays for the next round. The end of the input throws and so ends the
      // loop.
      const size_t length =
          co_await asio::async_read_until(input, asio::dynamic_buffer(buffer), '\n', use_awaitable);
      onLine(buffer.substr(0, length - 1));
      buffer.erase(0, length);
    }
  }

  void runAside(std::function<void()> work, std::function<void()> then) {
    // `work` runs on the other thread and must not touch what the loop uses. `then` runs on the
    // loop's thread, even when `work` has thrown, so it must cope with a missing result.
    asio::post(hasher, [this, work = std::move(work), then = std::move(then)]() mutable {
      try {
        work();
      } catch (...) {
        logCaught("hashing a password");
      }
      asio::post(io, std::move(then));
    });
  }

  void wakeForNextJob() {
    // Setting the time cancels the wait before it, whose handler then returns without arming the
    // timer again. So calling this repeatedly leaves one chain of waits.
    jobTimer.expires_at(time.nextJobAt());
    jobTimer.async_wait([this](beast::error_code cancelled) {
      if (cancelled) return;
      time.catchUp();
      wakeForNextJob();
    });
  }

  // Destroyed from the bottom up: the coroutines in `io` refer to what stands above it.
  RealTime time;
  Admission::Counts connections;
  std::optional<HttpService> service;
  asio::io_context io{1};
  // Destroyed before `io`, and its destructor joins the thread, so no finished work is posted to a
  // context that is gone.
  asio::thread_pool hasher{1};
  asio::steady_timer jobTimer{io};
  asio::signal_set signals{io, SIGTERM, SIGINT};
};

EventLoop::EventLoop(bool followsRealTime) : inside_(std::make_unique<Inside>(followsRealTime)) {}
EventLoop::~EventLoop() = default;

Ports EventLoop::listen(const std::string& address, int port, const Text& key) {
  Inside& loop = *inside_;
  auto open = [&](int offset, std::optional<Port> kind) {
    // Port 9000 gives 9000 for HTTP, 9001 for Region and 9002 for Other. With 0 the system picks
    // each port, so the real number is read back from the acceptor.
    const auto wanted = uint16_t(port == 0 ? 0 : port + offset);
    tcp::acceptor acceptor = openListener(loop.io, address, wanted);
    const int bound = acceptor.local_endpoint().port();
    // Only queued here; it first runs inside run, when the service below exists.
    asio::co_spawn(loop.io, loop.accept(std::move(acceptor), kind), reportFailure);
    return bound;
  };
  // Braces evaluate from left to right, so the ports are opened in this order. They must be bound
  // before the service is made, which takes their numbers.
  const Ports ports{open(0, std::nullopt), open(1, Port::Region), open(2, Port::Other)};
  Link::settings.key = key;
  loop.service.emplace(
      HttpService::Options{key, ports.region, ports.other,
                           [&loop](std::function<void()> work, std::function<void()> then) {
                             loop.runAside(std::move(work), std::move(then));
                           }});
  return ports;
}

void EventLoop::readInput(std::function<void(const Text&)> onLine) {
  asio::co_spawn(inside_->io, inside_->readLines(std::move(onLine)),
                 [this](std::exception_ptr failure) {
                   reportFailure(failure);
                   // Both the end of the input and a failure to read stop the server.
                   inside_->io.stop();
                 });
}

void EventLoop::run() {
  Inside& loop = *inside_;
  loop.signals.async_wait([&loop](beast::error_code, int) { loop.io.stop(); });
  // No count of rows is negative, so the first pass always arms the timer.
  int changedRows = -1;
  do {
    // In a do-while loop this jumps to the condition, so in lock-step run_one still handles the
    // connections, but no timer is armed for jobs.
    if (!loop.time.isFollowed()) continue;
    reportEndedSessions();
    // Whatever has written to the database may have scheduled a job.
    if (changedRows != changedRowCount()) loop.wakeForNextJob();
    changedRows = changedRowCount();
  } while (loop.io.run_one());
}

}  // namespace server

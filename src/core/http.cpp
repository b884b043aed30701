/*
 * Makes one plain HTTP request at a time per call: the address is split, a coroutine on a private
 * io_context talks to the server, and the calling thread waits for the body or an exception. The
 * functions with `Thread` in their names do this on a detached thread, which holds a token of a
 * shared counter while it lives. The wait indicator is the other shared state; one of the threaded
 * requests switches it on and off.
 */
#include "core/http.h"

#include <atomic>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/url/encode.hpp>
#include <boost/url/parse.hpp>
#include <boost/url/rfc/unreserved_chars.hpp>
#include <chrono>
#include <thread>

#include "base/error.h"
#include "base/log.h"
#include "core/cheat_fun.h"
#include "core/kv.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;

namespace {

// In milliseconds. The requests for bytes don't use it: they pass 5000 of their own.
constexpr int kUsualTimeout = 30000;
// Bounds of a reply's body. The version reply carries the list of regions, some 200 bytes each;
// login replies, notices and the answers to uploads are a few lines.
constexpr uint64_t kLargestTextReply = 256 << 10, kLargestByteReply = 64 << 10;

struct Address {
  std::string host, port, target;
};

Address readAddress(const Text& url) {
  const auto parsed = boost::urls::parse_uri(url.str());
  if (!parsed || parsed->scheme_id() != boost::urls::scheme::http ||
      parsed->encoded_host().empty()) {
    throw GameError("no http address: " + url.str());
  }
  const std::string target(parsed->encoded_target());
  return {parsed->host_address(), parsed->has_port() ? std::string(parsed->port()) : "80",
          target.starts_with('/') ? target : "/" + target};
}

// Holds its arguments by reference, so `fetch` keeps them on its stack while the io_context runs.
asio::awaitable<void> exchange(const Address& to, const std::string* body, int timeout,
                               uint64_t largestReply, std::string& reply) {
  beast::tcp_stream stream(co_await asio::this_coro::executor);
  asio::ip::tcp::resolver resolver(stream.get_executor());
  // Set once, this deadline covers connecting, writing and reading together. The name lookup uses
  // up some of the time but isn't stopped by it.
  stream.expires_after(std::chrono::milliseconds(timeout));
  auto found = co_await resolver.async_resolve(to.host, to.port, asio::use_awaitable);
  co_await stream.async_connect(found, asio::use_awaitable);

  http::request<http::string_body> request(body ? http::verb::post : http::verb::get, to.target,
                                           11);
  // The usual port is left out of the header; another is given as "host:8080".
  request.set(http::field::host, to.port == "80" ? to.host : to.host + ":" + to.port);
  request.set(http::field::user_agent,
              "User-Agent:Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.2; .NET CLR 1.0.3705");
  request.set(http::field::accept, "*/*");
  request.set(http::field::accept_language, "zh-cn,en-us;q=0.5");
  request.keep_alive(true);
  if (body) request.body() = *body;
  // Derives Content-Length from the body, so it has to come after the body is set.
  request.prepare_payload();
  co_await http::async_write(stream, request, asio::use_awaitable);

  beast::flat_buffer buffer;
  http::response_parser<http::string_body> parser;
  parser.body_limit(largestReply);
  // The header alone first: read in one go with the body, its length isn't held to the limit.
  co_await http::async_read_header(stream, buffer, parser, asio::use_awaitable);
  co_await http::async_read(stream, buffer, parser, asio::use_awaitable);
  // Only 2xx passes. A redirect such as 302 is an error too, as nothing here follows it.
  if (http::to_status_class(parser.get().result()) != http::status_class::successful) {
    throw GameError("the server answers " + std::to_string(parser.get().result_int()));
  }
  reply = std::move(parser.get().body());
}

// The number of `httpUnderWay` tokens still held.
std::atomic<int> underWay{0};

std::string fetch(const Text& url, const std::string* body, int timeout, uint64_t largestReply) {
  Address to = readAddress(url);
  asio::io_context io;
  std::string reply;
  std::exception_ptr error;
  asio::co_spawn(io, exchange(to, body, timeout, largestReply, reply),
                 [&](std::exception_ptr e) { error = e; });
  // Looking up a name can't be broken off, so the wait for it is bounded here.
  io.run_for(std::chrono::milliseconds(timeout + 500));
  // A context that isn't stopped still had work when the time ran out. With a time-out of 5000 the
  // wait ends after 5500 ms; the spare 500 let the stream's own deadline report first.
  if (!io.stopped()) throw GameError("no answer in time from " + to.host);
  if (error) std::rethrow_exception(error);
  return reply;
}

// Allocated and never freed, so that a detached thread still running at the program's end doesn't
// meet a destroyed function.
std::function<void(bool)>& waitIndicator() {
  static auto* hook = new std::function<void(bool)>;
  return *hook;
}
void showWaiting(bool on) {
  if (waitIndicator()) waitIndicator()(on);
}

}  // namespace

namespace G_Fun {

Text GetHttpWebRequest(const Text& url, int timeout) {
  return fetch(url, nullptr, timeout == -1 ? kUsualTimeout : timeout, kLargestTextReply);
}

void GetHttpWebRequestThread(const Text& url, std::function<void(const Text&)> cb) {
  // The token is taken on the calling thread, so the request counts as pending before its thread
  // has started.
  std::thread([url, cb = std::move(cb), request = httpUnderWay()] {
    showWaiting(true);
    auto begin = std::chrono::steady_clock::now();
    try {
      Text reply = fetch(url, nullptr, kUsualTimeout, kLargestTextReply);
      if (KV::GI().isShowWS_Time) {
        auto spent = std::chrono::duration_cast<std::chrono::milliseconds>(
            std::chrono::steady_clock::now() - begin);
        logInfo("<color=green>GetHttpWebRequest DateTime总共花费 " + std::to_string(spent.count()) +
                " ms.</color>");
      }
      showWaiting(false);
      if (cb) cb(CheatFun::AES_Decrypt(reply, KV::GI().getKey()));
    } catch (...) {
      // The wait indicator's own time-out tells the player.
    }
  }).detach();
}

void GetHttpWebRequestThread4Byte(const Text& url, const std::string* postData, BytesCallback cb,
                                  std::function<void(const Text&)> fail_cb,
                                  std::function<void()> end_cb) {
  // The body is copied because the thread may outlive the caller's string. `isPost` keeps an empty
  // body, which is posted, apart from a null one, which means GET.
  std::thread([=, post = postData ? *postData : std::string(), isPost = postData != nullptr,
               request = httpUnderWay()] {
    GetHttpWebRequest4Byte(url, isPost ? &post : nullptr, cb, fail_cb, end_cb);
  }).detach();
}

std::optional<std::string> GetHttpWebRequest4Byte(const Text& url, const std::string* postData,
                                                  const BytesCallback& cb,
                                                  const std::function<void(const Text&)>& fail_cb,
                                                  const std::function<void()>& end_cb) {
  std::optional<std::string> reply;
  try {
    if (postData) {
      logInfo("GetHttpWebRequest4Byte postData " + std::to_string(postData->size()));
    }
    reply = fetch(url, postData, 5000, kLargestByteReply);
    if (cb) cb(*reply);
  } catch (const std::exception& e) {
    // `cb` may have thrown after the reply came. That counts as a failure as well, so the result
    // is none whenever `fail_cb` is due.
    reply.reset();
    if (fail_cb) fail_cb(e.what());
    logWarning(e.what());
  }
  if (end_cb) end_cb();
  return reply;
}

Text urlEncode(const Text& value) {
  // Letters, digits and "-._~" stay as they are: "a b&c" becomes "a%20b%26c".
  return boost::urls::encode(value.str(), boost::urls::unreserved_chars);
}

std::shared_ptr<void> httpUnderWay() {
  ++underWay;
  // A shared_ptr runs its deleter even for a null pointer, once the last copy is gone. Copies of
  // one token therefore count as one request, and the token itself tests as false.
  return {nullptr, [](void*) { --underWay; }};
}
bool isHttpUnderWay() { return underWay > 0; }

void setWaitIndicator(std::function<void(bool)> show) { waitIndicator() = std::move(show); }

}  // namespace G_Fun

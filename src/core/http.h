#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "base/text.h"

// Plain HTTP requests to the game server. Callbacks run on the request's own thread; what they
// change they queue to the main thread. A reply of more than 256 KB (64 KB for the requests of
// bytes) is a failure.
namespace G_Fun {

// Waits for the reply's body. A failed request or an error status throws. The time-out is in
// milliseconds; −1 takes the usual one.
Text GetHttpWebRequest(const Text& url, int timeout = -1);
// Fetches a reply enciphered with the message key and hands over its text. When it fails, nothing
// comes; the wait indicator tells the player.
void GetHttpWebRequestThread(const Text& url, std::function<void(const Text&)> cb);

using BytesCallback = std::function<void(const std::string&)>;
// Fetches bytes, or posts some when `postData` is given. `end_cb` runs in every case, last.
void GetHttpWebRequestThread4Byte(const Text& url, const std::string* postData, BytesCallback cb,
                                  std::function<void(const Text&)> fail_cb = {},
                                  std::function<void()> end_cb = {});
// The same on the calling thread; returns the bytes, too, or none after a failure.
std::optional<std::string> GetHttpWebRequest4Byte(
    const Text& url, const std::string* postData, const BytesCallback& cb,
    const std::function<void(const Text&)>& fail_cb = {}, const std::function<void()>& end_cb = {});

// Percent-encodes a value for a query.
Text urlEncode(const Text& value);
// A token that counts as a pending request while it is held; see `isHttpUnderWay`.
std::shared_ptr<void> httpUnderWay();
bool isHttpUnderWay();
// Shows (true) and ends (false) the wait indicator; the window manager sets it.
void setWaitIndicator(std::function<void(bool)> show);

}  // namespace G_Fun

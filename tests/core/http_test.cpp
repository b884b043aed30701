#include "core/http.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

namespace {

// Answers one request with fixed bytes and remembers what was asked.
struct OneAnswer {
  explicit OneAnswer(std::string reply) {
    listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(listener, reinterpret_cast<sockaddr*>(&at), sizeof at);
    listen(listener, 1);
    socklen_t size = sizeof at;
    getsockname(listener, reinterpret_cast<sockaddr*>(&at), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port)) + "/a?b=c";
    server = std::thread([this, reply] {
      int client = accept(listener, nullptr, nullptr);
      char buffer[4096];
      ssize_t n = recv(client, buffer, sizeof buffer, 0);
      request.assign(buffer, size_t(std::max<ssize_t>(n, 0)));
      send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
      close(client);
    });
  }
  ~OneAnswer() {
    if (server.joinable()) server.join();
    close(listener);
  }
  int listener;
  Text url;
  std::string request;
  std::thread server;
};

std::string answer(const std::string& status, const std::string& body) {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
         body;
}

TEST(Http, GetsATextAndSendsItsHeaders) {
  OneAnswer server(answer("200 OK", "版本"));
  EXPECT_EQ(G_Fun::GetHttpWebRequest(server.url), "版本");
  server.server.join();
  EXPECT_EQ(server.request.substr(0, 17), "GET /a?b=c HTTP/1");
  EXPECT_NE(server.request.find("Accept-Language: zh-cn,en-us;q=0.5"), std::string::npos);
}

TEST(Http, TellsHowARequestOfBytesEnded) {
  std::string heard;
  auto fetch = [&](const Text& url, const std::string* post) {
    heard.clear();
    return G_Fun::GetHttpWebRequest4Byte(
        url, post, [&](const std::string& bytes) { heard += "got " + bytes; },
        [&](const Text&) { heard += "failed"; }, [&] { heard += ", end"; });
  };
  std::string body = "data";
  {
    OneAnswer server(answer("200 OK", ""));
    EXPECT_TRUE(fetch(server.url, &body));
    EXPECT_EQ(heard, "got , end");
    server.server.join();
    EXPECT_EQ(server.request.substr(0, 4), "POST");
    EXPECT_TRUE(server.request.ends_with("data"));
  }
  {
    OneAnswer server(answer("500 Broken", "x"));
    EXPECT_FALSE(fetch(server.url, nullptr));
    EXPECT_EQ(heard, "failed, end");
  }
  EXPECT_FALSE(fetch("http://127.0.0.1:1/", nullptr));
  EXPECT_FALSE(fetch("file:///etc/passwd", nullptr));
}

TEST(Http, RefusesAReplyOfAnyLength) {
  const std::string large(300 << 10, 'x');
  for (const std::string& reply : {answer("200 OK", large), "HTTP/1.1 200 OK\r\n\r\n" + large}) {
    OneAnswer server(reply);
    EXPECT_ANY_THROW(G_Fun::GetHttpWebRequest(server.url));
  }
  OneAnswer server(answer("200 OK", large.substr(0, 100 << 10)));
  EXPECT_FALSE(G_Fun::GetHttpWebRequest4Byte(server.url, nullptr, {}));
}

TEST(Http, GivesUpInTime) {
  OneAnswer server("");
  EXPECT_ANY_THROW(G_Fun::GetHttpWebRequest(server.url, 100));
}

TEST(Http, EncodesQueries) { EXPECT_EQ(G_Fun::urlEncode("a b&剑"), "a%20b%26%E5%89%91"); }

}  // namespace

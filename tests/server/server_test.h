#pragma once
#include <gtest/gtest.h>

#include "core/json.h"
#include "net/protocol/frames.h"
#include "net/protocol/login_messages.h"
#include "server/frame/connection.h"
#include "server/frame/http_service.h"
#include "server/frame/transaction.h"

namespace server {

// A client without a socket: its requests are handled at once.
class TestClient : public Connection {
 public:
  explicit TestClient(Port port = Port::Region, const Text& address = "127.0.0.1")
      : Connection(port, address) {}

  // Sends a request and returns its reply. The ask is a record, or its JSON.
  template <class Ask, class Reply>
  Ptr<Reply> ask(const Message<Ask, Reply>& message, const Ask& ask) {
    return frames::readBody<Reply>(askRaw(message.id, frames::body(ask)));
  }
  template <class Ask, class Reply>
  Ptr<Reply> ask(const Message<Ask, Reply>& message, const Text& json = "{}") {
    return frames::readBody<Reply>(askRaw(message.id, json));
  }
  // The reply's JSON; none when there was no reply.
  Text askRaw(WS_Enum id, const Text& json);

  // The pushes of one kind among `received`.
  template <class Body>
  List<Ptr<Body>> pushes(const Push<Body>& push) const {
    List<Ptr<Body>> bodies = New;
    for (const Ptr<WS_Msg>& message : received) {
      if (message->eTag == push.id) bodies.add(frames::readBody<Body>(message->data));
    }
    return bodies;
  }
  int id() const { return state.account; }

  // Pushes and replies since the last request began, in their order.
  List<Ptr<WS_Msg>> received = New;

 private:
  void send(const List<Text>& envelopes) override;
  void disconnect() override {}
  int lastTag_ = 0;
};

// The server with every feature and a new world, in this process, on Wednesday, 6
// January 2027, 9:00 in China. A test that logs an error which it doesn't expect fails.
//
//   TEST_F(ServerTest, RefusesToSellWhatHeLacks) {
//     TestClient& he = play("甲");
//     seated(he, [](Seat& seat) { seat.give("灵石", 5); });
//     EXPECT_EQ(refusal(he, kSell, R"({"name":"灵石","num":6})"), "灵石不足。");
//   }
class ServerTest : public testing::Test {
 protected:
  static constexpr double kStart = 1799197200;

  void SetUp() override;
  void TearDown() override;
  void expectErrors(int count) { errors_ += count; }

  // A new player in the upper world. His ancestor has the first arts and nothing else, whatever a
  // real one starts with.
  TestClient& play(const Text& nick);
  // The steps of that. The client lives as long as the test.
  Ptr<WS_Login4UserNameRC> logIn(const Text& name, const Text& password = "secret",
                                 const Text& address = "127.0.0.1");
  TestClient& connect(Port port = Port::Region, const Text& address = "127.0.0.1");
  HttpAnswer get(const Text& target, const Text& address = "127.0.0.1");

  // Moves the clock, and runs the jobs on the way.
  static void pass(double seconds) { runJobsUntil(exactNow() + seconds); }
  // Stops the server and starts it so many seconds later on what it has stored. The clients are
  // seated as before, without their sessions' records.
  void restart(double seconds = 0);
  // Prepares or inspects a player's current save, as one transaction.
  static void seated(const TestClient& client, const std::function<void(Seat&)>& work);
  static void give(const TestClient& client, const Text& name, double count,
                   const Giving& how = {});
  static bool isFighting(const TestClient& client);
  // A count of `Seat::count`.
  static double countOf(const TestClient& client, const Text& name);
  // Every account, save, record and job, for telling whether anything has changed.
  static Text storedState();

  // Expects a request to be refused and to change nothing; returns the tip.
  template <class Ask, class Reply, class Body = Text>
  static Text refusal(TestClient& client, const Message<Ask, Reply>& message,
                      const Body& body = "{}") {
    const Text before = storedState();
    const Ptr<Reply> reply = client.ask(message, body);
    EXPECT_FALSE(reply->isSuc) << nameOf(message.id) << " was carried out";
    EXPECT_TRUE(storedState() == before) << nameOf(message.id) << " has changed something";
    return reply->tips;
  }

  Text key_;  // of the message cipher

 private:
  std::deque<TestClient> clients_;
  std::optional<HttpService> http_;
  Text database_;
  int errors_ = 0;
};

}  // namespace server

#pragma once
#include "net/protocol/room_messages.h"
#include "server/other_world/room_store.h"
#include "tests/server/server_test.h"

namespace server {

// A `ServerTest` whose players can go to the other world.
class OtherWorldTest : public ServerTest {
 protected:
  // A new player whose descendant has joined the open room of a realm. The client plays him.
  TestClient& descend(const Text& nick, int camp = rooms::kRighteous, int realm = 2) {
    TestClient& ancestor = play(nick);
    transact([&] {
      Account account(ancestor.id());
      rooms::join(account, rooms::openRoom(realm).id, camp, *rooms::drawCandidate());
    });
    return goDown(ancestor);
  }

  // A change of port, to the descendant or back to the ancestor. It ends the session of `from`.
  TestClient& goDown(TestClient& from) {
    TestClient& client = changePort(from, Port::Other);
    EXPECT_TRUE(client.ask(kGetFreeSaveData)->isSuc);
    return client;
  }
  TestClient& goHome(TestClient& from) {
    TestClient& client = changePort(from, Port::Region);
    EXPECT_TRUE(client.ask(kFreeFS_GetPD)->isSuc);
    return client;
  }
  TestClient& changePort(TestClient& from, Port port) {
    const Ptr<WS_Login4VerifyC> ticket = from.ask(kFreeChangeYJ_Pre)->m_oVC;
    TestClient& client = connect(port);
    client.ask(kLogin4Verify, *ticket);
    return client;
  }

  static rooms::Member memberOf(const TestClient& client) {
    rooms::Member member;
    transact([&] { member = rooms::memberOf(Account(client.id())).value(); });
    return member;
  }
};

}  // namespace server

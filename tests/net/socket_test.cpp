// The connection against a peer that the test steers frame by frame.
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <thread>

#include "activities/room_ma.h"
#include "core/deployment.h"
#include "core/kv.h"
#include "net/login/start_menu.h"
#include "net/online_game.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/tower_messages.h"
#include "net/request.h"
#include "ui/confirm_win.h"
#include "ui/waiting_ma.h"

namespace {

using boost::asio::ip::tcp;

// Member initialisers save the old settings before the constructor body changes them, and the
// destructor puts them back. The peer works synchronously on the test's thread, so a test decides
// which bytes reach the client and when.
struct Socket : OnlineGame {
  Socket() {
    Manage::server = nullptr;
    setDeployment("cipher_iv", "0123456789abcdef");
    connect();
  }
  ~Socket() override {
    WS_Run::GI().Quit();
    setDeployment("cipher_iv", vectorBefore);
    KV::GI().m_sURL = addressBefore;
    KV::GI().CheatKey = keyBefore;
  }

  void connect() {
    // Counted, not flagged: a test may connect again and must then wait for the new opening.
    const int before = opened;
    Manage::ConnectIP(listener.local_endpoint().port(), [this] { ++opened; });
    EXPECT_FALSE(Manage::GetIsConnected()) << "the handshake hasn't been answered yet";
    // On a second connect this destroys the earlier stream and so closes its socket without a
    // websocket close.
    peer.emplace(listener.accept());
    peer->accept();
    await([&] { return opened > before; });
  }
  static void await(const std::function<bool()>& isDone) {
    // Gives up after 20000 turns, which is at least 20 s of real time but only 20000 * 0.0001 = 2
    // s of scene time, so the scene's timers hardly move while the network is awaited.
    for (int i = 0; i < 20000 && !isDone(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Scene::GI().step(0.0001f);
    }
    EXPECT_TRUE(isDone());
    run(0.06f);
  }
  std::vector<Ptr<WS_Msg>> read() {
    boost::beast::flat_buffer buffer;
    peer->read(buffer);
    return frames::unpackClientFrame(boost::beast::buffers_to_string(buffer.data()), kKey);
  }
  // Returns when the client has handled the frame.
  void write(const Text& frame) {
    // Taken before the write; a frame handled at once would otherwise be in the count already and
    // the wait would run out.
    const long handled = socketTraffic().handled;
    peer->write(boost::asio::buffer(frame.str()));
    await([&] { return socketTraffic().handled > handled; });
  }
  static Text answer(int tag, const char* tips) {
    return frames::envelope(kPing.id, tag, R"({"isSuc":true,"tips":")" + Text(tips) + "\"}");
  }
  void ping(const char* name, bool batched = false) {
    // A reply "2" to "a" adds "a2", so heard shows which callbacks ran, with what, and in which
    // order.
    request(kPing, [=, this](const auto& reply) { heard += name + reply.tips; },
            {.batched = batched});
  }

  static constexpr const char* kKey = "abcdef";
  const Text vectorBefore = deployment("cipher_iv");
  const Text addressBefore = std::exchange(KV::GI().m_sURL, "127.0.0.1:1");
  const Text keyBefore = std::exchange(KV::GI().CheatKey, kKey);
  boost::asio::io_context io;
  tcp::acceptor listener{io, {boost::asio::ip::address_v4::loopback(), 0}};
  // Optional, so that a test can drop the peer at any point; false leaves out compression.
  std::optional<boost::beast::websocket::stream<tcp::socket, false>> peer;
  int opened = 0;
  Text heard = "";
};

TEST_F(Socket, SendsKeptRequestsAsOneBatchAndMatchesRepliesByTag) {
  WS_Run::GI().PostListMsg();
  ping("a", true);
  ping("b", true);
  run(0.06f);
  EXPECT_EQ(socketTraffic().sent, 0);
  EXPECT_TRUE(WaitingMa::GI());
  WS_Run::GI().PostListMsg();
  const auto batch = read();
  ASSERT_EQ(batch.size(), 2u);
  const int a = batch[0]->tag, b = batch[1]->tag;

  // A message of another kind under a's tag must not use up a's request: the real answer at the
  // end of the same batch still reaches it.
  const Text pushUnderItsTag = frames::envelope(kFree_SYT_Play_Battle.id, a, "{}");
  write(frames::packServerBatch({pushUnderItsTag, answer(b, "1"), "null", answer(a, "2")}, kKey));
  EXPECT_EQ(heard, "b1a2");
  EXPECT_FALSE(WaitingMa::GI());
  write(frames::packServerFrame(answer(a, "3"), kKey));
  EXPECT_EQ(heard, "b1a2");
  EXPECT_EQ(errors, "OnMessage Error\n");
}

TEST_F(Socket, GoesOnAfterWhatCantBeRead) {
  ping("a");
  const int tag = read().at(0)->tag;
  write("no frame");
  write(frames::packServerFrame("null", kKey));
  const Text mistyped = frames::envelope(kFreeFlushXY.id, 0, R"({"xy_num":[]})");
  // The mistyped entry takes the rest of its batch with it: answer "1" is lost, yet the request
  // stays open, which is why heard ends as "a2" and not as "a1a2".
  write(frames::packServerBatch({mistyped, answer(tag, "1")}, kKey));
  EXPECT_FALSE(ConfirmWin::GI());
  write(frames::packServerFrame("no JSON", kKey));
  EXPECT_TRUE(ConfirmWin::GI());
  write(frames::packServerFrame(answer(tag, "2"), kKey));
  EXPECT_EQ(heard, "a2");
}

TEST_F(Socket, OpensTheDialogOnlyForACloseThatNobodyWanted) {
  ping("a");
  const int first = read().at(0)->tag;
  ping("dropped", true);
  connect();  // the earlier peer goes away
  EXPECT_FALSE(ConfirmWin::GI());
  WS_Run::GI().PostListMsg();
  ping("b");
  const int second = read().at(0)->tag;
  // The kept request took first + 1 and was dropped with its connection. Had it been sent after
  // all, it would be the message read here; its tag isn't given out again.
  EXPECT_EQ(second, first + 2);

  // What came before the close is still handled.
  peer->write(boost::asio::buffer(frames::packServerFrame(answer(second, "1"), kKey).str()));
  peer.reset();
  await([] { return !Manage::GetIsConnected(); });
  EXPECT_EQ(heard, "b1");
  ping("c");
  run(0.06f);
  EXPECT_EQ(times("ShowReLogin"), 1);
}

TEST_F(Socket, ClosesOnAFrameThatClaimsTooMuch) {
  // 127 announces a length in the next eight bytes, highest byte first, so the 1 in the fourth of
  // them means 2^32 bytes.
  const unsigned char header[] = {0x81, 127, 0, 0, 0, 1, 0, 0, 0, 0};  // a text of 4 GB
  // Goes to the socket below the websocket stream, which would otherwise wrap these bytes in a
  // frame of its own.
  boost::asio::write(peer->next_layer(), boost::asio::buffer(header));
  EXPECT_THROW(read(), std::exception);
  peer.reset();
  await([] { return bool(ConfirmWin::GI()); });
}

TEST_F(Socket, QuitsSoonThoughThePeerNeverAnswers) {
  const auto begin = std::chrono::steady_clock::now();
  // The destructor calls Quit once more, so a second call has to be harmless.
  WS_Run::GI().Quit();
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
  run(0.06f);
  EXPECT_FALSE(ConfirmWin::GI());
}

// The wait indicator has given up before.
TEST_F(Socket, ALateAnswerStillLeadsIntoTheUpperWorld) {
  ShowStartWin(true, true);
  ShowCreateRoomWin(RoomMa::kUpperWorld);
  const auto asked = read();
  run(WaitingMa::kPatience + 0.2f);
  WS_FreeFS_GetPD_RC reply;
  reply.isSuc = true;
  // The changed number shows that the value comes from this late reply and not from a save loaded
  // earlier.
  reply.sd = Text(kSave).replace("\"m_uB_ZhiZi\":40", "\"m_uB_ZhiZi\":41");
  write(frames::packServerFrame(
      frames::envelope(kFreeFS_GetPD.id, asked.front()->tag, frames::body(reply)), kKey));
  EXPECT_EQ(player().m_uB_ZhiZi, 41);
}

}  // namespace

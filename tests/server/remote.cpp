/*
 * Runs the server program as a child process and plays a client against it over real sockets.
 * ServerProcess first settles the keys and ports, which a RemoteClient needs before it can connect
 * and log in. Login goes over HTTP and yields a ticket; everything after that travels through one
 * websocket. Requests are numbered, and a client waits for the answer with its number before it
 * returns, so it has one of them under way at a time.
 */
#include "remote.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <csignal>

#include "base/files.h"
#include "core/cheat_fun.h"
#include "core/http.h"
#include "core/json.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/login_messages.h"

namespace server {
namespace {

constexpr double kSecondsForAnswer = 120;

// Tests and benchmarks are built one folder below the server.
Text serverProgram() { return ChildProcess::besideThisProgram("../lumvael-server"); }

std::vector<Text> serverArguments(const Text& folder, ServerProcess::Mode mode) {
  // Port 0 lets the system choose a free one, so several servers can run side by side; the numbers
  // come back in the "listening" line.
  std::vector<Text> arguments = {"--data", folder, "--port", "0"};
  if (mode == ServerProcess::UnderTest) arguments.insert(arguments.end(), {"--child", "--test"});
  return arguments;
}

// A frame holds either one message or a batch. The batch's items are plain JSON, since the frame
// around them has already been unpacked, and a batch within a batch is not opened.
List<Ptr<WS_Msg>> messagesOfFrame(const Text& frame, const Text& key) {
  const auto outer = G_Fun::getObFromJosn<WS_Msg>(frames::unpackServerFrame(frame, key));
  if (outer->eTag != WS_Enum::WS_MultipleMsg4S) return {outer};
  List<Ptr<WS_Msg>> messages = New;
  const auto batch = frames::readBody<WS_MultipleMsgRC>(outer->data);
  for (const Text& item : batch->list) messages.add(G_Fun::getObFromJosn<WS_Msg>(item));
  return messages;
}

}  // namespace

ServerProcess::ServerProcess(const Text& folder, Mode mode)
    : process(serverProgram(), serverArguments(folder, mode)) {
  // The keys have to be written before the wait below, as this mode hands them to the server
  // through its input.
  if (mode == UnderTest) {
    keys = CipherKeys::random();
    process.writeLine(G_Fun::getObToJosn(keys));
  }
  // A missing line and one with fewer than three ports both end in the exception.
  const Text ready = process.readLine(kSecondsForAnswer).value_or("");
  if (std::sscanf(ready.c_str(), "listening http=%d region=%d other=%d", &httpPort, &regionPort,
                  &otherPort) != 3) {
    throw GameError("the server has not come up");
  }
  // Read only after the server has reported, so that a first start has had the time to write the
  // file. In the other mode the keys made above stay.
  if (std::string json; mode == ByHand && readWholeFile(folder + "/players.json", json)) {
    keys = G_Fun::getObFromJosn<CipherKeys>(json);
  }
  keys->deploy();
}

// Only asks the server to end. A test that needs its exit status calls process.finish first.
ServerProcess::~ServerProcess() { process.signal(SIGTERM); }

void ServerProcess::order(const Text& line) {
  process.writeLine(line);
  const Text answer = process.readLine(kSecondsForAnswer).value_or("no answer");
  if (!answer.startsWith("ok")) throw GameError(line.str() + ": " + answer.str());
}

// Defined here to keep Boost out of the header. For the same reason the client's destructor stands
// below, where this type is complete.
struct RemoteClient::Stream {
  static inline boost::asio::io_context io;  // never run: all calls block
  boost::beast::websocket::stream<boost::asio::ip::tcp::socket, false> socket{io};
};

RemoteClient::RemoteClient(const ServerProcess& server, const char* path)
    : server_(server), stream_(std::make_unique<Stream>()) {
  auto& tcp = stream_->socket.next_layer();
  tcp.connect({boost::asio::ip::address_v4::loopback(), uint16_t(server.regionPort)});
  // Small requests leave at once instead of waiting to be joined with later data, which would
  // distort timings.
  tcp.set_option(boost::asio::ip::tcp::no_delay(true));
  stream_->socket.handshake("localhost", path);
}

RemoteClient::~RemoteClient() = default;

Text RemoteClient::enter(const Text& nick) {
  const auto account = logIn(nick);
  show(*account->m_oVC);
  // Only a new account still needs its name; an existing one goes straight on to its save.
  if (account->isCreate) ask(kRegister, "{\"nickName\":\"" + nick + "\"}");
  return ask(kFreeFS_InitPD)->sd;
}

void RemoteClient::show(const WS_Login4VerifyC& ticket) {
  id_ = ask(kLogin4Verify, frames::body(ticket))->id;
}

Ptr<WS_Login4UserNameRC> RemoteClient::logIn(const Text& nick) {
  const Text& key = server_.keys->cheat_key;
  WS_Login4UserNameC login;
  // Both are derived from the nickname, so the same nickname finds the same account again, also
  // after a restart.
  login.UserName = "player" + nick;
  login.Pwd = "secret" + nick;
  const Text body =
      G_Fun::GetHttpWebRequest(format("http://127.0.0.1:{0}/login?v={1}", server_.httpPort,
                                      CheatFun::AES_Encrypt(frames::body(login), key)));
  return frames::readBody<WS_Login4UserNameRC>(CheatFun::AES_Decrypt(body, key));
}

void RemoteClient::sendFrame(const Text& frame) {
  stream_->socket.write(boost::asio::buffer(frame.str()));
}

Text RemoteClient::askRaw(WS_Enum id, const Text& json) {
  const Text& key = server_.keys->cheat_key;
  sendFrame(frames::packClientFrame(frames::envelope(id, ++lastTag_, json), key));
  while (true) {
    boost::beast::flat_buffer buffer;
    stream_->socket.read(buffer);
    for (const auto& message :
         messagesOfFrame(boost::beast::buffers_to_string(buffer.data()), key)) {
      // Messages with another number are dropped, among them pushes and answers to frames that a
      // test has sent by hand.
      if (message->tag == lastTag_) return message->data;
    }
  }
}

}  // namespace server

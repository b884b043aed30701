// Orders with which scripts prepare and inspect a save: see src/script/server_words.cpp.
#include "core/json.h"
#include "core/tools.h"
#include "data/mirror.h"
#include "net/protocol/frames.h"
#include "net/protocol/message.h"
#include "server/call.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

SaveDataE saveUnderTest(const Account& account) {
  return account.currentSave().value_or(SaveDataE::YueKa_FS);
}

// NAME [COUNT]
Text giveByOrder(Account& account, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const double count = words.count() > 1 ? G_Fun::String2Float(words[1]) : 1;
  Seat seat(account.id(), saveUnderTest(account));
  if (words[0] == "炼体经验") seat.giveExperience(JJEnum::炼体, count, Tell::Quiet);
  else if (words[0] == "修真经验") seat.giveExperience(JJEnum::修真, count, Tell::Quiet);
  else if (count < 0) seat.take(words[0], -count, {.tell = Tell::Quiet});
  else seat.give(words[0], count, {.tell = Tell::Quiet});
  return {};
}

// FIELD JSON
Text setByOrder(Account& account, const Text& rest) {
  Seat seat(account.id(), saveUnderTest(account));
  setPersonField(seat.player(), rest);
  return {};
}

// ID JSON
Text pushByOrder(Account& account, const Text& rest) {
  const Text number = split(rest, " ").first();
  const MessageInfo* message = findMessage(WS_Enum(G_Fun::String2Int(number)));
  if (!message) throw GameError("there is no message " + number.str());
  const Text json = rest.sub(number.length()).trim();
  account.pushToAccount(message->id, *frames::readBody(json, message->reply()));
  return {};
}

// KIND: the save that the client holds.
Text mirrorByOrder(Account& account, const Text& rest) {
  Transaction::current().settlesSaves = false;
  Seat seat(account.id(), account.currentSave().value_or(SaveDataE(G_Fun::String2Int(rest))));
  const Ptr<Mirror> mirror = Mirror::ofRunningGame();
  hooks::describeMirror(seat, *mirror);
  return G_Fun::getObToJosn(mirror);
}

const Feature kTestOrders("test orders", [] {
  onTestOrder("give", giveByOrder);
  onTestOrder("set", setByOrder);
  onTestOrder("push", pushByOrder);
  onTestOrder("mirror", mirrorByOrder);
  onTestOrder("id", [](Account&, const Text& nick) {
    const std::optional<Account> named = Account::named(nick);
    if (!named) throw GameError("nobody is called " + nick.str());
    return toText(named->id());
  });
});

}  // namespace
}  // namespace server

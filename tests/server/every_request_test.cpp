// Every request of the list of messages, with fields that no honest client sends.
#include "base/log.h"
#include "net/protocol/message.h"
#include "server_test.h"

namespace server {
namespace {

// What stands for each kind of value in a hostile request.
struct HostileValues {
  // Pieces of JSON put into the body as they stand, so a row can also place a string or an object
  // where a number belongs.
  Text whole, real, text;
  int items;  // of a list or map
};

Text hostileRecord(const RecordType& type, const HostileValues& values, int depth);

// The depth grows with each record, list or map and keeps bodies small: beyond 1 a container gets
// one item, beyond 2 a record becomes null. This also ends the recursion for a record that
// contains itself. With 50 items, a list of lists still has 2,500 values.
Text hostileValue(const Type& type, const HostileValues& values, int depth) {
  List<Text> items = New;
  const int count = depth > 1 ? 1 : values.items;
  switch (type.kind) {
    case Type::Bool: return "true";
    case Type::F32:
    case Type::F64: return values.real;
    case Type::String: return values.text;
    case Type::Record:
    case Type::InPlace:
      return depth > 2 ? "null" : hostileRecord(*type.record(), values, depth + 1);
    case Type::ListOf:
      // One value is built and repeated, so all items of a list are equal; the items of a map
      // differ by their keys "0", "1" and so on.
      items.resize(count, hostileValue(type.list->item(), values, depth + 1));
      return "[" + join(items, ",") + "]";
    case Type::DicOf:
      for (int i = 0; i < count; ++i) {
        items.add(format("\"{0}\":", i) + hostileValue(type.dic->value(), values, depth + 1));
      }
      return "{" + join(items, ",") + "}";
    default: return values.whole;
  }
}

Text hostileRecord(const RecordType& type, const HostileValues& values, int depth) {
  List<Text> members = New;
  type.walk([&](const Field& field) {
    members.add(format("\"{0}\":", field.name) + hostileValue(*field.type, values, depth));
  });
  return "{" + join(members, ",") + "}";
}

// Gives eleven bodies: four that are empty, of the wrong shape or cut off, and one for each of the
// seven rows of values.
List<Text> hostileBodies(const RecordType& ask) {
  const Text longText = "\"" + Text(std::string(2000, 'x')) + "\"";
  List<Text> bodies = {"{}", "", "[1]", "{\"x\":"};
  for (const HostileValues& values : {
           HostileValues{"0", "0", "\"\"", 0},
           HostileValues{"1", "0.5", "\"1\"", 1},
           HostileValues{"-1", "-1", "\"-1\"", 1},
           HostileValues{"-2147483648", "-1e308", "\"'; --[-]\\u0000\"", 2},
           HostileValues{"2147483647", "1e308", longText, 50},
           HostileValues{"1", "\"nan\"", "null", 1},
           HostileValues{"\"x\"", "{}", "[]", 1},
       }) {
    bodies.add(hostileRecord(ask, values, 0));
  }
  return bodies;
}

// Only a reply type with the field isSuc can show a refusal. For other messages this is false, and
// the saves are not compared.
bool isRefusal(const MessageInfo& message, const Text& reply) {
  const Field* isSuc = message.reply().find("isSuc");
  return isSuc && !reply.has("\"isSuc\":true");
}

}  // namespace

// An error in the log means that a handler has used a value unchecked.
TEST_F(ServerTest, EveryRequestIsAnsweredWhateverItHoldsAndARefusalChangesNothing) {
  TestClient& he = play("甲");
  const Connection::State playing = he.state;
  for (const MessageInfo& message : allMessages()) {
    if (message.isPush()) continue;
    for (const Text& body : hostileBodies(message.ask())) {
      SCOPED_TRACE(nameOf(message.id) + " " + body.sub(0, 200));
      const int changedRows = changedRowCount(), errors = errorCount();
      const auto saves = [&] {
        // Joins all saves of the account into one text, so a change in any of them shows.
        return sqlRow("SELECT group_concat(json) FROM saves WHERE account = ?", he.id())->text(0);
      };
      const Text before = saves();
      const Text reply = he.askRaw(message.id, body);
      ASSERT_FALSE(reply.isNone());
      EXPECT_EQ(errorCount(), errors);
      // A refused request may write other rows. Only the player's saves have to be the same as
      // before.
      if (isRefusal(message, reply) && changedRowCount() != changedRows) {
        EXPECT_TRUE(saves() == before);
      }
      // A request may have taken the connection out of the game, and the next body would then be
      // turned away before it reached its handler's checks.
      he.state = playing;
    }
  }
}

TEST_F(ServerTest, EveryRequestHasAHandler) {
  for (const MessageInfo& message : allMessages()) {
    if (message.isPush()) continue;
    EXPECT_TRUE(hasHandler(message.id)) << nameOf(message.id);
  }
}

TEST_F(ServerTest, NoRequestIsCarriedOutBeforeTheTicket) {
  TestClient& stranger = connect(Port::Region, "10.0.0.7");
  play("甲");
  const int changedRows = changedRowCount();
  for (const MessageInfo& message : allMessages()) {
    // Pushes are sent as requests here too. They may have no type to ask with, hence the empty
    // object.
    const Text body = message.ask ? hostileRecord(message.ask(), {"1", "1", "\"1\"", 1}, 0) : "{}";
    const Text reply = stranger.askRaw(message.id, body);
    EXPECT_TRUE(reply && !reply.has("\"isSuc\":true")) << nameOf(message.id);
  }
  EXPECT_EQ(changedRowCount(), changedRows);
}

}  // namespace server

#pragma once
// Each message is declared once, in the header of its feature, and client and server both use that
// declaration. Field names that recur:
//   s_e    the kind of the running save      isPre  only ask; change nothing
//   ls     spirit stones                     xy     jade
//   ft     combat power                      pd     a person
//   jj     a realm                           fb     an instance
//   x, y   a cell of the map                 nowT   the server's time, in Unix seconds

#include "net/protocol/ws_enum.h"

// Stands for the record of a request or push that has no fields; it travels as `""`.
struct NoBody : Record {
  FIELDS(NoBody)
};

// What is known of a message without its types.
struct MessageInfo {
  WS_Enum id;
  TypeGetter ask;    // null for a push
  TypeGetter reply;  // for a push, its body

  bool isPush() const { return !ask; }
};

// Every declared message, in the order of the ids.
const std::vector<MessageInfo>& allMessages();
// Null when the id names no message.
const MessageInfo* findMessage(WS_Enum id);
// What a declaration does with its message, before main begins.
bool listMessage(const MessageInfo& message);

// A request of the client, and the reply that the server sends under the same tag.
template <class AskRecord, class ReplyRecord>
struct Message {
  using Ask = AskRecord;
  using Reply = ReplyRecord;
  WS_Enum id;
  // False for another form of a listed request.
  bool isListed = listMessage({id, &Ask::typeInfo, &Reply::typeInfo});
};

// What the server sends unasked.
template <class BodyRecord>
struct Push {
  using Body = BodyRecord;
  WS_Enum id;
  bool isListed = listMessage({id, nullptr, &Body::typeInfo});
};

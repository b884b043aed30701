#pragma once
// The list of all messages, for code that treats them alike.

#include <vector>

#include "net/protocol/message.h"

enum class MessageKind { Request, Push, Http };

struct MessageInfo {
  WS_Enum id;
  MessageKind kind;
  TypeGetter ask;    // null for a push
  TypeGetter reply;  // for a push, its body
};

// Every message, in the order of the ids. Reserved ids and the two batches aren't among them.
const std::vector<MessageInfo>& allMessages();
// Null when the id names no message.
const MessageInfo* findMessage(WS_Enum id);

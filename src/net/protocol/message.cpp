#include "net/protocol/message.h"

#include <algorithm>

namespace {

std::vector<MessageInfo>& messages() {
  static std::vector<MessageInfo> all;  // the program's
  return all;
}

std::vector<MessageInfo>::iterator placeOf(WS_Enum id) {
  return std::ranges::lower_bound(messages(), id, {}, &MessageInfo::id);
}

}  // namespace

const std::vector<MessageInfo>& allMessages() { return messages(); }

const MessageInfo* findMessage(WS_Enum id) {
  const auto place = placeOf(id);
  return place != messages().end() && place->id == id ? &*place : nullptr;
}

bool listMessage(const MessageInfo& message) {
  if (findMessage(message.id)) throw GameError("two messages are " + nameOf(message.id).str());
  messages().insert(placeOf(message.id), message);
  return true;
}

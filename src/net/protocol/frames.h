#pragma once
// What one WebSocket text frame holds.
//   client to server:  record → envelope → AES → Base64
//   server to client:  record → envelope → LZ4 container → Base64 → AES → Base64
// `key` is the key text that both share. Whatever can't be read, or is too large, throws.

#include <vector>

#include "net/protocol/message.h"

// The envelope of one message.
struct WS_Msg : Record {
  int tag = 0;  // chosen by the client; a reply carries that of its request
  Text data;    // the record, as JSON text
  WS_Enum eTag = WS_Enum::Error;
  FIELDS(WS_Msg, tag, data, eTag)
  FIELD_NOTES(WS_Msg, {"tag", AlwaysWritten}, {"data", AlwaysWritten}, {"eTag", AlwaysWritten})
};

// The body of a batch of requests: complete frames.
struct WS_MultipleMsgC : Record {
  List<Text> list = New;
  FIELDS(WS_MultipleMsgC, list)
};

// The body of a batch from the server: plain envelopes.
struct WS_MultipleMsgRC : Record {
  List<Text> list = New;
  FIELDS(WS_MultipleMsgRC, list)
};

namespace frames {

constexpr size_t kMaxClientFrame = 4 << 20;   // bytes; an error report carries a whole save
constexpr size_t kMaxServerFrame = 32 << 20;  // bytes, packed or unpacked
constexpr int kMaxClientBatch = 32;           // requests

// A record as the `data` of an envelope.
Text body(const Record& record);
// The record that `data` holds; never none. An empty body gives a record at its defaults.
Ptr<Record> readBody(const Text& data, const RecordType& type);
template <class T>
Ptr<T> readBody(const Text& data) {
  return Ptr<T>(static_cast<T*>(readBody(data, T::typeInfo()).get()));
}
// The JSON text of an envelope.
Text envelope(WS_Enum id, int tag, const Text& body);

// The frame of a request.
Text packClientFrame(const Text& envelope, const Text& key);
// The requests of a frame: one, or those of its batch in their order.
std::vector<Ptr<WS_Msg>> unpackClientFrame(const Text& frame, const Text& key);

// The frame of a reply or a push.
Text packServerFrame(const Text& envelope, const Text& key);
// One frame for several of them; the client handles them in their order.
Text packServerBatch(const List<Text>& envelopes, const Text& key);
// The JSON text of the frame's envelope, which may be a batch.
Text unpackServerFrame(const Text& frame, const Text& key);

}  // namespace frames

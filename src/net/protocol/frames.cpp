/*
 * Turns records into encrypted text frames and back. A record becomes the text in an envelope's
 * data, and the envelope is then encrypted; only the server direction compresses it first. A
 * client batch nests whole encrypted frames inside an outer one, while a server batch nests plain
 * envelopes and is encrypted once.
 */
#include "net/protocol/frames.h"

#include "core/cheat_fun.h"
#include "core/compress.h"
#include "core/json.h"

namespace frames {
namespace {

constexpr const char* kEmptyBody = "\"\"";

// The size is checked before any deciphering. An empty result counts as failure, so callers never
// get empty text.
Text decipherFrame(const Text& frame, const Text& key, size_t most) {
  if (frame.str().size() > most) throw GameError("the frame is too large");
  Text plain = CheatFun::AES_Decrypt(frame, key);
  if (plain.empty()) throw GameError("the frame can't be deciphered");
  return plain;
}

Ptr<WS_Msg> readClientEnvelope(const Text& frame, const Text& key) {
  auto message = G_Fun::getObFromJosn<WS_Msg>(decipherFrame(frame, key, kMaxClientFrame));
  if (!message) throw GameError("the frame holds no envelope");
  return message;
}

}  // namespace

Text body(const Record& record) {
  if (&record.recordType() == &NoBody::typeInfo()) return kEmptyBody;
  return G_Fun::writeJson(&record, false);
}

Ptr<Record> readBody(const Text& data, const RecordType& type) {
  // NoBody ignores whatever data came with it.
  const bool empty = data.empty() || data == kEmptyBody || &type == &NoBody::typeInfo();
  const Ptr<Record> record = empty ? nullptr : G_Fun::readRecord(data, type, "");
  // Data that parses to no record also ends as a default record, so callers need no null check.
  return record ? record : Ptr<Record>(type.create());
}

Text envelope(WS_Enum id, int tag, const Text& body) {
  const auto message = make<WS_Msg>();
  message->tag = tag;
  message->data = body;
  message->eTag = id;
  return G_Fun::getObToJosn(message);
}

Text packClientFrame(const Text& envelope, const Text& key) {
  return CheatFun::AES_Encrypt(envelope, key);
}

std::vector<Ptr<WS_Msg>> unpackClientFrame(const Text& frame, const Text& key) {
  const Ptr<WS_Msg> outer = readClientEnvelope(frame, key);
  if (outer->eTag != WS_Enum::WS_MultipleMsg4C) return {outer};
  const auto batch = readBody<WS_MultipleMsgC>(outer->data);
  // Checked before any item is deciphered: 33 items throw, 32 pass, and an empty batch yields no
  // requests.
  if (batch->list.count() > kMaxClientBatch) throw GameError("the batch is too long");
  std::vector<Ptr<WS_Msg>> requests;
  for (const Text& item : batch->list) {
    requests.push_back(readClientEnvelope(item, key));
    // Here the outer tag is the batch tag, so nesting stops at one level.
    if (requests.back()->eTag == outer->eTag) throw GameError("a batch holds another batch");
  }
  return requests;
}

Text packServerFrame(const Text& envelope, const Text& key) {
  return CheatFun::AES_Encrypt(G_Fun::CompressBufferLZ4(envelope), key);
}

Text packServerBatch(const List<Text>& envelopes, const Text& key) {
  const auto batch = make<WS_MultipleMsgRC>();
  batch->list = envelopes;
  // The batch itself has tag 0; each inner envelope keeps its own tag for matching replies to
  // requests.
  return packServerFrame(envelope(WS_Enum::WS_MultipleMsg4S, 0, body(*batch)), key);
}

Text unpackServerFrame(const Text& frame, const Text& key) {
  // The limit applies twice, to the received text and to the decompressed result.
  return G_Fun::DecompressBufferLZ4(decipherFrame(frame, key, kMaxServerFrame), kMaxServerFrame);
}

}  // namespace frames

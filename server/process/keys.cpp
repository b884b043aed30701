#include "server/process/keys.h"

#include <unistd.h>

#include "base/files.h"
#include "base/type_of.h"
#include "core/json.h"

namespace server {
namespace {

Ptr<CipherKeys> readKeys(const Text& json, const Text& source) {
  const Ptr<CipherKeys> keys = G_Fun::getObFromJosn<CipherKeys>(json, source);
  if (!keys || !keys->cheat_key || !keys->cipher_iv) throw GameError("no keys in " + source.str());
  return keys;
}

}  // namespace

Ptr<CipherKeys> storedKeys(const Text& folder) {
  const Text path = folder + "/keys.json";
  if (std::string json; readWholeFile(path, json)) return readKeys(json, path);
  const Ptr<CipherKeys> keys = CipherKeys::random();
  writeWholeFile(path, G_Fun::getObToJosn(keys, 1) + "\n");
  return keys;
}

// Byte by byte: the orders that follow belong to the event loop.
Ptr<CipherKeys> keysFromInput() {
  std::string line;
  for (char c; ::read(STDIN_FILENO, &c, 1) == 1 && c != '\n';) line += c;
  return readKeys(line, "the input");
}

Text storedHost(const Text& folder) {
  const Text path = folder + "/players.json";
  std::string json;
  if (!readWholeFile(path, json)) return {};
  const Text server = G_Fun::getObFromJosn<Dic<Text, Text>>(json, path).get("server");
  return server.sub(0, server.lastIndexOf(":"));
}

void writePlayersFile(const Text& folder, const Text& server, const CipherKeys& keys) {
  const Dic<Text, Text> values = {
      {"server", server}, {"cheat_key", keys.cheat_key}, {"cipher_iv", keys.cipher_iv}};
  writeWholeFile(folder + "/players.json", G_Fun::getObToJosn(values, 1) + "\n");
}

}  // namespace server

#include "net/protocol/cipher_keys.h"

#include <cstdlib>

#include "core/cipher.h"
#include "core/deployment.h"
#include "core/kv.h"

Ptr<CipherKeys> CipherKeys::random() {
  constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPabcdefghijklmnop";
  std::string key = cipher::randomBytes(32);
  for (char& c : key) c = kLetters[uint8_t(c) % kLetters.size()];
  Ptr<CipherKeys> keys = New;
  keys->cheat_key = key;
  keys->cipher_iv = cipher::hex(cipher::randomBytes(16));
  return keys;
}

void CipherKeys::deploy() const {
  // The environment would come first.
  ::unsetenv("LUMVAEL_CHEAT_KEY");
  ::unsetenv("LUMVAEL_CIPHER_IV");
  setDeployment("cheat_key", cheat_key);
  setDeployment("cipher_iv", cipher_iv);
  KV::GI().CheatKey = cheat_key;
}

#pragma once
#include "base/fields.h"

// The two secrets of the message cipher, named as in the deployment configuration.
struct CipherKeys : Record {
  Text cheat_key;  // 32 letters
  Text cipher_iv;  // 16 bytes as hexadecimal digits
  FIELDS(CipherKeys, cheat_key, cipher_iv)

  static Ptr<CipherKeys> random();
  // Makes them this run's deployment values.
  void deploy() const;
};
